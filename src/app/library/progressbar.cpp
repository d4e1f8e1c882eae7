/*
 * Draws a bar whose filled part shows the value as a share of the range, with a label in its
 * middle. The setters store what they are given and ask for a repaint; onPaint works out the rest
 * from the stored fields. The shortening of the label also serves the names in the grid.
 */
#include "app/library/progressbar.h"

#include <wx/dcclient.h>
#include <wx/settings.h>

namespace Ov {

ProgressBar::ProgressBar(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                         int range, int value, bool showLabel, const wxString& label)
    : wxWindow(parent, id, position, size, 0, "panel"),
      m_range(range),
      m_value(value),
      m_showLabel(showLabel),
      m_label(label) {
    SetMinSize(size);
    SetFont(GetFont().Smaller());
    SetBackgroundColour(wxColour(128, 138, 146));  // the label is white
    Bind(wxEVT_PAINT, &ProgressBar::onPaint, this);
}

void ProgressBar::setRange(int range) {
    m_range = range;
    Refresh();
}

void ProgressBar::setValue(int value) {
    m_value = value;
    Refresh();
}

void ProgressBar::SetLabel(const wxString& label) {
    m_label = label;
    Refresh();
}

void ProgressBar::onPaint(wxPaintEvent&) {
    wxPaintDC dc(this);
    const wxSize size = GetClientSize();
    const wxColour colour = wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT);
    // A value of 5 in a range of 20 fills a quarter. A range of 0 is taken as 1, and a value
    // beyond the range fills the bar without running over.
    const double share = std::min(1.0, std::abs(double(m_value) / (m_range ? m_range : 1)));
    dc.SetPen(colour);
    dc.SetBrush(colour);
    dc.DrawRectangle(0, 0, int(size.x * share), size.y);
    if (!m_showLabel) return;

    dc.SetFont(GetFont());
    const wxString text = shortenToFit(dc, m_label, size.x);
    int width = 0, height = 0, descent = 0;
    dc.GetTextExtent(text, &width, &height, &descent);
    const wxPoint place(size.x / 2 - width / 2, size.y / 2 - (descent + height) / 2);
    dc.SetTextForeground(*wxBLACK);
    // A dark copy one pixel off, drawn first so that the white text lies over it.
    dc.DrawText(text, place + wxPoint(1, 1));
    dc.SetTextForeground(*wxWHITE);
    dc.DrawText(text, place);
}

wxString shortenToFit(const wxDC& dc, wxString text, int width) {
    if (dc.GetTextExtent(text).x <= width) return text;
    wxArrayInt ends;
    dc.GetPartialTextExtents(text, ends);
    const int room = width - dc.GetTextExtent("...").x;
    // Counts the characters that end within the room: ends at 10, 20, 30 and 40 with a room of 26
    // keep two.
    return text.Left(size_t(std::upper_bound(ends.begin(), ends.end(), room) - ends.begin())) + "...";
}

}  // namespace Ov
