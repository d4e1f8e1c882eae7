#pragma once

#include <wx/string.h>

namespace Ov {

/// Names the package that can't be read; all others are usable.
void tellDamagedPackage(const wxString& name);
void tellEssentialFilesMissing();

}  // namespace Ov
