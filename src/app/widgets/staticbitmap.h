#pragma once

#include <wx/bitmap.h>
#include <wx/window.h>

class OvColour;
class TextStyleDef;

namespace Ov {

/// A picture that stays as it is when the skin changes. As a tile it is repeated over the whole window.
class StaticBitmap : public wxWindow {
public:
    /// As large as the bitmap where the size is the default.
    StaticBitmap(wxWindow* parent, wxWindowID id, const wxBitmap& bitmap,
                 const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize,
                 bool tile = false);
    /// Pictures of the branding, one over the other; either name may be empty.
    StaticBitmap(wxWindow* parent, wxWindowID id, const wxString& image, const wxString& backgroundImage,
                 const OvColour& background, const wxPoint& position = wxDefaultPosition,
                 const wxSize& size = wxDefaultSize, bool tile = false);
    /// A note of several lines, a step of pixels apart.
    StaticBitmap(wxWindow* parent, wxWindowID id, const wxString& text, const OvColour& background,
                 int wrapWidthMm, int lineStep, const TextStyleDef& style, int leftMargin, bool tile = false);

private:
    void onPaint(wxPaintEvent& event);

    const wxBitmap m_bitmap;
    const bool m_tile;
};

/// A note as wide as a side panel, in the colours of a warning.
StaticBitmap* makeWarningNote(wxWindow* parent, const wxString& text);

}  // namespace Ov
