// One photo as large as a window, but never larger than it is. The picture is empty when it can't be read.
#pragma once

#include <wx/gdicmn.h>

#include "engine/image/image.h"

class OvPicture;

namespace Ov {

Image readPhotoPreview(const wxString& location, int rotation, const wxSize& room);
/// What the picture's frame shows, at the nearest quarter turn, corrected and with its effects.
Image readPhotoPreview(const OvPicture& picture, const wxSize& room);

}  // namespace Ov
