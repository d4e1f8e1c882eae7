// What the user is told about a project that can't be opened.
#pragma once

#include <wx/string.h>

namespace Ov {

/// With the number that users quote to support.
wxString describeFailure(const wxString& code);
/// About the exception that is being handled.
wxString describeLoadError(const wxString& path);

}  // namespace Ov
