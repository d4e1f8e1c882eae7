/*
 * Reads named files out of a branding's zip archive. The constructor lists the entries once and
 * takes the settings and software code from "config.dat"; loadBlob later opens the archive anew
 * for each file, and readText decodes what loadBlob brings.
 */
#include "settings/resfile.h"

#include <wx/filename.h>
#include <wx/wfstream.h>
#include <wx/zipstrm.h>

namespace Ov {

namespace {

// A branding that a user has imported may bring pictures, but must not change how the program behaves.
const char customBrandingSignature[] = "ORVELA-CUSTOM-BRANDING-1";
// Takes the place of the whole "config.dat" of an imported branding, so no other setting from it
// gets through.
const char customBrandingConfig[] = "hasCustomLogo = \"true\"\n";

}  // namespace

// A missing file or one without entries is no error: the object stays empty and every later load
// answers false.
ResFile::ResFile(const wxString& path) : m_path(path) {
    if (!wxFileExists(path)) return;
    wxFFileInputStream file(path);
    wxZipInputStream zip(file, wxConvUTF8);
    while (std::unique_ptr<wxZipEntry> entry{zip.GetNextEntry()}) {
        if (entry->IsDir()) continue;
        const wxString name = entry->GetInternalName();
        // Where a name occurs twice, the later entry wins.
        m_entries[name] = std::move(entry);
    }
    if (m_entries.empty()) return;
    m_modificationTime = wxFileName(path).GetModificationTime();

    wxString config;
    // Works only now that m_entries is filled, because readText finds the file there.
    if (readText("config.dat", config)) m_config.load(config);
    if (const auto code = m_config.find("softwareCode"); code != m_config.end())
        m_softwareCode = code->second;
}

ResFile::~ResFile() = default;

// On failure `bytes` keeps what it had, since the data is collected in a local vector first.
bool ResFile::loadBlob(const wxString& name, std::vector<uint8_t>& bytes) const {
    const auto found = m_entries.find(name);
    if (found == m_entries.end()) return false;
    wxFFileInputStream file(m_path);
    if (!file.IsOk()) return false;
    wxZipInputStream zip(file, wxConvUTF8);
    wxZipEntry entry(*found->second);  // opening one changes it
    if (!zip.OpenEntry(entry)) return false;

    // The size is only what the archive says, so the bytes count.
    std::vector<uint8_t> read;
    std::vector<uint8_t> buffer(64 * 1024);
    while (zip.Read(buffer.data(), buffer.size()).LastRead() > 0) {
        read.insert(read.end(), buffer.begin(), buffer.begin() + zip.LastRead());
    }
    // Reading must have stopped at the entry's end and not at an error, and the count must match
    // the listed size; a cut-off file is refused whole.
    if (zip.GetLastError() != wxSTREAM_EOF || wxFileOffset(read.size()) != found->second->GetSize())
        return false;
    bytes = std::move(read);
    return true;
}

bool ResFile::readText(const wxString& name, wxString& text) const {
    std::vector<uint8_t> bytes;
    if (!loadBlob(name, bytes)) return false;
    std::string_view utf8(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    // Drops the three bytes of a byte order mark, which would otherwise become the first character
    // of the text.
    if (utf8.starts_with("\xEF\xBB\xBF")) utf8.remove_prefix(3);
    if (name == "config.dat" && utf8.starts_with(customBrandingSignature)) utf8 = customBrandingConfig;
    const wxString decoded = wxString::FromUTF8(utf8.data(), utf8.size());
    // FromUTF8 gives an empty string for invalid bytes, so empty text from a file with content
    // means failure. An empty file is valid and gives empty text.
    if (decoded.empty() && !utf8.empty()) {
        wxLogError("%s: \"%s\" is no UTF-8 text", m_path, name);
        return false;
    }
    text = decoded;
    return true;
}

}  // namespace Ov
