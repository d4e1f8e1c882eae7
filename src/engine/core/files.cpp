#include "engine/core/files.h"

#include <wx/file.h>
#include <wx/filefn.h>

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

bool removeFileIfThere(const wxString& path) {
    return !wxFileExists(path) || wxRemoveFile(path);
}

}  // namespace Ov
