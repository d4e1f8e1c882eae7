/*
 * Runs the text commands of the main window on a small book and reads the outcome from the
 * document, from the drawn text or from the enabled state of commands. The main fixture puts a
 * text on page 1 and a photo with a caption on page 2, and selects the text for the commands to
 * act on. Where a command opens a dialog, the test first hands ModalDialogs the answer, since the
 * command doesn't return before the dialog is closed. The second fixture follows one question
 * through several projects and settings.
 */
#include "app/controller/testwindow.h"
#include "app/dialogs/controls.h"
#include "app/dialogs/text/fontdialog.h"
#include "app/dialogs/text/pagenumberingdialog.h"
#include "app/dialogs/text/texteditdialog.h"
#include "app/layout/canvaspanel.h"
#include "app/layout/canvaspopupmenu.h"
#include "app/widgets/commandid.h"
#include "engine/commands/edits.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/objects/textink.h"
#include "engine/settings/appsettings.h"
#include "engine/text/textstyleid.h"
#include "support/modaldialogs.h"

#include <wx/cmdproc.h>

using namespace Ov;
using namespace Ov::CommandId;

namespace {

class TextMenu : public WindowTest {
protected:
    void SetUp() override {
        open(2);
        // Added straight to the page, not by a command, so the tests begin with nothing to undo.
        windowDocument()->getPage(1).addObject(makeText("Hello", {10, 10, 100, 20}));
        OvPicture photo = makePhoto("beach", {10, 50, 90, 60});
        photo.setText("Sea");
        windowDocument()->getPage(2).addObject(photo);
        spread().selectIndex(1, 0);
    }
    EditedSpread& spread() const { return m_frame->getCanvasPanel()->getSpread(); }
    static OvPageObject& text() { return *windowDocument()->getPage(1).getObject(0); }
    // Puts all that the commands may change into one line for comparing: text, style, alignment
    // and the photo's caption. A custom style is told by its size, another by its ID, so "Hello 33
    // 2 [Sea]" is a text of its own size 33, centred (2), beside the caption "Sea".
    static std::string state() {
        const TextStyleBase& style = text().getTextStyle();
        const wxString name =
            style.isCustom() ? wxString::Format("%g", style.getStyle().size) : style.getStyle().styleID;
        return wxString::Format("%s %s %d [%s]", text().getText(), name, int(text().getTextAlignment()),
                                windowDocument()->getPage(2).getObject(0)->getText())
            .utf8_string();
    }
};

TEST_F(TextMenu, EachCommandIsOneStepOfUndo) {
    const auto confirm = [](ModalDialogs& dialogs) { dialogs.answer(wxID_OK); };
    // Gives back a function that runs later, so field and value are captured by copy. The colons
    // before press reach the function for dialogs; the fixture's own press, for the keyboard,
    // would hide it.
    const auto fillIn = [](int field, const char* value) {
        return [=](ModalDialogs& dialogs) {
            dialogs.use([=](wxDialog& dialog) {
                type(dialog, field, value);
                ::press(dialog, wxID_OK);
            });
        };
    };
    // The order matters: each step starts from what the one before left, which is why "33" and
    // later "Bye" stay in the following lines. Steps without a third entry open no dialog.
    const struct {
        int command;
        const char* after;
        std::function<void(ModalDialogs&)> expect = [](ModalDialogs&) {};
    } steps[] = {
        {paragraphStyle, "Hello para 0 [Sea]"},
        {captionStyle, "Hello caption 0 [Sea]"},
        {coverStyle, "Hello spine 0 [Sea]"},
        {headingStyle, "Hello title 0 [Sea]"},
        {customStyle, "Hello 33 0 [Sea]", fillIn(FontDialog::sizeFieldId, "33")},
        {alignTextRight, "Hello 33 1 [Sea]"},
        {alignTextCentre, "Hello 33 2 [Sea]"},
        {alignTextLeft, "Hello 33 0 [Sea]"},
        {editText, "Bye 33 0 [Sea]", fillIn(TextEditDialog::textBoxId, "Bye")},
        {setCaptionsToFileNames, "Bye 33 0 [beach]", confirm},
        {clearAllCaptions, "Bye 33 0 []", confirm},
    };
    for (const auto& step : steps) {
        const std::string before = state();
        ModalDialogs dialogs;
        step.expect(dialogs);
        choose(*m_frame, step.command);
        EXPECT_EQ(state(), step.after);
        // One undo has to bring back the whole state. A command that made two steps would stop
        // halfway here. The redo then restores the result for the next step.
        windowDocument()->getCommandProcessor().Undo();
        EXPECT_EQ(state(), before);
        windowDocument()->getCommandProcessor().Redo();
        EXPECT_EQ(state(), step.after);
    }
}

// On a cover in their own colour they couldn't be read.
TEST_F(TextMenu, WordsGetTheColourThatIsPickedForThemAndKeepItAfterSaving) {
    constexpr OvColour black(0, 0, 0);
    m_frame->goToPage(0);
    windowDocument()->coverColour = black;
    changePages(spread(), [](EditedSpread& edited) { edited.getPage(0).addObject(makeText("Our summer")); });
    // Asks for the colour in which the last object of the cover is drawn, not for the one stored
    // in its style. The text was added last, so this finds it in the saved book as well.
    const auto findInk = [](const OvDoc& book) {
        const OvPage& cover = book.getPage(0);
        return getDrawnText(*cover.getObject(cover.getObjectCount() - 1)).style.colour;
    };
    const OvColour shown = findInk(*windowDocument());
    EXPECT_NE(shown, black);
    spread().selectIndex(0, windowDocument()->getPage(0).getObjectCount() - 1);
    // First only the size is typed, and the colour that was found for the black cover stays. Then
    // black is picked, and it is used although the cover is black too.
    for (const bool picks : {false, true}) {
        ModalDialogs dialogs;
        dialogs.use([=](wxDialog& dialog) {
            type(dialog, FontDialog::sizeFieldId, "33");
            if (picks) pickColour(dialog, FontDialog::colourId, *wxBLACK);
            ::press(dialog, wxID_OK);
        });
        choose(*m_frame, customStyle);
        EXPECT_EQ(findInk(*windowDocument()), picks ? black : shown);
    }
    const wxString path = wxGetHomeDir() + "/picked.qbk";
    ASSERT_TRUE(windowDocument()->saveCopy(path));
    const auto opened = makeBook(0);
    ASSERT_TRUE(opened->load(path));
    // If the file didn't keep that the colour was picked, the text would again be drawn in one
    // that differs from the cover.
    EXPECT_EQ(findInk(*opened), black);
}

TEST_F(TextMenu, SeveralTextsGetTheFontOfTheFirstWithTheColourPickedForIt) {
    constexpr OvColour white(255, 255, 255);
    OvPage& page = windowDocument()->getPage(1);
    page.addObject(makeText("World", {10, 60, 100, 20}));
    // The first round picks white while the second text isn't selected, so that one must not be
    // white yet. The second round selects it too and only confirms the dialog: it takes over the
    // white of the first. Thus the comparison is expected to be false, then true.
    for (const bool picks : {true, false}) {
        ModalDialogs dialogs;
        dialogs.use([=](wxDialog& dialog) {
            if (picks) pickColour(dialog, FontDialog::colourId, *wxWHITE);
            ::press(dialog, wxID_OK);
        });
        choose(*m_frame, customStyle);
        EXPECT_EQ(getDrawnText(*page.getObject(1)).style.colour == white, !picks);
        spread().selectIndex(1, 1);
    }
    EXPECT_EQ(getDrawnText(*page.getObject(0)).style.colour, white);
}

TEST_F(TextMenu, WhateverIsTypedIsShownSavedAndOpenedAgain) {
    wxString typed;
    // Repeats a piece until 100000 is reached. It holds what might be taken for markup, an entity
    // or a format, letters written from right to left and characters that need more than 16 bits.
    // The x keeps the text from ending in a line break.
    while (typed.length() < 100000)
        typed += L"<b> &amp; %s \U0001F600 \u05E9\u05DC\u05D5\u05DD \U0010FFF0\nx";
    ModalDialogs dialogs;
    dialogs.use([&](wxDialog& dialog) {
        type(dialog, TextEditDialog::textBoxId, typed);
        ::press(dialog, wxID_OK);
    });
    choose(*m_frame, editText);
    // Such a text must be drawn without failing, before it is saved.
    EXPECT_TRUE(repaint(*m_frame->getCanvasPanel()));

    const wxString path = wxGetHomeDir() + "/typed.qbk";
    const auto book = DocType::Photobook().createDocument();
    book->getPage(1).addObject(text());
    ASSERT_TRUE(book->saveCopy(path));
    const auto opened = makeBook(0);
    ASSERT_TRUE(opened->load(path));
    // Not EXPECT_EQ, which would print both long texts on failure.
    EXPECT_TRUE(opened->getPage(1).getObject(0)->getText() == typed);
}

TEST_F(TextMenu, TheContextMenuTicksWhatTheTextHas) {
    text().setTextStyle(std::make_shared<TextStyleId>("caption"));
    text().setTextAlignment(TextAlignment::right);
    // The menu is never popped up, as that would wait for a user. Updating it against the frame is
    // enough to set its ticks.
    CanvasPopupMenu menu({.count = 1, .hasText = true});
    menu.UpdateUI(m_frame);  // as when it opens
    for (const int ticked : {captionStyle, alignTextRight}) EXPECT_TRUE(menu.IsChecked(ticked)) << ticked;
    for (const int other : {headingStyle, alignTextLeft}) EXPECT_FALSE(menu.IsChecked(other)) << other;
}

TEST_F(TextMenu, LocksDisableWhatTheyForbid) {
    windowDocument()->lockAddTextToPage = true;
    for (const int command : {paragraphTextTool, setStyles, headingStyle})
        EXPECT_FALSE(isEnabled(*m_frame, command)) << command;
    // Aligning adds no text, so the project's lock leaves it enabled. The font lock of the text
    // itself is what disables it.
    EXPECT_TRUE(isEnabled(*m_frame, alignTextRight));
    text().lockFont = true;
    EXPECT_FALSE(isEnabled(*m_frame, alignTextRight));
}

TEST_F(TextMenu, AddTextWaitsForAClickOnThePageHoweverOftenItIsChosen) {
    // A second choice must not switch the tool off again, as a toggle would.
    for (int i = 0; i < 2; ++i) {
        choose(*m_frame, paragraphTextTool);
        EXPECT_TRUE(m_frame->getCanvasPanel()->isTextToolArmed());
    }
}

TEST_F(TextMenu, ALockedSpineOpensNoEditor) {
    const int index = windowDocument()->getPage(0).addObject(PageObjects::SpineText({-8, 0, 8, 190}));
    m_frame->goToPage(0);
    ModalDialogs dialogs;
    windowDocument()->lockSpineText = true;
    // No answer is prepared at this point, so an editor that opened in spite of the lock would
    // find none. Once unlocked, each of the two ways to the editor gets its own.
    m_frame->getCanvasPanel()->editText(0, index);
    windowDocument()->lockSpineText = false;
    dialogs.answer(wxID_CANCEL);
    m_frame->getCanvasPanel()->editText(0, index);
    dialogs.answer(wxID_CANCEL);
    m_frame->getCanvasPanel()->editContextText();  // the keyboard's way to it
}

TEST_F(TextMenu, PageNumbersChangeTheProjectButAreNoStepOfUndo) {
    ModalDialogs dialogs;
    dialogs.use([](wxDialog& dialog) {
        tick(dialog, PageNumberingDialog::showId);
        ::press(dialog, wxID_OK);
    });
    choose(*m_frame, pageNumbering);
    // The numbering is stored with the document type and not on a page. It marks the project as
    // modified without passing through the command processor.
    EXPECT_TRUE(windowDocument()->getDocType().getPageNumbering().enabled);
    EXPECT_TRUE(windowDocument()->isModified());
    EXPECT_FALSE(windowDocument()->getCommandProcessor().CanUndo());
    m_frame->setActiveTab(MainTab::start);
    EXPECT_FALSE(isEnabled(*m_frame, pageNumbering));
}

TEST_F(TextMenu, KeysThatMenusCannotHearDoNotGoByAnOldState) {
    // Nothing is selected on this page yet, so the update below leaves the menu item disabled.
    m_frame->goToPage(2);
    wxMenuItem* const item = m_frame->GetMenuBar()->FindItem(rotateRightFinely);
    item->GetMenu()->UpdateUI(m_frame);  // as when the menu opens
    ASSERT_FALSE(item->IsEnabled());
    spread().selectIndex(2, 0);
    // The photo has been selected since the menu was updated. The key has to go by the present
    // selection and turn the photo by one fine step, whatever the item last showed.
    press(']', wxMOD_CONTROL | wxMOD_SHIFT);
    EXPECT_TRUE(waitUntil([] { return windowDocument()->getPage(2).getObject(0)->getFineRotation() == 1; }));
}

class EnhanceQuestion : public WindowTest {};

TEST_F(EnhanceQuestion, ComesOnceForEachProjectOnItsPagesUntilItIsSilenced) {
    const auto showPages = [&] {
        m_frame->goToPage(1);
        repaint(*m_frame);
        settle();
    };
    const auto answer = [](int button, bool always) {
        return [=](wxDialog& dialog) {
            // The box is found by its type among the direct children, and is set before the button
            // closes the dialog.
            for (wxWindow* child : dialog.GetChildren()) {
                if (auto* box = dynamic_cast<wxCheckBox*>(child)) box->SetValue(always);
            }
            ::press(dialog, button);
        };
    };
    AppSettings& settings = AppSettings::getInstance();
    // The setting outlasts a window, so a question silenced earlier would never come here.
    settings.setBool("/DontRemindOfAutoEnhanceIsOn", false);
    ModalDialogs dialogs;
    // Starts on the cover. The question is allowed and the window painted there, but no answer is
    // prepared yet: it must wait for the pages.
    open(2).goToPage(0);
    m_frame->allowEnhanceQuestion();
    repaint(*m_frame);
    settle();

    dialogs.use(answer(wxID_YES, false));
    showPages();
    EXPECT_TRUE(waitUntil([&] { return settings.getACCApplyToNewPhotos(); }));
    // Shown again without an answer prepared, as the same project must not ask twice.
    showPages();

    // For the next project the box is ticked as well. No turns the setting off and is followed by
    // a message, which needs the second answer.
    dialogs.use(answer(wxID_NO, true));
    dialogs.answer(wxID_OK);  // where to change it
    m_frame->onProjectReplaced();
    showPages();
    EXPECT_TRUE(waitUntil([&] { return !settings.getACCApplyToNewPhotos(); }));

    // Yet another project, but again no answer is prepared: the ticked box has silenced the
    // question.
    m_frame->onProjectReplaced();
    showPages();
}

}  // namespace
