#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/editing/arranging.h"

namespace Ov {

/// Exchanges left and right on the current page.
class CanvasCmdMirrorLayout : public CanvasCmd {
public:
    explicit CanvasCmdMirrorLayout(EditedSpread& spread) : CanvasCmd(spread) {}

private:
    bool run() override {
        mirrorLayout(m_spread);
        return true;
    }
};

}  // namespace Ov
