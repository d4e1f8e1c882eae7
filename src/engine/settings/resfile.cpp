#include "engine/settings/resfile.h"

#include <wx/log.h>

namespace Ov {

namespace {

// A branding that a user has imported may bring pictures, but must not change how the program behaves.
const char customBrandingSignature[] = "ORVELA-CUSTOM-BRANDING-1";
const char customBrandingConfig[] = "hasCustomLogo = \"true\"\n";

}  // namespace

ResFile::ResFile(const wxString& path) : m_archive(path) {
    wxString config;
    if (readText("config.dat", config)) m_config.load(config);
    if (const auto code = m_config.find("softwareCode"); code != m_config.end())
        m_softwareCode = code->second;
}

bool ResFile::loadBlob(const wxString& name, std::vector<uint8_t>& bytes) const {
    auto read = m_archive.readEntry(name);
    if (!read) return false;
    bytes = std::move(*read);
    return true;
}

bool ResFile::readText(const wxString& name, wxString& text) const {
    std::vector<uint8_t> bytes;
    if (!loadBlob(name, bytes)) return false;
    std::string_view utf8(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    if (utf8.starts_with("\xEF\xBB\xBF")) utf8.remove_prefix(3);
    if (name == "config.dat" && utf8.starts_with(customBrandingSignature)) utf8 = customBrandingConfig;
    const wxString decoded = wxString::FromUTF8(utf8.data(), utf8.size());
    if (decoded.empty() && !utf8.empty()) {
        wxLogError("%s: \"%s\" is no UTF-8 text", m_archive.getPath(), name);
        return false;
    }
    text = decoded;
    return true;
}

bool isCustomBrandingFile(const wxString& path) {
    const ResFile archive(path);
    return archive.hasEntry("cover-centre-back.png") && archive.hasEntry("cover-flap-front.png") &&
           archive.hasEntry("cover-flap-back.png") && archive.hasEntry("preview.png");
}

}  // namespace Ov
