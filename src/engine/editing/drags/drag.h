#pragma once

#include <memory>

#include "engine/editing/drags/hit.h"
#include "engine/editing/editedspread.h"
#include "engine/editing/snaplines.h"
#include "engine/values/ovrect.h"
#include "engine/values/point.h"

namespace Ov {

/// The arithmetic of one drag of the selection. Every step is reckoned from the press, so nothing adds up,
/// and other halves follow. No object may come or go while it lives. Points are millimetres on the page that
/// was pressed.
class Drag {
public:
    virtual ~Drag() = default;
    virtual void step(const Point& point) = 0;
    /// The lines that hold the selection just now.
    virtual std::vector<CanvasGuide> getSnappedLines() const { return {}; }
};

struct DragStart {
    Hit hit;  // on a handle, the body or the cropped area of a selected object
    Point point;
    double zoom = 1;
    bool snaps = false;
    bool guidesShown = false;
};

/// The drag that belongs to the hit.
std::unique_ptr<Drag> makeDrag(EditedSpread& spread, const DragStart& start);

/// An object and its geometry at the press.
struct HeldObject {
    explicit HeldObject(const PlacedObject& placed);

    /// Gives the object and its other half this place of the whole photo, and this crop.
    void place(OvDoc& document, const OvRect& newRect, const OvRect& newCrop) const;

    int page;
    OvPageObject* object;
    OvRect rect;  // the stored one
    OvRect crop;
    double fineRotation;
};

}  // namespace Ov
