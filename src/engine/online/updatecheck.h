#pragma once

#include <wx/string.h>

#include <atomic>

namespace Ov {

struct UpdateCheckResult {
    enum Status { skipped = 0, offline = 1, noUpdates = 2, updateAvailable = 3, failed = 4 };

    /// Takes what "Update now" is to follow from the page.
    void findLink(const wxString& page);

    Status status = noUpdates;
    wxString text{};  ///< the page that offers the update, or why the check failed
    wxString link{};
    wxString target{};  ///< "download" or "browser"
};

/// Whether the start of the program is to check: there is a server, and it wasn't asked within a week.
bool isUpdateCheckDue();

/// Asks the partner's service, and waits for it: a worker's business. It is skipped when it is stopped, and
/// unless the user asks, when it isn't due.
UpdateCheckResult checkForUpdates(bool interactive, const std::atomic<bool>& stop);

}  // namespace Ov
