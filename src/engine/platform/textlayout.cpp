#include "engine/platform/textlayout.h"

#include <pango/pangocairo.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <set>
#include <string>
#include <string_view>

#include "engine/platform/colouredletters.h"
#include "engine/platform/fontcatalogue.h"
#include "engine/platform/keptletters.h"
#include "engine/platform/openfonts.h"
#include "engine/platform/utf8.h"

namespace Ov {
namespace {

template <typename T>
struct Unref {
    void operator()(T* object) const { g_object_unref(object); }
};
template <typename T>
using Object = std::unique_ptr<T, Unref<T>>;

double toPixels(int pangoUnits) {
    return static_cast<double>(pangoUnits) / PANGO_SCALE;
}

/// The text with a square for each letter that no font has. Pango's own stand-in is a box of another size on
/// every device, which in print lies over its neighbours.
std::string withoutUnknownLetters(PangoLayout* layout) {
    std::set<gunichar> unknown;
    for (GSList* line = pango_layout_get_lines_readonly(layout); line; line = line->next) {
        for (GSList* item = static_cast<PangoLayoutLine*>(line->data)->runs; item; item = item->next) {
            const PangoGlyphString* glyphs = static_cast<PangoLayoutRun*>(item->data)->glyphs;
            for (int i = 0; i < glyphs->num_glyphs; ++i) {
                const PangoGlyph glyph = glyphs->glyphs[i].glyph;
                if (glyph != PANGO_GLYPH_EMPTY && glyph & PANGO_GLYPH_UNKNOWN_FLAG)
                    unknown.insert(glyph & ~PANGO_GLYPH_UNKNOWN_FLAG);
            }
        }
    }
    std::string text;
    for (const char* at = pango_layout_get_text(layout); *at;) {
        const char* next = g_utf8_next_char(at);
        text += unknown.contains(g_utf8_get_char(at)) ? "\u25A1" : std::string_view(at, next - at);
        at = next;
    }
    return text;
}

struct Underline {
    double top;  ///< below the baseline
    double thickness;
};

/// Pango's objects serve one thread each. Fonts are neither hinted nor rounded to pixels: only so do widths
/// grow with the scale, and lines fit in print as they do on the screen.
class Engine {
public:
    static Engine& ofThisThread() {
        thread_local Engine engine;
        return engine;
    }

    PangoLayout* measure(const std::string& text, const FontSpec& font, double width = -1) {
        return prepare(measuring_.get(), text, font, width);
    }

    PangoLayout* draw(cairo_t* context, const std::string& text, const FontSpec& font) {
        pango_cairo_update_context(context, pango_layout_get_context(drawing_.get()));
        pango_layout_context_changed(drawing_.get());
        return prepare(drawing_.get(), text, font, -1);
    }

    TextLayout::Metrics metrics(const FontSpec& font) {
        PangoContext* context = pango_layout_get_context(measuring_.get());
        PangoFontMetrics* metrics = pango_context_get_metrics(context, describe(font), nullptr);
        const TextLayout::Metrics result{toPixels(pango_font_metrics_get_ascent(metrics)),
                                         toPixels(pango_font_metrics_get_descent(metrics))};
        pango_font_metrics_unref(metrics);
        return result;
    }

    Underline underline(const FontSpec& font) {
        constexpr double size = 1000;  // large enough for Pango's rounding to whole pixels not to show
        FontSpec large = font;
        large.pointSize = size / TextLayout::pixelsPerPoint;
        PangoContext* context = pango_layout_get_context(measuring_.get());
        PangoFontMetrics* metrics = pango_context_get_metrics(context, describe(large), nullptr);
        const double scale = font.pointSize * TextLayout::pixelsPerPoint / size;
        const Underline result{-toPixels(pango_font_metrics_get_underline_position(metrics)) * scale,
                               toPixels(pango_font_metrics_get_underline_thickness(metrics)) * scale};
        pango_font_metrics_unref(metrics);
        return result;
    }

private:
    Engine()
        : fonts_(pango_cairo_font_map_new_for_font_type(CAIRO_FONT_TYPE_FT)),
          description_(pango_font_description_new(), pango_font_description_free) {
        keepFontsOpen(fonts_.get());
        keepLetters();
        pango_cairo_font_map_set_resolution(PANGO_CAIRO_FONT_MAP(fonts_.get()), TextLayout::dpi);
        measuring_ = newLayout();
        drawing_ = newLayout();
    }

    Object<PangoLayout> newLayout() const {
        const Object<PangoContext> context(pango_font_map_create_context(fonts_.get()));
        cairo_font_options_t* options = cairo_font_options_create();
        cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
        cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
        cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
        pango_cairo_context_set_font_options(context.get(), options);
        cairo_font_options_destroy(options);
        pango_cairo_context_set_resolution(context.get(), TextLayout::dpi);
        pango_context_set_round_glyph_positions(context.get(), FALSE);
        Object<PangoLayout> layout(pango_layout_new(context.get()));
        pango_layout_set_wrap(layout.get(), PANGO_WRAP_WORD_CHAR);
        return layout;
    }

