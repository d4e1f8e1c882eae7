#pragma once

#include "app/panels/panelgrid.h"
#include "engine/media/droppeditemlist.h"
#include "engine/media/store.h"

namespace Ov {

struct CanvasDrop;
struct DraggedItems;

/// The items of an embellishment pack, or of one type; several can be dragged at once.
class EmbellishmentDisplay : public PanelGrid {
public:
    EmbellishmentDisplay(wxWindow* parent, wxGauge* gauge);

    /// With the items that it has, the grid stays as it is unless it is to go to its top.
    void setItems(const Media::Store::Items& items, bool toTop);

    // In the order of the selection
    DroppedItemList getSelectedItems() const;
    /// Leaves out what is no image.
    OvPage getSelectedPictures() const;

private:
    void fill() override;
    void onDoubleClick() override;
    void onReturn() override;
    void startDrag() override;
    /// None when the book doesn't take them.
    std::optional<DraggedItems> getDraggedItems() const;
    void drawUsedIndicator(wxDC& dc, int index, const wxPoint& cell) override;

    Media::Store::Items m_items;
};

/// Applies a template among the items, else a frame, else adds them as pictures.
void dropMediaItems(const DroppedItemList& items, const CanvasDrop& drop);

}  // namespace Ov
