#pragma once

#include <wx/string.h>

#include <cstdint>
#include <optional>

namespace Ov {

/// Typed values under keys that begin with "/"; another "/" makes a group. Reading answers nothing when no
/// value is set, writing whether the store took it. Any thread.
class UserVars {
public:
    virtual ~UserVars() = default;

    virtual std::optional<bool> getBool(const wxString& key) const = 0;
    virtual std::optional<double> getDouble(const wxString& key) const = 0;
    virtual std::optional<int64_t> getInt(const wxString& key) const = 0;
    virtual std::optional<wxString> getString(const wxString& key) const = 0;

    virtual bool setBool(const wxString& key, bool value) = 0;
    virtual bool setDouble(const wxString& key, double value) = 0;
    virtual bool setInt(const wxString& key, int64_t value) = 0;
    virtual bool setString(const wxString& key, const wxString& value) = 0;

    virtual bool deleteEntry(const wxString& key) = 0;
    virtual bool deleteGroup(const wxString& key) = 0;
    /// Whether the user has set it; the partner's defaults don't count.
    virtual bool hasEntry(const wxString& key) const = 0;
    virtual bool flush() = 0;
};

}  // namespace Ov
