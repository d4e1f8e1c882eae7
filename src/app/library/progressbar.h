#pragma once

#include <wx/window.h>

namespace Ov {

/// A bar with a text on it, such as the name of the photo that is being read.
class ProgressBar : public wxWindow {
public:
    ProgressBar(wxWindow* parent, wxWindowID id = wxID_ANY, const wxPoint& position = wxDefaultPosition,
                const wxSize& size = wxSize(-1, 20), int range = 1, int value = 1, bool showLabel = true,
                const wxString& label = "");

    void setRange(int range);
    void setValue(int value);
    int getRange() const { return m_range; }
    int getValue() const { return m_value; }
    void SetLabel(const wxString& label) override;
    wxString GetLabel() const override { return m_label; }
    bool AcceptsFocus() const override { return false; }

private:
    void onPaint(wxPaintEvent& event);

    int m_range;
    int m_value;
    const bool m_showLabel;
    wxString m_label;
};

/// The text, or as much of its beginning as has room before "...".
wxString shortenToFit(const wxDC& dc, wxString text, int width);

}  // namespace Ov