    const PangoFontDescription* describe(const FontSpec& font) {
        if (font == described_) return description_.get();
        const std::string family = FontCatalogue::familyFor(font.face).utf8_string();
        pango_font_description_set_family(description_.get(), family.c_str());
        // Sizes are in pixels here. Pango takes 0 for "unset", and FreeType fails beyond 2^16.
        const double size = std::clamp(font.pointSize * TextLayout::pixelsPerPoint, 0.01, 20000.0);
        pango_font_description_set_absolute_size(description_.get(), size * PANGO_SCALE);
        pango_font_description_set_weight(description_.get(), static_cast<PangoWeight>(font.weight));
        pango_font_description_set_style(description_.get(),
                                         font.italic ? PANGO_STYLE_ITALIC : PANGO_STYLE_NORMAL);
        described_ = font;
        return description_.get();
    }

    PangoLayout* prepare(PangoLayout* layout, const std::string& text, const FontSpec& font, double width) {
        pango_layout_set_font_description(layout, describe(font));
        const bool wraps = width >= 0 && width < 1e6;
        pango_layout_set_width(layout, wraps ? static_cast<int>(width * PANGO_SCALE) : -1);
        pango_layout_set_text(layout, text.data(), static_cast<int>(text.size()));
        if (pango_layout_get_unknown_glyphs_count(layout) > 0) {
            const std::string shown = withoutUnknownLetters(layout);
            pango_layout_set_text(layout, shown.data(), static_cast<int>(shown.size()));
        }
        return layout;
    }

