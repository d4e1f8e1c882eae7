#pragma once

#include <wx/string.h>

#include <vector>

#include "engine/model/doctypes/photoshares.h"

class OvDoc;
class OvPage;
class PageList;
class PhotoFolderList;

namespace Ov::DocType {

class Base;

/// Pages 1 and 2 of a product whose cover lies among its pages: the back and the front.
constexpr int frontCoverPage = 2;
int countCoverPages(const Base& product);

/// The places that a product offers on its ready pages; those in the days of a calendar are the user's.
std::vector<int> findPhotoPlaces(const OvPage& page);

/// How many photos a product that comes with all its pages can show of these.
int countPlacesFor(const PhotoFolderList& photos, const OvDoc& document);

/// The photos for each page of such a product, from the given page on: one for each place, or one on a page
/// that has none. Where some share the only place of a month, it is divided.
PhotoShares sharePlaces(PageList& pages, unsigned first, const PhotoFolderList& photos);

/// The question before a filling that leaves so many photos out. The cover may still show one of them where
/// it chooses among all.
wxString askToLeaveOut(int photos, bool coverChoosesAmongAll = false);

}  // namespace Ov::DocType
