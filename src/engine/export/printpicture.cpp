/*
 * Draws one picture of a page, with its frame, into the page's image. printPicture() turns away
 * pictures that can't show, and PicturePrinter works out on the turned grid which pixels can reach
 * the page. It then prints the photo bare, with a line around it, or with an image frame over or
 * under it. Photo pixels come from loadPicture() by way of loadRows(). They are gathered in layers
 * that drawLayer() turns onto the page, except for a bare level photo, whose rows go straight into
 * it.
 */
#include "engine/export/printpicture.h"

#include "engine/export/layers.h"
#include "engine/export/printphoto.h"
#include "engine/export/renderfailure.h"
#include "engine/image/pixeleffects.h"
#include "engine/media/framestretch.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/translate.h"

namespace Ov::Export {
namespace {

bool isCropOutsidePhoto(const OvRect& crop, const OvRect& photo) {
    constexpr double roundingError = 0.01;  // millimetres
    const auto isInside = [&](double x, double y) {
        return x >= -roundingError && x <= photo.w + roundingError && y >= -roundingError &&
               y <= photo.h + roundingError;
    };
    // A photo without a size counts as outside. The tolerance lets a crop that begins at 100.005
    // on a photo 100 wide still touch it.
    return !(photo.w > 0 && photo.h > 0) ||
           (!isInside(crop.x, crop.y) && !isInside(crop.x + crop.w, crop.y + crop.h));
}

/// Where a whole picture of that size lies when a window of it fills the rectangle.
OvRect placeAround(const OvRect& rect, const OvRect& window, double width, double height) {
    // A window {10, 0, 50, 25} of an 80 by 40 picture that fills {100, 50, 200, 100} is scaled by
    // 4, so the whole lies at {60, 50, 320, 160}. The window must not be empty, as its size
    // divides.
    const double scaleX = rect.w / window.w, scaleY = rect.h / window.h;
    return {rect.x - window.x * scaleX, rect.y - window.y * scaleY, width * scaleX, height * scaleY};
}

/// All places are on the turned grid.
class PicturePrinter {
public:
    PicturePrinter(ExportContext& context, int pageIndex, const OvPicture& picture, const OvRect& rect,
                   Image& page)
        : m_context(context),
          m_pageIndex(pageIndex),
          m_picture(picture),
          m_page(page),
          m_angle(picture.getRotation()),
          m_rect(toTurnedGrid(rect, m_angle)),
          m_reach(reachOfPage(page, m_angle)),
          m_shown(roundToPixels(m_rect).Intersect(m_reach)) {}

    bool print() {
        const FrameType frame = m_picture.getFrameType();
        if (frame.style == FrameType::keyline) return printWithKeyline(frame);
        if (frame.style == FrameType::image) {
            // If the path names no frame, the photo is printed bare.
            if (const auto image = m_context.getFrameImage(frame.path)) return printWithFrame(*image);
        }
        return m_angle == 0 ? printLevel() : draw(loadPhoto(), m_shown);
    }

private:
    bool draw(const Image& layer, const wxRect& place) {
        drawLayer(m_page, layer, place.GetTopLeft(), m_angle);
        // Tells whether there was a layer to draw, which print() passes on as its result.
        return layer.isOk();
    }

    void loadRows(const wxRect& wanted, const WriteRow& write) const {
        // With nothing wanted, the photo isn't even read.
        if (wanted.IsEmpty()) return;
        const OvRect whole = m_picture.getStoredRect();
        loadPicture(m_context, m_pageIndex, m_picture,
                    placeAround(m_rect, m_picture.getLocalRect(), whole.w, whole.h), wanted, write);
    }

    /// Into a layer that has its corner there.
    void loadInto(Image& layer, const wxPoint& corner) const {
        // The rows are counted from the top of m_shown, so they are shifted by its distance from
        // the layer's corner. The layer must hold all of m_shown.
        loadRows(m_shown, [&](int y, const uint32_t* pixels) {
            std::copy_n(pixels, m_shown.width, layer.row(m_shown.y - corner.y + y) + (m_shown.x - corner.x));
        });
    }

    Image loadPhoto() const {
        if (m_shown.IsEmpty()) return {};
        Image photo(m_shown.width, m_shown.height);
        loadInto(photo, m_shown.GetTopLeft());
        return photo;
    }

    /// Most large photos: they go straight into the page, and need no memory of their own.
    bool printLevel() {
        // The rows are written by pointer into the page's memory, so the area must not go past its
        // edges.
        const wxRect area = m_shown.Intersect(wxRect(0, 0, m_page.width(), m_page.height()));
        loadRows(area, [&](int y, const uint32_t* pixels) {
            drawRow(pixels, area.width, m_page.row(area.y + y) + area.x);
        });
        return !area.IsEmpty();
    }

    /// Line and photo become one layer: turned apart, the page would shine through between them.
    bool printWithKeyline(const FrameType& frame) {
        // Whole pixels, and at least one: 0.3 mm at 11.8 pixels per mm is 3.54 and becomes 4,
        // while 0.05 mm is 0.59 and becomes 1.
        const double width = std::max(1.0, std::round(frame.width * m_context.pixelsPerMm()));
        const wxRect inner = roundToPixels(m_rect);
        // Measured from the rounded photo, so that the line is equally wide on all four sides.
        const wxRect framed = roundToPixels({inner.x - width, inner.y - width, inner.width + 2 * width,
                                             inner.height + 2 * width})
                                  .Intersect(m_reach);
        if (framed.IsEmpty()) return false;
        const OvColour colour = m_context.convertColour(frame.colour);
        Image layer(framed.width, framed.height);
        // The line is what the photo leaves of this fill. The photo's pixels replace the colour
        // instead of being blended with it, so the line's colour doesn't show through a
        // translucent photo.
        layer.fill({colour.r, colour.g, colour.b});
        loadInto(layer, framed.GetTopLeft());
        return draw(layer, framed);
    }

