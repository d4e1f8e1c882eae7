#pragma once

#include "engine/commands/bookcmd.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

/// Switches Auto Enhance on or off for all photos of the book.
class BookAutoColourCorrectionCmd : public BookCmd {
public:
    BookAutoColourCorrectionCmd(EditedSpread& spread, bool on)
        : BookCmd(spread, "apply Auto Colour Correction to all the photos"), m_on(on) {}

private:
    bool run() override {
        m_on ? getDocument().enableAutoColourCorrection() : getDocument().disableAutoColourCorrection();
        return true;
    }

    const bool m_on;
};

}  // namespace Ov
