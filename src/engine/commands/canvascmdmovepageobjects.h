#pragma once

#include <optional>

#include "engine/commands/canvascmd.h"

namespace Ov {

/// The undo record of any direct change to the pages shown: build it, change the objects, then submit it. Or
/// call Undo and delete it, which silently takes the change back; or only delete it. Unlike other commands it
/// doesn't end a running gesture.
class CanvasCmdMovePageObjects : public CanvasCmd {
public:
    explicit CanvasCmdMovePageObjects(EditedSpread& spread)
        : CanvasCmd(spread, Changes::geometry, Kind::records) {}

    /// A dragged picture and the object that it was dropped on, by their indexes when the command is
    /// submitted. In replace mode they change places, otherwise the picture takes the other's; but one from a
    /// day of a month always leaves its own to what was there.
    void setSource(int page, int index) { m_source = {page, index}; }
    void setDestination(int page, int index) { m_destination = {page, index}; }

private:
    struct Place {
        int page;
        int index;
    };

    bool run() override;
    void handOverWords();
    EditedParts getEditedParts() const override;

    std::optional<Place> m_source;
    std::optional<Place> m_destination;
};

}  // namespace Ov
