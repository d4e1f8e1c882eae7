#pragma once

#include <wx/string.h>

#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <unordered_map>

class wxFileConfig;

namespace Ov {

/// The user's preferences: values under keys like "/Canvas/DiskCacheSize", where "/Canvas" is a group. Every
/// change is written at once, and a file that can't be written leaves the old one whole. Of a damaged file
/// all that can be read counts, and a copy of it stays beside it. Any thread.
class ConfigStore {
public:
    explicit ConfigStore(const wxString& path);
    ~ConfigStore();

    /// Nothing when the entry is missing or holds no such value.
    std::optional<bool> getBool(const wxString& key) const;
    std::optional<int64_t> getInt(const wxString& key) const;
    std::optional<double> getDouble(const wxString& key) const;
    std::optional<wxString> getString(const wxString& key) const;

    /// These answer whether the file holds the change now; in memory it holds in any case.
    bool setBool(const wxString& key, bool value);
    bool setInt(const wxString& key, int64_t value);
    bool setDouble(const wxString& key, double value);
    bool setString(const wxString& key, const wxString& value);

    bool hasEntry(const wxString& key) const;
    /// False when there was no such entry.
    bool deleteEntry(const wxString& key);
    /// False when there was no such group.
    bool deleteGroup(const wxString& group);
    bool flush();

private:
    void read(const std::string& text);
    std::string getText() const;
    bool write() const;

    const wxString m_path;
    mutable std::mutex m_mutex;
    std::unique_ptr<wxFileConfig> m_file;
    std::unordered_map<wxString, wxString> m_values;  // the same: preferences are read all the time
};

}  // namespace Ov
