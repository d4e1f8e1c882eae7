#pragma once

#include <wx/string.h>

#include <cstdint>
#include <optional>
#include <vector>

namespace Ov::Media {

// The files of a content package are signed and enciphered, each together with its name, so that a damaged or
// exchanged one is noticed before anything reads it.

std::vector<uint8_t> sealEntry(const wxString& name, const std::vector<uint8_t>& content);
/// Nothing for an entry that isn't sealed, or not under this name.
std::optional<std::vector<uint8_t>> openSealedEntry(const wxString& name, const std::vector<uint8_t>& sealed);

}  // namespace Ov::Media
