#pragma once

#include "engine/commands/canvascmd.h"

namespace Ov {

/// Replaces the current page by a generated layout.
class CanvasCmdApplyPage : public CanvasCmd {
public:
    /// On a cover in two halves `otherHalf` holds the objects of the other one; empty leaves them as they
    /// are.
    CanvasCmdApplyPage(EditedSpread& spread, OvPage layout, OvPage otherHalf = {})
        : CanvasCmd(spread, Changes::pictures),
          m_layout(std::move(layout)),
          m_otherHalf(std::move(otherHalf)) {}

private:
    bool run() override;

    OvPage m_layout;
    OvPage m_otherHalf;
};

}  // namespace Ov
