#pragma once

#include <wx/string.h>

#include "engine/values/ovcolour.h"
#include "engine/values/ovrect.h"
#include "engine/values/point.h"
#include "engine/values/textalignment.h"

class TextStyleDef;

namespace Ov {

/// The current page of a PDF document, as page objects see it: real texts and lines over the page's image.
/// Places are millimetres from the page's top left corner, line widths points.
class PdfPage {
public:
    virtual ~PdfPage() = default;

    virtual void drawText(const TextStyleDef& style, const wxString& text, const Point& topLeft, double width,
                          TextAlignment alignment) = 0;
    virtual void drawLine(double x1, double y1, double x2, double y2, const OvColour& colour,
                          double lineWidth) = 0;
    virtual void fillRect(const OvRect& rect, const OvColour& colour, double opacity) = 0;
    /// The box behind one line of text, wider than the text by the extra width.
    virtual void fillTextBackground(const TextStyleDef& style, const wxString& text, const Point& topLeft,
                                    TextAlignment alignment, const OvColour& colour, double extraWidth) = 0;
};

}  // namespace Ov
