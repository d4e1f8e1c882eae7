/*
 * Gathers the photos of the given folders, with their proportions and widths, behind a progress
 * dialog. For each folder the headers are fetched together, what can't be read goes to leftOut,
 * and the rest is sorted and appended. The three lists grow in step, so one index means the same
 * photo in all of them.
 */
#include "engine/model/doctypes/photofolderlist.h"

#include <algorithm>
#include <set>

#include "engine/media/fileimageitem.h"
#include "engine/media/photofolder.h"
#include "engine/media/photoheaderstore.h"
#include "engine/model/progress.h"
#include "engine/platform/guithread.h"
#include "engine/settings/shortlist.h"
#include "engine/settings/translate.h"

using Ov::translate;

namespace {

// Holds the values of one photo together while a folder is sorted; afterwards they are split among
// the lists.
struct Photo {
    wxString path;
    double proportion;
    int width;
    int64_t date;
};

/// When it was taken; of a photo that doesn't say, when its file was last changed.
int64_t dateOf(const wxString& path, const Ov::Media::PhotoHeader& header) {
    wxDateTime date = header.getDateTaken();
    if (!date.IsValid())
        date = Ov::Media::FileImageItem(ImageReference("file://" + path)).getModificationTime();
    // In milliseconds since 1970. A photo without any valid date counts as 0 and so comes before
    // those taken later than that.
    return date.IsValid() ? date.GetValue().GetValue() : 0;
}

}  // namespace

PhotoFolderList::PhotoFolderList(const std::vector<wxString>& folders, PhotoSortOrder order) {
    if (folders.empty()) return;
    Ov::runWithProgress(translate("Checking photos"), [&](Ov::Progress&) {
        std::set<wxString> known;
        for (const wxString& folder : folders) {
            // A folder that is named twice is read once, since the second insert() reports false.
            if (known.insert(folder).second) addFolder(folder, order);
        }
    });
}

void PhotoFolderList::addFolder(const wxString& folder, PhotoSortOrder order) {
    auto found = Ov::Media::findPhotoFolder(folder);
    if (!found) {
        leftOut.push_back(folder);
        return;
    }
    // Only the files are moved out, so the paths used below stay intact in found. This object
    // lives until the method ends, and thus while headers and dates are read.
    const Ov::Media::KnownPhotoFiles known(std::move(found->files));
    const std::vector<wxString>& paths = found->paths;
    const auto headers = Ov::Media::PhotoHeaderStore::instance().getAll(paths);
    std::vector<Photo> photos;
    // Entry i of headers belongs to path i. Dates are looked up for byDate only; otherwise all are
    // 0, and the stable sort below keeps the order of the paths.
    for (size_t i = 0; i < paths.size(); ++i) {
        const wxString& path = paths[i];
        const Ov::Media::PixelSize size = headers[i].getSize();
        // Tested before the height is used as a divisor below.
        if (size.width <= 0 || size.height <= 0)
            leftOut.push_back(path);
        else
            photos.push_back({path, double(size.width) / size.height, size.width,
                              order == PhotoSortOrder::byDate ? dateOf(path, headers[i]) : 0});
    }
    // The order in which a folder lists its files is arbitrary, so without one the names' order holds.
    std::ranges::stable_sort(photos, {}, &Photo::date);
    // Appending keeps the folders apart: a late photo of the first folder stays ahead of an early
    // one of the second.
    for (Photo& photo : photos) {
        files.push_back(std::move(photo.path));
        proportions.push_back(photo.proportion);
        widths.push_back(photo.width);
    }
}

void PhotoFolderList::reportLeftOut() const {
    if (leftOut.empty()) return;
    Ov::postNotice(
        translate("These folders and photos can't be read and were left out:\n%s", Ov::listShortly(leftOut)),
        translate("Adding photos"), Ov::NoticeKind::warning);
}
