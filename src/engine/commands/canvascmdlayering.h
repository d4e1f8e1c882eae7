#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/editing/arranging.h"

namespace Ov {

/// Moves the selection up or down among the objects of its pages.
class CanvasCmdLayering : public CanvasCmd {
public:
    CanvasCmdLayering(EditedSpread& spread, Layering step) : CanvasCmd(spread), m_step(step) {}

private:
    bool run() override {
        changeLayer(m_spread, m_step);
        return true;
    }

    const Layering m_step;
};

}  // namespace Ov
