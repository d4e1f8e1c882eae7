#pragma once

#include "app/layout/gestures/gesture.h"
#include "engine/commands/directedit.h"
#include "engine/editing/arranging.h"

namespace Ov {

/// An arrow key is held: however often it repeats, the move is one step of undo.
class ArrowKeyGesture : public Gesture {
public:
    explicit ArrowKeyGesture(EditedSpread& spread) : m_spread(spread), m_edit(spread) {}

    /// Millimetres.
    void moveBy(double dx, double dy) { nudge(m_spread, dx, dy); }
    void finish() override { m_edit.finish(); }
    void cancel() override { m_edit.cancel(); }
    /// The user has seen every step of it, and meant it.
    void interrupt() override { finish(); }

private:
    EditedSpread& m_spread;
    DirectEdit m_edit;
};

}  // namespace Ov
