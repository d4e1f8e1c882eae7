// How many pages some photos will fill, in numbers and in words.
#include "engine/newproject/pageestimates.h"

#include "engine/model/doctypes/base.h"
#include "engine/newproject/styles.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/templates/quickbook.h"

namespace Ov::StartTab {

namespace {

int divideUp(int number, int divisor) {
    return (number + divisor - 1) / divisor;
}

}  // namespace

int estimatePages(int photos, int minPerPage, int maxPerPage) {
    return photos == 0 ? 0 : divideUp(2 * photos, std::max(minPerPage + maxPerPage, 1)) + 1;
}

int countPages(const Script::Engine& engine, const std::vector<wxString>& folders, int photos,
               const DocType::Base& product) {
    if (const auto style = findChosenStyle(engine))
        return std::max(style->countPagesForPhotos(photos), style->getPageCount());
    return product.countPhotoSlotsInFolder(folders);
}

bool exceedsPages(int photos, int perPage, int mostPages) {
    return mostPages >= 0 && divideUp(photos, std::max(perPage, 1)) > mostPages;
}

wxString describeResult(int photos, int pages) {
    return PartnerTextVariables::format("Result: %d photos on about %d pages", photos, pages);
}

wxString describeExcess(int photos, int mostPages) {
    return PartnerTextVariables::format("Result: %d photos on more than the maximum number of pages (%d)",
                                        photos, mostPages);
}

wxString describePhotosPerPage(int photos, int pages, int mostPerPage) {
    const int rounded = pages == 0 ? 0 : int(double(photos) / pages + 0.5);
    if (rounded > mostPerPage)
        return PartnerTextVariables::format("with more than the maximum of %d photos per page", mostPerPage);
    return PartnerTextVariables::format("pages with about %d photos per page", std::max(rounded, 1));
}

}  // namespace Ov::StartTab
