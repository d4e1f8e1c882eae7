#pragma once

#include "app/widgets/facebutton.h"
#include "engine/values/ovcolour.h"
#include "engine/values/textstyledef.h"

namespace Ov {

/// A tab, which looks different while its page is shown.
class TabBitmapButton : public FaceButton {
public:
    struct Look {
        wxString image;
        wxString selectedImage;  // empty: the same image on a lighter colour
        OvColour background;
        wxString label;  // empty: pictures alone
        TextStyleDef style;
        TextStyleDef selectedStyle;
    };

    TabBitmapButton(wxWindow* parent, wxWindowID id, const Look& look, const wxString& toolTip);

    void setSelected(bool selected);

protected:
    void setLook(const Look& look);

private:
    void applyFaces();

    OvColour m_background;
    Faces m_unselectedFaces;
    Faces m_selectedFaces;
    bool m_selected = false;
};

}  // namespace Ov
