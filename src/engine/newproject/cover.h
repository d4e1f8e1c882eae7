#pragma once

#include <wx/string.h>

#include <vector>

class OvDoc;

namespace Ov::StartTab {

/// The front of a filled product: a photo as large as it can be whole, and a title that never lies on it;
/// behind the window of a ready-made cover the photo alone. It is one of the pages', or of these folders' if
/// a calendar has no month for it; among equals the last, so that the first page doesn't repeat it.
void designCover(OvDoc& document, int coverPage, const std::vector<wxString>& folders, const wxString& words);

}  // namespace Ov::StartTab
