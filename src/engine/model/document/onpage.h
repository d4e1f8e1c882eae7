// Where objects lie on an inner page or a cover. Edits and saving ask the same questions: what one lets the
// user do, the other must not take away.
#pragma once

#include "engine/values/ovrect.h"

class OvDoc;
class OvPageObject;

namespace Ov {

/// What can be seen of the page, as its objects count.
OvRect getVisibleArea(const OvDoc& document, int page);

/// Cutting the page may spoil it, or the board around the window of a ready-made cover hides it. The sign on
/// the canvas, the notice after an edit and the list of warnings all ask here.
bool isCloseToEdge(const OvDoc& document, int page, const OvPageObject& object);

/// Some of it lies on the page. Its whole box counts, also where a text has no words.
bool isOnPage(const OvDoc& document, int page, const OvPageObject& object);

/// An upright line of the user's at that place is seen there, and can be grabbed. The back of a cover has the
/// negative places.
bool isGuideOnPage(const OvDoc& document, int page, double position);

/// It goes on beyond the gutter of an inner page.
bool reachesGutter(const OvDoc& document, int page, const OvPageObject& object);

}  // namespace Ov
