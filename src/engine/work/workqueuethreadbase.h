#pragma once

#include <wx/string.h>

#include <atomic>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>

#include "engine/platform/threads.h"
#include "engine/work/workitem.h"

class wxEvtHandler;

namespace Ov {

/// What a queue shares with its workers. The mutex also guards each worker's running item.
struct WorkQueueItems {
    std::mutex mutex;
    std::condition_variable added;
    std::deque<std::unique_ptr<WorkItem>> waiting;
};

/// A thread that runs a queue's items one at a time. The two kinds of queue differ in what follows an item.
class WorkQueueThreadBase {
public:
    WorkQueueThreadBase(WorkQueueItems& items, wxEvtHandler* owner, const wxString& name, int priority);
    /// The thread must have ended: `join` first.
    virtual ~WorkQueueThreadBase() = default;
    WorkQueueThreadBase(const WorkQueueThreadBase&) = delete;

    void start();
    /// Cancels the running item, too, so that the thread ends soon.
    void askToEnd();
    void join();

    /// Both are called with the items locked.
    bool isRunningSameJob(const WorkItem& item) const;
    void cancelCurrent() { m_cancelled = true; }

    /// -1 means one for each processor.
    static int resolveCount(int threadCount);

protected:
    /// These answer whether the worker goes on. Only the first is called with the items locked.
    virtual bool handleEmptyQueue(std::unique_lock<std::mutex>& lock) = 0;
    virtual bool handleResult(std::unique_ptr<WorkItem> item, int result) = 0;
    virtual bool handleException(const WorkItem& item, const wxString& message) = 0;
    /// The last thing the thread does when it was asked to end.
    virtual void handleEnd() {}

    bool isAskedToEnd() const { return m_askedToEnd; }

    WorkQueueItems& m_items;
    wxEvtHandler* const m_owner;

private:
    void loop();
    bool runNextItem();

    const wxString m_name;
    const int m_priority;
    WorkItem* m_current = nullptr;
    std::atomic<bool> m_cancelled = false;
    std::atomic<bool> m_askedToEnd = false;
    std::jthread m_thread;
};

}  // namespace Ov
