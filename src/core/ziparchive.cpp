/*
 * Lists the entries of a zip file once, on construction, and keeps them by name. Each reading
 * opens the file anew and works on a copy of the entry, so no stream stays open between calls.
 */
#include "core/ziparchive.h"

#include <wx/filename.h>
#include <wx/wfstream.h>
#include <wx/zipstrm.h>

namespace Ov {

ZipArchive::ZipArchive(const wxString& path) : m_path(path) {
    // A missing file leaves the list empty.
    if (!wxFileExists(path)) return;
    wxFFileInputStream file(path);
    wxZipInputStream zip(file, wxConvUTF8);
    while (std::unique_ptr<wxZipEntry> entry{zip.GetNextEntry()}) {
        if (entry->IsDir()) continue;
        const wxString name = entry->GetInternalName();
        // Of two entries with the same name the later one stays.
        m_entries[name] = std::move(entry);
    }
    if (isOpen()) m_modificationTime = wxFileName(path).GetModificationTime();
}

ZipArchive::~ZipArchive() = default;

std::optional<std::vector<uint8_t>> ZipArchive::readEntry(const wxString& name) const {
    const auto found = m_entries.find(name);
    if (found == m_entries.end()) return {};
    wxFFileInputStream file(m_path);
    if (!file.IsOk()) return {};
    wxZipInputStream zip(file, wxConvUTF8);
    wxZipEntry entry(*found->second);  // opening one changes it
    if (!zip.OpenEntry(entry)) return {};

    // The size is only what the archive says, so the bytes count.
    std::vector<uint8_t> bytes;
    std::vector<uint8_t> buffer(64 * 1024);
    while (zip.Read(buffer.data(), buffer.size()).LastRead() > 0)
        bytes.insert(bytes.end(), buffer.begin(), buffer.begin() + zip.LastRead());
    // A broken stream or a length other than the listed one gives nothing rather than half a file.
    if (zip.GetLastError() != wxSTREAM_EOF || wxFileOffset(bytes.size()) != found->second->GetSize())
        return {};
    return bytes;
}

}  // namespace Ov
