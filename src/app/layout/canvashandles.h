#pragma once

#include <array>

#include "engine/image/image.h"

namespace Ov {

/// The pictures of the handles with which objects are sized, cropped and turned. One that the branding lacks
/// is empty. Window thread only.
struct CanvasHandles {
    /// Loaded once.
    static const CanvasHandles& instance();

    enum Place { topLeft, top, topRight, left, right, bottomLeft, bottom, bottomRight };
    using Set = std::array<Image, 8>;

    Set size;
    Set crop;
    Image rotate;
    Image rotateTopmost;  // of the object selected last

private:
    CanvasHandles();
};

}  // namespace Ov