    bool printWithFrame(const PrintFrame& frame) {
        bool shows = frame.under && drawFrame(frame);
        {
            // The block frees the photo before a frame on top needs a layer of its own.
            Image photo = loadPhoto();
            if (frame.mask && photo.isOk()) {
                const auto stretch = FrameStretch::fit(frame.window, frame.middle, m_rect);
                // The mask covers only the frame's window, so the middle is taken relative to
                // that, and the strips are laid out over m_rect.
                const FrameMiddle middle = middleInWindow(frame.middle, frame.window);
                const wxSize size(frame.mask->width(), frame.mask->height());
                for (const FrameStrip& strip : findFrameStrips(stretch, middle, size, m_rect, m_shown))
                    applyMask(photo, *frame.mask, strip);
            }
            shows |= draw(photo, m_shown);
        }
        // drawFrame() stands first because a true shows would otherwise skip it, and the frame on
        // top would be missing.
        return (!frame.under && drawFrame(frame)) || shows;
    }

    bool drawFrame(const PrintFrame& frame) {
        const Image& picture = frame.picture;
        if (!picture.isOk() || frame.window.w <= 0 || frame.window.h <= 0) return false;
        m_context.checkCancel();
        const auto stretch = FrameStretch::fit(frame.window, frame.middle, m_rect);
        // Placed so that the window, after stretching, falls exactly on the photo's rectangle. The
        // size includes what the stretching adds across and down.
        const OvRect place = placeAround(m_rect, stretch.apply(frame.window),
                                         picture.width() + stretch.across, picture.height() + stretch.down);
        // Cut to what can reach the page and not to m_shown, as the frame may extend beyond the
        // photo.
        const wxRect wanted = roundToPixels(place).Intersect(m_reach);
        if (wanted.IsEmpty()) return false;
        Image layer(wanted.width, wanted.height);
        const wxSize size(picture.width(), picture.height());
        // Each strip has its own scale, so it gets its own scaler and is copied to its position in
        // the common layer.
        for (const FrameStrip& strip : findFrameStrips(stretch, frame.middle, size, place, wanted)) {
            const wxPoint corner = strip.pixels.GetTopLeft() - wanted.GetTopLeft();
            const ScaledWindow window({size.x, size.y}, strip.place, strip.pixels);
            window.scale([&](int y) { return picture.row(y) + window.source().x; },
                         [&](int y, const uint32_t* pixels) {
                             std::copy_n(pixels, strip.pixels.width, layer.row(corner.y + y) + corner.x);
                         });
        }
        return draw(layer, wanted);
    }

    void applyMask(Image& photo, const ImageMask& mask, const FrameStrip& strip) const {
        const wxPoint corner = strip.pixels.GetTopLeft() - m_shown.GetTopLeft();
        const ScaledWindow window({mask.width(), mask.height()}, strip.place, strip.pixels);
        std::vector<uint32_t> row(size_t(window.source().width));
        const RowOf maskRow = [&](int y) {
            const uint8_t* bytes = mask.bytes() + size_t(y) * mask.width() + window.source().x;
            // The scaler works on 32-bit pixels, so each mask byte travels in the blue channel,
            // with full alpha, and is taken out again below.
            std::transform(bytes, bytes + row.size(), row.begin(),
                           [](int shown) { return makePixel(0, 0, shown, 255); });
            return row.data();
        };
        window.scale(maskRow, [&](int y, const uint32_t* shown) {
            // Only the alpha changes: 200 under a mask value of 128 becomes 200 * 128 / 255 = 100,
            // and under 255 it stays 200.
            for (uint32_t& pixel : std::span(photo.row(corner.y + y) + corner.x, size_t(strip.pixels.width)))
                pixel = (pixel & 0xffffff) | uint32_t(alphaOf(pixel) * blueOf(*shown++) / 255) << 24;
        });
    }

    ExportContext& m_context;
    const int m_pageIndex;
    const OvPicture& m_picture;
    Image& m_page;
    // This and the members below are initialised in the order of declaration, each from those
    // before it, so they must not be reordered.
    const double m_angle;
    const OvRect m_rect;
    const wxRect m_reach;
    const wxRect m_shown;  // the photo's pixels that can reach the page
};

}  // namespace

bool printPicture(ExportContext& context, int pageIndex, const OvPicture& picture, const OvRect& rect,
                  Image& page) {
    const wxString& path = picture.getImageReference().path;
    // A photo that couldn't be read when it was placed has no size, and must not pass unnoticed.
    if (!picture.isSizeKnown()) throw unreadablePhotos("\n\n" + path);
    // Places less than a pixel wide or high are skipped too. The negated test also catches sizes
    // that aren't numbers.
    if (!(rect.w >= 1 && rect.h >= 1) ||
        isCropOutsidePhoto(picture.getLocalRect(), picture.getStoredRect())) {
        context.appendLogLine(wxString::Format(
            "page %d pic %s NOT exported because cropRect is entirely outside scaleRect", pageIndex, path));
        return false;
    }
    // False means that no layer had pixels to draw. That is logged and returned, not thrown.
    if (PicturePrinter(context, pageIndex, picture, rect, page).print()) return true;
    wxLogMessage("%s", translate(picture.getFrameType().style == FrameType::image
                                     ? "Export Error: blatImageAndFrame Invalid Rect in '%s' =  %s"
                                     : "Export Error: blatImage Invalid Rect in '%s' =  %s",
                                 path, picture.getRotatedBounds().toDisplayText()));
    return false;
}

}  // namespace Ov::Export
