#include "layout/canvashorzruler.h"

#include "dibrenderer/canvasdibrenderer.h"
#include "layout/canvas.h"
#include "layout/canvaspanel.h"
#include "model/currentdocument.h"
#include "model/ovdoc.h"

namespace Ov {

CanvasHorzRuler::CanvasHorzRuler(CanvasPanel* panel, int canvasNumber)
    : RulerBase(panel, wxHORIZONTAL), m_canvasNumber(canvasNumber) {}

const Canvas& CanvasHorzRuler::getCanvas() const {
    return *m_panel->getCanvas(m_canvasNumber);
}

double CanvasHorzRuler::getZero(const Canvas& canvas) const {
    const int page = canvas.getPageIndex();
    if (page >= 0) return canvas.getRenderer().pageToDevice({}, 1).x;
    // The places on the back cover lie left of 0.
    const auto document = windowDocument();
    return document->getPageRect(page).w + document->getMarginRect(page, 0).x;
}

double CanvasHorzRuler::getLength(const Canvas& canvas) const {
    return canvas.getPageSizeRect().w;
}

}  // namespace Ov
