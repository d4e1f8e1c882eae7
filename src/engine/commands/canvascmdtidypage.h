#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

/// Joins the edges of objects that nearly meet, on the pages shown.
class CanvasCmdTidyPage : public CanvasCmd {
public:
    explicit CanvasCmdTidyPage(EditedSpread& spread) : CanvasCmd(spread) {}

private:
    bool run() override {
        getDocument().tidyPages(m_spread.getLeftPageIndex(), m_spread.getLastShownPage(),
                                m_spread.isCurrentPageSpread());
        return true;
    }
};

}  // namespace Ov
