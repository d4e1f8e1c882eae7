#pragma once

#include <wx/string.h>

#include <cstddef>
#include <cstdint>
#include <vector>

namespace Ov {

/// Random bytes kept in a file that only its user may read; the first call makes it. Of several programs that
/// do so at once, all get the same bytes. Empty when the file can neither be read nor made.
std::vector<uint8_t> readOrMakeSecretFile(const wxString& path, size_t size);

}  // namespace Ov
