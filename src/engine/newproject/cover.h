#pragma once

#include <wx/string.h>

#include <vector>

class OvDoc;

namespace Ov::StartTab {

/// The front of a filled product: a photo as large as it can be whole, and a title that never lies on it. The
/// photo is one of the pages', or of these folders' if a calendar has no month for it; among equals the last,
/// so that the first page doesn't repeat it. Without words the title is a place for the user's own, of which
/// nothing is printed until there are any. A ready-made cover with a window has room for the photo only.
void designCover(OvDoc& document, int coverPage, const std::vector<wxString>& folders, const wxString& words);

}  // namespace Ov::StartTab
