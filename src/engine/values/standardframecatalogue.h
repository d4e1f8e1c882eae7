#pragma once

#include <wx/string.h>

/// Frames once came with the program and were stored by their bare names; now packages hold them.
class StandardFrameCatalogue {
public:
    /// The package that holds the frame of this name, exactly as written; empty when there is none.
    static wxString getPackage(const wxString& styleName);
    /// What a file holds as a frame's path, as a reference where the catalogue knows the name.
    static wxString resolvePath(const wxString& storedPath);
};
