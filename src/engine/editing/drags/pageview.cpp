/*
 * Converts between page units and pixels of the window for one page, whose renderer knows zoom and
 * size and whose corner says where it lies.
 */
#include "engine/editing/drags/pageview.h"

#include <algorithm>
#include <cmath>

#include "engine/dibrenderer/canvasdibrenderer.h"

namespace Ov {

int PageView::getPageIndex() const {
    return m_renderer->getPageIndex();
}

double PageView::getZoom() const {
    return m_renderer->getZoom();
}

OvRect PageView::getArea() const {
    return OvRect(m_corner.x, m_corner.y, m_renderer->getWidth(), m_renderer->getHeight());
}

// Right and bottom edges are excluded: 100 pixels from 50 on end at 149, so adjoining pages share
// none.
bool PageView::contains(const Point& pixel) const {
    const OvRect area = getArea();
    return pixel.x >= area.x && pixel.x < area.x + area.w && pixel.y >= area.y && pixel.y < area.y + area.h;
}

Point PageView::toPixel(const Point& point) const {
    const Point pixel = m_renderer->pageToDevice(point, getZoom());
    return {pixel.x + m_corner.x, pixel.y + m_corner.y};
}

// Undoes toPixel from where the page's zero point lands: with that at 120 and a zoom of 2, pixel
// 150 is 15.
Point PageView::toPage(const Point& pixel) const {
    const Point zero = toPixel({});
    return {(pixel.x - zero.x) / getZoom(), (pixel.y - zero.y) / getZoom()};
}

OvRect PageView::toPixels(const OvRect& rect) const {
    const Point corner = toPixel({rect.x, rect.y});
    return {corner.x, corner.y, rect.w * getZoom(), rect.h * getZoom()};
}

OvRect PageView::toPage(const OvRect& pixels) const {
    const Point corner = toPage(Point{pixels.x, pixels.y});
    return {corner.x, corner.y, pixels.w / getZoom(), pixels.h / getZoom()};
}

// Needs at least one page. Whatever is left of the last page goes to the first.
const PageView& nearestPage(const PageViews& pages, const Point& pixel) {
    return pixel.x >= pages.back().getArea().x ? pages.back() : pages.front();
}

// The corners may come in any order; width and height are never negative.
OvRect rectBetween(const Point& a, const Point& b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

}  // namespace Ov
