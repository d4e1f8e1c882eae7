/*
 * Opens boxes from within an event, as a server's answer does, while a text field has the
 * keyboard, and checks who gets the keys. Stray typing must neither answer a box nor end up in the
 * field, and Tab is what hands the keyboard to the box. A box opened from another box takes the
 * keyboard at once. The box on top is found through GTK's grab, which works for message boxes too.
 */
#include "app/online/outsidedialogs.h"

#include <gtk/gtk.h>
#include <wx/textctrl.h>
#include <wx/timer.h>

#include "app/dialogs/messageboxes.h"
#include "app/online/updatecheckdialog.h"
#include "app/widgets/controlswindow.h"

using namespace Ov;

namespace {

/// Boxes that come up while somebody types.
class OutsideDialogs : public ControlsWindow {
protected:
    void SetUp() override {
        ControlsWindow::SetUp();
        m_text = new wxTextCtrl(m_panel, wxID_ANY);
        m_text->SetFocus();
        ASSERT_TRUE(waitUntil([&] { return m_text->HasFocus(); }));
    }
    /// As a server's answer does, which comes while the program waits for events.
    void call(const std::function<void()>& action) {
        // The exit is scheduled after the action has returned, so call() blocks until all boxes
        // that the action opened are closed.
        wxEventLoop mainLoop;
        m_frame->CallAfter([&] {
            callOutsideDialogs(*m_frame, action);
            mainLoop.ScheduleExit();
        });
        mainLoop.Run();
    }
    /// What has the keyboard in the box on top; the toolkit knows no message boxes.
    static GtkWidget* getFocusOfBox() { return gtk_window_get_focus(GTK_WINDOW(gtk_grab_get_current())); }

    wxTextCtrl* m_text;
};

}  // namespace

TEST_F(OutsideDialogs, AreAnsweredByNothingThatIsTypedBeforeATab) {
    const std::pair<int, std::function<int()>> boxes[] = {
        {wxYES, [] { return showMessage("Replace it?", "Updater", wxYES_NO); }},
        {UpdateCheckDialog::updateNowId,
         [] { return UpdateCheckDialog({UpdateCheckResult::updateAvailable}).ShowModal(); }}};
    for (const auto& [usual, show] : boxes) {
        bool isOpen = false;
        // Should a key close the box too early, this timer is gone before it fires and isOpen
        // stays false. Its 500 ms are longer than that quarter of a second, so a late press would
        // show as well.
        wxTimer later;  // a button that was pressed by a key waits a quarter of a second
        later.Bind(wxEVT_TIMER, [&](wxTimerEvent&) {
            isOpen = true;
            simulator().Char(WXK_RETURN);
        });
        const auto typeElsewhere = [&] {
            ASSERT_TRUE(waitUntil([] { return gtk_grab_get_current() != nullptr; }));
            // The first four would confirm, move or cancel in an ordinary box. Those right behind
            // the Tab must not answer either; the Return from the timer does, with the usual
            // button.
            for (const int key : std::initializer_list<int>{WXK_SPACE, WXK_RETURN, WXK_LEFT, WXK_ESCAPE,
                                                            WXK_TAB, 'N', WXK_SPACE, WXK_TAB})
                simulator().Char(key);
            EXPECT_TRUE(waitUntil([] { return getFocusOfBox() != nullptr; }));
            later.StartOnce(500);
        };
        int answer = 0;
        call([&, &show = show] {
            // Queued before the box opens, because show() returns only with the answer; the typing
            // then runs inside the box's own event loop.
            wxTheApp->CallAfter(typeElsewhere);
            answer = show();
        });
        EXPECT_TRUE(isOpen);
        EXPECT_EQ(answer, usual);
        EXPECT_TRUE(waitUntil([&] { return m_text->HasFocus(); })) << "the typing goes on there";
    }
    EXPECT_EQ(m_text->GetValue(), "");
}

TEST_F(OutsideDialogs, GiveTheKeyboardToWhatIsOpenedInThem) {
    call([&] {
        wxDialog box(m_frame, wxID_ANY, "Upload Complete");
        // Both confirm() and ShowModal() block, so what is to happen inside them is queued
        // beforehand: the outer call opens the question in the box, and the inner one answers it.
        box.CallAfter([&] {
            box.CallAfter([] {
                ASSERT_TRUE(waitUntil([] { return GTK_IS_DIALOG(gtk_grab_get_current()); }));
                EXPECT_TRUE(getFocusOfBox());
                gtk_dialog_response(GTK_DIALOG(gtk_grab_get_current()), GTK_RESPONSE_OK);
            });
            EXPECT_TRUE(confirm("Proceed?", "Order Online"));
            box.EndModal(wxID_OK);
        });
        box.ShowModal();
    });
}
