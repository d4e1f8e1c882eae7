#pragma once

#include "engine/values/edges.h"

namespace Ov {

/// What lies under the pointer.
struct Hit {
    enum class Kind {
        none,
        resizeHandle,
        cropHandle,
        photoHandle,
        rotateHandle,
        body,
        frameBorder,
        lowResolutionIcon,
        cutPhotoIcon,
        edgeWarningIcon,
        captionWarningIcon,  // the same sign
        enhanceIcon,
        croppedArea,
        textArea,
        horizontalGuide,
        verticalGuide,
        pageNumber,
    };

    /// A drag from here moves the selection.
    bool isBodyHit() const { return kind >= Kind::body && kind <= Kind::enhanceIcon; }
    bool isGuide() const { return kind == Kind::horizontalGuide || kind == Kind::verticalGuide; }

    Kind kind = Kind::none;
    int page = 0;     // also of no hit: the nearest one
    int object = -1;  // none for guides and the page number
    Edges handle = Edges::none;
};

}  // namespace Ov
