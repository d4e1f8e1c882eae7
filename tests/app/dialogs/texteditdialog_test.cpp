/*
 * Tests the editor for texts on a page, which writes each change into the edited object, and into
 * its partner if there is one, while the user types. Cancel must then bring back the text, style,
 * alignment and height from before. The fixture puts a two-page book behind the window, adds
 * placeholder texts to it and opens one editor at a time. Several tests also limit a text to a
 * room, where letters shrink to fit, and check how that works together with new book styles, which
 * stay even after Cancel.
 */
#include "app/dialogs/text/texteditdialog.h"

#include "app/dialogs/controls.h"
#include "app/dialogs/text/fontdialog.h"
#include "app/dialogs/text/textstyleselector.h"
#include "engine/editing/texts.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/objects/textroom.h"
#include "engine/model/testbook.h"
#include "engine/text/textstylecustom.h"
#include "engine/text/textstyleid.h"
#include "support/modaldialogs.h"

using namespace Ov;

namespace {

using Editor = TextEditDialog;

class TextEditing : public testing::Test {
protected:
    void SetUp() override { setWindowDocument(makeBook(2)); }
    // The editor goes first because it refers to the canvas and to objects of the document.
    // Destroy() may delete the frame later, so settle() lets that happen before the document is
    // taken away.
    void TearDown() override {
        m_editor.reset();
        m_frame->Destroy();
        settle();
        setWindowDocument(nullptr);
    }

    /// As a template brings it: higher than its lines.
    static OvPageObject& addTemplateText(int page) {
        OvText text = makeText("Type text here", {10, 10, 100, 50});
        text.setTextStyle(std::make_shared<TextStyleId>("para"));
        text.setPlaceholder(true);
        OvPage& onPage = windowDocument()->getPage(page);
        // The object is fetched again by the index that addObject() returns, so callers get the
        // one in the page and not the local text, which ends here.
        return *onPage.getObject(onPage.addObject(text));
    }
    Editor& edit(OvPageObject& object, OvPageObject* partner = nullptr) {
        // The old editor has to be gone before the new one is built; assigning alone would
        // construct the new one while the old one is still open.
        m_editor.reset();
        m_editor = std::make_unique<Editor>(*windowDocument(), m_canvas, object, partner);
        m_editor->Show();
        settle();
        return *m_editor;
    }
    static void chooseSize(wxDialog& fonts, const char* size) {
        type(fonts, FontDialog::sizeFieldId, size);
        press(fonts, wxID_OK);
    }
    /// "Set Styles...": gives the book's paragraphs letters of this size.
    static void setParagraphs(Editor& editor, const char* size) {
        ModalDialogs dialogs;
        // Two dialogs are nested here: the press on the font button opens the second while the
        // first handler is still running. Both answers therefore have to be queued before the
        // styles button is pressed.
        dialogs.use([](wxDialog& styles) {
            press(styles, TextStyleSelector::setFontId + 1);
            press(styles, wxID_OK);
        });
        dialogs.use([size](wxDialog& fonts) { chooseSize(fonts, size); });
        press(editor, Editor::stylesButtonId);
    }

