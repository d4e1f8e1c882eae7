#include "engine/model/document/photolookup.h"

#include "engine/media/photofolder.h"
#include "engine/media/photoheaderstore.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/printquality.h"
#include "engine/model/progress.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/work/parallel.h"

namespace Ov {

namespace {

wxString title() {
    return PartnerTextVariables::translate("Checking photos");
}

std::vector<const OvPicture*> photosOn(const OvDoc& document, int firstPage, int lastPage) {
    std::vector<const OvPicture*> photos;
    for (int page = firstPage; page <= lastPage; ++page) {
        for (const OvPageObject& object : document.getPage(page).objects()) {
            const auto* picture = asExactly<const OvPicture>(object);
            if (picture && picture->getImageReference().isFile()) photos.push_back(picture);
        }
    }
    return photos;
}

}  // namespace

Media::PhotoFiles lookUpPhotosIn(const std::vector<wxString>& folders) {
    Media::PhotoFiles found;
    runWithProgress(title(), [&](Progress&) {
        for (const wxString& folder : folders) {
            if (const auto paths = Media::listPhotos(folder)) found.merge(Media::findPhotoFiles(*paths));
        }
    });
    return found;
}

Media::PhotoFiles findPhotoFilesOf(const OvDoc& document, int firstPage, int lastPage) {
    std::vector<wxString> paths;
    for (const OvPicture* photo : photosOn(document, firstPage, lastPage))
        paths.push_back(photo->getImageReference().path);
    Media::PhotoFiles found = Media::findPhotoFiles(paths);
    const Media::KnownPhotoFiles known(found);
    Media::PhotoHeaderStore::instance().getAll(paths);  // later ones find them in memory
    return found;
}

Media::PhotoFiles lookUpPhotosOf(const OvDoc& document, int firstPage, int lastPage) {
    const auto photos = photosOn(document, firstPage, lastPage);
    Media::PhotoFiles found;
    if (photos.empty()) return found;
    runWithProgress(title(), [&](Progress&) {
        found = findPhotoFilesOf(document, firstPage, lastPage);
        forEachParallel(photos.size(), [&](size_t i) { getPrintQuality(*photos[i]); });
    });
    return found;
}

}  // namespace Ov
