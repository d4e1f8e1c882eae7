#pragma once

#include <wx/string.h>

#include <cstdint>

namespace Ov {

/// A version in four parts, as packages and the update check write it.
class VersionNumber {
public:
    VersionNumber() = default;
    /// "9.0.0.0 and a message", where the message may name $currentVersion and $newVersion. Any other text
    /// gives version 0.0.0.0.
    explicit VersionNumber(const wxString& text);

    /// The last part doesn't count.
    bool operator<(const VersionNumber& other) const;

    uint32_t major = 0;
    uint32_t minor = 0;
    uint32_t build = 0;
    uint32_t revision = 0;
    wxString versionText = "0.0.0.0";
    wxString suffix;
    wxString productName;  ///< of the program's own version only
};

}  // namespace Ov
