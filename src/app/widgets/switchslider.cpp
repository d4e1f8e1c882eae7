#include "app/widgets/switchslider.h"

#include "engine/values/textstyledef.h"

namespace Ov {

// The toolkit's own background colour would paint over knob and groove, too, and a dark theme's slider looks
// the same on a light panel whether it is enabled or not.
void SwitchSlider::onSwitch() {
    const auto html = [](const wxColour& colour) { return colour.GetAsString(wxC2S_HTML_SYNTAX); };
    wxString css = R"(
        * { transition: none }
        scale { padding: 12px 8px }
        trough { background: GROOVE; border: none; min-height: 4px; margin: 0 }
        highlight { background: none; border: none }
        slider { background: white; border: 2px solid INK; border-radius: 50%; box-shadow: none;
                 min-width: 10px; min-height: 10px; margin: -5px -7px }
        slider:hover { background: GROOVE }
        marks { margin: 6px 0 -10px }
        indicator { color: transparent; background: INK; min-height: 4px; min-width: 2px }
        slider:disabled { background: GROUND; border-color: GROOVE }
        indicator:disabled { background: GROOVE })";
    css.Replace("GROUND", html(getColour(m_background)));
    css.Replace("GROOVE", html(getColour(SwitchColourId::border)));
    css.Replace("INK", html(getTextStyle(SwitchTextStyleId::panelTitle).colour));
    GTKApplyCssStyle(css.utf8_str());
    InvalidateBestSize();  // the theme's own slider may be lower
}

}  // namespace Ov
