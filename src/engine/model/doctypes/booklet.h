#pragma once

#include "engine/model/doctypes/photobook.h"

namespace Ov::DocType {

/// Folded and stapled sheets: its cover is one of the pages, and it has no fewer than its sheets give.
class Booklet : public Product<Booklet, Photobook> {
public:
    static constexpr const char* typeName = "Booklet";
    static constexpr const char* productName = "Booklet";
    using Product::Product;

    int getInitialPageCount() const override { return getMinPageCount(); }
    bool keepsMinPageCount() const override { return true; }
    bool hasCover() const override { return false; }
    bool hasCoverAmongPages() const override { return true; }
    bool hasA5Format() const override { return true; }
    bool hasSpineInCoverSpread() const override { return false; }
    bool showsSpanLine() const override { return false; }
    bool insertsBlankFirstPage() const override { return false; }

protected:
    bool startsWithDecoratedCover() const override { return true; }
};

}  // namespace Ov::DocType
