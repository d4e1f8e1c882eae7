#pragma once

#include <wx/string.h>

#include <vector>

typedef struct _cairo cairo_t;

namespace Ov {

/// One face at one size, as plain values.
struct FontSpec {
    wxString face;
    double pointSize = 10;
    int weight = 400;  ///< 100 (thin) to 900 (black)
    bool italic = false;
    bool underlined = false;

    bool operator==(const FontSpec&) const = default;
};

/// Wraps, measures and draws text, on any thread. All lengths are pixels at 96 dpi, whatever the screen has,
/// so a text breaks into the same lines on every screen and in print.
class TextLayout {
public:
    static constexpr double dpi = 96;
    static constexpr double pixelsPerMm = dpi / 25.4;
    static constexpr double pixelsPerPoint = dpi / 72;

    struct Line {
        wxString text;  ///< without the line end and the blanks before it
        double width = 0;
        double height = 0;
    };
    struct Metrics {
        double ascent = 0;  ///< from the top of a line down to its baseline
        double descent = 0;
    };
    /// What the ink covers, from the start of the baseline; up is negative.
    struct Ink {
        double left = 0;
        double top = 0;
        double right = 0;
        double bottom = 0;
    };

    /// At least one line. Breaks at words, within a word only when it is wider than the box.
    static std::vector<Line> wrap(const wxString& text, const FontSpec& font, double width);
    static double measureWidth(const wxString& line, const FontSpec& font);
    static Metrics measureFont(const FontSpec& font);
    static Ink inkBounds(const wxString& line, const FontSpec& font);
    /// One line in the context's colour, its top left corner at (x, y). A unit of the context is a pixel at
    /// 96 dpi: scale or turn the context to draw larger, in points or rotated.
    static void draw(cairo_t* context, const wxString& line, const FontSpec& font, double x, double y);
};

}  // namespace Ov
