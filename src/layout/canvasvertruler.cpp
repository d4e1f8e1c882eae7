/*
 * Measures on whichever canvas is current, asked anew at each call.
 */
#include "layout/canvasvertruler.h"

#include "layout/canvaspanel.h"

namespace Ov {

const Canvas& CanvasVertRuler::getCanvas() const {
    return *m_panel->getCurrentCanvas();
}

}  // namespace Ov
