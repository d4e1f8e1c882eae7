#pragma once

#include <wx/event.h>
#include <wx/thread.h>

#include <functional>
#include <map>
#include <memory>
#include <mutex>

namespace Ov {

class ExitEvent;
wxDECLARE_EVENT(EVT_EXIT, ExitEvent);

/// A thread's request to end the program, on its way to the window thread.
class ExitEvent : public wxEvent {
public:
    explicit ExitEvent(unsigned long threadId);

    wxEvent* Clone() const override { return new ExitEvent(*this); }
    /// A number of its own for each thread that ever asked.
    unsigned long getThreadId() const { return m_threadId; }

private:
    unsigned long m_threadId;
};

/// Lets any thread ask that the program end. The main window decides, and may refuse.
class Exit : public wxEvtHandler {
public:
    static Exit* getInstance();

    /// Returns when the main window has been asked to close, whatever it answered, or soon after
    /// `isAskedToEnd` says that the calling thread is to end.
    void requestExit(const std::function<bool()>& isAskedToEnd = {});

    /// The main window's close handler; without one a request does nothing. Window thread.
    void setCloseHandler(std::function<void(wxCloseEvent&)> handler) { m_closeHandler = std::move(handler); }

private:
    Exit();
    void onExitEvent(ExitEvent& event);
    std::shared_ptr<wxSemaphore> threadSemaphore(unsigned long threadId);

    std::function<void(wxCloseEvent&)> m_closeHandler;
    std::mutex m_mutex;
    std::map<unsigned long, std::shared_ptr<wxSemaphore>> m_threadSemaphores;
};

}  // namespace Ov
