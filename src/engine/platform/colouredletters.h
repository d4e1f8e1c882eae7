// Letters that are pictures, such as emoji. A PDF needs them as images, in its own resolution and colours.
#pragma once

#include <cstdint>
#include <functional>
#include <span>

typedef struct _cairo cairo_t;
typedef struct _cairo_surface cairo_surface_t;
typedef struct _PangoLayoutLine PangoLayoutLine;

namespace Ov {

/// Whether any letter of the line comes from a font with colours.
bool hasColouredLetters(PangoLayoutLine* line);

/// Takes pixels from sRGB to the numbers that a file holds. Their fourth byte, the opacity, stays.
using ConvertPixels = std::function<void(std::span<uint32_t> pixels)>;
void setLetterColours(cairo_surface_t* pdf, ConvertPixels convert);

/// Draws them where the line's baseline begins at the point, and takes them out of the line: what is left are
/// outlines, which stay text.
void extractColouredLetters(cairo_t* pdf, PangoLayoutLine* line, double x, double baseline);

}  // namespace Ov
