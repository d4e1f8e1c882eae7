#pragma once

#include <wx/string.h>

#include <cstdint>

namespace Ov {

/// What a JPEG, PNG or GIF file would take when it is decoded, all frames of a film included. Reads no
/// pixels. 0 when it is none of them or damaged.
int64_t countPixels(const wxString& path);

}  // namespace Ov
