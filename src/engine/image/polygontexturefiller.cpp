/*
 * Draws a textured polygon row by row. It is first clipped to the target; then its two sides are
 * walked from the top corner down, which leaves the ends of each row, with their texture and mask
 * coordinates, in the shared row list. One gradient, taken from that list, serves the whole
 * polygon. Each row is then cut to the columns where the pictures may be read and handed to the
 * span function in fixed-point positions of 65536ths of a pixel.
 */
#include "engine/image/polygontexturefiller.h"

#include <algorithm>
#include <cmath>

#include "engine/image/image.h"
#include "engine/image/imagemask.h"
#include "engine/image/spanfill.h"

namespace Ov {
namespace {

using EdgeSample = PolygonTextureFiller::EdgeSample;
using SpanRow = PolygonTextureFiller::SpanRow;

/// How far coordinates reach in pixels. The margin of two keeps the neighbours of each pixel inside.
struct UsableSize {
    double width;
    double height;
};

/// Writes one side of the polygon into the rows: from the top corner, backwards for the left side and
/// forwards for the right one, until the edges run upwards again.
void walkEdges(const ShapePath& path, int top, int direction, int firstRow, const UsableSize& texture,
               const UsableSize& mask, EdgeSample SpanRow::*side, std::vector<SpanRow>& rows) {
    const int count = int(path.size());
    int index = top;
    for (int edge = 0; edge < count; ++edge) {
        const ShapeNode& from = path[index];
        // The added count keeps the index from becoming negative: one step back from corner 0 of 4
        // leads to corner 3.
        index = (index + direction + count) % count;
        const ShapeNode& to = path[index];
        const double height = to.position.y - from.position.y;
        // In a convex polygon an edge that runs upwards belongs to the other side, so this one is
        // complete.
        if (height < 0) return;
        // A level edge gives no row of its own, and its height would be a divisor of 0.
        if (height == 0) continue;
        const int last = int(std::floor(to.position.y));
        // An edge from 2.3 to 5 fills rows 3, 4 and 5. A row exactly at a corner is written by
        // both edges, and the later one stands.
        for (int y = int(std::ceil(from.position.y)); y <= last; ++y) {
            const double part = (y - from.position.y) / height;
            const auto between = [part](double a, double b) { return a + (b - a) * part; };
            rows[y - firstRow].*side = {between(from.position.x, to.position.x),
                                        between(from.coord1.x, to.coord1.x) * texture.width,
                                        between(from.coord1.y, to.coord1.y) * texture.height,
                                        between(from.coord2.x, to.coord2.x) * mask.width,
                                        between(from.coord2.y, to.coord2.y) * mask.height,
                                        true};
        }
    }
}

/// A coordinate along a row, and the columns of the row where it may be read.
struct Track {
    // Position at the first column of the row, which may be slightly negative.
    int64_t start;
    int64_t step;
    int64_t limit;  // the first position that is too far

    /// The row ends where the coordinate leaves the picture at its far side.
    int countBeforeLimit(int count) const {
        if (start >= limit) return 0;
        // The start is below the limit and the coordinate doesn't grow, so it never gets there.
        if (step <= 0) return count;
        // Divides rounding up: start 0, step 3 and limit 10 give 4 columns, which read 0, 3, 6 and
        // 9.
        return int(std::min<int64_t>(count, (limit - start + step - 1) / step));
    }
    /// Rounding may start or end a row a hair before the first pixel; those columns repeat it.
    std::pair<int, int> notNegative(int count) const {
        if (start >= 0 && step >= 0) return {0, count};
        // Here the start is negative and stays so: no column can be read as it is.
        if (step == 0) return {count, count};
        // The first column that is no longer negative: start -5 and step 2 give 3, where the
        // position is 1.
        if (step > 0) return {int(std::min<int64_t>(count, (-start + step - 1) / step)), count};
        if (start < 0) return {0, 0};
        // The columns before the coordinate drops below 0: start 5 and step -2 give 3, which read
        // 5, 3 and 1.
        return {0, int(std::min<int64_t>(count, start / -step + 1))};
    }
};

int64_t toFixed(double value) {
    return int64_t(value * 65536);
}

class RowFill {
public:
    RowFill(const SpanSource& source, const Image& texture, const ImageMask* mask)
        : m_source(source), m_fill(chooseSpanFill(source)) {
        // Positions must stay below the last column, because smoothing also reads the neighbour to
        // the right. In a texture 100 wide they end before 99, so that the neighbour is at most
        // column 99. The same goes for rows.
        m_limits[0] = int64_t(texture.width() - 1) << 16;
        m_limits[1] = int64_t(texture.height() - 1) << 16;
        // Without a mask its positions and steps are 0, which is below 1, so these two tracks
        // never shorten a row.
        m_limits[2] = mask ? int64_t(mask->width() - 1) << 16 : 1;
        m_limits[3] = mask ? int64_t(mask->height() - 1) << 16 : 1;
        if (!mask) m_source.maskStep = {};
    }

