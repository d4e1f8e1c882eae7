#pragma once

#include "app/widgets/switchobject.h"
#include "app/widgets/tabbitmapbutton.h"

namespace Ov {

/// A tab in the colours of the skin.
class SwitchTabBitmapButton : public SwitchObject, public TabBitmapButton {
public:
    /// Pictures alone.
    SwitchTabBitmapButton(wxWindow* parent, wxWindowID id, const wxString& image,
                          const wxString& selectedImage, SwitchColourId background, const wxString& toolTip);
    /// With a label. The last style is for a look that no tab has.
    SwitchTabBitmapButton(wxWindow* parent, wxWindowID id, const wxString& image,
                          const wxString& selectedImage, SwitchColourId background, const wxString& label,
                          SwitchTextStyleId style, SwitchTextStyleId selectedStyle, SwitchTextStyleId,
                          const wxString& toolTip);
    /// One picture with a label, on a lighter colour while it is selected.
    SwitchTabBitmapButton(wxWindow* parent, wxWindowID id, const wxString& image, SwitchColourId background,
                          const wxString& label, SwitchTextStyleId style, const wxString& toolTip);

    void onSwitch() override { setLook(resolve(m_skin)); }

private:
    struct Skin {
        wxString image;
        wxString selectedImage;
        SwitchColourId background;
        wxString label;
        SwitchTextStyleId style;
        SwitchTextStyleId selectedStyle;
    };
    SwitchTabBitmapButton(wxWindow* parent, wxWindowID id, const Skin& skin, const wxString& toolTip);
    static Look resolve(const Skin& skin);

    const Skin m_skin;
};

}  // namespace Ov
