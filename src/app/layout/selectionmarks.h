// Outlines and handles of selected objects, and the highlights of what something can be dropped on.
#pragma once

#include "app/layout/marks.h"

class OvPageObject;

namespace Ov {

class EditedSpread;
struct CanvasGuide;

/// While objects are moved they can be seen better without outlines and handles. Only what the facing page
/// doesn't paint keeps its outline there.
void markSelection(MarkList& marks, const EditedSpread& spread, const PageViews& pages, bool isMoved);

/// With its other half. A background lights up the page.
void markObjectHighlight(MarkList& marks, const EditedSpread& spread, const PageViews& pages, int page,
                         const OvPageObject& object);
void markPageHighlight(MarkList& marks, const EditedSpread& spread, const PageView& page);

/// A horizontal line runs across all pages, a vertical one down its own.
void markSnappedLine(MarkList& marks, const PageViews& pages, const CanvasGuide& line);

}  // namespace Ov
