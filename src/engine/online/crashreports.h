#pragma once

#include <wx/string.h>

#include <atomic>
#include <vector>

// The reports that crashes have left, each a folder.
namespace Ov {

/// From now on a crash leaves a report. False when there is no folder for them.
bool initCrashReporter();

/// The partner's, or the built-in one.
wxString getCrashReportURL();
/// Those that the user hasn't decided about, oldest first. Only the latest few of all are kept.
std::vector<wxString> findNewCrashReports();
/// It stays on the disk, but is no longer new.
void declineCrashReport(const wxString& report);
/// Waits for the server; a report that has arrived is removed.
bool sendCrashReport(const wxString& report, const std::atomic<bool>& stop);

}  // namespace Ov
