// Pictures hold their photos upright, and projects as they lie in their files.
#include <utility>

#include "engine/media/photoheaderstore.h"
#include "engine/media/store.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/values/rects.h"

namespace {

bool isUnreadableFile(const ImageReference& photo) {
    return photo.isFile() && Ov::Media::PhotoHeaderStore::instance().get(photo.path).width <= 0;
}

}  // namespace

OvPicture::PhotoPlace OvPicture::getTurnedPlace(int degrees) const {
    OvRect photo = getStoredRect();
    const OvRect& cut = m_crop;
    // A crop may end a hair beyond its photo, but one that begins before it is taken for damaged.
    const double right = std::max(0.0, photo.w - cut.x - cut.w);
    const double below = std::max(0.0, photo.h - cut.y - cut.h);
    OvRect crop = cut;
    switch ((degrees + 360) % 360) {
        case 0:
            return {photo, crop};
        case 90:
            crop = {below, cut.x, cut.h, cut.w};
            break;
        case 180:
            crop = {right, below, cut.w, cut.h};
            break;
        default:
            crop = {cut.y, right, cut.h, cut.w};
    }
    if (Ov::liesAcross(degrees)) std::swap(photo.w, photo.h);
    const Ov::Point centre = Ov::centreOf(getRect());
    photo.x = centre.x - crop.w / 2 - crop.x;
    photo.y = centre.y - crop.h / 2 - crop.y;
    return {photo, crop};
}

double OvPicture::photoRotationOf(const wxString& location) {
    const auto item = Ov::Media::Store::instance().getImageItem(ImageReference(location).location);
    return item ? item->getExifRotation() : 0;
}

void OvPicture::standUpright() {
    if (m_photoRotation == 0) return;
    const bool wasPlaceholder = m_isPlaceholder;
    const PhotoPlace place = getTurnedPlace(m_photoRotation);
    setStoredRect(place.photo);
    m_crop = place.crop;
    if (Ov::liesAcross(m_photoRotation)) std::swap(m_originalRect.w, m_originalRect.h);
    m_isPlaceholder = wasPlaceholder;
}

void OvPicture::applyPhotoRotation() {
    if (m_isUpright) return;
    m_photoRotation = int(getPhotoRotation());
    // No turn is also the answer for a file that can't be read.
    m_isUpright = m_photoRotation != 0 || !isUnreadableFile(getImageReference());
    if (!m_isUpright) return;
    // PNG files passed for upright when these projects were made: who saw one lie has turned it by hand.
    m_holdsPhotoRotation |= getImageReference().extension.IsSameAs("png", false);
    if (std::exchange(m_holdsPhotoRotation, false)) setQuarterRotation(m_quarterRotation - m_photoRotation);
    standUpright();
    // Its frame lay on its side with the photo. One that keeps its proportions needs another part of it now.
    if (!Ov::liesAcross(m_photoRotation) || !hasKritterFrame()) return;
    const bool wasPlaceholder = m_isPlaceholder;
    applyFrameType(m_frameType, true);
    m_isPlaceholder = wasPlaceholder;
}
