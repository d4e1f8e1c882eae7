/*
 * Runs commands, pastes and direct edits on small books in memory and checks what is left on the
 * pages, in the selection, in the history and among the notices to the user. Most tests put named
 * photos on pages 2 and 3, which face each other, submit a command and compare the names from the
 * bottom of the stack to the top. Adding an object through the book also selects it, and the next
 * command works on that selection; objects put straight onto a page are not selected. Neither way
 * of adding is a step that can be undone. Magick++ serves to make a photo in CMYK.
 */
#include <Magick++.h>

#include "engine/commands/addpagesaftercmd.h"
#include "engine/commands/canvascmdconvertproduct.h"
#include "engine/commands/canvascmddelete.h"
#include "engine/commands/canvascmdmovepageobjects.h"
#include "engine/commands/canvascmdsetbackground.h"
#include "engine/commands/directedit.h"
#include "engine/commands/dropactions.h"
#include "engine/commands/editactions.h"
#include "engine/commands/edits.h"
#include "engine/commands/piccmd.h"
#include "engine/editing/aligning.h"
#include "engine/editing/arranging.h"
#include "engine/editing/clipboard.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/filling.h"
#include "engine/editing/placing.h"
#include "engine/editing/queries.h"
#include "engine/editing/spacing.h"
#include "engine/editing/spans.h"
#include "engine/model/doctypes/monthperpage.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/textheight.h"
#include "engine/settings/appsettings.h"
#include "engine/values/rects.h"
#include "support/photos.h"
#include "support/sampleprojects.h"

using namespace Ov;

namespace {

// The two don't touch, the first ending at x = 60 and the second beginning at 100, so an object's
// rectangle tells which of the two places it has.
const OvRect somewhere(20, 30, 40, 20);
const OvRect elsewhere(100, 100, 60, 60);

// Changes both the selection and the page before it throws, so there is something of each kind
// that submit has to put back.
class FailingCmd : public CanvasCmd {
public:
    explicit FailingCmd(EditedSpread& spread) : CanvasCmd(spread) {}

private:
    bool run() override {
        m_spread.clearSelection();
        m_spread.getPage(2).flush();
        throw std::runtime_error("halfway");
    }
};

}  // namespace

TEST(Commands, ARecordThatIsGivenUpAndACommandThatFailsLeaveNoTrace) {
    EditedBook book;
    book.add(2, "a", somewhere);
    // Built before the photo is nudged, so that it knows the state to go back to. Undo is called
    // on the record itself and not on the history, which never gets to see it.
    CanvasCmdMovePageObjects record(book.spread);
    nudge(book.spread, 5, 0);
    record.Undo();
    EXPECT_EQ(book.notices.size(), 0u);
    EXPECT_FALSE(submit<FailingCmd>(book.spread));
    // The one notice is from the failed command, as the record was given up without any.
    EXPECT_EQ(book.notices.size(), 1u);
    EXPECT_EQ(book.find(2, "a").getRect(), somewhere);
    // The failing command had cleared the selection, so it must be restored along with the page.
    EXPECT_EQ(countSelected(book.spread), 1);
    EXPECT_FALSE(book.document.isModified());
    EXPECT_EQ(book.countSteps(), 0);
}

// A command that leaves the book as it was returns false, adds nothing to the history and doesn't
// mark the document as modified. Here a single photo has no gaps to even out, and no frame is
// applied where there is none.
TEST(Commands, OneThatChangesNothingIsNoStep) {
    EditedBook book;
    book.add(2, "a", somewhere);
    EXPECT_FALSE(changePages(book.spread, spaceSelection, Spacing::equalVertical));
    book.add(2, makeText("a few words", elsewhere));
    EXPECT_FALSE(changePages(book.spread, fillWithSelection, Filling::fillPage));
    EXPECT_FALSE(changeBook(book.spread, "", &OvDoc::applyFrameTypeToAll, FrameType()));
    EXPECT_EQ(book.countSteps(), 0);
    EXPECT_FALSE(book.document.isModified());
}

// The command is refused as a whole: although the small photo could well be aligned, it stays
// where it is because the tall one, 500 high, can't be. The user gets a reminder in place of a
// step.
TEST(Commands, NoneLeavesAPhotoBesideItsPage) {
    EditedBook book;
    book.add(2, "small", somewhere);
    book.add(2, "tall", {100, 0, 80, 500});
    EXPECT_FALSE(changePages(book.spread, alignSelectionAbsolute, true, PageAlignment::bottom));
    EXPECT_EQ(book.find(2, "small").getRect(), somewhere);
    EXPECT_EQ(book.reminders, std::vector<wxString>{"/Canvas/DragOffDontAsk"});
    EXPECT_EQ(book.countSteps(), 0);
}

TEST(Commands, ALockedBackgroundStays) {
    EditedBook book;
    OvPicture background = makePhoto("old", {-13, -13, 303, 216});
    background.setBackground(true);
    background.lockSetOrClearBackground = true;
    book.document.getPage(2).addObject(background);
    // The command belongs to submitCommand once it is moved there, so all that it needs has to be
    // set before.
    auto command = std::make_unique<PicCmd>(book.spread, 2);
    OvPicture other = makePhoto("new", somewhere);
    other.setBackground(true);
    command->addObject(other);
    EXPECT_FALSE(submitCommand(std::move(command)));
    EXPECT_EQ(book.names(2), "old");
}

