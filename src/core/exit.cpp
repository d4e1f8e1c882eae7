/*
 * Lets any thread ask for the program's end. The main thread runs the close handler directly; a
 * worker queues an event and waits on the semaphore kept for its thread id, which is posted once
 * the handler is through.
 */
#include "core/exit.h"

namespace Ov {

wxDEFINE_EVENT(EVT_EXIT, ExitEvent);

ExitEvent::ExitEvent(unsigned long threadId) : wxEvent(0, EVT_EXIT), m_threadId(threadId) {}

Exit* Exit::getInstance() {
    // Never destroyed, because a worker may ask until the very end.
    static auto* const instance = new Exit;
    return instance;
}

Exit::Exit() {
    Bind(EVT_EXIT, &Exit::onExitEvent, this);
}

void Exit::requestExit(const std::function<bool()>& isAskedToEnd) {
    ExitEvent event(wxThread::GetCurrentId());
    if (wxThread::IsMain()) {
        onExitEvent(event);
        return;
    }
    AddPendingEvent(event);
    const auto answered = threadSemaphore(event.getThreadId());
    // Waits in slices of 100 ms, so that a worker asked to end meanwhile can leave.
    while (answered->WaitTimeout(100) != wxSEMA_NO_ERROR) {
        if (isAskedToEnd && isAskedToEnd()) return;
    }
}

void Exit::onExitEvent(ExitEvent& event) {
    wxCloseEvent close(wxEVT_CLOSE_WINDOW);
    if (m_closeHandler) m_closeHandler(close);
    // With equal ids requestExit has called directly, and nobody waits.
    if (event.getThreadId() != wxThread::GetCurrentId()) threadSemaphore(event.getThreadId())->Post();
}

std::shared_ptr<wxSemaphore> Exit::threadSemaphore(unsigned long threadId) {
    const std::lock_guard lock(m_mutex);
    // Whichever side comes first creates it, so an early answer isn't lost.
    auto& semaphore = m_threadSemaphores[threadId];
    if (!semaphore) semaphore = std::make_shared<wxSemaphore>();
    return semaphore;
}

}  // namespace Ov
