// Measures of the document's pages: the product knows them, the document adds its page count and settings.
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/margintable.h"
#include "engine/values/point.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"

namespace {

// Stands for a rectangle that there isn't; its negative size tells it from an empty one.
const OvRect noRect{-1, -1, -1, -1};

enum class Edges { all, allButLeft, allButRight };

// With a bleed of 3, a rectangle from 0 with width 100 gets x -3 and width 106. Without the left
// bleed it is x 0 and width 103, without the right one x -3 and width 103.
OvRect withBleed(const OvRect& rect, Edges edges) {
    OvRect area = Ov::grown(rect, Ov::bleed);
    if (edges != Edges::all) area.w -= Ov::bleed;
    if (edges == Edges::allButLeft) area.x += Ov::bleed;
    return area;
}

/// The two halves of a cover meet without a bleed.
Edges edgesOf(int page, bool coverInHalves) {
    // Page 0 is the half on the right and so has no bleed at its left edge; for page -1 it is the
    // other way round.
    if (!coverInHalves || page > 0) return Edges::all;
    return page == 0 ? Edges::allButLeft : Edges::allButRight;
}

OvRect findLogo(const OvPage& page) {
    for (const OvPageObject& object : page.objects()) {
        if (Ov::isExactly<Ov::PageObjects::Logo>(object)) return object.getRect();
    }
    return noRect;
}

}  // namespace

OvRect OvDoc::getPageRect(int page) const {
    return m_docType->getPageRect(page);
}

OvRect OvDoc::getPageSizeRect(int page) const {
    return m_docType->getPageSize(page);
}

OvRect OvDoc::getPageSizeWithSpine(int page, bool withSpine) const {
    OvRect rect = getPageSizeRect(page);
    // The spine only adds width here; x stays as it is, unlike in getFullPageRectRelative.
    if (withSpine && showSpineText()) rect.w += getSpineWidth(0);
    return rect;
}

OvRect OvDoc::getPageRectRelative(int page, bool withBleedOn) const {
    const OvRect rect = page < 0 ? m_docType->getCoverRectRelative() : m_docType->getPageRectRelative(page);
    return withBleedOn ? withBleed(rect, edgesOf(page, m_docType->getFirstPageNumber() == -1)) : rect;
}

OvRect OvDoc::getFullPageRectRelative(int page, bool withBleedOn) const {
    OvRect rect = m_docType->getFullPageRectRelative(page);
    if (page < 1 && showSpineText()) {
        // The spine lies to the left of the front cover: x moves and the width grows by the same
        // amount, so the right edge stays. With a spine of 8, x 0 and width 200 become -8 and 208.
        const double spine = getSpineWidth(0);
        rect.x -= spine;
        rect.w += spine;
    }
    return withBleedOn ? withBleed(rect, Edges::all) : rect;
}

OvRect OvDoc::getPageRectNoFlap(int page) const {
    return m_docType->getPageRectNoFlap(page);
}

OvRect OvDoc::getPageRectNoFlapRelative(int page, bool withBleedOn) const {
    const OvRect rect =
        page < 0 ? m_docType->getCoverRectNoFlapRelative() : m_docType->getPageRectNoFlapRelative(page);
    return withBleedOn ? withBleed(rect, edgesOf(page, m_docType->isCoverWrapAround())) : rect;
}

OvRect OvDoc::getPageRectOwnFormat(int page) const {
    return m_docType->getFormatPageSize(page);
}

OvRect OvDoc::getCoverCentredRect(int page) const {
    return m_docType->getCoverCentredRect(page);
}

OvRect OvDoc::getCoverSpreadRect(int page) const {
    if (page > 0 || !m_docType->isCoverWrapAround()) return noRect;
    const OvRect back = getPageRectRelative(-1);
    const OvRect front = getPageRectRelative(0);
    // Either half may be the left one. Whatever lies between them is included: x -210 with width
    // 200 and x 0 with width 200 give x -210 and width 410. Top and height are those of the left
    // half.
    const OvRect& left = back.x < front.x ? back : front;
    const double right = std::max(back.x + back.w, front.x + front.w);
    return {left.x, left.y, right - left.x, left.h};
}

OvRect OvDoc::getCoverSpreadRectShifted() const {
    return m_docType->getCoverSpreadRectShifted();
}

OvRect OvDoc::getCoverLogoRect() const {
    // On a cover all around, objects outside the back half are gone from the copy, so a logo on
    // the front isn't found. The copy ends with this line, but findLogo returns its rectangle by
    // value.
    return m_docType->hasCoverLogos() ? findLogo(getPageCopy(-1)) : noRect;
}

OvRect OvDoc::getPage4LogoRect() const {
    // A shorter book has no page 4 to ask for.
    return getNrPages() < 4 ? noRect : findLogo(getPage(4));
}

OvRect OvDoc::getPageMarginRect(int page) const {
    return m_docType->getPageMarginRect(page);
}

OvRect OvDoc::getSafeRect(int page) const {
    return m_docType->getSafeRect(page);
}

OvRect OvDoc::getMaskRect(int page, bool useMask) const {
    return m_docType->getMaskRect(page, useMask);
}

Ov::Point OvDoc::getMarginOrigin(int page) const {
    return m_docType->getMarginOrigin(page);
}

OvRect OvDoc::getMarginRect(int page, int number) const {
    return m_docType->getMarginRect(page, number);
}

std::vector<OvRect> OvDoc::getMarginRects(int page) const {
    return m_docType->getMarginRects(page);
}

OvRect OvDoc::getMarginRectOnPage(int page, int number) const {
    return m_docType->getMarginRectOnPage(page, number);
}

MarginTable OvDoc::getMarginTable(int page) const {
    return m_docType->getMarginTable(page);
}

double OvDoc::getSpineWidth(int kind) const {
    return m_docType->getSpineWidth(kind, getNrPages());
}

double OvDoc::getSpanOffset(int page) const {
    return m_docType->getSpanOffset(page);
}

double OvDoc::getInnerMargin(int page) const {
    return m_docType->getSpanInset(page);
}

double OvDoc::getGutterMargin(int page) const {
    const OvRect rect = getPageRect(page);
    const OvRect margin = getMarginRect(page, 0);
    // The distance between the right edges of the page and of its margin 0: a page from 0 to 210
    // with a margin from 15 to 195 gives 15.
    return rect.x + rect.w - (margin.x + margin.w);
}

double OvDoc::getSpanOverlap(int page) const {
    // The cover has no overlap, and other pages have one only if the setting asks for it.
    return page > 0 && Ov::AppSettings::getInstance().getCropOverlapInLayout()
               ? m_docType->getSpanPagesOverlap()
               : 0;
}

OvColour OvDoc::getPageColour(int page) const {
    return page > 0 ? OvColour(255, 255, 255) : coverColour;
}
