// Carrying a layout from one page to another of other measures.
#include "engine/model/document/pagearea.h"

#include <algorithm>
#include <cmath>

#include "engine/model/doctypes/base.h"
#include "engine/model/document/captionalignment.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/ownphoto.h"
#include "engine/model/document/photocut.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/objects/textroom.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/photoplace.h"
#include "engine/text/textstylecustom.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double marginInWindow = 6;  // millimetres: no machine hits its edges exactly
constexpr double atEdge = 0.5;        // millimetres: who comes closer to the page's edge means to reach it

/// One direction of a page.
struct Axis {
    double bleedStart, pageStart, safeStart, safeEnd, pageEnd, bleedEnd;

    bool reachesStart(double place) const { return place <= pageStart + atEdge; }
    bool reachesEnd(double place) const { return place >= pageEnd - atEdge; }
};

Axis across(const PageArea& a) {
    return {a.bleed.x, a.page.x, a.safe.x, a.safe.x + a.safe.w, a.page.x + a.page.w, a.bleed.x + a.bleed.w};
}

Axis down(const PageArea& a) {
    return {a.bleed.y, a.page.y, a.safe.y, a.safe.y + a.safe.h, a.page.y + a.page.h, a.bleed.y + a.bleed.h};
}

double scaleOf(const Axis& from, const Axis& to) {
    return (to.safeEnd - to.safeStart) / (from.safeEnd - from.safeStart);
}

/// How much wider a margin is on the other page.
double marginScale(double from, double to, double otherwise) {
    return from > 0 && to > 0 ? to / from : otherwise;
}

double moved(double place, const Axis& from, const Axis& to) {
    const double scale = scaleOf(from, to);
    if (place < from.safeStart) {
        return to.safeStart + (place - from.safeStart) * marginScale(from.safeStart - from.pageStart,
                                                                     to.safeStart - to.pageStart, scale);
    }
    if (place > from.safeEnd) {
        return to.safeEnd + (place - from.safeEnd) *
                                marginScale(from.pageEnd - from.safeEnd, to.pageEnd - to.safeEnd, scale);
    }
    return to.safeStart + (place - from.safeStart) * scale;
}

/// Merely moved, an edge in the bleed would leave a white strip. What hangs over further goes on doing so.
double movedEdge(double place, const Axis& from, const Axis& to) {
    const double scale = scaleOf(from, to);
    if (from.reachesStart(place)) return to.bleedStart - std::max(0.0, from.bleedStart - place) * scale;
    if (from.reachesEnd(place)) return to.bleedEnd + std::max(0.0, place - from.bleedEnd) * scale;
    return moved(place, from, to);
}

OvRect stretched(const OvRect& rect, const PageArea& from, const PageArea& to, bool intoBleed = true) {
    const auto move = intoBleed ? movedEdge : moved;
    const double left = move(rect.x, across(from), across(to));
    const double top = move(rect.y, down(from), down(to));
    return {left, top, move(rect.x + rect.w, across(from), across(to)) - left,
            move(rect.y + rect.h, down(from), down(to)) - top};
}

bool haveSameShape(const PageArea& a, const PageArea& b) {
    constexpr double alike = 1.1;  // a square beside a page of any paper size is no more so
    const double ratio = a.page.w * b.page.h / (a.page.h * b.page.w);
    return ratio < alike && ratio > 1 / alike;
}

/// Where something of this length goes that reached from the start to the end.
double placeInProportion(double start, double end, double length, const Axis& from, const Axis& to) {
    constexpr double inMargin = 2;  // less comes of proportions that differ a little
    if (start > from.safeStart - inMargin && end < from.safeEnd + inMargin)
        return moved((start + end) / 2, from, to) - length / 2;
    const bool isNearerToStart = start - from.pageStart < from.pageEnd - end;
    return isNearerToStart ? movedEdge(start, from, to) : movedEdge(end, from, to) - length;
}

/// For what must be neither cut nor stretched: its middle follows the page, or in the margin its distance
/// from the edge stays. Only what covers the page takes the other one's proportions.
OvRect inProportion(const OvRect& rect, const PageArea& from, const PageArea& to) {
    const Axis fromX = across(from), toX = across(to), fromY = down(from), toY = down(to);
    const double right = rect.x + rect.w, bottom = rect.y + rect.h;
    const bool isAsWide = fromX.reachesStart(rect.x) && fromX.reachesEnd(right);
    const bool isAsHigh = fromY.reachesStart(rect.y) && fromY.reachesEnd(bottom);
    const OvRect whole = stretched(rect, from, to);
    if (isAsWide && isAsHigh) return whole;

    const double scaleX = scaleOf(fromX, toX), scaleY = scaleOf(fromY, toY);
    // The mean gives the same size again on the way back.
    const double factor = isAsWide                  ? whole.w / rect.w
                          : isAsHigh                ? whole.h / rect.h
                          : haveSameShape(from, to) ? std::sqrt(scaleX * scaleY)
                                                    : std::min(scaleX, scaleY);
    const double width = rect.w * factor, height = rect.h * factor;
    return {placeInProportion(rect.x, right, width, fromX, toX),
            placeInProportion(rect.y, bottom, height, fromY, toY), width, height};
}

