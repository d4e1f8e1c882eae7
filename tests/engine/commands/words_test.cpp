// What is written on the pages has the room that its lines need, whatever a command has changed.
#include "engine/commands/directedit.h"
#include "engine/commands/edits.h"
#include "engine/commands/resizedoccmd.h"
#include "engine/commands/textediting.h"
#include "engine/editing/arranging.h"
#include "engine/editing/captionwarning.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/texts.h"
#include "engine/model/document/pagewords.h"
#include "engine/model/objects/textheight.h"
#include "engine/templates/followstyles.h"
#include "engine/text/textstylecustom.h"
#include "engine/text/textstyleid.h"

using namespace Ov;

namespace {

class Words : public testing::Test {
protected:
    OvPageObject& addCaptioned(const wxString& name, const OvRect& rect) {
        OvPageObject& photo = m_book.add(2, name, rect);
        photo.setText("All the cousins on their walk to the lighthouse");
        // The text is set here without a command, so the height of the caption has to be fitted by
        // hand.
        fitTextHeight(photo);
        return photo;
    }
    // Compares the height that the object has with the one that its lines need now. A box that has
    // kept the height of an earlier text, width or style fails, and the message gives both
    // heights.
    static testing::AssertionResult isMeasured(const OvPageObject& object) {
        const double height = object.getBoundingRect().h, lines = textHeight(object);
        if (std::abs(height - lines) < 0.01) return testing::AssertionSuccess();
        return testing::AssertionFailure() << height << " mm for lines of " << lines;
    }

    // Drags the object at index 0 of page 2 in one step. The result is that of finish, which the
    // tests read as whether the drag was accepted, so the object in question has to be the first
    // on its page.
    bool drag(double dx, double dy) {
        DirectEdit edit(m_book.spread);
        edit.startDrag({{Hit::Kind::body, 2, 0}, {}})->step({dx, dy});
        return edit.finish();
    }

    EditedBook m_book;
};

TEST_F(Words, ACaptionFollowsItsPhoto) {
    addCaptioned("a", {20, 20, 120, 60});
    const double oneLine = m_book.find(2, "a").getBoundingRect().h;
    // The edits build on each other: the photo is first narrowed from 120 to 30, so that the
    // caption wraps, and then gets four lines of its own at that width. The comma drops the result
    // of the setter and returns true, which reports a change.
    const SpreadEdit edits[] = {
        [](EditedSpread& spread) {
            return spread.getObject(2, 0)->setSize({0, 0, 30, 60}), true;
        },
        [](EditedSpread& spread) { return spread.getObject(2, 0)->setText("a\nb\nc\nd"), true; },
    };
    for (const SpreadEdit& edit : edits) {
        submitEdit(m_book.spread, EditReach::pages, edit);
        // More than one line, with room for rounding: two lines are about twice as high as one.
        EXPECT_GT(m_book.find(2, "a").getBoundingRect().h, 1.5 * oneLine);
        EXPECT_TRUE(isMeasured(m_book.find(2, "a")));
    }
    changeBook(m_book.spread, "", &OvDoc::resetCaptionsFromSource);
    EXPECT_NEAR(m_book.find(2, "a").getBoundingRect().h, oneLine, 0.01);
}

TEST_F(Words, StepsOfUndoTakeTheStylesThatWereSetSince) {
    OvText text = makeText("one\ntwo");
    text.setTextStyle(std::make_shared<TextStyleId>("para"));
    m_book.add(2, text);
    changePages(m_book.spread, [](EditedSpread& spread) { spread.getObject(2, 0)->moveHorizontally(5); });
    // Taken after the move, while the style still has its first size. With letters three times as
    // large, a height that was stored with the step and put back unmeasured would stay below twice
    // this value.
    const double before = m_book.spread.getObject(2, 0)->getRect().h;
    m_book.document.getStyleSheet().getStyle("para").size *= 3;
    measureWords(m_book.document);
    for (const auto step : {&wxCommandProcessor::Undo, &wxCommandProcessor::Redo}) {
        ASSERT_TRUE((m_book.history.*step)());
        EXPECT_GT(m_book.spread.getObject(2, 0)->getRect().h, 2 * before);
        EXPECT_TRUE(isMeasured(*m_book.spread.getObject(2, 0)));
    }
}

class WordsInAPlace : public Words {
protected:
    /// Between a photo above and one below it.
    WordsInAPlace() {
        // The place reaches from 80 to 92, the photos from 10 to 70 and from 100 to 160. So the
        // words may grow down to 100, which is the limit that the tests check with 0.01 to spare.
        // The order of adding matters: index 0 is the text and index 2 the photo below.
        OvText place = makeText("", {20, 80, 100, 12});
        place.setTextStyle(std::make_shared<TextStyleId>("title"));
        place.setDefaultText("Your title");
        m_book.add(2, place);
        m_book.add(2, "above", {20, 10, 100, 60});
        m_book.add(2, "below", {20, 100, 100, 60});
    }
    // Looked up on each call, so that no test holds on to an object across a command or a step of
    // undo.
    OvPageObject& text() { return *m_book.spread.getObject(2, 0); }
    double size() { return text().getTextStyle().getStyle().size; }
    double bottom() { return text().getRect().y + text().getRect().h; }
    // Without confirms, the object is left alone and false is returned, as when the user cancels.
    void write(const wxString& words, bool confirms = true) {
        editText(m_book.spread, 2, 0, [&](OvPageObject& object, OvPageObject*) {
            if (confirms) object.setText(words);
            return confirms;
        });
    }
    void narrow() {
        changePages(m_book.spread, [](EditedSpread& spread) {
            spread.getObject(2, 0)->setSize({0, 0, 40, 12});
        });
    }

