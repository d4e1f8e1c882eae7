/*
 * Installs the packages listed in the install index and writes a log of how it went. Each file is
 * copied next to its target, checked there and only then moved into place, so a bad download
 * leaves the installed file alone. Packages older than the installed ones are set aside with their
 * downloads; after run() the caller settles them with installOlder() or dropOlder(). The log is
 * kept between the rounds, so the second writing holds the results of both.
 */
#include "engine/online/packageinstaller.h"

#include <wx/file.h>
#include <wx/filename.h>
#include <wx/wfstream.h>
#include <wx/zipstrm.h>

#include <cerrno>

#include "engine/core/basicexception.h"
#include "engine/core/files.h"
#include "engine/core/privatetempfolder.h"
#include "engine/media/package.h"
#include "engine/model/progress.h"
#include "engine/platform/systeminfo.h"
#include "engine/platform/wholefile.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/resfile.h"

namespace Ov {

namespace {

template <class Archive>
bool areEntriesSound(const Archive& archive) {
    wxFFileInputStream file(archive.getPath());
    wxZipInputStream zip(file);
    // GetNextEntry() gives null at the end of the archive and on an error alike; Eof() below tells
    // the two apart.
    while (const std::unique_ptr<wxZipEntry> entry{zip.GetNextEntry()}) {
        if (!entry->IsDir() && !archive.readEntry(entry->GetInternalName())) return false;
    }
    return zip.Eof();
}

/// Null when the file is no package.
std::shared_ptr<const Media::Package> loadPackage(const wxString& path) {
    try {
        return Media::Package::load(path);
    } catch (const BasicException& error) {
        wxLogMessage("%s: %s", path, error.message());
        return nullptr;
    }
}

void removeDownload(const InstallEntry& entry) {
    // Only what lies directly in the private folder is deleted. A source elsewhere may be the
    // user's own file.
    if (wxPathOnly(entry.source) == privateTempFolder()) removeFileIfThere(entry.source);
}

// Recognised by its address, not its text, so check() must return this very constant.
constexpr const char* newerIsInstalled = "newer";  // no reason for the log: the user decides

/// The store looks for small letters.
wxString withSmallEnding(const wxString& name) {
    // "Forest.QPK" becomes "Forest.qpk".
    return name.BeforeLast('.') + "." + name.AfterLast('.').Lower();
}

}  // namespace

PackageInstaller::PackageInstaller(Kind kind)
    : m_kind(kind),
      m_folder(kind == Kind::content ? AppSettings::getInstance().getPackagesDir()
                                     : ProgramEnvironment::getInstance().getDataDir()) {}

bool PackageInstaller::isSoundBranding(const wxString& path) {
    return isCustomBrandingFile(path) && areEntriesSound(ZipArchive(path));
}

void PackageInstaller::run(Progress& progress) {
    std::vector<InstallEntry> entries;
    m_log.fileSystemError = prepare(entries);
    // Also called after prepare() has failed: nothing is installed then, but the downloads are
    // removed and the log is written.
    installAll(entries, progress);
}

void PackageInstaller::installAll(const std::vector<InstallEntry>& entries, Progress& progress) {
    progress.setRange(std::max(1, int(entries.size())));
    for (const InstallEntry& entry : entries) {
        progress.step();
        // Set by prepare(), or by copyFile() when the disk fills up midway. The remaining entries
        // are then skipped, but their downloads still go.
        if (m_log.fileSystemError.empty()) {
            const wxString name = entry.target.BeforeLast('.');
            const char* reason = install(entry);
            if (reason == newerIsInstalled) {
                m_older.push_back(entry);
                // Goes past removeDownload(), as installOlder() needs the file again.
                continue;
            }
            if (reason) {
                // No line break is added, because each reason ends with its own.
                m_log.failed << name << ": " << reason;
            } else {
                m_log.succeeded << name << "\n";
                m_installed.insert(entry.target);
            }
        }
        removeDownload(entry);
    }
    m_log.write(AppSettings::getInstance().getPkgInstallLogPath());
}

wxString PackageInstaller::getOlder() const {
    wxString names;
    for (const InstallEntry& entry : m_older) names << entry.target.BeforeLast('.') << "\n";
    return names;
}

void PackageInstaller::installOlder(Progress& progress) {
    m_replacesNewer = true;
    // The list is emptied before the round starts, since installAll() itself appends to it.
    installAll(std::exchange(m_older, {}), progress);
}

void PackageInstaller::dropOlder() {
    for (const InstallEntry& entry : std::exchange(m_older, {})) removeDownload(entry);
}

/// Answers what keeps anything from being installed.
wxString PackageInstaller::prepare(std::vector<InstallEntry>& entries) {
    using namespace InstallerMessage;
    switch (takeInstallIndex(entries)) {
        case InstallIndexState::missing:
            return wxString(noIndex) + tryAgain;
        case InstallIndexState::unreadable:
            return wxString(unreadableIndex) + seeAdministrator;
        case InstallIndexState::malformed:
            return wxString(malformedIndex) + tryAgain;
        case InstallIndexState::read:
            break;
    }
    if (wxFileName::Mkdir(m_folder, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL) &&
        wxFileName::IsDirWritable(m_folder))
        return {};
    m_systemError = wxSysErrorMsgStr(errno);
    return wxString(noFolder) + " " + m_folder + "\n" + seeAdministrator;
}

bool PackageInstaller::isAllowedTarget(const wxString& name) const {
    if (m_kind == Kind::branding) return name == "res0.zip";
    // The name is joined to the folder's path, so it must not lead out of it. The ending may be in
    // capitals here; install() makes it small.
    return isPlainFileName(name) && name.Lower().EndsWith(".qpk");
}

const char* PackageInstaller::install(const InstallEntry& entry) {
    if (!isAllowedTarget(entry.target)) return InstallerMessage::unknownReason;
    if (!wxFileExists(entry.source)) return InstallerMessage::noSource;
    const wxString target = m_folder + "/" + withSmallEnding(entry.target);
    const wxString copy = target + ".part";
    // The copy is checked and not the source, so that what was checked is what gets installed.
    const char* reason = copyFile(entry.source, copy) ? check(copy, target) : InstallerMessage::unknownReason;
    if (!reason && !moveFile(copy, target)) {
        m_systemError = wxSysErrorMsgStr(errno);
        reason = InstallerMessage::cannotOverwrite;
    }
    // Also when a newer one is installed: the next round copies the source afresh.
    if (reason) removeFileIfThere(copy);
    return reason;
}

/// Onto the disk, not only into its cache: the file takes the place of one that is there.
bool PackageInstaller::copyFile(const wxString& source, const wxString& copy) {
    wxFile from(source);
    wxFile to;
    // The 1 only lets the loop begin. Afterwards 0 means that the source was read to its end, and
    // -1 that opening, reading or writing failed.
    ssize_t count = from.IsOpened() && to.Create(copy, true) ? 1 : -1;
    std::vector<char> block(256 * 1024);
    while (count > 0) {
        count = from.Read(block.data(), block.size());
        if (count > 0 && to.Write(block.data(), size_t(count)) != size_t(count)) count = -1;
    }
    if (count == 0 && to.Flush() && to.Close()) return true;
    m_systemError = wxSysErrorMsgStr(errno);
    // A full disk would stop the other packages too, so it becomes an error of the whole run.
    if (to.GetLastError() == ENOSPC)
        m_log.fileSystemError = wxString(InstallerMessage::diskFull) + " " + findMountPoint(m_folder) + "\n";
    return false;
}

const char* PackageInstaller::check(const wxString& copy, const wxString& target) const {
    if (m_kind == Kind::branding) return isSoundBranding(copy) ? nullptr : InstallerMessage::unknownReason;
    const auto package = loadPackage(copy);
    if (!package || !areEntriesSound(*package->file)) return InstallerMessage::unknownReason;
    const auto installed = wxFileExists(target) ? loadPackage(target) : nullptr;
    // A file in the target's place that doesn't load as a package is simply replaced.
    if (!installed) return nullptr;
    if (installed->name != package->name) return InstallerMessage::cannotOverwrite;
    // Version 2 over an installed 3 is put to the user; 2 over 2 is installed again without
    // asking. After installOlder() has set m_replacesNewer, the older one goes in as well.
    return installed->version > package->version && !m_replacesNewer ? newerIsInstalled : nullptr;
}

}  // namespace Ov
