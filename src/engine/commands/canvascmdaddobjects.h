#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/editing/clipboard.h"

namespace Ov {

/// Pastes: each page of the clipboard onto one of the book, as far as that has pages.
class CanvasCmdAddObjects : public CanvasCmd {
public:
    /// Every paste that lies there already moves this one a little further to the right and down.
    CanvasCmdAddObjects(EditedSpread& spread, const ClipboardPageMap& clipboard, int pasteCount);

private:
    bool run() override;
    void paste(const ClipboardEntry& entry, int source, int target);

    const ClipboardPageMap m_clipboard;
    const int m_firstTarget;
    const int m_pasteCount;
};

}  // namespace Ov
