#pragma once

#include <set>

class OvDoc;

namespace Ov {

/// The pages with photos that have been changed since the project last looked at them. Asks the disk, unless
/// the thread knows them.
std::set<int> findChangedPhotos(const OvDoc& document);

/// Takes over what other programs have made of the photos on a page of the project in the window. True when
/// the page has to be drawn anew.
bool takeOverChangedPhotos(int page);
/// The same on all pages, before they are saved and printed. Workers ask the disk, behind a progress dialog
/// if that takes long.
bool takeOverAllChangedPhotos();

}  // namespace Ov
