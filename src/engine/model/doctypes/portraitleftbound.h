/*
 * Defines a greeting card that adds only its type name and its English product name to `Product`
 * and `LeftBound`.
 */
#pragma once

#include "engine/model/doctypes/giftcardbase.h"
#include "engine/model/doctypes/product.h"

namespace Ov::DocType::GiftCard {

class PortraitLeftBound : public Product<PortraitLeftBound, LeftBound> {
public:
    static constexpr const char* typeName = "GiftCard::PortraitLeftBound";
    static constexpr const char* productName = "Greeting Card";
    using Product::Product;
};

}  // namespace Ov::DocType::GiftCard
