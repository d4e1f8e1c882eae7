// Photos over both pages of a spread while they are edited. The way across the gutter is in
// engine/model/document/gutter.h.
#pragma once

#include "engine/editing/editedspread.h"
#include "engine/model/objects/spanned.h"

namespace Ov {

/// The selection with every photo once: of two selected halves the left one stands for both.
std::vector<PlacedObject> getSelectedOnce(const EditedSpread& spread);
/// The same, and behind each half its other half, whether that is shown or not.
std::vector<PlacedObject> getSelectedWithPartners(const EditedSpread& spread);

/// Gives the other half, if there is one, the size, crop, turn and place of this one. Whoever changes a half
/// has this follow.
void matchSpanPartner(OvDoc& document, int page, const OvPageObject& object);

/// A photo that fills its page reaches over the gutter by the bleed, and that strip is not for the facing
/// page, nor is the wedge that a tilt adds. What is hardly wider than the strips of both pages is meant to
/// lie on the gutter.
bool liesOnPageAlone(const OvDoc& document, int page, const OvPageObject& object);

// These three work in a spread only.
/// Selected photos that may reach over the gutter get their other half, which is selected, too.
void spanSelectionInSpread(EditedSpread& spread);
/// Selected photos that no longer reach over the gutter, or only by what bleeds off their page, lose it.
void unspanObjectsOffGutter(EditedSpread& spread);
/// Both in turn, after objects have been moved: each ends on the page or the pages where it lies.
void respanSelection(EditedSpread& spread);

/// After the selection of a spread has been arranged: what may not span and now lies wholly beyond the gutter
/// goes to that page, for on its own it would be out of sight.
void handOverToFacingPage(EditedSpread& spread);

/// Selected photos that lie on this page alone lose their other half, in either view.
void unspanObjectsOffGutter(EditedSpread& spread, int page);

}  // namespace Ov
