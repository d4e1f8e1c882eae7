#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <tuple>

#include "engine/settings/brandingvalue.h"
#include "engine/settings/margintable.h"
#include "engine/values/pageformat.h"

namespace Ov {

/// What the partner has set for each product. A product is named by the persistent name of its document type,
/// such as "Photobook"; its keys are that name, a point and the key.
class ProductKeys {
public:
    bool getHasBackPage(const wxString& type) const { return productValue(type, "hasBackPage", true); }
    bool getShowSpineText(const wxString& type) const { return productValue(type, "showSpineText", true); }
    bool getShowPageNumber(const wxString& type) const { return productValue(type, "showPageNumber", false); }
    bool getPagePairs(const wxString& type) const { return productValue(type, "pagePairs", false); }
    bool getDisableCoverBackgroundButton(const wxString& type) const {
        return productValue(type, "disableCoverBackgroundButton", false);
    }
    bool getExportCoverInPages(const wxString& type) const {
        return productValue(type, "exportCoverInPages", false);
    }
    bool getExportLogoAndBarcodePageInPreviewPDF(const wxString& type) const {
        return productValue(type, "exportLogoAndBarcodePageInPreviewPDF", false);
    }
    /// The second argument is a kind of cover such as "PLC", not a page size.
    bool getExportSpineText(const wxString& type, const wxString& coverPart) const;
    /// 0 top left, 1 flush with the bottom.
    int32_t getExportPLCBarcodePosition(const wxString& type) const;
    /// 0 page one on the right, 1 on the left.
    int32_t getPageOneLocation(const wxString& type) const;
    /// 0 none, 1 permanent, 2 dynamic.
    int32_t getMaskType(const wxString& type) const;
    OvColour getMaskColour(const wxString& type) const {
        return productValue(type, "maskColour", OvColour(32, 53, 96));
    }
    /// A partner can change the built-in masks but not add one for another page.
    MaskSpec getMask(int index, const wxString& type, const PageFormat& format,
                     const wxString& sizeName) const;
    /// Never null. The table is parsed once and shared, because drawing asks for it all the time.
    std::shared_ptr<const MarginTable> getMargins(const wxString& type, int pageIndex,
                                                  const PageFormat& format) const;
    int32_t getNrPagesWarningThreshold(const wxString& type) const {
        return productValue(type, "nrPagesWarningThreshold", 151);
    }
    double getCopyrightTextToLogoDistance(const wxString& type) const {
        return productValue(type, "copyrightTextToLogoDistance", 10.0);
    }
    double getCoverLogoScale(const wxString& type) const { return productValue(type, "coverLogoScale", 0.7); }
    double getSpanPagesOverlap(const wxString& type) const {
        return productValue(type, "spanPagesOverlap", 5.0);
    }
    std::set<wxString> getCoverExportCodes(const wxString& type) const {
        return productValue(type, "coverExportCodes", std::set<wxString>());
    }
    /// The orientation is "Landscape", "Portrait" or "Square", untranslated.
    std::vector<wxString> getAvailablePageSizes(const wxString& type, const wxString& orientationName) const {
        return brandingValue(type + ".availablePageSizes." + orientationName, std::vector<wxString>());
    }
    std::vector<int32_t> getStartTabAllowedNrPagesList(const wxString& type) const {
        return productValue(type, "startTabAllowedNrPagesList", std::vector<int32_t>{20, 40, 60});
    }
    std::vector<double> getSpineConfigValues(const wxString& type) const {
        return productValue(type, "spineConfigValues", std::vector<double>{8.0, 0.075});
    }
    std::vector<double> getSpineWidth(const wxString& type) const {
        return productValue(type, "spineWidth", std::vector<double>());
    }

    // the same for every product
    bool getVariedPageThickness() const { return brandingValue("variedPageThickness", false); }
    std::vector<double> getPageThicknessValues() const { return thickness("pageThicknessValues"); }
    std::vector<double> getPageThicknessValues1() const { return thickness("pageThicknessValues1"); }
    std::vector<double> getPageThicknessValues2() const { return thickness("pageThicknessValues2"); }
    std::vector<double> getPageThicknessValues3() const { return thickness("pageThicknessValues3"); }
    std::vector<double> getPageThicknessValues4() const { return thickness("pageThicknessValues4"); }
    bool getSoftSpineConfigValues(double& base, double& perPage) const;

    std::vector<wxString> getProductsList() const;
    bool hasGiftCardProducts() const;
    wxString getDefaultPhotoBookProduct() const {
        return brandingValue("defaultPhotoBookProduct", "Photobook");
    }

private:
    static std::vector<double> thickness(const char* key) {
        return brandingValue(key, std::vector<double>());
    }

    // by document type, orientation, size and margin index; emptied when the branding has changed
    using MarginKey = std::tuple<wxString, int32_t, int32_t, int>;
    mutable std::mutex m_marginsMutex;
    mutable uint32_t m_marginsRevision = 0;
    mutable std::map<MarginKey, std::shared_ptr<const MarginTable>, std::less<>> m_margins;
};

}  // namespace Ov
