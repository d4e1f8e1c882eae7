#include "engine/core/privatetempfolder.h"

#include <sys/stat.h>
#include <unistd.h>
#include <wx/filename.h>

#include <mutex>

#include "engine/core/experr.h"

namespace Ov {

namespace {

std::mutex mutex;
wxString chosen;

/// Makes the folder, or checks that it is a real one that only this user can open. Anybody may put something
/// of that name among the system's temporary files.
bool isOurs(const wxString& path) {
    const auto name = path.fn_str();
    if (mkdir(name, 0700) == 0) return true;
    struct stat found;
    if (lstat(name, &found) != 0 || !S_ISDIR(found.st_mode) || found.st_uid != geteuid()) return false;
    return (found.st_mode & 0777) == 0700 || chmod(name, 0700) == 0;
}

}  // namespace

wxString privateTempFolder() {
    const std::lock_guard lock(mutex);
    if (!chosen.empty()) return chosen;
    const wxString base = wxFileName::GetTempDir() + "/" + wxString::Format("orvela-%u", unsigned(geteuid()));
    if (isOurs(base)) return base;
    // Taken by somebody else: the next free name is found again at the next start.
    for (int i = 1; i < 100; ++i) {
        const wxString path = base + wxString::Format("-%d", i);
        if (isOurs(path)) return path;
    }
    throw Export::ExpErr(97, 1);
}

void setPrivateTempFolder(const wxString& path) {
    wxFileName::Mkdir(path, 0700, wxPATH_MKDIR_FULL);
    const std::lock_guard lock(mutex);
    chosen = path;
}

}  // namespace Ov
