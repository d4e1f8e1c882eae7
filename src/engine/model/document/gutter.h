#pragma once

class OvDoc;

namespace Ov {

/// The other page of an inner page's spread, 0 when the page stands alone.
int facingPage(const OvDoc& document, int page);

/// The x of the gutter on an inner page, from its margin origin.
double gutterOn(const OvDoc& document, int page);

/// The one way across the gutter: what is added to an x on `page` to get the same place of the spread on
/// `otherPage`, each counted from its page's margin origin. 0 from a page to itself.
double shiftAcrossGutter(const OvDoc& document, int page, int otherPage);

}  // namespace Ov
