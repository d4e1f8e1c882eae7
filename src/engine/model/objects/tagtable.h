#pragma once

#include <wx/string.h>

#include <map>

namespace persist {
class ArchiveCursor;
}

/// One tag as it is stored.
struct TagEntry {
    wxString key;
    wxString value;

    void serialize(persist::ArchiveCursor& archive);
};

namespace Ov {

/// Named texts that other code attaches to a page object, such as the date of a calendar text.
class TagTable {
public:
    void setTag(const wxString& key, const wxString& value) { m_entries[key] = {key, value}; }
    void removeTag(const wxString& key) { m_entries.erase(key); }
    /// Null when there is no such tag; names are compared exactly.
    const TagEntry* find(const wxString& key) const;
    bool isEmpty() const { return m_entries.empty(); }
    void serialize(persist::ArchiveCursor& archive);

private:
    std::map<wxString, TagEntry> m_entries;
};

}  // namespace Ov
