/*
 * Checks which presses are ignored when a first press has just closed or hidden something and the
 * next ones land on what lay beneath. The fixture keeps a HastyPresses object alive throughout
 * each test, and the tests count the presses that get through. Time is steered from two sides:
 * waitLonger lets the haste of earlier presses run out, and a Haste object makes all presses in
 * its scope quick, however slowly the simulator sends them.
 */
#include "app/widgets/hastypresses.h"

#include <gtk/gtk.h>
#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/textctrl.h>

#include "app/widgets/controlswindow.h"

using namespace Ov;

namespace {

/// A button, and whatever a press of it brings, without the haste of the tests before.
class QuickPresses : public ControlsWindow {
protected:
    void SetUp() override {
        ControlsWindow::SetUp();
        waitLonger();
    }
    static void clickAt(wxWindow& window, const wxPoint& place) {
        moveTo(window, place);
        simulator().MouseClick();
        settle();
    }
    // Called only where no Haste is alive, so that the pause is long enough to end the haste.
    static void waitLonger() {
        settle();
        wxMilliSleep(500);
    }
    /// Any two presses are quick. Those of a hand would be, but the simulated one waits for the program.
    struct Haste {
        // The setting holds for the whole program until the destructor resets it, so a test must
        // close the scope before it needs slow presses again. The cast matters because
        // g_object_set takes its values as varargs and reads an int here.
        Haste() { g_object_set(gtk_settings_get_default(), time, int(patience), nullptr); }
        ~Haste() { gtk_settings_reset_property(gtk_settings_get_default(), time); }
        static constexpr const char* time = "gtk-double-click-time";
    };
    // The counter is held by reference and must outlive the button, while onPressed is copied.
    // Buttons start at (0, 0) and are 100 by 40, so {50, 20} is their middle.
    wxButton* addButton(wxWindow* parent, int& pressed, const std::function<void()>& onPressed = {}) {
        auto* button = new wxButton(parent, wxID_ANY, "button", wxPoint(0, 0), wxSize(100, 40));
        button->Bind(wxEVT_BUTTON, [&pressed, onPressed](wxCommandEvent&) {
            // Counted first, because onPressed may hide the button or destroy its dialog.
            ++pressed;
            if (onPressed) onPressed();
        });
        return button;
    }
    /// At the same place as that of the window, with the keyboard in it.
    wxDialog* showDialog(int& pressed) {
        // Style 0 leaves out the title bar, so the dialog's button covers one at the panel's
        // corner.
        auto* dialog = new wxDialog(m_frame, wxID_ANY, "", m_panel->GetScreenPosition(), wxSize(200, 100), 0);
        wxButton* button = addButton(dialog, pressed, [dialog] { dialog->Destroy(); });
        dialog->Show();
        button->SetFocus();
        // Keys sent earlier could still go to the frame.
        EXPECT_TRUE(waitUntil([&] { return dialog->IsActive() && button->HasFocus(); }));
        return dialog;
    }
    /// As it arrives, over and over, while a key is held.
    void repeatReturn() {
        GtkWidget* window = gtk_widget_get_toplevel(m_frame->GetHandle());
        GdkEvent* event = gdk_event_new(GDK_KEY_PRESS);
        // gdk_event_free gives up a reference to the window, so the event needs one of its own.
        event->key.window = GDK_WINDOW(g_object_ref(gtk_widget_get_window(window)));
        // Event times are in milliseconds, the monotonic clock in microseconds.
        event->key.time = guint32(g_get_monotonic_time() / 1000);
        event->key.keyval = GDK_KEY_Return;
        gdk_event_set_device(event,
                             gdk_seat_get_keyboard(gdk_display_get_default_seat(gdk_display_get_default())));
        gtk_main_do_event(event);
        gdk_event_free(event);
        settle();
    }

