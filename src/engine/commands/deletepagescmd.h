#pragma once

#include "engine/commands/bookcmd.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

/// Deletes inner pages. A photo that reaches in from a page beside them stays there.
class DeletePagesCmd : public BookCmd {
public:
    DeletePagesCmd(EditedSpread& spread, int first, int last)
        : BookCmd(spread), m_first(first), m_last(last) {}

private:
    bool run() override {
        if (getDocument().lockDeletePage) return false;
        m_spread.clearSelection();
        m_spread.goToPage(getDocument().deletePages(m_first, m_last));
        return true;
    }

    const int m_first;
    const int m_last;
};

}  // namespace Ov
