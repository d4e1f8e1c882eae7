#pragma once

#include <vector>

#include "engine/values/ovrect.h"
#include "engine/values/point.h"

namespace Ov {

class CanvasDibRenderer;

/// A page as it lies on the screen: the one way from pixels to the millimetres in which its objects count,
/// spine and back cover included. Both pages of a spread and the grey around them share their pixels.
class PageView {
public:
    /// The renderer paints the page, and its first pixel lies at the corner.
    PageView(CanvasDibRenderer& renderer, const Point& corner) : m_renderer(&renderer), m_corner(corner) {}

    CanvasDibRenderer& getRenderer() const { return *m_renderer; }
    int getPageIndex() const;
    /// Pixels for a millimetre.
    double getZoom() const;
    /// In pixels.
    OvRect getArea() const;
    bool contains(const Point& pixel) const;

    Point toPage(const Point& pixel) const;
    Point toPixel(const Point& point) const;
    OvRect toPage(const OvRect& pixels) const;
    OvRect toPixels(const OvRect& rect) const;

private:
    CanvasDibRenderer* m_renderer;
    Point m_corner;
};

/// The pages shown, from left to right; never none.
using PageViews = std::vector<PageView>;

/// The page under the pixel, or on whose side of the gutter it lies.
const PageView& nearestPage(const PageViews& pages, const Point& pixel);

/// Between two corners in any order.
OvRect rectBetween(const Point& a, const Point& b);

}  // namespace Ov
