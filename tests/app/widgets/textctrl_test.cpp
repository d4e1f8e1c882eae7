/*
 * Types and clicks in a live TextCtrl and checks its text, caret, undo steps, painted underline
 * and the events its parent gets. The fixture has a frame of its own, filled by m_panel; make adds
 * a box to it, shows the frame and returns when the window is active. Handlers for the parent are
 * bound to m_panel. Tests that go through several styles or keyboards destroy each box before they
 * make the next.
 */
#include "app/widgets/textctrl.h"

#include <gtest/gtest.h>

#include "support/look.h"

using namespace Ov;

namespace {

class TextControl : public testing::Test {
protected:
    TextCtrl& make(const wxString& text, long style) {
        // The id 7 is the one by which the handler for Tab is bound.
        auto* box = new TextCtrl(m_panel, 7, text, {0, 0}, {200, 30}, style);
        m_frame->Show();
        box->SetFocus();
        EXPECT_TRUE(waitUntil([&] { return m_frame->IsActive(); }));
        settle();
        return *box;
    }
    void TearDown() override {
        m_frame->Destroy();
        settle();
    }
    // The frame must be declared before the panel, which takes it as its parent on initialisation.
    wxFrame* m_frame = new wxFrame(nullptr, wxID_ANY, "");
    wxWindow* m_panel = new wxWindow(m_frame, wxID_ANY);
};

TEST_F(TextControl, ReportsTabToItsParent) {
    std::vector<bool> forward;
    m_panel->Bind(
        EVT_TEXT_NAV_CHANGE, [&](TextNavChangeEvent& event) { forward.push_back(event.forward); }, 7);
    const TextCtrl& box = make("a", TextCtrl::TE_TAB_NAVIGATION);
    simulator().Char(WXK_TAB);
    simulator().Char(WXK_TAB, wxMOD_SHIFT);
    waitUntil([&] { return forward.size() == 2; });
    EXPECT_EQ(forward, (std::vector{true, false}));
    // Tab was reported and not typed into the text.
    EXPECT_EQ(box.GetValue(), "a");
}

TEST_F(TextControl, TypingIsTakenBackWordByWord) {
    for (const long style : {0L, long(wxTE_MULTILINE)}) {
        TextCtrl& box = make("", style);
        // Set by the program and not typed, so undo must stop at it.
        box.ChangeValue("Our ");
        box.SetInsertionPointEnd();
        // Sent without Shift, so they arrive as small letters.
        for (const char key : {'O', 'L', 'D', ' ', 'D', 'O', 'G'}) {
            const size_t length = box.GetValue().length();
            simulator().Char(key);
            // Each letter has to arrive before the next is sent, so that they come as separate
            // steps of typing.
            waitUntil([&] { return box.GetValue().length() > length; });
            settle();
        }
        ASSERT_EQ(box.GetValue(), "Our old dog");
        const auto press = [&](int key, int modifiers, const char* shown) {
            simulator().Char(key, modifiers);
            EXPECT_TRUE(waitUntil([&] { return box.GetValue() == shown; })) << box.GetValue();
            settle();
        };
        press('Z', wxMOD_CONTROL, "Our old ");
        EXPECT_EQ(box.GetInsertionPoint(), 8);
        press('Z', wxMOD_CONTROL, "Our ");
        // Nothing typed is left to undo. This check passes at once, as the text is already there,
        // but had the step removed "Our " as well, the redo below could not give "Our old ".
        press('Z', wxMOD_CONTROL, "Our ");
        press('Y', wxMOD_CONTROL, "Our old ");
        press('Z', wxMOD_CONTROL | wxMOD_SHIFT, "Our old dog");
        box.Destroy();
    }
}

TEST_F(TextControl, UndoKeysAreThoseOfTheLatinLettersOnAnyKeyboard) {
    const auto run = [](const std::string& command) { EXPECT_EQ(std::system(command.c_str()), 0); };
    struct Case {
        const char* layout;
        const char* undo;  // the keys' places: a German keyboard has exchanged them
        const char* redo;
    };
    // In "ru,us" and "ru,de" the first layout has no Latin letters, so the second decides where
    // the undo key is.
    const Case cases[] = {
        {"gr", "52", "29"}, {"ru,us", "52", "29"}, {"ru,de", "29", "52"}, {"us dvorak", "61", "28"}};
    for (const auto& [layout, undo, redo] : cases) {
        run(std::string("setxkbmap ") + layout);
        TextCtrl& box = make("", 0);
        box.WriteText("dog");
        settle();
        const auto press = [&](const std::string& key, const char* shown) {
            run("xdotool keydown ctrl key " + key + " keyup ctrl");
            EXPECT_TRUE(waitUntil([&] { return box.GetValue() == shown; })) << layout;
        };
        press(undo, "");
        press(redo, "dog");
        // Place 52 must not undo where Z is elsewhere. In "ru,de" it is redo, with nothing left to
        // do; in "us dvorak" it is neither of the two.
        if (std::string(undo) != "52") run("xdotool keydown ctrl key 52 keyup ctrl");
        settle();
        EXPECT_EQ(box.GetValue(), "dog") << layout;
        box.Destroy();
    }
    // The layout belongs to the whole display and would stay for later tests.
    run("setxkbmap us");
}

TEST_F(TextControl, EscapeGivesUpALetterThatIsBeingComposedAndClosesNoDialog) {
    int escapes = 0;  // that a dialog would hear
    m_panel->Bind(wxEVT_CHAR_HOOK, [&](wxKeyEvent& event) {
        // Lets the key go on to the box after it is counted.
        event.Skip();
        escapes += event.GetKeyCode() == WXK_ESCAPE;
    });
    for (const long style : {0L, long(wxTE_MULTILINE)}) {
        escapes = 0;
        TextCtrl& box = make("", style);
        // This starts GTK's entry of a character by its code. The first Escape must end only that,
        // so the A after it is plain text.
        simulator().Char('U', wxMOD_CONTROL | wxMOD_SHIFT);  // and the letter's number would follow
        simulator().Char(WXK_ESCAPE);
        simulator().Char('A');
        EXPECT_TRUE(waitUntil([&] { return box.GetValue() == "a"; }));
        EXPECT_EQ(escapes, 0);
        // Nothing is being composed now, so the parent must hear this one.
        simulator().Char(WXK_ESCAPE);
        EXPECT_TRUE(waitUntil([&] { return escapes > 0; }));
        box.Destroy();
    }
}

TEST_F(TextControl, AClickPlacesTheCaret) {
    TextCtrl& box = make("0123456789", wxBORDER_NONE);
    // The width of five characters leads to position 5, give or take one for the margin.
    box.sendClick(box.GetTextExtent("01234").x, 10);
    EXPECT_NEAR(box.GetInsertionPoint(), 5, 1);
    // Right of all the text, so the caret goes to its end.
    box.sendClick(190, 10);
    EXPECT_EQ(box.GetInsertionPoint(), 10);
}

TEST_F(TextControl, UnderlinesWhatIsThereAndWhatIsTyped) {
    for (const long style : {0L, long(wxTE_MULTILINE)}) {
        TextCtrl& box = make("    ", style);
        box.SetInsertionPointEnd();  // nothing is selected
        const auto underline = [&](bool on) {
            box.setCharFormatAll(wxTextAttr(*wxRED, *wxWHITE, wxFontInfo(10).Underlined(on)));
        };
        // Blanks show nothing but their line.
        const auto lineLength = [&] {
            const wxImage shown = look(*m_panel);
            int most = 0;
            for (int y = 0; y < 30; ++y) {
                int ink = 0;
                // White has as much red as green and is not counted. The row with the most red
                // pixels is taken as the line.
                for (int x = 0; x < 200; ++x) ink += shown.GetRed(x, y) > shown.GetGreen(x, y) + 50;
                most = std::max(most, ink);
            }
            return most;
        };
        underline(true);
        EXPECT_TRUE(waitUntil([&] { return lineLength() > 8; }));
        const int first = lineLength();
        box.AppendText("        ");
        // 4 blanks become 12, so the line should be three times as long. More than twice shows
        // that the added ones are underlined too.
        EXPECT_TRUE(waitUntil([&] { return lineLength() > 2 * first; }));
        underline(false);
        EXPECT_TRUE(waitUntil([&] { return lineLength() < 4; }));  // the caret may be red
        box.Destroy();
    }
}

TEST_F(TextControl, GrowsWithItsLinesWhenAskedTo) {
    int height = 0;
    m_panel->Bind(EVT_TEXT_RESIZE, [&](TextResizeEvent& event) { height = event.newHeight; });
    TextCtrl& box = make("", wxTE_MULTILINE | TextCtrl::TE_REQUEST_RESIZE);
    box.SetValue("a\nb\nc\nd");
    EXPECT_TRUE(waitUntil([&] { return height > 0; }));
    // Four lines, with half a line to spare for margins.
    EXPECT_NEAR(height, 4 * box.GetCharHeight(), box.GetCharHeight() / 2);
}

}  // namespace
