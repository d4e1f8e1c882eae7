// Photos over two pages: two pictures, one on each page of a spread, that name each other by their place in
// the page's order. Whoever changes an order has relinkSpans point the other halves back.
#include <wx/log.h>

#include "engine/model/doctypes/base.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/mainwindowview.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/photoorder.h"
#include "engine/model/page/photoplace.h"
#include "engine/values/point.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"

using Ov::bleed;
using Ov::facingPage;
using Ov::isSpanned;
using Ov::shiftAcrossGutter;

namespace {

constexpr double alignedWithin = 0.01;  // mm; the same place reckoned in two ways differs in the last digits
constexpr double fullSpreadWithin = 0.1;

bool near(double a, double b, double tolerance) {
    return std::abs(a - b) <= tolerance;
}

bool near(const OvRect& a, const OvRect& b) {
    return near(a.x, b.x, alignedWithin) && near(a.y, b.y, alignedWithin) && near(a.w, b.w, alignedWithin) &&
           near(a.h, b.h, alignedWithin);
}

/// Sizes were once cut to whole millimetres.
bool nearWhole(double value, double size) {
    // For a size of 396.6 both 396.6 and 396 pass, but 397 does not.
    return near(value, size, fullSpreadWithin) || near(value, std::trunc(size), fullSpreadWithin);
}

int firstLeftPage(const OvDoc& document) {
    return document.isLeftPage(1) ? 1 : 2;
}

/// The object that a record on this page names, if it is half of a photo that comes from there.
OvPageObject* findNamed(OvDoc& document, int page, const SpanRecord& span) {
    const int partnerPage = span.getNeighbourPage(page);
    // A record may name a page or place that does not exist, so both are checked before use. A
    // neighbour below page 1 is refused, so the cover is nobody's partner.
    if (span.direction == SpanRecord::none || partnerPage < 1 || partnerPage > document.getNrPages()) {
        return nullptr;
    }
    OvPage& facing = document.getPage(partnerPage);
    if (span.pointsToIndex < 0 || span.pointsToIndex >= facing.getObjectCount()) return nullptr;
    OvPageObject* partner = facing.getObject(span.pointsToIndex);
    // The partner must look the other way, but the place it names is not compared here:
    // relinkSpans relies on that to find halves whose record is out of date.
    return isSpanned(*partner) && partner->getSpan().direction != span.direction ? partner : nullptr;
}

/// Only such a partner may be deleted or changed along with the object.
OvPageObject* findPointingBack(OvDoc& document, int page, int index) {
    OvPageObject* partner = findNamed(document, page, document.getPage(page).getObject(index)->getSpan());
    // If two objects name the same partner, only the one whose place the partner names gets it.
    return partner && partner->getSpan().pointsToIndex == index ? partner : nullptr;
}

bool canBeLinked(const OvPageObject& object) {
    return object.canSpan() && !isSpanned(object);
}

}  // namespace

OvPageObject* OvDoc::getSpanPartnerObject(int page, int index) {
    return getSpanPartnerOf(page, *getPage(page).getObject(index));
}

OvPageObject* OvDoc::getSpanPartnerOf(int page, const OvPageObject& object) {
    return findNamed(*this, std::max(0, page), object.getSpan());
}

const OvPageObject* OvDoc::getSpanPartnerOf(int page, const OvPageObject& object) const {
    return const_cast<OvDoc*>(this)->getSpanPartnerOf(page, object);
}

// Walks the halves on one page and writes their current places into their partners' records. The
// argument removed is a place on the partners' page from which an object has just been deleted, or
// -1 if the records on this page still hold. Those records have to be right first, as the partners
// are found through them.
int OvDoc::relinkSpans(int page, int removed) {
    OvPage& changed = getPage(page);
    for (int i = 0; i < changed.getObjectCount(); ++i) {
        OvPageObject& object = *changed.getObject(i);
        if (!isSpanned(object)) continue;
        SpanRecord span = object.getSpan();
        // With place 2 deleted over there, a record that names 4 has to name 3.
        if (removed >= 0 && span.pointsToIndex >= removed) {
            --span.pointsToIndex;
            object.setSpan(span);
        }
        if (OvPageObject* partner = findNamed(*this, page, span)) {
            partner->setSpan({partner->getSpan().direction, i});
        }
    }
    return changed.getObjectCount();
}

