/*
 * Declares the part of `Base` that books and the diary answer from their database record. The
 * answers call each other through virtual methods: logos and barcodes depend on
 * `isCoverWrapAround`, `getFlapRect` on `hasCoverFlaps`, and the span offset of right pages on
 * `getSpanInset`. Overriding one of these in a derived class therefore changes the others too.
 */
#pragma once

#include "engine/model/doctypes/base.h"

// Declaring the name is enough for the member pointer in `coverIs`; the full type is needed only
// where the record is read.
class ProductPage;

namespace Ov::DocType {

/// Products whose pages and cover the product database describes: books and the diary.
class ProductDBBase : public Base {
public:
    bool isCoverWrapAround() const override;
    bool hasCoverFlaps() const override;
    bool hasCoverLogos() const override { return isCoverWrapAround(); }
    bool hasCoverBarcodes() const override;
    BarcodeSpecList getBarcodes() const override;
    int getAutoCropNearSpine() const override;
    bool isDoublePageView() const override;
    bool usesPdfTwoPageView() const override;
    bool hasGutterGradient() const override;
    bool showsSpanLine() const override { return true; }

    int getFirstPageNumber() const override;
    wxString getPageName(int page) const override;

    double getSpanOffset(int page) const override;
    double getSpanInset(int page) const override;

    OvRect getPageMarginRect(int page) const override;
    // Gives `noRect`, with -1 for all its values, for inner pages and for covers without flaps;
    // check for it before reckoning with the result.
    OvRect getFlapRect(int page) const override;
    // The page makes no difference here: the answer follows from the format alone.
    OvRect getFormatPageSize(int page) const override;
    OvRect getPageRectForFormat(int page, const PageFormat& format) const override;
    OvRect getPageRectNoFlap(int page) const override;
    // The size of `getPageRectNoFlap`, moved to (0, 0).
    OvRect getPageSizeNoFlap(int page) const override;
    OvRect getFullPageRect(int page) const override;
    OvRect getCoverRect() const override;
    OvRect getCoverSpreadRectShifted() const override;
    OvRect getCoverRectRelative() const override;
    OvRect getCoverRectNoFlap() const override;
    OvRect getCoverRectNoFlapShifted() const override;
    OvRect getCoverRectNoFlapRelative() const override;
    OvRect getCoverNoFlapRectInFull() const override;

protected:
    using Base::Base;

private:
    /// Of the cover; false as well when the product database has no such product.
    bool coverIs(bool ProductPage::*property) const;
};

}  // namespace Ov::DocType
