#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/editing/arranging.h"
#include "engine/editing/spans.h"

namespace Ov {

/// Turns the selection by the degrees, or else to them.
class CanvasCmdRotate : public CanvasCmd {
public:
    CanvasCmdRotate(EditedSpread& spread, double degrees, bool relative)
        : CanvasCmd(spread), m_degrees(degrees), m_relative(relative) {}

private:
    bool run() override {
        turnSelection(m_spread, m_degrees, m_relative);
        respanSelection(m_spread);
        return true;
    }

    const double m_degrees;
    const bool m_relative;
};

}  // namespace Ov
