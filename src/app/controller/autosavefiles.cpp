/*
 * Names, writes and finds the automatic copies of projects, which lie in the user data folder. A
 * copy's name follows from the brand and the project's path alone, so it can be worked out again
 * at any time and no list of copies is kept. Untitled projects share one path, the empty one, so
 * their copies share one name too, until they are set aside under the time of writing.
 */
#include "app/controller/autosavefiles.h"

#include <wx/dir.h>
#include <wx/filename.h>
#include <wx/regex.h>

#include <algorithm>
#include <functional>
#include <iterator>

#include "engine/core/digest.h"
#include "engine/model/document/ovdoc.h"
#include "engine/platform/fileattribute.h"
#include "engine/platform/wholefile.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/versioninfo.h"

namespace Ov {

namespace {

const char* const fileAsKnownName = "user.orvela.fileasknown";

wxString brandPrefix;

wxString folder() {
    return ProgramEnvironment::getInstance().getUserDataDir() + "/";
}

wxString recoverable() {
    return folder() + brandPrefix + "Recoverable ";
}

}  // namespace

void nameAutoSavesAfter(const wxString& brand) {
    brandPrefix.clear();
    if (brand == VersionInfo::getProductName()) return;
    brandPrefix = brand + " ";
    // A slash would be read as a folder.
    brandPrefix.Replace("/", "_");
}

wxString findAutoSave(const wxString& projectPath) {
    wxFileName file(projectPath);
    // An automatic copy that is itself open as a project carries such a mark already.
    wxString stem = file.GetName();
    if (wxRegEx("hh [a-f0-9]{40,40} hh", wxRE_EXTENDED).ReplaceAll(&stem, "") > 0) file.SetName(stem);
    wxString extension = file.GetExt();
    if (extension.empty()) extension = ".qbk";
    // The disk takes 255 bytes, and the rest of the name wants some of them.
    while (!stem.empty() && (brandPrefix + stem).utf8_str().length() > 180) stem.RemoveLast();
    // The digest is of the whole path, so projects of the same name in different folders get
    // different copies, even when their stems were shortened.
    return folder() + brandPrefix + "AutoSave " + stem + " hh " + digestHex(file.GetFullPath()) + " hh." +
           extension;
}

bool writeAutoSave(const OvDoc& project, std::optional<size_t> fileAsKnown) {
    const wxString copy = findAutoSave(project.getFilePath());
    if (!project.saveCopy(copy)) return false;
    // The note is an extra: when it can't be kept, the copy still counts as written.
    if (fileAsKnown) writeFileAttribute(copy, fileAsKnownName, *fileAsKnown);
    return true;
}

std::optional<size_t> readFileAsKnown(const wxString& copy) {
    return readFileAttribute(copy, fileAsKnownName);
}

std::vector<wxString> setAsideUntitledAutoSaves() {
    const wxString current = findAutoSave("");
    if (wxFileExists(current)) {
        const wxString time = wxFileName(current).GetModificationTime().Format("%Y-%m-%d %H%M%S");
        wxString aside = recoverable() + time;
        while (wxFileExists(aside + ".qbk")) aside += "_";  // sorts behind, as newer times do
        moveFile(current, aside + ".qbk");
    }
    wxArrayString files;
    if (wxDirExists(folder())) wxDir::GetAllFiles(folder(), &files, "*.qbk", wxDIR_FILES);
    std::vector<wxString> copies;
    // The paths are full ones, so this compares folder and brand as well, and the copies of
    // differently branded programs drop out.
    std::ranges::copy_if(files, std::back_inserter(copies),
                         [](const wxString& file) { return file.StartsWith(recoverable()); });
    std::ranges::sort(copies, std::greater());                          // the names hold the time
    if (wxFileExists(current)) copies.insert(copies.begin(), current);  // where nothing can be renamed
    return copies;
}

}  // namespace Ov
