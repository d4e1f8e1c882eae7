/*
 * Turns the runs of a line that use a colour font into images on a PDF page.
 * extractColouredLetters goes through the runs, lets drawAsImage paint the coloured ones and
 * empties their glyphs, so that the caller can draw the remaining line as text. A conversion given
 * to setLetterColours travels with the surface, found by the address of conversionKey, and must be
 * there before letters are drawn. Without one the pixels stay as cairo made them.
 */
#include "engine/platform/colouredletters.h"

#include <cairo-ft.h>
#include <pango/pangocairo.h>

#include <algorithm>
#include <cmath>
#include <memory>

namespace Ov {
namespace {

constexpr double printDpi = 300;

const cairo_user_data_key_t conversionKey{};

double toUnits(int pangoUnits) {
    // The cast comes before the division to keep fractions: with 1024 Pango units to one, 1536
    // gives 1.5.
    return static_cast<double>(pangoUnits) / PANGO_SCALE;
}

bool isColoured(const PangoLayoutRun& run) {
    auto* font = PANGO_CAIRO_FONT(run.item->analysis.font);
    cairo_scaled_font_t* scaled = pango_cairo_font_get_scaled_font(font);
    const FT_Face face = scaled ? cairo_ft_scaled_font_lock_face(scaled) : nullptr;
    // No face means that nothing was locked, so there is nothing to unlock. After a successful
    // lock the unlock must follow on every path.
    if (!face) return false;
    const bool isColoured = FT_HAS_COLOR(face);
    cairo_ft_scaled_font_unlock_face(scaled);
    return isColoured;
}

/// Cairo's pixels are multiplied by their opacity.
void convert(cairo_surface_t* image, const ConvertPixels& convertPixels) {
    // Cairo asks for a flush before its pixels are touched directly and for mark_dirty afterwards,
    // or it may work with stale ones.
    cairo_surface_flush(image);
    const int width = cairo_image_surface_get_width(image);
    const auto eachChannel = [](uint32_t pixel, auto change) {
        uint32_t result = pixel & 0xff000000;
        // The opacity in the top byte stays, and each result is held to 255, or it would spill
        // into the next channel.
        for (const int shift : {0, 8, 16})
            result |= std::min(change(pixel >> shift & 255, pixel >> 24), 255u) << shift;
        return result;
    };
    for (int y = 0; y < cairo_image_surface_get_height(image); ++y) {
        auto* row = reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(image) +
                                                y * cairo_image_surface_get_stride(image));
        const std::span<uint32_t> pixels(row, static_cast<size_t>(width));
        for (uint32_t& pixel : pixels) {
            // The conversion needs colours free of opacity. At opacity 128 a value of 64 becomes
            // (64 * 255 + 64) / 128 = 128, and the way back gives (128 * 128 + 127) / 255 = 64.
            // Opacity 0 holds no colour and must not divide.
            pixel = eachChannel(pixel, [](uint32_t value, uint32_t opacity) {
                return opacity ? (value * 255 + opacity / 2) / opacity : 0;
            });
        }
        convertPixels(pixels);
        for (uint32_t& pixel : pixels) {
            pixel = eachChannel(
                pixel, [](uint32_t value, uint32_t opacity) { return (value * opacity + 127) / 255; });
        }
    }
    cairo_surface_mark_dirty(image);
}

void drawAsImage(cairo_t* pdf, const PangoLayoutRun& run, double x, double baseline) {
    double unitX = 1, unitY = 0;
    cairo_user_to_device_distance(pdf, &unitX, &unitY);
    // A PDF's device units are points, 72 to the inch. Without scaling this gives 300 / 72, about
    // 4.17 pixels for a unit. The length of the vector counts, so turned text gets the same
    // resolution.
    const double scale = std::hypot(unitX, unitY) * printDpi / 72;  // pixels for a unit
    PangoFont* font = run.item->analysis.font;
    PangoRectangle ink;
    pango_glyph_string_extents(run.glyphs, font, &ink, nullptr);
    // Whole pixels with a margin: ink from 2.6 with a width of 10.2 gives left 1 and width 14, so
    // the image covers 1 to 15 and the ink ends at 12.8.
    const double left = std::floor(toUnits(ink.x) * scale) - 1, top = std::floor(toUnits(ink.y) * scale) - 1;
    const double width = std::ceil(toUnits(ink.width) * scale) + 3;
    const double height = std::ceil(toUnits(ink.height) * scale) + 3;
    constexpr double largest = 20000;
    // Written as a negation so that a NaN is turned away too, before the casts to int.
    if (!(width < largest && height < largest)) return;

    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> image(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(width), int(height)), cairo_surface_destroy);
    cairo_t* letters = cairo_create(image.get());
    cairo_set_source(letters, cairo_get_source(pdf));  // some of the font's letters may have no colours
    // The shift is in pixels and so comes before the scaling. It brings the ink's corner just
    // inside the image.
    cairo_translate(letters, -left, -top);
    cairo_scale(letters, scale, scale);
    pango_cairo_show_glyph_string(letters, font, run.glyphs);
    cairo_destroy(letters);
    if (const auto* conversion = static_cast<const ConvertPixels*>(
            cairo_surface_get_user_data(cairo_get_target(pdf), &conversionKey)))
        convert(image.get(), *conversion);

    cairo_save(pdf);
    // Here the shift is in the page's units, hence the division. After the next call one pixel of
    // the image measures 1 / scale units.
    cairo_translate(pdf, x + left / scale, baseline + top / scale);
    cairo_scale(pdf, 1 / scale, 1 / scale);
    cairo_set_source_surface(pdf, image.get(), 0, 0);
    cairo_pattern_set_filter(cairo_get_source(pdf), CAIRO_FILTER_NEAREST);  // no "Interpolate" for printers
    cairo_paint(pdf);
    cairo_restore(pdf);
}

}  // namespace

bool hasColouredLetters(PangoLayoutLine* line) {
    for (GSList* item = line->runs; item; item = item->next) {
        if (isColoured(*static_cast<PangoLayoutRun*>(item->data))) return true;
    }
    return false;
}

void setLetterColours(cairo_surface_t* pdf, ConvertPixels convert) {
    const auto release = [](void* conversion) { delete static_cast<ConvertPixels*>(conversion); };
    auto kept = std::make_unique<ConvertPixels>(std::move(convert));
    // The surface owns the conversion only once this succeeds, and then frees it through release.
    // On failure kept still owns it.
    if (cairo_surface_set_user_data(pdf, &conversionKey, kept.get(), release)) throw std::bad_alloc();
    kept.release();
}

void extractColouredLetters(cairo_t* pdf, PangoLayoutLine* line, double x, double baseline) {
    for (GSList* item = line->runs; item; item = item->next) {
        const auto& run = *static_cast<PangoLayoutRun*>(item->data);
        if (isColoured(run)) {
            drawAsImage(pdf, run, x, baseline);
            // Only the glyphs are emptied. Their widths stay, so the sum below and the text after
            // them keep their places.
            for (int i = 0; i < run.glyphs->num_glyphs; ++i) run.glyphs->glyphs[i].glyph = PANGO_GLYPH_EMPTY;
        }
        x += toUnits(pango_glyph_string_get_width(run.glyphs));
    }
}

}  // namespace Ov
