/*
 * Answers questions about pages and cover from the product's record, which is asked for again on
 * each call. Pages from 1 on are the inner ones; 0 and -1 belong to the cover, -1 being its back.
 * The cover rectangles build on each other: one is read from the record, then moved to the left of
 * the spine, then measured from the margin origin of page 0. Only `coverIs` catches the exception
 * of a failed lookup; the other methods let it through.
 */
#include "engine/model/doctypes/productdbbase.h"

#include "engine/core/basicexception.h"
#include "engine/model/doctypes/rects.h"
#include "engine/model/product/productdatabase.h"
#include "engine/model/product/record.h"
#include "engine/settings/margintable.h"
#include "engine/settings/translate.h"

namespace Ov::DocType {

namespace {

/// The back of a cover ends where its front begins, at x = 0.
OvRect leftOfSpine(const OvRect& back) {
    // The position in the record is dropped, only the size counts: a back 210 wide runs from x =
    // -210 to 0.
    return {-back.w, 0, back.w, back.h};
}

}  // namespace

// The member pointer picks the flag, so that both questions share one lookup and one catch.
// Exceptions that don't derive from `BasicException` still get out.
bool ProductDBBase::coverIs(bool ProductPage::*property) const {
    try {
        return getProductRecord()->pages.findPage(0).*property;
    } catch (const BasicException&) {
        return false;
    }
}

bool ProductDBBase::isCoverWrapAround() const {
    return coverIs(&ProductPage::isWrapAround);
}

bool ProductDBBase::hasCoverFlaps() const {
    return coverIs(&ProductPage::hasFlap);
}

bool ProductDBBase::hasCoverBarcodes() const {
    // The order matters: without a record the first test is already false, and `getBarcodes`,
    // which would throw, isn't reached.
    return isCoverWrapAround() && !getBarcodes().empty();
}

BarcodeSpecList ProductDBBase::getBarcodes() const {
    return getProductRecord()->layout.barcodes;
}

int ProductDBBase::getAutoCropNearSpine() const {
    return getProductRecord()->layout.autoCropNearSpine;
}

bool ProductDBBase::isDoublePageView() const {
    return getProductRecord()->layout.doublePageView;
}

bool ProductDBBase::usesPdfTwoPageView() const {
    return getProductRecord()->exportData.pdfTwoPageView;
}

bool ProductDBBase::hasGutterGradient() const {
    return getProductRecord()->exportData.gutterGradient;
}

int ProductDBBase::getFirstPageNumber() const {
    return getProductRecord()->pages.firstPageNumber();
}

wxString ProductDBBase::getPageName(int page) const {
    // Translated before the number goes in, so that the lookup sees the text with its `%d`. Only
    // the first `%d` is replaced: "Page %d" becomes "Page 7", and a text without one stays as it
    // is.
    wxString name = translate(getProductRecord()->pages.findPage(page).description);
    // The text comes from a package: used as a format it could read arguments that aren't there.
    name.Replace("%d", wxString::Format("%d", page), false);
    return name;
}

// With a page 200 wide, a lead value of 10 and an overlap of 2, a left page gives 200 - 10 = 190
// and a right page 10 - 2 = 8. The cover gives 0.
double ProductDBBase::getSpanOffset(int page) const {
    if (page <= 0) return 0;
    if (isRightPage(page)) return getSpanInset(page);
    return getPageFormat().getPageSize().w - getMarginTable(page).getLeadValue();
}

double ProductDBBase::getSpanInset(int page) const {
    return getMarginTable(page).getLeadValue() - getSpanPagesOverlap();
}

OvRect ProductDBBase::getPageMarginRect(int page) const {
    // The margins of the cover hold four rectangles under page 0, from left to right: flap of the
    // back (0), back (1), front (2), flap of the front (3). `getFlapRect` takes the outer two.
    return page > 0 ? getMarginRect(page, 0) : getMarginRect(0, page == -1 ? 1 : 2);
}

OvRect ProductDBBase::getFlapRect(int page) const {
    if ((page != 0 && page != -1) || !hasCoverFlaps()) return noRect;
    return getMarginRect(0, page == -1 ? 0 : 3);
}

OvRect ProductDBBase::getFormatPageSize(int) const {
    return getPageFormat().getOffsetPageRect();
}

OvRect ProductDBBase::getPageRectForFormat(int page, const PageFormat& format) const {
    if (format == getPageFormat()) return getProductRecord()->pages.findPage(page).pageRect;
    // Another format has a record of its own, found under the same type name.
    return ProductDatabase::instance()->findRecord(getTypeName(), format)->pages.findPage(page).pageRect;
}

OvRect ProductDBBase::getPageRectNoFlap(int page) const {
    return getProductRecord()->pages.findPage(page).pageRectNoFlap;
}

OvRect ProductDBBase::getPageSizeNoFlap(int page) const {
    return atZero(getPageRectNoFlap(page));
}

OvRect ProductDBBase::getFullPageRect(int page) const {
    return getProductRecord()->pages.findPage(page).fullPageRect;
}

OvRect ProductDBBase::getCoverRect() const {
    return getPageRect(-1);
}

OvRect ProductDBBase::getCoverSpreadRectShifted() const {
    return leftOfSpine(getCoverRect());
}

OvRect ProductDBBase::getCoverRectRelative() const {
    // With the margin origin at (-215, -5), a back 210 wide that starts at (-210, 0) comes out at
    // (5, 5).
    return relativeTo(getMarginOrigin(0), getCoverSpreadRectShifted());
}

OvRect ProductDBBase::getCoverRectNoFlap() const {
    return getPageRectNoFlap(-1);
}

OvRect ProductDBBase::getCoverRectNoFlapShifted() const {
    return leftOfSpine(getCoverRectNoFlap());
}

OvRect ProductDBBase::getCoverRectNoFlapRelative() const {
    return relativeTo(getMarginOrigin(0), getCoverRectNoFlapShifted());
}

OvRect ProductDBBase::getCoverNoFlapRectInFull() const {
    // Both rectangles are relative to the same origin, so taking one corner from the other gives
    // the cover without flaps as seen from the top left of the full page.
    const OvRect full = getFullPageRectRelative(0);
    return relativeTo({full.x, full.y}, getPageRectNoFlapRelative(0));
}

}  // namespace Ov::DocType
