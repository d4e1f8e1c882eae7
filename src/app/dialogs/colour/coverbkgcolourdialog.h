#pragma once

#include "app/dialogs/colour/colourchoicedialog.h"

namespace Ov {

/// Gives every choice to the cover at once. After Cancel the target puts the old colour back.
class CoverBkgColourDialog : public ColourChoiceDialog {
public:
    CoverBkgColourDialog(wxWindow* parent, const wxString& title, const wxString& heading,
                         const wxColour& colour, wxEvtHandler* target)
        : ColourChoiceDialog(parent, title, heading, colour, true, target) {}

private:
    void colourChanged() override;
};

}  // namespace Ov
