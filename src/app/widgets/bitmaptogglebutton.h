#pragma once

#include "app/widgets/facebutton.h"
#include "engine/values/ovcolour.h"
#include "engine/values/textstyledef.h"

namespace Ov {

/// A button that stays on until it is pressed again. It sends what a toggle button of the toolkit sends.
class BitmapToggleButton : public FaceButton {
public:
    struct Look {
        wxString offImage;
        wxString onImage;
        OvColour background;
        wxString label;  // empty: pictures alone
        TextStyleDef style;
    };

    BitmapToggleButton(wxWindow* parent, wxWindowID id, const Look& look, const wxString& toolTip);

    bool getValue() const { return m_on; }
    /// Sends nothing.
    void setValue(bool on);

protected:
    void setLook(const Look& look);

private:
    void click() override;
    void applyFaces();

    OvColour m_background;
    Faces m_offFaces;
    Faces m_onFaces;
    bool m_on = false;
};

}  // namespace Ov
