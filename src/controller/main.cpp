#include "controller/app.h"
#include "platform/utf8.h"

wxIMPLEMENT_APP_NO_MAIN(Ov::App);

int main(int argc, char** argv) {
    wxDISABLE_DEBUG_SUPPORT();  // messages about the program's own faults help no user
    Ov::requireUtf8Locale(argv);
    return wxEntry(argc, argv);
}
