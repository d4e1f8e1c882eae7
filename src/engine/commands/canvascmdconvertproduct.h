#pragma once

#include "engine/commands/bookcmd.h"

namespace Ov {

/// Turns the book into another product of the same format, and fits its pages to the new margins.
class CanvasCmdConvertProduct : public BookCmd {
public:
    CanvasCmdConvertProduct(EditedSpread& spread, const wxString& typeName);

private:
    bool run() override;

    const wxString m_typeName;
};

}  // namespace Ov
