#pragma once

#include <memory>
#include <vector>

#include "app/widgets/bitmapgrid.h"

namespace Ov {

class WorkItemBitmap;
class WorkItemEvent;

/// A grid whose cells are pieces of work, which bring their pictures as they are done. To fill it anew, clear
/// its work queue, take a new generation of the queue, tell it here, and give the new items its number: those
/// of an older one are no longer let in.
class WorkItemBitmapGrid : public BitmapGrid {
public:
    WorkItemBitmapGrid(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                       int columns, const wxSize& cellSize, bool singleSelection, bool dragEnabled,
                       int ownerGeneration = 0);
    ~WorkItemBitmapGrid() override;

    void setItemCount(int count) override;
    int getItemCount() const override { return int(m_items.size()); }
    const wxBitmap& getBitmap(int index) override;
    int getCellWidth() const override { return m_cellSize.x; }
    int getCellHeight() const override { return m_cellSize.y; }

    const std::shared_ptr<WorkItemBitmap>& getItem(int index) const { return m_items[size_t(index)]; }
    /// And the selection with them.
    void clearItems();
    void setOwnerGeneration(int generation) { m_ownerGeneration = generation; }

protected:
    void onWorkItemEvent(WorkItemEvent& event);
    void setCellHeight(int height) { m_cellSize.y = height; }

    /// Marks a cell that is used in the project; invalid when the branding lacks it.
    const wxBitmap m_usedIndicator;

private:
    wxSize m_cellSize;
    int m_ownerGeneration;
    std::vector<std::shared_ptr<WorkItemBitmap>> m_items;
};

}  // namespace Ov
