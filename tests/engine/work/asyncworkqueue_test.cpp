/*
 * Runs batches of work items on threads and checks what their owner hears: the items first, then
 * one event that tells how the batch ended. Items are queued before resumeThreads sets the workers
 * going, and waitForEnd then waits for that event. The owner is declared before the queue in each
 * test, so that the queue is destroyed first and its workers don't outlive the object they report
 * to.
 */
#include "engine/work/asyncworkqueue.h"

#include <gtest/gtest.h>

#include "engine/core/basicexception.h"
#include "engine/work/functionworkitem.h"
#include "support/workqueues.h"

using namespace Ov;

namespace {

class BatchOwner : public ItemReceiver {
public:
    BatchOwner() {
        Bind(EVT_QUEUE_THREAD, [this](ThreadEvent& event) {
            kinds.push_back(event.getKind());
            messages.push_back(event.getMessage());
            // Keeps the number of items received up to now, which later shows whether the end was
            // reported too early.
            itemsBeforeEnd = tags.size();
        });
    }
    // Any kind of end will do, failure included, so a test must still look at kinds. It must also
    // clear them before waiting again.
    bool waitForEnd() {
        return waitUntil([&] { return !kinds.empty(); });
    }

    std::vector<int> kinds;
    std::vector<wxString> messages;
    size_t itemsBeforeEnd = 0;
};

class TestException : public BasicException {
public:
    wxString message() const override { return "no more paper"; }
};

TEST(AsyncWorkQueue, reportsTheEndOnceAfterAllItems) {
    BatchOwner owner;
    AsyncWorkQueue queue(&owner, "Test", 3);
    for (int i = 0; i < 50; ++i) queue.add(std::make_unique<TestItem>(i));
    // Exact only because no worker has taken an item yet.
    EXPECT_EQ(queue.getQueuedCount(), 50);
    queue.resumeThreads();
    ASSERT_TRUE(owner.waitForEnd());
    // Handles whatever is still pending, so that a second report of the end would show in kinds.
    wxTheApp->ProcessPendingEvents();
    EXPECT_EQ(owner.kinds, std::vector<int>{ThreadEvent::ThreadFinished});
    EXPECT_EQ(owner.itemsBeforeEnd, 50u);
}

TEST(AsyncWorkQueue, reportsHowABatchEnds) {
    // Both families of exceptions end the batch as failed and pass on their text. A stopped batch
    // has no message, and a discarded item doesn't keep its batch from finishing normally.
    const struct {
        const char* name;
        std::function<int(wxEvtHandler*)> function;
        int kind;
        wxString message;
    } cases[] = {
        {"stopped", [](wxEvtHandler*) { return WorkItem::RunStop; }, ThreadEvent::ThreadStopped, ""},
        {"program's exception", [](wxEvtHandler*) -> int { throw TestException(); },
         ThreadEvent::ThreadFailed, "no more paper"},
        {"other exception", [](wxEvtHandler*) -> int { throw std::runtime_error("out of range"); },
         ThreadEvent::ThreadFailed, "out of range"},
        {"dropped", [](wxEvtHandler*) { return WorkItem::RunDiscard; }, ThreadEvent::ThreadFinished, ""},
    };
    for (const auto& [name, function, kind, message] : cases) {
        SCOPED_TRACE(name);
        BatchOwner owner;
        AsyncWorkQueue queue(&owner, "Test", 1);
        queue.add(std::make_unique<FunctionWorkItem>(function));
        queue.resumeThreads();
        ASSERT_TRUE(owner.waitForEnd());
        EXPECT_EQ(owner.kinds[0], kind);
        EXPECT_EQ(owner.messages[0], message);
    }
}

TEST(AsyncWorkQueue, failureEndsTheOtherWorkers) {
    std::binary_semaphore started(0);
    BatchOwner owner;
    AsyncWorkQueue queue(&owner, "Test", 2);
    queue.add(std::make_unique<CancellableItem>(started));
    // Waits for the semaphore given to the other item, so that the failure comes while that one is
    // running. The comma operator then returns RunFailed. This takes two workers, one for each
    // item.
    queue.add(std::make_unique<TestItem>(0, nullptr, [&] { return started.acquire(), WorkItem::RunFailed; }));
    queue.resumeThreads();
    ASSERT_TRUE(owner.waitForEnd()) << "the running item was not cancelled";
    EXPECT_EQ(owner.kinds[0], ThreadEvent::ThreadFailed);
    EXPECT_EQ(owner.messages[0], "failed by an item");
}

TEST(AsyncWorkQueue, runsOneBatchAfterAnother) {
    BatchOwner owner;
    // Begins with 0 workers; restart passes the number for each batch.
    AsyncWorkQueue queue(&owner, "Test", 0);
    for (int batch = 1; batch <= 3; ++batch) {
        // Without this, waitForEnd would return at once on the event of the batch before. The tags
        // aren't cleared, so their number grows to 10, 20 and 30.
        owner.kinds.clear();
        queue.restart(batch);
        for (int i = 0; i < 10; ++i) queue.add(std::make_unique<TestItem>(i));
        queue.resumeThreads();
        ASSERT_TRUE(owner.waitForEnd());
        EXPECT_EQ(owner.tags.size(), 10u * batch);
    }
}

TEST(AsyncWorkQueue, canGoWhileItsWorkersRun) {
    std::atomic<int> alive = 0;
    std::binary_semaphore started(0);
    BatchOwner owner;
    {
        AsyncWorkQueue queue(&owner, "Test", 1);
        queue.add(std::make_unique<CancellableItem>(started));
        // With a single worker this item is still queued while the first one runs, and its counter
        // shows whether it gets destroyed.
        queue.add(std::make_unique<TestItem>(0, &alive));
        queue.resumeThreads();
        // Makes sure that the first item is running when the block ends and the queue is
        // destroyed.
        started.acquire();
    }
    EXPECT_EQ(alive, 0);
    // An event sent by the queue before it went would arrive here; the owner must hear of no end.
    wxTheApp->ProcessPendingEvents();
    EXPECT_TRUE(owner.kinds.empty());
}

}  // namespace
