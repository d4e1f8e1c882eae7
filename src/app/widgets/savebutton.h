/*
 * Switches a button between two background colours. The setter of the base takes colour and
 * pictures together, so the picture's name is kept here and given again with each change; the
 * label stays.
 */
#pragma once

#include "app/widgets/switchbitmapbutton.h"

namespace Ov {

/// Shows by its colour that a save is running.
class SaveButton : public SwitchBitmapButton {
public:
    SaveButton(wxWindow* parent, wxWindowID id, const wxString& image, const wxString& label,
               SwitchTextStyleId style, SwitchColourId background)
        : SwitchBitmapButton(parent, id, image, "", "", label, "", style, background), m_image(image) {}

    void setHighlighted(bool on) {
        setColourAndImages(on ? SwitchColourId::saveButton : SwitchColourId::middlePanelBar, m_image, {}, {});
    }

private:
    const wxString m_image;
};

}  // namespace Ov
