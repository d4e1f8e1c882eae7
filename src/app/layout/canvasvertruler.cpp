/*
 * Lets the ruler measure the canvas that the panel has as current.
 */
#include "app/layout/canvasvertruler.h"

#include "app/layout/canvaspanel.h"

namespace Ov {

const Canvas& CanvasVertRuler::getCanvas() const {
    return *m_panel->getCurrentCanvas();
}

}  // namespace Ov
