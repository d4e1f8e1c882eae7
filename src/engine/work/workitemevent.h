#pragma once

#include <wx/event.h>

#include <memory>

#include "engine/work/workitem.h"

namespace Ov {

class WorkItemEvent;
wxDECLARE_EVENT(EVT_WORK_ITEM, WorkItemEvent);

/// Brings a finished item back to the window thread. Whoever handles it takes the item; one that nobody takes
/// is deleted with the event.
class WorkItemEvent : public wxEvent {
public:
    explicit WorkItemEvent(std::unique_ptr<WorkItem> item = nullptr);

    wxEvent* Clone() const override { return new WorkItemEvent(*this); }

    /// Null once the item has been taken.
    WorkItem* getItem() const { return m_item->get(); }
    std::unique_ptr<WorkItem> takeItem() { return std::move(*m_item); }

private:
    std::shared_ptr<std::unique_ptr<WorkItem>> m_item;  // the copies of an event share one item
};

}  // namespace Ov
