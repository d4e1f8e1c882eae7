#pragma once

#include <wx/string.h>

#include <cstdint>
#include <vector>

class OvDoc;

/// The PNG file for the tile of a quick book: its first spreads, filled with the photos in these files. It
/// has `scale` pixels for each of the tile's, both ways.
std::vector<uint8_t> drawStylePreview(const OvDoc& quickBook, const std::vector<wxString>& photos, int scale);
