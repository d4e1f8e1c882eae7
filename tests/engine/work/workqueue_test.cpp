/*
 * Runs small items through worker threads and checks where each ends up: with its receiver,
 * deleted, still waiting, or refused. Items carry a tag, may count themselves in alive, and may
 * run a function that decides the result. The workers run beside the main thread, so semaphores
 * hold an item at a known point where a test needs one. Counters and semaphores are declared
 * before the queue, so that they outlive its workers.
 */
#include "engine/work/workqueue.h"

#include <gtest/gtest.h>
#include <wx/filename.h>
#include <wx/log.h>

#include <atomic>
#include <semaphore>

#include "engine/work/deletefileworkitem.h"
#include "support/workqueues.h"

using namespace Ov;

namespace {

TEST(WorkQueue, sendsItemsBackInOrder) {
    ItemReceiver owner;
    WorkQueue queue(&owner, "Test", 1);
    for (int i = 0; i < 100; ++i) queue.add(std::make_unique<TestItem>(i));
    ASSERT_TRUE(owner.waitForItems(100));
    for (int i = 0; i < 100; ++i) EXPECT_EQ(owner.tags[i], i);
}

TEST(WorkQueue, prefersTheItemsOwnHandler) {
    class TargetedItem : public TestItem {
    public:
        explicit TargetedItem(wxEvtHandler* target) : TestItem(7), m_target(target) {}
        wxEvtHandler* getTargetHandler() const override { return m_target; }

    private:
        wxEvtHandler* m_target;
    };
    ItemReceiver owner;
    ItemReceiver target;
    WorkQueue queue(&owner, "Test", 1);
    queue.add(std::make_unique<TargetedItem>(&target));
    ASSERT_TRUE(target.waitForItems(1));
    EXPECT_TRUE(owner.tags.empty());
}

TEST(WorkQueue, deletesWhatReachesNobody) {
    std::atomic<int> alive = 0;
    {
        WorkQueue ownerless(nullptr, "Test", 1);
        ownerless.add(std::make_unique<TestItem>(0, &alive));
        EXPECT_TRUE(waitUntil([&] { return alive == 0; }));
    }
    {
        // Posted, but its owner goes before the event arrives.
        auto owner = std::make_unique<ItemReceiver>();
        std::binary_semaphore done(0);
        WorkQueue queue(owner.get(), "Test", 1);
        queue.add(std::make_unique<TestItem>(0, &alive));
        // The only worker gets to this item after it has posted the first one, so the semaphore
        // says that the event is on its way. The main thread has served no events meanwhile.
        queue.add(
            std::make_unique<TestItem>(0, &alive, [&] { return done.release(), WorkItem::RunDiscard; }));
        done.acquire();
        owner.reset();
        EXPECT_TRUE(waitUntil([&] { return alive == 0; }));
    }
}

TEST(WorkQueue, goesOnOrEndsAsTheResultSays) {
    const struct {
        int result;
        bool goesOn;
    } cases[] = {{WorkItem::RunDone, true},
                 {WorkItem::RunStop, false},
                 {WorkItem::RunFailed, false},
                 {WorkItem::RunDiscard, true},
                 {17, false},
                 {throwsFromRun, true}};
    for (const auto& [result, goesOn] : cases) {
        SCOPED_TRACE(result);
        std::atomic<int> alive = 0;
        std::atomic<bool> nextRan = false;
        ItemReceiver owner;
        WorkQueue queue(&owner, "Test", 1);
        queue.add(std::make_unique<TestItem>(0, &alive, [&] { return result; }));
        // The first item is gone by then, whichever way its result took it, and the next one shows
        // whether the worker went on.
        EXPECT_TRUE(waitUntil([&] { return alive == 0; }));
        queue.add(std::make_unique<TestItem>(0, nullptr, [&] { return nextRan = true, WorkItem::RunDone; }));
        if (goesOn) {
            EXPECT_TRUE(waitUntil([&] { return nextRan.load(); }));
        } else {
            // Time for a worker that went on after all to take the item; a count of 1 shows that
            // it still waits.
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
            EXPECT_EQ(queue.getQueuedCount(), 1);
        }
    }
}

TEST(WorkQueue, rejectsDuplicatesOfWaitingAndRunningItems) {
    std::binary_semaphore started(0);
    std::binary_semaphore mayEnd(0);
    ItemReceiver owner;
    WorkQueue queue(&owner, "Test", 1);
    queue.add(std::make_unique<TestItem>(1, nullptr, [&] {
        started.release();
        mayEnd.acquire();
        return WorkItem::RunDone;
    }));
    started.acquire();
    EXPECT_TRUE(queue.add(std::make_unique<TestItem>(2), true));

    for (int tag : {1, 2}) {
        // Not a pointer to TestItem: that would first be converted into a temporary, which would
        // own the item even if the queue refused it.
        std::unique_ptr<WorkItem> duplicate = std::make_unique<TestItem>(tag);
        EXPECT_FALSE(queue.add(std::move(duplicate), true));
        EXPECT_TRUE(duplicate) << "a rejected item stays the caller's";
    }
    EXPECT_TRUE(queue.add(std::make_unique<TestItem>(2), false));
    // Both have tag 2; the running item isn't counted. With it, three come back.
    EXPECT_EQ(queue.getQueuedCount(), 2);
    mayEnd.release();
    EXPECT_TRUE(owner.waitForItems(3));
}

TEST(WorkQueue, clearCancelsWhatRunsAndDeletesWhatWaits) {
    std::atomic<int> alive = 0;
    std::binary_semaphore started(0);
    ItemReceiver owner;
    WorkQueue queue(&owner, "Test", 1);
    queue.add(std::make_unique<CancellableItem>(started));
    queue.add(std::make_unique<TestItem>(0, &alive));
    // From here one item runs and one waits, so clear meets both kinds. The count is read right
    // after it, so the waiting item must be deleted before clear returns.
    started.acquire();
    queue.clear();
    EXPECT_EQ(alive, 0);
    ASSERT_TRUE(owner.waitForItems(1)) << "the cancelled item still comes back";
}

TEST(WorkQueue, keepsItemsWithoutWorkers) {
    std::atomic<int> alive = 0;
    {
        WorkQueue queue(nullptr, "Test", 0);
        queue.add(std::make_unique<TestItem>(0, &alive));
        queue.add(std::make_unique<TestItem>(0, &alive));
        EXPECT_EQ(queue.getQueuedCount(), 2);
    }
    EXPECT_EQ(alive, 0);
}

TEST(WorkQueue, workerEndsWithAnEmptyQueueIfTold) {
    ItemReceiver owner;
    WorkQueue queue(&owner, "Test", 1, 25, true);
    // The worker ends whenever it finds nothing, so sooner or later an item stays.
    EXPECT_TRUE(waitUntil([&] {
        queue.add(std::make_unique<TestItem>(0));
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        // One item may just not have been taken yet; two show that nobody takes them.
        return queue.getQueuedCount() > 1;
    }));
}

TEST(WorkQueue, survivesOwnersThatGoWhileManyWorkersRun) {
    std::atomic<int> alive = 0;
    for (int round = 0; round < 30; ++round) {
        ItemReceiver owner;
        WorkQueue queue(&owner, "Test", 4);
        for (int i = 0; i < 200; ++i) queue.add(std::make_unique<TestItem>(i, &alive), i % 3 == 0);
        // From no item in round 0 to 29 in the last, so that the queue ends at different stages of
        // its work. Whether they came isn't checked.
        owner.waitForItems(round);
        if (round % 2) queue.clear();
    }
    EXPECT_EQ(alive, 0);
}

TEST(WorkItem, keepsTheDocumentItWasMadeFor) {
    static int place;
    // Only the address is compared, never what it points to. The empty deleter is needed because
    // there is no document to delete.
    static const std::shared_ptr<OvDoc> document(reinterpret_cast<OvDoc*>(&place), [](OvDoc*) {});
    WorkItem::setDocumentSource([] { return document; });
    const TestItem item(5);
    // Taken away before the checks, so the item must have kept the document from when it was made.
    WorkItem::setDocumentSource(nullptr);
    EXPECT_EQ(item.getDoc(), document);
    EXPECT_EQ(item.clone()->getDoc(), document);
    EXPECT_EQ(item.clone()->getTag(), 5);
    EXPECT_EQ(TestItem(0).getDoc(), nullptr);
}

TEST(DeleteFileWorkItem, finishesWithAndWithoutAFile) {
    const wxString path = wxFileName::CreateTempFileName("orvela-test-");
    EXPECT_EQ(DeleteFileWorkItem(path).run(nullptr), WorkItem::RunDone);
    EXPECT_FALSE(wxFileExists(path));
    const wxLogNull quiet;
    EXPECT_EQ(DeleteFileWorkItem(path).run(nullptr), WorkItem::RunDone);
}

}  // namespace