int OvDoc::deleteObjectWithPartner(int page, int index) {
    const SpanRecord span = getPage(page).getObject(index)->getSpan();
    const bool withPartner = findPointingBack(*this, page, index) != nullptr;
    Ov::MainWindowView& view = Ov::MainWindowView::of(*this);
    if (withPartner) {
        getPage(span.getNeighbourPage(page)).deleteObject(span.pointsToIndex);
        view.objectRemoved(span.getNeighbourPage(page), span.pointsToIndex);
    }
    getPage(page).deleteObject(index);
    view.objectRemoved(page, index);
    // Both pages may have closed a gap. With halves 0, 1 and 2 naming 0, 1 and 2, deleting the
    // middle pair moves the last one to 1: its record drops from 2 to 1, and its partner is then
    // told 1.
    return relinkSpans(page, withPartner ? span.pointsToIndex : -1);
}

void OvDoc::unSpanPicture(int page, int index, bool keepPosition) {
    OvPageObject& object = *getPage(page).getObject(index);
    const SpanRecord span = object.getSpan();
    const int partnerPage = span.getNeighbourPage(page);

    // Without a partner that points back only this object's record is cleared; what it names may
    // belong to another photo and is left alone.
    if (!findPointingBack(*this, page, index)) {
        const int objects = partnerPage <= getNrPages() ? getPage(partnerPage).getObjectCount() : 0;
        wxLogMessage(
            "Error in unSpanPicture: PageNr = %d, TotalNrPages = %d, Index = %d, NumObjectsOnPage = %d",
            partnerPage, getNrPages(), span.pointsToIndex, objects);
        object.setSpan({});
        return;
    }

    const bool staysInPlace = keepPosition || fillsItsSpread(object, page);
    getPage(partnerPage).deleteObject(span.pointsToIndex);
    // Only the partner's page has closed a gap, so the records there still name the right places,
    // and the halves on this page learn the new ones.
    relinkSpans(partnerPage, -1);
    Ov::MainWindowView::of(*this).objectRemoved(partnerPage, span.pointsToIndex);
    if (!staysInPlace) moveToFold(object, page);
    object.setSpan({});
}

bool OvDoc::fillsItsSpread(const OvPageObject& half, int page) const {
    return m_docType->checksFullSpreadOnUnspan() && isFullSpreadPicture(half, page);
}

void OvDoc::moveToFold(OvPageObject& object, int page) const {
    const OvRect seen = object.getRotatedBounds();
    const OvRect area = getPageRectRelative(page);
    // The rotated bounds, not the rect, are brought to the fold. On a left page 200 wide from x =
    // 0, bounds 160 wide at 120 go to 40, so the rect moves by -80.
    const double x = isLeftPage(page) ? area.x + area.w - seen.w : area.x;
    object.setRect(Ov::movedBy(object.getRect(), x - seen.x, 0));
}

// Clones the object, shifts the copy across the gutter to the facing page and links both. Without
// a facing page nothing changes and this page's object count is returned, otherwise that of the
// partner's page.
int OvDoc::spanObject(int page, int index, bool centred, bool atSpanIndex) {
    const int partnerPage = facingPage(*this, page);
    if (partnerPage == 0) return getPage(page).getObjectCount();

    OvPageObject& object = *getPage(page).getObject(index);
    OvRect rect = object.getRect();
    if (centred) {
        rect.x = Ov::gutterOn(*this, page) - rect.w / 2;
        object.setRect(rect);
    }
    const std::unique_ptr<OvPageObject> partner = object.clone();
    partner->setRect(Ov::movedBy(rect, shiftAcrossGutter(*this, page, partnerPage), 0));
    Ov::setPhotoNumber(*partner, Ov::getNextPhotoNumber(getPage(partnerPage)));

    // The halves lie in the same order on both pages.
    int position = getPage(partnerPage).getObjectCount();
    if (atSpanIndex) {
        // The object's record must still hold the wanted place, although no partner is there yet.
        position = object.getSpan().pointsToIndex;
    } else {
        // The next half further up on this page decides: the new partner goes in at the place of
        // that one's partner, or at the end if there is none.
        for (int i = index + 1; i < getPage(page).getObjectCount(); ++i) {
            if (!findPointingBack(*this, page, i)) continue;
            position = getPage(page).getObject(i)->getSpan().pointsToIndex;
            break;
        }
    }
    const bool goesOn = partnerPage > page;
    partner->setSpan({goesOn ? SpanRecord::left : SpanRecord::right, index});
    position = getPage(partnerPage).insertObject(position, *partner);
    object.setSpan({goesOn ? SpanRecord::right : SpanRecord::left, position});
    Ov::MainWindowView::of(*this).objectInserted(partnerPage, position);
    // If a half at 1 named 3 and the new partner went in at 3, the older partner is now at 4, and
    // the record at 1 is told so.
    return relinkSpans(partnerPage, -1);
}

