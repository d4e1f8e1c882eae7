// Warnings about objects that cutting the page may spoil.

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textink.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"

namespace {

// Tells whether cutting may spoil an object: whether one of its edges falls into the strip between
// the page's edge and the margin, or, for a picture, whether its caption is cut short, leaves the
// margins or runs onto another photo. Rectangles are split into stretches along each axis, so that
// one band test serves both directions. OvPicture asks the general test first and looks at its
// caption only when that finds nothing.
constexpr double tolerance = 0.5;  // millimetres

/// The stretch that a rectangle takes along one axis.
struct Stretch {
    double from;
    double to;
};

Stretch across(const OvRect& rect) {
    return {rect.x, rect.x + rect.w};
}

Stretch down(const OvRect& rect) {
    return {rect.y, rect.y + rect.h};
}

// Both ends are drawn in by the tolerance, so a place on either end doesn't count and a band of 1
// mm or less holds nothing. Between 0 and 10, 0.5 is outside and 0.6 is inside.
bool liesBetween(double place, double from, double to) {
    return from + tolerance < place && place < to - tolerance;
}

/// An edge of the object in the band between the page's edge and its margin.
bool endsInBand(const Stretch& object, const Stretch& page, const Stretch& margin) {
    const auto inBand = [&](double place) {
        return liesBetween(place, page.from, margin.from) || liesBetween(place, margin.to, page.to);
    };
    return inBand(object.from) || inBand(object.to);
}

// Here the tolerance widens the stretch, the other way round than in liesBetween: an edge that
// just misses a margin still lies on it.
bool liesOn(double place, const Stretch& margin) {
    return margin.from - tolerance <= place && place <= margin.to + tolerance;
}

/// Another photo is under the words. One that lies behind the whole picture is meant to be.
bool liesOnAnotherPhoto(const OvPage& page, const OvRect& caption, const OvRect& photo) {
    return std::ranges::any_of(page.objects(), [&](const OvPageObject& other) {
        if (!other.isPicture() || !other.isUserPhoto()) return false;
        const OvRect bounds = other.getQuarterTurnBounds(true);
        // The caption is shrunk so that an overlap within the tolerance doesn't count. The
        // picture's own bounds contain its own centre, so it is never taken for another photo.
        return Ov::overlaps(bounds, Ov::grown(caption, -tolerance)) &&
               !Ov::isInside(bounds, Ov::centreOf(photo));
    });
}

}  // namespace

bool OvPageObject::isInsideMargins(const OvDoc& document, const OvRect& rect, int page) const {
    // A single margin rectangle has to hold all of it: what reaches across two parts of a cover is
    // inside neither. Without margins the answer is no.
    return std::ranges::any_of(document.getMarginRects(page), [&](const OvRect& margin) {
        return Ov::encloses(Ov::grown(margin, tolerance), rect);
    });
}

bool OvPageObject::isOffPage(const OvDoc& document, const OvRect& rect, int page) const {
    const OvRect whole = document.getCoverCentredRect(page);
    // An object that only touches the page's edge from outside is already off the page.
    return rect.x >= whole.x + whole.w || whole.x >= rect.x + rect.w || rect.y >= whole.y + whole.h ||
           whole.y >= rect.y + rect.h;
}

bool OvPageObject::isCloseToPageEdge(const OvDoc& document, const Ov::Point& offset, int page,
                                     double zoom) const {
    const std::vector<OvRect> margins = document.getMarginRects(page);
    if (margins.empty()) return false;
    const OvRect bounds = getBoundsAt(offset);

    // The band begins at the outer edge of the bleed, so an object drawn out to there ends outside
    // the band and isn't reported.
    OvRect zone = Ov::grown(document.getCoverCentredRect(page), Ov::bleed);
    // What a photo over two pages shows twice lies at the gutter.
    if (page > 0) zone = Ov::withoutOverlap(document, page, zone);

    if (endsInBand(down(bounds), down(zone), down(margins.front()))) return true;
    if (margins.size() == 1) return endsInBand(across(bounds), across(zone), across(margins.front()));

    // A cover: its parts have margins of their own, and at the folds between them nothing is cut.
    const auto [left, right] = across(bounds);
    // An edge is open when it is within the zone but on none of the margins, that is, in the outer
    // strip or in a gap between two parts.
    const auto isOpen = [&](double edge) {
        return liesBetween(edge, zone.x, zone.x + zone.w) &&
               std::ranges::none_of(margins, [edge](const OvRect& m) { return liesOn(edge, across(m)); });
    };
    bool checkLeft = isOpen(left);
    const bool checkRight = isOpen(right);
    const double leftPx = left * zoom;
    const double rightPx = right * zoom;
    const double spine = document.getDocType().getAutoCropNearSpine() * zoom;
    bool rightIsAtFold = false;
    if (margins.size() == 4) {
        const double back = (document.getPageRectNoFlap(-1).w + Ov::bleed) * zoom;
        const double front = (document.getPageRectNoFlap(0).w + Ov::bleed) * zoom;
        const double firstMargin = (margins[0].x + margins[0].w) * zoom;
        const auto within = [](double place, double from, double to) {
            return from - tolerance <= place && place <= to + tolerance;
        };
        // Left edges pass from the end of the first margin up to the back fold, and right at the
        // front fold.
        if (within(leftPx, firstMargin, -back) || within(leftPx, front, front)) checkLeft = false;
        // Mirrored for right edges: they pass at the back fold, and from the front fold to where
        // the last margin begins.
        rightIsAtFold = within(rightPx, -back, -back) || within(rightPx, front, margins[3].x * zoom);
    }
    // Near x = 0 an object may reach a little across the middle. If spine is 3, an open left edge
    // at -2 passes and one at -4 is reported; for right edges these are 2 and 4.
    if (checkLeft && (leftPx < -spine - tolerance || leftPx > tolerance)) return true;
    if (!checkRight || rightIsAtFold) return false;
    return rightPx < -tolerance || rightPx > spine;
}

bool OvPicture::isCloseToPageEdge(const OvDoc& document, const Ov::Point& offset, int page,
                                  double zoom) const {
    if (OvPageObject::isCloseToPageEdge(document, offset, page, zoom)) return true;
    if (getText().empty() || !canHaveText() || isBackgroundFromPackage()) return false;
    // When the words drawn aren't the whole text, it no longer matters where the caption lies.
    if (Ov::getDrawnText(*this).words != getText()) return true;
    const OvRect caption = Ov::findDrawnWords(*this);
    const OvRect onPaper = Ov::movedBy(caption, offset);
    // The margins are compared with the moved caption, but other photos with the unmoved one,
    // because their bounds are taken without the offset too.
    if (isInsideMargins(document, onPaper, page))
        return liesOnAnotherPhoto(document.getPage(page), caption, getQuarterTurnBounds(true));
    // Of a photo over two pages it may lie on the other one.
    const OvRect whole = document.getCoverCentredRect(page);
    const bool isBeside = onPaper.x >= whole.x + whole.w || onPaper.x + onPaper.w <= whole.x;
    return !(isSpanned() && isBeside);
}
