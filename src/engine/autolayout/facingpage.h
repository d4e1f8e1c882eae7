#pragma once

class OvDoc;
class OvPage;

namespace Ov {

/// Photos that are nearly as high as those on the page to the left become exactly as high: they shrink, or
/// lose a little at their sides. What differs more looks intended.
void lineUpWithFacing(OvPage& page, int index, const OvPage& facing, const OvDoc& document);

}  // namespace Ov
