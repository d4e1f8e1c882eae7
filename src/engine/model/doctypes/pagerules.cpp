// How many pages a product has, on which side they lie and what they are called.
#include <algorithm>

#include "engine/model/doctypes/base.h"
#include "engine/model/product/record.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov::DocType {

bool Base::isMinMaxPageCountEnabled() const {
    return getProductRecord()->pageCountRules.enableMinMaxNrPages;
}

int Base::getMaxPageCount() const {
    return getProductRecord()->pageCountRules.maxNrPages;
}

int Base::getMinPageCount() const {
    return getProductRecord()->pageCountRules.minNrPages;
}

int Base::getPhotoPageCapacity() const {
    const int maximum = getMaxPageCount();
    // A negative maximum is passed on as -1, which callers must tell from 0, where no page is left
    // for photos. A maximum of 20 with 2 pages that take none leaves 18; a maximum below their
    // number gives 0, not a negative count.
    return maximum < 0 ? -1 : std::max(0, maximum - getNonPhotoPageCount());
}

// Sets multiple even when the answer is false. A multiple of 1 or less restricts nothing and so
// counts as none.
bool Base::hasPageCountMultiple(int& multiple) const {
    multiple = getProductRecord()->pageCountRules.pageCountMultiple;
    return multiple > 1;
}

bool Base::preventsExportForPageCount(int& multiple) const {
    // This call stands first so that multiple is set whatever the answer is.
    return hasPageCountMultiple(multiple) &&
           getProductRecord()->pageCountRules.preventExportForIncorrectPageCount;
}

std::vector<int32_t> Base::getStartTabAllowedPageCounts() const {
    return AppSettings::getInstance().getStartTabAllowedNrPagesList(getTypeName());
}

wxString Base::getPageStockWarning() const {
    return translate(
        "Some page stocks are not recommended for books over %d pages. Check the website for details.\n\n"
        "Continue with add pages?",
        AppSettings::getInstance().getNrPagesWarningThreshold(getTypeName()));
}

wxString Base::getPageName(int page) const {
    if (page > 0) return wxString::Format("%d", page);
    if (page < 0) return translate("C_Back");
    // Page 0 is called the front only where the numbering doesn't begin with it, so that there is
    // a back to tell it from.
    return translate(getFirstPageNumber() != 0 ? "C_Fnt" : "Cover");
}

int Base::getPageOneLocation() const {
    return AppSettings::getInstance().getPageOneLocation(getTypeName());
}

bool Base::usesPagePairs() const {
    return AppSettings::getInstance().getPagePairs(getTypeName());
}

bool Base::isLeftPage(int page) const {
    // Odd pages lie on the left if page 1 does, otherwise the even ones. The remainder is compared
    // with 0 because -1 % 2 is -1 in C++, not 1.
    return (page % 2 != 0) == isPageOneOnLeft();
}

bool Base::isRightPage(int page) const {
    // The back half of a cover counts as even here, although it counts as odd for isLeftPage.
    const bool odd = page % 2 != 0 && page != -1;
    return odd != isPageOneOnLeft();
}

bool Base::endsSpread(int page) const {
    // The back half of a cover is followed by its front half, so -1 doesn't end a spread even
    // where endsSpreadOrBack() says yes.
    return page != -1 && endsSpreadOrBack(page);
}

bool Base::endsSpreadOrBack(int page) const {
    // With page 1 on the right, pages 1, 3 and 5 end a spread; with it on the left, 2, 4 and 6 do.
    // Page 0 does in both cases.
    return page == 0 || (page % 2 != 0) != isPageOneOnLeft();
}

int Base::getPageGap(int page) const {
    if (page == 0) return 5;
    // The wide gap follows the last page of a spread, and the pages within one touch. With page 1
    // on the right, page 1 gives 10 and page 2 gives 0.
    return endsSpread(page) ? 10 : 0;
}

}  // namespace Ov::DocType
