#pragma once

#include <memory>

#include "engine/editing/drags/drag.h"

namespace Ov {

class CanvasCmdMovePageObjects;

/// One step of undo that the user makes by hand, with the mouse or the arrow keys. While it lasts, selected
/// photos have their other half on the facing page, so they can cross the gutter. End it with one of its
/// three ends before anything else changes the pages; deleted without, it leaves what has been changed.
class DirectEdit {
public:
    explicit DirectEdit(EditedSpread& spread);
    ~DirectEdit();

    /// The hit counts as it was before this edit began.
    std::unique_ptr<Drag> startDrag(DragStart start);

    /// Makes it a step of the history. One that has left something off the page is taken back, and the user
    /// is told; false then.
    bool finish();
    /// The one object selected goes into the place of the target, or changes places with it.
    bool finishOn(int page, const OvPageObject& target);
    /// Puts pages and selection back.
    void cancel();

private:
    /// False after its end, and when another project has taken the place of its own.
    bool isRunning() const;
    void settle();

    EditedSpread& m_spread;
    const std::weak_ptr<OvDoc> m_document;
    std::unique_ptr<CanvasCmdMovePageObjects> m_record;
    const std::vector<PlacedObject> m_selected;  // at the beginning
    std::vector<HeldObject> m_held;              // the same objects
    const int m_offPage;                         // so many lay there already
};

/// The one selected object may be dropped on this one.
bool canDropSelectionOn(const EditedSpread& spread, const OvPageObject& target);

}  // namespace Ov
