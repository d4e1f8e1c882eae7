#pragma once

#include <wx/datetime.h>
#include <wx/string.h>

#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <vector>

#include "engine/settings/resfile.h"
#include "engine/values/maskspec.h"
#include "engine/values/ovcolour.h"
#include "engine/values/ovrect.h"

namespace Ov {

/// What the partner who hands out the program has fixed: keys and files of the branding archives. Most keys
/// have an accessor with their default in AppSettings; ask there. Every operation may be called on any
/// thread.
class BrandingConfig {
public:
    /// The archives of the program folder.
    static BrandingConfig& getInstance();
    explicit BrandingConfig(const wxString& folder);

    /// Changes the branding only; everyone but AppSettings::setSoftwareCode calls that one. Answers false,
    /// and changes nothing, for a code without an archive.
    bool switchSoftwareCode(const wxString& code);
    wxString getSoftwareCode() const;
    std::vector<wxString> getSoftwareCodes() const;
    /// Reads "res0.zip" again after an import has replaced it.
    void reloadCustomArchive();
    /// Another number whenever keys or files may have changed, for whoever keeps what it made of them.
    uint32_t getRevision() const { return m_revision; }

    wxString getString(const wxString& key, const wxString& fallback) const;
    bool getBool(const wxString& key, bool fallback) const;
    std::optional<bool> findBool(const wxString& key) const;
    /// The same key in the archive of another software code.
    bool getArchiveBool(const wxString& softwareCode, const wxString& key, bool fallback) const;
    int32_t getInt(const wxString& key, int32_t fallback) const;
    double getDouble(const wxString& key, double fallback) const;
    OvColour getColour(const wxString& key, const OvColour& fallback) const;
    OvRect getParsedValue(const wxString& key, const OvRect& fallback) const;
    std::vector<double> getDoubleList(const wxString& key, const std::vector<double>& fallback) const;
    std::vector<int32_t> getIntList(const wxString& key, const std::vector<int32_t>& fallback) const;
    std::vector<wxString> getStringList(const wxString& key, const std::vector<wxString>& fallback) const;
    std::set<wxString> getStringSet(const wxString& key, const std::set<wxString>& fallback) const;
    MaskSpec getMaskSpec(const wxString& key, const MaskSpec& fallback) const;

    /// Offers the file of each archive that has it, first the one that wins, until one is accepted: what an
    /// imported branding has damaged comes from the archive beneath.
    bool findFile(const wxString& name,
                  const std::function<bool(const std::vector<uint8_t>& bytes)>& accept) const;
    bool readBlob(const wxString& name, std::vector<uint8_t>& bytes) const;
    /// Another form of a file, and only from the archive that the file itself comes from: a partner's picture
    /// is never passed over for a better one beneath it.
    bool readVariant(const wxString& name, const wxString& variantName, std::vector<uint8_t>& bytes) const;
    bool readTextFile(const wxString& name, wxString& text) const;
    /// All lines that the archives have under the name, those that win last: a short file replaces entries,
    /// not the whole table.
    wxString readTable(const wxString& name) const;
    /// Time of the archive that holds the file; the toolkit's invalid time when none does.
    wxDateTime getFileTime(const wxString& name) const;
    /// Whether "res00.zip" holds the file.
    bool hasOverrideFile(const wxString& name) const;

private:
    using Archive = std::shared_ptr<const ResFile>;

    /// What the reader makes of the key's value; nothing when there is no such key.
    template <typename Reader>
    auto read(const wxString& key, Reader reader) const -> decltype(reader(key));
    /// The archives to ask for a file, first the one that wins.
    std::vector<Archive> searchOrder() const;
    void install(const wxString& code);

    wxString m_folder;
    mutable std::mutex m_mutex;  // guards what a switch or a reload replaces: the next three
    Archive m_customArchive;
    wxString m_currentCode;
    KeyValueFile m_config;
    std::atomic<uint32_t> m_revision = 0;

    Archive m_overrideArchive;
    std::map<wxString, Archive> m_archives;  // by software code
    wxString m_defaultCode;
};

}  // namespace Ov
