/*
 * Makes the four faces of a button from one branding picture, with or without a label, and hands
 * them to FaceButton. The shorter constructor passes an empty label, which yields the picture
 * alone.
 */
#include "app/widgets/bitmapbutton.h"

#include "app/widgets/buttonfaces.h"
#include "engine/values/textstyledef.h"

namespace Ov {

BitmapButton::BitmapButton(wxWindow* parent, wxWindowID id, const wxString& image, const OvColour& background,
                           const wxString& toolTip)
    : BitmapButton(parent, id, image, background, "", TextStyleDef(), toolTip) {}

BitmapButton::BitmapButton(wxWindow* parent, wxWindowID id, const wxString& image, const OvColour& background,
                           const wxString& label, const TextStyleDef& style, const wxString& toolTip)
    : FaceButton(parent, id) {
    const auto make = [&](const OvColour& colour, bool enabled) {
        // Copies image, label, style and colour, since the face may be drawn after the constructor
        // has returned.
        return Face([=] { return makeIconLabelFace(image, label, style, colour, enabled); });
    };
    const Face hover = make(background.brighten(hoverBrightening), true);
    const Face disabled = make(background, false);
    for (const Face* face : {&hover, &disabled}) face->get();  // later the skin may be another one
    // The order is normal, hover, pressed, disabled; pressed looks like hover.
    setFaces({make(background, true), hover, hover, disabled}, background);
    if (!toolTip.empty()) SetToolTip(toolTip);
}

}  // namespace Ov