TEST(Commands, PhotosAddedOneAfterAnotherNeverLieExactlyOnEachOther) {
    EditedBook book;
    std::set<std::pair<int, int>> places;
    for (int i = 0; i < 12; ++i) {
        OvPage photo;
        photo.addObject(makePhoto(wxString::Format("p%d", i), somewhere));
        addPhotos(book.spread, 2, photo);
        const OvRect rect = book.find(2, wxString::Format("p%d", i)).getRect();
        // The insertion reports false if the corner is already in the set. Corners are cut to
        // whole numbers first, so photos less than one unit apart, as at 20.2 and 20.7, count as
        // lying on each other.
        EXPECT_TRUE(places.emplace(int(rect.x), int(rect.y)).second) << i;
    }
}

TEST(Commands, APageThatHasBeenArrangedByHandNeedsNoLayout) {
    EditedBook book;
    const auto move = [&] {
        DirectEdit edit(book.spread);
        nudge(book.spread, 5, 0);
        edit.finish();
    };
    // The element type is spelled out because the two lambdas have types of their own. One edit
    // goes through DirectEdit and the other through changePages, and both must take the mark off
    // the page.
    for (const std::function<void()>& edit : std::initializer_list<std::function<void()>>{
             move, [&] { changePages(book.spread, turnSelection, 90, true); }}) {
        // Adding isn't a step, so in the second round the photo of the first still lies there with
        // its mark restored. The edit then has to clear both marks.
        book.add(2, "a", somewhere).needsLayout = true;
        edit();
        EXPECT_FALSE(book.document.getPage(2).hasObjectNeedingLayout());
        book.history.Undo();
        EXPECT_TRUE(book.document.getPage(2).hasObjectNeedingLayout());
    }
}

// Locks are set here past the history, between the steps. Undo and redo must move and reorder the
// photos without bringing back the locks they had when the step was made.
TEST(Commands, UndoAndRedoLeaveLocksAsTheyAre) {
    EditedBook book;
    book.add(2, "a", somewhere);
    book.add(2, "b", elsewhere);
    book.spread.clearSelection();
    book.spread.selectIndex(2, 0);
    changePages(book.spread, changeLayers, Layering::bringToFront);
    // Two pages go in after page 1, so what lay on page 2 is on page 4 until this is undone.
    submit<AddPagesAfterCmd>(book.spread, 1, 2);
    // Gives the names in their order on the page, then the lock of a and that of b, whatever that
    // order is. "ba+-" means that b lies below a and that a is the locked one.
    const auto describeLocks = [&](int page) {
        return book.names(page) + (book.find(page, "a").lockMove ? "+" : "-") +
               (book.find(page, "b").lockMove ? "+" : "-");
    };
    book.find(4, "a").lockMove = true;
    EXPECT_EQ(describeLocks(4), "ba+-");
    book.history.Undo();
    EXPECT_EQ(describeLocks(2), "ba+-");
    book.history.Undo();
    EXPECT_EQ(describeLocks(2), "ab+-");
    book.find(2, "a").lockMove = false;
    book.find(2, "b").lockMove = true;
    book.history.Redo();
    EXPECT_EQ(describeLocks(2), "ba-+");
    book.history.Redo();
    EXPECT_EQ(describeLocks(4), "ba-+");
}

// History is open to the view in which a step was made and closed to another, even though the step
// is still there. Undoing it from a distant page of the same view also goes back to the page it
// changed.
TEST(Commands, AreUndoneOnlyWhereTheyWereGiven) {
    EditedBook book;
    book.add(2, "a", somewhere);
    submit<CanvasCmdDelete>(book.spread, true);
    book.home = EditingView::Home::sort;
    EXPECT_FALSE(book.history.CanUndo());
    book.home = EditingView::Home::canvas;
    book.spread.showPage(5, true);
    EXPECT_TRUE(book.history.Undo());
    EXPECT_EQ(book.spread.getCurrentPageIndex(), 2);
    book.home = EditingView::Home::sort;
    // Refused, so the photo that the undo brought back is still there afterwards.
    EXPECT_FALSE(book.history.Redo());
    EXPECT_EQ(book.names(2), "a");
}

TEST(Commands, ADeletedPhotoLeavesAPlaceholderAsItsLocksSay) {
    enum Result { gone, placeholder, stays };
    using Prepare = void (*)(OvPageObject&);
    // The flag is handed to the command as it is. When it is false a photo leaves a placeholder,
    // but a sticker doesn't. When it is true a lock on the placeholder or the fixed type still
    // keeps one, and lockDelete keeps the photo itself.
    const std::tuple<bool, Prepare, Result> cases[]{
        {true, [](OvPageObject&) {}, gone},
        {false, [](OvPageObject&) {}, placeholder},
        {true, [](OvPageObject& photo) { photo.lockDeletePlaceholder = true; }, placeholder},
        {true, [](OvPageObject& photo) { photo.setObjectType(ObjectType::fixed); }, placeholder},
        {false, [](OvPageObject& photo) { photo.setEmbellishment(true); }, gone},
        {true, [](OvPageObject& photo) { photo.lockDelete = true; }, stays}};
    for (const auto& [deletePlaceholders, prepare, result] : cases) {
        EditedBook book;
        prepare(book.add(2, "a", somewhere));
        submit<CanvasCmdDelete>(book.spread, deletePlaceholders);
        const OvPageObject* left = book.spread.getObject(2, 0);
        // No object at index 0 means that it is gone. Whatever is left, photo or placeholder, has
        // to keep the rectangle.
        EXPECT_EQ(!left ? gone : left->isPlaceholder() ? placeholder : stays, result);
        EXPECT_TRUE(!left || isNear(left->getRect(), somewhere));
    }
}