    wxFrame* m_frame = new wxFrame(nullptr, wxID_ANY, "");
    wxWindow* m_canvas = new wxWindow(m_frame, wxID_ANY);
    std::unique_ptr<Editor> m_editor;
};

TEST(CleanText, StoresPlainSignsAndNoBlanksAtTheEndsOfLines) {
    // Tabs become four blanks and typographic quotes, dashes and dots become plain signs, while
    // emoji and Hebrew stay. Blanks before a line break are removed, but those after the last "b"
    // remain. One break at the very end is dropped, so "a\n\n" is stored as "a\n".
    const std::pair<const wchar_t*, const wchar_t*> cases[] = {
        {L"", L""},
        {L"a\tb\u00A0c", L"a    b c"},
        {L"\u201Cit\u2019s\u201D \u2018x\u2026 \u2013", L"\"it's\" 'x... -"},
        {L"\u201EHochzeit\u201C \u201Aja\u2018", L"\"Hochzeit\" 'ja'"},
        {L"a\u2028b", L"a\rb"},
        {L"a\n\n", L"a\n"},
        {L"  \na \t\nb  ", L"\na\nb  "},
        {L"a\x01\x0B\x1F"
         "b",
         L"ab"},
        {L"<&> %s \U0001F600 \u05E9\u05DC\u05D5\u05DD", L"<&> %s \U0001F600 \u05E9\u05DC\u05D5\u05DD"},
    };
    for (const auto& [typed, stored] : cases) EXPECT_EQ(Editor::cleanText(typed, false), wxString(stored));
    // With true the text becomes a single line: the breaks go and nothing is put in their place.
    // The blank before the first break is kept, which gives "a bc".
    EXPECT_EQ(Editor::cleanText("a \nb\nc\n", true), "a bc");
}

TEST_F(TextEditing, ChangesShowAtOnceAndCancelLeavesBothHalvesAsTheyWere) {
    OvPageObject &text = addTemplateText(1), &partner = addTemplateText(2);
    Editor& editor = edit(text, &partner);
    EXPECT_TRUE(text.isPlaceholder());
    // Opening the editor alone must not fit the height to the text; the template's 50 stays until
    // something is changed.
    EXPECT_EQ(text.getRect().h, 50);

    type(editor, Editor::textBoxId, "one\ntwo");
    pick(editor, Editor::alignmentChoiceId, "Right");
    for (const OvPageObject* half : {&text, &partner}) {
        EXPECT_EQ(half->getText(), "one\ntwo");
        EXPECT_EQ(half->getTextAlignment(), TextAlignment::right);
        // From the first change on, the height follows the lines, in the partner as well.
        EXPECT_EQ(half->getRect().h, textHeight(*half));
    }
    auto& box = control<wxTextCtrl>(editor, Editor::textBoxId);
    EXPECT_TRUE(box.HasFlag(wxTE_RIGHT));
    // The cursor is put inside "one" to see that restyling the box leaves it where it was.
    box.SetInsertionPoint(2);
    const double asParagraph = text.getRect().h;
    pick(editor, Editor::styleChoiceId, "Heading");
    EXPECT_EQ(box.GetInsertionPoint(), 2);
    EXPECT_GT(partner.getRect().h, asParagraph);
    // Picking a style also replaces the alignment chosen earlier, here "Right", by the default of
    // the new style.
    EXPECT_EQ(text.getTextAlignment(), text.getTextStyle().getStyle().defaultAlign);

    press(editor, wxID_CANCEL);
    for (const OvPageObject* half : {&text, &partner}) {
        // Everything that was touched comes back, including the height of 50, which does not
        // follow from the text and so has to be remembered.
        EXPECT_EQ(half->getText(), "Type text here");
        EXPECT_EQ(half->getTextStyle().getStyle().styleID, "para");
        EXPECT_EQ(half->getTextAlignment(), TextAlignment::left);
        EXPECT_EQ(half->getRect().h, 50);
        EXPECT_TRUE(half->isPlaceholder());
    }
}

TEST_F(TextEditing, ATextKeepsToItsRoomAlsoAfterCancel) {
    OvPageObject& title = addTemplateText(1);
    keepInRoom(title, {15, false});
    const auto size = [&] { return title.getTextStyle().getStyle().size; };
    const double own = size();
    // The second round starts from what Cancel left behind. If Cancel had restored the size but
    // lost the room, the five lines would no longer shrink.
    for (int time = 0; time < 2; ++time) {
        Editor& editor = edit(title);
        type(editor, Editor::textBoxId, "one\ntwo\nthree\nfour\nfive");
        EXPECT_LT(size(), own);
        EXPECT_LE(title.getRect().h, 15);
        press(editor, wxID_CANCEL);
        EXPECT_EQ(size(), own);
    }
}

TEST_F(TextEditing, WhatIsTypedIsSavedAutomaticallyUnlessItIsGivenUp) {
    OvDoc& book = *windowDocument();
    for (const bool isCopiedMeanwhile : {false, true}) {
        book.setModified(false);
        Editor& editor = edit(addTemplateText(1));
        EXPECT_FALSE(book.getAutoSaveFlag());
        type(editor, Editor::textBoxId, "one");
        EXPECT_TRUE(book.getAutoSaveFlag());
        // Acts as an automatic save that happens while the editor is open and takes the typed
        // "one" with it.
        if (isCopiedMeanwhile) book.setAutoSaveFlag(false);
        press(editor, wxID_CANCEL);
        EXPECT_FALSE(book.isModified());
        // Giving up the text leaves the book unmodified, yet the flag must be set again in both
        // rounds: a copy saved in between would still hold the text that was given up.
        EXPECT_TRUE(book.getAutoSaveFlag()) << "the copy has to go";
    }
}

TEST_F(TextEditing, AnEmptiedBoxKeepsTheHeightOfItsDefaultText) {
    OvPageObject& text = addTemplateText(1);
    // The default text has three lines and the typed text is the same, so threeLines is the height
    // that the emptied box must keep, even though getText() is then empty.
    text.setDefaultText("a\nb\nc");
    type(edit(text), Editor::textBoxId, "a\nb\nc");
    const double threeLines = text.getRect().h;
    type(*m_editor, Editor::textBoxId, "");
    press(*m_editor, wxID_OK);
    EXPECT_EQ(text.getText(), "");
    EXPECT_EQ(text.getRect().h, threeLines);
    EXPECT_FALSE(text.isPlaceholder());
}

TEST_F(TextEditing, AMissingFaceAndAHugeTextAreKept) {
    OvPageObject& text = addTemplateText(1);
    TextStyleDef style = text.getTextStyle().getStyle();
    style.face = "No Such Face";
    text.setTextStyle(std::make_shared<TextStyleCustom>(style));
    Editor& editor = edit(text);
    // A style outside the book is listed as "Custom...", and the button for the book's styles is
    // disabled with it.
    EXPECT_EQ(picked(editor, Editor::styleChoiceId), "Custom...");
    EXPECT_FALSE(editor.FindWindow(Editor::stylesButtonId)->IsEnabled());
    wxString huge;
    while (huge.length() < 100000) huge += L"<b> & %s \U0001F600 \u05E9\u05DC\u05D5\u05DD \U0010FFF0\nx";
    type(editor, Editor::textBoxId, huge);
    press(editor, wxID_OK);
    // Compared inside EXPECT_TRUE so that a failure does not print two texts of more than 100000
    // characters.
    EXPECT_TRUE(text.getText() == huge);
    EXPECT_EQ(text.getTextStyle().getStyle().face, "No Such Face");
}

TEST_F(TextEditing, CustomAsksForTheFontAndGoesBackWhenThatIsCancelled) {
    OvPageObject& text = addTemplateText(1);
    Editor& editor = edit(text);
    const wxString named = picked(editor, Editor::styleChoiceId);
    ModalDialogs dialogs;
    // This first answer cancels the font dialog that "Custom..." opens. The choice must return to
    // the named style, and the text must still count as an untouched placeholder.
    dialogs.answer(wxID_CANCEL);
    pick(editor, Editor::styleChoiceId, "Custom...");
    EXPECT_EQ(picked(editor, Editor::styleChoiceId), named);
    EXPECT_TRUE(editor.FindWindow(Editor::stylesButtonId)->IsEnabled());
    EXPECT_TRUE(text.isPlaceholder());

    dialogs.use([](wxDialog& fonts) { chooseSize(fonts, "40"); });
    pick(editor, Editor::styleChoiceId, "Custom...");
    pick(editor, Editor::alignmentChoiceId, "Centre");
    EXPECT_TRUE(text.getTextStyle().isCustom());
    EXPECT_EQ(text.getTextStyle().getStyle().size, 40);
    // In a custom style the picked alignment becomes part of the style itself, not just of the
    // object.
    EXPECT_EQ(text.getTextStyle().getStyle().defaultAlign, TextAlignment::centre);
    EXPECT_EQ(editor.FindWindow(Editor::textBoxId)->GetFont().GetPointSize(), 40);
}

TEST_F(TextEditing, NewStylesStayAfterCancelAndEveryTextFollowsThem) {
    OvPageObject &text = addTemplateText(1), &onCover = addTemplateText(0), &small = addTemplateText(2);
    // A room of height 3 is too low for the template text, so fitting gives it smaller letters and
    // thereby a custom style. It still has to follow its named style later.
    keepInRoom(small, {3, false});
    fitToShownText(small);
    ASSERT_TRUE(small.getTextStyle().isCustom());
    Editor& editor = edit(text);
    setParagraphs(editor, "20");
    // Cancel gives up the changes to this text but not the book's styles, so the document stays
    // modified.
    press(editor, wxID_CANCEL);

    EXPECT_TRUE(windowDocument()->isModified());
    EXPECT_LE(small.getRect().h, 3);
    // Within the room the letters are limited to a height of 3. Only when the limit is lifted does
    // the size of 20 show, which proves that the small text was still tied to the paragraph style.
    leaveRoom(small);
    fitToShownText(small);
    for (const OvPageObject* object : {&text, &onCover, &small}) {
        EXPECT_EQ(object->getTextStyle().getStyle().size, 20);
        EXPECT_EQ(object->getRect().h, textHeight(*object));
        EXPECT_TRUE(object->isPlaceholder());
    }
}

TEST_F(TextEditing, ATextKeepsToItsRoomAlsoInStylesThatAreSetMeanwhile) {
    // One size makes the letters larger and one makes them smaller; the room has to hold for both,
    // while typing and after Cancel.
    for (const char* size : {"30", "8"}) {
        OvPageObject& text = addTemplateText(1);
        text.setText("one\ntwo\nthree\nfour\nfive\nsix\nseven");
        keepInRoom(text, {15, false, true});
        fitLettersToRoom(text);
        EXPECT_TRUE(text.getTextStyle().isCustom());
        Editor& editor = edit(text);
        // The fitted style is custom inside, but the user did not choose it, so the editor shows
        // the named style and leaves the book's styles within reach.
        EXPECT_NE(picked(editor, Editor::styleChoiceId), "Custom...");
        EXPECT_TRUE(editor.FindWindow(Editor::stylesButtonId)->IsEnabled());
        setParagraphs(editor, size);
        type(editor, Editor::textBoxId, "one\ntwo\nthree\nfour\nfive\nsix");
        EXPECT_LE(text.getRect().h, 15) << size;
        press(editor, wxID_CANCEL);
        EXPECT_LE(text.getRect().h, 15) << size;
        EXPECT_TRUE(isKeptInRoom(text)) << size;
    }
}

TEST_F(TextEditing, WordsWithSmallerLettersFollowNewStylesAlsoWhenTheirChangeIsGivenUp) {
    OvPageObject &recipe = addTemplateText(1), &partner = addTemplateText(2);
    for (OvPageObject* half : {&recipe, &partner}) {
        half->setText("one\ntwo\nthree\nfour\nfive\nsix\nseven");
        keepInRoom(*half, {15, false});
        fitToShownText(*half);
        ASSERT_TRUE(half->getTextStyle().isCustom());
    }
    Editor& editor = edit(recipe, &partner);
    // The short text is typed before the styles change. Cancel must bring the seven lines back and
    // fit them anew with the new styles, not restore the old letters as they were.
    type(editor, Editor::textBoxId, "one");
    setParagraphs(editor, "20");
    press(editor, wxID_CANCEL);
    for (OvPageObject* half : {&recipe, &partner}) {
        EXPECT_LE(half->getRect().h, 15);
        leaveRoom(*half);
        // Out of the room both halves return to the named style at its new size of 20, so neither
        // the fitting nor Cancel has turned them into real custom texts.
        EXPECT_FALSE(half->getTextStyle().isCustom());
        EXPECT_EQ(half->getTextStyle().getStyle().size, 20);
    }
}

TEST_F(TextEditing, AChosenSizeStaysOneAfterNewStylesAndCancel) {
    OvPageObject& text = addTemplateText(1);
    keepInRoom(text, {15, false});
    TextStyleDef chosen = text.getTextStyle().getStyle();
    // Unlike letters shrunk by the room, a size three points larger is a choice of the user, which
    // hasChosenSize() tells apart.
    chosen.size += 3;
    text.setTextStyle(std::make_shared<TextStyleCustom>(chosen));
    ASSERT_TRUE(hasChosenSize(text));
    Editor& editor = edit(text);
    // The choice is given up for the paragraph style before that style changes. Cancel has to
    // bring back the chosen size and also the knowledge that it was chosen.
    pick(editor, Editor::styleChoiceId, "Paragraph");
    setParagraphs(editor, "20");
    press(editor, wxID_CANCEL);
    EXPECT_TRUE(hasChosenSize(text));
    EXPECT_EQ(text.getTextStyle().getStyle().size, chosen.size);
}

TEST_F(TextEditing, ALockedFontLeavesOnlyTheStylesOfTheBook) {
    OvPageObject& text = addTemplateText(1);
    text.lockFont = true;
    Editor& editor = edit(text);
    // These three would change the font or alignment of the object itself. The book's styles are
    // no part of the lock.
    for (const int id : {Editor::fontButtonId, Editor::styleChoiceId, Editor::alignmentChoiceId})
        EXPECT_FALSE(editor.FindWindow(id)->IsEnabled()) << id;
    EXPECT_TRUE(editor.FindWindow(Editor::stylesButtonId)->IsEnabled());
}

TEST_F(TextEditing, TheSpineHasOneShortLineAndASecondOneEndsIt) {
    PageObjects::SpineText spine({0, 0, 8, 190});
    Editor& editor = edit(spine);
    EXPECT_FALSE(editor.FindWindow(Editor::styleChoiceId));
    EXPECT_FALSE(editor.FindWindow(Editor::stylesButtonId));
    auto& box = control<wxTextCtrl>(editor, Editor::textBoxId);
    // Of the 70 letters only 60 are taken, in the box and on the spine alike.
    box.WriteText(wxString('x', 70));
    settle();
    EXPECT_EQ(box.GetValue().length(), 60u);
    EXPECT_EQ(spine.getText().length(), 60u);
    // A line break ends the editing like a confirmation: the window hides, and the parts are
    // joined without a blank, so "Our\nsummer" becomes "Oursummer".
    box.SetValue("Our\nsummer");
    EXPECT_FALSE(editor.IsShown());
    EXPECT_EQ(spine.getText(), "Oursummer");
}

}  // namespace
