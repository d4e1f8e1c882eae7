// Moves, trims and scales objects when the book's measures change.
#include "engine/model/calendar/monthlayout.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/captionroom.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/document/pagewords.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spinetext.h"
#include "engine/values/point.h"
#include "engine/values/rects.h"

namespace {

// Shared edges count as inside. The outer one comes second, and relayoutPage swaps the usual roles
// to ask whether an object covers the flap.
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

/// Throws when there is no such product.
void checkFormat(const Ov::DocType::Base& docType, const PageFormat& format) {
    // The format is tried on a clone, so the document's own type is unchanged when
    // getProductRecord throws.
    const auto changed = docType.clone();
    changed->setPageFormat(format);
    changed->getProductRecord();
}

}  // namespace

// Cuts off only what sticks out at the left and right; what reaches over the top or bottom stays.
// Objects at odd angles, or wholly beside the rectangle, are left as they are. Unturned, from x
// -10 and 100 wide, against a rectangle from 0 to 200: left is 10 and right 0, so the local
// rectangle starts 10 later and is 90 wide, and the object ends up from 0 to 90.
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
    // When the object lies across, its own height runs along the page's width, so the cut goes
    // into y and h.
    OvRect local = object.getLocalRect();
    (across ? local.y : local.x) += atStart;
    (across ? local.h : local.w) -= left + right;
    object.setSize(local);

    // The middle of what remains on the page, in page terms. The unturned rectangle is laid around
    // it: a 60 by 90 one that lies across, with its middle at 45, starts at x 15 and still shows
    // from 0 to 90.
    const double middleX = shown.x + left + (shown.w - left - right) / 2;
    const double middleY = shown.y + shown.h / 2;
    object.setRect({middleX - local.w / 2, middleY - local.h / 2, local.w, local.h});
}

void OvDoc::trimCoverObjects(int half) {
    if (half > 0 || !m_docType->isCoverWrapAround()) return;
    const OvRect rect = getPageRectRelative(half, true);
    // Page 0 holds the objects of both halves. Those wholly on the other half don't overlap the
    // rectangle, so trimming passes them by.
    for (OvPageObject& object : getPage(0).objects()) {
        if (!object.isProductStamp() && !object.isBackground()) trimObjectToRect(object, rect);
    }
}

void OvDoc::checkSpineAndMargins() {
    if (m_pages.empty()) return;
    const double width = getSpineWidth(0);
    // The spine lies directly left of the front cover. With the margin origin at 10 and a width of
    // 8 it goes from -18 to -10.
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
    // The flap is counted from the page, the objects from the margin origin, so they can be
    // compared only after this.
    flap.x -= origin.x;
    flap.y -= origin.y;
    for (OvPageObject& object : page.objects()) {
        const OvRect bounds = object.getBoundsAt({});
        // The middle decides to which half a background belongs, since it may reach over the edge
        // of its own.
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

// The document has its new measures already, and `before` must be a copy with the old ones. The
// pages are moved one by one first, so the halves of a spanned object may no longer meet until
// realignSpanPartners has run.
void OvDoc::followMeasures(const OvDoc& before, const MakeRoom& makeRoom) {
    for (int page = 0; page <= std::min(getNrPages(), before.getNrPages()); ++page)
        Ov::moveToPage(getPage(page), {before, page}, {*this, page});
    refitPage(0);
    checkSpineAndMargins();
    resetCoverLogos();
    if (constexpr int backPage = 4; m_docType->hasBackPage() && getNrPages() >= backPage)
        m_docType->redecorateBackPage(getPage(backPage));
    realignSpanPartners();
    Ov::layOutMonthsAgain(before, *this);
    Ov::measureWords(*this);
    if (makeRoom) makeRoom(before, *this);
    Ov::keepRoomForCaptions(before, *this);
    m_formerPages.follow(before, *this);
}

void OvDoc::changeOrientation(int orientation) {
    PageFormat format = m_docType->getPageFormat();
    if (format.orientation == orientation) return;
    format.orientation = orientation;
    checkFormat(*m_docType, format);
    // Copied after the check, which may throw, and before the format changes, since followMeasures
    // needs the old measures.
    const OvDoc before(*this);
    m_docType->setPageFormat(format);
    followMeasures(before);
}

bool OvDoc::resize(Ov::ExportSize size, const MakeRoom& makeRoom) {
    if (size == m_exportSize) return false;
    PageFormat format = m_docType->getPageFormat();
    const bool isA5 = size == Ov::ExportSize::a5 && m_docType->hasA5Format();
    // A5 is used only where the product has it; otherwise it falls back to 2, the value for all
    // sizes but A3.
    format.size = size == Ov::ExportSize::a3 ? 1 : isA5 ? 3 : 2;
    checkFormat(*m_docType, format);
    const OvDoc before(*this);
    m_docType->setPageFormat(format);
    setExportSize(size);
    followMeasures(before, makeRoom);
    return true;
}
