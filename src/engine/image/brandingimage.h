#pragma once

#include <wx/bitmap.h>
#include <wx/image.h>
#include <wx/string.h>

class wxBitmapBundle;
class wxDC;

namespace Ov {

class Image;
class MagickImage;

// The pictures among the files of the branding archives. False, and the log says why, when a file is missing
// or can't be read; the picture then stays as it was. Any thread, but for bitmaps.

bool loadBrandingImage(const wxString& name, Image& image);
bool loadBrandingImage(const wxString& name, MagickImage& image);
/// An invalid one when there is none.
wxImage getBrandingWxImage(const wxString& name);

// What windows show has `getIconScale` pixels for each of theirs, both ways. Such a bitmap is measured with
// GetLogicalSize.

int getIconScale();
/// At double scale "NAME@2x.png" stands in for "NAME.png"; a picture without one is enlarged.
bool loadBrandingIcon(const wxString& name, Image& image, int scale = getIconScale());
wxBitmap toIconBitmap(const Image& image, bool withAlpha);
/// An invalid one when there is none.
wxBitmap getBrandingBitmap(const wxString& name);
/// Also well on the coarser one of two screens, where the toolkit would leave out every other pixel.
void drawIcon(wxDC& dc, const wxBitmap& icon, const wxPoint& place);
/// For the toolkit's own controls, which would show it at double size there.
wxBitmapBundle forEveryScreen(const wxBitmap& icon);

}  // namespace Ov
