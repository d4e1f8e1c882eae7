#pragma once

#include "app/widgets/facebutton.h"
#include "engine/values/ovcolour.h"

class TextStyleDef;

namespace Ov {

/// A button with a picture of the branding, which keeps its look when the skin changes.
class BitmapButton : public FaceButton {
public:
    BitmapButton(wxWindow* parent, wxWindowID id, const wxString& image, const OvColour& background,
                 const wxString& toolTip);
    BitmapButton(wxWindow* parent, wxWindowID id, const wxString& image, const OvColour& background,
                 const wxString& label, const TextStyleDef& style, const wxString& toolTip);
};

}  // namespace Ov
