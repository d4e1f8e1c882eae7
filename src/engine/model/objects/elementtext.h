#pragma once

#include <wx/string.h>

namespace persist {
class ArchiveCursor;
}

// Some texts of users are stored as bare values, where an archive escapes nothing. A "<" would make the file
// unreadable, so it goes out and comes back as "&lt;", like in texts that are members.

void writeElementText(persist::ArchiveCursor& archive, const wxString& key, const wxString& text);
/// Empty when the key is missing.
wxString readElementText(const persist::ArchiveCursor& archive, const wxString& key);
