#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/editing/arranging.h"

namespace Ov {

/// Switches Auto Enhance on or off for the selected photos.
class SelectedPicturesAutoColourCorrectionCmd : public CanvasCmd {
public:
    SelectedPicturesAutoColourCorrectionCmd(EditedSpread& spread, bool on)
        : CanvasCmd(spread, Changes::pictures), m_on(on) {}

private:
    bool run() override {
        setSelectionAutoColourCorrection(m_spread, m_on);
        return true;
    }

    const bool m_on;
};

}  // namespace Ov