    /// Leaves out the columns before `begin` and from `end` on.
    void operator()(uint32_t* row, const SpanRow& ends, int begin, int end) const {
        const int first = int(std::ceil(ends.left.x));
        // Both ends count if they lie on a pixel: from 10.4 to 14.9 the row has the 4 pixels 11 to
        // 14.
        int count = std::min(int(std::floor(ends.right.x)) + 1, end) - first;
        // Columns before "begin" are left out but still counted, so the others get the very
        // positions that they would have without a limit.
        const int skipped = std::max(begin - first, 0);
        if (count <= skipped) return;
        // The sample belongs to the exact end of the row, so the way from there to the first whole
        // pixel has to be added.
        const double offset = first - ends.left.x;
        const TexelPosition& step = m_source.texelStep;
        const TexelPosition& maskStep = m_source.maskStep;
        const bool masked = m_source.maskBytes != nullptr;
        const Track tracks[] = {
            {toFixed(offset * m_gradient.u + ends.left.u), step.x, m_limits[0]},
            {toFixed(offset * m_gradient.v + ends.left.v), step.y, m_limits[1]},
            {masked ? toFixed(offset * m_gradient.mu + ends.left.mu) : 0, maskStep.x, m_limits[2]},
            {masked ? toFixed(offset * m_gradient.mv + ends.left.mv) : 0, maskStep.y, m_limits[3]}};
        for (const Track& track : tracks) count = track.countBeforeLimit(count);
        if (count <= skipped) return;
        int from = skipped, to = count;
        for (const Track& track : tracks) {
            const auto [readFrom, readTo] = track.notNegative(count);
            from = std::max(from, readFrom);
            to = std::min(to, readTo);
        }
        // The readable ranges of the tracks may not meet. Then the middle span is empty, and the
        // clamped parts before and after it still cover each column once.
        to = std::max(to, from);
        const auto spanAt = [&](int column, int length) {
            const auto at = [&](const Track& track) { return track.start + column * track.step; };
            return Span{
                row + first + column, length, {at(tracks[0]), at(tracks[1])}, {at(tracks[2]), at(tracks[3])}};
        };
        // One pixel at a time, since clamped positions no longer advance by an even step.
        const auto fillClamped = [&](int fromColumn, int toColumn) {
            for (int column = fromColumn; column < toColumn; ++column) {
                Span span = spanAt(column, 1);
                for (int64_t* position : {&span.texel.x, &span.texel.y, &span.mask.x, &span.mask.y}) {
                    *position = std::max<int64_t>(*position, 0);
                }
                m_fill(m_source, span);
            }
        };
        fillClamped(skipped, from);
        m_fill(m_source, spanAt(from, to - from));
        fillClamped(to, count);
    }

