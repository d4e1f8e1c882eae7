#include "engine/work/eventhandlerregistry.h"

#include <wx/app.h>

#include "engine/work/workitemevent.h"

namespace Ov {

EventHandlerRegistry& EventHandlerRegistry::getInstance() {
    // Never destroyed, because handlers that live as long as the process still remove themselves.
    static auto* const registry = new EventHandlerRegistry;
    return *registry;
}

EventHandlerRegistry::EventHandlerRegistry() {
    m_waker.Bind(wxEVT_THREAD, [this](wxThreadEvent&) { deliver(); });
}

void EventHandlerRegistry::add(wxEvtHandler* handler) {
    const std::lock_guard lock(m_mutex);
    m_handlers.insert(handler);
}

void EventHandlerRegistry::remove(wxEvtHandler* handler) {
    std::deque<Posted> dropped;  // events may own a lot, so they go when the lock is free again
    const auto drop = [&](std::deque<Posted>& events) {
        std::deque<Posted> kept;
        for (Posted& posted : events) {
            (posted.handler == handler ? dropped : kept).push_back(std::move(posted));
        }
        events.swap(kept);
    };
    drop(m_arrived);
    const std::lock_guard lock(m_mutex);
    m_handlers.erase(handler);
    drop(m_posted);
}

bool EventHandlerRegistry::post(wxEvtHandler* handler, const wxEvent& event) {
    return post({handler, std::unique_ptr<wxEvent>(event.Clone()), nullptr});
}

bool EventHandlerRegistry::post(wxEvtHandler* handler, std::unique_ptr<WorkItem> item) {
    return post({handler, nullptr, std::move(item)});
}

bool EventHandlerRegistry::post(Posted posted) {
    const std::lock_guard lock(m_mutex);
    if (!wxAppConsole::GetInstance() || !m_handlers.contains(posted.handler)) return false;
    m_posted.push_back(std::move(posted));
    wakeWindowThread();
    return true;
}

void EventHandlerRegistry::wakeWindowThread() {
    if (m_woken) return;
    m_woken = true;
    m_waker.QueueEvent(new wxThreadEvent);
}

void EventHandlerRegistry::deliver() {
    {
        const std::lock_guard lock(m_mutex);
        m_woken = false;
        std::ranges::move(m_posted, std::back_inserter(m_arrived));
        m_posted.clear();
        // A handler may open a dialog, whose event loop then has to go on with the rest.
        if (m_arrived.size() > 1) wakeWindowThread();
    }
    while (!m_arrived.empty()) {
        Posted next = std::move(m_arrived.front());
        m_arrived.pop_front();
        if (next.event) {
            next.handler->ProcessEvent(*next.event);
        } else {
            WorkItemEvent event(std::move(next.item));
            next.handler->ProcessEvent(event);
        }
    }
}

}  // namespace Ov
