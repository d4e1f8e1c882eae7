#pragma once

#include <optional>

#include "app/widgets/facebutton.h"
#include "app/widgets/switchobject.h"
#include "engine/values/ovcolour.h"

namespace Ov {

/// The button of the tool bars and panels, in the colours of the skin: pictures with or without a label, a
/// label alone, or a label on a bar of three pictures. It can stay switched on.
class SwitchBitmapButton : public FaceButton, public SwitchObject {
public:
    /// The second picture, where there is one, is for the button switched on.
    SwitchBitmapButton(wxWindow* parent, wxWindowID id, const wxString& image, const wxString& toggledImage,
                       const wxString& backgroundImage, const wxString& label, const wxString& toolTip,
                       SwitchTextStyleId style, SwitchColourId background, long windowStyle = 0);
    /// The tool tip follows the skin.
    SwitchBitmapButton(wxWindow* parent, wxWindowID id, const wxString& image, const wxString& toggledImage,
                       const wxString& backgroundImage, const wxString& label, SwitchTextId toolTip,
                       SwitchTextStyleId style, SwitchColourId background, long windowStyle = 0);

    /// The label stands on the centre picture, which grows with it.
    struct ThreeImages {
        wxString left;
        wxString centre;
        wxString right;
    };
    SwitchBitmapButton(wxWindow* parent, wxWindowID id, const ThreeImages& images, const wxString& label,
                       const wxString& backgroundImage, SwitchTextStyleId style, SwitchColourId background,
                       long windowStyle = 0);
    /// A label alone, placed in the size as the flags say; it looks the same in every state.
    SwitchBitmapButton(wxWindow* parent, wxWindowID id, const wxString& label, const wxSize& size,
                       SwitchTextStyleId style, SwitchColourId background, int alignment, int margin,
                       long windowStyle = 0);

    void setToggled(bool on);
    void setLabel(const wxString& label);
    /// Until the next change of label or skin, which takes the pictures of the constructor again.
    void setImages(const wxString& image, const wxString& toggledImage, const wxString& backgroundImage);
    void setColourAndImages(SwitchColourId background, const wxString& image, const wxString& toggledImage,
                            const wxString& backgroundImage);
    void onSwitch() override;
    /// A label alone is there to be read.
    bool AcceptsFocusFromKeyboard() const override { return m_design.form != Form::text; }

private:
    enum class Form { images, text, threeImages };
    struct Images {
        wxString first;
        wxString second;
        wxString third;
        wxString background;
        bool operator==(const Images&) const = default;
    };
    struct Design {
        Form form;
        Images images;
        wxString label;
        SwitchTextStyleId style;
        wxSize size = wxDefaultSize;
        int alignment = 0;
        int margin = 0;
        std::optional<SwitchTextId> toolTip = {};
    };
    SwitchBitmapButton(wxWindow* parent, wxWindowID id, const Design& design, SwitchColourId background);

    /// What the faces are made of, and the faces.
    struct Look {
        SwitchColourId background;
        Images images;
        wxString label;
        wxColour colour = {};
        Faces faces = {};
        Face toggledFace = {};
    };

    void show(const Images& images, const wxString& label);
    void makeFaces(Look& look) const;
    wxBitmap makeFace(const Images& images, const wxString& label, const OvColour& plain, bool on,
                      int brightening, bool enabled) const;
    wxBitmap makeThreePartFace(const Images& images, const wxString& label, const OvColour& colour,
                               int brightening, bool enabled) const;
    void applyFaces();

    Design m_design;
    SwitchColourId m_background;
    bool m_toggled = false;
    std::optional<Look> m_look;
    std::optional<Look> m_previousLook;  // some buttons go back and forth between two
};

}  // namespace Ov