PageArea united(const PageArea& a, const PageArea& b) {
    return {unite(a.safe, b.safe), unite(a.page, b.page), unite(a.bleed, b.bleed)};
}

PageArea shifted(PageArea area, double dx) {
    for (OvRect* rect : {&area.safe, &area.page, &area.bleed}) rect->x += dx;
    return area;
}

/// What an object keeps to.
enum class Part { page, back, both };

Part findPart(const OvPageObject& object, const PageOfBook& page) {
    if (isSpanned(object)) return Part::both;
    if (page.index > 0 || !page.document.getDocType().isCoverWrapAround()) return Part::page;
    const double fold = page.document.getPageRectRelative(0).x;
    const OvRect room = roomOf(object);
    if (object.isBackground()) return centreOf(room).x < fold ? Part::back : Part::page;
    if (room.x + room.w <= fold + atEdge) return Part::back;
    return room.x < fold - atEdge ? Part::both : Part::page;
}

bool isSameSide(const PageOfBook& from, const PageOfBook& to) {
    return &from.document == &to.document &&
           from.document.isLeftPage(from.index) == to.document.isLeftPage(to.index);
}

/// Also what the board around a window hides.
PageArea wholeArea(const OvDoc& document, int index) {
    return {document.getSafeRect(index), document.getPageRectRelative(index),
            document.getPageRectRelative(index, true)};
}

PageArea areaOf(Part part, const PageOfBook& page, bool isBackground) {
    const auto& [document, index] = page;
    const bool isCover = index < 1;
    if (part == Part::page || (isCover && !document.getDocType().isCoverWrapAround()))
        return isBackground ? wholeArea(document, index) : PageArea::of(document, index);
    if (part == Part::back) return PageArea::of(document, -1);
    // Also where the facing page is still to come
    const int facing = isCover ? -1 : document.isLeftPage(index) ? index + 1 : index - 1;
    const double shift = isCover ? 0 : shiftAcrossGutter(document, facing, index);
    return united(PageArea::of(document, index), shifted(PageArea::of(document, facing), shift));
}

void coverWithBackground(OvPageObject& background, const OvRect& bleed) {
    const auto cover = [&] {
        giveRoom(background, bleed);
        if (!background.isRightAngleRotation()) background.fillRect(bleed);
    };
    isCutByPage(background) ? coverPage(background, cover) : cover();
}

void carry(OvPageObject& object, const PageArea& from, const PageArea& to, bool keepsProportions) {
    if (object.isBackground()) return coverWithBackground(object, to.bleed);
    const OvRect room = roomOf(object);
    const OvRect goal =
        keepsProportions ? inProportion(room, from, to) : stretched(room, from, to, !object.isText());
    haveSameShape(from, to) ? reshape(object, goal) : giveRoom(object, goal);
    if (object.isText()) scaleRoom(object, goal.h / room.h);
}

bool reachesOppositeEdges(const OvRect& rect, const PageArea& area) {
    const Axis x = across(area), y = down(area);
    return (x.reachesStart(rect.x) && x.reachesEnd(rect.x + rect.w)) ||
           (y.reachesStart(rect.y) && y.reachesEnd(rect.y + rect.h));
}

/// Paper on which photos lie, or have a place, goes on framing them, and so does a panel with words.
bool framesOthers(const OvPage& page, int index, const PageArea& area) {
    constexpr double rounding = 0.5;
    const OvRect paper = grown(roomOf(*page.getObject(index)), rounding);
    const bool isPanel = reachesOppositeEdges(paper, area);
    for (int i = index + 1; i < page.getObjectCount(); ++i) {
        const OvPageObject& object = *page.getObject(i);
        const OvRect room = roomOf(object);
        if ((object.isText() ? isPanel : object.isUserPhoto() || object.isPlaceholder()) &&
            encloses(paper, room))
            return true;
    }
    return false;
}

/// Its edges keep their distances to those of what is seen of the page.
void coverAgain(OvPageObject& photo, const OvRect& room, const PageOfBook& from, const PageOfBook& to) {
    const OvRect before = findSeenPart(from.document, from.index), now = findSeenPart(to.document, to.index);
    const OvRect goal{room.x + now.x - before.x, room.y + now.y - before.y, room.w + now.w - before.w,
                      room.h + now.h - before.h};
    const auto cover = [&] { reshape(photo, goal); };
    photo.isRightAngleRotation() && isCutByPage(photo) ? coverPage(photo, cover) : cover();
}

/// Letters that the user has chosen follow the page, or a title would break. What is just large enough for a
/// story gets no smaller, and a design has the same letters in every size.
void scaleChosenLetters(OvPageObject& object, const OvDoc& document, double factor) {
    constexpr double smallest = 12;  // points
    constexpr double rounding = 1e-6;
    const bool isOfDesign = isKeptInRoom(object) || (hadTemplatesPlace(object) && !hasChosenSize(object));
    TextStyleDef style = object.getTextStyle().getStyle();
    if (isOfDesign || !object.getTextStyle().isCustom() || style.size <= smallest) return;
    const TextStyleDef* const usual = document.getStyleSheet().find(style.styleID);
    if (usual && usual->size == style.size) return;  // only something else about them was chosen
    style.size = std::max(smallest, style.size * factor);
    const double chosen = std::round(style.size);  // in whole points, which it has again in the former size
    if (std::abs(style.size - chosen) < rounding) style.size = chosen;
    object.setTextStyle(std::make_shared<TextStyleCustom>(style));
}

