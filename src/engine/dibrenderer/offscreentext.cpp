// Texts of the offscreen buffer.
#include <cairo.h>

#include <cmath>

#include "engine/dibrenderer/diboffscreenbuffer.h"
#include "engine/image/screencolour.h"
#include "engine/text/pagetext.h"
#include "engine/values/textstyledef.h"

namespace Ov {
namespace {

double heightOf(const TextLayout::Metrics& metrics) {
    return metrics.ascent + metrics.descent;
}

void setColour(cairo_t* context, const OvColour& colour) {
    cairo_set_source_rgb(context, colour.r / 255.0, colour.g / 255.0, colour.b / 255.0);
}

}  // namespace

void DibOffscreenBuffer::drawText(const wxString& text, double x, double y) {
    const double em = m_font.pointSize * TextLayout::pixelsPerPoint;
    // A generous guess instead of measuring: 10 letters with an em of 16 get a box of 352 x 48
    // that starts 16 to the left and above. A text is skipped only when even this box misses the
    // limited areas.
    if (!isWithinLimit({x - em, y - em, (text.length() + 1) * 2 * em, 3 * em})) return;
    setColour(m_surface->context(), m_textColour);
    TextLayout::draw(m_surface->context(), text, m_font, std::trunc(x), std::trunc(y));
}

int DibOffscreenBuffer::getCharHeight() const {
    return int(std::lround(heightOf(TextLayout::measureFont(m_font))));
}

DibOffscreenBuffer::TextExtent DibOffscreenBuffer::getTextExtent(const wxString& text) const {
    const TextLayout::Metrics metrics = TextLayout::measureFont(m_font);
    // The width is rounded up so that the text fits into it: 41.2 becomes 42. Height and descent
    // go to the nearest pixel.
    return {int(std::ceil(TextLayout::measureWidth(text, m_font))), int(std::lround(heightOf(metrics))),
            int(std::lround(metrics.descent))};
}

OvRect DibOffscreenBuffer::drawTextPlus(const wxString& text, const TextStyleDef& style,
                                        const TextPlace& place) {
    const Font font = style.toOvFont();
    // In millimetres, because drawTextLines multiplies the line's height by the zoom. Nothing is
    // wrapped: a text wider than the box runs over its edge.
    const double height = heightOf(TextLayout::measureFont(font)) / TextLayout::pixelsPerMm;
    return drawTextLines({{text, 0, 0, 0, height}}, style, place);
}

OvRect DibOffscreenBuffer::drawTextLines(const std::vector<WrappedLine>& lines, const TextStyleDef& style,
                                         const TextPlace& place) {
    const Font font = style.toOvFont();
    const TextLayout::Metrics metrics = TextLayout::measureFont(font);
    const double scale = place.zoom * drawnTextScale / TextLayout::pixelsPerMm;  // of all that is measured
    const double x = (place.box.x + place.offset.x) * place.zoom;
    const double y = (place.box.y + place.offset.y) * place.zoom;
    const double width = place.box.w * place.zoom;
    const double height = place.box.h * place.zoom;
    // Where a line of that length begins along an edge of the box.
    const auto start = [&](double edge, double length) {
        // An edge of 100 and a line of 60 give 40, 20 or 0. A line that is too long starts before
        // the box: 120 gives -20 or -10.
        switch (place.alignment) {
            case TextAlignment::right:
                return edge - length;
            case TextAlignment::centre:
                return (edge - length) / 2;
            default:
                return 0.0;
        }
    };

    cairo_t* context = m_surface->context();
    // The outer save takes back clip and colour at the end, the one in the loop each line's shift,
    // turn and scale.
    cairo_save(context);
    if (place.clip) {
        cairo_rectangle(context, std::trunc(place.clip->x), std::trunc(place.clip->y),
                        std::trunc(place.clip->w), std::trunc(place.clip->h));
        cairo_clip(context);
    }
    setColour(context, toScreenColour(style.colour));
    double widest = 0;
    double down = 0;  // from the first line to the current one
    for (const WrappedLine& line : lines) {
        const double length = TextLayout::measureWidth(line.text, font) * scale;
        cairo_save(context);
        if (place.angle == 0) {
            widest = std::max(widest, length);
            cairo_translate(context, x + start(width, length), y + down);
        } else if (place.angle == 90) {
            // Read from above: lines run down the page, the next one stands to the left.
            double across = (width - heightOf(metrics) * scale) / 2;
            // The ink counts from the baseline, which lies the ascent below the line's top. With a
            // width of 40, an ascent of 20, ink from -14 to 0 and scale 1, across is 20 - 13 = 7,
            // and the ink's middle lies at 20.
            if (place.alignment == TextAlignment::centre) {  // by its ink: titles on spines are in capitals
                const TextLayout::Ink ink = TextLayout::inkBounds(line.text, font);
                across = width / 2 - (metrics.ascent + (ink.top + ink.bottom) / 2) * scale;
            }
            cairo_translate(context, x + width - down, y);
            // A quarter turn. From here on x runs down the page and y to the left, which is why
            // the shift along the line comes first in the next call.
            cairo_rotate(context, std::acos(0.0));
            cairo_translate(context, start(height, length), across);
        }
        // Comes last, as the shifts above are in pixels and must not be scaled along.
        cairo_scale(context, scale, scale);
        const double high = line.heightMm * place.zoom;  // letters reach a little beyond their line
        const OvRect ink(x + start(width, length) - high / 2, y + down - high / 2, length + high, 2 * high);
        // Only level text is tested against the limited areas; turned text is drawn without the
        // test.
        if (place.angle == 0 ? isWithinLimit(ink) : place.angle == 90)
            TextLayout::draw(context, line.text, font, 0, 0);
        cairo_restore(context);
        // Skipped lines count too, or the following ones would move up and the answered height
        // would shrink.
        down += high;
    }
    cairo_restore(context);
    // The corner is the box's, not that of the first letter; drawTextInBox relies on this when it
    // aligns its background.
    return OvRect(x, y, widest, down);
}

}  // namespace Ov
