#pragma once

#include <wx/bitmap.h>
#include <wx/window.h>

namespace Ov {

/// One line of text that seems to be written on the picture behind it. The style's alignment places it.
class BitmapBackedStaticText : public wxWindow {
public:
    BitmapBackedStaticText(wxWindow* parent, wxWindowID id, const wxString& label, const wxBitmap& background,
                           const wxFont& font, const wxColour& colour, const wxPoint& position,
                           const wxSize& size, long style);

    void SetLabel(const wxString& label) override;

private:
    void onPaint(wxPaintEvent& event);

    const wxBitmap m_background;
    wxString m_label;
};

}  // namespace Ov
