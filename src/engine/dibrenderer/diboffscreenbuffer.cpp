/*
 * Holds the pixels of a page while it is drawn and offers two ways to change them: lines and
 * rectangles go through cairo, while images, textures and blended areas are written straight into
 * memory. Callers mostly give positions in unscaled units, which the direct way multiplies by
 * m_scale. The areas of limitTo confine both ways, once as cairo's clip and once as m_limits.
 * Direct writing has to begin with target(), which lets cairo finish, and to end with markDirty(),
 * so that cairo notices the new pixels. A new size or scale replaces the surface and drops both
 * contents and limits.
 */
#include "engine/dibrenderer/diboffscreenbuffer.h"

#include <cairo.h>
#include <wx/dc.h>
#include <wx/log.h>

#include <algorithm>
#include <cmath>

#include "engine/image/imagemask.h"
#include "engine/image/magickimage.h"
#include "engine/image/magickpixels.h"
#include "engine/image/pixeleffects.h"
#include "engine/image/resample.h"
#include "engine/media/picframe.h"
#include "engine/model/objects/ovpageobject.h"

namespace Ov {
namespace {

/// Cut, as all positions are; far outside any buffer when the number is no position at all.
int toPixel(double value) {
    constexpr double farOut = 1 << 20;
    // NaN has to be caught first: clamp would hand it on, and turning it into an int is undefined.
    // Cutting goes towards zero, so 3.7 gives 3 and -3.7 gives -3.
    return std::isnan(value) ? -int(farOut) : int(std::clamp(value, -farOut, farOut));
}

Surface::Colour toSurface(const OvColour& colour) {
    return {colour.r, colour.g, colour.b};
}

/// The coordinate of the last pixel. One of 1 leaves out two columns and rows, which shows in small pictures:
/// a gap would open between a frame and its mask.
Point lastTexel(int width, int height) {
    constexpr double within = 1.01;  // the fill ends before the last pixel
    // For a width of 100 this is 98.99 / 98 = 1.0101; times 98 it gives 98.99, just short of the
    // last column, 99. A width of 2 would divide by zero, which is why fill enlarges small
    // textures first.
    return {(width - within) / (width - 2), (height - within) / (height - 2)};
}

}  // namespace

DibOffscreenBuffer::DibOffscreenBuffer(int width, int height) {
    checkSize(width, height);
}

// True tells the caller that the surface is new: what was drawn and the limits are gone, and all
// must be painted again. The surface has two pixels more each way than target() reports.
bool DibOffscreenBuffer::checkSize(int width, int height) {
    if (m_surface && width == m_width && height == m_height) return false;
    wxLogMessage("DibOffscreenBuffer::checkSize (%d, %d) != (%d, %d) creating section for %p", width, height,
                 m_width, m_height, static_cast<void*>(this));
    m_surface = std::make_unique<Surface>(width * m_scale + 2, height * m_scale + 2, m_scale);
    m_limits.clear();
    m_width = width;
    m_height = height;
    return true;
}

// Width and height stay as they were, in unscaled units; only the pixels behind them change. The
// contents are lost, as with a new size.
void DibOffscreenBuffer::setScale(int scale) {
    if (scale == m_scale) return;
    m_surface = std::make_unique<Surface>(m_width * scale + 2, m_height * scale + 2, scale);
    m_limits.clear();
    m_scale = scale;
}

void DibOffscreenBuffer::limitTo(const std::vector<wxRect>& areas) {
    m_limits.clear();
    // Needed before the new clip, as cairo_clip only ever narrows the present one. With an empty
    // list this leaves the whole buffer open.
    m_surface->clearClip();
    if (areas.empty()) return;
    for (const wxRect& area : areas) {
        // Kept in real pixels for the loops of this class, whereas cairo gets the plain numbers:
        // at a scale of 2 an area at 10 with a width of 5 is stored as 20 and 10.
        m_limits.emplace_back(area.GetPosition() * m_scale, area.GetSize() * m_scale);
        cairo_rectangle(m_surface->context(), area.x, area.y, area.width, area.height);
    }
    cairo_clip(m_surface->context());
}

bool DibOffscreenBuffer::isWithinLimit(const OvRect& rect) const {
    // One unit is added on every side, so that a shape whose soft edge reaches into the next pixel
    // isn't skipped: a rectangle from 10 to 15 is tested as 9 to 16.
    const double left = (rect.x - 1) * m_scale, right = (rect.x + rect.w + 1) * m_scale;
    const double top = (rect.y - 1) * m_scale, bottom = (rect.y + rect.h + 1) * m_scale;
    return !isLimited() || std::ranges::any_of(m_limits, [&](const wxRect& limit) {
        return left < limit.x + limit.width && limit.x < right && top < limit.y + limit.height &&
               limit.y < bottom;
    });
}

// Takes a rectangle in real pixels and calls paint with parts that lie within the buffer, so paint
// needs no bounds checks of its own; a part may be empty. With limits it runs once for each, so
// those must not overlap if paint blends, or the shared pixels are mixed twice.
template <class Paint>
void DibOffscreenBuffer::forEachPart(const wxRect& rect, Paint paint) {
    const wxRect inside = rect.Intersect({0, 0, m_width * m_scale, m_height * m_scale});
    if (!isLimited()) paint(inside);
    for (const wxRect& limit : m_limits) paint(inside.Intersect(limit));
    m_surface->markDirty();
}

// Asking for the bits makes cairo finish its drawing first. The result points into the present
// surface, so it must be fetched again after checkSize or setScale.
TargetBitmap DibOffscreenBuffer::target() {
    return {m_width * m_scale, m_height * m_scale, m_surface->stride(), m_surface->bits(), m_limits};
}

void DibOffscreenBuffer::fill(ShapePath path, const Image& texture, const ImageMask* mask, int opacity,
                              const OvRect& clip) {
    // Tested before the path is scaled, since isWithinLimit multiplies by the scale itself.
    if (!texture.isOk() || !isWithinLimit(path.getBounds())) return;
    // Thin lines are pictures, too, and a long strip has few rows left in its preview.
    constexpr int smallest = 3;  // that the fill takes
    if (std::min(texture.width(), texture.height()) < smallest) {
        // A line of 1 by 500 becomes 3 by 500. Both sides are then large enough, so this calls
        // itself only once.
        return fill(
            path,
            resample(texture, std::max(texture.width(), smallest), std::max(texture.height(), smallest)),
            mask, opacity, clip);
    }
    const Point last = lastTexel(texture.width(), texture.height());
    const Point lastOfMask = mask ? lastTexel(mask->width(), mask->height()) : Point{1, 1};
    // Changes the copy of the path that this method was given. The first coordinates belong to the
    // texture and the second to the mask, each stretched for its own size; without a mask the
    // second stay as they are.
    for (ShapeNode& node : path) {
        node.coord1 = {node.coord1.x * last.x, node.coord1.y * last.y};
        node.coord2 = {node.coord2.x * lastOfMask.x, node.coord2.y * lastOfMask.y};
    }
    path.scale(m_scale);
    const OvRect dots(clip.x * m_scale, clip.y * m_scale, clip.w * m_scale, clip.h * m_scale);
    m_filler.fill(target(), path, dots, texture, mask, opacity);
    m_surface->markDirty();
}

void DibOffscreenBuffer::blitTo(wxDC& dc, int x, int y, const OvRect& rect) {
    auto* context = static_cast<cairo_t*>(dc.GetImpl()->GetCairoContext());
    if (!context) return;
    const int left = toPixel(rect.x), top = toPixel(rect.y);
    // A target of 0 means the same place as in the buffer, separately for x and y.
    const int toX = x ? x : left, toY = y ? y : top;
    m_surface->bits();  // finishes what is still to be drawn
    cairo_save(context);
    // The source is shifted so that the corner of the rectangle lands on the target: from 100 to
    // 30 it moves by -70.
    cairo_set_source_surface(context, cairo_get_target(m_surface->context()), toX - left, toY - top);
    cairo_pattern_set_filter(cairo_get_source(context), CAIRO_FILTER_NEAREST);
    // Replaces what is on the screen instead of blending with it; the pixels written here carry no
    // alpha.
    cairo_set_operator(context, CAIRO_OPERATOR_SOURCE);
    cairo_rectangle(context, toX, toY, toPixel(rect.w), toPixel(rect.h));
    cairo_fill(context);
    cairo_restore(context);
}

void DibOffscreenBuffer::drawBitmap(const Image& bitmap, int x, int y) {
    // The loop below puts one pixel of the bitmap on one of the buffer, which is right only at a
    // scale of 1. Otherwise the bitmap is stretched to cover the same units.
    if (m_scale != 1) return drawImage(bitmap, x, y, bitmap.width(), bitmap.height());
    const TargetBitmap to = target();
    forEachPart({x, y, bitmap.width(), bitmap.height()}, [&](const wxRect& part) {
        for (int row = part.y; row < part.y + part.height; ++row) {
            auto* pixels = reinterpret_cast<uint32_t*>(to.bits + size_t(row) * to.stride);
            for (int column = part.x; column < part.x + part.width; ++column) {
                const uint32_t over = bitmap.row(row - y)[column - x];
                uint32_t& under = pixels[column];
                const int alpha = alphaOf(over);
                const auto mix = [alpha](int a, int b) {
                    // Adding 127 rounds to the nearest. At alpha 255 exactly the upper colour
                    // remains, at 0 the lower one; 200 over 100 at alpha 128 gives 38427 / 255 =
                    // 150.
                    return (a * alpha + b * (255 - alpha) + 127) / 255;
                };
                under = makePixel(mix(redOf(over), redOf(under)), mix(greenOf(over), greenOf(under)),
                                  mix(blueOf(over), blueOf(under)), 0);
            }
        }
    });
}

// Copies real pixels from the top left corner, as many as both sides have; the rest of a larger
// image stays untouched. Alpha is set to full, because the buffer's own is not kept.
void DibOffscreenBuffer::copyToImage(Image& image) {
    const TargetBitmap from = target();
    const int columns = std::min(image.width(), from.width);
    for (int y = 0; y < std::min(image.height(), from.height); ++y) {
        const auto* pixels = reinterpret_cast<const uint32_t*>(from.bits + size_t(y) * from.stride);
        std::transform(pixels, pixels + columns, image.row(y),
                       [](uint32_t pixel) { return pixel | 0xff000000; });
    }
}

void DibOffscreenBuffer::copyRectToMagickImage(const OvRect& rect, const OvColour& key, MagickImage& image) {
    const int left = std::max(toPixel(rect.x), 0);
    const int top = std::max(toPixel(rect.y), 0);
    const TargetBitmap from = target();
    const int right = std::min({toPixel(rect.x + rect.w), from.width - 1, int(image.columns()) - 1});
    const int bottom = std::min({toPixel(rect.y + rect.h), from.height - 1, int(image.rows()) - 1});
    if (right <= left || bottom <= top) return;
    const uint32_t keyPixel = makePixel(key.r, key.g, key.b, 0);
    changePixels(image, left, top, right - left, bottom - top, [&](uint32_t* pixels, size_t count, int row) {
        const auto* drawn = reinterpret_cast<const uint32_t*>(from.bits + size_t(row) * from.stride) + left;
        for (size_t i = 0; i < count; ++i) {
            // The top byte is taken off, since the key is made without alpha and would otherwise
            // not match. Pixels in the key colour leave the image as it is; others replace its
            // colour but keep its alpha.
            const uint32_t colour = drawn[i] & 0xffffff;
            if (colour != keyPixel) pixels[i] = (pixels[i] & 0xff000000) | colour;
        }
    });
}

OvColour DibOffscreenBuffer::getPixel(int x, int y) {
    if (x < 0 || y < 0 || x >= m_width || y >= m_height) return OvColour();
    const TargetBitmap from = target();
    // At a scale of 2 the point (10, 5) is read from row 10 and column 20, the first pixel of its
    // block.
    const auto* row = reinterpret_cast<const uint32_t*>(from.bits + size_t(y) * m_scale * from.stride);
    const uint32_t pixel = row[x * m_scale];
    return OvColour(uint8_t(redOf(pixel)), uint8_t(greenOf(pixel)), uint8_t(blueOf(pixel)));
}

// Leaves the pen and brush set to this colour, so whoever draws next must set their own. With
// limits only those areas are cleared, as the rectangle goes through cairo's clip.
void DibOffscreenBuffer::clear(const OvColour& colour) {
    m_pen = {toSurface(colour), 1, Surface::Line::solid};
    m_brush = {toSurface(colour), true};
    drawRectangle(0, 0, m_width, m_height);
}

void DibOffscreenBuffer::drawLine(double x1, double y1, double x2, double y2) {
    const double width = m_pen.width;
    // The box is widened by the pen on each side; a level line would otherwise have no height, and
    // a thick one could reach into a limit unnoticed.
    if (!isWithinLimit({std::min(x1, x2) - width, std::min(y1, y2) - width, std::abs(x2 - x1) + 2 * width,
                        std::abs(y2 - y1) + 2 * width}))
        return;
    m_surface->drawLine(toPixel(x1), toPixel(y1), toPixel(x2), toPixel(y2), m_pen);
}

void DibOffscreenBuffer::drawRectangle(double x, double y, double width, double height) {
    m_surface->drawRectangle(toPixel(x), toPixel(y), toPixel(width), toPixel(height), m_pen, m_brush);
}

void DibOffscreenBuffer::drawPolygonOutline(const ShapePath& path, const Clip& clip) {
    cairo_t* context = m_surface->context();
    // The clip narrows the limit already set, and restoring brings that limit back. It works on
    // drawLine as well, which draws through the same surface.
    cairo_save(context);
    if (clip) {
        cairo_rectangle(context, toPixel(clip->x), toPixel(clip->y), toPixel(clip->w), toPixel(clip->h));
        cairo_clip(context);
    }
    for (size_t i = 0; i < path.size(); ++i) {
        const Point& from = path[i].position;
        // The remainder leads from the last corner back to the first and so closes the outline.
        const Point& to = path[(i + 1) % path.size()].position;
        drawLine(from.x, from.y, to.x, to.y);
    }
    cairo_restore(context);
}

void DibOffscreenBuffer::fillRectangle(double x, double y, double width, double height,
                                       const OvColour& colour, double opacity, const Clip& limit) {
    const int left = toPixel(x), top = toPixel(y);
    const int lastColumn = limit ? std::min(toPixel(limit->x + limit->w), m_width) : m_width;
    const int lastRow = limit ? std::min(toPixel(limit->y + limit->h), m_height) : m_height;
    const int right = std::min(left + toPixel(width), lastColumn);
    const int bottom = std::min(top + toPixel(height), lastRow);
    const int alpha = int(std::clamp(opacity, 0.0, 1.0) * 255);
    const int rest = 255 - alpha;
    // The colour's share is worked out once for all pixels. At an opacity of 0.5 alpha is 127 and
    // the rest 128, so 200 over 100 gives 99 + 50 = 149. Dividing by 256 keeps the sum below 255,
    // so no channel can overflow into the next.
    const int red = colour.r * alpha / 256, green = colour.g * alpha / 256, blue = colour.b * alpha / 256;
    const TargetBitmap to = target();
    const wxRect area(left * m_scale, top * m_scale, (right - left) * m_scale, (bottom - top) * m_scale);
    forEachPart(area, [&](const wxRect& part) {
        for (int row = part.y; row < part.y + part.height; ++row) {
            auto* pixels = reinterpret_cast<uint32_t*>(to.bits + size_t(row) * to.stride);
            for (int column = part.x; column < part.x + part.width; ++column) {
                const uint32_t under = pixels[column];
                pixels[column] =
                    makePixel(redOf(under) * rest / 256 + red, greenOf(under) * rest / 256 + green,
                              blueOf(under) * rest / 256 + blue, 0);
            }
        }
    });
}

void DibOffscreenBuffer::drawImage(const Image& image, double x, double y, double width, double height) {
    fill(ShapePath::fromRect(OvRect(x, y, width, height)), image, nullptr, PolygonTextureFiller::opaque,
         OvRect(0, 0, m_width - 1, m_height - 1));
}

void DibOffscreenBuffer::drawImageRotated(const Image& image, double x, double y, double angle,
                                          const Point& centre) {
    if (angle == 0) return drawBitmap(image, toPixel(x), toPixel(y));  // stays sharp
    ShapePath path = ShapePath::fromRect(OvRect(x, y, image.width(), image.height()));
    path.rotate(angle, centre);
    fill(path, image, nullptr, PolygonTextureFiller::opaque, OvRect(0, 0, m_width - 1, m_height - 1));
}

void DibOffscreenBuffer::fillPolygon(const ShapePath& path, const OvColour& colour, double opacity,
                                     const ImageMask* mask, const Clip& clip) {
    // The opacity is put into the alpha of the one-coloured texture, so the fill itself runs as
    // opaque. The texture is a member and is overwritten by each call.
    m_solidTexture.fill(OvColour(colour.r, colour.g, colour.b, uint8_t(std::clamp(opacity, 0.0, 1.0) * 255)));
    fill(path, m_solidTexture, mask, PolygonTextureFiller::opaque, clip.value_or(wholeArea()));
}

void DibOffscreenBuffer::drawFrameImage(const Image& picture, const OvRect& rect, double angle,
                                        const Point& centre, const Point& pageOrigin, double zoom,
                                        const Clip& clip) {
    ShapePath path = ShapePath::fromRect(rect);
    // The order matters: the centre is given in the same units as the rectangle, before the page's
    // origin is added, and the zoom comes last. A corner at 10 with an origin of 5 and a zoom of 4
    // lands on 60.
    path.rotate(angle, centre);
    path.offset(pageOrigin.x, pageOrigin.y);
    path.scale(zoom);
    fill(path, picture, nullptr, PolygonTextureFiller::opaque, clip.value_or(wholeArea()));
}

void DibOffscreenBuffer::drawPictureWithFrame(const OvPageObject& object, const Image& image, double zoom,
                                              bool useCropOutline, int opacity, const Clip& clip,
                                              const Point& origin, const Point& pageOrigin, int frameKind) {
    ShapePath path = useCropOutline ? object.getCropOutline() : object.getOutline();
    path.offset(origin.x + pageOrigin.x, origin.y + pageOrigin.y);
    path.scale(zoom);
    // Held here until the fill is done, which gets only a bare pointer. It stays null for the
    // uncropped outline or an object without a frame, and the picture is then filled unmasked.
    std::shared_ptr<const ImageMask> mask;
    // The mask is requested for the width in real pixels: 100 mm at a zoom of 4 and a scale of 2
    // ask for 800.
    if (useCropOutline) {
        if (const auto frame = object.getFrameImage(frameKind))
            mask = frame->getMask(object.getRect().w * zoom * m_scale);
    }
    fill(path, image, mask.get(), opacity, clip.value_or(wholeArea()));
}

}  // namespace Ov
