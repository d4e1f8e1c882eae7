#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/image/image.h"
#include "engine/media/imagereference.h"

namespace Ov {

/// One photo of the library, or one background of a package. It holds no pixels: a folder may have thousands.
struct Thumb {
    static constexpr int side = 100;  // pixels

    ImageReference reference;
    int64_t dateTaken = 0;  // YYYYMMDDhhmmss; that of the file when the photo doesn't tell
    int64_t fileTime = 0;   // seconds
    int64_t fileSize = 0;
};

/// The photos of a folder in the order of their names; nothing when it can't be read. Any thread.
std::optional<std::vector<Thumb>> scanFolder(const wxString& folder);

// The quarter turns that the user gave to a photo in the library: 0, 90, 180 or 270. Any thread.
int getUserRotation(const ImageReference& photo);
void storeUserRotation(const ImageReference& photo, int degrees);

/// A photo's thumbnail from the disk cache; else, if wanted, it is made and cached. It stands as the camera
/// held the photo, WITHOUT the user's turn. None when the photo can't be read. Its longer side has
/// `Thumb::side` pixels times the screen's scale. Any thread.
std::optional<Image> getThumbImage(const ImageReference& photo, bool loadIfMissing, int scale);

}  // namespace Ov
