/*
 * Names the landscape card that is folded at the top; its inside page names and its spreads of one
 * page each come from TopBound.
 */
#pragma once

#include "engine/model/doctypes/giftcardbase.h"
#include "engine/model/doctypes/product.h"

namespace Ov::DocType::GiftCard {

class LandscapeTopBound : public Product<LandscapeTopBound, TopBound> {
public:
    static constexpr const char* typeName = "GiftCard::LandscapeTopBound";
    static constexpr const char* productName = "Greeting Card";
    using Product::Product;
};

}  // namespace Ov::DocType::GiftCard
