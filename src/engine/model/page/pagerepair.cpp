// What happens to a page whose photos, frames or packages are gone or have changed.
#include "engine/media/store.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/progress.h"

using Ov::asExactly;
using Ov::Media::Store;
using Ov::PageObjects::PicturePlaceHolder;

// Pictures from packages and those locked against deletion stay as they are. The loop goes by
// index because the object at i is exchanged on the way.
void OvPage::replaceUserPhotosWithPlaceholders() {
    for (int i = 0; i < getObjectCount(); ++i) {
        if (auto* place = asExactly<PicturePlaceHolder>(*m_objects[i])) place->waitLike({});
        const auto* picture = asExactly<OvPicture>(*m_objects[i]);
        if (!picture || !picture->getImageReference().isFile() || picture->lockDelete) continue;
        // The placeholder is built from the picture before the exchange; the pointer to the
        // picture isn't used after it.
        replaceObject(i, PicturePlaceHolder(*picture, picture->getObjectType()), true);
    }
}

bool OvPage::removeMissingPictures(const std::set<wxString>& downloads) {
    return removeIf([&](const OvPageObject& object) {
        const auto* picture = asExactly<OvPicture>(object);
        if (!picture) return false;
        const ImageReference& image = picture->getImageReference();
        // A picture goes only if its package isn't among the downloads and the store lacks the
        // item. User photos are no package images and stay, even if their file is gone.
        return image.isPackage() && !downloads.contains(image.package) &&
               !Store::instance().hasItem(image.location);
    });
}

// Works like removeMissingPictures, but the object stays and loses just its frame. True if at
// least one frame was reset.
bool OvPage::resetMissingFrames(const std::set<wxString>& downloads) {
    bool reset = false;
    for (OvPageObject& object : objects()) {
        const Ov::FrameType frameType = object.getFrameType();
        if (frameType.style != Ov::FrameType::image) continue;
        const ImageReference image(frameType.path);
        if (!image.isPackage() || downloads.contains(image.package) ||
            Store::instance().getFrameItem(frameType.path)) {
            continue;
        }
        object.setFrameType({});
        reset = true;
    }
    return reset;
}

bool OvPage::collectChangedPhotos(Ov::Progress* progress, std::set<wxString>& changed) {
    bool anyChanged = false;
    for (OvPageObject& object : objects()) {
        auto* picture = asExactly<OvPicture>(object);
        if (!picture) continue;
        // Steps for each picture, also for those skipped below, so the number of steps depends on
        // the page's pictures and not on what has changed.
        if (progress) progress->step();
        // The order matters: updateTimestamp comes last, so it isn't called for embellishments and
        // backgrounds from packages.
        if (picture->isEmbellishment() || picture->isBackgroundFromPackage() || !picture->updateTimestamp()) {
            continue;
        }
        anyChanged = true;
        picture->followPhotoRotation();
        // Runs after the rotation has been followed. Only photos for which this returns true are
        // put into the set, so the method can return true and leave the set as it was.
        if (picture->matchPhotoAspect(true)) changed.insert(picture->getImageReference().location);
    }
    return anyChanged;
}
