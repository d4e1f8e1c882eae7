/*
 * Paints a small dark triangle, point up, in a window whose background follows the colour scheme.
 */
#include "app/layout/canvasactivemarker.h"

#include <wx/dcclient.h>

namespace Ov {

CanvasActiveMarker::CanvasActiveMarker(wxWindow* parent)
    : wxWindow(parent, wxID_ANY, wxDefaultPosition, wxSize(width, height), 0, "panel") {
    // Sets the first colour; later switches call it again.
    CanvasActiveMarker::onSwitch();
    Bind(wxEVT_PAINT, &CanvasActiveMarker::OnPaint, this);
}

void CanvasActiveMarker::onSwitch() {
    SetBackgroundColour(getColour(SwitchColourId::layoutPanel));
}

void CanvasActiveMarker::OnPaint(wxPaintEvent&) {
    wxPaintDC dc(this);
    const wxColour colour(53, 53, 53);
    dc.SetPen(colour);
    dc.SetBrush(colour);
    const int space = GetClientSize().x;
    // With width 10 and margin 2 this is int(9.07) = 9, so the triangle spans y 2 to 9 in a window
    // 11 high.
    constexpr int bottom = int(width * 0.707 + margin);
    const wxPoint corners[] = {
        {space / 2, margin}, {(space - width) / 2, bottom}, {(space + width) / 2, bottom}};
    dc.DrawPolygon(3, corners);
}

}  // namespace Ov
