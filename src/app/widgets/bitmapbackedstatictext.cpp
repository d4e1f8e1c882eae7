/*
 * Paints a picture and one line of text over it in a single handler, so the text needs no
 * transparent background of its own. The label is kept here and read at each paint, which is why
 * SetLabel has to ask for a repaint.
 */
#include "app/widgets/bitmapbackedstatictext.h"

#include <wx/dcbuffer.h>

#include "engine/image/brandingimage.h"

namespace Ov {

BitmapBackedStaticText::BitmapBackedStaticText(wxWindow* parent, wxWindowID id, const wxString& label,
                                               const wxBitmap& background, const wxFont& font,
                                               const wxColour& colour, const wxPoint& position,
                                               const wxSize& size, long style)
    : wxWindow(parent, id, position, size, style, "panel"), m_background(background), m_label(label) {
    // wxAutoBufferedPaintDC requires this style, and without it the background could be erased
    // separately and flicker.
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetFont(font);
    SetForegroundColour(colour);
    Bind(wxEVT_PAINT, &BitmapBackedStaticText::onPaint, this);
}

void BitmapBackedStaticText::SetLabel(const wxString& label) {
    m_label = label;
    Refresh();
}

void BitmapBackedStaticText::onPaint(wxPaintEvent&) {
    wxAutoBufferedPaintDC dc(this);
    dc.Clear();
    if (m_background.IsOk()) drawIcon(dc, m_background, {0, 0});
    dc.SetFont(GetFont());
    dc.SetTextForeground(GetForegroundColour());
    // In a window 200 wide, a text of 120 leaves 80: centred it starts at 40, right-aligned at 80.
    const int space = GetSize().x - dc.GetTextExtent(m_label).x;
    int x = 0;
    if (HasFlag(wxALIGN_CENTRE)) {
        x = space / 2;
    } else if (HasFlag(wxALIGN_RIGHT)) {
        x = space;
    }
    dc.DrawText(m_label, x, 0);
}

}  // namespace Ov