// On page 3 the half lies at index 0 and the photo at index 1. When the halves go, the photo moves
// down to 0, and a selection that kept the old index would point to nothing.
TEST(Commands, TheFacingPagesSelectionStaysOnItsObjectsWhenAHalfGoes) {
    EditedBook book;
    book.addSpanned(2, "s");
    book.spread.clearSelection();
    book.add(3, "a", somewhere);
    book.document.deleteObjectWithPartner(2, 0);
    ASSERT_EQ(book.spread.getSelection().countSelected(), 1);
    EXPECT_EQ(getFirstSelected(book.spread), &book.find(3, "a"));
}

TEST(Commands, ADroppedPhotoChangesPlacesWithAnotherOrTakesItsPlace) {
    for (const int page : {2, 3}) {
        for (const bool swaps : {true, false}) {
            EditedBook book;
            // With alt drag off the two photos change places; with it on, the dropped one takes
            // the place and the other goes.
            book.spread.setAltDrag(!swaps);
            book.add(2, "a", somewhere);
            book.add(page, "b", elsewhere).applyFrameType({OvColour(1, 2, 3), 2}, false);
            auto command = std::make_unique<CanvasCmdMovePageObjects>(book.spread);
            command->setSource(2, 0);
            // On page 2 the second photo lies above the first, at index 1. On page 3 it is alone,
            // at index 0.
            command->setDestination(page, page == 2 ? 1 : 0);
            submitCommand(std::move(command));
            // The frame belongs to the place: the dropped photo takes it over and has to fit there
            // together with it, which is why the framed rectangle is compared.
            EXPECT_TRUE(isNear(book.find(page, "a").getFramedRect(), elsewhere));
            EXPECT_TRUE(book.find(page, "a").hasFrame());
            EXPECT_EQ(book.document.countObjects(), swaps ? 2 : 1);
            EXPECT_TRUE(!swaps || isNear(book.find(2, "b").getRect(), somewhere));
            // A reminder comes with the exchange and not with the replacement.
            EXPECT_EQ(book.reminders.size(), swaps ? 1u : 0u);
            EXPECT_EQ(countSelected(book.spread), 1);
            EXPECT_EQ(getFirstSelected(book.spread), &book.find(page, "a"));
        }
    }
}

TEST(Commands, APhotoThatLayOnItsSideStaysTurnedInThePlaceOfAnother) {
    for (const int page : {2, 3}) {
        for (const bool swaps : {true, false}) {
            EditedBook book;
            book.spread.setAltDrag(!swaps);
            book.add(2, "a", somewhere).setFineRotation(90);
            book.add(page, "b", elsewhere);
            auto command = std::make_unique<CanvasCmdMovePageObjects>(book.spread);
            command->setSource(2, 0);
            command->setDestination(page, page == 2 ? 1 : 0);
            submitCommand(std::move(command));
            EXPECT_EQ(book.find(page, "a").getRotation(), 90);
            // A turned photo fills its new place by the bounds it has after turning, not by its
            // own rectangle, whose sides are exchanged at 90 degrees.
            EXPECT_TRUE(isNear(book.find(page, "a").getRotatedBounds(), elsewhere));
        }
    }
}

TEST(Commands, APhotoThatReplacesOneOverTwoPagesTakesBothEvenWhenNoneMayBeAdded) {
    EditedBook book(makeBook(6), 3, false);
    book.addSpanned(2, "old");
    book.document.lockAddPhotoToPage = true;
    // With -1 nothing is replaced, so the photos would have to be added, which the lock forbids.
    // With 0 the first takes the place of the old one on both pages, and the second, for which
    // there is no place, is left out.
    for (const int target : {-1, 0}) {
        auto command = std::make_unique<PicCmd>(book.spread, 3);
        command->addObject(makePhoto("a", somewhere));
        command->addObject(makePhoto("b", somewhere));
        command->setReplaced({target});
        EXPECT_EQ(submitCommand(std::move(command)), target == 0);
    }
    EXPECT_EQ(book.names(2) + book.names(3), "aa");
    EXPECT_TRUE(spansAreWhole(book.document));
}

// Page 2 holds a, old, x and page 3 holds b, old, x, so the wide photo is at index 1 on both.
// Whatever comes into its place has to slip in between, under x and above the photo at the bottom.
TEST(Commands, WhatLiesOnAPhotoOverTwoPagesStaysInSightOnBothWhenAnotherComesThere) {
    for (const int page : {2, 3}) {
        for (const bool swaps : {false, true}) {
            EditedBook book;
            book.add(2, "a", elsewhere);
            book.add(3, "b", elsewhere);
            book.addSpanned(2, "old");
            for (const int side : {2, 3}) book.add(side, "x", somewhere);
            if (swaps) {
                // The photo at index 0 trades places with the wide one. On page 2 that gives old,
                // a, x, and page 3, which gets the other half of a, becomes b, a, x.
                swapObjects(book.spread, page, 0, 1);
            } else {
                replaceWithObject(book.spread, page, 1, makePhoto("new", somewhere));
            }
            const wxString own = page == 2 ? "a" : "b", other = page == 2 ? "b" : "a";
            EXPECT_EQ(book.names(page), swaps ? "old" + own + "x" : own + "newx");
            // As the pages are 2 and 3, 5 - page is the facing one.
            EXPECT_EQ(book.names(5 - page), swaps ? other + own + "x" : other + "newx");
            EXPECT_TRUE(spansAreWhole(book.document));
        }
    }
}

