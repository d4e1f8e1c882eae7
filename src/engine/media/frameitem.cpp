#include "engine/media/frameitem.h"

#include <cmath>

namespace Ov::Media {

namespace {

OvRect reduce(const OvRect& rect, int kind) {
    const int divisor = kind == FrameItem::sixth ? 6 : kind == FrameItem::fifteenth ? 15 : 1;
    const auto cut = [divisor](double side) { return std::trunc(side / divisor); };
    return {cut(rect.x), cut(rect.y), cut(rect.w), cut(rect.h)};
}

}  // namespace

FrameItem::FrameItem(ItemInfo info, const OvRect& inner, const OvRect& outer, const OvRect& middle,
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
OvRect FrameItem::getMiddleRect(int kind) const {
    return reduce(m_middle, kind);
}

}  // namespace Ov::Media
