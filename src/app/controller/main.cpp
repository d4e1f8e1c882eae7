#include <glib.h>
#include <wx/strconv.h>

#include <vector>

#include "app/controller/app.h"
#include "engine/platform/utf8.h"

wxIMPLEMENT_APP_NO_MAIN(Ov::App);

namespace {

/// Like the faults that GTK notices: a line in the terminal, and the end of a program that a test has
/// started.
void reportFailedCheck(const wxString& file, int line, const wxString& function, const wxString& condition,
                       const wxString& message) {
    const wxString text =
        wxString::Format("%s:%d: %s: assertion '%s' failed: %s", file, line, function, condition, message);
    g_critical("%s", text.utf8_str().data());
}

}  // namespace

int main(int argc, char** argv) {
    wxDISABLE_DEBUG_SUPPORT();  // messages about the program's own faults help no user
    wxSetAssertHandler(reportFailedCheck);
    Ov::requireUtf8Locale();
    // The toolkit would convert them with the locale that it has read before `main`.
    std::vector<wxWCharBuffer> texts;
    std::vector<wchar_t*> arguments;
    for (int i = 0; i < argc; ++i) {
        texts.push_back(wxConvWhateverWorks.cMB2WC(argv[i]));
        arguments.push_back(texts.back().data());
    }
    arguments.push_back(nullptr);
    return wxEntry(argc, arguments.data());
}
