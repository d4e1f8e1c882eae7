#pragma once

#include "engine/commands/canvascmd.h"

namespace Ov {

/// On each page shown, makes the selected photo its background, or its background a photo again.
class CanvasCmdSetBackground : public CanvasCmd {
public:
    enum class Mode { set, clear };

    CanvasCmdSetBackground(EditedSpread& spread, Mode mode)
        : CanvasCmd(spread, Changes::pictures), m_mode(mode) {}

private:
    bool run() override;
    bool setBackground(int page);
    bool clearBackground(int page);

    const Mode m_mode;
};

}  // namespace Ov
