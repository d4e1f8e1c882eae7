#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/values/frametype.h"

namespace Ov {

/// Frames objects of the pages shown, which need not be selected. An empty frame type takes frames off.
class CanvasCmdApplyFrame : public CanvasCmd {
public:
    CanvasCmdApplyFrame(EditedSpread& spread, PageSelection objects, FrameType frame)
        : CanvasCmd(spread, Changes::pictures), m_objects(std::move(objects)), m_frame(std::move(frame)) {}

private:
    bool run() override;

    const PageSelection m_objects;
    const FrameType m_frame;
};

}  // namespace Ov
