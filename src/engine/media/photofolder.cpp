#include "engine/media/photofolder.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "engine/media/patientdisk.h"

namespace Ov::Media {

bool isPhotoFile(const wxString& name) {
    static const std::set<wxString> extensions{"jpg", "jpeg", "tif", "tiff", "png"};
    return name.Find('.') != wxNOT_FOUND && extensions.contains(name.AfterLast('.').Lower());
}

std::optional<PhotoFolder> readPhotoFolder(const wxString& folder) {
    if (!isFolderThere(folder).value_or(false)) return std::nullopt;
    std::error_code error;
    std::filesystem::directory_iterator entries(folder.utf8_string(), error);
    if (error) return std::nullopt;

    struct Photo {
        wxString key;  // names are compared without regard to case
        wxString path;
    };
    std::vector<Photo> photos;
    std::vector<wxString> found;
    for (; !error && entries != std::filesystem::directory_iterator(); entries.increment(error)) {
        const wxString name = wxString::FromUTF8(entries->path().filename().string());
        if (name.empty() || name[0] == '.' || !isPhotoFile(name)) continue;
        found.push_back(folder.EndsWith("/") ? folder + name : folder + "/" + name);
        photos.push_back({name.Lower(), found.back()});
    }
    PhotoFolder result{{}, findPhotoFiles(found)};
    std::erase_if(photos, [&](const Photo& photo) { return result.files.at(photo.path).size == 0; });
    std::ranges::sort(photos, [](const Photo& a, const Photo& b) {
        return a.key != b.key ? a.key < b.key : a.path < b.path;
    });

    for (Photo& photo : photos) result.paths.push_back(std::move(photo.path));
    return result;
}

std::optional<PhotoFolder> findPhotoFolder(const wxString& folder) {
    auto paths = KnownPhotoFiles::findList(folder);
    if (!paths) return readPhotoFolder(folder);
    PhotoFiles files = findPhotoFiles(*paths);
    return PhotoFolder{std::move(*paths), std::move(files)};
}

std::optional<std::vector<wxString>> listPhotos(const wxString& folder) {
    auto found = findPhotoFolder(folder);
    return found ? std::optional(std::move(found->paths)) : std::nullopt;
}

}  // namespace Ov::Media
