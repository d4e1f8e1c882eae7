/*
 * Runs queued items on numbered worker threads and tells the owner how the batch ended. Finished
 * items are posted straight to the owner, but thread events go to the queue first, which tracks
 * its workers in m_threads and passes on the last finish, or a stop or failure at once. Items are
 * best added before resumeThreads, because a worker ends when it finds the queue empty.
 */
#include "engine/work/asyncworkqueue.h"

#include "engine/work/eventhandlerregistry.h"

namespace Ov {

namespace {

class AsyncWorkQueueThread : public WorkQueueThreadBase {
public:
    AsyncWorkQueueThread(int number, AsyncWorkQueue* queue, WorkQueueItems& items, wxEvtHandler* owner,
                         const wxString& name, int priority)
        : WorkQueueThreadBase(items, owner, name, priority), m_number(number), m_queue(queue) {}

private:
    bool handleEmptyQueue(std::unique_lock<std::mutex>& lock) override {
        // Lets the other workers at the items before the registry's lock is taken for the report.
        lock.unlock();
        report(ThreadEvent::ThreadFinished);
        return false;
    }

    // False ends the worker, true lets it go on. An event goes out before each false, since
    // onThreadEvent learns of the end in no other way.
    bool handleResult(std::unique_ptr<WorkItem> item, int result) override {
        switch (result) {
            case WorkItem::RunDone:
                EventHandlerRegistry::getInstance().post(m_owner, std::move(item));
                return true;
            case WorkItem::RunStop:
                report(ThreadEvent::ThreadStopped);
                return false;
            case WorkItem::RunFailed:
                report(ThreadEvent::ThreadFailed, item->getMessage());
                return false;
            default:
                return true;  // the batch would never end if a dropped item ended its worker
        }
    }

    bool handleException(const WorkItem&, const wxString& message) override {
        report(ThreadEvent::ThreadFailed, message);
        return false;
    }

    void handleEnd() override { report(ThreadEvent::ThreadFinished); }

    void report(ThreadEvent::Kind kind, const wxString& message = {}) {
        EventHandlerRegistry::getInstance().post(m_queue, ThreadEvent(m_number, kind, message));
    }

    const int m_number;
    AsyncWorkQueue* const m_queue;
};

}  // namespace

AsyncWorkQueue::AsyncWorkQueue(wxEvtHandler* owner, const wxString& name, int threadCount, int priority)
    : m_owner(owner), m_name(name), m_priority(priority) {
    Bind(EVT_QUEUE_THREAD, &AsyncWorkQueue::onThreadEvent, this);
    // Comes before the workers are made, because the registry refuses events for a handler it
    // doesn't know.
    EventHandlerRegistry::getInstance().add(this);
    startThreads(threadCount);
}

AsyncWorkQueue::~AsyncWorkQueue() {
    // Comes before the workers are joined: events they still post are refused, and those under way
    // are dropped, so none reaches a queue that is being destroyed.
    EventHandlerRegistry::getInstance().remove(this);
    endThreads();
}

void AsyncWorkQueue::add(std::unique_ptr<WorkItem> item) {
    const std::lock_guard lock(m_items.mutex);
    m_items.waiting.push_back(std::move(item));
}

int AsyncWorkQueue::getQueuedCount() const {
    const std::lock_guard lock(m_items.mutex);
    return int(m_items.waiting.size());
}

void AsyncWorkQueue::startThreads(int count) {
    for (int i = WorkQueueThreadBase::resolveCount(count); i > 0; --i) {
        // Numbers go on rising across batches: after workers 1 to 4 a restart makes 5 to 8, so a
        // late event can't be taken for one from a new worker.
        const int number = ++m_lastThread;
        m_threads[number] =
            std::make_unique<AsyncWorkQueueThread>(number, this, m_items, m_owner, m_name, m_priority);
    }
}

void AsyncWorkQueue::resumeThreads() {
    for (const auto& [number, thread] : m_threads) thread->start();
}

void AsyncWorkQueue::restart(int count) {
    endThreads();
    startThreads(count);
}

void AsyncWorkQueue::endThreads() {
    // All are asked before the first is joined, so they wind down side by side and not one after
    // another. Items still waiting stay in m_items.
    for (const auto& [number, thread] : m_threads) thread->askToEnd();
    for (const auto& [number, thread] : m_threads) thread->join();
    m_threads.clear();
}

void AsyncWorkQueue::onThreadEvent(ThreadEvent& event) {
    if (event.getKind() == ThreadEvent::ThreadFinished) {
        // A late event may name a worker that endThreads has already joined and removed.
        if (const auto position = m_threads.find(event.getThread()); position != m_threads.end()) {
            position->second->join();
            m_threads.erase(position);
        }
        // Of four workers that run out of items, the first three stop here and the fourth tells
        // the owner.
        if (!m_threads.empty()) return;
    } else {
        // One stop or failure ends the whole batch, so the other workers are gone before the owner
        // hears of it.
        endThreads();
    }
    EventHandlerRegistry::getInstance().post(m_owner, event);
}

}  // namespace Ov
