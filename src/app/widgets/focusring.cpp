/*
 * Draws a white rounded frame and a thicker one in the highlight colour just outside it, so that
 * one stands out on any picture.
 */
#include "app/widgets/focusring.h"

#include <wx/dc.h>
#include <wx/settings.h>

#include <algorithm>

namespace Ov {

void drawFocusRing(wxDC& dc, wxRect area) {
    // A height of 40 gives 5; below 16 it stays 2, from 80 on 10.
    const int radius = std::clamp(area.height / 8, 2, 10);
    dc.SetBrush(*wxTRANSPARENT_BRUSH);
    dc.SetPen(*wxWHITE_PEN);
    dc.DrawRoundedRectangle(area.Deflate(2), radius);
    dc.SetPen(wxPen(wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT), 2));
    dc.DrawRoundedRectangle(area.Inflate(1), radius);
}

}  // namespace Ov
