#include "engine/model/doctypes/filledpages.h"

#include <algorithm>

#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"

namespace Ov::DocType {

namespace {

/// 1 where any number of pages can be printed.
int getPagesPerSheet(const Base& product) {
    int multiple = 1;
    return product.preventsExportForPageCount(multiple) ? multiple : 1;
}

}  // namespace

int getLeastPages(const Base& product) {
    const bool grows =
        product.canAddPages() && !product.hasNonPhotoPages() && product.isMinMaxPageCountEnabled();
    return grows ? std::max(0, product.getMinPageCount()) : 0;
}

int roundUpToSheets(int pages, const Base& product) {
    const int sheet = getPagesPerSheet(product);
    return (pages + sheet - 1) / sheet * sheet;
}

int limitToPhotos(int wished, int photos, const Base& product) {
    const int fillable = photos + countCoverPages(product);
    const int sheet = getPagesPerSheet(product);
    const int whole = std::max(fillable / sheet, 1) * sheet;
    return std::max(getLeastPages(product), std::min(wished, whole));
}

}  // namespace Ov::DocType
