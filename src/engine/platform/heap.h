#pragma once

namespace Ov {

/// The start fills some 25 MB of the heap, and the system would hand them over in thousands of small pages,
/// each at its first touch. This asks for large ones. Only a wish: where it isn't granted, nothing changes.
void prepareHeapForStart();

/// From now on the memory of pictures goes back to the system with them. Left to itself, the heap of each
/// thread keeps the room of all that it has freed, up to hundreds of megabytes. After the start, which gains
/// by what is kept.
void keepNoFreedMemory();

}  // namespace Ov
