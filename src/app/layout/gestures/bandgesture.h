#pragma once

#include <functional>

#include "app/layout/gestures/gesture.h"
#include "engine/model/page/pageselection.h"

namespace Ov {

class CanvasPanel;

/// Selects what a band touches. A shaky click draws none.
class BandGesture : public Gesture {
public:
    /// `finished` is told whether there has been a band.
    BandGesture(CanvasPanel& panel, const Point& pixel, std::function<void(bool hasBand)> finished);

    void step(const Point& pixel) override;
    void draw(MarkList& marks) const override;
    void finish() override { m_finished(m_hasBand); }
    void cancel() override;

private:
    CanvasPanel& m_panel;
    const std::function<void(bool)> m_finished;
    const PageSelection m_selection;  // at the press
    const Point m_start;
    Point m_end;
    bool m_hasBand = false;
};

}  // namespace Ov
