#pragma once

#include <wx/stattext.h>
// Only after it: this one would keep the desktop's own label from being declared.
#include <wx/generic/stattextg.h>

namespace Ov {

/// A label that opens an address in the browser. It paints itself: the desktop's own label gets no mouse.
class HyperLinkCtrl : public wxGenericStaticText {
public:
    HyperLinkCtrl(wxWindow* parent, wxWindowID id, const wxFont& font, const wxColour& colour,
                  const wxColour& hoverColour, const wxString& label,
                  const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize,
                  long style = 0, const wxString& name = "HyperLinkCtrl");

    /// Without an address a click does nothing.
    void setUrl(const wxString& url) { m_url = url; }

protected:
    /// The font is underlined.
    void setLook(const wxFont& font, const wxColour& colour, const wxColour& hoverColour);

private:
    void onMouse(wxMouseEvent& event);

    wxString m_url;
    wxColour m_colour;
    wxColour m_hoverColour;
};

}  // namespace Ov
