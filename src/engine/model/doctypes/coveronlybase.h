/*
 * Answers the questions about page structure for products without inner pages: no pages at the
 * start, none added at the back and no blank one in front.
 */
#pragma once

#include "engine/model/doctypes/fixedpages.h"

namespace Ov::DocType::CoverOnly {

/// Products of which only the cover is designed.
class CoverOnlyBase : public FixedPages {
public:
    bool forcesSinglePageView() const override { return true; }
    bool hasInnerPages() const override { return false; }
    // Follows the count below, so a subclass that starts with 2 or more pages turns this false
    // without overriding it.
    bool isSinglePage() const override { return getInitialPageCount() < 2; }
    int getInitialPageCount() const override { return 0; }
    int getStartPageIndex() const override { return 0; }
    bool appendsBackPages() const override { return false; }
    bool insertsBlankFirstPage() const override { return false; }

protected:
    using FixedPages::FixedPages;
};

}  // namespace Ov::DocType::CoverOnly
