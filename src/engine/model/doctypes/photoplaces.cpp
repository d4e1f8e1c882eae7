/*
 * Finds how many photos the ready pages of a product can take and hands them out page by page.
 * Where every page has exactly one free placeholder, `shareMonths` lets several photos divide it;
 * otherwise `countPlaces` and `shareOut` deal the photos out in order. `countPlacesFor` and
 * `sharePlaces` both start from `shareMonths`, but `sharePlaces` changes the pages: once a place
 * is divided, its page has several and the months can't be shared again, so the count has to come
 * first.
 */
#include "engine/model/doctypes/photoplaces.h"

#include <algorithm>
#include <numeric>
#include <optional>

#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/model/doctypes/sharedplace.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/settings/translate.h"

namespace Ov::DocType {

namespace {

/// The places of each page, one at the least.
std::vector<int> countPlaces(const PageList& pages, unsigned first) {
    std::vector<int> counts;
    for (unsigned page = first; page < pages.getPageCount(); ++page)
        counts.push_back(std::max(1, static_cast<int>(findPhotoPlaces(pages.at(page)).size())));
    return counts;
}

/// The months of a calendar whose design has one place for photos on each. Photos that don't suit it share
/// it.
std::optional<std::vector<SharedPlace>> shareMonths(const PageList& pages, unsigned first,
                                                    const PhotoFolderList& photos) {
    std::optional<OvRect> place;
    for (unsigned page = first; page < pages.getPageCount(); ++page) {
        const std::vector<int> places = findPhotoPlaces(pages.at(page));
        // A single page with no place, or with two, turns the sharing off for the whole product.
        if (places.size() != 1) return {};
        // Overwritten on each turn: the parts of all months are reckoned from the place of the
        // last page.
        place = pages.at(page).getObject(places.front())->getRect();
    }
    // Still empty only when no page lies at `first` or after it.
    if (!place) return {};
    std::vector<PhotoSize> sizes;
    for (size_t i = 0; i < photos.files.size(); ++i)
        sizes.push_back({photos.proportions[i], photos.widths[i]});
    return shareOverMonths(static_cast<int>(pages.getPageCount() - first), *place, sizes);
}

// Needs a page with a free placeholder and at least one part. The placeholder takes the first part
// and the others go in behind it, so its index stays good: from index 4, three parts end up at 4,
// 5 and 6.
void dividePlace(OvPage& page, const std::vector<OvRect>& parts) {
    const int index = findPhotoPlaces(page).front();
    page.getObject(index)->setRect(parts.front());
    for (size_t i = 1; i < parts.size(); ++i) {
        PageObjects::PicturePlaceHolder part(parts[i]);
        part.lockDeletePlaceholder = page.getObject(index)->lockDeletePlaceholder;
        page.insertObject(index + static_cast<int>(i), part);
    }
}

}  // namespace

int countCoverPages(const Base& product) {
    return product.hasCoverAmongPages() ? frontCoverPage : 0;
}

std::vector<int> findPhotoPlaces(const OvPage& page) {
    std::vector<int> places;
    for (int i = 0; i < page.getObjectCount(); ++i) {
        const OvPageObject& object = *page.getObject(i);
        // Both tests are needed: a placeholder of another type than `free` has the same class but
        // isn't offered.
        if (dynamic_cast<const PageObjects::PicturePlaceHolder*>(&object) &&
            object.getObjectType() == ObjectType::free)
            places.push_back(i);
    }
    return places;
}

// A month that gets no photo still counts as one: two months with 2 parts, one with none and nine
// with 1 make 4 + 1 + 9 = 14.
int countPlacesFor(const PhotoFolderList& photos, const OvDoc& document) {
    const PageList& pages = document.getPages();
    const unsigned first = document.getDocType().getStartPageIndex();
    std::vector<int> counts = countPlaces(pages, first);
    if (const auto months = shareMonths(pages, first, photos)) {
        for (size_t i = 0; i < counts.size(); ++i)
            counts[i] = std::max(1, static_cast<int>((*months)[i].parts.size()));
    }
    return std::accumulate(counts.begin(), counts.end(), 0);
}

PhotoShares sharePlaces(PageList& pages, unsigned first, const PhotoFolderList& photos) {
    const auto months = shareMonths(pages, first, photos);
    if (!months) return shareOut(photos.files, countPlaces(pages, first));
    PhotoShares shares(months->size());
    for (size_t i = 0; i < months->size(); ++i) {
        const auto& [firstPhoto, parts] = (*months)[i];
        // A month without photos keeps its place undivided and has an empty share.
        if (parts.empty()) continue;
        dividePlace(pages.at(first + i), parts);
        // `firstPhoto` is an index into `files`, so photos left out between two months are
        // skipped: 5 with two parts takes files 5 and 6.
        const auto begin = photos.files.begin() + firstPhoto;
        shares[i].assign(begin, begin + parts.size());
    }
    return shares;
}

wxString askToLeaveOut(int photos, bool coverChoosesAmongAll) {
    const wxString most = translate(
        "There are too many photos to fit the available pages.\n\nCancel to edit the selected folders, or "
        "Proceed to fill the pages");
    const wxString one =
        coverChoosesAmongAll ? "(1 photo will not be on them)." : "(1 photo will not be used).";
    const wxString many =
        coverChoosesAmongAll ? "(%d photos will not be on them)." : "(%d photos will not be used).";
    return most + " " + (photos == 1 ? translate(one) : translate(many, photos));
}

}  // namespace Ov::DocType
