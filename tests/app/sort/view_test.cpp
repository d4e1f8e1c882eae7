/*
 * Checks the sort view through clicks, drags, keys, drops and menu commands, and reads the outcome
 * mainly from list(). In that string a capital is a photo used as background, and a star ends a
 * page that a step has marked. Rows count from 0 through the whole book and an empty page has its
 * own row, so in "a|_|b" the b is row 2. Handlers reached through send() are done when it returns,
 * while simulated keys and thumbnails need waitUntil().
 */
#include "app/layout/draggeditems.h"
#include "app/layout/librarydroptarget.h"
#include "app/widgets/textctrl.h"
#include "sortwindow.h"

using namespace Ov;

namespace {

class SortView : public SortWindow {
protected:
    static constexpr int besideAll = 100;  // where a click only selects
    // Negative, so pointIn() measures them from the right edge and they hold for any width of the
    // view.
    static constexpr int rotateRight = -150, small = -130, medium = -105, background = -45, remove = -10;

    // Null while no caption is being written, since find() passes over an editor that is closed
    // but still exists.
    wxTextCtrl* editor() const { return find<wxTextCtrl>(view()); }
    // The row must hold an object; the row of an empty page has none to ask.
    wxString captionOf(int row) const { return view().getList().getItem(row).getPageObject()->getText(); }