    Object<PangoFontMap> fonts_;
    Object<PangoLayout> measuring_;
    Object<PangoLayout> drawing_;
    FontSpec described_{.face = {}, .pointSize = -1};
    std::unique_ptr<PangoFontDescription, void (*)(PangoFontDescription*)> description_;
};

bool hasRunFromTheRight(const PangoLayoutLine* line) {
    for (GSList* item = line->runs; item; item = item->next) {
        if (static_cast<PangoLayoutRun*>(item->data)->item->analysis.level % 2) return true;
    }
    return false;
}

/// The words of a line, which is drawn without the paragraph that it comes from. So the hyphen must stand in
/// it, and marks that aren't seen: one that tells the paragraph's direction, where the first word might tell
/// another, and one at either end for signs that lead the way of their neighbours on the lines around.
wxString asLineOfItsOwn(PangoLayout* layout, const PangoLayoutLine* line, int end, bool continues) {
    constexpr std::string_view softHyphen = "\u00AD";
    constexpr wchar_t fromTheLeft = 0x200E, fromTheRight = 0x200F;
    const int start = line->start_index;
    const std::string_view words(pango_layout_get_text(layout) + start, end - start);
    wxString text = wxString::FromUTF8(words.data(), words.size());
    if (continues && words.ends_with(softHyphen)) text.Last() = '-';
    const auto paragraph = PangoDirection(line->resolved_dir);
    if (words.empty() || (paragraph != PANGO_DIRECTION_RTL && !hasRunFromTheRight(line))) return text;

    const auto markFor = [](PangoDirection direction) {
        return wxString(direction == PANGO_DIRECTION_RTL ? fromTheRight : fromTheLeft);
    };
    const auto markAt = [&](int index) {
        const PangoDirection direction = pango_layout_get_direction(layout, index);
        return direction == paragraph ? wxString() : markFor(direction);
    };
    return markFor(paragraph) + markAt(start) + text + markAt(end - 1);
}

/// The width of a part of a line, in either writing direction.
double widthOf(PangoLayoutLine* line, int start, int end) {
    if (start >= end) return 0;
    int* ranges = nullptr;
    int count = 0;
    pango_layout_line_get_x_ranges(line, start, end, &ranges, &count);
    int width = 0;
    for (int i = 0; i < count; ++i) width += ranges[2 * i + 1] - ranges[2 * i];
    g_free(ranges);
    return toPixels(width);
}

bool isPdf(cairo_t* context) {
    return cairo_surface_get_type(cairo_get_target(context)) == CAIRO_SURFACE_TYPE_PDF;
}

bool isSmall(cairo_t* context, const FontSpec& font) {
    constexpr double smallSize = 20;  // pixels
    double x = 0, y = font.pointSize * TextLayout::pixelsPerPoint;
    cairo_user_to_device_distance(context, &x, &y);
    return std::hypot(x, y) < smallSize;
}

/// Letters that are copied stand on whole pixels each, which leaves wide and narrow gaps in small texts.
void fillOutlines(cairo_t* context, PangoLayoutLine* line) {
    const cairo_antialias_t before = cairo_get_antialias(context);
    cairo_set_antialias(context, CAIRO_ANTIALIAS_GRAY);
    pango_cairo_layout_line_path(context, line);
    cairo_fill(context);
    cairo_set_antialias(context, before);
}

/// Level and upright lines stand on whole pixels, which keeps their letters sharp.
void moveToBaseline(cairo_t* context, double x, double y) {
    cairo_matrix_t matrix;
    cairo_get_matrix(context, &matrix);
    cairo_user_to_device(context, &x, &y);
    constexpr double none = 1e-9;
    if (std::abs(matrix.yx) < none) y = std::round(y);
    if (std::abs(matrix.xx) < none) x = std::round(x);
    cairo_device_to_user(context, &x, &y);
    cairo_move_to(context, x, y);
}

/// One for all letters, also those that come from another font, and as thick in print as on the screen.
void drawUnderline(cairo_t* context, const Underline& underline, double x, double baseline, double width) {
    double top = baseline + underline.top, thickness = underline.thickness;
    cairo_matrix_t matrix;
    cairo_get_matrix(context, &matrix);
    if (!isPdf(context) && matrix.yx == 0) {  // sharp, and never too thin to be seen
        top = std::round(matrix.yy * top + matrix.y0);
        thickness = std::max(std::round(matrix.yy * thickness), 1.0);
        top = (top - matrix.y0) / matrix.yy;
        thickness /= matrix.yy;
    }
    cairo_rectangle(context, x, top, width, thickness);
    cairo_fill(context);
}

}  // namespace

std::vector<TextLayout::Line> TextLayout::wrap(const wxString& text, const FontSpec& font, double width) {
    PangoLayout* layout = Engine::ofThisThread().measure(toUtf8(text), font, std::max(width, 0.0));
    const std::string_view bytes = pango_layout_get_text(layout);
    std::vector<Line> lines;
    for (GSList* item = pango_layout_get_lines_readonly(layout); item; item = item->next) {
        auto* line = static_cast<PangoLayoutLine*>(item->data);
        const int start = line->start_index;
        int end = start + line->length;
        while (end > start && (bytes[end - 1] == ' ' || bytes[end - 1] == '\r' || bytes[end - 1] == '\n'))
            --end;
        const bool continues =
            item->next && !static_cast<PangoLayoutLine*>(item->next->data)->is_paragraph_start;
        PangoRectangle box;
        pango_layout_line_get_extents(line, nullptr, &box);
        int height = 0;
        pango_layout_line_get_height(line, &height);
        lines.push_back({asLineOfItsOwn(layout, line, end, continues), widthOf(line, start, end),
                         toPixels(std::max(height, box.height))});
    }
    return lines;
}

double TextLayout::measureWidth(const wxString& line, const FontSpec& font) {
    int width = 0;
    pango_layout_get_size(Engine::ofThisThread().measure(toUtf8(line), font), &width, nullptr);
    return toPixels(width);
}

TextLayout::Metrics TextLayout::measureFont(const FontSpec& font) {
    return Engine::ofThisThread().metrics(font);
}

TextLayout::Ink TextLayout::inkBounds(const wxString& line, const FontSpec& font) {
    PangoLayout* layout = Engine::ofThisThread().measure(toUtf8(line), font);
    PangoRectangle ink;
    pango_layout_line_get_extents(pango_layout_get_line_readonly(layout, 0), &ink, nullptr);
    return {toPixels(ink.x), toPixels(ink.y), toPixels(ink.x + ink.width), toPixels(ink.y + ink.height)};
}

void TextLayout::draw(cairo_t* context, const wxString& line, const FontSpec& font, double x, double y) {
    Engine& engine = Engine::ofThisThread();
    PangoLayout* layout = engine.draw(context, toUtf8(line), font);
    // By the baseline, so that a letter from another font doesn't move the line.
    const double baseline = y + engine.metrics(font).ascent;
    PangoLayoutLine* shown = pango_layout_get_line(layout, 0);
    // A PDF has no pixels to stand on, and its texts must stay texts.
    if (isPdf(context)) {
        extractColouredLetters(context, shown, x, baseline);
        cairo_move_to(context, x, baseline);
        pango_cairo_show_layout_line(context, shown);
    } else {
        moveToBaseline(context, x, baseline);
        if (isSmall(context, font) && !hasColouredLetters(shown)) {
            fillOutlines(context, shown);
        } else {
            pango_cairo_show_layout_line(context, shown);
        }
    }
    if (!font.underlined) return;
    PangoRectangle box;
    pango_layout_line_get_extents(shown, nullptr, &box);
    drawUnderline(context, engine.underline(font), x, baseline, toPixels(box.width));
}

}  // namespace Ov