    const wxString m_long = "Our long summer holidays in Italy with grandmother, and all that we saw there";
};

TEST_F(WordsInAPlace, KeepOffThePhotoBelowAndAreAsLargeAgainOnceTheyFit) {
    // A copy, as the page itself changes below. It serves twice: after the cancelled edit and once
    // all steps are undone.
    const OvPage empty = m_book.document.getPage(2);
    const double own = size();
    write(m_long, false);
    EXPECT_TRUE(m_book.document.getPage(2).hasSameContent(empty));
    EXPECT_EQ(m_book.countSteps(), 0);

    write(m_long);
    EXPECT_LT(size(), own);
    EXPECT_LE(bottom(), 100.01);
    write("Italy");
    // Short words go back to the named style itself. A custom style that happened to have the same
    // size would no longer follow changes of the style sheet.
    EXPECT_FALSE(text().getTextStyle().isCustom());
    narrow();
    write("Italy, and Rome");
    EXPECT_LE(bottom(), 100.01);
    while (m_book.history.Undo()) continue;
    EXPECT_TRUE(m_book.document.getPage(2).hasSameContent(empty));
}

TEST_F(WordsInAPlace, AreAsLargeAsTheirRoomAllowsHoweverLongTheyAre) {
    const double own = size();
    // Neither text has a space to break at. If each had to fit on a line as one word, the letters
    // would get smaller although there is height left for more lines.
    for (const wxString& words : {wxString("https://photos.example.org/our-summer/italy-and-rome"),
                                  wxString::FromUTF8("我们和奶奶在意大利度过的漫长暑假以及我们看到的一切")}) {
        write(words);
        EXPECT_EQ(size(), own) << words;
    }
}

TEST_F(WordsInAPlace, GrowWithTheNextEditOnceThereIsRoom) {
    const double own = size();
    write(m_long);
    ASSERT_LT(size(), own);
    // Moves the top of the photo below from 100 to 130, which leaves 50 instead of 20 for the
    // text. The full stop in the next edit makes the words differ from those already there.
    changePages(m_book.spread, [](EditedSpread& spread) { spread.getObject(2, 2)->moveVertically(30); });
    write(m_long + ".");
    EXPECT_EQ(size(), own);
}

TEST_F(WordsInAPlace, KeepTheirSizeInANarrowerBoxIfTheyHaveFit) {
    const double own = size();
    write("Italy with grandmother and her sisters");
    narrow();
    EXPECT_EQ(size(), own);
    // The narrower box needs more lines and now reaches over the photo. That is accepted here,
    // since the box was resized and nothing was written.
    EXPECT_GT(bottom(), 100);
}

// Writes the same long text in each case, though in the untouched place it would get smaller, and
// expects the size that was there before writing.
TEST_F(WordsInAPlace, AreLeftAloneWhereSomebodyWantsThemSo) {
    const struct {
        const char* what;
        std::function<void()> prepare;
    } cases[] = {
        {"a text of the user's own", [this] { text().setDefaultText({}); }},
        {"turned", [this] { text().setFineRotation(10); }},
        {"across the edge of a photo",
         [this] {
             // Reaches from 94 to 106 and so across the upper edge of the photo at 100 before
             // anything is written.
             text().setRect({20, 94, 100, 12});
         }},
        {"written there before",
         [this] {
             text().setText("Rome"), text().setRect({20, 91, 100, 12});
         }},
        {"in letters chosen for the empty place",
         [this] {
             // This case has to come last: the loop puts back the page but not the style sheet, so
             // the new size of the style would stay for a case after it.
             m_book.spread.clearSelection(), m_book.spread.selectIndex(2, 0);
             changePages(m_book.spread, applyTextStyle, std::make_shared<TextStyleId>("para"));
             m_book.document.getStyleSheet().getStyle("para").size = 30;
         }},
    };
    const OvPage before = m_book.document.getPage(2);
    for (const auto& each : cases) {
        m_book.document.getPage(2) = before;
        each.prepare();
        // Read after prepare, because a case may change the style and with it the size to be kept.
        const double own = size();
        write(m_long);
        EXPECT_EQ(size(), own) << each.what;
    }
}

TEST_F(WordsInAPlace, KeepTheSizeThatIsChosenWhileTheyAreWritten) {
    TextStyleDef style = text().getTextStyle().getStyle();
    style.size = 40;
    editText(m_book.spread, 2, 0, [&](OvPageObject& object, OvPageObject*) {
        object.setText("Italy");
        // A custom style is also what smaller letters get, so this one must not be taken for
        // theirs and brought back to the size of the title style when the next words are written.
        return object.setTextStyle(std::make_shared<TextStyleCustom>(style)), true;
    });
    write(m_long);
    EXPECT_EQ(size(), 40);
}

TEST_F(WordsInAPlace, TakeTheStylesThatAreSetAfterTheyGotSmallerAlsoInStepsOfUndo) {
    write(m_long);
    // Gives the history a step after the writing. Undoing it takes back the move alone, so the
    // long words are there in both states that the loop looks at.
    changePages(m_book.spread, [](EditedSpread& spread) { spread.getObject(2, 0)->moveHorizontally(5); });
    const StyleSheet before = m_book.document.getStyleSheet();
    TextStyleDef& title = m_book.document.getStyleSheet().getStyle("title");
    title.italic = !title.italic;
    followStyles(m_book.document, before);
    // Checks come before the step: the first round looks at the text right after followStyles, the
    // second at the text after Undo.
    for (const auto step : {&wxCommandProcessor::Undo, &wxCommandProcessor::Redo}) {
        EXPECT_EQ(text().getTextStyle().getStyle().italic, title.italic);
        EXPECT_LT(size(), title.size);
        EXPECT_LE(bottom(), 100.01);
        ASSERT_TRUE((m_book.history.*step)());
    }
}

TEST_F(WordsInAPlace, GetAsLargeAsFitsInLargerStylesAndHaveTheirOwnSizeAgainInTheFormerOnes) {
    write("Italy");
    const OvPage written = m_book.document.getPage(2);
    changePages(m_book.spread, [](EditedSpread& spread) { spread.getObject(2, 0)->moveHorizontally(5); });
    const StyleSheet usual = m_book.document.getStyleSheet();
    StyleSheet larger = usual;
    larger.getStyle("title").size *= 4;
    m_book.document.getStyleSheet() = larger;
    followStyles(m_book.document, usual);
    for (const auto step : {&wxCommandProcessor::Undo, &wxCommandProcessor::Redo}) {
        // Four times the usual size doesn't fit above the photo, so the letters end up between the
        // usual size and the new one.
        EXPECT_GT(size(), usual.find("title")->size);
        EXPECT_LE(bottom(), 100.01);
        ASSERT_TRUE((m_book.history.*step)());
    }
    m_book.document.getStyleSheet() = usual;
    followStyles(m_book.document, larger);
    // The loop ended with Redo, so the move is in place again and one more Undo is needed to get
    // to the page as it was written.
    ASSERT_TRUE(m_book.history.Undo());
    text().removeTag("Ink");  // smaller letters tell by it that their colour isn't the user's
    EXPECT_TRUE(m_book.document.getPage(2).hasSameContent(written));
}

TEST_F(WordsInAPlace, KeepTheirSizeWhereTheyJustFitWhenOtherStylesAreSet) {
    write("Italy");
    // Puts the photo 0.005 above the end of the text: if the text ended at 92, the photo would
    // begin at 91.995. So small an overlap still counts as fitting, and a change to a style that
    // the text doesn't use must not make its letters smaller.
    m_book.find(2, "below").setRect({20, bottom() - 0.005, 100, 60});
    const OvPage written = m_book.document.getPage(2);
    const StyleSheet before = m_book.document.getStyleSheet();
    m_book.document.getStyleSheet().getStyle("para").size *= 2;
    followStyles(m_book.document, before);
    EXPECT_TRUE(m_book.document.getPage(2).hasSameContent(written));
}

TEST_F(Words, FreeTextsAndThoseOfACoverAreAsLargeAsTheirStyle) {
    OvText text = makeText("one\ntwo\nthree", {20, 190, 100, 10});
    text.setTextStyle(std::make_shared<TextStyleId>("para"));
    m_book.add(2, text);
    // The text on page 2 has no default text, while the one on the cover has. Neither may get
    // smaller letters to fit: both take the 40 of the style, and their boxes follow.
    text.setDefaultText("Tell the story here");
    m_book.add(0, text);
    measureWords(m_book.document);
    const StyleSheet before = m_book.document.getStyleSheet();
    m_book.document.getStyleSheet().getStyle("para").size = 40;
    followStyles(m_book.document, before);
    for (const int page : {0, 2}) {
        const OvPageObject& followed = *m_book.document.getPage(page).getObject(0);
        EXPECT_EQ(followed.getTextStyle().getStyle().size, 40) << page;
        EXPECT_TRUE(isMeasured(followed)) << page;
    }
}

TEST_F(Words, CaptionsKeepTheirRoomInASmallerBook) {
    submit<ResizeDocCmd>(m_book.spread, ExportSize::a3);
    const double height = addCaptioned("a", {20, 20, 180, 100}).getBoundingRect().h;
    // The photo ends at 120 and its caption height below that, so half a millimetre is left
    // between the caption and this photo.
    m_book.add(2, "b", {20, 120 + height + 0.5, 180, 100});
    const auto isWarned = [&] {
        const OvPageObject& photo = m_book.find(2, "a");
        return photo.isCloseToPageEdge(m_book.document, m_book.document.getMarginOrigin(2), 2, 3);
    };
    // Without this, a warning after the resizing could have been there before it.
    ASSERT_FALSE(isWarned());
    submit<ResizeDocCmd>(m_book.spread, ExportSize::a4);
    EXPECT_FALSE(isWarned());
    EXPECT_TRUE(isMeasured(m_book.find(2, "a")));
}

TEST_F(Words, ATextThatWaitsForWordsKeepsTheRoomOfItsDesign) {
    OvText text = makeText("", {20, 100, 100, 60});
    text.setDefaultText("Tell the story here");
    m_book.add(2, text);
    m_book.add(2, "a", {20, 20, 60, 40});
    // The command changes the photo, not the text, yet the page of both is edited. A box fitted to
    // its words would shrink here, as there are none.
    changePages(m_book.spread, [](EditedSpread& spread) { spread.getObject(2, 1)->moveHorizontally(5); });
    EXPECT_EQ(m_book.spread.getObject(2, 0)->getRect().h, 60);
}

TEST_F(Words, AWarningTellsACaptionThatIsCutFromAPhoto) {
    const OvRect safe = m_book.document.getSafeRect(2);
    const auto isOnlyCaption = [&](double bottom) {
        // Lays the photo so that it ends at bottom, with the caption below it. Ending 1 inside the
        // safe area, the photo is fine and the caption reaches out; ending 4 outside, the photo
        // itself is too far down. The edge check has to report both.
        OvPageObject& photo = addCaptioned("a", {20, bottom - 60, 120, 60});
        EXPECT_TRUE(photo.isCloseToPageEdge(m_book.document, m_book.document.getMarginOrigin(2), 2, 3));
        return isOnlyCaptionClose(m_book.document, photo, 2);
    };
    EXPECT_TRUE(isOnlyCaption(safe.y + safe.h - 1));
    EXPECT_FALSE(isOnlyCaption(safe.y + safe.h + 4));
}

TEST_F(Words, TurnedOnesAreNotDraggedOffThePageEither) {
    // Their box is 200 mm wide, and most of it empty.
    const struct {
        // The word is at the left end of its box. Unturned it begins at 40, and -70 takes it to
        // -30, while the box still reaches to 170 on the page. Turned by 180 it lies near 240 at
        // the other end, so there it is a drag to the right that loses it.
        double turn, dx, dy;
    } cases[] = {{0, -70, 0}, {20, -85, 0}, {90, 0, -120}, {180, 160, 0}, {270, 0, 90}};
    for (const auto& [turn, dx, dy] : cases) {
        SCOPED_TRACE(turn);
        // The text has to be the first object on the page in each case, as drag takes the one at
        // index 0.
        m_book.document.getPage(2).flush();
        m_book.spread.setFacingView(false);
        m_book.spread.showPage(2, true);
        OvText text = makeText("Rome", {40, 90, 200, 10});
        text.setTextAlignment(TextAlignment::left);
        text.setFineRotation(turn);
        m_book.add(2, text);
        EXPECT_FALSE(drag(dx, dy));
        EXPECT_FALSE(changePages(m_book.spread, nudge, dx, dy));
        // A quarter of the way in the other direction, 17.5 to the right in the first case, keeps
        // the word on the page and must be accepted.
        EXPECT_TRUE(drag(-dx / 4, -dy / 4));
    }
}

TEST_F(Words, ThoseThatLieOffThePageOfAnOlderProjectLetTheOthersBeDragged) {
    m_book.add(2, "a", {100, 50, 60, 40});
    // The box reaches to 110, but its word begins at -90, off the page before anything is dragged.
    // That alone must not refuse a small drag.
    OvText text = makeText("Rome", {-90, 50, 200, 10});
    text.setTextAlignment(TextAlignment::left);
    m_book.add(2, text);
    m_book.spread.selectIndex(2, 0);
    EXPECT_TRUE(drag(5, 5));
    EXPECT_TRUE(isNear(m_book.find(2, "a").getRect(), {105, 55, 60, 40}));
    EXPECT_FALSE(drag(0, 300));
    EXPECT_TRUE(drag(90, 0)) << "and back onto it";
    EXPECT_FALSE(drag(-90, 0));
}

}  // namespace
