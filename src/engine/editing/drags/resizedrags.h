// Sizing by a handle. The objects know their own rules: proportions, least size, which sides move.
#pragma once

#include "engine/editing/drags/drag.h"

namespace Ov {

/// A drag of one handle of one object.
class HandleDrag : public Drag {
public:
    HandleDrag(OvDoc& document, const HeldObject& held, Edges handle, const Point& start)
        : m_document(document), m_held(held), m_handle(handle), m_start(start) {}

protected:
    OvDoc& m_document;
    const HeldObject m_held;
    const Edges m_handle;
    const Point m_start;
};

/// The object with its frame. The box of its text follows the lines.
class ResizeDrag : public HandleDrag {
public:
    using HandleDrag::HandleDrag;
    void step(const Point& point) override;
};

/// The photo under its crop, which stays.
class PhotoHandleDrag : public HandleDrag {
public:
    using HandleDrag::HandleDrag;
    void step(const Point& point) override;
};

}  // namespace Ov
