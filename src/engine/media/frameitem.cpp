/*
 * Keeps a frame's measures for the full-size picture and derives those of the smaller copies when
 * asked, dividing them by 6 or 15.
 */
#include "engine/media/frameitem.h"

#include <cmath>

namespace Ov::Media {

namespace {

int divisorOf(int kind) {
    return kind == FrameItem::sixth ? 6 : kind == FrameItem::fifteenth ? 15 : 1;
}

OvRect reduce(const OvRect& rect, int kind) {
    // Each number is cut on its own: 100 / 6 gives 16.
    const auto cut = [divisor = divisorOf(kind)](double side) { return std::trunc(side / divisor); };
    return {cut(rect.x), cut(rect.y), cut(rect.w), cut(rect.h)};
}

}  // namespace

FrameItem::FrameItem(ItemInfo info, const OvRect& inner, const OvRect& outer, const FrameMiddle& middle,
                     bool under, bool kritter)
    : Item(Kind::frame, std::move(info)),
      m_inner(inner),
      m_outer(outer),
      m_middle(middle),
      m_under(under),
      m_kritter(kritter) {}

OvRect FrameItem::getInnerRect(int kind) const {
    return reduce(m_inner, kind);
}
OvRect FrameItem::getOuterRect(int kind) const {
    return reduce(m_outer, kind);
}
FrameMiddle FrameItem::getMiddle(int kind) const {
    // Unlike the rectangle, the pattern keeps its fraction, as 40 / 6 = 6.67, so the error doesn't
    // add up over many repeats.
    return {reduce(m_middle.rect, kind), m_middle.pattern / divisorOf(kind)};
}

}  // namespace Ov::Media
