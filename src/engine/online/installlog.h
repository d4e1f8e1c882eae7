#pragma once

#include <wx/string.h>

namespace Ov {

/// What the installer says, in English.
namespace InstallerMessage {
inline constexpr const char* noFolder = "Cannot create package folder";
inline constexpr const char* diskFull = "The packages cannot be installed because this disk is full:";
inline constexpr const char* noIndex = "Cannot find the package install index.\n";
inline constexpr const char* unreadableIndex = "Cannot open the package install index.\n";
inline constexpr const char* seeAdministrator =
    "Please see your computer administrator or contact customer service and quote this error message.\n";
inline constexpr const char* tryAgain =
    "Try downloading the packages again or contact customer service and quote this error message.\n";
inline constexpr const char* malformedIndex =
    "There is a problem with the data format of the package install index.\n";
inline constexpr const char* noSource =
    "The package cannot be installed as the downloaded temporary file cannot be found.\n";
inline constexpr const char* cannotOverwrite =
    "The package already exists and cannot be overwritten, please see your computer administrator.\n";
inline constexpr const char* unknownReason =
    "The package cannot be installed for unknown reasons, please try downloading the package again.\n";
}  // namespace InstallerMessage

/// Replaces each of them by its translation.
void translateInstallerMessages(wxString& text);

/// How a run of the installer went.
struct InstallLog {
    bool write(const wxString& path) const;
    /// What to tell the user of the log in that file, be it sound or not.
    static wxString describe(const wxString& path);

    wxString fileSystemError;
    wxString succeeded;  ///< a line for each package
    wxString failed;     ///< the same, with the reasons
};

}  // namespace Ov
