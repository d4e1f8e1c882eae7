/*
 * Gives the answers that flat items share: no cover, no spine, no back pages and a view of one
 * page at a time.
 */
#pragma once

#include "engine/model/doctypes/fixedpages.h"

namespace Ov::DocType::Generic {

/// Single flat items. Page 0 is never shown nor printed.
class GenericBase : public FixedPages {
public:
    bool forcesSinglePageView() const override { return true; }
    bool hasSpineInCoverSpread() const override { return false; }
    bool hasCover() const override { return false; }
    // An initial count of 0 or 1 makes a single page; 2 or more don't, though the view still shows
    // them singly.
    bool isSinglePage() const override { return getInitialPageCount() < 2; }
    bool appendsBackPages() const override { return false; }
    bool insertsBlankFirstPage() const override { return false; }

protected:
    using FixedPages::FixedPages;
};

}  // namespace Ov::DocType::Generic
