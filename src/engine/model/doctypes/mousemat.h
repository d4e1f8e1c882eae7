/*
 * Defines the mouse mat as a flat item that differs from GenericBase in its names only.
 */
#pragma once

#include "engine/model/doctypes/genericbase.h"
#include "engine/model/doctypes/product.h"

namespace Ov::DocType::Generic {

class MouseMat : public Product<MouseMat, GenericBase> {
public:
    static constexpr const char* typeName = "Generic::MouseMat";
    static constexpr const char* productName = "Mouse Mat";
    using Product::Product;

    // Page 1 is the printed side; other numbers are shown as they are, without translation.
    wxString getPageName(int page) const override {
        return page == 1 ? translate("Front") : wxString::Format("%d", page);
    }
};

}  // namespace Ov::DocType::Generic
