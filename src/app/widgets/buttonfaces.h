#pragma once

#include <wx/bitmap.h>
#include <wx/string.h>

#include <optional>

#include "engine/values/ovcolour.h"

class TextStyleDef;

namespace Ov {

// Buttons show pictures made beforehand, one for each state: images of the branding laid over a colour of the
// skin, with a label beside or upon them. A missing image gives no bitmap. They are as fine as the screen, so
// their size in the window is GetLogicalSize. Window thread only.

/// How much lighter a button gets under the mouse.
constexpr uint8_t hoverBrightening = 25;

wxBitmap makePlainFace(const wxSize& size, const wxColour& colour);

/// The image over the background image over the colour, both of them brightened. With an opacity the image is
/// grey.
wxBitmap makeImageFace(const wxString& image, const wxString& backgroundImage, const OvColour& colour,
                       std::optional<double> greyOpacity = {}, uint8_t brightening = 0);

struct LabelPlace {
    wxSize size = wxDefaultSize;  // the least; each side is that of the text where it isn't given
    int flags = 0;                // wxALIGN_… and the sides with a margin
    int margin = 0;
};
wxBitmap makeTextFace(const wxString& label, const TextStyleDef& style, const OvColour& background,
                      bool enabled, const LabelPlace& place = {});

wxSize measureLabel(const wxString& label, const TextStyleDef& style);
wxBitmap stretchFace(const wxBitmap& face, const wxSize& size);
void drawLabelCentred(wxBitmap& face, const wxString& label, const TextStyleDef& style, bool enabled);

/// Side by side; either may be missing.
wxBitmap joinFaces(const wxBitmap& first, const wxBitmap& second, const OvColour& background);

/// The image with the label, if there is one, to its right.
wxBitmap makeIconLabelFace(const wxString& image, const wxString& label, const TextStyleDef& style,
                           const OvColour& background, bool enabled);

}  // namespace Ov
