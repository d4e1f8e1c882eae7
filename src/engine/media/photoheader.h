#pragma once

#include <wx/datetime.h>
#include <wx/string.h>

#include <cstdint>
#include <optional>
#include <vector>

namespace Ov::Media {

struct PixelSize {
    int width = 0;
    int height = 0;
};

/// What a photo file says of itself before its pixels.
struct PhotoHeader {
    int width = 0;  // as the photo lies in its file; 0 when that can't be read
    int height = 0;
    int orientation = 0;    // 1 to 8, 0 when absent
    int64_t dateTaken = 0;  // YYYYMMDDhhmmss as the camera's clock showed it, 0 when absent
    int64_t previewAt = 0;  // where an embedded JPEG preview begins
    int64_t previewSize = 0;
    bool isCmyk = false;  // made for print, so screens show other colours

    wxDateTime getDateTaken() const;
    /// As people see the photo, with the turn that its orientation asks for.
    PixelSize getSize() const;
};

/// Reads a few kilobytes; only formats other than JPEG, TIFF and PNG are given to the image library.
PhotoHeader readPhotoHeader(const wxString& path);
/// The same for a file in memory; the location is for the log.
PhotoHeader readPhotoHeader(const wxString& location, const std::vector<uint8_t>& content);
/// True when pixels are missing, as in a file that wasn't copied to its end. Of a JPEG the rest can be read,
/// of a PNG or TIFF nothing. Reads the last kilobytes, seldom more.
bool isPhotoCutShort(const wxString& path);
std::vector<uint8_t> readEmbeddedPreview(const wxString& path, const PhotoHeader& header);

}  // namespace Ov::Media
