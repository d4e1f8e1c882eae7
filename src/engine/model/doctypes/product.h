#pragma once

#include "engine/model/doctypes/base.h"
#include "engine/settings/translate.h"

namespace Ov::DocType {

/// What every concrete product needs: its names, its copies and its defaults. `Self` says `typeName` and, in
/// English, `productName`; `Parent` is the kind of product it is.
template <class Self, class Parent>
class Product : public Parent {
public:
    Product() : Parent(PageFormat(PageFormat::landscape, 2), PhotoSortOrder::byName) {}
    Product(const PageFormat& format, PhotoSortOrder order) : Parent(format, order) {}

    std::unique_ptr<Base> clone() const override {
        return std::make_unique<Self>(static_cast<const Self&>(*this));
    }
    wxString getTypeName() const override { return Self::typeName; }
    wxString getProductName() const override { return translate(Self::productName); }
};

}  // namespace Ov::DocType
