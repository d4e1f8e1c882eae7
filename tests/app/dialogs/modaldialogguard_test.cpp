/*
 * Checks that modal dialogs end when they are meant to while a guard exists: one marked as shown
 * too early still appears, and of two stacked dialogs the lower one ends only by its own answer.
 * Work is queued before ShowModal, so that it runs inside the dialog's event loop.
 */
#include "app/dialogs/modaldialogguard.h"

#include <gtest/gtest.h>
#include <wx/dialog.h>
#include <wx/timer.h>

#include "support/window.h"

using namespace Ov;

namespace {

TEST(ModalDialogGuard, ADialogThatWasAnsweredBeforeItAppearedIsShownAgain) {
    const ModalDialogGuard guard;
    wxDialog dialog(nullptr, wxID_ANY, "Question");
    dialog.wxWindowBase::Show();  // what the toolkit does at the desktop's late report
    // Painting works only if the dialog really is on the screen, so its success becomes the return
    // code.
    dialog.CallAfter([&] { dialog.EndModal(repaint(dialog) ? wxID_OK : wxID_ABORT); });
    EXPECT_EQ(dialog.ShowModal(), wxID_OK);
}

/// Shows `above` over `below`, does that, and closes `above` again. Answers what `below` does.
int showBoth(wxDialog& below, wxDialog& above, const std::function<void()>& meanwhile) {
    // If the lower dialog never ends, this leaves the running loop with wxID_ABORT, and the test
    // fails instead of hanging.
    wxTimer givingUp;
    givingUp.Bind(wxEVT_TIMER, [&](wxTimerEvent&) {
        below.SetReturnCode(wxID_ABORT);
        wxEventLoopBase::GetActive()->Exit();
    });
    givingUp.StartOnce(patience);
    below.CallAfter([&] {
        // Queued from within the lower dialog's loop, so the upper one runs nested in it.
        above.CallAfter([&] {
            meanwhile();
            above.EndModal(wxID_CLOSE);
        });
        EXPECT_EQ(above.ShowModal(), wxID_CLOSE);
    });
    return below.ShowModal();
}

TEST(ModalDialogGuard, WorkThatEndsBehindAnotherDialogGoesOnWhenThatIsClosed) {
    const ModalDialogGuard guard;
    wxDialog progress(nullptr, wxID_ANY, "Exporting");
    wxDialog news(nullptr, wxID_ANY, "Uploaded");
    // Progress ends while the news is still open above it; its result must not be lost when the
    // news closes.
    EXPECT_EQ(showBoth(progress, news, [&] { progress.EndModal(wxID_OK); }), wxID_OK);
}

TEST(ModalDialogGuard, ADialogThatNobodyEndedStaysWhenTheOneAboveIsClosed) {
    const ModalDialogGuard guard;
    wxDialog question(nullptr, wxID_ANY, "Question");
    wxDialog news(nullptr, wxID_ANY, "Uploaded");
    wxTimer user;
    user.Bind(wxEVT_TIMER, [&](wxTimerEvent&) {
        // Answers only after the news has closed, so wxID_YES proves that the question was still
        // open then.
        if (!news.IsModal()) question.EndModal(wxID_YES);
    });
    EXPECT_EQ(showBoth(question, news, [&] { user.Start(100); }), wxID_YES);
}

}  // namespace
