/*
 * Declares a photobook with recipe styles whose record can override single answers. It fixes a few
 * traits outright and takes the others from the record, with `Photobook` behind them.
 */
#pragma once

#include "engine/model/doctypes/photobook.h"

namespace Ov::DocType {

/// The one product that may say everything in its record; what it leaves out comes from the branding keys.
class Recipebook : public Product<Recipebook, Photobook> {
public:
    static constexpr const char* typeName = "Recipebook";
    static constexpr const char* productName = "Recipebook";
    using Product::Product;

    bool canSort() const override { return false; }
    LeftPanelTab getDefaultLeftPanelTab() const override { return LeftPanelTab::layouts; }
    // The `StyleSheet` constructor that takes a product asks for this, so a sheet made for a
    // recipe book starts with the recipe styles.
    StyleSheet::Product getOwnTextStyles() const override { return StyleSheet::Product::recipes; }

    // From here on the answers depend on the record and can differ between formats of the product.
    bool usesPagePairs() const override;
    bool disablesCoverBackgroundButton() const override;
    std::vector<int32_t> getStartTabAllowedPageCounts() const override;
    TextSet getCoverExportCodes() const override;
    Texts getAvailablePageSizes() const override;
    // The only one of these that comes from the record alone.
    bool exportsCoverInPages() const override;
    bool exportsSpineText(const wxString& coverKind) const override;
    int getPlcBarcodePosition() const override;
    std::vector<double> getSpineConfigValues() const override;
    int getMaskType() const override;
    bool showsSpineText() const override;
    double getSpanPagesOverlap() const override;
    int getPageOneLocation() const override;
};

}  // namespace Ov::DocType
