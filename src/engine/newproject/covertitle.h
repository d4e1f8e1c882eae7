#pragma once

#include <wx/string.h>

#include "engine/values/ovrect.h"

class OvDoc;

namespace Ov::StartTab {

/// What is left of the cover once it is cut and bound, without its flap.
OvRect findSeenFront(const OvDoc& document, int coverPage);

/// The room that a title needs below a photo.
double leastTitleHeight(const OvRect& cover);

/// In the middle of the room, as large as it allows. Without words it is a place for the user's own, of which
/// nothing is printed until there are any.
void putTitleOnCover(OvDoc& document, int coverPage, const OvRect& room, const wxString& words);
/// Whatever is written in the title that a style has put there, it stays whole.
void keepTitleOnCover(OvDoc& document, int coverPage);

}  // namespace Ov::StartTab
