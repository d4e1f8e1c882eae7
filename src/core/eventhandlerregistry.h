#pragma once

#include <wx/event.h>

#include <mutex>
#include <set>

namespace Ov {

/// The event handlers that are alive, so that a worker never posts to a window that has gone. Whoever gets
/// events from other threads, the owner of every queue included, adds itself in its constructor and removes
/// itself first thing in its destructor.
class EventHandlerRegistry {
public:
    static EventHandlerRegistry& getInstance();

    void add(wxEvtHandler* handler);
    void remove(wxEvtHandler* handler);

    /// Queues a copy of the event, from any thread. False: the handler is null or gone.
    bool post(wxEvtHandler* handler, const wxEvent& event);

private:
    std::mutex m_mutex;
    std::set<wxEvtHandler*> m_handlers;
};

}  // namespace Ov
