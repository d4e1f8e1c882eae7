/*
 * Turns the arguments of the program's start into two switches and one full path, and sorts such a
 * path by its ending.
 */
#include "app/controller/commandlineoptions.h"

#include <wx/arrstr.h>
#include <wx/filename.h>

namespace Ov {

CommandLineOptions CommandLineOptions::parse(const wxArrayString& arguments) {
    CommandLineOptions options;
    for (const wxString& argument : arguments) {
        if (argument == "-updater") {
            options.isUpdater = true;
        } else if (argument == "--clear-cache") {
            options.clearCache = true;
        } else if (options.file.empty() && !argument.empty()) {
            // Resolved against the current folder now, so that a later change of that folder can't
            // alter it.
            wxFileName file(argument);
            file.MakeAbsolute();
            options.file = file.GetFullPath();
        }
    }
    return options;
}

NamedFile findKindOf(const wxString& path) {
    // A folder counts as missing too.
    if (!wxFileExists(path)) return NamedFile::missing;
    const wxString ending = wxFileName(path).GetExt().Lower();
    return ending == "qbk"   ? NamedFile::project
           : ending == "qbf" ? NamedFile::masterFile
                             : NamedFile::unknown;
}

}  // namespace Ov
