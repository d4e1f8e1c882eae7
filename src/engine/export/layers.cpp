/*
 * Scales pictures to the pixels of a page and lays layers over it, turned or not. A ScaledWindow
 * works out which cut of a picture a wanted area needs, scales that alone and passes on only the
 * wanted pixels. drawLayer then copies pixel by pixel for quarter turns and uses an interpolating
 * fill for other angles. Layers lie in a grid turned about the page's origin: toTurnedGrid and
 * reachOfPage go from the page into that grid, drawLayer comes back.
 */
#include "engine/export/layers.h"

#include "engine/image/pixeleffects.h"
#include "engine/image/spanfill.h"
#include "engine/values/rects.h"
#include "engine/values/shapepath.h"

namespace Ov::Export {
namespace {

/// A damaged project may hold any number.
int toPixel(double value) {
    // Converting a double beyond the range of int is undefined, hence the clamp first; NaN would
    // pass through it and is caught before. Halves go up on both sides of zero, 2.5 to 3 and -2.5
    // to -2.
    constexpr double farOut = 1 << 24;
    return std::isnan(value) ? 0 : int(std::floor(std::clamp(value, -farOut, farOut) + 0.5));
}

OvRect turnedBounds(const OvRect& rect, double degrees) {
    ShapePath outline = ShapePath::fromRect(rect);
    // Turned about the origin, not about the middle of the rectangle.
    outline.rotate(degrees, {});
    return outline.getBounds();
}

/// One direction of a scaled window.
struct Stretch {
    int first, count;              // pixels of the picture
    int targetFirst, targetCount;  // what they become
};

Stretch findStretch(int pixels, double placeStart, double placeLength, int wantedStart, int wantedCount) {
    const double scale = placeLength / pixels;
    const int wantedEnd = wantedStart + wantedCount;
    // With the neighbours that the filter reads, so that the cut doesn't show.
    const double spare = 3 * std::max(1.0, 1 / scale);
    // The limits leave at least one pixel, even if the wanted stretch lies beside the picture.
    const int first = std::clamp(toPixel((wantedStart - placeStart) / scale - spare), 0, pixels - 1);
    const int end = std::clamp(toPixel((wantedEnd - placeStart) / scale + spare), first + 1, pixels);
    // The target has to cover the wanted stretch, because ScaledWindow::scale cuts its rows out of
    // it. Where the picture ends a little early, it is stretched to fit.
    const int targetFirst = std::min(wantedStart, toPixel(placeStart + first * scale));
    const int targetEnd = std::max(wantedEnd, toPixel(placeStart + end * scale));
    return {first, end - first, targetFirst, targetEnd - targetFirst};
}

inline uint32_t blend(uint32_t over, uint32_t under) {
    const int alpha = alphaOf(over);
    if (alpha == 255) return over;
    if (alpha == 0) return under;
    // Adding 127 rounds to the nearest value: 200 at alpha 128 over 100 gives 150. The result is
    // opaque, whatever alpha the lower pixel had.
    const auto mix = [alpha](int a, int b) { return (a * alpha + b * (255 - alpha) + 127) / 255; };
    return makePixel(mix(redOf(over), redOf(under)), mix(greenOf(over), greenOf(under)),
                     mix(blueOf(over), blueOf(under)), 255);
}

/// Where the middle of a pixel of the page lies in the layer, whose first pixel has its middle at (0, 0).
Point inLayer(int x, int y, const wxPoint& corner, double degrees) {
    const Point point = rotatePoint({x + 0.5, y + 0.5}, -degrees);
    return {point.x - corner.x - 0.5, point.y - corner.y - 0.5};
}

// At a quarter turn, one step to the right on the page is always the same step in the layer's
// memory: one pixel or one row, forwards or backwards. So the index is worked out once per row and
// then only added to. Nothing is checked in the loop: the area must lie within both the page and
// the turned layer.
void movePixels(Image& page, const wxRect& area, const Image& layer, const wxPoint& corner, double degrees) {
    const auto indexOf = [&](int x, int y) {
        const Point point = inLayer(x, y, corner, degrees);
        return std::lround(point.y) * layer.width() + std::lround(point.x);
    };
    const long step = indexOf(1, 0) - indexOf(0, 0);
    for (int y = area.y; y < area.y + area.height; ++y) {
        long from = indexOf(area.x, y);
        uint32_t* to = page.row(y) + area.x;
        for (int i = 0; i < area.width; ++i, from += step) to[i] = blend(layer.pixels()[from], to[i]);
    }
}

// The texture, the area in drawLayer and reachOfPage all rely on this width.
constexpr int border = 2;

/// The edges are repeated without their alpha: the fill then lets them fade out within a pixel.
Image withClearBorder(const Image& layer) {
    Image texture(layer.width() + 2 * border, layer.height() + 2 * border);
    for (int y = 0; y < texture.height(); ++y) {
        const int inside = std::clamp(y - border, 0, layer.height() - 1);
        const uint32_t* from = layer.row(inside);
        uint32_t* to = texture.row(y);
        // Rows of the border lose their alpha but keep the edge's colour, so that interpolating
        // towards them brings in no foreign colour.
        const uint32_t kept = inside == y - border ? 0xffffffff : 0xffffff;
        std::fill_n(to, border, from[0] & 0xffffff);
        std::transform(from, from + layer.width(), to + border,
                       [kept](uint32_t pixel) { return pixel & kept; });
        std::fill_n(to + border + layer.width(), border, from[layer.width() - 1] & 0xffffff);
    }
    return texture;
}

/// Narrows the columns to those at which a coordinate lies in the texture, at most in its clear border.
void keepInside(double start, double step, int size, double& first, double& last) {
    // Solves start + column * step for both limits. From -10 in steps of 0.5 with a size of 100,
    // columns 21 to 217 remain. A negative step swaps the limits, hence min and max. The step must
    // not be 0, which holds as quarter turns don't come here.
    const double one = (0.5 - start) / step, other = (size - 1.5 - start) / step;
    first = std::max(first, std::ceil(std::min(one, other)));
    last = std::min(last, std::floor(std::max(one, other)));
}

void fillTurned(Image& page, const wxRect& area, const Image& layer, const wxPoint& corner, double degrees) {
    const Image texture = withClearBorder(layer);
    const wxPoint textureCorner = corner - wxPoint(border, border);
    // Fixed point with 16 binary places: 1.5 becomes 98304.
    const auto fixed = [](const Point& point) {
        return TexelPosition{std::llround(point.x * 65536), std::llround(point.y * 65536)};
    };
    const Point step = rotatePoint({1, 0}, -degrees);
    const SpanSource source{texture.pixels(), texture.width(), nullptr, 0, fixed(step), {}, 256};
    const FillSpan fill = chooseSpanFill(source);
    for (int y = area.y; y < area.y + area.height; ++y) {
        // Taken at column 0, so that keepInside answers in columns of the page.
        const Point start = inLayer(0, y, textureCorner, degrees);
        double first = area.x, last = area.x + area.width - 1;
        keepInside(start.x, step.x, texture.width(), first, last);
        keepInside(start.y, step.y, texture.height(), first, last);
        // The area is the box around the turned layer, so rows near its corners may miss the
        // layer.
        if (first > last) continue;
        fill(source, {page.row(y) + int(first),
                      int(last - first) + 1,
                      fixed(inLayer(int(first), y, textureCorner, degrees)),
                      {}});
    }
}

}  // namespace

// Rounds the edges, not the size, so that rectangles which touch still touch: 0.4 to 1.6 becomes 0
// to 2, and a neighbour from 1.6 on starts at 2.
wxRect roundToPixels(const OvRect& rect) {
    const int left = toPixel(rect.x), top = toPixel(rect.y);
    return {left, top, toPixel(rect.x + rect.w) - left, toPixel(rect.y + rect.h) - top};
}

// Only the middle is turned back; the size stays, since drawLayer turns the whole layer about the
// origin.
OvRect toTurnedGrid(const OvRect& rect, double degrees) {
    const Point middle = rotatePoint(centreOf(rect), -degrees);
    return {middle.x - rect.w / 2, middle.y - rect.h / 2, rect.w, rect.h};
}

wxRect reachOfPage(const Image& page, double degrees) {
    return roundToPixels(turnedBounds(OvRect(0, 0, page.width(), page.height()), -degrees)).Inflate(border);
}

// m_source counts in the picture's pixels, m_target and m_wanted in the page's, and m_target
// contains m_wanted.
ScaledWindow::ScaledWindow(PixelArea picture, const OvRect& place, const wxRect& wanted) : m_wanted(wanted) {
    const Stretch across = findStretch(picture.width, place.x, place.w, wanted.x, wanted.width);
    const Stretch down = findStretch(picture.height, place.y, place.h, wanted.y, wanted.height);
    m_source = {across.first, down.first, across.count, down.count};
    m_target = {across.targetFirst, down.targetFirst, across.targetCount, down.targetCount};
    // Only a picture of which single pixels are larger than pages comes to this.
    if (int64_t(m_target.width) * m_target.height > int64_t(1) << 32) throw std::bad_alloc();
}

// row gets a row number of the whole picture, but must return a pointer to the first column of the
// cut, m_source.x.
void ScaledWindow::scale(const RowOf& row, const WriteRow& write) const {
    resample(
        {m_source.width, m_source.height},
        [&](int y, uint32_t* pixels) { std::copy_n(row(m_source.y + y), m_source.width, pixels); },
        {m_target.width, m_target.height},
        [&](int y, const uint32_t* pixels) {
            // Changes from target rows to wanted rows: with the target at 97 and the wanted area
            // at 100, row 3 is written as row 0, and the rows before it are dropped.
            y += m_target.y - m_wanted.y;
            if (y >= 0 && y < m_wanted.height) write(y, pixels + (m_wanted.x - m_target.x));
        });
}

Image ScaledWindow::scale(const RowOf& row) const {
    Image result(m_wanted.width, m_wanted.height);
    scale(row, [&](int y, const uint32_t* pixels) { std::copy_n(pixels, m_wanted.width, result.row(y)); });
    return result;
}

Image ScaledWindow::scale(const Image& picture) const {
    return scale([&](int y) { return picture.row(y) + m_source.x; });
}

void drawRow(const uint32_t* over, int count, uint32_t* under) {
    std::transform(over, over + count, under, under, [](uint32_t a, uint32_t b) { return blend(a, b); });
}

void drawLayer(Image& page, const Image& layer, const wxPoint& corner, double degrees) {
    if (!layer.isOk()) return;
    const bool isQuarterTurn = std::fmod(degrees, 90) == 0;
    wxRect area =
        roundToPixels(turnedBounds(OvRect(corner.x, corner.y, layer.width(), layer.height()), degrees));
    // Turned edges fade out beyond the exact bounds and need the border; quarter turns end on
    // whole pixels. The cut with the page keeps both ways of drawing within its rows.
    area.Inflate(isQuarterTurn ? 0 : border).Intersect(wxRect(0, 0, page.width(), page.height()));
    if (!area.IsEmpty()) (isQuarterTurn ? movePixels : fillTurned)(page, area, layer, corner, degrees);
}

}  // namespace Ov::Export
