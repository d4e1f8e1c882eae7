#pragma once

#include <wx/event.h>

namespace Ov {

class ThreadEvent;
wxDECLARE_EVENT(EVT_QUEUE_THREAD, ThreadEvent);

/// An asynchronous queue's report about one of its workers and, from the queue to its owner, about the batch.
class ThreadEvent : public wxEvent {
public:
    /// Crossed against what an item's `run` answers.
    enum Kind {
        ThreadFinished = 0,
        ThreadFailed = 1,   ///< the message holds the reason
        ThreadStopped = 2,  ///< an item asked for it
    };

    ThreadEvent(int thread, Kind kind, const wxString& message = {});

    wxEvent* Clone() const override { return new ThreadEvent(*this); }

    /// The number of the worker in its queue; none is used twice.
    int getThread() const { return m_thread; }
    Kind getKind() const { return m_kind; }
    const wxString& getMessage() const { return m_message; }

private:
    int m_thread;
    Kind m_kind;
    wxString m_message;
};

}  // namespace Ov
