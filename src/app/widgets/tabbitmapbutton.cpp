/*
 * Gives a tab two sets of faces, one for the selected state and one for the other, and hands the
 * base button the set that fits. setLook builds both from a Look and applies one at once, so
 * setSelected only has to exchange them.
 */
#include "app/widgets/tabbitmapbutton.h"

#include "app/widgets/buttonfaces.h"

namespace Ov {

TabBitmapButton::TabBitmapButton(wxWindow* parent, wxWindowID id, const Look& look, const wxString& toolTip)
    : FaceButton(parent, id) {
    setLook(look);
    if (!toolTip.empty()) SetToolTip(toolTip);
}

void TabBitmapButton::setSelected(bool selected) {
    if (selected == m_selected) return;
    m_selected = selected;
    applyFaces();
}

void TabBitmapButton::setLook(const Look& look) {
    const auto make = [&look](bool selected, const OvColour& background, bool enabled) {
        // Copies the look and the arguments, because the faces are kept in members and outlive
        // this call.
        return Face([=] {
            const wxString& image = selected && !look.selectedImage.empty() ? look.selectedImage : look.image;
            return makeIconLabelFace(image, look.label, selected ? look.selectedStyle : look.style,
                                     background, enabled);
        });
    };
    const OvColour lighter = look.background.brighten(hoverBrightening);
    // With one image the colour marks the selected tab, so hovering over an unselected one doesn't
    // lighten it. With two, the image marks it and the lighter colour is left for hovering.
    const bool hasOneImage = look.selectedImage.empty();
    const Face disabled = make(false, look.background, false);
    const Face hover = make(false, hasOneImage ? look.background : lighter, true);
    const Face selectedHover = make(true, lighter, true);
    // Both sets share the disabled face, so a disabled tab looks unselected either way.
    m_unselectedFaces = {make(false, look.background, true), hover, hover, disabled};
    m_selectedFaces = {make(true, hasOneImage ? lighter : look.background, true), selectedHover,
                       selectedHover, disabled};
    m_background = look.background;
    applyFaces();
}

void TabBitmapButton::applyFaces() {
    setFaces(m_selected ? m_selectedFaces : m_unselectedFaces, m_background);
}

}  // namespace Ov
