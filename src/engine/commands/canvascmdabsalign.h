/*
 * Passes the selection to alignSelectionAbsolute as one undoable step. Since run always returns
 * true, it is the page comparison in CanvasCmd::settle that notices when nothing has moved.
 */
#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/editing/aligning.h"

namespace Ov {

/// Aligns the selection to the page.
class CanvasCmdAbsAlign : public CanvasCmd {
public:
    CanvasCmdAbsAlign(EditedSpread& spread, PageAlignment alignment, bool asGroup)
        : CanvasCmd(spread), m_alignment(alignment), m_asGroup(asGroup) {}

private:
    bool run() override {
        alignSelectionAbsolute(m_spread, m_asGroup, m_alignment);
        return true;
    }

    const PageAlignment m_alignment;
    const bool m_asGroup;
};

}  // namespace Ov
