// Changing what shows of a photo.
#pragma once

#include "engine/editing/drags/resizedrags.h"

namespace Ov {

/// The photo stays where it is, and the edges of its crop that the handle names follow the pointer.
class CropDrag : public HandleDrag {
public:
    using HandleDrag::HandleDrag;
    void step(const Point& point) override;
};

/// The crop stays where it is, and the photo slides under it.
class PanDrag : public Drag {
public:
    PanDrag(OvDoc& document, const HeldObject& held, const Point& start)
        : m_document(document), m_held(held), m_start(start) {}

    void step(const Point& point) override;

private:
    OvDoc& m_document;
    const HeldObject m_held;
    const Point m_start;
};

}  // namespace Ov
