/*
 * Paints one picture of the branding at the window's top left corner, in full while highlighted
 * and at half opacity otherwise. onSwitch makes the normal bitmap and drops the dimmed one, which
 * onPaint makes again when it needs it. setHighlighted only changes the choice between them and
 * asks for a repaint.
 */
#include "app/widgets/switchstaticbitmap.h"

#include <wx/dcclient.h>

#include "app/widgets/buttonfaces.h"
#include "engine/image/brandingimage.h"
#include "engine/values/ovcolour.h"

namespace Ov {

SwitchStaticBitmap::SwitchStaticBitmap(wxWindow* parent, wxWindowID id, const wxString& image,
                                       const wxString& backgroundImage, SwitchColourId background,
                                       const wxPoint& position, const wxSize& size)
    : wxWindow(parent, id, position, size, 0, "panel"),
      m_image(image),
      m_backgroundImage(backgroundImage),
      m_background(background) {
    Bind(wxEVT_PAINT, &SwitchStaticBitmap::onPaint, this);
    onSwitch();
}

void SwitchStaticBitmap::setHighlighted(bool on) {
    if (on == m_highlighted) return;
    m_highlighted = on;
    Refresh();
}

void SwitchStaticBitmap::onSwitch() {
    const OvColour colour(getColour(m_background));
    SetBackgroundColour(colour);
    // Without a picture the window is a plain coloured area, and its minimum size is left alone.
    if (m_image.empty()) return;
    m_normal = makeImageFace(m_image, m_backgroundImage, colour);
    m_dimmed = wxBitmap();  // made when it is first seen, which most never are
    // A picture that couldn't be made takes up no room.
    SetMinSize(m_normal.IsOk() ? m_normal.GetLogicalSize() : wxSize(0, 0));
    Refresh();
}

void SwitchStaticBitmap::onPaint(wxPaintEvent&) {
    // Needed even when nothing is drawn: a paint handler must create it, or the area stays marked
    // as unpainted.
    wxPaintDC dc(this);
    constexpr double dimmedOpacity = 0.5;
    // Without a usable normal bitmap the dimmed one isn't tried either, which would otherwise
    // happen at each repaint.
    if (!m_highlighted && m_normal.IsOk() && !m_dimmed.IsOk())
        m_dimmed =
            makeImageFace(m_image, m_backgroundImage, OvColour(getColour(m_background)), dimmedOpacity);
    const wxBitmap& shown = m_highlighted ? m_normal : m_dimmed;
    if (shown.IsOk()) drawIcon(dc, shown, {0, 0});
}

}  // namespace Ov
