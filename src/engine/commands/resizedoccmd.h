#pragma once

#include "engine/commands/bookcmd.h"

namespace Ov {

/// Gives the book another size. It refuses only when the product has no such size.
class ResizeDocCmd : public BookCmd {
public:
    ResizeDocCmd(EditedSpread& spread, ExportSize size);

    /// Once it has run: some photo filled its spread before and no longer does.
    bool spansNeedAttention() const { return m_spansNeedAttention; }

private:
    bool run() override;

    const ExportSize m_size;
    bool m_spansNeedAttention = false;
};

}  // namespace Ov
