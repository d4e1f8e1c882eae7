// Which pages of a product can be seen, and how much of them.
#pragma once

#include <optional>

#include "engine/values/ovrect.h"

class OvDoc;

namespace Ov {

/// Products without a cover keep one that is never shown.
int firstShownPage(const OvDoc& document);

/// The front or the back of a cover that wraps around. Both keep their objects on one page.
bool isCoverHalf(const OvDoc& document, int page);
/// That on which the middle of an object's room lies; any other page is whole.
int findCoverHalf(const OvDoc& document, int page, const OvRect& room);

/// A window is cut out of the cover. The other kind of mask makes way for the pointer.
bool hasPermanentMask(const OvDoc& document);

/// The window in a ready-made cover through which the page shows, from the page's corner.
std::optional<OvRect> findPageWindow(const OvDoc& document, int page);
/// The same as the page's objects count.
std::optional<OvRect> findWindowRelative(const OvDoc& document, int page);

/// A rectangle as wide as the page, less the strip that the page loses in the binding.
OvRect withoutOverlap(const OvDoc& document, int page, OvRect rect);
/// What is left of the page once it is cut and bound, as its objects count.
OvRect findSeenPart(const OvDoc& document, int page);

}  // namespace Ov
