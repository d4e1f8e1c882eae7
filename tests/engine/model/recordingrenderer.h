/*
 * Takes the place of the screen, the PDF page and the page image in tests and notes what is drawn
 * on them. Each of the three classes joins an engine interface with Drawing, so a test reads
 * texts, lines and fills from the same lists whatever the target was. Entries stay in the order of
 * the calls and are not cleared here, so a drawing that is to be checked alone needs a new object.
 */
#pragma once

#include <vector>

#include "engine/model/objects/ovpageobject.h"
#include "engine/model/pageimage.h"
#include "engine/model/pdfpage.h"
#include "engine/values/textstyledef.h"

/// What was drawn, in page units, whichever way it was drawn.
struct Drawing {
    struct Text {
        wxString text;
        OvRect box;
        TextStyleDef style;
        TextAlignment alignment;
        // Filled in for text objects on the screen; the other ways of drawing text leave it at 0.
        double rotation = 0;
    };
    struct Line {
        double x1, y1, x2, y2;
        OvColour colour;
        double width;
    };
    struct Fill {
        OvRect rect;
        OvColour colour;
        double opacity;
    };
    std::vector<Text> texts;
    std::vector<Line> lines;
    std::vector<Fill> fills;

    // Gives the first entry with exactly this text, or null if there is none. The pointer leads
    // into the vector, so it must not be used after more text has been drawn.
    const Text* find(const wxString& text) const {
        for (const auto& drawn : texts) {
            if (drawn.text == text) return &drawn;
        }
        return nullptr;
    }
};

/// A screen whose pixels are millimetres times the zoom.
class RecordingRenderer : public Ov::Renderer, public Drawing {
public:
    // Kept apart from fills because these are device units, with the zoom already multiplied in.
    std::vector<OvRect> deviceRectangles;
    // Holds the latest brush; earlier ones are not remembered.
    Brush brush;

    void drawPictureObject(int, const OvPicture&, double, bool, const Clip&) override {}
    OvRect drawTextObject(const OvPageObject& object, double, const Clip&) override {
        // An object without text of its own is recorded with its default text, so that is what
        // find() has to be given.
        const wxString text = object.getText().empty() ? object.getDefaultText() : object.getText();
        texts.push_back({text, object.getRect(), object.getTextStyle().getStyle(), object.getTextAlignment(),
                         object.getRotation()});
        return {};
    }
    void drawObjectFrame(const OvPageObject&, double, const Clip&) override {}
    void fillPolygon(const ShapePath&, const OvColour&, double, double, const Ov::ImageMask*,
                     const Clip&) override {}
    void drawPolygon(const ShapePath&, double, const Clip&) override {}
    void fillRectangle(const OvRect& rect, const OvColour& colour, double opacity) override {
        fills.push_back({rect, colour, opacity});
    }
    void drawLine(double x1, double y1, double x2, double y2) override {
        // The call brings no colour or width, so the line gets those of the last setPenWidth.
        // Before the first such call the width is 0.
        lines.push_back({x1, y1, x2, y2, m_lineColour, m_lineWidth});
    }
    OvRect drawStyledText(const wxString& text, const OvRect& box, const TextStyleDef& style,
                          TextAlignment alignment, double, const Clip&) override {
        texts.push_back({text, box, style, alignment});
        return {};
    }
    OvRect drawTextInBox(const wxString& text, const OvRect& box, const TextStyleDef& style,
                         TextAlignment alignment, double, const Clip&, const OvColour& background,
                         double opacity) override {
        // One call leaves an entry in both lists, the background in fills and the words in texts.
        fills.push_back({box, background, opacity});
        texts.push_back({text, box, style, alignment});
        return {};
    }
    Ov::Point pageToDevice(const Ov::Point& point, double zoom) const override {
        return {point.x * zoom, point.y * zoom};
    }
    void drawRectangleDevice(double x, double y, double w, double h) override {
        deviceRectangles.emplace_back(x, y, w, h);
    }
    void drawText(const wxString&, double, double, bool) override {}
    // A fixed height, so results do not depend on the fonts of the machine.
    int getCharHeight() const override { return 10; }
    // Ignored, so a pen set this way does not show in the recorded lines; setPenWidth does.
    void setPen(const Pen&) override {}
    void setPenWidth(const OvColour& colour, double points) override {
        m_lineColour = colour;
        m_lineWidth = points;
    }
    void setBrush(const Brush& value) override { brush = value; }
    void setFont(const Ov::Font&) override {}
    void setTextColour(const OvColour&) override {}

private:
    OvColour m_lineColour;
    double m_lineWidth = 0;
};

class RecordingPdfPage : public Ov::PdfPage, public Drawing {
public:
    void drawText(const TextStyleDef& style, const wxString& text, const Ov::Point& topLeft, double width,
                  TextAlignment alignment) override {
        // Empty texts leave no entry. The call names a width but no height, so the box is recorded
        // with height 0.
        if (!text.empty()) texts.push_back({text, {topLeft.x, topLeft.y, width, 0}, style, alignment});
    }
    // Unlike on the screen, colour and width come with each line, and no pen has to be remembered.
    void drawLine(double x1, double y1, double x2, double y2, const OvColour& colour,
                  double lineWidth) override {
        lines.push_back({x1, y1, x2, y2, colour, lineWidth});
    }
    void fillRect(const OvRect& rect, const OvColour& colour, double opacity) override {
        fills.push_back({rect, colour, opacity});
    }
    void fillTextBackground(const TextStyleDef&, const wxString&, const Ov::Point& topLeft, TextAlignment,
                            const OvColour& colour, double extraWidth) override {
        // The recorded width is the extra width alone, without that of the text, and the height is
        // 0. A test can rely on the corner and the colour, not on the extent.
        fills.push_back({{topLeft.x, topLeft.y, extraWidth, 0}, colour, 1});
    }
};

class RecordingPageImage : public Ov::PageImage, public Drawing {
public:
    // Reports success without noting anything, so pictures do not appear in the lists.
    bool renderPicture(const OvPicture&) override { return true; }
    // Recorded with opacity 1, which lets a test compare plain and blended fills in one list.
    void fillRect(const OvRect& rect, const OvColour& colour) override { fills.push_back({rect, colour, 1}); }
    void blendRect(const OvRect& rect, const OvColour& colour, double opacity) override {
        fills.push_back({rect, colour, opacity});
    }
};
