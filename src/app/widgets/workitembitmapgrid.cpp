/*
 * Shows finished pieces of work as the pictures of a grid. They arrive as events, and the handler
 * lets in only items of the current generation and puts them into their cells. The registry knows
 * the grid from constructor to destructor, so that workers can post to it for just that time.
 */
#include "app/widgets/workitembitmapgrid.h"

#include "app/widgets/blankworkitembitmap.h"
#include "engine/image/brandingimage.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/workitemevent.h"

namespace Ov {

WorkItemBitmapGrid::WorkItemBitmapGrid(wxWindow* parent, wxWindowID id, const wxPoint& position,
                                       const wxSize& size, int columns, const wxSize& cellSize,
                                       bool singleSelection, bool dragEnabled, int ownerGeneration)
    : BitmapGrid(parent, id, position, size, columns, singleSelection, dragEnabled),
      m_usedIndicator(getBrandingBitmap("used-image.png")),
      m_cellSize(cellSize),
      m_ownerGeneration(ownerGeneration) {
    Bind(EVT_WORK_ITEM, &WorkItemBitmapGrid::onWorkItemEvent, this);
    EventHandlerRegistry::getInstance().add(this);
}

WorkItemBitmapGrid::~WorkItemBitmapGrid() {
    EventHandlerRegistry::getInstance().remove(this);
}

void WorkItemBitmapGrid::setItemCount(int count) {
    // Shrinking drops items from the end; growing keeps those there and adds blank ones.
    m_items.resize(std::min(m_items.size(), size_t(count)));
    while (int(m_items.size()) < count) m_items.push_back(std::make_shared<BlankWorkItemBitmap>());
}

const wxBitmap& WorkItemBitmapGrid::getBitmap(int index) {
    return m_items[size_t(index)]->getBitmap();
}

void WorkItemBitmapGrid::clearItems() {
    m_items.clear();
    clearSelection();
}

void WorkItemBitmapGrid::onWorkItemEvent(WorkItemEvent& event) {
    std::shared_ptr<WorkItem> done = event.takeItem();
    const auto item = std::dynamic_pointer_cast<WorkItemBitmap>(done);
    // Work of another kind has become null by the cast and is dropped here, too.
    if (!item || item->getTag() != m_ownerGeneration) return;
    // A negative cell means the next free place.
    if (item->cell < 0) {
        m_items.push_back(item);
    } else {
        // Cells before it that have none yet show it, too, until their own arrive.
        while (getItemCount() <= item->cell) m_items.push_back(item);
        // Cell 2 in an empty grid has got the item three times by now, so the index exists.
        m_items[size_t(item->cell)] = item;
    }
    updateVirtualSize();
    Refresh();
}

}  // namespace Ov