    // Made before SetUp and destroyed after TearDown, so it covers every press of a test.
    const HastyPresses m_ignored;
};

TEST_F(QuickPresses, CountOnlyOnTheButtonWhereTheFirstWas) {
    int pressed = 0;
    int pressedBeneath = 0;
    wxButton* first = nullptr;
    wxButton* beneath = nullptr;
    // The press replaces its button with another at the same place, where the following clicks
    // land. The capture is by reference because first gets its value only after the lambda is
    // made.
    first = addButton(m_panel, pressed, [&] {
        first->Hide();
        beneath = addButton(m_panel, pressedBeneath);
        beneath->SetFocus();
    });
    clickAt(*first, {50, 20});
    ASSERT_TRUE(waitUntil([&] { return beneath != nullptr; }));
    {
        const Haste ofAnImpatientHand;
        for (int more = 0; more < 4; ++more) {
            wxMilliSleep(150);
            // The panel's corner is also that of both buttons, so this is the same point as
            // before.
            clickAt(*m_panel, {50, 20});
        }
    }
    EXPECT_EQ(pressedBeneath, 0);
    waitLonger();
    // Both count: the first comes after the pause, and the second is on the button where the first
    // was.
    clickAt(*m_panel, {50, 20});
    clickAt(*m_panel, {50, 20});
    EXPECT_TRUE(waitUntil([&] { return pressedBeneath == 2; })) << "a button takes any number";
}

TEST_F(QuickPresses, OfReturnDontAnswerWhatADialogHasLeftFree) {
    int answered = 0;
    int pressed = 0;
    wxButton* button = addButton(m_panel, pressed);
    button->SetFocus();
    showDialog(answered);
    simulator().KeyDown('A');
    simulator().KeyDown(WXK_RETURN);
    // Return is still down here, and the release of another key must not pass for its own.
    simulator().KeyUp('A');  // as those do who type fast
    // The dialog is gone and the keyboard is back on the panel's button, which the held key would
    // now press.
    ASSERT_TRUE(waitUntil([&] { return answered == 1 && button->HasFocus() && m_frame->IsActive(); }));
    wxMilliSleep(600);  // the desktop takes its time before it repeats a key
    for (int more = 0; more < 5; ++more) repeatReturn();
    simulator().KeyUp(WXK_RETURN);
    // A new press, but so soon after the held one that it must not count either.
    simulator().Char(WXK_RETURN);
    settle();
    EXPECT_EQ(pressed, 0);
    waitLonger();
    simulator().Char(WXK_RETURN);
    EXPECT_TRUE(waitUntil([&] { return pressed == 1; }));
}

TEST_F(QuickPresses, ElsewhereCountAtOnce) {
    int answered = 0;
    int pressed = 0;
    int dragged = 0;
    m_panel->Bind(wxEVT_LEFT_DOWN, [&](wxMouseEvent&) { ++pressed; });
    // Dragging is true only while a button is down, so plain moves add 0.
    m_panel->Bind(wxEVT_MOTION, [&](wxMouseEvent& event) { dragged += event.Dragging(); });
    for (int dialogs = 1; dialogs <= 3; ++dialogs) {
        clickAt(*showDialog(answered), {50, 20});
        ASSERT_TRUE(waitUntil([&] { return answered == dialogs && m_frame->IsActive(); }));
        dragged = 0;
        // Outside the 100 by 40 pixels where the dialog's button was pressed.
        moveTo(*m_panel, {200, 150});
        simulator().MouseDown();
        settle();
        // The press counts before the mouse moves any further.
        EXPECT_EQ(pressed, dialogs);
        moveTo(*m_panel, {250, 150});
        EXPECT_TRUE(waitUntil([&] { return dragged > 0; }));
        simulator().MouseUp();
        settle();
    }
}

TEST_F(QuickPresses, ThatBeginToDragCountAtTheSamePlaceToo) {
    int pressed = 0;
    int grabbed = 0;
    wxButton* button = nullptr;
    button = addButton(m_panel, pressed, [&] { button->Hide(); });
    m_panel->Bind(wxEVT_LEFT_DOWN, [&](wxMouseEvent&) { ++grabbed; });
    clickAt(*button, {50, 20});
    ASSERT_TRUE(waitUntil([&] { return !button->IsShown(); }));
    const Haste haste;
    simulator().MouseDown();
    settle();
    // A quick press at the old place is held back at first. Only the move to {100, 60} shows that
    // it begins a drag, and then the panel gets it.
    EXPECT_EQ(grabbed, 0);
    moveTo(*m_panel, {100, 60});
    EXPECT_TRUE(waitUntil([&] { return grabbed == 1; }));
    simulator().MouseUp();
    settle();
}

TEST_F(QuickPresses, OfReturnEndWhatWasTypedFast) {
    auto* dialog = new wxDialog(m_frame, wxID_ANY, "");
    auto* name = new wxTextCtrl(dialog, wxID_ANY, "", wxPoint(0, 0), wxSize(100, 30), wxTE_PROCESS_ENTER);
    wxString entered;
    name->Bind(wxEVT_TEXT_ENTER, [&](wxCommandEvent&) { entered = name->GetValue(); });
    m_panel->SetFocus();
    // This Return starts the haste, and the one after "ab" follows it closely. The letters between
    // them show that it is meant for the text box.
    simulator().Char(WXK_RETURN);
    settle();
    dialog->Show();
    ASSERT_TRUE(waitUntil([&] { return dialog->IsActive() && name->HasFocus(); }));
    simulator().Text("ab");
    simulator().Char(WXK_RETURN);
    EXPECT_TRUE(waitUntil([&] { return entered == "ab"; })) << name->GetValue();
    dialog->Destroy();
}

TEST_F(QuickPresses, CountOnceOnAButtonThatLeadsOn) {
    int pressed = 0;
    // A button normally takes any number of quick presses. With forgetButton called on each press,
    // the second click of a pair counts as one on a new button, so each page adds 1 and not 2.
    wxButton* next = addButton(m_panel, pressed, HastyPresses::forgetButton);
    for (int page = 1; page <= 2; ++page) {
        clickAt(*next, {50, 20});
        {
            const Haste haste;
            clickAt(*next, {50, 20});
        }
        // Without the pause the first click of the next page would be hasty too.
        waitLonger();
        EXPECT_EQ(pressed, page);
    }
}

/// There no window knows its place.
TEST_F(QuickPresses, CountOnlyElsewhereBeneathADialogUnderWaylandToo) {
    if (!isUnderWayland()) return;
    const auto use = [](const std::string& mouse) {
        std::ignore = std::system(("xdotool " + mouse).c_str());
    };
    const auto click = [&](const std::string& place) { use("mousemove " + place + " click 1"); };
    std::vector<int> pressed;
    m_panel->Bind(wxEVT_LEFT_DOWN, [&](wxMouseEvent& event) { pressed.push_back(event.GetX()); });
    m_frame->Maximize();
    int answered = 0;
    bool isUnderMouse = false;
    use("mousemove 700 450");
    // So large that it lies under the mouse wherever it appears.
    auto* dialog = new wxDialog(m_frame, wxID_ANY, "", wxDefaultPosition, wxSize(1100, 700));
    // As the only child the button fills the dialog, so a click at 720 450 hits it.
    wxButton* button = addButton(dialog, answered, [dialog] { dialog->Destroy(); });
    button->Bind(wxEVT_ENTER_WINDOW, [&](wxMouseEvent&) { isUnderMouse = true; });
    dialog->Show();
    // It is active before it is on the screen, and a click would still reach what lies beneath.
    ASSERT_TRUE(waitUntil([&] { return dialog->IsActive() && isUnderMouse; }));
    const Haste haste;
    click("720 450");
    ASSERT_TRUE(waitUntil([&] { return answered == 1 && m_frame->IsActive(); }));
    // This click repeats the place of the answer and must be dropped; the one at 800 lies
    // elsewhere and must arrive. An x above 750 tells them apart, and a size of 1 shows that the
    // first did not get through.
    click("720 450");
    click("800 450");
    EXPECT_TRUE(waitUntil([&] { return !pressed.empty() && pressed.back() > 750; }));
    EXPECT_EQ(pressed.size(), 1);
}

}  // namespace
