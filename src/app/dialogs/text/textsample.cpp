/*
 * Draws one line of text in a given style. show() stores style and text and asks for a repaint;
 * the paint handler works from these two alone.
 */
#include "app/dialogs/text/textsample.h"

#include "engine/image/screencolour.h"
#include "engine/text/readableground.h"

#include <wx/dcclient.h>

#include <algorithm>

namespace Ov {

TextSample::TextSample(wxWindow* parent, wxWindowID id, const wxSize& size, bool centred)
    : wxWindow(parent, id, wxDefaultPosition, size, wxFULL_REPAINT_ON_RESIZE, "panel"), m_centred(centred) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetMinSize(size);
    Bind(wxEVT_PAINT, &TextSample::OnPaint, this);
}

void TextSample::show(const TextStyleDef& style, const wxString& text) {
    m_style = style;
    m_text = text;
    Refresh();
}

void TextSample::OnPaint(wxPaintEvent&) {
    constexpr int margin = 6;
    wxPaintDC dc(this);
    dc.SetBackground(wxColour(groundFor(m_style.colour)));
    dc.Clear();
    dc.SetFont(m_style.toWxFont());
    dc.SetTextForeground(toScreenColour(m_style.colour));
    // Negative where the text is larger than the area: 200 wide with text of 260 gives -60, and a
    // centred line then starts at the margin, not at -30.
    const wxSize room = GetClientSize() - dc.GetTextExtent(m_text);
    dc.DrawText(m_text, m_centred ? std::max(room.x / 2, margin) : margin, room.y / 2);
}

}  // namespace Ov