TEST(Commands, WordsBelowAPhotoThatReplacesOneOverTheSideOfThePageAreNotCutOff) {
    EditedBook book;
    const OvRect page = book.document.getPageRectRelative(2);
    // Both places stick out by 3: one starts 3 before the left edge, the other is 90 wide and
    // starts 87 before the right one. Words as wide as the photo could lose their first or last
    // letters there.
    for (const double x : {page.x - 3, page.x + page.w - 87}) {
        book.add(2, "old", {x, 50, 90, 60});
        auto command = std::make_unique<PicCmd>(book.spread, 2);
        command->addObject(makePhoto("new", somewhere));
        command->setReplaced({0});
        ASSERT_TRUE(submitCommand(std::move(command)));
        OvPageObject& photo = book.find(2, "new");
        // The words come after the replacement, so it is the command that has to leave the photo
        // set up for them, even though it had none at the time.
        photo.setText("14 July");
        fitTextHeight(photo);
        EXPECT_TRUE(encloses(page, findDrawnWords(photo))) << x;
        // Empties the page, so that the old photo of the next round is at index 0 again, as
        // setReplaced expects.
        book.document.getPage(2).flush();
    }
}

TEST(Commands, WordsBelowPhotosThatChangePlacesAreNotCutOff) {
    EditedBook book;
    const OvRect page = book.document.getPageRectRelative(2);
    book.add(2, "inside", {10, 50, 90, 60});
    book.add(2, "over the side", {page.x + page.w - 87, 50, 90, 60});
    // Index 0 is the photo inside the page, which so gets the place that sticks out by 3 on the
    // right.
    swapObjects(book.spread, 2, 0, 1);
    OvPageObject& photo = book.find(2, "inside");
    photo.setText("14 July");
    fitTextHeight(photo);
    EXPECT_TRUE(encloses(page, findDrawnWords(photo)));
}

// The first photos reach over the outer edges, from -13 on the left and up to 290 on the right,
// and their words are aligned towards the middle. After the exchange each must take on the
// alignment that suits its new side, so right and left are swapped. In the second case nothing
// needs to change.
TEST(Commands, WordsOfPhotosThatTheUserHasTurnedStayOnThePageWhenTheyChangePlaces) {
    using enum TextAlignment;
    const struct {
        const char* where;
        OvRect onLeft, onRight;
        TextAlignment a, b, left, right;
    } cases[] = {{"off the outer edges", {-13, 40, 60, 40}, {230, 40, 60, 40}, right, left, right, left},
                 {"inside the page", {-6, 40, 40, 60}, {243, 40, 40, 60}, left, left, left, left}};
    // From here on left and right are the alignments expected on the two pages and hide the
    // enumerators of the same names.
    for (const auto& [where, onLeft, onRight, a, b, left, right] : cases) {
        EditedBook book;
        for (const auto& [page, room] : {std::pair(2, onLeft), {3, onRight}}) {
            OvPicture photo = makePhoto(page == 2 ? "a" : "b", somewhere);
            // Turned before it gets its room, so that the room is that of the turned photo.
            photo.setQuarterRotation(90);
            giveRoom(photo, room);
            photo.setText("words");
            photo.setTextAlignment(page == 2 ? a : b);
            book.document.getPage(page).addObject(photo);
        }
        auto command = std::make_unique<CanvasCmdMovePageObjects>(book.spread);
        command->setSource(2, 0);
        command->setDestination(3, 0);
        submitCommand(std::move(command));
        EXPECT_EQ(book.find(2, "b").getTextAlignment(), left) << where;
        EXPECT_EQ(book.find(3, "a").getTextAlignment(), right) << where;
    }
}

TEST(Commands, WordsAreTurnedWhenTheirPhotosChangePlacesAcrossTheSpread) {
    EditedBook book;
    const auto areWhole = [&](int page, const wxString& name) {
        return encloses(book.document.getPageRectRelative(page), findDrawnWords(book.find(page, name)));
    };
    const OvRect left = book.document.getPageRectRelative(2), right = book.document.getPageRectRelative(3);
    // Both photos are 90 wide and stick out by 40, a on the left and b on the right. Their words
    // are aligned to the inner side, where they are still on the page.
    for (const auto& [page, name, x] : {std::tuple(2, "a", left.x - 40), {3, "b", right.x + right.w - 50}}) {
        OvPageObject& photo = book.add(page, name, {x, 50, 90, 60});
        photo.setTextAlignment(page == 2 ? TextAlignment::right : TextAlignment::left);
        photo.setText("14 July");
        fitTextHeight(photo);
        ASSERT_TRUE(areWhole(page, name));
    }
    for (const bool isBack : {false, true}) {
        // Alt drag is set against the replace mode of the settings, so that the photos change
        // places whichever mode is on. Both are needed again for the way back.
        book.spread.setAltDrag(!AppSettings::getInstance().getReplaceMode());
        auto command = std::make_unique<CanvasCmdMovePageObjects>(book.spread);
        command->setSource(2, 0);
        command->setDestination(3, 0);
        submitCommand(std::move(command));
        EXPECT_TRUE(areWhole(2, isBack ? "a" : "b"));
        EXPECT_TRUE(areWhole(3, isBack ? "b" : "a"));
    }
    // Turned twice, the alignment is the first one again, so a drag there and back loses nothing.
    EXPECT_EQ(book.find(2, "a").getTextAlignment(), TextAlignment::right) << "as the user had it";

    OvPicture wide = makePhoto("wide", somewhere);
    wide.setTextAlignment(TextAlignment::right);
    wide.setText("14 July");
    // Half of its 160 lies past the inner edge of page 2. It comes after a in the stack, hence the
    // index 1 in the call below.
    book.add(2, "old", {left.x + left.w - 80, 50, 160, 90});
    replaceWithObject(book.spread, 2, 1, wide);
    EXPECT_EQ(book.find(2, "wide").getTextAlignment(), TextAlignment::right) << "it will lie over both pages";
}

