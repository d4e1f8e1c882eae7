#pragma once

#include "engine/commands/canvascmd.h"

namespace Ov {

/// Centres the selected photo on the gutter and gives it both pages, or takes it back onto one.
class CanvasCmdSpanPhoto : public CanvasCmd {
public:
    CanvasCmdSpanPhoto(EditedSpread& spread, bool span) : CanvasCmd(spread), m_span(span) {}

private:
    bool run() override;

    const bool m_span;
};

}  // namespace Ov
