/*
 * Lists the photos that lie directly in a folder, together with what the disk says of each.
 * readPhotoFolder walks the directory, sets aside names that can't be used, asks for all files at
 * once, then filters and sorts. findPhotoFolder goes there only when no standing KnownPhotoFiles
 * has the folder's list. Photos with unusable names are reported to the user, and again only when
 * the names differ from those last reported for that folder.
 */
#include "engine/media/photofolder.h"

#include <algorithm>
#include <filesystem>
#include <mutex>
#include <set>

#include "engine/core/digest.h"
#include "engine/media/patientdisk.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/shortlist.h"
#include "engine/settings/translate.h"

namespace Ov::Media {

namespace {

/// Locations have no other characters, and a slash in place of each backslash.
bool hasUsableName(const std::string& name) {
    // FromUTF8 gives an empty string for bytes that aren't valid UTF-8, which is how such names
    // are recognised.
    return !wxString::FromUTF8(name).empty() && name.find('\\') == std::string::npos;
}

wxString readableName(const std::string& name) {
    const wxString text = wxString::FromUTF8(name);
    // ISO 8859-1 has a character for every byte, so a name that isn't UTF-8 still gets a text to
    // show.
    return text.empty() ? wxString(name.c_str(), wxConvISO8859_1) : text;
}

/// The preferences know what the user has been told: the last folder is read at every start.
bool isKnownToUser(const wxString& folder, const std::vector<wxString>& names) {
    // Held over the look and the store, so that two threads reading the same folder don't both
    // tell the user.
    static std::mutex mutex;
    const std::lock_guard lock(mutex);
    const wxString key = "/UnusablePhotos/" + digestHex(folder);
    wxString all;
    // A file name can't contain a slash, so different lists never join to the same text: "ab"
    // gives "ab/", while "a" and "b" give "a/b/".
    for (const wxString& name : names) all += name + "/";
    const wxString content = digestHex(all);
    if (AppSettings::getInstance().getString(key, "") == content) return true;
    AppSettings::getInstance().setString(key, content);
    return false;
}

void reportUnusableNames(const wxString& folder, const std::set<std::string>& unusable) {
    std::vector<wxString> names;
    for (const std::string& name : unusable) names.push_back(readableName(name));
    if (names.empty() || isKnownToUser(folder, names)) return;
    postNotice(translate("These photos in \"%s\" can't be used, because their names have characters that "
                         "other computers don't know. Please rename them:",
                         folder) +
                   "\n" + listShortly(names),
               translate("Photos"));
}

}  // namespace

bool isPhotoFile(const wxString& name) {
    static const std::set<wxString> extensions{"jpg", "jpeg", "tif", "tiff", "png"};
    // Without a dot AfterLast gives the whole name, so a file called just "jpg" would pass if the
    // dot weren't looked for first.
    return name.Find('.') != wxNOT_FOUND && extensions.contains(name.AfterLast('.').Lower());
}

std::optional<PhotoFolder> readPhotoFolder(const wxString& folder) {
    // No answer counts as a folder that isn't there, and the iterator below, which has no time
    // limit of its own, isn't started.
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
    std::set<std::string> unusable;
    for (; !error && entries != std::filesystem::directory_iterator(); entries.increment(error)) {
        const std::string bytes = entries->path().filename().string();
        if (!hasUsableName(bytes)) {
            if (bytes[0] != '.' && isPhotoFile(readableName(bytes))) unusable.insert(bytes);
            continue;
        }
        const wxString name = wxString::FromUTF8(bytes);
        if (name.empty() || name[0] == '.' || !isPhotoFile(name)) continue;
        found.push_back(folder.EndsWith("/") ? folder + name : folder + "/" + name);
        photos.push_back({name.Lower(), found.back()});
    }
    reportUnusableNames(folder, unusable);
    PhotoFolder result{{}, findPhotoFiles(found)};
    // A file that isn't there, or for which the disk gave no answer, has size 0 as well and goes
    // with the empty ones. Its entry stays in result.files, which can therefore hold more than
    // result.paths.
    std::erase_if(photos, [&](const Photo& photo) { return result.files.at(photo.path).size == 0; });
    std::ranges::sort(photos, [](const Photo& a, const Photo& b) {
        // Names that differ only in case, such as "a.jpg" and "A.JPG", are ordered by their paths,
        // so the order doesn't depend on how the directory gives them.
        return a.key != b.key ? a.key < b.key : a.path < b.path;
    });

    for (Photo& photo : photos) result.paths.push_back(std::move(photo.path));
    return result;
}

std::optional<PhotoFolder> findPhotoFolder(const wxString& folder) {
    auto paths = KnownPhotoFiles::findList(folder);
    if (!paths) return readPhotoFolder(folder);
    // A known list is taken as it stands, neither filtered nor sorted again, so files may say of
    // some paths that they aren't there.
    PhotoFiles files = findPhotoFiles(*paths);
    return PhotoFolder{std::move(*paths), std::move(files)};
}

std::optional<std::vector<wxString>> listPhotos(const wxString& folder) {
    auto found = findPhotoFolder(folder);
    return found ? std::optional(std::move(found->paths)) : std::nullopt;
}

}  // namespace Ov::Media
