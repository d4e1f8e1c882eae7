/*
 * Keeps the ids of a colour and a text style instead of their values, and turns them into a Look
 * when the button is made and again at each change of skin. Both constructors fill the same Skin,
 * so there is one way from the arguments to the look.
 */
#pragma once

#include "app/widgets/bitmaptogglebutton.h"
#include "app/widgets/switchobject.h"

namespace Ov {

/// A toggle button in the colours of the skin.
class SwitchBitmapToggleButton : public SwitchObject, public BitmapToggleButton {
public:
    /// Pictures alone.
    SwitchBitmapToggleButton(wxWindow* parent, wxWindowID id, const wxString& offImage,
                             const wxString& onImage, SwitchColourId background, const wxString& toolTip)
        : SwitchBitmapToggleButton(parent, id, {offImage, onImage, background, {}, {}}, toolTip) {}
    SwitchBitmapToggleButton(wxWindow* parent, wxWindowID id, const wxString& offImage,
                             const wxString& onImage, SwitchColourId background, const wxString& label,
                             SwitchTextStyleId style, const wxString& toolTip)
        : SwitchBitmapToggleButton(parent, id, {offImage, onImage, background, label, style}, toolTip) {}

    // Picture names, label and ids are the same as before; only the colour and the text style are
    // looked up anew.
    void onSwitch() override { setLook(resolve(m_skin)); }

private:
    struct Skin {
        wxString offImage;
        wxString onImage;
        SwitchColourId background;
        wxString label;
        SwitchTextStyleId style;
    };

    SwitchBitmapToggleButton(wxWindow* parent, wxWindowID id, const Skin& skin, const wxString& toolTip)
        : BitmapToggleButton(parent, id, resolve(skin), toolTip), m_skin(skin) {}
    // Static and given the skin as an argument, because the constructor calls it for the base
    // class, which is built before m_skin. Reading the member at that point would read an object
    // that does not exist yet.
    static Look resolve(const Skin& skin) {
        return {skin.offImage, skin.onImage, OvColour(getColour(skin.background)), skin.label,
                getTextStyle(skin.style)};
    }

    const Skin m_skin;
};

}  // namespace Ov
