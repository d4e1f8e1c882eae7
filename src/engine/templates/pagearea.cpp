// Carrying a layout from one page to another of other measures.
#include "engine/templates/pagearea.h"

#include <algorithm>

#include "engine/core/textexception.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

constexpr double atEdge = 0.5;  // millimetres: who comes closer to the page's edge means to reach it

/// One direction of a page.
struct Axis {
    double safeStart, safeLength, pageStart, pageEnd, bleedStart, bleedEnd;
};

Axis across(const PageArea& a) {
    return {a.safe.x, a.safe.w, a.page.x, a.page.x + a.page.w, a.bleed.x, a.bleed.x + a.bleed.w};
}

Axis down(const PageArea& a) {
    return {a.safe.y, a.safe.h, a.page.y, a.page.y + a.page.h, a.bleed.y, a.bleed.y + a.bleed.h};
}

double scaled(double place, const Axis& from, const Axis& to) {
    return to.safeStart + (place - from.safeStart) * to.safeLength / from.safeLength;
}

/// Merely scaled to a smaller page, an edge in the bleed would leave a white strip.
double movedEdge(double place, const Axis& from, const Axis& to) {
    if (place <= from.pageStart + atEdge) return to.bleedStart;
    if (place >= from.pageEnd - atEdge) return to.bleedEnd;
    return scaled(place, from, to);
}

OvRect stretched(const OvRect& rect, const PageArea& from, const PageArea& to) {
    const double left = movedEdge(rect.x, across(from), across(to));
    const double top = movedEdge(rect.y, down(from), down(to));
    return {left, top, movedEdge(rect.x + rect.w, across(from), across(to)) - left,
            movedEdge(rect.y + rect.h, down(from), down(to)) - top};
}

/// For what must be neither cut nor stretched: its middle follows the page.
OvRect inProportion(const OvRect& rect, const PageArea& from, const PageArea& to) {
    const double factor = std::min(to.safe.w / from.safe.w, to.safe.h / from.safe.h);
    const double width = rect.w * factor;
    const double height = rect.h * factor;
    return {scaled(rect.x + rect.w / 2, across(from), across(to)) - width / 2,
            scaled(rect.y + rect.h / 2, down(from), down(to)) - height / 2, width, height};
}

}  // namespace

PageArea PageArea::of(const OvDoc& document, int index) {
    return {document.getSafeRect(index), document.getPageRectRelative(index),
            document.getPageRectRelative(index, true)};
}

bool PageArea::hasSize() const {
    return isFinite(safe) && isFinite(page) && isFinite(bleed) && safe.w > 0 && safe.h > 0;
}

OvRect roomOf(const OvPageObject& object) {
    return swappedIfAcross(object.getFramedRect(), object.getSnappedRotation());
}

void giveRoom(OvPageObject& object, const OvRect& room) {
    if (room.w <= 0 || room.h <= 0) return;
    const bool wasPlaceholder = object.isPlaceholder();
    const OvRect rect = swappedIfAcross(room, object.getSnappedRotation());
    const auto resize = [&] { object.isPicture() ? object.fitToRect(rect) : object.resizeTo(rect); };
    try {
        resize();
    } catch (const TextException&) {  // the frame's image can't be loaded
        object.setFrameType({});
        resize();
    }
    object.setPlaceholder(wasPlaceholder);
}

void moveToArea(OvPageObject& object, const PageArea& from, const PageArea& to) {
    if (object.isBackground()) return giveRoom(object, to.bleed);
    const OvRect room = roomOf(object);
    giveRoom(object, object.isEmbellishment() ? inProportion(room, from, to) : stretched(room, from, to));
}

void moveToArea(OvPage& page, const PageArea& from, const PageArea& to) {
    for (OvPageObject& object : page.objects()) moveToArea(object, from, to);
}

}  // namespace Ov::Template
