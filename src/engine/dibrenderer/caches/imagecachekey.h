#pragma once

#include <wx/string.h>

class OvPicture;

namespace Ov {

/// Names a picture's decoded photo, in the colours of the user's screen, in the image caches. The picture's
/// own switch for automatic correction counts, no preference.
wxString makeImageCacheKey(const OvPicture& picture);
/// The same for what an index has stored; `display` is the key of the screen's colours.
wxString makeImageCacheKey(const wxString& location, bool corrected, const wxString& display);

}  // namespace Ov
