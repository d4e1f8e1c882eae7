#pragma once

namespace Ov {

/// The start fills some 25 MB of the heap, and the system would hand them over in thousands of small pages,
/// each at its first touch. This asks for large ones. Only a wish: where it isn't granted, nothing changes.
void prepareHeapForStart();

}  // namespace Ov
