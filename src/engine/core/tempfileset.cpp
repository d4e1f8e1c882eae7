#include "engine/core/tempfileset.h"

#include <signal.h>
#include <unistd.h>
#include <wx/dir.h>
#include <wx/file.h>
#include <wx/filename.h>
#include <wx/log.h>

#include <cerrno>
#include <random>

#include "engine/core/experr.h"
#include "engine/core/files.h"
#include "engine/core/privatetempfolder.h"

namespace Ov {

namespace {

const char* endingOf(int kind) {
    switch (kind) {
        case TempFileSet::jpeg:
            return ".jpg";
        case TempFileSet::html:
            return ".html";
        default:
            return ".tmx";
    }
}

/// Programs share the folder, so each of their files begins with its program's process.
wxString nameOfOwner(long process) {
    return wxString::Format("%ld-", process);
}

bool isInUse(const wxString& file, const wxString& prefix) {
    long process = 0;
    const wxString name = file.AfterLast('/').Mid(prefix.length());
    if (!name.BeforeFirst('-').ToLong(&process) || !name.StartsWith(nameOfOwner(process))) return false;
    return process > 0 && process != getpid() && (kill(pid_t(process), 0) == 0 || errno == EPERM);
}

void removeLeftovers(const wxString& folder, const wxString& prefix) {
    if (!wxDirExists(folder)) return;
    wxArrayString files;
    wxDir::GetAllFiles(folder, &files, prefix + "*", wxDIR_FILES | wxDIR_HIDDEN | wxDIR_NO_FOLLOW);
    for (const wxString& file : files) {
        if (!isInUse(file, prefix)) wxRemoveFile(file);
    }
}

}  // namespace

TempFileSet::TempFileSet(const wxString& prefix, bool clearExisting)
    : m_prefix(prefix), m_folder(privateTempFolder() + "/") {
    if (clearExisting) removeLeftovers(m_folder, prefix);
    if (!wxFileName::Mkdir(m_folder, 0700, wxPATH_MKDIR_FULL)) throw Export::ExpErr(97, 1);
}

wxString TempFileSet::newTempFile(int kind) {
    const std::lock_guard lock(m_mutex);
    const wxLogNull quiet;
    std::random_device random;
    for (int attempt = 0; attempt < 100; ++attempt) {
        const wxString stem =
            m_folder + m_prefix + nameOfOwner(getpid()) + wxString::Format("%08x", random());
        // An empty file keeps the name taken, also for other programs, until its user makes the real one.
        if (!wxFile().Create(stem + ".tmp", false, wxS_IRUSR | wxS_IWUSR)) continue;
        m_files.push_back(stem + endingOf(kind));
        return m_files.back();
    }
    throw Export::ExpErr(99, 1, 0, m_folder + m_prefix);
}

void TempFileSet::removeAll() {
    const std::lock_guard lock(m_mutex);
    for (const wxString& file : m_files) {
        for (const wxString& name : {file, file.BeforeLast('.') + ".tmp"}) {
            removeFileIfThere(name);
        }
    }
    m_files.clear();
}

}  // namespace Ov
