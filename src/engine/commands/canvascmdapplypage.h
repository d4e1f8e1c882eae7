#pragma once

#include "engine/commands/canvascmd.h"

namespace Ov {

/// Replaces the current page by a generated layout.
class CanvasCmdApplyPage : public CanvasCmd {
public:
    CanvasCmdApplyPage(EditedSpread& spread, OvPage layout)
        : CanvasCmd(spread, Changes::pictures), m_layout(std::move(layout)) {}

private:
    bool run() override;

    OvPage m_layout;
};

}  // namespace Ov
