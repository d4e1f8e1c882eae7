/*
 * Gives a button its four faces from an icon, an optional label and a background colour;
 * FaceButton does the painting and the clicks.
 */
#include "panels/bitmapbutton.h"

#include "core/textstyledef.h"
#include "panels/buttonfaces.h"

namespace Ov {

BitmapButton::BitmapButton(wxWindow* parent, wxWindowID id, const wxString& image, const OvColour& background,
                           const wxString& toolTip)
    : BitmapButton(parent, id, image, background, "", TextStyleDef(), toolTip) {}

BitmapButton::BitmapButton(wxWindow* parent, wxWindowID id, const wxString& image, const OvColour& background,
                           const wxString& label, const TextStyleDef& style, const wxString& toolTip)
    : FaceButton(parent, id) {
    const auto make = [&](const OvColour& colour, bool enabled) {
        // Captures copies, so that the face doesn't depend on the constructor's arguments staying
        // alive.
        return Face([=] { return makeIconLabelFace(image, label, style, colour, enabled); });
    };
    const Face hover = make(background.brighten(hoverBrightening), true);
    // In the order normal, hover, pressed, disabled: pressing changes nothing beyond the hover
    // look, and a disabled button keeps the plain background.
    setFaces({make(background, true), hover, hover, make(background, false)}, background);
    if (!toolTip.empty()) SetToolTip(toolTip);
}

}  // namespace Ov
