/*
 * Builds tabs from ids of the skin instead of finished looks. The three public constructors pack
 * their arguments into a Skin and pass it to the private one, which resolves it for the base
 * button and keeps it. onSwitch can then resolve the same Skin again and give the base a fresh
 * look.
 */
#include "app/widgets/switchtabbitmapbutton.h"

namespace Ov {

// resolve is static and gets the parameter, not m_skin: the base needs its look before the members
// are initialised.
SwitchTabBitmapButton::SwitchTabBitmapButton(wxWindow* parent, wxWindowID id, const Skin& skin,
                                             const wxString& toolTip)
    : TabBitmapButton(parent, id, resolve(skin), toolTip), m_skin(skin) {}

// The empty label means pictures alone; the two styles only fill their places in Skin.
SwitchTabBitmapButton::SwitchTabBitmapButton(wxWindow* parent, wxWindowID id, const wxString& image,
                                             const wxString& selectedImage, SwitchColourId background,
                                             const wxString& toolTip)
    : SwitchTabBitmapButton(parent, id,
                            Skin{image, selectedImage, background, "", SwitchTextStyleId::panelTitle,
                                 SwitchTextStyleId::panelTitle},
                            toolTip) {}

SwitchTabBitmapButton::SwitchTabBitmapButton(wxWindow* parent, wxWindowID id, const wxString& image,
                                             const wxString& selectedImage, SwitchColourId background,
                                             const wxString& label, SwitchTextStyleId style,
                                             SwitchTextStyleId selectedStyle, SwitchTextStyleId,
                                             const wxString& toolTip)
    : SwitchTabBitmapButton(parent, id, Skin{image, selectedImage, background, label, style, selectedStyle},
                            toolTip) {}

// The empty selected image tells the base to show the same picture on a lighter colour while
// selected. The text style is the same in both states.
SwitchTabBitmapButton::SwitchTabBitmapButton(wxWindow* parent, wxWindowID id, const wxString& image,
                                             SwitchColourId background, const wxString& label,
                                             SwitchTextStyleId style, const wxString& toolTip)
    : SwitchTabBitmapButton(parent, id, Skin{image, "", background, label, style, style}, toolTip) {}

// The values are matched to the fields of Look by position, so a change of order there must be
// followed here.
TabBitmapButton::Look SwitchTabBitmapButton::resolve(const Skin& skin) {
    return {skin.image, skin.selectedImage,       OvColour(getColour(skin.background)),
            skin.label, getTextStyle(skin.style), getTextStyle(skin.selectedStyle)};
}

}  // namespace Ov
