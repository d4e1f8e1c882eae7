#pragma once

#include <wx/string.h>

#include <mutex>
#include <vector>

namespace Ov {

/// Names for the temporary files of one purpose, in the program's own folder. Any thread.
/// Destroying the set forgets the names but deletes no file.
class TempFileSet {
public:
    enum Kind { jpeg = 8, html = 9 };  ///< other kinds end in ".tmx"

    /// With clearExisting, whatever programs that have ended left under the prefix is deleted first. Throws
    /// Ov::Export::ExpErr when there is no folder.
    TempFileSet(const wxString& prefix, bool clearExisting);

    /// A name that no file has, and that no other call will answer. Throws Ov::Export::ExpErr.
    wxString newTempFile(int kind = 0);
    /// Deletes the files of all names given out.
    void removeAll();

private:
    const wxString m_prefix;
    const wxString m_folder;
    std::mutex m_mutex;
    std::vector<wxString> m_files;
};

}  // namespace Ov
