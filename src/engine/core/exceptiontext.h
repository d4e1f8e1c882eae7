#pragma once

#include <wx/string.h>

namespace Ov {

/// What the exception that is being handled says, whatever its kind: for `catch (...)`.
wxString describeCurrentException();

}  // namespace Ov