TEST(Commands, ABackgroundReplacesTheOldOneAndIsClearedOnlyWhereThereIsRoom) {
    using enum CanvasCmdSetBackground::Mode;
    EditedBook book;
    book.add(2, "old", elsewhere);
    submit<CanvasCmdSetBackground>(book.spread, set);
    book.add(2, "a", somewhere);
    // Adding keeps what was selected before, so without this fillPage would get the other photos
    // as well.
    book.spread.clearSelection();
    book.add(2, "new", elsewhere);
    book.fillChoice = EditingView::FillChoice::cancel;
    fillPage(book.spread);
    // The one step is the first background; cancelling the question adds none.
    EXPECT_EQ(book.countSteps(), 1);
    book.fillChoice = EditingView::FillChoice::setAsBackground;
    fillPage(book.spread);
    // The new background takes the old one's place at the bottom, below a, and the old one is gone
    // from the page.
    EXPECT_EQ(book.names(2), "newa");
    EXPECT_TRUE(getFirstSelected(book.spread)->isBackground());
    EXPECT_TRUE(isNear(book.find(2, "new").getRect(), {-13, -13, 298, 216}));

    EXPECT_TRUE(submit<CanvasCmdSetBackground>(book.spread, clear));
    // Cleared, it is an ordinary photo again and comes to lie on top.
    EXPECT_EQ(book.names(2), "anew");
    book.history.Undo();
    // A page takes 24 photos and the background isn't one of them. With a and these 23 the page is
    // full, so the background has no place to go to as a photo, and the command is refused with a
    // notice.
    for (int i = 0; i < 23; ++i) book.add(2, "x", somewhere);
    EXPECT_FALSE(submit<CanvasCmdSetBackground>(book.spread, clear));
    EXPECT_EQ(book.notices.size(), 1u);
}

TEST(Commands, APhotoFillsTheWindowOfAReadyMadeCoverButABackgroundAllOfTheCover) {
    const TestBook installsProducts;
    for (const int shape : {PageFormat::landscape, PageFormat::portrait, PageFormat::square}) {
        SCOPED_TRACE(shape);
        const auto product = samples::makeProduct("KVW::WindowedPhotobook", PageFormat(shape, 2));
        EditedBook book(product->createDocument(), 0, false);
        book.document.setExportSize(ExportSize::a4);
        const PageArea window = PageArea::of(book.document, 0);
        const auto fill = [&](Filling filling) { changePictures(book.spread, fillWithSelection, filling); };
        const auto rect = [&](const char* name) { return book.find(0, name).getRect(); };
        // The margin of 0.01 allows for rounding when the photo touches the edge.
        const auto fits = [&](const char* name, const OvRect& area) {
            return encloses(grown(area, 0.01), rect(name));
        };
        book.add(0, "a", elsewhere);
        fillPage(book.spread);
        EXPECT_TRUE(isNear(rect("a"), window.bleed));
        fill(Filling::fillSafeArea);
        EXPECT_TRUE(isNear(rect("a"), window.safe));
        fill(Filling::fitPage);
        // Fitting into the page leaves the photo whole within the bleed, but larger than the safe
        // area. Without the second half of the check a photo fitted into the safe area would pass
        // too.
        EXPECT_TRUE(fits("a", window.bleed) && !fits("a", window.safe));
        fill(Filling::fitSafeArea);
        EXPECT_TRUE(fits("a", window.safe));
        book.fillChoice = EditingView::FillChoice::setAsBackground;
        fillPage(book.spread);
        EXPECT_TRUE(isNear(rect("a"), book.document.getPageRectRelative(0, true)));
        while (book.history.Undo()) continue;
        EXPECT_EQ(rect("a"), elsewhere);

        book.spread.selectIndex(0, 0);
        // The first photo stays selected when this one is added, so the filling works on both at
        // once.
        book.add(0, "b", somewhere);
        fill(Filling::fitSafeArea);
        EXPECT_TRUE(fits("a", window.safe) && fits("b", window.safe)) << "as a block";
    }
}

