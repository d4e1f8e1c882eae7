#pragma once

#include "app/layout/gestures/gesture.h"

namespace Ov {

class CanvasPanel;

/// A press with the text tool. It draws out a new box; on a text that is there already it edits that.
class TextBoxGesture : public Gesture {
public:
    static constexpr double widthOfClick = 200;  // pixels

    /// `text` is the index of the object whose text was pressed, or -1. So is `dayText` for all of a day: a
    /// mere click writes there, while a box that is drawn is free.
    TextBoxGesture(CanvasPanel& panel, int page, int text, const Point& pixel, int dayText = -1)
        : m_panel(panel), m_page(page), m_text(text), m_dayText(dayText), m_start(pixel), m_end(pixel) {}

    void step(const Point& pixel) override { m_end = isStillClick(m_start, pixel) ? m_start : pixel; }
    void draw(MarkList& marks) const override;
    void finish() override;

private:
    CanvasPanel& m_panel;
    const int m_page;
    const int m_text;
    const int m_dayText;
    const Point m_start;
    Point m_end;
};

}  // namespace Ov
