#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/editing/clipboard.h"

namespace Ov {

/// Pastes: each page of the clipboard onto the one that it belongs to.
class CanvasCmdAddObjects : public CanvasCmd {
public:
    /// Every paste that lies there already moves this one a little further to the right and down.
    CanvasCmdAddObjects(EditedSpread& spread, const ClipboardPageMap& clipboard, int pasteCount);

private:
    /// Pasted photos that still lack their other half, by the layer that it had on the facing page.
    using Halves = std::map<int, PlacedObject>;

    bool run() override;
    PlacedObject paste(const ClipboardEntry& entry, int source, int target, double offset);
    /// Other halves come in their turn, so that the facing page is stacked as it was.
    void spanBelow(Halves& halves, int layer);

    const ClipboardPageMap m_clipboard;
    const std::vector<int> m_targets;
    const int m_pasteCount;
};

}  // namespace Ov
