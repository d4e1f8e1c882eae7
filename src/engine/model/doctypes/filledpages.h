// How many pages a filling with photos has, and how many photos they take: the filling keeps to it, and the
// start tab tells it before.
#pragma once

#include "engine/model/doctypes/photoshares.h"

class PhotoFolderList;

namespace Ov::DocType {

class Base;

/// How the user wants the photos to be shared out.
struct Sharing {
    bool perPage = true;  ///< between so many on each page; otherwise over so many pages
    int pages = 0;        ///< with so many on a page, the least
    int minimum = 1;
    int maximum = 1;
};

/// The pages that are appended for the photos, behind those of a cover that lies among the pages.
struct PhotoPages {
    int count = 0;
    int fewest = 1;  ///< photos on each, if there are enough
    int most = 1;
    int photos = 0;  ///< that they take; the others are left out
};
PhotoPages planPhotoPages(int photos, const Sharing& sharing, const Base& product);

/// The photos of each page when one fills it. A panorama stands on a left page, and the next one stays free
/// for it.
struct FullPages {
    PhotoShares photos;
    int blank = 0;  ///< pages without a photo, so that a panorama begins on the left
    int countPhotos() const;
};
FullPages planFullPages(const PhotoFolderList& photos, const Base& product);

/// Below which no filling stays, however few the photos are; 0 where the product has all its pages from the
/// start.
int getLeastPages(const Base& product);

/// What the pages come to where the product is printed in whole sheets only, if it can have so many.
int roundUpToSheets(int pages, const Base& product);

/// As many of the wished pages as the photos can fill, one on each at the least. Only the product itself asks
/// for more: then some stay blank.
int limitToPhotos(int wished, int photos, const Base& product);

}  // namespace Ov::DocType
