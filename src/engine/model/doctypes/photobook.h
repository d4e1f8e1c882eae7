#pragma once

#include "engine/model/doctypes/product.h"
#include "engine/model/doctypes/productdbbase.h"

namespace Ov::DocType {

/// The standard photobook; the other books differ from it in a few answers.
class Photobook : public Product<Photobook, ProductDBBase> {
public:
    static constexpr const char* typeName = "Photobook";
    static constexpr const char* productName = "Photobook";

    using Product::Product;
    Photobook() : Product(PageFormat(PageFormat::landscape, 2), PhotoSortOrder::none) {}

    std::unique_ptr<OvDoc> createDocument() const override;
    int getInitialPageCount() const override { return isPageOneOnLeft() && usesPagePairs() ? 2 : 1; }
    bool supportsExportA3() const override { return true; }
    bool checksFullSpreadOnUnspan() const override { return true; }

protected:
    /// Whether a new book's cover comes with logos and spine text.
    virtual bool startsWithDecoratedCover() const { return getFirstPageNumber() < 0; }
};

}  // namespace Ov::DocType
