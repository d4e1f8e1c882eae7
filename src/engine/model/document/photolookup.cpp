/*
 * Finds the files of many photos in one go, so that later work with them need not ask the disk
 * photo by photo. Pages are first searched for pictures that refer to files, then their paths are
 * looked up together and their headers fetched. What comes back is a plain result that the caller
 * has to keep known for as long as it is of use. The lookups for the window do the same behind a
 * progress dialog.
 */
#include "engine/model/document/photolookup.h"

#include "engine/media/patientdisk.h"
#include "engine/media/photofolder.h"
#include "engine/media/photoheaderstore.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/printquality.h"
#include "engine/model/progress.h"
#include "engine/settings/translate.h"
#include "engine/work/parallel.h"

namespace Ov {

namespace {

wxString title() {
    return translate("Checking photos");
}

using Photos = std::vector<const OvPicture*>;

// Takes exactly `OvPicture`, not classes derived from it. The list holds pointers into the pages,
// so their objects must stay in place while it is in use.
void collectPhotos(const OvPage& page, Photos& photos) {
    for (const OvPageObject& object : page.objects()) {
        const auto* picture = asExactly<const OvPicture>(object);
        if (picture && picture->getImageReference().isFile()) photos.push_back(picture);
    }
}

// Both ends are included: pages 2 to 4 are three pages.
Photos photosOn(const OvDoc& document, int firstPage, int lastPage) {
    Photos photos;
    for (int page = firstPage; page <= lastPage; ++page) collectPhotos(document.getPage(page), photos);
    return photos;
}

Media::PhotoFiles findFilesOf(const Photos& photos) {
    std::vector<wxString> paths;
    for (const OvPicture* photo : photos) paths.push_back(photo->getImageReference().path);
    Media::PhotoFiles found = Media::findPhotoFiles(paths);
    // Not used by name, but it must live through the next call, which can then build on what has
    // just been found.
    const Media::KnownPhotoFiles known(found);
    Media::PhotoHeaderStore::instance().getAll(paths);  // later ones find them in memory
    return found;
}

}  // namespace

std::set<wxString> collectPhotoLocations(const OvDoc& document, int firstPage, int lastPage) {
    std::set<wxString> locations;
    for (const OvPicture* photo : photosOn(document, firstPage, lastPage))
        locations.insert(photo->getImageReference().location);
    return locations;
}

Media::KnownPhotoFiles lookUpPhotosIn(const std::vector<wxString>& folders) {
    const auto isKnown = [](const wxString& folder) {
        return Media::KnownPhotoFiles::findList(folder).has_value();
    };
    // An empty list of folders ends here, too.
    if (std::ranges::all_of(folders, isKnown)) return Media::KnownPhotoFiles({});  // nobody needs to wait
    Media::PhotoFiles files;
    Media::PhotoLists lists;
    runWithProgress(title(), [&](Progress&) {
        for (const wxString& folder : Media::findFolders({folders.begin(), folders.end()})) {
            auto found = Media::findPhotoFolder(folder);
            // A folder that can't be found gets no entry in either result; the others still count.
            if (!found) continue;
            files.merge(found->files);
            lists.emplace(folder, std::move(found->paths));
        }
    });
    return Media::KnownPhotoFiles(std::move(files), std::move(lists));
}

Media::PhotoFiles findPhotoFilesOf(const OvDoc& document, int firstPage, int lastPage) {
    return findFilesOf(photosOn(document, firstPage, lastPage));
}

Media::PhotoFiles findPhotoFilesOf(const OvPage& page) {
    Photos photos;
    collectPhotos(page, photos);
    return findFilesOf(photos);
}

Media::PhotoFiles lookUpPhotosOf(const OvDoc& document, int firstPage, int lastPage) {
    const auto photos = photosOn(document, firstPage, lastPage);
    Media::PhotoFiles found;
    // Returns before any progress is shown.
    if (photos.empty()) return found;
    runWithProgress(title(), [&](Progress& progress) {
        found = findFilesOf(photos);
        const Media::KnownPhotoFiles known(found);
        for (const OvPicture* photo : photos) photo->getCachedDpi();  // other threads would ask for its file
        progress.setRange(int(photos.size()));
        forEachWaiting(photos.size(), [&](size_t i) {
            // The result is dropped on purpose: the call is made so that the answer is at hand
            // later.
            getPrintQuality(*photos[i]);
            progress.step();
        });
    });
    return found;
}

}  // namespace Ov
