// How many pages some photos will fill, in numbers and in words.
#include "engine/newproject/pageestimates.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/filledpages.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/newproject/styles.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/templates/quickbook.h"

namespace Ov::StartTab {

namespace {

// Rounds up, so 7 by 3 gives 3. The divisor has to be above 0, which the callers ensure by raising
// it to at least 1.
int divideUp(int number, int divisor) {
    return (number + divisor - 1) / divisor;
}

}  // namespace

int estimatePages(int photos, int minPerPage, int maxPerPage) {
    // Divides by the mean of both limits, doubled to stay in whole numbers: 100 photos with 2 to 4
    // on each page give 200 / 6, rounded up to 34, and one more page makes 35.
    return photos == 0 ? 0 : divideUp(2 * photos, std::max(minPerPage + maxPerPage, 1)) + 1;
}

PageCount countPages(const Script::Engine& engine, const std::vector<wxString>& folders, int photos,
                     const DocType::Base& product) {
    const int coverPages = DocType::countCoverPages(product);
    const auto style = findChosenStyle(engine);
    // Such a style doesn't set the number of photos, so the estimate follows the user's
    // preferences. Without photos the style is asked below all the same.
    if (style && photos > 0 && style->lendsOnlyItsLook(product)) {
        const AppSettings& settings = AppSettings::getInstance();
        return countPages(photos, settings.getStartTabMinPicsPerPage(), settings.getStartTabMaxPicsPerPage(),
                          product);
    }
    if (style) {
        // Gives the fillable pages for good, but the number of pages only for now: without the
        // best fit of templates the style's own count replaces it, and the style's least number
        // for this product can still raise it.
        PageCount count = countPages(photos, 1, style->getMaxPhotosPerPage(), product);
        if (!style->enableBestTemplateFit) count.pages = style->countPagesForPhotos(photos) + coverPages;
        count.pages = std::max(count.pages, style->getPageCountFor(product, photos));
        return count;
    }
    const int filled = product.countPhotoSlotsInFolder(folders) + coverPages;
    // The product's least number of pages may be above what the photos fill. Both numbers are
    // kept, since describeResult tells the difference as empty pages.
    return photos == 0 ? PageCount() : PageCount{std::max(filled, DocType::getLeastPages(product)), filled};
}

PageCount countPages(int photos, int minPerPage, int maxPerPage, const DocType::Base& product) {
    if (photos == 0) return {};
    const int coverPages = DocType::countCoverPages(product);
    // The estimate already has one page more than the photos need, so only cover pages beyond the
    // first are added: 35 pages become 36 with two of them.
    const int pages = estimatePages(photos, minPerPage, maxPerPage) + std::max(0, coverPages - 1);
    return {std::max(pages, DocType::getLeastPages(product)), photos + coverPages};
}

int countReadyPlaces(const OvDoc& document, const std::vector<wxString>& folders) {
    const DocType::Base& product = document.getDocType();
    if (!product.canAddPages()) {
        const auto order = PhotoSortOrder(AppSettings::getInstance().getStartTabSortType());
        return DocType::countPlacesFor(PhotoFolderList(folders, order), document);
    }
    int count = 0;
    // Pages are numbered up to and including getNrPages, so the last one belongs to the loop.
    for (int page = product.getStartPageIndex(); page <= document.getNrPages(); ++page) {
        // A calendar marks a week only in a product with pages that aren't for photos. Elsewhere a
        // page with a calendar still counts.
        const bool isWeek =
            product.hasNonPhotoPages() &&
            std::ranges::any_of(document.getPage(page).objects(), &OvPageObject::isCalendarObject);
        // A page without any prepared place still takes one photo.
        if (!isWeek) count += std::max(1, int(DocType::findPhotoPlaces(document.getPage(page)).size()));
    }
    return count;
}

bool exceedsPages(int photos, int perPage, int mostPages) {
    // 100 photos with 3 on each need 34 pages, which is too many for a maximum of 30 but not for
    // 34.
    return mostPages >= 0 && divideUp(photos, std::max(perPage, 1)) > mostPages;
}

wxString describeResult(int photos, const PageCount& count) {
    // With 20 pages of which the photos fill 14, 6 are reported as empty. Without photos the
    // shorter sentence is used.
    if (photos > 0 && count.fillable < count.pages)
        return PartnerTextVariables::format("Result: %d photos on about %d pages, %d of them empty", photos,
                                            count.pages, count.pages - count.fillable);
    return PartnerTextVariables::format("Result: %d photos on about %d pages", photos, count.pages);
}

wxString describeExcess(int photos, int mostPages) {
    return PartnerTextVariables::format("Result: %d photos on more than the maximum number of pages (%d)",
                                        photos, mostPages);
}

wxString describePlaces(int photos, int places) {
    return photos > places
               ? PartnerTextVariables::format("Result: %d of %d photos, one in each place", places, photos)
               : PartnerTextVariables::format("Result: %d photos in %d places", photos, places);
}

wxString describePhotosPerPage(int photos, int pages, int mostPerPage) {
    // The rounded number is also what the maximum is compared with, so 5.4 photos per page still
    // pass for a maximum of 5, while 5.5 become 6 and exceed it.
    const int rounded = pages == 0 ? 0 : int(double(photos) / pages + 0.5);
    if (rounded > mostPerPage)
        return PartnerTextVariables::format("with more than the maximum of %d photos per page", mostPerPage);
    return PartnerTextVariables::format("pages with about %d photos per page", std::max(rounded, 1));
}

}  // namespace Ov::StartTab
