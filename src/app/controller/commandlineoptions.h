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

enum class NamedFile { missing, project, masterFile, unknown };
/// What the file is that the program was started with. Old discs, and those who follow our own advice on
/// backups, write the ending in capitals.
NamedFile findKindOf(const wxString& path);

}  // namespace Ov
