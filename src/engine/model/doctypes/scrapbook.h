/*
 * Defines a photobook that differs from `Photobook` here only in its type name and product name.
 */
#pragma once

#include "engine/model/doctypes/photobook.h"

namespace Ov::DocType {

class Scrapbook : public Product<Scrapbook, Photobook> {
public:
    static constexpr const char* typeName = "Scrapbook";
    static constexpr const char* productName = "Scrapbook";
    using Product::Product;
};

}  // namespace Ov::DocType
