#pragma once

#include <wx/string.h>

#include <memory>
#include <vector>

#include "engine/work/workqueuethreadbase.h"

namespace Ov {

/// Runs items in the order they came on threads of its own and sends each back as a WorkItemEvent.
/// All of it belongs to the thread that made it, but any thread may add.
class WorkQueue {
public:
    /// The owner gets the finished items, unless they name another handler; it must stand in the
    /// EventHandlerRegistry. A thread count of -1 means one for each processor. Priorities go from 0 to 100.
    /// With `exitWhenEmpty` a worker ends when it finds nothing to do.
    WorkQueue(wxEvtHandler* owner, const wxString& name, int threadCount, int priority = backgroundPriority,
              bool exitWhenEmpty = false, bool startNow = true);
    ~WorkQueue();
    WorkQueue(const WorkQueue&) = delete;

    /// False: a queued or running item does the same job already, and the item stays the caller's.
    bool add(std::unique_ptr<WorkItem>&& item, bool rejectDuplicates = false);
    /// Deletes what waits and cancels what runs.
    void clear();
    void stop();
    /// Blocks until the running items return, and no window events are served meanwhile. What waits stays.
    void deleteThreads();
    int getQueuedCount() const;

    /// An owner that starts a new batch tags its items with a new generation and drops older ones.
    int getGeneration() const { return m_generation; }
    int newGeneration() { return ++m_generation; }

private:
    WorkQueue() = default;
    bool isSameJobPending(const WorkItem& item) const;  // with the items locked

    mutable WorkQueueItems m_items;
    std::vector<std::unique_ptr<WorkQueueThreadBase>> m_threads;
    int m_generation = 0;
};

}  // namespace Ov
