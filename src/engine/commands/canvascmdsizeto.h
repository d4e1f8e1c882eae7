#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/editing/sizing.h"

namespace Ov {

/// Gives the selected objects the size of one of them.
class CanvasCmdSizeTo : public CanvasCmd {
public:
    CanvasCmdSizeTo(EditedSpread& spread, SizeTo model) : CanvasCmd(spread), m_model(model) {}

private:
    bool run() override {
        sizeSelectionTo(m_spread, m_model);
        return true;
    }

    const SizeTo m_model;
};

}  // namespace Ov
