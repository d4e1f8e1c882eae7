/*
 * Lets the same calendar drawing code run on a Renderer or a PdfPage: callers give lines and
 * styled text to the abstract sheet, and each subclass forwards them to the target it was built
 * with. The subclasses hold references only, so the renderer, its options and the page must
 * outlive the sheet.
 */
#pragma once

#include "engine/model/objects/ovpageobject.h"
#include "engine/model/pdfpage.h"

namespace Ov {

/// Where month grids and diary weeks draw themselves: the screen and print differ in a few measures only.
class CalendarSheet {
public:
    virtual ~CalendarSheet() = default;
    virtual void drawLine(double x1, double y1, double x2, double y2, const OvColour& colour,
                          double points) = 0;
    virtual void drawText(const wxString& text, const OvRect& box, const TextStyleDef& style,
                          TextAlignment alignment) = 0;
};

class ScreenCalendarSheet : public CalendarSheet {
public:
    ScreenCalendarSheet(Renderer& renderer, const DrawOptions& options)
        : m_renderer(renderer), m_options(options) {}

    void drawLine(double x1, double y1, double x2, double y2, const OvColour& colour,
                  double points) override {
        // The renderer's line call takes no colour or width, so the pen has to be set before it
        // each time.
        m_renderer.setPenWidth(colour, points);
        m_renderer.drawLine(x1, y1, x2, y2);
    }
    void drawText(const wxString& text, const OvRect& box, const TextStyleDef& style,
                  TextAlignment alignment) override {
        m_renderer.drawStyledText(text, box, style, alignment, m_options.zoom, m_options.clip);
    }

private:
    Renderer& m_renderer;
    const DrawOptions& m_options;
};

class PrintCalendarSheet : public CalendarSheet {
public:
    explicit PrintCalendarSheet(PdfPage& page) : m_page(page) {}

    void drawLine(double x1, double y1, double x2, double y2, const OvColour& colour,
                  double points) override {
        m_page.drawLine(x1, y1, x2, y2, colour, points);
    }
    void drawText(const wxString& text, const OvRect& box, const TextStyleDef& style,
                  TextAlignment alignment) override {
        // Only the corner and width of the box reach the page; its height is dropped here, while
        // the screen gets the whole box.
        m_page.drawText(style, text, {box.x, box.y}, box.w, alignment);
    }

private:
    PdfPage& m_page;
};

}  // namespace Ov