    void pressTab(bool forward) const {
        // Stands in for the Tab key and needs an open editor, whose id the event carries.
        TextNavChangeEvent event(editor()->GetId(), forward);
        view().ProcessWindowEvent(event);
    }
};

TEST_F(SortView, EveryClickIsOneStepThatUndoTakesBackWithItsMarks) {
    openSorted("ab|cd");
    // Row, point in it and expected list. At x = 15 a click near the top of a row changes the
    // break above it, and one near the bottom the break below: row 1 at y = 5 parts a from b, at y
    // = 45 it joins both pages.
    const std::tuple<int, wxPoint, const char*> clicks[] = {
        {0, {rotateRight, 15}, "ab*|cd"}, {2, {small, 15}, "ab|cd*"}, {1, {background, 15}, "aB*|cd"},
        {3, {remove, 15}, "ab|c*"},       {1, {15, 5}, "a*|b*|cd"},   {1, {15, 45}, "abcd*"},
    };
    for (const auto& [row, point, result] : clicks) {
        book().setModified(false);
        click(row, point.x, point.y);
        EXPECT_EQ(list(), result);
        EXPECT_TRUE(book().isModified());
        // Stays 1 in every round, because the new command replaces the one undone in the round
        // before.
        EXPECT_EQ(countSteps(), 1);
        choose(*m_frame, wxID_UNDO);
        EXPECT_EQ(list(), "ab|cd");
    }
    // The last undone command is still in the list and would spoil the count of 0 below.
    book().getCommandProcessor().ClearCommands();
    // None of these is a step: the photo is medium already, no break can be above row 0, and the
    // last click selects the whole page, rows 2 and 3.
    click(0, medium, 15);
    click(0, 15, 5);
    click(2, 15, 30);
    EXPECT_EQ(countSteps(), 0);
    EXPECT_EQ(view().getSelection(), (SortDoc::Positions{2, 3}));
}

TEST_F(SortView, RowsGrowWithTheirLetters) {
    open(1);
    m_frame->SetFont(m_frame->GetFont().Scaled(2));
    const Sort::Rows rows(*m_frame);
    // The row starts at y = 0, so the caption's y is also its distance from the top of the row.
    const wxRect row(0, 0, 600, rows.getHeight());
    EXPECT_GE(rows.getCaptionRect(row).y, 2 * rows.getLineHeight()) << "below name and date";
}

TEST_F(SortView, TheDeleteButtonLeavesTheOthersSelected) {
    openSorted("abcd");
    view().setSelection({0, 1, 3});
    click(1, remove, 15);
    // Row 1 is gone, so what was row 3 is now row 2, and row 0 keeps its place.
    EXPECT_EQ(view().getSelection(), (SortDoc::Positions{0, 2}));
}

TEST_F(SortView, TwoWeeksOfADiaryAreNotJoined) {
    openSorted("#|#");
    // The answer must be ready before the click, because the refusal comes as a dialog. The list
    // then has no star, so no page was marked.
    dialogs.answer(wxID_OK);
    click(1, 15, 5);
    EXPECT_EQ(list(), "#|#");
}

TEST_F(SortView, APhotoDroppedOnAWeekIsShownWhereItHasFoundRoom) {
    openSorted("#abcdefghijklmnopqrst|_|#|uvwabcdefghijklmnopq");
    // The first week takes no further photo, so x lands on the empty page behind it. The week is
    // row 0 and a to t are rows 1 to 20, which makes x row 21, and the view scrolls until that row
    // is on top. The long last page gives it enough rows below to scroll that far.
    view().addItems({1, true}, newItems("x"), false);
    EXPECT_EQ(list(), "#abcdefghijklmnopqrst|x*|#|uvwabcdefghijklmnopq");
    EXPECT_EQ(view().GetViewStart().y, 21);

    openSorted("ab|#|#cdefghijklmnopqrstuvw|_|#|abcdefghijklmnopqrstuvw");
    // Here b leaves page 1 and moves the rows behind it up by one. The weeks become rows 1 and 2,
    // c to w rows 3 to 23, and b arrives at row 24.
    send(view(), wxEVT_LEFT_DOWN, pointIn(1, besideAll, 30));
    send(view(), wxEVT_MOTION, pointIn(3, besideAll, 40));
    send(view(), wxEVT_LEFT_UP, pointIn(3, besideAll, 40));
    EXPECT_EQ(list(), "a*|#|#cdefghijklmnopqrstuvw|b*|#|abcdefghijklmnopqrstuvw");
    EXPECT_EQ(view().GetViewStart().y, 24);
}

TEST_F(SortView, ADragMovesRowsButAShakyClickOrALostMouseDoesNot) {
    openSorted("ab|cd");
    // From the bottom of row 0 to the top of row 1 is a tiny move. It must not start a drag,
    // though it ends in another row.
    send(view(), wxEVT_LEFT_DOWN, pointIn(0, besideAll, 51));
    send(view(), wxEVT_MOTION, pointIn(1, besideAll, 0));
    EXPECT_FALSE(view().HasCapture());

    send(view(), wxEVT_MOTION, pointIn(2, besideAll, 40));
    ASSERT_TRUE(view().HasCapture());
    // Losing the capture ends the drag, so the release that follows finds nothing to drop.
    wxMouseCaptureLostEvent lost;
    view().ProcessWindowEvent(lost);
    send(view(), wxEVT_LEFT_UP, pointIn(2, besideAll, 40));
    EXPECT_EQ(list(), "ab|cd");

    send(view(), wxEVT_LEFT_DOWN, pointIn(0, besideAll, 30));
    send(view(), wxEVT_MOTION, pointIn(2, besideAll, 40));
    // In the lower part of row 2 the drop goes behind c. Both the page that lost a and the one
    // that got it are marked.
    send(view(), wxEVT_LEFT_UP, pointIn(2, besideAll, 40));
    EXPECT_EQ(list(), "b*|cad*");
    EXPECT_FALSE(view().HasCapture() || view().hasSelection());
}

TEST_F(SortView, ADragJustAcrossABreakChangesThePage) {
    openSorted("ab|cd");
    // The target point is worked out by the caller before the press. Nothing is undone between the
    // drags, so each starts from the result of the last one and the stars stay.
    const auto drag = [&](int from, const wxPoint& to) {
        send(view(), wxEVT_LEFT_DOWN, pointIn(from, besideAll, 30));
        send(view(), wxEVT_MOTION, to);
        send(view(), wxEVT_LEFT_UP, to);
        return list();
    };
    // The dragged photo is c each time. Below the middle of b it joins page 1, above the middle of
    // d it returns to page 2, and dropped on itself it stays. The order of the letters never
    // changes, just the break.
    EXPECT_EQ(drag(2, pointIn(1, besideAll, 40)), "abc*|d*");
    EXPECT_EQ(drag(2, pointIn(3, besideAll, 10)), "ab*|cd*");
    EXPECT_EQ(drag(2, pointIn(2, besideAll, 5)), "ab*|cd*");
}

TEST_F(SortView, TheKeyboardSelectsRowsAndOpensTheirCaptions) {
    openSorted("ab|cd");
    // Puts the keyboard on the view itself and not on a child window.
    view().SetFocusIgnoringChildren();
    // The first Down selects row 0 and the second row 1. With Shift the selection grows from there
    // to row 3, then Up takes it back to row 2.
    press(WXK_DOWN);
    press(WXK_DOWN);
    press(WXK_DOWN, wxMOD_SHIFT);
    press(WXK_DOWN, wxMOD_SHIFT);
    press(WXK_UP, wxMOD_SHIFT);
    EXPECT_TRUE(waitUntil([&] { return view().getSelection() == SortDoc::Positions{1, 2}; }));
    press(WXK_END);
    press(WXK_RETURN);
    ASSERT_TRUE(waitUntil([&] { return editor() && editor()->HasFocus(); }));
    press('x');
    press(WXK_RETURN);
    EXPECT_TRUE(waitUntil([&] { return captionOf(3) == "x"; }));
    // Works only if Return has closed the editor and given the keyboard back to the view.
    press(WXK_UP);
    EXPECT_TRUE(waitUntil([&] { return view().getSelection() == SortDoc::Positions{2}; }));
}

TEST_F(SortView, TakesDropsFromTheLeftPanel) {
    openSorted("a|_|b");
    auto& target = static_cast<LibraryDropData&>(*view().GetDropTarget()->GetDataObject());
    DraggedItems items;
    items.pictures.addObject(photoNamed('x'));
    target.handleDrop(items, pointIn(1, besideAll, 10));
    // The same photo is dropped again, now on a's page as its background, hence the capital X.
    items.areBackgrounds = true;
    target.handleDrop(items, pointIn(0, besideAll, 40));
    EXPECT_EQ(list(), "aX*|x*|b");
}

TEST_F(SortView, PhotosBehindTheLastOneOfAPageLeaveItsPaperThereAndUndoTakesThemBack) {
    openSorted("a=|b");
    // With two photos to a page, x and y share a new page and z gets another, while the paper
    // stays with a.
    view().setPhotosPerPage(2);
    view().addItems({1, true}, newItems("xyz"), false);
    EXPECT_EQ(list(), "a=|xy*|z*|b");
    choose(*m_frame, wxID_UNDO);
    EXPECT_EQ(list(), "a=|b");
}

TEST_F(SortView, APhotoThatFillsTwoPagesLetsNoneJoinItAndUndoTakesThemBack) {
    // The sort tab is opened further down, after the photo on page 2 has been replaced and spanned
    // over the empty page 3. That page then has no row of its own: s is row 2 and c is row 3.
    openBook("ab|s|_|cd");
    OvPicture panorama = photoNamed('s');
    panorama.fillRectTrimmed({-13, -13, 600, 216}, false);
    book().getPage(2).setObject(0, panorama.clone());
    book().spanObject(2, 0, true, false);
    choose(*m_frame, CommandId::sortTab);
    ASSERT_EQ(list(), "ab|s|cd");

    view().addItems({3, true}, newItems("x"), false);
    EXPECT_EQ(list(), "ab|s|xcd*");
    choose(*m_frame, wxID_UNDO);
    EXPECT_EQ(list(), "ab|s|cd");
    dialogs.answer(wxID_OK);
    click(2, 15, 5);
    EXPECT_EQ(list(), "ab|s|cd");
    choose(*m_frame, CommandId::layoutTab);
    // The sort list hides page 3, so the book itself is asked whether the refused join left the
    // span whole.
    EXPECT_EQ(book().getNrPages(), 4);
    EXPECT_TRUE(book().getPage(3).hasSpannedObject());
}

TEST_F(SortView, EachCaptionThatChangedIsOneStepAndTabSkipsRowsWithout) {
    openSorted("a|_|1b|c");
    click(0, 300, 43);
    ASSERT_TRUE(editor());
    editor()->SetValue("Dunes");
    EXPECT_TRUE(book().isModified());
    // Two Tabs lead from row 0 to row 4, with a single stop between them. The caption passed on
    // the way is unchanged and makes no step.
    pressTab(true);
    pressTab(true);
    editor()->SetValue("Lake");
    pressTab(true);
    ASSERT_TRUE(editor()) << "it stays on the last one";
    EXPECT_EQ(editor()->GetValue(), "Lake");

    choose(*m_frame, wxID_UNDO);
    EXPECT_FALSE(editor());
    // The undone step is still listed for redo, so both captions count.
    EXPECT_EQ(countSteps(), 2);
    EXPECT_EQ(captionOf(0) + captionOf(4), "Dunes");
    choose(*m_frame, wxID_REDO);
    EXPECT_EQ(captionOf(0) + captionOf(2) + captionOf(4), "Dunes1Lake");
    EXPECT_EQ(list(), "a|_|1b|c");
}

// As Korean and Vietnamese input methods do.
TEST_F(SortView, ACaptionKeepsLettersThatComeAsTheFocusGoes) {
    openSorted("ab");
    click(0, 300, 43);
    ASSERT_TRUE(waitUntil([&] { return editor() && editor()->HasFocus(); }));
    editor()->AppendText("Du");
    // This handler runs before those bound earlier, and Skip() lets them run after it returns. The
    // letters are thus added before the caption is taken over. The pointer is captured now, while
    // the editor is surely the open one.
    editor()->Bind(wxEVT_KILL_FOCUS, [letters = editor()](wxFocusEvent& event) {
        event.Skip();
        letters->AppendText("nes");
    });
    click(1, 300, 43);
    EXPECT_EQ(captionOf(0), "Dunes");
    EXPECT_EQ(countSteps(), 1);
    EXPECT_TRUE(waitUntil([&] { return editor() && editor()->HasFocus(); })) << "on the next caption";
}

TEST_F(SortView, UndoByKeyTakesBackTypingWhileACaptionIsWritten) {
    openSorted("ab|c");
    // A step for the second undo key to reach by mistake: the first key takes back the x, and the
    // next must not bring b back.
    click(1, -10, 15);
    click(0, 300, 43);
    ASSERT_TRUE(waitUntil([&] { return editor() && editor()->HasFocus(); }));
    press('x');
    ASSERT_TRUE(waitUntil([&] { return editor()->GetValue() == "x"; }));
    for (int times = 0; times < 2; ++times) {
        press('Z', wxMOD_CONTROL);
        EXPECT_TRUE(waitUntil([&] { return editor() && editor()->GetValue().empty(); }));
    }
    EXPECT_EQ(list(), "a*|c");
}

TEST_F(SortView, ACaptionOfTwoLinesKeepsThemWhenItIsEdited) {
    openSorted("a");
    // The second round opens the stored caption again, which would show a line break lost on the
    // way into the editor or out of it.
    for (const wxString typed : {"Our\nsummer", "!"}) {
        click(0, 300, 43);
        ASSERT_TRUE(editor());
        editor()->AppendText(typed);
        view().commitCaptionEdit();
    }
    EXPECT_EQ(captionOf(0), "Our\nsummer!");
}

// A critical message of the desktop would fail it.
TEST_F(SortView, ScrollsWhileAClosedCaptionEditorWaitsForItsEnd) {
    openSorted("abcdef|ghijkl|mnopqr");
    click(0, 300, 43);
    ASSERT_TRUE(editor());
    // Kept because editor() no longer finds it once it is hidden. It is read again before control
    // returns to the event loop.
    const wxTextCtrl* closed = editor();
    view().commitCaptionEdit();
    view().scrollToItem(5);
    EXPECT_EQ(view().GetViewStart().y, 5);
    EXPECT_FALSE(closed->IsShown());
}

TEST_F(SortView, RedoKeepsWhatItWorkedOn) {
    openSorted("ab|c");
    view().setSelection({0});
    choose(*m_frame, CommandId::enhanced);
    choose(*m_frame, wxID_COPY);
    view().clearSelection();
    choose(*m_frame, wxID_PASTE);
    EXPECT_EQ(list(), "ab|ca*");

    for (int i = 0; i < 3; ++i) choose(*m_frame, wxID_UNDO);
    // Redo must work on row 0 as before and not on the row selected now. Had it followed the
    // selection, the photo enhanced would be b.
    view().setSelection({1});
    for (int i = 0; i < 3; ++i) choose(*m_frame, wxID_REDO);
    EXPECT_EQ(list(), "ab|ca*");
    const auto isEnhanced = [&](int row) {
        return view().getList().getItem(row).getPicture()->getAutoColourCorrection();
    };
    EXPECT_NE(isEnhanced(0), isEnhanced(1));
}

TEST_F(SortView, AThumbnailIsTurnedOnceAndAMissingPhotoHasNone) {
    openSorted("a");
    const wxString path = wxGetHomeDir() + "/upright.jpg";
    // Orientation 6 means a quarter turn, so the 200 by 100 photo stands 100 by 200 and its
    // thumbnail is 25 by 50.
    photos::save(path, photos::makeJpeg({.width = 200, .height = 100, .orientation = 6}));
    OvPicture upright("file://" + path, PageFormat());
    const OvPicture missing = makePhoto("gone", {0, 0, 90, 60});

    int arrived = 0;
    Sort::Thumbnails thumbnails([&] { ++arrived; });
    thumbnails.request({&upright, &missing});
    // The missing photo reports back as well, so two answers are due.
    ASSERT_TRUE(waitUntil([&] { return arrived == 2; }));
    EXPECT_EQ(thumbnails.get(upright).bitmap.GetSize(), wxSize(25, 50));
    EXPECT_TRUE(thumbnails.get(upright).date.IsValid());
    // Turning swaps the sides to 50 by 25 with no new request.
    upright.setFineRotation(90);
    EXPECT_EQ(thumbnails.get(upright).bitmap.GetSize(), wxSize(50, 25));
    EXPECT_FALSE(thumbnails.get(missing).bitmap.IsOk());
    EXPECT_FALSE(thumbnails.get(missing).date.IsValid());

    // At scale 2 the bitmap has twice the pixels each way, 100 by 50, but its logical size stays
    // 50 by 25.
    thumbnails.setScale(2);
    thumbnails.request({&upright});
    ASSERT_TRUE(waitUntil([&] { return arrived == 3; }));
    EXPECT_EQ(thumbnails.get(upright).bitmap.GetSize(), wxSize(100, 50));
    EXPECT_EQ(thumbnails.get(upright).bitmap.GetLogicalSize(), wxSize(50, 25));
}

}  // namespace
