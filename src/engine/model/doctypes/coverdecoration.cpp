// What the maker puts on a cover: logos, the text on the spine and barcodes.
#include <algorithm>

#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/rects.h"
#include "engine/model/doctypes/spine.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/product/record.h"
#include "engine/settings/appsettings.h"
#include "engine/values/rects.h"

namespace Ov::DocType {

namespace {

// Unscoped so that the values 0, 1 and 2 can be added to the cell number as they are; the order
// from left to right is part of the calculation.
enum Column { left, centre, right };

/// The cell of a three by three grid, counted row by row.
int gridCell(int row, Column column) {
    // A row other than 0 or 2 counts as the middle one, so an odd setting still gives a cell from
    // 0 to 8. Row 2 on the right is 3 * 2 + 2 = 8; row 7 in the centre is 3 * 1 + 1 = 4.
    return 3 * (row == 0 || row == 2 ? row : 1) + column;
}

// Kinds that differ by 5 share their values: 2 and 7 both take the second list, 0 and 5 the one
// without a number.
std::vector<double> pageThickness(int kind) {
    const auto& settings = AppSettings::getInstance();
    switch (kind % 5) {
        case 1:
            return settings.getPageThicknessValues1();
        case 2:
            return settings.getPageThicknessValues2();
        case 3:
            return settings.getPageThicknessValues3();
        case 4:
            return settings.getPageThicknessValues4();
        default:
            return settings.getPageThicknessValues();
    }
}

}  // namespace

void Base::placeLogo(OvPage& page, const wxString& image, int position, const OvRect& target,
                     double scale) const {
    const bool editable = AppSettings::getInstance().getIsEditableLogo();
    const PageObjects::Logo logo(image, target, scale, position,
                                 editable ? ObjectType::free : ObjectType::fixed, editable);
    const OvRect rect = logo.getRect();
    // The size is known once the logo has worked out its rectangle, so it is built first and
    // dropped if either side is 6 or less.
    if (rect.w > 6 && rect.h > 6) page.addObject(logo);
}

void Base::addCoverLogos(OvPage& cover) const {
    // Pages of size 1 get the logo larger by the square root of 2, so a scale of 0.5 becomes about
    // 0.71.
    const double scale = AppSettings::getInstance().getCoverLogoScale(getTypeName()) *
                         (getPageFormat().size == 1 ? std::sqrt(2) : 1);
    const LogoPositions positions = getProductRecord()->exportData.logoPositions;
    placeLogo(cover, "pkg://res/cover-centre-back.png", gridCell(positions.onBackCover, centre),
              getCoverRectNoFlapRelative(), scale);
    if (!hasCoverFlaps()) return;
    placeLogo(cover, "pkg://res/cover-flap-back.png", gridCell(positions.onBackFlap, left),
              getCoverRectRelative(), scale);
    placeLogo(cover, "pkg://res/cover-flap-front.png", gridCell(positions.onFrontFlap, right),
              getPageRectRelative(0), scale);
}

void Base::resetCoverLogos(OvPage& cover) const {
    // Without this, each further call would put another set of logos on top of the last.
    cover.removeLogos();
    addCoverLogos(cover);
}

OvRect Base::getSpineTextRect(const OvDoc& document) const {
    const double width = document.getSpineWidth(0);
    // The rectangle lies left of the origin and ends at the front cover's margin: with a margin x
    // of 3 and a spine of 12 it runs from -15 to -3.
    return {-getFrontCoverMarginRect().x - width, 0, width, getMarginRect(0, 0).h};
}

void Base::decorateCover(OvPage& cover, const OvDoc& document, bool defaultText) const {
    if (hasCoverLogos()) addCoverLogos(cover);
    if (showsSpineText())
        cover.addObject(PageObjects::SpineText(defaultText ? wxString() : document.bookTitle,
                                               getSpineTextRect(document)));
}

void Base::redecorateCover(OvPage& cover, const OvDoc& document) const {
    if (hasCoverLogos()) resetCoverLogos(cover);
    if (!showsSpineText()) return;
    // Unlike decorateCover, this never fills in the book title: an existing spine text is cleared,
    // and a cover without one gets an empty one.
    if (cover.hasSpineText())
        cover.clearSpineText();
    else
        cover.addObject(PageObjects::SpineText(wxString(), getSpineTextRect(document)));
}

void Base::placeBackPageLogo(OvPage& page) const {
    placeLogo(page, "pkg://res/cover-centre-back.png",
              gridCell(getProductRecord()->exportData.logoPositions.onBackPage, centre),
              getPageRectRelative(4), 1);
}

void Base::decorateBackPage(OvPage&) const {}

void Base::redecorateBackPage(OvPage&) const {}

BarcodeSpecList Base::getBarcodes() const {
    if (!hasCoverBarcodes()) return {};
    return {{"pkg://res/barcode.png", movedBy(getCoverRectRelative(), 5, 5), false}};
}

BarcodeSpecList Base::getBarcodesOn(int page) const {
    const bool isOnCard = isBackOfCard(page) && AppSettings::getInstance().getShowBarcodeOnGiftCard();
    // Page 0 gets past this check whatever the setting for gift cards is; a later page must be the
    // back of a card.
    if (page > 0 && !isOnCard) return {};
    BarcodeSpecList barcodes = getBarcodes();
    if (page == 0 && getFirstPageNumber() < 0)  // on the back: they would reach over a thick spine
        std::erase_if(barcodes, [](const BarcodeSpec& barcode) { return barcode.rect.x < 0; });
    return barcodes;
}

double Base::getSpineWidth(int kind, int pageCount) const {
    constexpr int softCover = 10;
    if (!showsSpineText()) return 0;
    // A book below its minimum is measured as if it had that many pages, so 20 pages with a
    // minimum of 26 count as 26.
    if (isMinMaxPageCountEnabled()) pageCount = std::max(pageCount, getMinPageCount());

    const auto& settings = AppSettings::getInstance();
    double width = 0;
    if (kind == softCover) {
        double base = 0, perPage = 0;
        settings.getSoftSpineConfigValues(base, perPage);
        // A fixed part plus a part for each page: 2 and 0.1 make 6 for 40 pages.
        width = base + pageCount * perPage;
    } else if (kind >= 0 && kind < softCover) {
        if (settings.getVariedPageThickness()) {
            width = spineFromThickness(pageThickness(kind), pageCount);
        } else if (const auto values = getSpineConfigValues(); values.size() >= 2) {
            width = values[0] + pageCount * values[1];
        }
    }
    // A kind outside 0 to 10, or a product with fewer than two configured values, arrives here
    // with a width of 0.
    return snapSpineToOffer(width, settings.getSpineWidth(getTypeName()));
}

bool Base::showsSpineText() const {
    return AppSettings::getInstance().getShowSpineText(getTypeName());
}

std::vector<double> Base::getSpineConfigValues() const {
    return AppSettings::getInstance().getSpineConfigValues(getTypeName());
}

}  // namespace Ov::DocType