    /// Change from one column to the next, the same all over the polygon.
    void setGradient(const EdgeSample& gradient) {
        m_gradient = gradient;
        m_source.texelStep = {toFixed(gradient.u), toFixed(gradient.v)};
        if (m_source.maskBytes) m_source.maskStep = {toFixed(gradient.mu), toFixed(gradient.mv)};
    }

private:
    SpanSource m_source;
    FillSpan m_fill;
    EdgeSample m_gradient;
    // In the order of the tracks: texture column, texture row, mask column, mask row.
    int64_t m_limits[4];
};

/// From the widest row, which gives the most precise one.
EdgeSample findGradient(const std::vector<SpanRow>& rows, int count) {
    const SpanRow* widest = nullptr;
    double width = 0;
    for (int i = 0; i < count; ++i) {
        // The 1 keeps a row whose ends coincide from dividing by 0.
        const double rowWidth = rows[i].right.x - rows[i].left.x + 1;
        if (!rows[i].left.valid || !rows[i].right.valid || rowWidth <= width) continue;
        widest = &rows[i];
        width = rowWidth;
    }
    // Then no row has a pixel to draw either, so zeros will do.
    if (!widest) return {};
    const EdgeSample& left = widest->left;
    const EdgeSample& right = widest->right;
    return {1,
            (right.u - left.u) / width,
            (right.v - left.v) / width,
            (right.mu - left.mu) / width,
            (right.mv - left.mv) / width,
            true};
}

/// The part of the clip that lies on the target; whole pixels in size.
OvRect limitClip(const OvRect& clip, const TargetBitmap& target) {
    const double left = std::max(clip.x, 0.0);
    const double top = std::max(clip.y, 0.0);
    // A clip outside the target makes the size negative, which the caller has to check.
    const double right = std::min(clip.x + std::floor(clip.w), double(target.width));
    const double bottom = std::min(clip.y + std::floor(clip.h), double(target.height));
    return OvRect(left, top, right - left, bottom - top);
}

/// A damaged project may hold any numbers; within these the fixed-point positions can't overflow.
bool isSound(const ShapePath& path) {
    constexpr double most = 1e6;
    return std::ranges::all_of(path, [](const ShapeNode& node) {
        for (const Point& point : {node.position, node.coord1, node.coord2}) {
            // Written as a negation so that NaN, for which every comparison is false, is rejected
            // too.
            if (!(std::abs(point.x) <= most && std::abs(point.y) <= most)) return false;
        }
        return true;
    });
}

}  // namespace

void PolygonTextureFiller::fill(const TargetBitmap& target, const ShapePath& polygon, const OvRect& clip,
                                const Image& texture, const ImageMask* mask, int opacity) {
    // Coordinates are spread over the size less two, which must leave at least one pixel.
    if (texture.width() < 3 || texture.height() < 3) return;
    if (mask && (mask->width() < 3 || mask->height() < 3)) return;
    const OvRect area = limitClip(clip, target);
    if (!(area.w >= 0 && area.h >= 0)) return;
    const ShapePath visible = polygon.clipToRect(area);
    if (visible.empty() || !isSound(visible)) return;

    const int top = visible.highestPointIndex();
    const int firstRow = int(std::ceil(visible[top].position.y));
    const int lastRow = int(std::floor(visible[visible.lowestPointIndex()].position.y));
    // The polygon lies between two rows and touches neither.
    if (lastRow < firstRow) return;
    const int count = lastRow - firstRow + 1;
    // Marks all rows as not valid, since the list still holds those of the previous polygon.
    m_rows.assign(count, SpanRow());

    const UsableSize textureSize{texture.width() - 2.0, texture.height() - 2.0};
    const UsableSize maskSize{mask ? mask->width() - 2.0 : 1, mask ? mask->height() - 2.0 : 1};
    // With y pointing down and the corners clockwise, going backwards from the top corner follows
    // the left side.
    walkEdges(visible, top, -1, firstRow, textureSize, maskSize, &SpanRow::left, m_rows);
    walkEdges(visible, top, 1, firstRow, textureSize, maskSize, &SpanRow::right, m_rows);

    SpanSource source{};
    source.texels = texture.pixels();
    source.texelsPerRow = texture.width();
    source.maskBytes = mask ? mask->bytes() : nullptr;
    source.maskBytesPerRow = mask ? mask->width() : 0;
    source.opacity = std::max(opacity, 0);
    RowFill fillRow(source, texture, mask);
    // Needs both sides walked, and must come before the first row is filled.
    fillRow.setGradient(findGradient(m_rows, count));
    // One column and one row more than the target, because a polygon clipped to its far edges
    // includes the pixels on them.
    const wxRect whole(0, 0, target.width + 1, target.height + 1);
    for (const wxRect& limit : target.limits.empty() ? std::span(&whole, 1) : target.limits) {
        for (int y = std::max(firstRow, limit.y); y <= std::min(lastRow, limit.GetBottom()); ++y) {
            const SpanRow& ends = m_rows[y - firstRow];
            // A row that only one side reached has no usable second end.
            if (!ends.left.valid || !ends.right.valid) continue;
            fillRow(reinterpret_cast<uint32_t*>(target.bits + size_t(y) * (target.stride & ~3)), ends,
                    limit.x, limit.x + limit.width);
        }
    }
}

}  // namespace Ov
