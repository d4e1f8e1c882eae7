#pragma once

#include <set>

#include "engine/media/photofiles.h"

class OvDoc;
class OvPage;

namespace Ov {

/// Whether the photos are there or not.
std::set<wxString> collectPhotoLocations(const OvDoc& document, int firstPage, int lastPage);

// What must be known of many photos before something works with them. Give it to a `Media::KnownPhotoFiles`.

/// Any thread, which waits.
Media::PhotoFiles findPhotoFilesOf(const OvDoc& document, int firstPage, int lastPage);
Media::PhotoFiles findPhotoFilesOf(const OvPage& page);

// For the window: workers ask the disk, behind a progress dialog if that takes long.

/// Who keeps what it returns lists the folders and finds their photos just once.
[[nodiscard]] Media::KnownPhotoFiles lookUpPhotosIn(const std::vector<wxString>& folders);
/// Also whether they can be printed, which then needs no disk.
Media::PhotoFiles lookUpPhotosOf(const OvDoc& document, int firstPage, int lastPage);

}  // namespace Ov
