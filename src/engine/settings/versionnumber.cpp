#include "engine/settings/versionnumber.h"

#include <wx/regex.h>

#include <algorithm>
#include <limits>
#include <tuple>

#include "engine/settings/programversioninfo.h"

namespace Ov {

namespace {

/// A part too large for a number is the largest, so that such a version is no older than others.
uint32_t toPart(const wxString& digits) {
    unsigned long long number = 0;
    const bool fits = digits.ToULongLong(&number);
    constexpr uint32_t largest = std::numeric_limits<uint32_t>::max();
    return fits ? uint32_t(std::min<unsigned long long>(number, largest)) : largest;
}

}  // namespace

VersionNumber::VersionNumber(const wxString& text) {
    wxRegEx parts("^([0-9]+)\\.([0-9]+)\\.([0-9]+)\\.([0-9]+)(.*)$", wxRE_EXTENDED);
    if (!parts.Matches(text)) return;
    major = toPart(parts.GetMatch(text, 1));
    minor = toPart(parts.GetMatch(text, 2));
    build = toPart(parts.GetMatch(text, 3));
    revision = toPart(parts.GetMatch(text, 4));
    versionText = wxString::Format("%u.%u.%u.%u", major, minor, build, revision);

    suffix = parts.GetMatch(text, 5).Trim(true).Trim(false);
    // The program's own version has no suffix, and is not known yet while it is read.
    if (suffix.Contains("$currentVersion")) {
        suffix.Replace("$currentVersion", ProgramVersionInfo::getInstance().versionText);
    }
    suffix.Replace("$newVersion", versionText);
}

bool VersionNumber::operator<(const VersionNumber& other) const {
    return std::tie(major, minor, build) < std::tie(other.major, other.minor, other.build);
}

}  // namespace Ov
