#include "engine/settings/onetimedialogentries.h"

#include <wx/filename.h>
#include <wx/textfile.h>

#include "engine/settings/appsettings.h"
#include "engine/settings/uservarswx.h"

namespace Ov {

namespace {

bool openEntries(wxTextFile& file) {
    const wxString path = AppSettings::getInstance().getOneTimeDialogEntriesPath();
    return wxFileExists(path) && file.Open(path);
}

bool openOrCreateEntries(wxTextFile& file) {
    const wxString path = AppSettings::getInstance().getOneTimeDialogEntriesPath();
    if (wxFileExists(path)) return file.Open(path);
    wxFileName(path).Mkdir(wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
    return file.Create(path);
}

bool writeEntries(wxTextFile& file) {
    return file.Write(wxTextFileType_None, wxConvUTF8);  // old lines keep their ends
}

}  // namespace

bool hasOneTimeDialogEntry(const wxString& key) {
    wxTextFile file;
    if (!openEntries(file)) return false;
    for (size_t line = 0; line < file.GetLineCount(); ++line) {
        if (file[line] == key) return true;
    }
    return false;
}

void addOneTimeDialogEntry(const wxString& key) {
    wxTextFile file;
    if (!openOrCreateEntries(file)) return;
    file.AddLine(key, wxTextFileType_Dos);
    writeEntries(file);
}

bool resetOneTimeDialogs() {
    wxTextFile file;
    if (!openEntries(file)) return !wxFileExists(AppSettings::getInstance().getOneTimeDialogEntriesPath());
    for (size_t line = 0; line < file.GetLineCount(); ++line)
        UserVarsWx::getInstance().deleteEntry(file[line]);
    file.Clear();
    return writeEntries(file);
}

}  // namespace Ov
