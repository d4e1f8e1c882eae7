/*
 * Checks that a request to exit reaches the close handler on the main thread, whichever thread
 * asks. The handler vetoes and counts. A worker's request is answered only once the main thread
 * waits in waitUntil.
 */
#include "engine/work/exit.h"

#include <gtest/gtest.h>

#include "support/workqueues.h"

using namespace Ov;

namespace {

class ExitTest : public testing::Test {
protected:
    ExitTest() {
        exit.setCloseHandler([this](wxCloseEvent& event) {
            EXPECT_TRUE(wxThread::IsMain());
            event.Veto();
            ++asked;
        });
    }
    // The exit object outlives each test, and the handler points to this one.
    ~ExitTest() override { exit.setCloseHandler({}); }

    Exit& exit = *Exit::getInstance();
    int asked = 0;
};

TEST_F(ExitTest, asksAtOnceOnTheWindowThread) {
    exit.requestExit();
    EXPECT_EQ(asked, 1);
}

TEST_F(ExitTest, letsAWorkerWaitForTheAnswer) {
    std::atomic<int> answered = 0;
    std::thread worker([&] {
        for (int i = 0; i < 2; ++i) {
            exit.requestExit();
            ++answered;
        }
    });
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_EQ(answered, 0);
    EXPECT_TRUE(waitUntil([&] { return answered == 2; }));
    worker.join();
    EXPECT_EQ(asked, 2);
}

TEST_F(ExitTest, waitsNoLongerThanTheWorkerMay) {
    // Allowed to give up at once, the worker returns, but its request stays and is asked later.
    std::thread worker([&] { exit.requestExit([] { return true; }); });
    worker.join();  // although nobody serves events
    EXPECT_EQ(asked, 0);
    EXPECT_TRUE(waitUntil([&] { return asked == 1; }));
}

}  // namespace
