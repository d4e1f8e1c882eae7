/*
 * The top-bound counterpart among the square greeting cards: constructors and behaviour are
 * inherited, and just the two names are its own.
 */
#pragma once

#include "engine/model/doctypes/giftcardbase.h"
#include "engine/model/doctypes/product.h"

namespace Ov::DocType::GiftCard {

class SquareTopBound : public Product<SquareTopBound, TopBound> {
public:
    static constexpr const char* typeName = "GiftCard::SquareTopBound";
    static constexpr const char* productName = "Greeting Card";
    using Product::Product;
};

}  // namespace Ov::DocType::GiftCard
