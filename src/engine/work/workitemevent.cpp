/*
 * Puts the item in a shared holder, so that taking it through one copy of the event empties them
 * all.
 */
#include "engine/work/workitemevent.h"

namespace Ov {

wxDEFINE_EVENT(EVT_WORK_ITEM, WorkItemEvent);

WorkItemEvent::WorkItemEvent(std::unique_ptr<WorkItem> item)
    : wxEvent(0, EVT_WORK_ITEM), m_item(std::make_shared<std::unique_ptr<WorkItem>>(std::move(item))) {}

}  // namespace Ov
