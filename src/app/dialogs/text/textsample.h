#pragma once

#include <wx/window.h>

#include "engine/values/textstyledef.h"

namespace Ov {

/// One line in a text style, on an area that keeps its size: what doesn't fit is cut off.
class TextSample : public wxWindow {
public:
    TextSample(wxWindow* parent, wxWindowID id, const wxSize& size, bool centred);

    void show(const TextStyleDef& style, const wxString& text);
    wxString GetLabel() const override { return m_text; }
    const TextStyleDef& getStyle() const { return m_style; }
    bool AcceptsFocus() const override { return false; }

private:
    void OnPaint(wxPaintEvent& event);

    const bool m_centred;
    TextStyleDef m_style;
    wxString m_text;
};

}  // namespace Ov
