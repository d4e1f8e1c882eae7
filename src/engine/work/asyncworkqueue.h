#pragma once

#include <wx/event.h>

#include <map>
#include <memory>

#include "engine/work/threadevent.h"
#include "engine/work/workqueuethreadbase.h"

namespace Ov {

/// Runs a batch of items and tells its owner when the batch is over: each finished item arrives as a
/// WorkItemEvent, the end as a ThreadEvent. The first ThreadEvent counts; after a failure or a stop others
/// may follow. Lives on the window thread.
class AsyncWorkQueue : public wxEvtHandler {
public:
    /// The owner must stand in the EventHandlerRegistry. The workers are made but not started.
    AsyncWorkQueue(wxEvtHandler* owner, const wxString& name, int threadCount,
                   int priority = backgroundPriority);
    ~AsyncWorkQueue() override;

    void add(std::unique_ptr<WorkItem> item);
    int getQueuedCount() const;

    void startThreads(int count);
    /// Lets the workers begin; they end when nothing is left.
    void resumeThreads();
    /// Ends the workers and makes new ones for the next batch. Blocks until the running items return.
    void restart(int count);

private:
    void onThreadEvent(ThreadEvent& event);
    void endThreads();

    mutable WorkQueueItems m_items;
    wxEvtHandler* const m_owner;
    const wxString m_name;
    const int m_priority;
    int m_lastThread = 0;
    std::map<int, std::unique_ptr<WorkQueueThreadBase>> m_threads;  // by their number
};

}  // namespace Ov