// Paper on the facing page stays only if the shown page has a background of its own that can be
// cleared. A photo there is cleared along with it. If the own one is missing or locked, the
// command turns to the facing page, even to its paper.
TEST(Commands, ClearingThePagesOwnBackgroundLeavesTheFacingPageItsPaper) {
    const wxString paper = "pkg://Backgrounds/paper.jpg", photo = "file:///photos/a.jpg", none;
    const struct {
        wxString own, facing;
        bool isOwnLocked, facingStays;
    } cases[] = {{paper, paper, false, true},  {photo, paper, false, true}, {paper, photo, false, false},
                 {photo, photo, false, false}, {none, paper, false, false}, {paper, paper, true, false}};
    // Run from either side, so that the outcome depends on which page is shown and not on which is
    // the left one.
    for (const auto& [own, facing, isOwnLocked, facingStays] : cases) {
        for (const int page : {2, 3}) {
            SCOPED_TRACE(testing::Message() << "page " << page << ": " << own << " beside " << facing);
            EditedBook book(makeBook(6), page);
            const auto hasBackground = [&](int side) { return book.document.getPage(side).hasBackground(); };
            const auto addBackground = [&](int side, const wxString& location, bool isLocked) {
                OvPicture background(location, somewhere, false);
                background.setBackground(true);
                background.lockSetOrClearBackground = isLocked;
                book.document.getPage(side).addObject(background);
            };
            if (!own.empty()) addBackground(page, own, isOwnLocked);
            addBackground(5 - page, facing, false);
            EXPECT_TRUE(submit<CanvasCmdSetBackground>(book.spread, CanvasCmdSetBackground::Mode::clear));
            // Just the locked one is left, and the command still counts as done because the facing
            // page has lost its own.
            EXPECT_EQ(hasBackground(page), isOwnLocked);
            EXPECT_EQ(hasBackground(5 - page), facingStays);
            book.history.Undo();
            EXPECT_EQ(hasBackground(page), !own.empty());
            EXPECT_TRUE(hasBackground(5 - page));
        }
    }

    // One that was dropped on the facing page is selected, and so meant. What is selected beside the paper
    // that stays would be deleted together with the cleared one.
    for (const bool isDropped : {false, true}) {
        EditedBook book(makeBook(6), 3);
        for (const int page : {2, 3}) {
            OvPicture background(paper, somewhere, false);
            background.setBackground(true);
            book.document.getPage(page).addObject(background);
        }
        const int photo =
            book.document.getPage(2).addObject(OvPicture("file:///photos/a.jpg", somewhere, false));
        // Page 3 is shown, but the selection is on page 2. If that is the background, page 2 is
        // the one that is cleared. If it is the photo, the shown page is, and the photo must no
        // longer be selected.
        book.spread.selectIndex(2, isDropped ? 0 : photo);
        submit<CanvasCmdSetBackground>(book.spread, CanvasCmdSetBackground::Mode::clear);
        const int cleared = isDropped ? 2 : 3;
        EXPECT_FALSE(book.document.getPage(cleared).hasBackground());
        EXPECT_TRUE(book.document.getPage(5 - cleared).hasBackground());
        EXPECT_TRUE(book.spread.getSelection(5 - cleared).empty());
    }

    EditedBook book;  // one over both pages
    const int index = book.document.getPage(2).addObject(OvPicture(paper, somewhere, false));
    book.document.spanObject(2, index, true, false);
    // Both halves are marked, and clearing from one page has to take the mark off both, or half a
    // background would be left.
    for (const int page : {2, 3}) book.document.getPage(page).getObject(0)->setBackground(true);
    EXPECT_TRUE(submit<CanvasCmdSetBackground>(book.spread, CanvasCmdSetBackground::Mode::clear));
    for (const int page : {2, 3}) EXPECT_FALSE(book.document.getPage(page).hasBackground());
}

TEST(Commands, OnceABackgroundIsClearedNothingElseIsSelectedOnEitherPage) {
    enum class Facing { bare, locked, full };
    // In none of the three can the facing page give anything up: it has no background, a locked
    // one, or one that finds no room among 24 photos. So the result hangs on the lock of the shown
    // page alone.
    for (const Facing facing : {Facing::bare, Facing::locked, Facing::full}) {
        for (const bool isOwnLocked : {false, true}) {
            SCOPED_TRACE(testing::Message() << int(facing) << (isOwnLocked ? ", nothing to clear" : ""));
            EditedBook book(makeBook(6), 3);
            const auto addBackground = [&](int page, bool isLocked) {
                OvPicture background = makePhoto("paper", somewhere);
                background.setBackground(true);
                background.lockSetOrClearBackground = isLocked;
                book.document.getPage(page).addObject(background);
            };
            addBackground(3, isOwnLocked);
            if (facing != Facing::bare) addBackground(2, facing == Facing::locked);
            for (int i = 0; facing == Facing::full && i < 24; ++i)
                book.document.getPage(2).addObject(makePhoto("x", elsewhere));
            book.add(2, "a", elsewhere);
            const auto before = book.spread.getSelection(2).members();
            EXPECT_EQ(submit<CanvasCmdSetBackground>(book.spread, CanvasCmdSetBackground::Mode::clear),
                      !isOwnLocked);
            // After clearing, just the photo that was the background is selected, on page 3. If
            // nothing was cleared the selection is left as it was.
            EXPECT_EQ(book.spread.getSelection(2).members(), isOwnLocked ? before : std::set<int32_t>());
            EXPECT_EQ(book.spread.getSelection(3).size(), isOwnLocked ? 0 : 1);
            // Without a step there is nothing to undo. With one, undoing must also bring back the
            // selection on the facing page.
            if (!isOwnLocked) book.history.Undo();
            EXPECT_EQ(book.spread.getSelection(2).members(), before);
        }
    }
}

