/*
 * Keeps the waiting items and the workers that take from them. Adding wakes one worker, which runs
 * the item and posts it, when done, to the item's own target or else to the owner. The list, the
 * workers' running items and the duplicate check share one mutex. Stopping drops what waits, then
 * ends and joins the threads while the items they refer to still exist.
 */
#include "engine/work/workqueue.h"

#include <wx/log.h>

#include <algorithm>

#include "engine/work/eventhandlerregistry.h"

namespace Ov {

namespace {

class WorkQueueThread : public WorkQueueThreadBase {
public:
    WorkQueueThread(WorkQueueItems& items, wxEvtHandler* owner, const wxString& name, int priority,
                    bool exitWhenEmpty)
        : WorkQueueThreadBase(items, owner, name, priority), m_exitWhenEmpty(exitWhenEmpty) {}

private:
    bool handleEmptyQueue(std::unique_lock<std::mutex>& lock) override {
        if (m_exitWhenEmpty) return false;
        // The wait gives up the mutex while it sleeps. Answering true only sends the worker round
        // its loop again, since another worker may take the new item first.
        m_items.added.wait(lock, [this] { return isAskedToEnd() || !m_items.waiting.empty(); });
        return true;
    }

    bool handleResult(std::unique_ptr<WorkItem> item, int result) override {
        // Whoever stops a queue wants no more of its results.
        if (isAskedToEnd()) return true;
        if (result == WorkItem::RunDone) {
            wxEvtHandler* const target = item->getTargetHandler();
            EventHandlerRegistry::getInstance().post(target ? target : m_owner, std::move(item));
            return true;
        }
        // RunStop and RunFailed answer false, which ends this worker alone; the others go on.
        return result == WorkItem::RunDiscard;
    }

    bool handleException(const WorkItem& item, const wxString& message) override {
        // A failed result would end the worker for good, and nobody would know.
        wxLogError("%s: %s", item.getName(), message);
        return true;
    }

    const bool m_exitWhenEmpty;
};

}  // namespace

WorkQueue::WorkQueue(wxEvtHandler* owner, const wxString& name, int threadCount, int priority,
                     bool exitWhenEmpty, bool startNow)
    : WorkQueue() {  // so that the threads that run are ended when the system refuses another
    for (int i = WorkQueueThreadBase::resolveCount(threadCount); i > 0; --i) {
        m_threads.push_back(std::make_unique<WorkQueueThread>(m_items, owner, name, priority, exitWhenEmpty));
        if (startNow) m_threads.back()->start();
    }
}

WorkQueue::~WorkQueue() {
    stop();
}

// The check and the insertion share one lock, so two threads can't both add the same job. A
// rejected item is never moved from, which is why the caller still has it.
bool WorkQueue::add(std::unique_ptr<WorkItem>&& item, bool rejectDuplicates) {
    {
        const std::lock_guard lock(m_items.mutex);
        if (rejectDuplicates && isSameJobPending(*item)) return false;
        m_items.waiting.push_back(std::move(item));
    }
    m_items.added.notify_one();
    return true;
}

bool WorkQueue::isSameJobPending(const WorkItem& item) const {
    const auto isWaiting = [&](const auto& other) { return item.isSameJob(other.get()); };
    const auto isRunning = [&](const auto& thread) { return thread->isRunningSameJob(item); };
    return std::ranges::any_of(m_items.waiting, isWaiting) || std::ranges::any_of(m_threads, isRunning);
}

void WorkQueue::clear() {
    // The items go when the lock is free again: they may hold the last reference to a whole document.
    std::deque<std::unique_ptr<WorkItem>> dropped;
    const std::lock_guard lock(m_items.mutex);
    dropped.swap(m_items.waiting);
    // An idle worker is flagged as well, but that doesn't touch its next item: the flag is reset
    // when an item is taken.
    for (const auto& thread : m_threads) thread->cancelCurrent();
}

void WorkQueue::stop() {
    clear();
    deleteThreads();
}

// All are asked before the first join, so they wind down side by side. The joins hold no lock
// because a worker needs the mutex to finish its item; the lock comes back for the list itself,
// which a concurrent add may be searching.
void WorkQueue::deleteThreads() {
    for (const auto& thread : m_threads) thread->askToEnd();
    for (const auto& thread : m_threads) thread->join();
    const std::lock_guard lock(m_items.mutex);
    m_threads.clear();
}

int WorkQueue::getQueuedCount() const {
    const std::lock_guard lock(m_items.mutex);
    return int(m_items.waiting.size());
}

}  // namespace Ov
