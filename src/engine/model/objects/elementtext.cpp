/*
 * Escapes signs on the way into an archive and reverses that on the way out, so both functions
 * must change together.
 */
#include "engine/model/objects/elementtext.h"

#include "engine/persist/archivecursor.h"
#include "engine/persist/textescapes.h"

void writeElementText(persist::ArchiveCursor& archive, const wxString& key, const wxString& text) {
    archive.write(key, persist::escapeSigns(text));
}

wxString readElementText(const persist::ArchiveCursor& archive, const wxString& key) {
    wxString text;
    archive.read(key, text, 0, false);
    return persist::unescapeSigns(text);
}
