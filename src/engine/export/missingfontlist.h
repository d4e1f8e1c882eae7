#pragma once

#include <wx/string.h>

#include <map>
#include <set>
#include <utility>

class OvDoc;

namespace Ov {

/// The faces that a document's objects ask for and that aren't installed, each with the places where it is
/// used: index of the page, index of the object.
class MissingFontList : public std::map<wxString, std::set<std::pair<int, int>>> {
public:
    /// Fills the list anew, under runWithProgress; -1 stands for the cover and for the last page.
    void checkFonts(const OvDoc& document, int firstPage = -1, int lastPage = -1);
    /// Gives that face to the style of every place. Objects that share a style of the document change
    /// together.
    void replaceMissingFonts(const wxString& face, OvDoc& document) const;

    /// Adds the places of one page, at once and on any thread.
    void checkPage(const OvDoc& document, int page);
};

}  // namespace Ov
