#include "engine/settings/onetimedialogentries.h"

#include <wx/filename.h>
#include <wx/textfile.h>

#include "engine/platform/wholefile.h"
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
    wxString text;
    for (size_t line = 0; line < file.GetLineCount(); ++line)
        text += file[line] + wxTextFile::GetEOL(file.GetLineType(line));  // old lines keep their ends
    const std::string bytes = text.utf8_string();
    return writeWholeFile(file.GetName(), bytes.data(), bytes.size(), FileUse::cache);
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
