#pragma once

#include "app/layout/rulerbase.h"

namespace Ov {

/// Lies above one of the canvases.
class CanvasHorzRuler : public RulerBase {
public:
    CanvasHorzRuler(CanvasPanel* panel, int canvasNumber);

private:
    const Canvas& getCanvas() const override;

    const int m_canvasNumber;
};

}  // namespace Ov
