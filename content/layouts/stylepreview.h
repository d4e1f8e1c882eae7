#pragma once

#include <wx/string.h>

#include <cstdint>
#include <vector>

class OvDoc;

/// The PNG file for the tile of a quick book: its first spreads, filled with the photos in these files.
std::vector<uint8_t> drawStylePreview(const OvDoc& quickBook, const std::vector<wxString>& photos);
