/*
 * Writes the error's own text to the log and to a crash report, while the user gets a general,
 * translated notice without those details.
 */
#include "engine/editing/failededit.h"

#include <wx/log.h>

#include "engine/core/exceptiontext.h"
#include "engine/platform/crashreporter.h"
#include "engine/platform/guithread.h"
#include "engine/settings/translate.h"

namespace Ov {

void tellFailedEdit(const std::exception& error) {
    const wxString text = "An edit failed: " + textOf(error);
    wxLogError("%s", text);
    CrashReporter::reportSurvivedError(text.utf8_string());
    postNotice(translate("This couldn't be done, and your pages are as they were before."),
               translate("Error"), NoticeKind::error);
}

}  // namespace Ov
