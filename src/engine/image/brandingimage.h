#pragma once

#include <wx/bitmap.h>
#include <wx/image.h>
#include <wx/string.h>

namespace Ov {

class Image;
class MagickImage;

// The pictures among the files of the branding archives. False, and the log says why, when a file is missing
// or can't be read; the picture then stays as it was. Any thread, but for bitmaps.

bool loadBrandingImage(const wxString& name, Image& image);
bool loadBrandingImage(const wxString& name, MagickImage& image);
/// An invalid one when there is none.
wxImage getBrandingWxImage(const wxString& name);
wxBitmap getBrandingBitmap(const wxString& name);

}  // namespace Ov
