#pragma once

#include "app/dialogs/dialog.h"

namespace Ov {

/// Shows the user's own logos on the colour of the cover; without any, what custom branding is. Run it
/// modally.
class CustomBrandingPreviewWindow : public Dialog {
public:
    /// The parent may be null. The product is named by its type name.
    CustomBrandingPreviewWindow(wxWindow* parent, const wxString& docTypeName, const wxColour& coverColour);

private:
    wxWindow* makeLogos(bool withFlaps, const wxColour& coverColour);
    wxWindow* makeExplanation();
};

}  // namespace Ov
