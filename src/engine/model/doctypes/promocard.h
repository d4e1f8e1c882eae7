/*
 * Defines a card of two pages, whose names are words instead of numbers; the rest comes from
 * `Product` and `GenericBase`.
 */
#pragma once

#include "engine/model/doctypes/genericbase.h"
#include "engine/model/doctypes/product.h"

namespace Ov::DocType::Generic {

/// A flat card, printed on both sides.
class PromoCard : public Product<PromoCard, GenericBase> {
public:
    static constexpr const char* typeName = "Generic::PromoCard";
    static constexpr const char* productName = "Promo Card";
    using Product::Product;

    int getInitialPageCount() const override { return 2; }
    // Pages count from 1. Numbers other than 1 and 2 are still answered, with the plain number: 3
    // gives "3".
    wxString getPageName(int page) const override {
        if (page == 1) return translate("Front");
        if (page == 2) return translate("Back");
        return wxString::Format("%d", page);
    }
};

}  // namespace Ov::DocType::Generic
