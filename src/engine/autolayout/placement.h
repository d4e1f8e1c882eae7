// Sizing and placing objects as they are seen: turned, and with a frame that may not scale with them.
#pragma once

#include "engine/values/ovrect.h"

class OvDoc;
class OvPage;
class OvPageObject;

namespace Ov {

/// The box around the object and its frame.
OvRect seenBounds(const OvPageObject& object);
/// How wide that box would be with the object scaled by the factor.
double seenWidthAt(const OvPageObject& object, double factor);

/// As large as it can be, with its frame, in the middle of the box.
void fitWithFrame(OvPageObject& object, const OvRect& box);
void moveSeenBoundsTo(OvPageObject& object, double x, double y);

/// Photos in the middle of the page that reach its upper and lower edge, and stand alone there, get into the
/// middle of what the binding leaves to be seen. Else the strips beside them would look like a slip.
void evenOutStrips(OvPage& page, const OvDoc& document, int index);

/// Whether it hides all of the paper that the binding leaves to be seen, with its bleed.
bool coversPage(const OvPageObject& background, const OvDoc& document, int page);
/// Covers the page and its bleed, however the background is turned.
void fitBackgroundToPage(OvPageObject& background, const OvDoc& document, int page);

}  // namespace Ov
