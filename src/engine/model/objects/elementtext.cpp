#include "engine/model/objects/elementtext.h"

#include "engine/persist/archivecursor.h"

void writeElementText(persist::ArchiveCursor& archive, const wxString& key, const wxString& text) {
    wxString escaped = text;
    escaped.Replace("<", "&lt;");
    escaped.Replace(">", "&gt;");
    archive.write(key, escaped);
}

wxString readElementText(const persist::ArchiveCursor& archive, const wxString& key) {
    wxString text;
    archive.read(key, text, 0, false);
    text.Replace("&lt;", "<");
    text.Replace("&gt;", ">");
    return text;
}