void OvDoc::moveSpanPartnerWith(int page, int index, const OvRect& rect) {
    OvPageObject* partner = getSpanPartnerObject(page, index);
    if (!partner) return;
    const int partnerPage = getPage(page).getObject(index)->getSpan().getNeighbourPage(page);
    // The partner keeps its own width and height; only its corner follows rect.
    OvRect moved = partner->getFramedRect();
    moved.x = rect.x + shiftAcrossGutter(*this, page, partnerPage);
    moved.y = rect.y;
    partner->resizeTo(moved);
}

bool OvDoc::repairSpans() {
    bool changed = false;
    for (int page = 1; page <= getNrPages(); ++page) {
        for (int i = 0; i < getPage(page).getObjectCount(); ++i) {
            OvPageObject& object = *getPage(page).getObject(i);
            if (!isSpanned(object)) continue;
            OvPageObject* partner = findPointingBack(*this, page, i);
            if (partner && Ov::showSamePhoto(object, *partner)) continue;
            // A pair that agrees on its places but shows different photos is parted on both sides.
            // Where no partner points back, only this object's record goes.
            if (partner) partner->setSpan({});
            object.setSpan({});
            changed = true;
        }
    }

    // This has to follow the unlinking, as halves freed above can be linked anew if photo and
    // place fit. A last left page without a facing one is passed over.
    for (int page = firstLeftPage(*this); page < getNrPages(); page += 2) {
        const double shift = shiftAcrossGutter(*this, page, page + 1);
        for (int i = 0; i < getPage(page).getObjectCount(); ++i) {
            OvPageObject& left = *getPage(page).getObject(i);
            const OvRect expected = Ov::movedBy(left.getRect(), shift, 0);
            // Once left is linked, canBeLinked turns false and ends the search. Of two equal
            // copies on each page the first ones thus pair up, then the second ones.
            for (int j = 0; j < getPage(page + 1).getObjectCount() && canBeLinked(left); ++j) {
                OvPageObject& right = *getPage(page + 1).getObject(j);
                if (!canBeLinked(right) || !Ov::showSamePhoto(left, right) ||
                    !near(right.getRect(), expected)) {
                    continue;
                }
                left.setSpan({SpanRecord::right, j});
                right.setSpan({SpanRecord::left, i});
                changed = true;
            }
        }
    }
    return changed;
}

bool OvDoc::realignSpanPartners() {
    bool moved = false;
    for (int page = firstLeftPage(*this); page < getNrPages(); page += 2) {
        const double shift = shiftAcrossGutter(*this, page, page + 1);
        for (int i = 0; i < getPage(page).getObjectCount(); ++i) {
            const OvPageObject& object = *getPage(page).getObject(i);
            OvPageObject* partner = getSpanPartnerOf(page, object);
            // The left half leads, so a pair is handled once, and the other half takes over its
            // size as well as its place.
            if (!partner || object.getSpan().direction != SpanRecord::right) continue;
            const OvRect rect = Ov::movedBy(object.getRect(), shift, 0);
            if (near(partner->getRect(), rect)) continue;
            partner->setRect(rect);
            moved = true;
        }
    }
    return moved;
}

bool OvDoc::isFullSpreadPicture(const OvPageObject& object, int page) const {
    const OvRect rect = object.getRect();
    const OvRect pageSize = getPageSizeRect(page);
    const OvRect margin = getMarginRect(page, 0);
    const Ov::Point origin = getMarginOrigin(page);
    const double overlap = m_docType->getSpanPagesOverlap();
    const bool left = isLeftPage(page);

    // The fold, counted from the margin's corner: with a page 200 wide, an overlap of 5 and an
    // origin at 10 it is 185 on a left page and -5 on a right one.
    const double gutter = (left ? pageSize.w - overlap : overlap) - origin.x;
    if (!near(rect.x + rect.w / 2, gutter, fullSpreadWithin)) return false;
    const double middle = rect.y + rect.h / 2;

    // With the bleed of the pages, or between their margins
    if (nearWhole(rect.w, 2 * pageSize.w - 2 * overlap + 2 * bleed) ||
        nearWhole(rect.h, pageSize.h + 2 * bleed)) {
        // Width or height alone is enough to get here. From then on only the vertical middle
        // decides, and the margins are not tried.
        return near(middle, pageSize.h / 2 - origin.y, fullSpreadWithin);
    }
    // On a right page the margin begins at the inner side, so origin.x is the inner margin; a left
    // page has to ask for it.
    const double innerMargins = 2 * (left ? getGutterMargin(page) : origin.x);
    return (nearWhole(rect.w, innerMargins + 2 * margin.w - 2 * overlap) ||
            near(rect.h, margin.h, fullSpreadWithin)) &&
           near(middle, margin.h / 2, fullSpreadWithin);
}
