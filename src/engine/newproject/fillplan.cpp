/*
 * Works out how many photos a new project will show and on how many pages, while the project
 * itself is only read. The planning that knows the script takes the first case that fits: a
 * product that can't get more pages counts its places, a style that keeps its own pages counts
 * those, and otherwise the photos are shared out or get a page each. The last two cases end in
 * withPhotoPages, which adds the cover and the pages without photos. The choice among several
 * numbers of pages runs the plan without a style for each of them and compares what is shown.
 */
#include "engine/newproject/fillplan.h"

#include <algorithm>
#include <cstdlib>
#include <numeric>

#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/ovdoc.h"
#include "engine/newproject/styles.h"
#include "engine/settings/appsettings.h"
#include "engine/templates/quickbook.h"

namespace Ov::StartTab {

namespace {

/// With so many pages appended for the photos, of which so many show some.
FillPlan withPhotoPages(FillPlan plan, const OvDoc& created, int photoPages, int filled) {
    const DocType::Base& product = created.getDocType();
    const int others = DocType::countCoverPages(product) + product.getNonPhotoPageCount();
    // A new diary has photo pages between all its weeks.
    const bool isReady = product.hasNonPhotoPages() && others + photoPages <= created.getNrPages();
    plan.pages = isReady ? created.getNrPages() : DocType::roundUpToSheets(others + photoPages, product);
    // With photos per page as the guide, the number of pages in the sharing is a lower bound.
    // Otherwise it is left to the photo pages that were planned from it.
    if (plan.sharing.perPage) plan.pages = std::max(plan.pages, plan.sharing.pages);
    // Pages that were added to complete a sheet count as empty, too: 2 other pages and 7 filled
    // ones, rounded up to 12, leave 3.
    plan.emptyPages = plan.pages - others - filled;
    // Only a project that already has enough pages gets places here, one for each page left to
    // photos. describeResult then speaks of places instead of pages.
    if (isReady) plan.places = plan.pages - others;
    return plan;
}

// The style names the room on each of its pages: for 4, 3 and 5 places and 10 photos, all 10 are
// shown on 3 pages plus the cover. With 15 photos, 3 would be left out.
FillPlan planStyledPages(const DocType::Base& product, const QuickBook& style, int photos) {
    const std::vector<int> places = style.planPages(product, photos);
    const int room = std::accumulate(places.begin(), places.end(), 0);
    const int pages = DocType::countCoverPages(product) + static_cast<int>(places.size());
    return {.photos = photos, .shown = std::min(photos, room), .pages = pages};
}

DocType::Sharing readSharing(const DocType::Base& product, const Script::Engine& engine,
                             const QuickBook* style, int photos) {
    const AppSettings& settings = AppSettings::getInstance();
    const bool lendsOnlyItsLook = style && style->lendsOnlyItsLook(product);
    // A style that lends only its look has no say in the numbers, so the user's preferences count
    // and the script's variables are passed over.
    const auto photosPerPage = [&](const char* variable, int preference) {
        return lendsOnlyItsLook ? preference : engine.getInt(variable, preference);
    };
    DocType::Sharing sharing{
        .perPage = style || settings.getStartTabPicsPerPage(),
        .pages = DocType::getLeastPages(product),
        .minimum = photosPerPage("minNrPicsPerPage", settings.getStartTabMinPicsPerPage()),
        .maximum = photosPerPage("maxNrPicsPerPage", settings.getStartTabMaxPicsPerPage())};
    // This is reached only without a style, because a style always makes photos per page the
    // guide. The user's number of pages then replaces the product's least one.
    if (!sharing.perPage) {
        sharing.pages = settings.getStartTabNrPages();
    } else if (style && !lendsOnlyItsLook && sharing.pages > 0) {
        sharing.pages = style->getPageCountFor(product, photos);
    }
    return sharing;
}

}  // namespace

PhotoFolderList listPhotos(const std::vector<wxString>& folders, bool fillPages) {
    const auto chosen = PhotoSortOrder(AppSettings::getInstance().getStartTabSortType());
    return {folders, fillPages ? PhotoSortOrder::byName : chosen};
}

FillPlan planFilling(const OvDoc& created, const Script::Engine& engine, const PhotoFolderList& photos,
                     bool fillPages) {
    const DocType::Base& product = created.getDocType();
    const int count = static_cast<int>(photos.files.size());
    if (!product.canAddPages()) {
        const int places = DocType::countPlacesFor(photos, created);
        return {.photos = count,
                .shown = std::min(count, places),
                .pages = created.getNrPages(),
                .places = places};
    }
    const auto style = findChosenStyle(engine);
    // Without photos even a style that leaves its pages to the layout plans them itself, so what
    // follows has at least one photo whenever there is a style.
    if (style && (count == 0 || !style->leavesPagesToLayout(product)))
        return planStyledPages(product, *style, count);
    if (!fillPages) return planFilling(created, count, readSharing(product, engine, style.get(), count));

    const DocType::FullPages full = DocType::planFullPages(photos, product);
    const int pages = static_cast<int>(full.photos.size());
    const DocType::Sharing onePerPage{.pages = DocType::getLeastPages(product)};
    // Blank pages are among the photo pages but not among the filled ones, so they turn up in
    // emptyPages.
    return withPhotoPages({.photos = count, .shown = full.countPhotos(), .sharing = onePerPage}, created,
                          pages, pages - full.blank);
}

FillPlan planFilling(const OvDoc& created, int photos, const DocType::Sharing& sharing) {
    // With nothing to share out the project keeps the pages it has. A chosen number of pages still
    // counts without photos, and so do the pages of a diary, so these go on.
    if (photos == 0 && sharing.perPage && !created.getDocType().hasNonPhotoPages())
        return {.pages = created.getNrPages(), .sharing = sharing};
    const DocType::PhotoPages pages = DocType::planPhotoPages(photos, sharing, created.getDocType());
    // A photo fills one page at most here: 3 photos on 10 pages leave 7 of them empty.
    return withPhotoPages({.photos = photos, .shown = pages.photos, .sharing = sharing}, created, pages.count,
                          std::min(pages.count, photos));
}

int limitPageCount(int wished, const DocType::Base& product) {
    const int least = std::max(DocType::getLeastPages(product), DocType::countCoverPages(product) + 1);
    const int most = product.getMaxPageCount();
    // A negative maximum is no limit. The least number is applied after the maximum and so wins
    // over it, and the rounding comes last so that the result is in whole sheets.
    const int within = most < 0 ? wished : std::min(wished, most);
    return DocType::roundUpToSheets(std::max(within, least), product);
}

int chooseNearestPageCount(const std::vector<int32_t>& counts, int wished, int photos, const OvDoc& created) {
    // The pairs compare by their first part, and false comes before true, so numbers that take all
    // photos win. For a wish of 28, the numbers 20, 30 and 40 are 8, 2 and 12 away, and 30 is
    // chosen. If none takes all, the negated number puts 40 first.
    const auto rank = [&](int count) {
        const FillPlan plan = planFilling(created, photos, {.perPage = false, .pages = count});
        const bool takesAll = plan.shown == photos;
        return std::pair(!takesAll, takesAll ? std::abs(count - wished) : -count);
    };
    // The list must not be empty, as the found element is read at once. Of two equally good
    // numbers the earlier one is taken.
    return *std::ranges::min_element(counts, {}, rank);
}

}  // namespace Ov::StartTab
