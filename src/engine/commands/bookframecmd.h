#pragma once

#include "engine/commands/bookcmd.h"
#include "engine/model/document/ovdoc.h"
#include "engine/values/frametype.h"

namespace Ov {

/// Gives all photos of the book one frame.
class BookFrameCmd : public BookCmd {
public:
    BookFrameCmd(EditedSpread& spread, FrameType frame)
        : BookCmd(spread, "Change all picture frames"), m_frame(std::move(frame)) {}

private:
    bool run() override {
        getDocument().applyFrameTypeToAll(m_frame);
        return true;
    }

    const FrameType m_frame;
};

}  // namespace Ov
