#pragma once

#include <wx/string.h>

#include <map>
#include <mutex>

namespace Ov {

/// Where the program finds and keeps its files, and what it tells of itself and its machine. Folders have no
/// separator at their end. Any thread.
class ProgramEnvironment {
public:
    enum class Folder {
        Data,       ///< the program's own: packages, templates, help
        UserData,   ///< the log, photo attributes, auto-saved projects
        Cache,      ///< the same folder, unless it is set
        Temp,       ///< private to this user and the program
        Documents,  ///< the user's documents
        Pictures,   ///< the user's pictures
    };

    static ProgramEnvironment& getInstance();

    wxString getDataDir() const { return getDir(Folder::Data); }
    wxString getUserDataDir() const { return getDir(Folder::UserData); }
    wxString getCacheDir() const { return getDir(Folder::Cache); }
    wxString getTempDir() const { return getDir(Folder::Temp); }
    wxString getDocumentsDir() const { return getDir(Folder::Documents); }
    wxString getPicturesDir() const { return getDir(Folder::Pictures); }

    /// Puts a folder elsewhere. To be called before its first use: what has been read from it stays read.
    void setDir(Folder folder, const wxString& path);

    /// The path of a file in the program's data folder.
    wxString makeProgramPath(const wxString& name) const;

    /// Makes the user data and documents folders; a failure with the first is told to the user.
    void createFolders();
    /// Empties the log file and makes it the toolkit's log: only once no other copy runs that writes to it.
    void openLog();

    /// Seven lines about the machine's memory, for logs and export files.
    static wxString getMemoryStatusText();
    /// What identifies the program to the maker's web pages; no "?" in front.
    static wxString buildServerQueryString();

private:
    ProgramEnvironment() = default;
    wxString getDir(Folder folder) const;
    wxString findDir(Folder folder) const;

    mutable std::mutex m_mutex;
    mutable std::map<Folder, wxString> m_dirs;  // found at their first use
};

/// Opens a file of the program's data folder, such as "help/overview.htm".
bool launchBrowserOnDataFile(const wxString& relativeName);

}  // namespace Ov
