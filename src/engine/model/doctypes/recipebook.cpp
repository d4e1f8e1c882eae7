/*
 * Looks up each answer in the product's record first and falls back on `Photobook` where the
 * record is silent. What counts as silent depends on the type: an optional without a value, an
 * empty list, `MaskType::none`, or an overlap that isn't above 0. The fallbacks name `Photobook::`
 * outright, because a plain call would go through the virtual method and end up here again.
 */
#include "engine/model/doctypes/recipebook.h"

#include "engine/model/product/record.h"

namespace Ov::DocType {

bool Recipebook::usesPagePairs() const {
    const auto pairs = getProductRecord()->pages.pagePairs;
    // The test asks whether there is a value, not what it is: a false in the record wins over a
    // true from `Photobook`.
    return pairs ? *pairs : Photobook::usesPagePairs();
}

bool Recipebook::disablesCoverBackgroundButton() const {
    const auto disables = getProductRecord()->layout.disableCoverBackgroundButton;
    return disables ? *disables : Photobook::disablesCoverBackgroundButton();
}

std::vector<int32_t> Recipebook::getStartTabAllowedPageCounts() const {
    const auto counts = getProductRecord()->layout.startTabAllowedNrPagesList;
    // An empty list means "not said", so a record can't ask for no page counts at all. The same
    // goes for the other lists below.
    return counts.empty() ? Photobook::getStartTabAllowedPageCounts() : counts;
}

Base::TextSet Recipebook::getCoverExportCodes() const {
    const auto codes = getProductRecord()->exportData.exportCodes;
    return codes.empty() ? Photobook::getCoverExportCodes() : codes;
}

Base::Texts Recipebook::getAvailablePageSizes() const {
    const auto sizes = getProductRecord()->availablePageSizes;
    return sizes.empty() ? Photobook::getAvailablePageSizes() : sizes;
}

bool Recipebook::exportsCoverInPages() const {
    // Has no fallback: the flag of the record is the answer, whatever `Photobook` would say.
    return getProductRecord()->exportData.exportInPages;
}

bool Recipebook::exportsSpineText(const wxString& coverKind) const {
    // Asked for each kind of cover apart, so a record may settle one kind and leave another to
    // `Photobook`.
    const auto exports = getProductRecord()->exportData.spineTextFlag(coverKind);
    return exports ? *exports : Photobook::exportsSpineText(coverKind);
}

int Recipebook::getPlcBarcodePosition() const {
    const auto position = getProductRecord()->exportData.plcBarcodePosition;
    return position ? static_cast<int>(*position) : Photobook::getPlcBarcodePosition();
}

std::vector<double> Recipebook::getSpineConfigValues() const {
    const auto values = getProductRecord()->exportData.spineConfigValues;
    return values.empty() ? Photobook::getSpineConfigValues() : values;
}

int Recipebook::getMaskType() const {
    const MaskType type = getProductRecord()->layout.maskType;
    // `none` stands for "not said", so a record can't switch off a mask that `Photobook` gives.
    return type == MaskType::none ? Photobook::getMaskType() : static_cast<int>(type);
}

bool Recipebook::showsSpineText() const {
    const auto shows = getProductRecord()->layout.showSpineText;
    return shows ? *shows : Photobook::showsSpineText();
}

double Recipebook::getSpanPagesOverlap() const {
    const double overlap = getProductRecord()->layout.spanPagesOverlap;
    // An overlap of 3 is taken as it is; 0 or less gives that of `Photobook`, so a record can't
    // ask for none.
    return overlap > 0 ? overlap : Photobook::getSpanPagesOverlap();
}

int Recipebook::getPageOneLocation() const {
    const auto location = getProductRecord()->pages.pageOneLocation;
    return location ? static_cast<int>(*location) : Photobook::getPageOneLocation();
}

}  // namespace Ov::DocType
