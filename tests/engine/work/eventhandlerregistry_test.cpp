/*
 * Posts numbered events through the registry and checks what arrives, in which order, and what
 * becomes of events whose handler has gone. A receiver is registered for as long as it lives and
 * hands each number to a function. Posting only queues: the handlers run once the test waits, on
 * its own thread, so a test can post several numbers before the first is handled.
 */
#include "engine/work/eventhandlerregistry.h"

#include <gtest/gtest.h>

#include "support/workqueues.h"

using namespace Ov;

namespace {

class NumberReceiver : public wxEvtHandler {
public:
    explicit NumberReceiver(std::function<void(int)> function) {
        EventHandlerRegistry::getInstance().add(this);
        Bind(wxEVT_THREAD, [function](wxThreadEvent& event) { function(event.GetInt()); });
    }
    ~NumberReceiver() override { EventHandlerRegistry::getInstance().remove(this); }

    bool post(int number) {
        wxThreadEvent event;
        event.SetInt(number);
        return EventHandlerRegistry::getInstance().post(this, event);
    }
};

TEST(EventHandlerRegistry, knowsNoStrangers) {
    wxEvtHandler stranger;
    EXPECT_FALSE(EventHandlerRegistry::getInstance().post(&stranger, wxThreadEvent()));
    EXPECT_FALSE(EventHandlerRegistry::getInstance().post(nullptr, wxThreadEvent()));
}

TEST(EventHandlerRegistry, goesOnInsideANestedEventLoop) {
    std::vector<int> numbers;
    NumberReceiver receiver([&](int number) {
        numbers.push_back(number);
        // Only 1 waits here, so 2 and 3 must be handled while its own handler is still running.
        if (number != 1) return;
        // As a dialog does that the first event opens and the third closes.
        waitUntil([&] {
            wxTheApp->ProcessPendingEvents();  // a wait inside a wait serves none
            return numbers.size() >= 3;
        });
    });
    for (int i = 1; i <= 4; ++i) receiver.post(i);
    ASSERT_TRUE(waitUntil([&] { return numbers.size() == 4; }));
    EXPECT_EQ(numbers, (std::vector{1, 2, 3, 4}));
}

TEST(EventHandlerRegistry, dropsTheRestOfAHandlerThatGoes) {
    int handled = 0;
    std::unique_ptr<NumberReceiver> second;
    NumberReceiver first([&](int) { second.reset(); });
    second = std::make_unique<NumberReceiver>([&](int) { ++handled; });
    first.post(1);
    second->post(2);
    second->post(3);
    bool last = false;
    NumberReceiver third([&](int) { last = true; });
    // Posted last, so its arrival shows that 2 and 3 have had their turn.
    third.post(4);
    ASSERT_TRUE(waitUntil([&] { return last; }));
    EXPECT_EQ(handled, 0);
}

}  // namespace
