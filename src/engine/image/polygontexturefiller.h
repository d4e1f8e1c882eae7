#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/values/ovrect.h"
#include "engine/values/shapepath.h"

namespace Ov {

class Image;
class ImageMask;

/// Memory to draw on: bytes blue, green, red and one that stays as it is, rows from the top. The fill also
/// writes column "width" and row "height": there must be room for them.
struct TargetBitmap {
    int width = 0;
    int height = 0;
    int stride = 0;  // bytes from one row to the next
    uint8_t* bits = nullptr;
    /// With any of these, which must not overlap, only they change: into the very bytes that they would get
    /// without. A clip can't promise that, since it makes another polygon.
    std::span<const wxRect> limits = {};
};

/// Fills a convex polygon with a picture, smoothed between its pixels. Every photo, frame and coloured area
/// on a page is drawn here, again at each repaint: it is the hottest loop of the program. One thread at a
/// time.
class PolygonTextureFiller {
public:
    static constexpr int opaque = 256;

    /// The corners, in device pixels, run clockwise; their coordinates, 0 to 1, say which part of the texture
    /// and of the mask shows. An opacity below 256 makes the texture translucent. Nothing is drawn from a
    /// texture or mask of less than three columns or rows.
    void fill(const TargetBitmap& target, const ShapePath& polygon, const OvRect& clip, const Image& texture,
              const ImageMask* mask, int opacity);

    /// One end of a row, the coordinates in pixels of the texture and of the mask.
    struct EdgeSample {
        double x = 0, u = 0, v = 0, mu = 0, mv = 0;
        bool valid = false;
    };
    struct SpanRow {
        EdgeSample left, right;
    };

private:
    std::vector<SpanRow> m_rows;  // kept, so that a fill allocates nothing
};

}  // namespace Ov
