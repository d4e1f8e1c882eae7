#pragma once

#include <wx/string.h>

#include <map>
#include <vector>

namespace persist {
class ArchiveCursor;
}

namespace Ov {

/// A project and the file that holds the pictures of its pages.
struct PageThumbCacheEntry {
    wxString key;   // the file
    wxString path;  // the project
    void serialize(persist::ArchiveCursor& archive);
};

/// Knows for which projects page pictures are kept. Window thread only.
class PageThumbCacheIndex {
public:
    /// Throws a TextException for the user when there is no folder for it.
    static PageThumbCacheIndex& instance();

    /// A new project gets an entry.
    wxString getCacheFileName(const wxString& projectPath);
    /// An index that can't be written is made anew at the next start.
    void save() const;

private:
    PageThumbCacheIndex();
    void load();
    wxString makeFileName(const wxString& projectPath) const;

    const wxString m_folder;
    const wxString m_indexFile;
    std::vector<PageThumbCacheEntry> m_entries;
    std::map<wxString, wxString> m_byPath;  // the file of each project
};

}  // namespace Ov
