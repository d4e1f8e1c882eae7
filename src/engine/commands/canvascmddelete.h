#pragma once

#include "engine/commands/canvascmd.h"

namespace Ov {

/// Deletes the selection. A photo leaves a placeholder, unless that is to go, too, and may.
class CanvasCmdDelete : public CanvasCmd {
public:
    CanvasCmdDelete(EditedSpread& spread, bool deletePlaceholders)
        : CanvasCmd(spread, Changes::pictures), m_deletePlaceholders(deletePlaceholders) {}

private:
    bool run() override;
    bool leavesPlaceholder(const OvPageObject& object) const;

    const bool m_deletePlaceholders;
};

}  // namespace Ov
