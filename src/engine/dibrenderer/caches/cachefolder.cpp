/*
 * Names, measures and deletes the files of the caches and turns photo times into numbers they can
 * compare. The file functions take errors as codes, so a missing file is passed over or gives -1.
 */
#include "engine/dibrenderer/caches/cachefolder.h"

#include <filesystem>
#include <limits>
#include <vector>

#include "engine/core/md5.h"
#include "engine/core/texts.h"
#include "engine/media/imagereference.h"
#include "engine/media/photofiles.h"
#include "engine/platform/utf8.h"

namespace fs = std::filesystem;

namespace Ov {

wxString makeCacheFileName(const wxString& key) {
    const std::string bytes = toUtf8(key);
    return toHex(md5(bytes.data(), bytes.size()));
}

void deleteFile(const wxString& path) {
    std::error_code ignored;
    fs::remove(toUtf8(path), ignored);
}

void deleteFilesExcept(const wxString& folder, const std::set<wxString>& names) {
    std::error_code ignored;
    // Collected first, since deleting while the iterator runs leaves open what it still returns.
    std::vector<fs::path> unknown;
    for (const auto& file : fs::directory_iterator(toUtf8(folder), ignored)) {
        if (!names.contains(wxString::FromUTF8(file.path().filename().string())) &&
            !file.is_directory(ignored))
            unknown.push_back(file.path());
    }
    for (const fs::path& path : unknown) fs::remove(path, ignored);
}

int64_t lengthOf(const wxString& path) {
    std::error_code error;
    const auto length = fs::file_size(toUtf8(path), error);
    return error ? -1 : int64_t(length);
}

std::optional<uint32_t> toCacheSeconds(const ImageReference& photo, const wxDateTime& photoTime) {
    if (!photoTime.IsValid()) return {};
    const int64_t seconds = photoTime.GetValue().GetValue() / 1000;
    if (seconds < 0 || seconds >= std::numeric_limits<uint32_t>::max()) return {};
    constexpr uint32_t far = 2654435761;  // so that no later time makes up for a smaller size
    // Unsigned arithmetic wraps at 2^32: 1000 seconds and 2 bytes give 1000 + 1013904226 =
    // 1013905226. A photo that is no file keeps its plain seconds.
    return uint32_t(seconds) + (photo.isFile() ? uint32_t(Media::findPhotoFile(photo.path).size) * far : 0);
}

}  // namespace Ov
