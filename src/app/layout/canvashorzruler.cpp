/*
 * Ties a horizontal ruler to a canvas by its number, which the panel resolves at each call.
 */
#include "app/layout/canvashorzruler.h"

#include "app/layout/canvaspanel.h"

namespace Ov {

CanvasHorzRuler::CanvasHorzRuler(CanvasPanel* panel, int canvasNumber)
    : RulerBase(panel, wxHORIZONTAL), m_canvasNumber(canvasNumber) {}

const Canvas& CanvasHorzRuler::getCanvas() const {
    return *m_panel->getCanvas(m_canvasNumber);
}

}  // namespace Ov
