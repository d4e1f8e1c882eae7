// Simple changes to the selection: its place, turn, crop and layer. Other halves follow.
#pragma once

#include "engine/editing/editedspread.h"

namespace Ov {

/// The object alone, such as one that is on no page yet.
void moveBy(OvPageObject& object, double dx, double dy);
/// Keeps its size and takes its other half along.
void moveObjectBy(EditedSpread& spread, const PlacedObject& placed, double dx, double dy);
/// Moves what may be moved of the selection, by millimetres.
void nudge(EditedSpread& spread, double dx, double dy);
/// By the degrees, or else to them. The photo's own turn stays. Each ends on the page or the pages where it
/// lies.
void turnSelection(EditedSpread& spread, double degrees, bool relative);
/// False when no picture is selected.
bool clearSelectionCropping(EditedSpread& spread);
void setSelectionAutoColourCorrection(EditedSpread& spread, bool on);
/// All objects of the current page that may be moved, about the middle of its safe area.
void mirrorLayout(EditedSpread& spread);
/// Joins the edges of objects that nearly meet, on the pages shown.
void tidyShownPages(EditedSpread& spread);

enum class Layering { bringToFront, bringForward, sendToBack, sendBackward };
/// Of what is selected on this page, or on all pages shown
void changeLayer(EditedSpread& spread, int page, Layering step);
void changeLayers(EditedSpread& spread, Layering step);

}  // namespace Ov
