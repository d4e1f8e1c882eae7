/*
 * Ties a horizontal ruler to one canvas by its number, which is looked up in the panel at each
 * call.
 */
#include "layout/canvashorzruler.h"

#include "layout/canvaspanel.h"

namespace Ov {

CanvasHorzRuler::CanvasHorzRuler(CanvasPanel* panel, int canvasNumber)
    : RulerBase(panel, wxHORIZONTAL), m_canvasNumber(canvasNumber) {}

const Canvas& CanvasHorzRuler::getCanvas() const {
    return *m_panel->getCanvas(m_canvasNumber);
}

}  // namespace Ov
