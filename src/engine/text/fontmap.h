#pragma once

#include <wx/string.h>

#include <map>

namespace Ov {

/// The branding's table of faces that stand in for the default one on Chinese systems, "fontMap.dat". Any
/// thread.
class FontMap {
public:
    /// Empty when the table doesn't name the face.
    static wxString lookup(const wxString& face);

    /// A line is a face, tabs and its substitute; a tab or line feed in a name is written "\t" or "\n".
    static std::map<wxString, wxString> parse(const wxString& text);
};

/// The face for texts whose own is missing: AppSettings::getDefaultTextStyleFont with that table behind it.
wxString defaultFace();

}  // namespace Ov
