#pragma once

#include "engine/commands/bookcmd.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

/// Inserts empty pages and shows the first. The user may decline the warning about their number.
class AddPagesAfterCmd : public BookCmd {
public:
    AddPagesAfterCmd(EditedSpread& spread, int page, int count)
        : BookCmd(spread), m_page(std::max(page, 0)), m_count(count) {}

private:
    bool run() override {
        m_spread.clearSelection();
        if (getDocument().lockAddNewPage || !getDocument().insertPages(m_page, m_count)) return false;
        m_spread.goToPage(m_page + 1);
        return true;
    }

    const int m_page;
    const int m_count;
};

}  // namespace Ov
