// How many pages a filling with photos has.
#pragma once

namespace Ov::DocType {

class Base;

/// Below which no filling stays, however few the photos are; 0 where the product has all its pages from the
/// start.
int getLeastPages(const Base& product);

/// What the pages come to where the product is printed in whole sheets only.
int roundUpToSheets(int pages, const Base& product);

/// As many of the wished pages as the photos can fill, one on each at the least. Only the product itself asks
/// for more: then some stay blank.
int limitToPhotos(int wished, int photos, const Base& product);

}  // namespace Ov::DocType
