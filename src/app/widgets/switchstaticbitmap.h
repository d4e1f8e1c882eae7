#pragma once

#include <wx/bitmap.h>
#include <wx/window.h>

#include "app/widgets/switchobject.h"

namespace Ov {

/// A picture of the branding on a colour of the skin, in a normal and a dimmed look.
class SwitchStaticBitmap : public wxWindow, public SwitchObject {
public:
    SwitchStaticBitmap(wxWindow* parent, wxWindowID id, const wxString& image,
                       const wxString& backgroundImage, SwitchColourId background,
                       const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize);

    void setHighlighted(bool on);
    void onSwitch() override;

private:
    void onPaint(wxPaintEvent& event);

    const wxString m_image;
    const wxString m_backgroundImage;
    const SwitchColourId m_background;
    wxBitmap m_normal;
    wxBitmap m_dimmed;
    bool m_highlighted = true;
};

}  // namespace Ov
