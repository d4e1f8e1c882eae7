#pragma once

#include <wx/event.h>

#include <deque>
#include <memory>
#include <mutex>
#include <set>

#include "engine/work/workitem.h"

namespace Ov {

/// The event handlers that are alive, so that a worker never posts to a window that has gone. Whoever gets
/// events from other threads, the owner of every queue included, adds itself in its constructor and removes
/// itself first thing in its destructor, both on the window thread.
class EventHandlerRegistry {
public:
    static EventHandlerRegistry& getInstance();

    void add(wxEvtHandler* handler);
    /// What was posted to it and hasn't arrived is dropped.
    void remove(wxEvtHandler* handler);

    /// Has the event handled on the window thread, after all that were posted before it. Any thread. False:
    /// the handler is null or gone.
    bool post(wxEvtHandler* handler, const wxEvent& event);
    /// Arrives as a WorkItemEvent; deleted when it reaches nobody.
    bool post(wxEvtHandler* handler, std::unique_ptr<WorkItem> item);

private:
    struct Posted {
        wxEvtHandler* handler;
        std::unique_ptr<wxEvent> event;
        std::unique_ptr<WorkItem> item;  // in place of an event, which is cheaper to make where it is handled
    };

    EventHandlerRegistry();
    bool post(Posted posted);
    void wakeWindowThread();  // with the lock held
    void deliver();

    std::mutex m_mutex;
    std::set<wxEvtHandler*> m_handlers;
    std::deque<Posted> m_posted;
    // One event of the toolkit's brings any number of ours: workers would spend more time on the toolkit's
    // locks than on small items.
    wxEvtHandler m_waker;
    bool m_woken = false;

    std::deque<Posted> m_arrived;  // window thread only
};

}  // namespace Ov
