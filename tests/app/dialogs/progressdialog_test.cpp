/*
 * Tests the progress dialog on its own and the queue that runs work behind it. Steps may be
 * counted from another thread, so the gauge is read through waitUntil(), which gives the window
 * time to catch up. The queue tests cover order, failure and exceptions, and the last two send
 * real keys and clicks while work is running, to see that this input is delivered only afterwards.
 */
#include "app/dialogs/progressdialog.h"

#include <wx/gauge.h>
#include <wx/textctrl.h>

#include <thread>

#include "app/dialogs/workqueueprogressdialog.h"
#include "engine/work/functionworkitem.h"
#include "support/modaldialogs.h"
#include "support/window.h"

using namespace Ov;

namespace {

// Looks at direct children only and gives -1 when there is no gauge, a value that none of the
// expectations accepts.
int gaugeValue(const wxWindow& dialog) {
    for (const wxWindow* child : dialog.GetChildren()) {
        if (const auto* gauge = dynamic_cast<const wxGauge*>(child)) return gauge->GetValue();
    }
    return -1;
}

TEST(ProgressDialog, CountsEveryStepOfAnyThread) {
    ProgressDialog dialog(nullptr, wxID_ANY, "Work", "", 3, false);
    std::thread([&] {
        // The range grows from 3 to 100 on the worker thread as well, so all 100 steps must be
        // counted against the new end.
        dialog.setRange(100);
        for (int i = 0; i < 100; ++i) dialog.step();
    }).join();
    EXPECT_TRUE(waitUntil([&] { return gaugeValue(dialog) == 100; })) << gaugeValue(dialog);
    dialog.step();  // beyond the end
    EXPECT_EQ(gaugeValue(dialog), 100);
}

TEST(ProgressDialog, CancelAsksTheWorkToStopAndLeavesTheDialogOpen) {
    ProgressDialog dialog(nullptr, wxID_ANY, "Work", "", 3, true);
    dialog.Show();
    EXPECT_FALSE(dialog.isCancelled());
    // Cancelling merely sets a flag that the work has to ask for; the dialog stays until its owner
    // closes it.
    press(dialog, wxID_CANCEL);
    settle();
    EXPECT_TRUE(dialog.isCancelled());
    EXPECT_TRUE(dialog.IsShown());
}

// Wraps a plain function as a work item that reports the given result, so a test can let an item
// fail without throwing.
std::unique_ptr<FunctionWorkItem> item(std::function<void()> work, int result = WorkItem::RunDone) {
    return std::make_unique<FunctionWorkItem>([work = std::move(work), result](wxEvtHandler*) {
        work();
        return result;
    });
}

TEST(WorkQueueProgressDialog, RunsItsItemsInTurnAndCloses) {
    ModalDialogs dialogs;
    // No answer is queued yet: an empty queue has to return wxID_OK without waiting for anybody.
    EXPECT_EQ(WorkQueueProgressDialog(nullptr, wxID_ANY, "Nothing", "", 0).ShowModal(), wxID_OK);

    dialogs.use([](wxDialog&) {});
    std::vector<int> done;
    WorkQueueProgressDialog dialog(nullptr, wxID_ANY, "Work", "", 3);
    for (int i = 0; i < 3; ++i) dialog.addWorkItem(item([&done, i] { done.push_back(i); }));
    EXPECT_EQ(dialog.ShowModal(), wxID_OK);
    EXPECT_EQ(done, (std::vector<int>{0, 1, 2}));
    EXPECT_EQ(gaugeValue(dialog), 3);
}

TEST(WorkQueueProgressDialog, AFailureEndsTheBatch) {
    ModalDialogs dialogs;
    dialogs.use([](wxDialog&) {});
    bool wentOn = false;
    WorkQueueProgressDialog dialog(nullptr, wxID_ANY, "Work", "", 2);
    // The first item reports RunFailed, so the second, which would set wentOn, must not be
    // started.
    dialog.addWorkItem(item([] {}, WorkItem::RunFailed));
    dialog.addWorkItem(item([&] { wentOn = true; }));
    dialog.ShowModal();
    EXPECT_FALSE(wentOn);
}

TEST(WorkQueueProgressDialog, KeepsTheWindowAliveAndHandsOnWhatIsThrown) {
    ModalDialogs dialogs;
    runBehindProgressDialog("Short", [](Progress& progress) { progress.step(); });  // shows nothing

    // The work spins until the dialog's handler has run. This makes sure that the dialog is really
    // up when the exception is thrown, and that the exception crosses from the work to the caller.
    std::atomic<bool> served = false;
    dialogs.use([&](wxDialog&) { served = true; });
    const auto work = [&](Progress&) {
        while (!served) std::this_thread::yield();
        throw std::runtime_error("stopped");
    };
    EXPECT_THROW(runBehindProgressDialog("Long", work), std::runtime_error);
}

TEST(WorkQueueProgressDialog, WhatIsClickedAndTypedMeanwhileArrivesInItsOrder) {
    auto* frame = new wxFrame(nullptr, wxID_ANY, "");
    auto* panel = new wxWindow(frame, wxID_ANY);
    auto* first = new wxTextCtrl(panel, wxID_ANY, "", {0, 0}, {200, 40});
    auto* second = new wxTextCtrl(panel, wxID_ANY, "", {0, 50}, {200, 40});
    frame->Show();
    first->SetFocus();
    ASSERT_TRUE(waitUntil([&] { return frame->IsActive() && first->HasFocus(); }));
    // The pointer is placed over the second box beforehand, so that the click between the two
    // letters moves the focus there.
    simulator().MouseMove(second->GetScreenPosition() + wxPoint(20, 20));
    settle();
    simulator().Char('a');
    simulator().MouseClick();
    simulator().Char('b');
    runBehindProgressDialog("Save",
                            [](Progress&) { std::this_thread::sleep_for(std::chrono::milliseconds(300)); });
    // Nothing may arrive during the work. Afterwards the input is replayed in order: "a" goes to
    // the first box, the click changes the focus and "b" goes to the second. A lost or late click
    // would put both letters into the first.
    EXPECT_EQ(first->GetValue(), "");
    EXPECT_TRUE(waitUntil([&] { return first->GetValue() == "a" && second->GetValue() == "b"; }))
        << first->GetValue() << ", " << second->GetValue();
    frame->Destroy();
    settle();
}

TEST(WorkQueueProgressDialog, AWindowWhoseXIsClickedMeanwhileClosesAfterwards) {
    auto* frame = new wxFrame(nullptr, wxID_ANY, "");
    bool isWorking = true;
    int closed = 0;
    frame->Bind(wxEVT_CLOSE_WINDOW, [&](wxCloseEvent&) {
        // The handler neither skips the event nor destroys the frame, so the frame outlives the
        // close request and closed can be counted; isWorking shows whether the request came too
        // early.
        EXPECT_FALSE(isWorking);
        ++closed;
    });
    frame->Show();
    ASSERT_TRUE(waitUntil([&] { return frame->IsActive(); }));
    simulator().Char(WXK_F4, wxMOD_ALT);  // the window manager takes it for a click on the X
    runBehindProgressDialog("Save",
                            [](Progress&) { std::this_thread::sleep_for(std::chrono::milliseconds(300)); });
    isWorking = false;
    EXPECT_TRUE(waitUntil([&] { return closed == 1; })) << closed;
    frame->Destroy();
    settle();
}

}  // namespace
