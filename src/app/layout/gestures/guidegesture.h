#pragma once

#include "app/layout/gestures/gesture.h"

namespace Ov {

class CanvasPanel;

/// A new guide pulled from a ruler, or the one that the document remembers as grabbed.
class GuideGesture : public Gesture {
public:
    GuideGesture(CanvasPanel& panel, const Point& pixel, bool horizontal, bool isNew)
        : m_panel(panel), m_horizontal(horizontal), m_isNew(isNew), m_start(pixel), m_pixel(pixel) {}

    void step(const Point& pixel) override { m_pixel = pixel; }
    void draw(MarkList& marks) const override;
    void finish() override;

private:
    CanvasPanel& m_panel;
    const bool m_horizontal;
    const bool m_isNew;
    const Point m_start;
    Point m_pixel;
};

}  // namespace Ov
