/*
 * A square greeting card type that takes its constructors and behaviour from its bases and adds
 * just the two names below.
 */
#pragma once

#include "engine/model/doctypes/giftcardbase.h"
#include "engine/model/doctypes/product.h"

namespace Ov::DocType::GiftCard {

class SquareLeftBound : public Product<SquareLeftBound, LeftBound> {
public:
    static constexpr const char* typeName = "GiftCard::SquareLeftBound";
    static constexpr const char* productName = "Greeting Card";
    using Product::Product;
};

}  // namespace Ov::DocType::GiftCard
