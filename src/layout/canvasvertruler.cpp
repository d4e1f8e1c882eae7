#include "layout/canvasvertruler.h"

#include "dibrenderer/canvasdibrenderer.h"
#include "layout/canvas.h"
#include "layout/canvaspanel.h"

namespace Ov {

const Canvas& CanvasVertRuler::getCanvas() const {
    return *m_panel->getCurrentCanvas();
}

double CanvasVertRuler::getZero(const Canvas& canvas) const {
    return canvas.getRenderer().pageOrigin().y;
}

double CanvasVertRuler::getLength(const Canvas& canvas) const {
    return canvas.getPageSizeRect().h;
}

}  // namespace Ov
