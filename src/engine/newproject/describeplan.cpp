// What a filling will make, in words.
#include "engine/newproject/describeplan.h"

#include <wx/regex.h>

#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov::StartTab {

namespace {

/// The partner's table has one sentence for all numbers.
wxString inWords(const char* text, auto... numbers) {
    wxString words = translate(text, numbers...);
    // The translated sentence is put together first and mended afterwards, so "1 photos" becomes
    // "1 photo". The word boundary before the 1 keeps "21 photos" as it is, and words of another
    // language that don't match pass unchanged.
    wxRegEx("\\b1 (photo|page|place)s\\b").Replace(&words, "1 \\1");
    return words;
}

/// The photos would need more pages than the product can have.
bool exceedsPages(const FillPlan& plan, const DocType::Base& product) {
    // Both tests are needed, since photos can also be left out of a book that is still below its
    // maximum. A product without a limit has a negative maximum, which no number of pages equals.
    return plan.shown < plan.photos && plan.pages == product.getMaxPageCount();
}

}  // namespace

wxString describeResult(const FillPlan& plan, const DocType::Base& product) {
    if (plan.places > 0) {
        return plan.shown < plan.photos
                   ? inWords("Result: %d of %d photos, one in each place", plan.shown, plan.photos)
                   : inWords("Result: %d photos in %d places", plan.photos, plan.places);
    }
    // This has to come before the next test, which is true for such a plan as well and would hide
    // that the pages are at their maximum.
    if (exceedsPages(plan, product))
        return inWords("Result: %d photos on more than the maximum number of pages (%d)", plan.photos,
                       plan.pages);
    if (plan.shown < plan.photos)
        return inWords("Result: %d of %d photos on %d pages", plan.shown, plan.photos, plan.pages);
    if (plan.photos > 0 && plan.emptyPages > 0)
        return inWords("Result: %d photos on about %d pages, %d of them empty", plan.photos, plan.pages,
                       plan.emptyPages);
    return inWords("Result: %d photos on about %d pages", plan.photos, plan.pages);
}

wxString describePages(const FillPlan& plan, const DocType::Base& product) {
    return exceedsPages(plan, product) ? inWords("on more than the maximum number of pages (%d)", plan.pages)
                                       : inWords("photos per page on about %d pages", plan.pages);
}

wxString describePhotosPerPage(const FillPlan& plan, const DocType::Base& product) {
    if (plan.shown < plan.photos)
        return inWords("with more than the maximum of %d photos per page",
                       AppSettings::getInstance().getMaxPhotosPerPage());
    const int pages = plan.pages - DocType::countCoverPages(product);
    // 90 photos on 20 pages make 4.5, and the added half turns that into 5. Without any page
    // besides the cover nothing is divided, and the sentence then says 1, as it does for thinly
    // filled books.
    const int rounded = pages <= 0 ? 0 : int(double(plan.photos) / pages + 0.5);
    return inWords("pages with about %d photos per page", std::max(rounded, 1));
}

}  // namespace Ov::StartTab
