// The user's own lines, pulled from the rulers. Pages share theirs, and the cover has others. They are no
// steps of undo.
#pragma once

#include "engine/editing/drags/hit.h"
#include "engine/editing/drags/pageview.h"

class OvDoc;

namespace Ov {

/// Where rulers and guides count from, in millimetres from the corner of what is shown of the page.
Point getRulerOrigin(const OvDoc& document, const CanvasDibRenderer& page);

/// A cover that wraps around takes none.
bool takesGuides(const OvDoc& document, int page);

/// The kind of guide under the pixel, if any; the document remembers which one.
Hit::Kind grabGuide(OvDoc& document, const PageView& page, const Point& pixel);

/// Stores a new guide, or moves the one that was grabbed. Beside the pages a new one is forgotten, and an old
/// one goes. True when a guide has been stored.
bool dropGuide(OvDoc& document, const PageView& page, const Point& pixel, bool horizontal, bool isNew);

}  // namespace Ov
