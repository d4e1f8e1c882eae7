#pragma once

#include "layout/rulerbase.h"

namespace Ov {

/// Lies above one of the canvases.
class CanvasHorzRuler : public RulerBase {
public:
    CanvasHorzRuler(CanvasPanel* panel, int canvasNumber);

private:
    const Canvas& getCanvas() const override;
    double getZero(const Canvas& canvas) const override;
    double getLength(const Canvas& canvas) const override;

    const int m_canvasNumber;
};

}  // namespace Ov
