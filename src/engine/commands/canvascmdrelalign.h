/*
 * Keeps the alignment given at construction and hands it, with the spread, to
 * alignSelectionRelative when run; the result is true whatever is selected.
 */
#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/editing/aligning.h"

namespace Ov {

/// Aligns the selected objects to each other.
class CanvasCmdRelAlign : public CanvasCmd {
public:
    CanvasCmdRelAlign(EditedSpread& spread, RelativeAlignment alignment)
        : CanvasCmd(spread), m_alignment(alignment) {}

private:
    bool run() override {
        alignSelectionRelative(m_spread, m_alignment);
        return true;
    }

    const RelativeAlignment m_alignment;
};

}  // namespace Ov
