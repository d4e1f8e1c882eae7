// Reading a project before it takes the open one's place, from its file or from the automatic copy that a
// crash has left.
#pragma once

#include <wx/string.h>

#include <cstddef>
#include <memory>
#include <optional>

class OvDoc;

namespace Ov {

struct ReadProject {
    std::unique_ptr<OvDoc> document;
    bool isFromCopy = false;
    bool isOnlyCopyReadable = false;
    /// What the file held as far as this document knows it; see fingerprintOf.
    std::optional<size_t> fileAsKnown;
};

/// Asks which of the two counts where they differ. Nothing when the user gives up, or has been told why the
/// project can't be read.
std::optional<ReadProject> readProject(const wxString& path, const wxString& copy, bool offersCopy);

/// About a project that was never saved: wxYES, wxNO, or wxCANCEL for later.
int askForUntitledCopy(const wxString& copy);

/// Tells the user why a project isn't opened, or the log where many are exported by themselves.
void warnOfProject(const wxString& text);

}  // namespace Ov
