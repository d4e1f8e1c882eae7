// The marks by which sheets are cut and folded.
#include "engine/export/qbfdocument.h"
#include "engine/model/doctypes/base.h"

namespace Ov::Export {

void QBFDocument::drawMark(const CoverMark& mark) {
    const bool isLevel = mark.direction == CoverMark::horizontal;
    const Point end{mark.x + (isLevel ? mark.length : 0), mark.y + (isLevel ? 0 : mark.length)};
    // The pen for underneath goes first, or it would cover the coloured line.
    drawLine({mark.x, mark.y}, end, underMarks);
    drawLine({mark.x, mark.y}, end, {mark.colour, 0.5, Cap::square});
}

void QBFDocument::drawMarks(const std::vector<CoverMark>& marks) {
    for (const CoverMark& mark : marks) drawMark(mark);
}

void QBFDocument::drawCornerMarks(const OvRect& sheet, const Pen& pen) {
    // These level marks lie sheetMargin inside the lower and upper edges and run inward from the
    // sides. The upright ones come from the call below, whose rectangle is narrowed by sheetMargin
    // on both sides but keeps the full height.
    for (const double y : {sheet.y + sheetMargin, sheet.y + sheet.h - sheetMargin}) {
        drawLine({sheet.x, y}, {sheet.x + markLength, y}, pen);
        drawLine({sheet.x + sheet.w - markLength, y}, {sheet.x + sheet.w, y}, pen);
    }
    drawAdditionalCoverCropMarks({sheet.x + sheetMargin, sheet.y, sheet.w - 2 * sheetMargin, sheet.h},
                                 markLength, pen);
}

void QBFDocument::drawTrimOutline(const OvRect& sheet, bool whiteLayer) {
    if (whiteLayer) drawCornerMarks(sheet, underMarks);
    drawCornerMarks(sheet, blackMarks);
}

void QBFDocument::drawFoldMarks(const OvRect& sheet, bool atRightEdge) {
    // The fold lies further in than the trim, by the overlap of spanning pages.
    const double inset = sheetMargin + m_context.product.getSpanPagesOverlap();
    const double x = atRightEdge ? sheet.x + sheet.w - inset : sheet.x + inset;
    // Both marks are drawn with one pen before the next, so the grey ends up on top.
    for (const Pen& pen : {underMarks, Pen{lightMarkGrey, 0.5, Cap::butt}}) {
        drawLine({x, sheet.y}, {x, sheet.y + markLength}, pen);
        drawLine({x, sheet.y + sheet.h}, {x, sheet.y + sheet.h - markLength}, pen);
    }
}

void QBFDocument::drawCropMarks(const OvRect& sheet, const OvRect& window) {
    // The window is measured from the top and the marks from the bottom: on a page 300 high, a
    // window at y 50 with height 100 starts at 300 - 50 - 100 = 150.
    drawMarks(marksAroundWindow(
        sheet, {sheet.x + window.x, getPageRect().h - window.y - window.h, window.w, window.h}));
}

void QBFDocument::drawAdditionalCoverCropMarks(const OvRect& rect, double length, const Pen& pen) {
    // Four marks, running inward from the lower and upper edges at both ends of the rectangle.
    for (const double x : {rect.x, rect.x + rect.w}) {
        drawLine({x, rect.y}, {x, rect.y + length}, pen);
        drawLine({x, rect.y + rect.h}, {x, rect.y + rect.h - length}, pen);
    }
}

void QBFDocument::drawSpiralCoverCropMarks(const OvRect& rect, const Pen& pen) {
    drawAdditionalCoverCropMarks(rect, markLength, pen);
    const double middle = rect.x + rect.w / 2;
    // Besides the upright marks at the sides, short level ticks of 2 units show the middle at both
    // trim heights.
    for (const double y : {rect.y + sheetMargin, rect.y + rect.h - sheetMargin})
        drawLine({middle - 1, y}, {middle + 1, y}, pen);
}

}  // namespace Ov::Export
