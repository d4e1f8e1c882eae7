#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/editing/filling.h"

namespace Ov {

/// Lays the selected photo over the page or its safe area, or fits it in.
class CanvasCmdPicFill : public CanvasCmd {
public:
    CanvasCmdPicFill(EditedSpread& spread, Filling filling) : CanvasCmd(spread), m_filling(filling) {}

private:
    bool run() override {
        fillWithSelection(m_spread, m_filling);
        return true;
    }

    const Filling m_filling;
};

}  // namespace Ov
