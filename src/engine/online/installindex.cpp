/*
 * Keeps the list of packages that wait to be installed in a text file, which is filled by
 * appending and emptied by taking. Taking hands the entries over once, as the file is gone
 * afterwards. One lock covers adding, taking and removing, so nothing can slip in between reading
 * the file and deleting it. It holds only within this process.
 */
#include "engine/online/installindex.h"

#include <wx/file.h>
#include <wx/filename.h>

#include "engine/core/files.h"
#include "engine/core/textlists.h"
#include "engine/settings/appsettings.h"

namespace Ov {

namespace {

std::mutex indexMutex;

wxString indexPath() {
    return AppSettings::getInstance().getPkgInstallIndexPath();
}

bool hasAnyOf(const wxString& text, const char* signs) {
    return text.find_first_of(signs) != wxString::npos;
}

}  // namespace

bool isPlainFileName(const wxString& name) {
    const bool hasControlSign =
        std::any_of(name.begin(), name.end(), [](wxUniChar sign) { return sign < ' '; });
    // The leading dot rules out "..", and the control signs cover line breaks.
    return !name.empty() && !name.StartsWith(".") && !hasAnyOf(name, "/\\|") && !hasControlSign;
}

bool appendToInstallIndex(const std::vector<InstallEntry>& entries) {
    wxString lines;
    for (const InstallEntry& entry : entries) {
        // The source may hold a bar, the target may not, because a line is split at its last one:
        // "/a|b|c.qpk" gives "/a|b" and "c.qpk". As this is checked before the file is opened, one
        // bad entry leaves the index as it was.
        if (hasAnyOf(entry.source, "\r\n") || hasAnyOf(entry.target, "\r\n|")) return false;
        lines << entry.source << "|" << entry.target << "\r\n";
    }
    const std::lock_guard lock(indexMutex);
    wxFileName::Mkdir(wxPathOnly(indexPath()), wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
    wxFile file(indexPath(), wxFile::write_append);
    return file.IsOpened() && file.Write(lines, wxConvUTF8) && file.Close();
}

InstallIndexState takeInstallIndex(std::vector<InstallEntry>& entries) {
    const std::lock_guard lock(indexMutex);
    if (!wxFileExists(indexPath())) return InstallIndexState::missing;
    const auto text = readFileText(indexPath());
    if (!text) return InstallIndexState::unreadable;
    // Removed before it is parsed, so that a malformed index isn't met again.
    wxRemoveFile(indexPath());
    for (const wxString& line : splitText(*text, "\r\n")) {
        // The entries before the bad line stay in the list; the installer still clears away their
        // downloads.
        if (!line.Contains("|")) return InstallIndexState::malformed;
        entries.push_back({line.BeforeLast('|'), line.AfterLast('|')});
    }
    return entries.empty() ? InstallIndexState::malformed : InstallIndexState::read;
}

void removeInstallFiles() {
    const std::lock_guard lock(indexMutex);
    removeFileIfThere(indexPath());
    removeFileIfThere(AppSettings::getInstance().getPkgInstallLogPath());
}

}  // namespace Ov
