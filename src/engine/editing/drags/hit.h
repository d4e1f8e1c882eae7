#pragma once

namespace Ov {

/// A handle is one of these rows plus one of these columns, as page objects name theirs.
namespace HandlePart {
enum : int { top = 1, middle = 2, bottom = 4, left = 8, centre = 16, right = 32 };
/// Times a handle: that of the photo under its crop.
constexpr int ofPhoto = 4096;
}  // namespace HandlePart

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
        edgeWarningIcon,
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
    int handle = 0;   // HandleParts
};

}  // namespace Ov
