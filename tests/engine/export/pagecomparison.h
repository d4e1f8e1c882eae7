// Tells whether two pictures of a page, one from the screen and one from a PDF, show the same.
#pragma once

#include <wx/gdicmn.h>

#include "engine/image/colourprofilestore.h"
#include "engine/image/image.h"

namespace Ov::Export::comparison {

inline constexpr double zoom = 3;  // pixels for a millimetre

/// By their index in the store.
const ColourProfile& profile(int index);
Image converted(Image image, int from, int to);

/// Square millimetres in which shapes differ, and in which the colours of even areas do.
struct Difference {
    double shapes = 0;
    double colours = 0;
};

/// Both in sRGB and of the same size.
Difference compare(const Image& screen, const Image& print, const wxRect& ignored);
/// Grids and weeks have measures of their own for print: thinner lines, labels a millimetre or two aside.
Difference compareCalendars(const Image& screen, const Image& print);
/// Some colour may differ: what is translucent is blended in other numbers on the screen than in print.
bool isAlike(const Difference& difference);

}  // namespace Ov::Export::comparison
