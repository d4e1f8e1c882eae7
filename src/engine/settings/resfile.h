#pragma once

#include <wx/datetime.h>
#include <wx/string.h>

#include <cstdint>
#include <vector>

#include "engine/core/keyvaluefile.h"
#include "engine/core/ziparchive.h"

namespace Ov {

/// One branding archive, a plain zip file. A missing or damaged one holds nothing. Immutable once it is made,
/// so any thread may read.
class ResFile {
public:
    explicit ResFile(const wxString& path);

    /// The keys of "config.dat".
    const KeyValueFile& getConfig() const { return m_config; }
    const wxString& getSoftwareCode() const { return m_softwareCode; }
    /// The archive's own; the toolkit's invalid time when there is none.
    const wxDateTime& getModificationTime() const { return m_archive.getModificationTime(); }
    bool isOpen() const { return m_archive.isOpen(); }
    bool hasEntry(const wxString& name) const { return m_archive.hasEntry(name); }

    /// False, too, when length or checksum are wrong.
    bool loadBlob(const wxString& name, std::vector<uint8_t>& bytes) const;
    /// UTF-8 text without its signature.
    bool readText(const wxString& name, wxString& text) const;

private:
    ZipArchive m_archive;
    KeyValueFile m_config;
    wxString m_softwareCode;
};

/// Whether an archive has all the pictures of a branding that users import as "res0.zip".
bool isCustomBrandingFile(const wxString& path);

}  // namespace Ov