void carry(OvPageObject& object, const PageOfBook& from, const PageOfBook& to, bool keepsProportions) {
    if (isSameSide(from, to) || object.isProductStamp() || object.isCalendarObject()) return;
    const Part part = findPart(object, from);
    const PageArea before = areaOf(part, from, object.isBackground());
    const PageArea now = areaOf(part, to, object.isBackground());
    if (!before.hasSize() || !now.hasSize()) return;
    const bool filledPage = part == Part::page && fillsPage(object, from);
    const OvRect room = roomOf(object);
    if (before != now) carry(object, before, now, keepsProportions);
    const bool hasOtherSize =
        from.document.getDocType().getPageFormat() != to.document.getDocType().getPageFormat();
    if (hasOtherSize && haveSameShape(before, now)) {
        const auto alongLines = liesAcross(object.getSnappedRotation()) ? down : across;
        scaleChosenLetters(object, from.document, scaleOf(alongLines(before), alongLines(now)));
    }
    // The strip that the binding takes lies at the other edge now, or there is none in a lay-flat book.
    if (filledPage && !fillsPage(object, to)) coverAgain(object, room, from, to);
}

PageArea areaOf(const PageArea& area) {
    return area;
}

PageArea areaOf(const PageOfBook& page) {
    return PageArea::of(page.document, page.index);
}

/// How far photos go to the right so that the margins beside them change places. Nothing unless they reach
/// one side of the page, and at the other the safe area's edge.
std::optional<double> findWayToOtherSide(const OvPage& page, const PageOfBook& from, const PageOfBook& to) {
    std::optional<OvRect> photos;
    for (const OvPageObject& object : page.objects()) {
        if (object.isBackground()) continue;
        if (!isPhotoOrPlace(object)) return {};
        const OvRect seen = object.getRotatedBounds();
        photos = unite(photos.value_or(seen), seen);
    }
    if (!photos) return {};
    const Axis x = across(areaOf(from));
    const double left = photos->x, right = left + photos->w;
    if (x.reachesStart(left) == x.reachesEnd(right)) return {};
    if (left > x.safeStart + atEdge || right < x.safeEnd - atEdge) return {};
    if (left < x.bleedStart - atEdge || right > x.bleedEnd + atEdge) return {};  // others would be cut as far
    return across(areaOf(to)).pageStart + x.pageEnd - right - left;
}

/// From the bottom, so that what lies above is still in its old place.
template <class Place>
void carryAll(OvPage& page, const Place& from, const Place& to) {
    const PageArea area = areaOf(from);
    for (int i = 0; i < page.getObjectCount(); ++i) {
        OvPageObject& object = *page.getObject(i);
        const OvRect before = object.getRect();
        carry(object, from, to, object.isEmbellishment() && !framesOthers(page, i, area));
        keepOwnPhoto(object, before);
    }
}

}  // namespace

PageArea PageArea::of(const OvDoc& document, int index) {
    const std::optional<OvRect> window = findWindowRelative(document, index);
    return window ? PageArea{grown(*window, -marginInWindow), *window, grown(*window, Ov::bleed)}
                  : wholeArea(document, index);
}

bool PageArea::hasSize() const {
    return isFinite(safe) && isFinite(page) && isFinite(bleed) && safe.w > 0 && safe.h > 0;
}

bool fillsPage(const OvPageObject& photo, const PageOfBook& page) {
    return page.index > 0 && (photo.isBackground() || isPhotoOrPlace(photo)) &&
           covers(photo, findSeenPart(page.document, page.index));
}

void moveToArea(OvPageObject& object, const PageArea& from, const PageArea& to) {
    carry(object, from, to, object.isEmbellishment());
}

void moveToArea(OvPage& page, const PageArea& from, const PageArea& to) {
    carryAll(page, from, to);
}

void moveToPage(OvPageObject& object, const PageOfBook& from, const PageOfBook& to) {
    carry(object, from, to, object.isEmbellishment());
}

void moveToPage(OvPage& page, const PageOfBook& from, const PageOfBook& to) {
    carryAll(page, from, to);
}

bool swapMargins(OvPage& page, const PageOfBook& from, const PageOfBook& to) {
    const auto way = isSameSide(from, to) ? std::nullopt : findWayToOtherSide(page, from, to);
    if (!way) return false;
    for (OvPageObject& object : page.objects()) {
        if (object.isBackground()) {
            moveToPage(object, from, to);
            continue;
        }
        const bool wasPlaceholder = object.isPlaceholder();
        object.setRect(movedBy(object.getRect(), *way, 0));
        turnWords(object, areaOf(to).page);
        object.setPlaceholder(wasPlaceholder);
    }
    return true;
}

}  // namespace Ov
