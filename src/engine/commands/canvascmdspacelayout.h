#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/editing/spacing.h"

namespace Ov {

/// Makes the gaps between the selected objects equal, or closes them.
class CanvasCmdSpaceLayout : public CanvasCmd {
public:
    CanvasCmdSpaceLayout(EditedSpread& spread, Spacing spacing) : CanvasCmd(spread), m_spacing(spacing) {}

private:
    bool run() override {
        spaceSelection(m_spread, m_spacing);
        return true;
    }

    const Spacing m_spacing;
};

}  // namespace Ov
