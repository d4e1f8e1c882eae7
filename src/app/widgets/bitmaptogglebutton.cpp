/*
 * Keeps two sets of faces, one for off and one for on, and gives FaceButton the set that fits
 * m_on. Both a click and setValue end in applyFaces, but only the click sends an event.
 */
#include "app/widgets/bitmaptogglebutton.h"

#include <wx/tglbtn.h>

#include "app/widgets/buttonfaces.h"
#include "app/widgets/controlevent.h"

namespace Ov {

BitmapToggleButton::BitmapToggleButton(wxWindow* parent, wxWindowID id, const Look& look,
                                       const wxString& toolTip)
    : FaceButton(parent, id, "check") {
    setLook(look);
    if (!toolTip.empty()) SetToolTip(toolTip);
}

void BitmapToggleButton::setValue(bool on) {
    if (on == m_on) return;
    m_on = on;
    applyFaces();
}

void BitmapToggleButton::click() {
    setValue(!m_on);
    // Sent after the change, so a handler that calls getValue sees the new state.
    sendControlEvent(*this, wxEVT_TOGGLEBUTTON, m_on);
}

void BitmapToggleButton::setLook(const Look& look) {
    const auto make = [&look](const wxString& image, const OvColour& background, bool enabled) {
        // The inner capture copies the whole look, so the faces don't depend on the caller's
        // object when they are drawn later.
        return Face([=] { return makeIconLabelFace(image, look.label, look.style, background, enabled); });
    };
    const OvColour lighter = look.background.brighten(hoverBrightening);
    const Face disabled = make(look.offImage, look.background, false);
    const Face on = make(look.onImage, look.background, true);
    const Face onHover = make(look.onImage, lighter, true);
    // While the button is held down it shows what it will be.
    m_offFaces = {make(look.offImage, look.background, true), make(look.offImage, lighter, true), onHover,
                  disabled};
    // Both sets are in the order normal, hover, pressed, disabled.
    m_onFaces = {on, onHover, onHover, disabled};
    m_background = look.background;
    applyFaces();
}

void BitmapToggleButton::applyFaces() {
    setFaces(m_on ? m_onFaces : m_offFaces, m_background);
}

}  // namespace Ov
