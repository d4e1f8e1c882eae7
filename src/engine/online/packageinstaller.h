#pragma once

#include <wx/string.h>

#include <set>

#include "engine/online/installindex.h"
#include "engine/online/installlog.h"

namespace Ov {

class Progress;

/// Puts what the install index lists in its place and writes the install log. Each file is copied beside its
/// target, checked and renamed, so what was installed stays as it was when anything fails. Any thread.
class PackageInstaller {
public:
    enum class Kind {
        content,   ///< packages, into the folder of the software code
        branding,  ///< "res0.zip", into the program's folder
    };

    explicit PackageInstaller(Kind kind);

    void run(Progress& progress);

    /// A line for each that `run` has put aside because the installed one is newer. One of the next two ends
    /// that.
    wxString getOlder() const;
    void installOlder(Progress& progress);
    void dropOlder();

    /// False when the user has dropped all there was.
    bool hasDoneAnything() const {
        return !m_log.fileSystemError.empty() || !m_log.succeeded.empty() || !m_log.failed.empty();
    }
    /// The file names.
    const std::set<wxString>& getInstalled() const { return m_installed; }
    /// The system's text for the last file that couldn't be written or read.
    const wxString& getSystemError() const { return m_systemError; }

    /// Whether the file is a branding that users may import, with all its entries sound.
    static bool isSoundBranding(const wxString& path);

private:
    /// Answers the reason for the log; null when the file is installed.
    const char* install(const InstallEntry& entry);
    const char* check(const wxString& copy, const wxString& target) const;
    bool isAllowedTarget(const wxString& name) const;
    bool copyFile(const wxString& source, const wxString& copy);
    wxString prepare(std::vector<InstallEntry>& entries);

    void installAll(const std::vector<InstallEntry>& entries, Progress& progress);

    const Kind m_kind;
    const wxString m_folder;
    InstallLog m_log;
    std::vector<InstallEntry> m_older;
    bool m_replacesNewer = false;
    std::set<wxString> m_installed;
    wxString m_systemError;
};

}  // namespace Ov
