/*
 * Gives a photobook its own type and product name and leaves the behaviour of Photobook as it is.
 */
#pragma once

#include "engine/model/doctypes/photobook.h"

namespace Ov::DocType {

class LayflatPhotobook : public Product<LayflatPhotobook, Photobook> {
public:
    static constexpr const char* typeName = "LayflatPhotobook";
    static constexpr const char* productName = "LayflatPhotobook";
    using Product::Product;
};

}  // namespace Ov::DocType
