#pragma once

#include "engine/commands/bookcmd.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

/// Moves inner pages behind the target and shows the first of them.
class MovePagesAfterCmd : public BookCmd {
public:
    MovePagesAfterCmd(EditedSpread& spread, int first, int last, int target)
        : BookCmd(spread), m_first(first), m_last(last), m_target(target) {}

private:
    bool run() override {
        if (getDocument().lockMovePage) return false;
        m_spread.clearSelection();
        m_spread.goToPage(getDocument().movePages(m_first, m_last, m_target).first);
        return true;
    }

    const int m_first;
    const int m_last;
    const int m_target;
};

}  // namespace Ov
