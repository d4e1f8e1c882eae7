#include "engine/model/doctypes/photofolderlist.h"

#include <algorithm>
#include <set>

#include "engine/core/messagetext.h"
#include "engine/media/fileimageitem.h"
#include "engine/media/photofolder.h"
#include "engine/media/photoheaderstore.h"
#include "engine/model/progress.h"
#include "engine/platform/guithread.h"
#include "engine/settings/partnertextvariables.h"

using Ov::PartnerTextVariables;

namespace {

struct Photo {
    wxString path;
    double proportion;
    int width;
    int64_t date;
};

constexpr double slimmestPhoto = 0.55;  // cameras and telephones take them at 9:16

/// The first names, each on a line.
wxString listNames(const std::vector<wxString>& names) {
    constexpr size_t shown = 10;
    wxString list;
    for (size_t i = 0; i < std::min(shown, names.size()); ++i) list += "\n" + names[i];
    return names.size() > shown ? list + "\n..." : list;
}

/// When it was taken; of a photo that doesn't say, when its file was last changed.
int64_t dateOf(const wxString& path, const Ov::Media::PhotoHeader& header) {
    wxDateTime date = header.getDateTaken();
    if (!date.IsValid())
        date = Ov::Media::FileImageItem(ImageReference("file://" + path)).getModificationTime();
    return date.IsValid() ? date.GetValue().GetValue() : 0;
}

}  // namespace

PhotoFolderList::PhotoFolderList(const std::vector<wxString>& folders, PhotoSortOrder order) {
    if (folders.empty()) return;
    Ov::runWithProgress(PartnerTextVariables::translate("Checking photos"), [&](Ov::Progress&) {
        std::set<wxString> known;
        for (const wxString& folder : folders) {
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
    const Ov::Media::KnownPhotoFiles known(std::move(found->files));
    const std::vector<wxString>& paths = found->paths;
    const auto headers = Ov::Media::PhotoHeaderStore::instance().getAll(paths);
    std::vector<Photo> photos;
    for (size_t i = 0; i < paths.size(); ++i) {
        const wxString& path = paths[i];
        const Ov::Media::PhotoHeader& header = headers[i];
        if (header.width <= 0 || header.height <= 0)
            leftOut.push_back(path);
        else
            photos.push_back({path, double(header.width) / header.height, header.width,
                              order == PhotoSortOrder::byDate ? dateOf(path, header) : 0});
    }
    // The order in which a folder lists its files is arbitrary, so without one the names' order holds.
    std::ranges::stable_sort(photos, {}, &Photo::date);
    for (Photo& photo : photos) {
        files.push_back(std::move(photo.path));
        proportions.push_back(photo.proportion);
        widths.push_back(photo.width);
    }
}

void PhotoFolderList::leaveOutScreens() {
    const auto isScreen = [](double proportion) { return proportion < slimmestPhoto; };
    if (2 * std::ranges::count_if(proportions, isScreen) > std::ssize(files)) return;
    size_t kept = 0;
    for (size_t i = 0; i < files.size(); ++i) {
        if (isScreen(proportions[i])) {
            screens.push_back(files[i]);
            continue;
        }
        files[kept] = files[i];
        proportions[kept] = proportions[i];
        widths[kept++] = widths[i];
    }
    files.resize(kept);
    proportions.resize(kept);
    widths.resize(kept);
}

void PhotoFolderList::reportLeftOut() const {
    const wxString caption = PartnerTextVariables::translate("Adding photos");
    if (!leftOut.empty())
        Ov::postNotice(
            PartnerTextVariables::format("These folders and photos can't be read and were left out:\n%s",
                                         listNames(leftOut)),
            caption, Ov::NoticeKind::warning);
    if (!screens.empty())
        Ov::postNotice(
            PartnerTextVariables::format("These pictures look like the screen of a phone and were "
                                         "left out:\n%s\n\nYou can still drag them onto the pages.",
                                         listNames(screens)),
            caption);
}
