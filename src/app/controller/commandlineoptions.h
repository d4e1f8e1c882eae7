#pragma once

#include <wx/string.h>

namespace Ov {

/// What the program was started with. Options count only when they match to the letter; the first other
/// argument is the file to open.
struct CommandLineOptions {
    bool isUpdater = false;
    bool clearCache = false;
    wxString file;  // its full path

    static CommandLineOptions parse(const wxArrayString& arguments);
};

}  // namespace Ov
