/*
 * Decides where the program keeps its files, prepares those folders at the start, opens the log
 * and describes the machine and the program for reports and servers. A folder is worked out on
 * first request by findDir and then remembered in a map under a mutex; setDir overrides it. The
 * user data folder is the base for others: the cache uses it directly, the temporary folder falls
 * back to it and the log lies in it. A folder that has been remembered isn't worked out again, so
 * an override of the user data folder must come before the others are asked for.
 */
#include "engine/settings/programenvironment.h"

#include <wx/filename.h>
#include <wx/log.h>
#include <wx/stdpaths.h>

#include <algorithm>

#include "engine/core/basicexception.h"
#include "engine/core/files.h"
#include "engine/core/filestreamlog.h"
#include "engine/core/privatetempfolder.h"
#include "engine/platform/guithread.h"
#include "engine/platform/systeminfo.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/browser.h"
#include "engine/settings/programversioninfo.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

/// While the program is being written it lies one folder deeper than what is installed with it.
bool isBuildFolder(const wxString& name) {
    for (const char* kind : {"debug", "release"}) {
        for (const char* edition : {"", "-orvela", "-orvelapro"}) {
            if (name.Lower() == wxString(kind) + edition) return true;
        }
    }
    return false;
}

wxString findDataDir() {
    wxFileName program(wxStandardPaths::Get().GetExecutablePath());
    // A program in "/x/Release" is treated as lying in "/x", and counts as installed only if
    // res.zip is there.
    if (program.GetDirCount() > 0 && isBuildFolder(program.GetDirs().Last())) program.RemoveLastDir();
    // A test or tool that lies elsewhere uses what was built with the engine.
    return wxFileExists(program.GetPath() + "/res.zip") ? program.GetPath()
                                                        : wxString::FromUTF8(ORVELA_BUILT_FOLDER);
}

wxString findUserDataDir() {
    // The toolkit's own answer depends on the application object, which tools don't have.
    return wxFileName::GetHomeDir() + "/." + ProgramVersionInfo::getInstance().productName;
}

// Callers append "/" and a name, so one trailing separator is removed: "/a/" becomes "/a". The
// root "/" stays, as it would otherwise be empty.
wxString withoutLastSeparator(const wxString& path) {
    return path.length() > 1 && path.EndsWith("/") ? path.Left(path.length() - 1) : path;
}

int toMegabytes(uint64_t bytes) {
    // The lines have always been capped there, and whoever reads them expects it.
    const uint64_t capped = std::min<uint64_t>(bytes, 0xFFFFFFFF);
    // Rounds up, so a single byte counts as 1 and only zero gives 0. The sum needs 64 bits: the
    // capped value gives 4096, where 32 bits would wrap round.
    return int((capped + 0xFFFFF) >> 20);
}

}  // namespace

ProgramEnvironment& ProgramEnvironment::getInstance() {
    static ProgramEnvironment instance;
    return instance;
}

wxString ProgramEnvironment::findDir(Folder folder) const {
    switch (folder) {
        case Folder::Data:
            return findDataDir();
        case Folder::UserData:
            return findUserDataDir();
        case Folder::Cache:
            return getUserDataDir();
        case Folder::Documents:
            return findDocumentsDir();
        case Folder::Pictures:
            return findPicturesDir();
        case Folder::Temp:
            break;
    }
    try {
        return privateTempFolder();
    } catch (const BasicException& exception) {
        const wxString path = getUserDataDir() + "/Temp";
        wxLogMessage("Can't determine temporary path, using %s: %s", path, exception.message());
        // Makes the fallback known to everything else that uses the private temporary folder, not
        // just to callers of this class.
        setPrivateTempFolder(path);
        return path;
    }
}

wxString ProgramEnvironment::getDir(Folder folder) const {
    {
        const std::lock_guard lock(m_mutex);
        if (const auto found = m_dirs.find(folder); found != m_dirs.end()) return found->second;
    }
    // Done without the lock, because findDir may itself ask this object for the user data folder.
    const wxString path = withoutLastSeparator(findDir(folder));
    const std::lock_guard lock(m_mutex);
    // If another thread has stored a path in the meantime, emplace keeps that one, and all callers
    // get the same answer.
    return m_dirs.emplace(folder, path).first->second;
}

