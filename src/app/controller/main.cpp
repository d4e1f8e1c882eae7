#include <wx/strconv.h>

#include <vector>

#include "app/controller/app.h"
#include "engine/platform/utf8.h"

wxIMPLEMENT_APP_NO_MAIN(Ov::App);

int main(int argc, char** argv) {
    wxDISABLE_DEBUG_SUPPORT();  // messages about the program's own faults help no user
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
