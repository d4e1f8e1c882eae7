/*
 * Runs a worker's loop: take the first waiting item under the shared mutex, run it with the mutex
 * free, then pass the outcome to the derived class, whose answer decides whether the loop goes on.
 * A request to end is looked at before each item and leads to handleEnd.
 */
#include "engine/work/workqueuethreadbase.h"

#include <algorithm>
#include <optional>

#include "engine/core/exceptiontext.h"

namespace Ov {

WorkQueueThreadBase::WorkQueueThreadBase(WorkQueueItems& items, wxEvtHandler* owner, const wxString& name,
                                         int priority)
    : m_items(items), m_owner(owner), m_name(name), m_priority(priority) {}

int WorkQueueThreadBase::resolveCount(int threadCount) {
    return threadCount == -1 ? countProcessors() : std::max(threadCount, 0);
}

void WorkQueueThreadBase::start() {
    if (!m_thread.joinable()) m_thread = startThread(m_name, m_priority, [this] { loop(); });
}

// Setting the flag under the mutex keeps a worker from missing the wake-up between testing its
// condition and falling asleep. All are woken, because a single notification could reach a worker
// that wasn't asked.
void WorkQueueThreadBase::askToEnd() {
    const std::lock_guard lock(m_items.mutex);
    m_askedToEnd = true;
    cancelCurrent();
    m_items.added.notify_all();
}

void WorkQueueThreadBase::join() {
    if (m_thread.joinable()) m_thread.join();
}

bool WorkQueueThreadBase::isRunningSameJob(const WorkItem& item) const {
    return m_current && item.isSameJob(m_current);
}

void WorkQueueThreadBase::loop() {
    do {
        if (m_askedToEnd) {
            handleEnd();
            return;
        }
    } while (runNextItem());
}

bool WorkQueueThreadBase::runNextItem() {
    std::unique_ptr<WorkItem> item;
    {
        std::unique_lock lock(m_items.mutex);
        // True leads back to loop, which sees the flag and calls handleEnd.
        if (m_askedToEnd) return true;
        if (m_items.waiting.empty()) return handleEmptyQueue(lock);
        item = std::move(m_items.waiting.front());
        m_items.waiting.pop_front();
        // Clears a cancel that came while the worker was idle. As this happens under the mutex, a
        // concurrent clear finds the item either waiting or running, never in between.
        m_cancelled = false;
        m_current = item.get();
        item->setCancelFlag(&m_cancelled);
    }

    int result = WorkItem::RunFailed;
    std::optional<wxString> exception;
    try {
        result = item->run(m_owner);
    } catch (...) {
        exception = describeCurrentException();
    }

    {
        // From here on the item belongs to others, who may delete it at once and outlive this thread.
        const std::lock_guard lock(m_items.mutex);
        m_current = nullptr;
        item->setCancelFlag(nullptr);
    }
    return exception ? handleException(*item, *exception) : handleResult(std::move(item), result);
}

}  // namespace Ov
