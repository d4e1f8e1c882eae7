/*
 * Describes a stiff-paged variant of the photobook by overriding a few of its answers; making the
 * document stays with Photobook.
 */
#pragma once

#include "engine/model/doctypes/photobook.h"

namespace Ov::DocType {

/// An album of stiff pages, mounted back to back.
class FlushMount : public Product<FlushMount, Photobook> {
public:
    static constexpr const char* typeName = "FlushMount";
    static constexpr const char* productName = "FlushMount";
    using Product::Product;

    // Unlike in Photobook, usesPagePairs() plays no part: page one on the left is enough for 2
    // pages.
    int getInitialPageCount() const override { return isPageOneOnLeft() ? 2 : 1; }
    bool showsSpanLine() const override { return false; }
    bool insertsBlankFirstPage() const override { return false; }
    bool warnsOfWhiteCover() const override { return false; }
    wxString getPageStockWarning() const override;

protected:
    // Photobook::createDocument() passes this on to newDocument(), here without regard to
    // getFirstPageNumber().
    bool startsWithDecoratedCover() const override { return true; }
};

}  // namespace Ov::DocType