TEST(Commands, APhotoInCmykIsAddedWithAWarningAndOneThatIsMissingWithout) {
    const wxString folder = wxGetHomeDir() + "/";
    photos::save(folder + "rgb.jpg", photos::makeJpeg({.width = 90, .height = 60}));
    Magick::Image image((folder + "rgb.jpg").utf8_string());
    image.colorSpace(Magick::CMYKColorspace);
    image.write((folder + "cmyk.jpg").utf8_string());

    EditedBook book;
    for (const wxString name : {"rgb", "missing", "cmyk"}) {
        // Checked before each photo, so the single notice at the end can only have come from the
        // last, the one in CMYK. The missing file is added to the page without a word.
        EXPECT_TRUE(book.notices.empty()) << "before " << name;
        OvPicture photo("file://" + folder + name + ".jpg", somewhere, false);
        photo.setRect(somewhere);
        auto command = std::make_unique<PicCmd>(book.spread, 2);
        command->addObject(photo);
        submitCommand(std::move(command));
    }
    EXPECT_EQ(book.names(2), "rgbmissingcmyk");
    ASSERT_EQ(book.notices.size(), 1u);
    EXPECT_TRUE(book.notices.front().Contains("CMYK"));
}

// An unknown product and a lock on new pages both make the command return false, with pages,
// product and the modified mark untouched.
TEST(Commands, WhatCannotBeDoneToTheBookIsNoStep) {
    EditedBook book;
    EXPECT_FALSE(submit<CanvasCmdConvertProduct>(book.spread, "Teapot"));
    book.document.lockAddNewPage = true;
    EXPECT_FALSE(submit<AddPagesAfterCmd>(book.spread, 1, 1));
    EXPECT_EQ(book.document.getNrPages(), 6);
    EXPECT_EQ(book.document.getDocType().getTypeName(), "Photobook");
    EXPECT_FALSE(book.document.isModified());
}

TEST(Pasting, ASpreadKeepsItsSidesAndAPageThatStandsAloneTakesItAll) {
    struct Case {
        std::vector<int> copied;
        int target;
        wxString pages;  // what lies on the pages 0 to 6 afterwards
    };
    // A single page goes onto the page shown, whichever side it came from. Two go onto the spread
    // shown, left to left and right to right, so 2 and 3 pasted at page 5 land on 4 and 5. The
    // pages 0, 1 and 6 stand alone and get both.
    for (const Case& c :
         {Case{{2}, 5, "|||||2|"}, Case{{3}, 4, "||||3||"}, Case{{2, 3}, 5, "||||2|3|"},
          Case{{2, 3}, 1, "|23|||||"}, Case{{2, 3}, 6, "||||||23"}, Case{{2, 3}, 0, "23||||||"}}) {
        EditedBook book;
        Clipboard clipboard;
        // Each photo is named after the page it comes from, so the result shows where it went.
        for (const int page : c.copied) book.add(page, wxString() << page, somewhere);
        cutSelection(book.spread, clipboard);
        book.spread.showPage(c.target, true);
        pasteClipboard(book.spread, clipboard);
        wxString pages = book.names(0);
        for (int page = 1; page <= 6; ++page) pages += "|" + book.names(page);
        EXPECT_EQ(pages, c.pages);
    }
}

TEST(Pasting, TwoPagesOnOneDontHideEachOther) {
    EditedBook book;
    Clipboard clipboard;
    for (const int page : {2, 3}) book.add(page, "a", somewhere);
    cutSelection(book.spread, clipboard);
    book.spread.showPage(6, true);
    // The two photos came from the same place on their pages, and both pairs go to page 6. Four
    // different x mean that neither the pair nor the second paste covers anything exactly.
    for (int times = 0; times < 2; ++times) pasteClipboard(book.spread, clipboard);
    std::set<double> places;
    for (const OvPageObject& object : book.document.getPage(6).objects()) places.insert(object.getRect().x);
    EXPECT_EQ(places.size(), 4u);
}

TEST(Pasting, APhotoOverTwoPagesComesWholeOntoOne) {
    for (const int page : {0, 1, 6}) {
        SCOPED_TRACE(page);
        EditedBook book;
        Clipboard clipboard;
        book.addSpanned(2, "s");
        cutSelection(book.spread, clipboard);
        book.spread.showPage(page, true);
        pasteClipboard(book.spread, clipboard);
        ASSERT_EQ(book.names(page), "s");
        const OvRect photo = book.find(page, "s").getRect(), area = book.document.getPageRectRelative(page);
        // The spanned photo is twice as wide as high and must stay so: scaled to the page, neither
        // cut at its edge nor reduced to one half.
        EXPECT_NEAR(photo.w / photo.h, 2, 0.01);
        EXPECT_GE(photo.x, area.x - 0.01);
        EXPECT_LE(photo.x + photo.w, area.x + area.w + 0.01);
        EXPECT_TRUE(spansAreWhole(book.document));
    }
}

TEST(Pasting, AProductWithoutDoublePagesTakesItAllOnThePageShown) {
    // Lives longer than the book it was filled from, which is gone at the end of the block, so
    // what is pasted must not depend on that book.
    Clipboard clipboard;
    {
        EditedBook book;
        book.addSpanned(2, "s");
        for (const int page : {2, 3}) book.add(page, wxString() << page, somewhere);
        cutSelection(book.spread, clipboard);
    }
    EditedBook calendar(makeBook(6), 4);
    calendar.document.setDocType(DocType::Calendar::MonthPerPage());
    pasteClipboard(calendar.spread, clipboard);
    // Page 4 gets the wide photo once, below the two others, and the pages beside it stay empty.
    EXPECT_EQ(calendar.names(3) + "|" + calendar.names(4) + "|" + calendar.names(5), "|s23|");
}

