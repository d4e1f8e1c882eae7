#include "engine/work/workqueuethreadbase.h"

#include <pthread.h>
#include <sys/resource.h>

#include <algorithm>
#include <optional>

#include "engine/core/exceptiontext.h"
#include "engine/platform/crashreporter.h"

namespace Ov {

namespace {

/// 50 is the normal priority; below it a thread gives way to others. Above it takes rights that users lack.
void lowerThreadPriority(int priority) {
    // On Linux this concerns the calling thread alone.
    if (priority < 50) setpriority(PRIO_PROCESS, 0, (50 - std::max(priority, 0)) / 5);
}

}  // namespace

WorkQueueThreadBase::WorkQueueThreadBase(WorkQueueItems& items, wxEvtHandler* owner, const wxString& name,
                                         int priority)
    : m_items(items), m_owner(owner), m_name(name), m_priority(priority) {}

int WorkQueueThreadBase::resolveCount(int threadCount) {
    if (threadCount != -1) return std::max(threadCount, 0);
    return int(std::max(std::thread::hardware_concurrency(), 1u));
}

void WorkQueueThreadBase::start() {
    if (!m_thread.joinable()) m_thread = std::thread([this] { loop(); });
}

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
    CrashReporter::prepareThread();
    lowerThreadPriority(m_priority);
    pthread_setname_np(pthread_self(), m_name.utf8_string().substr(0, 15).c_str());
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
        if (m_askedToEnd) return true;
        if (m_items.waiting.empty()) return handleEmptyQueue(lock);
        item = std::move(m_items.waiting.front());
        m_items.waiting.pop_front();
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
