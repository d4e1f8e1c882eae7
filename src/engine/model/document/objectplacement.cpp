// Moves, trims and scales objects when the book's measures change.
#include "engine/model/calendar/daycells.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spinetext.h"
#include "engine/values/point.h"
#include "engine/values/rects.h"

namespace {

bool liesInside(const OvRect& inner, const OvRect& outer) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.x + inner.w <= outer.x + outer.w &&
           inner.y + inner.h <= outer.y + outer.h;
}

bool hasCentreIn(const OvRect& inner, const OvRect& outer) {
    return liesInside({inner.x + inner.w / 2, inner.y + inner.h / 2, 0, 0}, outer);
}

void cover(OvPageObject& object, const OvRect& rect) {
    if (auto* picture = dynamic_cast<OvPicture*>(&object)) {
        picture->fillRectTrimmed(rect, picture->isRightAngleRotation());
    } else {
        object.fillRect(rect);
    }
}

/// A damaged format may leave no margins; then nothing is scaled.
double ratio(double now, double before) {
    return now > 0 && before > 0 ? now / before : 1;
}

/// Throws before anything changes when there is no such product.
std::unique_ptr<Ov::DocType::Base> inFormat(const Ov::DocType::Base& docType, const PageFormat& format) {
    auto changed = docType.clone();
    changed->setPageFormat(format);
    changed->getProductRecord();
    return changed;
}

}  // namespace

void OvDoc::trimObjectToRect(OvPageObject& object, const OvRect& rect) const {
    if (!object.isRightAngleRotation()) return;
    const int quarterTurns = static_cast<int>(object.getRotation()) / 90 % 4;
    const bool across = quarterTurns % 2 != 0;
    OvRect shown = object.getRect();
    if (across) shown = shown.swapSizeAboutCentre();
    if (!Ov::overlaps(shown, rect) || liesInside(shown, rect)) return;

    const double left = std::max(0.0, rect.x - shown.x);
    const double right = std::max(0.0, shown.x + shown.w - (rect.x + rect.w));
    if (left == 0 && right == 0) return;
    // The side of the unturned object that lies at its top or left loses its part there.
    const double atStart = quarterTurns == 0 || quarterTurns == 3 ? left : right;
    OvRect local = object.getLocalRect();
    (across ? local.y : local.x) += atStart;
    (across ? local.h : local.w) -= left + right;
    object.setSize(local);

    const double middleX = shown.x + left + (shown.w - left - right) / 2;
    const double middleY = shown.y + shown.h / 2;
    object.setRect({middleX - local.w / 2, middleY - local.h / 2, local.w, local.h});
}

void OvDoc::trimCoverObjects(int half) {
    if (half > 0 || !m_docType->isCoverWrapAround()) return;
    const OvRect rect = getPageRectRelative(half, true);
    for (OvPageObject& object : getPage(0).objects()) {
        if (!object.isProductStamp() && !object.isBackground()) trimObjectToRect(object, rect);
    }
}

void OvDoc::checkSpineAndMargins() {
    if (m_pages.empty()) return;
    const double width = getSpineWidth(0);
    const OvRect rect(-getMarginOrigin(0).x - width, 0, width, getMarginRect(0, 0).h);
    for (OvPageObject& object : getPage(0).objects()) {
        if (Ov::isExactly<Ov::PageObjects::SpineText>(object) && object.getRect() != rect) {
            object.setRect(rect);
        }
    }
}

void OvDoc::relayoutPage(int half, OvPage& page) const {
    const OvRect rect = getPageRectRelative(half, true);
    const Ov::Point origin = getMarginOrigin(half);
    OvRect flap = m_docType->getFlapRect(half);
    const bool hasFlap = m_docType->hasCoverFlaps() && flap.w > 0;
    flap.x -= origin.x;
    flap.y -= origin.y;
    for (OvPageObject& object : page.objects()) {
        const OvRect bounds = object.getBoundsAt({});
        if (object.isBackground() && hasCentreIn(bounds, rect)) {
            cover(object, rect);
        } else if (hasFlap && !object.isProductStamp() && liesInside(flap, bounds)) {
            cover(object, getCoverSpreadRect(half));
        }
    }
}

void OvDoc::shiftObjectsHorizontally(double dx) {
    for (int page = 1; page <= getNrPages(); ++page) {
        for (OvPageObject& object : getPage(page).objects()) {
            if (!object.isProductStamp()) object.moveHorizontally(dx / 2);
            if (object.getSpan().direction == SpanRecord::left) object.moveHorizontally(dx);
        }
    }
}

void OvDoc::changeOrientation(int orientation) {
    PageFormat format = m_docType->getPageFormat();
    if (format.orientation == orientation) return;
    format.orientation = orientation;
    inFormat(*m_docType, format);

    // The halves of a cover are one page, and each has its own background.
    std::vector<OvPageObject*> onBack;
    if (m_docType->isCoverWrapAround()) {
        for (OvPageObject& object : getPage(0).objects()) {
            if (object.isBackground() && hasCentreIn(object.getBoundsAt({}), getPageRectRelative(-1, true)))
                onBack.push_back(&object);
        }
    }

    std::vector<OvRect> before;
    for (int page = 0; page <= getNrPages(); ++page) before.push_back(getMarginRect(page, 0));
    m_docType->setPageFormat(format);
    for (int page = 0; page <= getNrPages(); ++page) {
        const OvRect now = getMarginRect(page, 0);
        getPage(page).rescalePictures(ratio(now.w, before[page].w), ratio(now.h, before[page].h),
                                      getPageRectRelative(page, true));
    }
    for (OvPageObject* background : onBack) background->fitToRect(getPageRectRelative(-1, true));
    checkSpineAndMargins();
    realignSpanPartners();
}

bool OvDoc::resize(Ov::ExportSize size) {
    if (size == m_exportSize) return false;
    PageFormat format = m_docType->getPageFormat();
    const bool isA5 = size == Ov::ExportSize::a5 && m_docType->hasA5Format();
    format.size = size == Ov::ExportSize::a3 ? 1 : isA5 ? 3 : 2;
    const auto resized = inFormat(*m_docType, format);

    int page = std::max(0, m_docType->getFirstPageNumber());
    if (m_docType->isCoverWrapAround()) {
        const double scale = ratio(resized->getCoverRect().h, m_docType->getCoverRect().h);
        const Ov::Point before = getMarginOrigin(0);
        const Ov::Point now = resized->getMarginOrigin(0);
        getPage(0).removeLogos();
        getPage(0).scaleThenOffsetAll(scale, before.x * scale - now.x, before.y * scale - now.y);
        page = 1;
    }
    for (; page <= getNrPages(); ++page) {
        const OvRect before = getMarginRect(page, 0);
        const OvRect now = resized->getMarginRect(page, 0);
        if (before.w <= 0 || before.h <= 0) continue;
        const OvRect::Fit fit = OvRect::fitScale(before, now);
        const OvPage pageBefore = getPage(page);
        getPage(page).scaleThenOffsetAll(fit.scale, fit.offsetX, fit.offsetY);
        Ov::PageObjects::layOutDaysAgain(pageBefore, getPage(page), m_styleSheet);
    }

    m_docType->setPageFormat(format);
    setExportSize(size);
    refitPagesFrom(0);
    checkSpineAndMargins();
    resetCoverLogos();
    realignSpanPartners();
    return true;
}