void ProgramEnvironment::setDir(Folder folder, const wxString& path) {
    // The private temporary folder is kept elsewhere too, so both places must be given the new
    // path.
    if (folder == Folder::Temp) setPrivateTempFolder(withoutLastSeparator(path));
    const std::lock_guard lock(m_mutex);
    m_dirs[folder] = withoutLastSeparator(path);
}

wxString ProgramEnvironment::makeProgramPath(const wxString& name) const {
    return getDataDir() + "/" + name;
}

void ProgramEnvironment::createFolders() {
    const wxString userData = getUserDataDir();
    giveRightsBack(userData);
    // With this flag missing parents are created and an existing folder counts as success. On
    // failure the user is told and the start goes on.
    if (!wxFileName::Mkdir(userData, 0777, wxPATH_MKDIR_FULL)) {
        postNotice(translate("Can't create application data directory '%s'", userData),
                   translate("Error creating application data directory"));
    }
    // Called for its effect: the temporary folder, or its fallback, is settled now.
    getTempDir();
    const AppSettings& settings = AppSettings::getInstance();
    for (const wxString& path : {settings.getOneTimeDialogEntriesPath(), settings.getPkgInstallIndexPath(),
                                 settings.getPkgInstallLogPath(), settings.getUserTemplatesDir()})
        giveRightsBack(path);  // they lie among the user's documents
    const wxString documents = settings.getUserDocumentsDir();
    const wxLogNull quiet;  // whoever saves into it reports his own failure
    // Without the flag used above, Mkdir fails on an existing folder, hence the check; it doesn't
    // create parents either.
    if (!wxFileName::DirExists(documents)) wxFileName::Mkdir(documents, 0777);
}

void ProgramEnvironment::openLog() {
    // Passes through translate only to have the variable filled in: by default the file is called
    // "Orvela.log".
    const wxString path = getUserDataDir() + translate("/$partnerSoftware.log");
    // The toolkit owns its log and deletes it at the end; whatever logged before may still be in use.
    wxLog::FlushActive();
    wxLog::SetActiveTarget(new FileStreamLog(path, false));
    const VersionNumber& version = ProgramVersionInfo::getInstance();
    wxLogMessage("start");
    wxLogMessage("Software version %s (%s)", version.versionText, version.productName);
    wxLogMessage("OS version %s", getOsVersionText());
}

wxString ProgramEnvironment::getMemoryStatusText() {
    const MemoryStatus status = getMemoryStatus();
    // The numbers are unsigned, so if more were reported free than the total, a plain subtraction
    // would wrap to a huge value; this way it gives 0. With 8000 in total and 2000 free, 75
    // percent is in use.
    const uint64_t used = status.physicalTotal - std::min(status.physicalTotal, status.physicalFree);
    const std::pair<const char*, int> lines[] = {
        {"MemoryInUsePercent", status.physicalTotal ? int(used * 100 / status.physicalTotal) : 0},
        {"PhysicalMemoryTotalMB", toMegabytes(status.physicalTotal)},
        {"PhysicalMemoryFreeMB", toMegabytes(status.physicalFree)},
        {"PagingFileTotalMB", toMegabytes(status.pagingTotal)},
        {"PagingFileFreeMB", toMegabytes(status.pagingFree)},
        {"UserAddressSpaceTotalMB", toMegabytes(status.addressSpaceTotal)},
        {"UserAddressSpaceFreeMB", toMegabytes(status.addressSpaceFree)},
    };
    wxString text;
    for (const auto& [name, value] : lines) text += wxString::Format("%s = %d\n", name, value);
    return text;
}

wxString ProgramEnvironment::buildServerQueryString() {
    const AppSettings& settings = AppSettings::getInstance();
    // There is no leading "?", so whoever builds the address has to add it.
    return "swCode=" + settings.getSoftwareCode() +
           "&swVersion=" + ProgramVersionInfo::getInstance().versionText +
           (settings.getIsPro() ? "&isPro=True" : "&isPro=False");
}

bool launchBrowserOnDataFile(const wxString& relativeName) {
    return openInBrowser(ProgramEnvironment::getInstance().makeProgramPath(relativeName));
}

}  // namespace Ov
