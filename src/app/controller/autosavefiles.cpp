#include "app/controller/autosavefiles.h"

#include <wx/dir.h>
#include <wx/filename.h>
#include <wx/regex.h>

#include "engine/core/digest.h"
#include "engine/settings/programenvironment.h"

namespace Ov {

namespace {

const wxString recoverable = "Recoverable ";

wxString folder() {
    return ProgramEnvironment::getInstance().getUserDataDir() + "/";
}

}  // namespace

wxString findAutoSave(const wxString& projectPath) {
    wxFileName file(projectPath);
    // An automatic copy that is itself open as a project carries such a mark already.
    wxString stem = file.GetName();
    if (wxRegEx("hh [a-f0-9]{40,40} hh", wxRE_EXTENDED).ReplaceAll(&stem, "") > 0) file.SetName(stem);
    wxString extension = file.GetExt();
    if (extension.empty()) extension = ".qbk";
    // The disk takes 255 bytes, and the rest of the name wants some of them.
    while (stem.utf8_str().length() > 180) stem.RemoveLast();
    return folder() + "AutoSave " + stem + " hh " + digestHex(file.GetFullPath()) + " hh." + extension;
}

std::vector<wxString> setAsideUntitledAutoSaves() {
    const wxString current = findAutoSave("");
    if (wxFileExists(current)) {
        const wxString time = wxFileName(current).GetModificationTime().Format("%Y-%m-%d %H%M%S");
        wxString aside = folder() + recoverable + time;
        while (wxFileExists(aside + ".qbk")) aside += "_";  // sorts behind, as newer times do
        wxRenameFile(current, aside + ".qbk", false);
    }
    wxArrayString files;
    if (wxDirExists(folder())) wxDir::GetAllFiles(folder(), &files, recoverable + "*.qbk", wxDIR_FILES);
    files.Sort(true);                                     // the names hold the time
    if (wxFileExists(current)) files.Insert(current, 0);  // where nothing can be renamed
    return {files.begin(), files.end()};
}

}  // namespace Ov
