#pragma once

#include <wx/window.h>

#include "app/widgets/switchobject.h"

class wxSizer;
class wxStaticText;

namespace Ov {

class SwitchSlider;
class SwitchStaticBitmap;
class SwitchStaticText;

/// Base of the panels: makes the skinned rows that they consist of.
class SizerWindow : public wxWindow {
public:
    SizerWindow(wxWindow* parent, wxWindowID id, const wxPoint& position = wxDefaultPosition,
                const wxSize& size = wxDefaultSize);

    SwitchStaticText* addStaticText(wxSizer* sizer, wxWindowID id, const wxString& label,
                                    SwitchTextStyleId style, SwitchColourId colour, int flags, int border);
    /// The bitmap stands in no sizer yet.
    SwitchStaticBitmap* addStaticBitmap(const wxString& image, SwitchColourId colour,
                                        wxWindowID id = wxID_ANY, const wxPoint& position = wxDefaultPosition,
                                        const wxSize& size = wxDefaultSize);

    struct SliderRow {
        SwitchSlider* slider;
        SwitchStaticText* label;  ///< shows the value; the caller keeps it in step
    };
    /// The icons on both sides may be null.
    SliderRow addSliderRow(wxSizer* sizer, wxWindowID id, int minimum, int maximum, int value,
                           wxWindow* leftIcon, wxWindow* rightIcon, int width, SwitchTextStyleId style,
                           SwitchColourId colour);
    /// A title bar above a section.
    void addBorderedSection(wxSizer* sizer, const wxString& title, SwitchTextStyleId style,
                            SwitchColourId colour);
};

}  // namespace Ov