TEST(Pasting, AStickerFromABookLiesOnTheDaysOfACalendar) {
    Clipboard clipboard;
    {
        EditedBook book;
        book.add(2, "sticker", somewhere).setEmbellishment(true);
        clipboard.copySelection(book.spread);
    }
    EditedBook calendar(samples::makeProduct("Calendar::MonthPerPage", {})->createDocument(), 1, false);
    pasteClipboard(calendar.spread, clipboard);
    const int layer = calendar.find(1, "sticker").getItemKind();
    // Compares layers and not places: a day on the sticker's layer or above it could cover the
    // sticker.
    EXPECT_TRUE(std::ranges::none_of(calendar.document.getPage(1).objects(), [layer](const auto& object) {
        return object.getObjectType() == ObjectType::day && object.getItemKind() >= layer;
    }));
}

TEST(Pasting, APhotoOverTwoPagesStaysOverThemBesideOthers) {
    EditedBook book;
    Clipboard clipboard;
    book.addSpanned(2, "s");
    book.add(2, "a", somewhere);
    cutSelection(book.spread, clipboard);
    book.spread.showPage(5, true);
    pasteClipboard(book.spread, clipboard);
    // The second photo came from the left page and goes to the left one, 4, although 5 is shown;
    // the spanned one lies on both.
    EXPECT_EQ(book.names(4) + "|" + book.names(5), "sa|s");
    EXPECT_TRUE(spansAreWhole(book.document));
}

TEST(Pasting, APhotoOverTwoPagesIsCopiedOnceAndSpannedAgain) {
    EditedBook book;
    Clipboard clipboard;
    book.addSpanned(2, "s");
    clipboard.copySelection(book.spread);
    book.spread.setFacingView(false);
    book.spread.showPage(5, true);
    pasteClipboard(book.spread, clipboard);
    // One on each page. Had the two halves been copied as two photos and both been spanned again,
    // there would be four.
    EXPECT_EQ(book.names(4) + book.names(5), "ss");
    EXPECT_TRUE(isSpanned(book.find(5, "s")));
    EXPECT_TRUE(spansAreWhole(book.document));
}

TEST(Pasting, StacksBothPagesAsTheyWereWhateverWasClickedFirst) {
    EditedBook book;
    Clipboard clipboard;
    book.add(2, "a", somewhere);
    book.add(3, "b", somewhere);
    book.addSpanned(2, "s");
    book.add(3, "c", somewhere);
    book.add(5, makeText("T", elsewhere));
    book.spread.clearSelection();
    // Selects from the top down and on both pages in turn, the reverse of how they are stacked, so
    // an order taken from the clicks would show in the result.
    for (int index = 2; index >= 0; --index) {
        for (const int page : {2, 3}) book.spread.selectIndex(page, index);
    }
    clipboard.copySelection(book.spread);
    book.spread.showPage(4, true);
    pasteClipboard(book.spread, clipboard);
    // The photos keep their order on each page, and the spanned one is above a on the left and
    // between b and c on the right. The text that was already on page 5 stays on top of them.
    EXPECT_EQ(book.names(4) + "|" + book.names(5), "as|bscT");
    EXPECT_TRUE(spansAreWhole(book.document));
}

TEST(Pasting, CopiesFanOutUpToTheLimitOfThePageAndLeaveOutWhatIsLocked) {
    EditedBook book;
    Clipboard clipboard;
    book.add(2, "locked", elsewhere).lockCopy = true;
    book.add(2, "a", somewhere);
    clipboard.copySelection(book.spread);
    EXPECT_EQ(book.notices.size(), 1u);
    // Each paste moves on by 10 from the one before, so the copies start at 30, 40 and then 40,
    // 50.
    for (const double offset : {10, 20}) {
        pasteClipboard(book.spread, clipboard);
        EXPECT_TRUE(isNear(getFirstSelected(book.spread)->getRect(), {20 + offset, 30 + offset, 40, 20}));
    }
    // Two photos and two copies are there already, so 20 more make 24 and the last of the 21 is
    // refused with the notice.
    for (int i = 0; i < 21; ++i) pasteClipboard(book.spread, clipboard);
    EXPECT_EQ(book.document.getPage(2).getObjectCount(), 24);
    EXPECT_EQ(book.notices.back(), "There are too many photos on the page. The maximum number allowed is 24");
    // If the offset just kept growing, the 22nd copy would be at 30 + 220 = 250, below this limit,
    // so the fan has to start again higher up.
    EXPECT_LT(getFirstSelected(book.spread)->getRect().y, 200);
}

TEST(Pasting, ACopyOfALockedPhotoCanBeMovedAndRemoved) {
    EditedBook book;
    Clipboard clipboard;
    OvPageObject& photo = book.add(2, "a", somewhere);
    photo.lockMove = photo.lockDelete = photo.lockLayers = true;
    clipboard.copySelection(book.spread);
    book.spread.showPage(4, true);
    pasteClipboard(book.spread, clipboard);
    // Checked once after pasting and once after undo and redo, as the redo must not bring the copy
    // back with the locks of its original. The copy is looked up anew each time.
    for (const int step : {0, 1}) {
        const OvPageObject& copy = book.find(4, "a");
        EXPECT_TRUE(copy.canMoveFreely() && copy.canDelete() && copy.canChangeLayer()) << step;
        book.history.Undo();
        book.history.Redo();
    }
    EXPECT_TRUE(book.find(2, "a").lockMove);
}
