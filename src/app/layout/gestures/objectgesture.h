#pragma once

#include <optional>

#include "app/layout/gestures/gesture.h"
#include "engine/commands/directedit.h"
#include "engine/editing/drags/hittest.h"
#include "engine/editing/drags/pointerselection.h"

namespace Ov {

class CanvasPanel;

/// A press on a selected object or one of its handles, and the drag that may follow: moving, panning,
/// turning, sizing, cropping. Until then it has touched nothing.
class ObjectGesture : public Gesture {
public:
    ObjectGesture(CanvasPanel& panel, const Press& press, const Point& pixel);

    void step(const Point& pixel) override;
    void draw(MarkList& marks) const override;
    void finish() override;
    void cancel() override;
    bool isMovingObjects() const override { return m_drag && m_press.drag.isBodyHit(); }

private:
    Point toPage(const Point& pixel) const;
    /// What the one photo that is being moved would go into, or change places with.
    std::optional<PlacedObject> findTarget() const;

    CanvasPanel& m_panel;
    const Press m_press;
    const Point m_start;  // millimetres
    Point m_pixel;
    const ObjectSet m_objectsUnderPress;
    std::optional<DirectEdit> m_edit;
    std::unique_ptr<Drag> m_drag;
};

}  // namespace Ov
