#pragma once

#include "engine/values/ovrect.h"
#include "engine/values/point.h"

class OvDoc;
class OvPageObject;

namespace Ov {

/// What drawing needs to know of a page and its product, as one value: a document is asked once for a pass,
/// not at every line. Millimetres.
struct PageGeometry {
    PageGeometry() = default;
    PageGeometry(const OvDoc& document, int page);

    /// Of a cover in two halves each half shows its own objects only.
    bool shows(const OvPageObject& object) const;

    int page = 1;
    double width = 210;  // what the layout shows of the page; of page 0 with the spine
    double height = 297;
    Point origin;            // from the corner of what is shown to where the objects' coordinates begin
    double spine = 0;        // width
    bool sideBySide = true;  // how the pages of a spread lie

    // A cover in two halves shares its objects: what lies on the other half doesn't show.
    bool coverInHalves = false;
    OvRect coverHalf;
    double spineStrip = 0;  // photos that reach no further across the spine are hidden
};

}  // namespace Ov
