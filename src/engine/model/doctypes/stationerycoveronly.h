/*
 * A cover-only product that opens with the layouts tab on the left and has its own names for
 * pages; the rest is inherited.
 */
#pragma once

#include "engine/model/doctypes/coveronlybase.h"
#include "engine/model/doctypes/product.h"

namespace Ov::DocType::CoverOnly {

/// The cover of a notebook or the like.
class StationeryCoverOnly : public Product<StationeryCoverOnly, CoverOnlyBase> {
public:
    static constexpr const char* typeName = "CoverOnly::StationeryCoverOnly";
    static constexpr const char* productName = "Stationery Cover";
    using Product::Product;

    LeftPanelTab getDefaultLeftPanelTab() const override { return LeftPanelTab::layouts; }
    // Page 0 alone gets a translated name; page 3 is simply "3".
    wxString getPageName(int page) const override {
        return page == 0 ? translate("Cover") : wxString::Format("%d", page);
    }
};

}  // namespace Ov::DocType::CoverOnly
