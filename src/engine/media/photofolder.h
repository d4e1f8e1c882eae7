#pragma once

#include <wx/string.h>

#include <optional>
#include <vector>

#include "engine/media/photofiles.h"

namespace Ov::Media {

/// Whether a file of this name is offered as a photo, wherever photos are counted, listed or taken.
bool isPhotoFile(const wxString& name);

struct PhotoFolder {
    std::vector<wxString> paths;
    PhotoFiles files;  ///< what the disk has said of them
};

/// The photos that lie directly in a folder, in the order of their names; hidden and empty files are none.
/// Nothing when the folder can't be read. Any thread.
std::optional<PhotoFolder> readPhotoFolder(const wxString& folder);
/// From the disk, unless the thread knows the folder.
std::optional<PhotoFolder> findPhotoFolder(const wxString& folder);
std::optional<std::vector<wxString>> listPhotos(const wxString& folder);

}  // namespace Ov::Media
