#pragma once

class OvDoc;
class OvPage;

namespace Ov {

/// Puts an edited page into the document. Where the cover is edited in halves, `otherHalf` is the other half;
/// without it that half stays. What the maker prints on a cover doesn't move with its half, embellishments
/// only when asked to.
void storePage(OvDoc& document, const OvPage& page, int index, bool moveEmbellishments,
               const OvPage* otherHalf = nullptr);

}  // namespace Ov
