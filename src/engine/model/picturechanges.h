#pragma once

#include <wx/string.h>

#include <functional>

namespace Ov {

/// The renderer keeps pictures it has read and stands on a higher floor: it listens here for those that must
/// be read again. Any thread; listeners stay until the program ends.
void onPictureChanged(std::function<void(const wxString& reference)> listener);
void pictureChanged(const wxString& reference);

}  // namespace Ov
