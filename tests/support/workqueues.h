/*
 * Work items whose outcome and lifetime a test can follow, and a receiver that notes which ones
 * come back. A TestItem runs a given function, a CancellableItem spins until it is cancelled, and
 * ItemReceiver collects the tags from work item events while waitForItems() serves the event loop.
 * The receiver is in the event handler registry from its constructor to its destructor.
 */
#pragma once

#include <wx/app.h>
#include <wx/event.h>

#include <atomic>
#include <chrono>
#include <functional>
#include <semaphore>
#include <stdexcept>
#include <thread>
#include <vector>

#include "engine/work/eventhandlerregistry.h"
#include "engine/work/workitemevent.h"
#include "support/window.h"

inline constexpr int throwsFromRun = -1;

/// Answers what its function says and counts how many of its kind are alive.
class TestItem : public Ov::WorkItem {
public:
    explicit TestItem(std::intptr_t tag, std::atomic<int>* alive = nullptr,
                      std::function<int()> function = {})
        : WorkItem(tag), m_alive(alive), m_function(std::move(function)) {
        if (m_alive) ++*m_alive;
    }
    // A copy has to count itself, since its destructor takes one off again; clone() makes such
    // copies.
    TestItem(const TestItem& other) : WorkItem(other), m_alive(other.m_alive), m_function(other.m_function) {
        if (m_alive) ++*m_alive;
    }
    ~TestItem() override {
        if (m_alive) --*m_alive;
    }

    std::unique_ptr<WorkItem> clone() const override { return std::make_unique<TestItem>(*this); }
    int run(wxEvtHandler*) override {
        // An item without a function succeeds. A function that returns -1 makes run() throw, so -1
        // can't be passed on as a result.
        const int result = m_function ? m_function() : RunDone;
        if (result == throwsFromRun) throw std::runtime_error("thrown by an item");
        if (result == RunFailed) setMessage("failed by an item");
        return result;
    }
    // Equal tags are enough, whatever the functions are; null is never the same job.
    bool isSameJob(const WorkItem* other) const override { return other && other->getTag() == getTag(); }
    wxString getName() const override { return "TestItem"; }

private:
    std::atomic<int>* m_alive;
    std::function<int()> m_function;
};

/// Runs until it is cancelled.
class CancellableItem : public TestItem {
public:
    explicit CancellableItem(std::binary_semaphore& started) : TestItem(0), m_started(started) {}
    int run(wxEvtHandler*) override {
        // Lets a test wait until the item is really running before it cancels it.
        m_started.release();
        while (!isCancelled()) std::this_thread::yield();
        return RunDone;
    }

private:
    std::binary_semaphore& m_started;
};

/// Keeps the tags of the items it gets.
class ItemReceiver : public wxEvtHandler {
public:
    ItemReceiver() {
        Ov::EventHandlerRegistry::getInstance().add(this);
        Bind(Ov::EVT_WORK_ITEM, [this](Ov::WorkItemEvent& event) {
            const auto item = event.takeItem();
            EXPECT_FALSE(item->isCancelled()) << "the flag is the worker's";
            tags.push_back(item->getTag());
        });
    }
    ~ItemReceiver() override { Ov::EventHandlerRegistry::getInstance().remove(this); }

    bool waitForItems(size_t count) {
        return waitUntil([&] { return tags.size() >= count; });
    }

    std::vector<std::intptr_t> tags;
};
