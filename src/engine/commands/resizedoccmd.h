#pragma once

#include "engine/commands/bookcmd.h"

namespace Ov {

/// Gives the book another size. It refuses only when the product has no such size.
class ResizeDocCmd : public BookCmd {
public:
    /// A menu choice, 100 to 103.
    ResizeDocCmd(EditedSpread& spread, int size);

    /// Once it has run: some photo filled its spread before and no longer does.
    bool spansNeedAttention() const { return m_spansNeedAttention; }

private:
    bool run() override;

    const int m_size;
    bool m_spansNeedAttention = false;
};

}  // namespace Ov
