/*
 * Sets up the crash reporter and looks after the folders it leaves in the user's data. At the
 * start a database folder is made and the reporter is told which logs and facts to add to a
 * report. Later the folders are listed, and each report is either marked as declined or sent as a
 * web form. A sent report is deleted only once the server has confirmed it, so a failed attempt
 * can be repeated.
 */
#include "engine/online/crashreports.h"

#include <wx/dir.h>
#include <wx/file.h>
#include <wx/filename.h>

#include <ctime>

#include "engine/core/textlists.h"
#include "engine/online/transfer.h"
#include "engine/platform/crashreporter.h"
#include "engine/platform/utf8.h"
#include "engine/settings/brandingconfig.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"
#include "engine/settings/versioninfo.h"

namespace Ov {

using Communicator::Transfer;

namespace {

// Declined reports count too, since findNewCrashReports trims the list before it drops them.
constexpr size_t mostReports = 10;
// Name of an empty file within the report's folder; its presence is the whole mark.
const char* const declinedMark = "/declined";

wxString userDataDir() {
    return ProgramEnvironment::getInstance().getUserDataDir();
}

wxString databaseFolder() {
    return userDataDir() + "/crashDb";
}

/// Sorted paths.
std::vector<wxString> list(const wxString& folder, int kinds) {
    std::vector<wxString> paths;
    // A missing folder gives an empty list here, before wxDir would log an error about it.
    if (!wxDirExists(folder)) return paths;
    const wxDir dir(folder);
    wxString name;
    for (bool found = dir.IsOpened() && dir.GetFirst(&name, "", kinds | wxDIR_NO_FOLLOW); found;
         found = dir.GetNext(&name))
        paths.push_back(folder + "/" + name);
    std::ranges::sort(paths);
    return paths;
}

// Sends each "name=value" line as a form field, split at the first "=": "a=b=c" gives the field
// "a" with "b=c". Lines without "=" are skipped, and repeated lines are sent once because of the
// set. curl copies names and values, so the temporary strings suffice.
void addAnnotations(curl_mime* form, const wxString& path) {
    std::set<wxString> lines;
    readLineSet(lines, path);
    for (const wxString& line : lines) {
        if (!line.Contains("=")) continue;
        curl_mimepart* field = curl_mime_addpart(form);
        curl_mime_name(field, toUtf8(line.BeforeFirst('=')).c_str());
        curl_mime_data(field, toUtf8(line.AfterFirst('=')).c_str(), CURL_ZERO_TERMINATED);
    }
}

}  // namespace

bool initCrashReporter() {
    for (const wxString& folder : {databaseFolder(), userDataDir() + "/crashMetrics"})
        wxFileName::Mkdir(folder, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
    // Mkdir's result isn't looked at; what counts is whether reports can be written to the
    // database folder.
    if (!wxFileName::IsDirWritable(databaseFolder())) {
        wxLogMessage("App::initCrashReporter: crashpad database did not initialise correctly");
        return false;
    }
    CrashReporter::Setup setup{.folder = toUtf8(databaseFolder())};
    for (wxString path : VersionInfo::loadResourceStringList(VersionInfo::crashAttachments)) {
        path.Replace("~", userDataDir());
        // The key is the bare file name, so of two paths with the same name the later one wins.
        setup.attachments[toUtf8(path.AfterLast('/'))] = toUtf8(path);
        wxLogMessage("crash report log file %s", path);
    }
    // A partner who names the program names its log too.
    const wxString log = translate("$partnerSoftware.log");
    setup.attachments[toUtf8(log)] = toUtf8(userDataDir() + "/" + log);
    setup.annotations = {
        {"ProductName", toUtf8(VersionInfo::getProductName())},
        {"Version", toUtf8(VersionInfo::getProductVersion())},
        {"StartupTime", std::to_string(std::time(nullptr))},
        {"hwmemsize", std::to_string(VersionInfo::getTotalPhysicalMemory())},
        {"crashreporter", "crashpad"},
    };
    const bool started = CrashReporter::start(setup);
    wxLogMessage(started ? "App::initCrashReporter: crashpad initialised"
                         : "App::initCrashReporter: crashpad did not initialise correctly");
    return started;
}

wxString getCrashReportURL() {
    return BrandingConfig::getInstance().getString(
        "crashReportURL", VersionInfo::loadResourceString(VersionInfo::crashServerAddress));
}

std::vector<wxString> findNewCrashReports() {
    std::vector<wxString> reports = list(databaseFolder(), wxDIR_DIRS);
    // Removes from the front of the sorted list: of 12 folders the first 2 go. The entry is erased
    // even if its folder can't be deleted, so the loop ends.
    while (reports.size() > mostReports) {
        wxFileName::Rmdir(reports.front(), wxPATH_RMDIR_RECURSIVE);
        reports.erase(reports.begin());
    }
    std::erase_if(reports, [](const wxString& report) { return wxFileExists(report + declinedMark); });
    return reports;
}

void declineCrashReport(const wxString& report) {
    // Overwriting is allowed, so declining a report again works as well.
    wxFile().Create(report + declinedMark, true);
}

// Blocks until the transfer ends; `stop` is read during it, so another thread can break it off.
// False leaves the report where it is.
bool sendCrashReport(const wxString& report, const std::atomic<bool>& stop) {
    Communicator::CurlHandle handle;
    Transfer transfer(handle, Transfer::Protocol::web, getCrashReportURL(),
                      {.isStopped = [&] { return stop.load(); }});
    const std::unique_ptr<curl_mime, decltype(&curl_mime_free)> form(curl_mime_init(handle.get()),
                                                                     curl_mime_free);
    addAnnotations(form.get(), report + "/" + CrashReporter::annotationsFile);
    for (const wxString& path : list(report, wxDIR_FILES)) {
        curl_mimepart* file = curl_mime_addpart(form.get());
        curl_mime_name(file, toUtf8(path.AfterLast('/')).c_str());
        // curl reads the file only while sending, so the folder must stay until perform() has
        // returned.
        curl_mime_filedata(file, toUtf8(path).c_str());
    }
    transfer.set(CURLOPT_MIMEPOST, form.get());
    // Only statuses from 200 to 299 count as arrived; after a 302 or a 500 the report is kept.
    if (transfer.perform() != CURLE_OK || transfer.getStatus() / 100 != 2) return false;
    wxFileName::Rmdir(report, wxPATH_RMDIR_RECURSIVE);
    return true;
}

}  // namespace Ov
