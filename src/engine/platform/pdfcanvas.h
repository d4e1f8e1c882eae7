#pragma once

#include <wx/string.h>

#include <cstdint>
#include <exception>
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "engine/platform/colouredletters.h"
#include "engine/platform/surface.h"
#include "engine/platform/textlayout.h"

namespace Ov {

/// Writes a PDF, page after page: shapes, JPEG files as they are, and texts in embedded fonts. Lengths are
/// points from the page's top left corner, colours plain RGB numbers. What a page holds is dropped when it
/// ends. One thread at a time.
class PdfCanvas {
public:
    /// Gets the file piece by piece. What it throws leaves the operation that was writing.
    using Write = std::function<void(std::span<const uint8_t> bytes)>;
    struct Box {
        double x, y, width, height;
    };
    enum class Cap { butt, round, square };
    struct Paint {
        Surface::Colour colour;
        double opacity = 1;
        double lineWidth = 1;
        Cap cap = Cap::butt;
    };

    PdfCanvas(Write write, const std::string& title, const std::string& creator);
    /// Without `finish`, nothing more is written.
    ~PdfCanvas();
    PdfCanvas(const PdfCanvas&) = delete;
    PdfCanvas& operator=(const PdfCanvas&) = delete;

    /// The colours of letters that are pictures, such as emoji. Without it they stay in sRGB.
    void convertLetters(ConvertPixels convert);

    /// Ends the page before it.
    void beginPage(double width, double height);
    void finish();

    void fillRect(const Box& box, const Paint& paint);
    /// As one shape, so that viewers treat all alike.
    void fillRects(std::span<const Box> boxes, const Paint& paint);
    void drawLine(double x1, double y1, double x2, double y2, const Paint& paint);
    /// Stretched into the box. What is drawn again under the same name is stored once.
    void drawJpeg(std::vector<uint8_t> jpeg, const std::string& name, const Box& box);
    /// One line whose baseline begins at the point, turned clockwise about it.
    void drawText(const wxString& line, const FontSpec& font, double x, double y, const Paint& paint,
                  double degrees = 0);

private:
    void use(const Paint& paint);
    void check();

    Write m_write;
    std::exception_ptr m_writeFailure;
    cairo_surface_t* m_surface = nullptr;
    cairo_t* m_context = nullptr;
    bool m_isPageOpen = false;
};

}  // namespace Ov
