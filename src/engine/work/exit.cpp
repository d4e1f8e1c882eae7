#include "engine/work/exit.h"

#include <atomic>

namespace Ov {

wxDEFINE_EVENT(EVT_EXIT, ExitEvent);

namespace {

/// The system gives a thread's id to another one as soon as it has ended, and with it an answer that came
/// late.
unsigned long currentThread() {
    static std::atomic<unsigned long> last = 0;
    thread_local const unsigned long number = ++last;
    return number;
}

}  // namespace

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
    ExitEvent event(currentThread());
    if (wxThread::IsMain()) {
        onExitEvent(event);
        return;
    }
    AddPendingEvent(event);
    const auto answered = threadSemaphore(event.getThreadId());
    while (answered->WaitTimeout(100) != wxSEMA_NO_ERROR) {
        if (isAskedToEnd && isAskedToEnd()) return;
    }
}

void Exit::onExitEvent(ExitEvent& event) {
    wxCloseEvent close(wxEVT_CLOSE_WINDOW);
    if (m_closeHandler) m_closeHandler(close);
    if (event.getThreadId() != currentThread()) threadSemaphore(event.getThreadId())->Post();
}

std::shared_ptr<wxSemaphore> Exit::threadSemaphore(unsigned long threadId) {
    const std::lock_guard lock(m_mutex);
    auto& semaphore = m_threadSemaphores[threadId];
    if (!semaphore) semaphore = std::make_shared<wxSemaphore>();
    return semaphore;
}

}  // namespace Ov
