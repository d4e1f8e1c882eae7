#include "engine/core/files.h"

#include <wx/file.h>
#include <wx/filefn.h>

#include <filesystem>

#include "engine/platform/utf8.h"

namespace fs = std::filesystem;

namespace Ov {

std::optional<std::vector<uint8_t>> readFileBytes(const wxString& path) {
    // A folder can be opened, too, and claims any length.
    wxFile file;
    if (!wxFileExists(path) || !file.Open(path)) return {};
    const wxFileOffset length = file.Length();
    if (length < 0) return {};
    std::vector<uint8_t> bytes(static_cast<size_t>(length));
    if (length > 0 && file.Read(bytes.data(), bytes.size()) != length) return {};
    return bytes;
}

std::optional<wxString> readFileText(const wxString& path) {
    const auto bytes = readFileBytes(path);
    if (!bytes) return {};
    return wxString::FromUTF8(reinterpret_cast<const char*>(bytes->data()), bytes->size());
}

bool isNameTooLong(const wxString& path) {
    constexpr size_t longest = 255;  // bytes
    return path.AfterLast('/').utf8_str().length() > longest;
}

bool removeFileIfThere(const wxString& path) {
    return !wxFileExists(path) || wxRemoveFile(path);
}

void giveRightsBack(const wxString& path) {
    std::error_code ignored;
    const auto mend = [&](const fs::path& each) {
        const fs::file_status found = fs::symlink_status(each, ignored);
        if (!fs::exists(found) || (found.permissions() & fs::perms::all) != fs::perms::none) return;
        const fs::perms file = fs::perms::owner_read | fs::perms::owner_write;
        fs::permissions(each, fs::is_directory(found) ? fs::perms::owner_all : file, ignored);
    };
    const fs::path top = toUtf8(path);
    mend(top);
    for (fs::recursive_directory_iterator entry(top, fs::directory_options::skip_permission_denied, ignored),
         end;
         entry != end; entry.increment(ignored))
        mend(entry->path());  // a folder before it is entered
}

}  // namespace Ov
