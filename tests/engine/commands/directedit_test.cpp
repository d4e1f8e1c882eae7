// What the user does by hand becomes one step of undo: drags, texts and drops.
#include "engine/commands/directedit.h"

#include "engine/commands/canvascmdapplytemplate.h"
#include "engine/commands/canvascmdmovepageobjects.h"
#include "engine/commands/dropactions.h"
#include "engine/commands/textediting.h"
#include "engine/editing/arranging.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/regions.h"
#include "engine/media/store.h"
#include "engine/model/document/covering.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/settings/appsettings.h"
#include "engine/templates/layouts.h"
#include "engine/values/rects.h"

using namespace Ov;

namespace {

// Gives each test a fresh book whose spread, document and history it uses directly. A test adds
// objects, which become selected without leaving a step of undo, then edits them as a user would
// and checks the pages, the count of steps and what undo and redo bring back.
class ByHand : public testing::Test, protected EditedBook {
protected:
    /// The selection, held by the first object of the page.
    bool move(double dx, double dy, int page = 2) {
        // The drag takes hold of object 0 but carries the whole selection, so that object must be
        // part of it. The result is false when the drag is refused.
        DirectEdit edit(spread);
        edit.startDrag({{Hit::Kind::body, page, 0}, {}})->step({dx, dy});
        return edit.finish();
    }
    // Plays the user in the text editor: it writes the text and confirms, or leaves the object
    // alone and gives up. The text is captured by value, since the editor outlives the argument.
    static TextEditor type(const wxString& text, bool confirms = true) {
        return [=](OvPageObject& object, OvPageObject*) {
            if (confirms) object.setText(text);
            return confirms;
        };
    }
    // Names run from "a" onwards, so a count above 26 would leave the letters. All have the same
    // size and lie at the origin; the drop decides where they go.
    static OvPage makePhotos(int count) {
        OvPage photos;
        for (int i = 0; i < count; ++i) photos.addObject(makePhoto(wxString(char('a' + i)), {0, 0, 60, 40}));
        return photos;
    }

    // Log messages of wxWidgets are held back for as long as this object lives, as a member for
    // the whole test.
    const wxLogNull m_quiet;  // the photos exist in name only
};

TEST_F(ByHand, APhotoEndsOnThePageOrThePagesWhereItLies) {
    // The photo reaches from 100 to 160. Moved by 10 it stays on its page, by 150 it reaches 310
    // and lies on both, by 300 it begins at 400 and has left the first one.
    const struct {
        double way;
        const char* pages;
        bool isCountedAnew;  // by the panel of layouts
    } cases[] = {{10, "a|", false}, {150, "a|a", true}, {300, "|a", true}};
    // Added once for all cases: the undo at the end of each round brings it back to its place,
    // which is where the next round starts.
    add(2, "a", {100, 50, 60, 40});
    for (const auto& wanted : cases) {
        ASSERT_TRUE(move(wanted.way, 0));
        // The pictures are reported as changed only if the photo came onto or left a page, not if
        // it merely moved on its own. Undo has to report the same as the move did.
        EXPECT_EQ(edited.pictures, wanted.isCountedAnew) << wanted.pages;
        EXPECT_EQ(names(2) + "|" + names(3), wanted.pages);
        EXPECT_TRUE(spansAreWhole(document));
        EXPECT_EQ(countSteps(), 1);
        history.Undo();
        EXPECT_EQ(edited.pictures, wanted.isCountedAnew) << "back from " << wanted.pages;
        EXPECT_TRUE(isNear(find(2, "a").getRect(), {100, 50, 60, 40}));
        EXPECT_EQ(names(3), "");
    }
}

TEST_F(ByHand, WhatBleedsOffItsPageLeavesNoStripOnTheFacingOne) {
    // The edges at the gutter are at 287 and -10.
    const struct {
        int page;
        OvRect rect;
        double way;
        const char* pages;
    } cases[] = {{2, {-13, -13, 303, 216}, -0.5, "a|"}, {2, {100, 50, 190, 80}, 0.5, "a|"},
                 {3, {-13, -13, 303, 216}, 0.5, "|a"},  {3, {-13, 50, 190, 80}, -0.5, "|a"},
                 {2, {100, 50, 190, 80}, 5, "a|a"},     {2, {275, 50, 14, 80}, 0.5, "a|a"}};
    for (const auto& photo : cases) {
        // Pages are emptied directly and the selection is dropped with them, so that the next
        // photo is the only one that the nudge moves.
        document.getPage(2) = document.getPage(3) = {};
        spread.clearSelection();
        add(photo.page, "a", photo.rect);
        // The edit is opened before the nudge and finished after it; it is the finish that settles
        // on which pages the photo lies.
        DirectEdit edit(spread);
        nudge(spread, photo.way, 0);
        ASSERT_TRUE(edit.finish());
        EXPECT_EQ(names(2) + "|" + names(3), photo.pages) << photo.rect.toDisplayText();
    }
}

TEST_F(ByHand, APhotoThatFillsItsPageStaysThereWhenItIsTilted) {
    // Tilted by 30 degrees, the first photo reaches to about 324, far past the gutter at 287, and
    // still stays because it fills its page. The second ends at 284 when upright and at about 296
    // when tilted, which is enough to put it on both pages.
    const struct {
        OvRect rect;
        const char* pages;
    } cases[] = {{{-13, -13, 303, 216}, "a|"}, {{200, 50, 84, 70}, "a|a"}, {{100, 50, 220, 80}, "a|a"}};
    for (const auto& photo : cases) {
        document.getPage(2) = document.getPage(3) = {};
        spread.clearSelection();
        add(2, "a", photo.rect);
        turnSelection(spread, 30, true);
        EXPECT_EQ(names(2) + "|" + names(3), photo.pages) << photo.rect.toDisplayText();
    }
}

TEST_F(ByHand, WhatMayNotLieOnBothPagesGoesToTheFacingOne) {
    // Three objects that may not span: a photo locked to one page, a text and an empty place. All
    // are selected, so one drag has to carry them over together.
    add(2, "a", {100, 50, 60, 40}).lockSpanPages = true;
    add(2, makeText("words", {100, 120, 60, 10}));
    add(2, PageObjects::PicturePlaceHolder({100, 150, 60, 40}));
    ASSERT_TRUE(move(300, 5));
    EXPECT_TRUE(document.getPage(2).isEmpty());
    ASSERT_EQ(document.getPage(3).getObjectCount(), 3);
    EXPECT_EQ(spread.getSelection().countSelected(), 3);
    const OvRect words = find(3, "words").getRect();  // as high as its line by now
    // The drag leads to x = 400 as page 2 counts it; the shift turns that into the coordinates of
    // page 3. The height is taken from the text itself, so only position and width are put to the
    // test.
    EXPECT_TRUE(isNear(words, {400 + shiftAcrossGutter(document, 2, 3), 125, 60, words.h}));
    EXPECT_EQ(countSteps(), 1);
    history.Undo();
    EXPECT_EQ(document.getPage(2).getObjectCount(), 3);
    EXPECT_TRUE(document.getPage(3).isEmpty());
    // The objects must be on page 3 again, and selected, for the drag back that follows.
    history.Redo();
    EXPECT_EQ(document.getPage(3).getObjectCount(), 3);

    ASSERT_TRUE(move(-300, 0, 3)) << "and back";
    EXPECT_EQ(document.getPage(2).getObjectCount(), 3);
    // From 100 to 800 is past the facing page too. The drag is refused and all three stay.
    EXPECT_FALSE(move(700, 0)) << "beyond both";
    EXPECT_EQ(document.getPage(2).getObjectCount(), 3);
}

TEST_F(ByHand, NothingOfTheSelectionMayLeaveThePage) {
    add(2, "a", {100, 50, 60, 40});
    // The photo ends at 160, so -170 brings its right edge to -10, the very edge of the page.
    EXPECT_FALSE(move(-170, 0)) << "it only touches the edge";
    add(3, "b", {100, 150, 60, 40});
    // The first photo would end at 150 and still be on its page, the second would begin at 210,
    // below its own. One that leaves is enough to refuse the move for both.
    EXPECT_FALSE(move(0, 60)) << "the one on the other page";
    EXPECT_EQ(reminders, std::vector<wxString>(2, "/Canvas/DragOffDontAsk"));
    EXPECT_TRUE(isNear(find(2, "a").getRect(), {100, 50, 60, 40}));
    EXPECT_EQ(names(2) + "|" + names(3), "a|b");
    EXPECT_EQ(countSteps(), 0);
    // A refused drag must not make the user save a document in which nothing has changed.
    EXPECT_FALSE(document.isModified());
}

TEST_F(ByHand, APhotoDraggedOverTheGutterOntoAnotherChangesPlacesWithIt) {
    const OvPageObject& target = add(3, "b", {100, 100, 40, 60});
    // Without this the target would be selected as well and would be dragged along with "a".
    spread.clearSelection();
    add(2, "a", {20, 20, 60, 40});
    // Alt is set to the opposite of the stored setting, so the two differ whatever the setting is
    // and the test does not depend on it.
    spread.setAltDrag(!AppSettings::getInstance().getReplaceMode());
    DirectEdit edit(spread);
    edit.startDrag({{Hit::Kind::body, 2, 0}, {}})->step({360, 90});
    // Finishing on a target exchanges the two instead of leaving the photo where the mouse let go:
    // each takes over the page and the rectangle of the other, sizes included.
    ASSERT_TRUE(edit.finishOn(3, target));
    EXPECT_EQ(names(2) + "|" + names(3), "b|a");
    EXPECT_TRUE(isNear(find(2, "b").getRect(), {20, 20, 60, 40}));
    EXPECT_TRUE(isNear(find(3, "a").getRect(), {100, 100, 40, 60}));
    history.Undo();
    EXPECT_EQ(names(2) + "|" + names(3), "a|b");
}

TEST_F(ByHand, APlaceStaysAsLargeAsThePhotoWasThatIsDraggedToAnother) {
    Media::Store::instance().rescanPackages();
    const OvRect other{100, 100, 60, 60};
    for (const FrameType& frame : {FrameType(OvColour(9, 9, 9), 2), FrameType("pkg://Gone/frame"),
                                   FrameType("pkg://StandardFrames3/Torn-Paper-Frame")}) {
        for (const int page : {2, 3}) {
            document.getPage(2) = document.getPage(3) = {};
            OvPageObject& photo = add(2, "a", {20, 20, 60, 40});
            photo.setFrameType(frame);
            // Measured with the frame and before the move, because the place left behind has to be
            // as large as photo and frame were together.
            const OvRect room = photo.getFramedRect();
            add(page, PageObjects::PicturePlaceHolder(other));
            auto command = std::make_unique<CanvasCmdMovePageObjects>(spread);
            command->setSource(2, 0);
            // On page 2 the place was added after the photo and has index 1; on page 3 it is the
            // only object.
            command->setDestination(page, page == 2 ? 1 : 0);
            ASSERT_TRUE(submitCommand(std::move(command)));
            EXPECT_TRUE(isNear(find(page, "a").getFramedRect(), other));
            // The photo has gone to its new place, so the first object of page 2 is now the empty
            // place it left, in both rounds.
            const OvPageObject& left = *document.getPage(2).getObject(0);
            EXPECT_TRUE(left.isPlaceholder() && isNear(left.getFramedRect(), room)) << frame.path << page;
        }
    }
}

TEST_F(ByHand, TheEmptyPlaceOfABackgroundTakesNoPhotoThatIsMoved) {
    PageObjects::PicturePlaceHolder place({0, 0, 200, 200});
    add(2, "a", {20, 20, 60, 40});
    // The place is the same in both checks and only the background flag differs, so neither its
    // size nor the selection can explain the refusal.
    EXPECT_TRUE(canDropSelectionOn(spread, place));
    place.setBackground(true);
    EXPECT_FALSE(canDropSelectionOn(spread, place));
}

TEST_F(ByHand, ADragThatOutlivesItsProjectLeavesTheNextOneAlone) {
    const auto first = windowDocument();
    add(2, "a", {20, 20, 60, 40});
    DirectEdit edit(spread);
    // The drag is still open when the window gets another document. Cancelling it then must not
    // put the photo "a" onto page 2 of the new one.
    setWindowDocument(makeBook(6));
    edit.cancel();
    EXPECT_TRUE(windowDocument()->getPage(2).isEmpty());
}

TEST_F(ByHand, ANewTextIsOneStepAndAnEmptyOneLeavesNothing) {
    addTextBox(spread, 2, {10, 10, 80, 5}, type("abc"));
    history.Undo();
    EXPECT_EQ(names(2), "");
    history.Redo();
    EXPECT_EQ(names(2), "abc");
    for (const TextEditor& editor : {type(" \n"), type("never", false)}) {
        addTextBox(spread, 2, {10, 30, 80, 5}, editor);
        // If the abandoned box had left a step behind, redo would bring it back and the page would
        // hold two objects.
        history.Redo();
        EXPECT_EQ(document.getPage(2).getObjectCount(), 1);
    }
    // This box ends at x = -20 and misses the page entirely; the next one lies on the page but
    // adding text is locked. Neither leaves an object.
    addTextBox(spread, 2, {-100, 30, 80, 5}, type("beside the page"));
    document.lockAddTextToPage = true;
    addTextBox(spread, 2, {10, 30, 80, 5}, type("locked"));
    EXPECT_EQ(names(2), "abc");
}

TEST_F(ByHand, ANewTextThatIsGivenUpLeavesTheStepsThatCanBeRedone) {
    add(2, "a", {20, 20, 60, 40});
    ASSERT_TRUE(move(10, 5));
    // The move can now be redone. A new step would drop it, so a text that is given up must not
    // become a step, not even for a moment.
    history.Undo();
    // The move and its undo may have set the flag, so it is cleared to show that the text editor
    // does not set it.
    document.setModified(false);
    for (const TextEditor& editor : {type(""), type("never", false)}) {
        addTextBox(spread, 2, {10, 100, 80, 5}, editor);
        EXPECT_EQ(names(2), "a");
        EXPECT_FALSE(document.isModified());
    }
    history.Redo();
    EXPECT_TRUE(isNear(find(2, "a").getRect(), {30, 25, 60, 40}));
}

TEST_F(ByHand, EmptyingATextDeletesThatTextAlone) {
    add(2, "a", {20, 20, 60, 40});
    add(2, makeText("words", {10, 10, 80, 5}));
    // Giving up is not the same as confirming an empty text: the first leaves the words and no
    // step, the second removes them.
    editText(spread, 2, 1, type("other", false));
    EXPECT_EQ(countSteps(), 0);
    editText(spread, 2, 1, type(""));
    // The photo was selected along with the text, yet it stays: the text that was edited is
    // deleted, not the selection.
    EXPECT_EQ(names(2), "a");
    EXPECT_EQ(countSteps(), 1);
    history.Undo();
    EXPECT_EQ(names(2), "awords");

    // A text with a default survives being emptied, since the default can stand in for it. The
    // photo at index 0 is not removed by an empty text either.
    document.getPage(2).getObject(1)->setDefaultText("Your words here");
    for (const int index : {0, 1}) editText(spread, 2, index, type(""));
    EXPECT_EQ(document.getPage(2).getObjectCount(), 2);
}

TEST_F(ByHand, DroppedPhotosCascadeFromTheDropPoint) {
    OvPage photos = makePhotos(3);
    photos.getObject(1)->setQuarterRotation(90);
    dropPhotos(spread, 3, photos, {100, 80}, -1);
    // The first photo is centred on the drop point, 100 and 80. The corners of the next ones are
    // 10 further right and down each time; for the turned one that is the corner of its bounds as
    // seen, 40 wide and 60 high.
    EXPECT_TRUE(isNear(find(3, "a").getRect(), {70, 60, 60, 40}));
    EXPECT_TRUE(isNear(find(3, "b").getQuarterTurnBounds(true), {80, 70, 40, 60}));
    EXPECT_TRUE(isNear(find(3, "c").getRect(), {90, 80, 60, 40}));
    EXPECT_EQ(countSteps(), 1);
}

TEST_F(ByHand, TenDroppedPhotosStayInTheSafeAreaAndTheFirstLiesOnTop) {
    dropPhotos(spread, 3, makePhotos(10), {100, 80}, -1);
    // Names are listed from the lowest object to the topmost, so the first photo comes last.
    EXPECT_EQ(names(3), "jihgfedcba");
    const OvRect safe = getLayoutRegionRect(document, 3, *document.getPage(3).getObject(0));
    std::set<std::pair<double, double>> places;
    for (const OvPageObject& photo : document.getPage(3).objects()) {
        const OvRect rect = photo.getRect();
        EXPECT_TRUE(isInside(safe, {rect.x, rect.y}) && isInside(safe, {rect.x + rect.w, rect.y + rect.h}));
        // Rounded corners go into a set, so two photos in the same spot would count once and the
        // size would fall below ten.
        places.emplace(std::lround(rect.x), std::lround(rect.y));
    }
    EXPECT_EQ(places.size(), 10u);
}

TEST_F(ByHand, PhotosAddedWithoutAPointFillTheEmptyPlacesInTheirOrder) {
    add(3, PageObjects::PicturePlaceHolder({10, 10, 60, 40}));
    add(3, PageObjects::PicturePlaceHolder({85, 15, 50, 30}));  // nobody would see a photo there
    add(3, "x", {80, 10, 60, 40});
    add(3, PageObjects::PicturePlaceHolder({150, 10, 60, 40}));
    addPhotos(spread, 3, makePhotos(3));
    EXPECT_TRUE(isNear(find(3, "a").getRect(), {10, 10, 60, 40}));
    EXPECT_TRUE(isNear(find(3, "b").getRect(), {150, 10, 60, 40}));
    // A photo takes the rank of the place it fills, so "a" stays below "x". The covered place is
    // passed over, and "c", for which no visible one is left, comes on top.
    EXPECT_EQ(names(3), "axbc");
    EXPECT_EQ(countSteps(), 1);
}

TEST_F(ByHand, PhotosThatFillALayoutAsOneReadsKeepTheirOrderInTheNextOne) {
    const OvRect places[] = {{0, 0, 60, 40}, {100, 1, 60, 40}, {0, 80, 60, 40}, {100, 80, 60, 40}};
    // The places are handed over out of their reading order, and one of the upper row lies 1 lower
    // than its neighbour. Photos must follow the rows as one reads them, neither the list nor the
    // exact height.
    const Template::Doc layout = makeTemplate({places[1], places[0], places[2], places[3]});
    const Template::Doc next =
        makeTemplate({{0, 0, 60, 40}, {70, 0, 60, 40}, {140, 0, 60, 40}, {210, 0, 60, 40}});
    for (const bool together : {true, false}) {
        submit<CanvasCmdApplyTemplate>(spread, 2, layout, false);
        for (int i = 0; i < 4 && !together; ++i) {
            // Looks for the place by its rectangle, because the indices follow the layout and not
            // the reading order. The search has no end of its own and relies on the layout having
            // put each place on the page.
            int index = 0;
            while (!isNear(spread.getObject(2, index)->getRect(), places[i])) ++index;
            OvPage photo;
            photo.addObject(*makePhotos(4).getObject(i));
            dropPhotos(spread, 2, photo, centreOf(places[i]), index);
        }
        if (together) addPhotos(spread, 2, makePhotos(4));
        EXPECT_EQ(names(2), "dcba") << "as the list of all photos has them, too";
        for (int i = 0; i < 4; ++i)
            EXPECT_TRUE(isNear(find(2, wxString(char('a' + i))).getRect(), places[i])) << together;
        // In a single row, the photos "a" to "d" have to begin at 0, 70, 140 and 210, which shows
        // whether their order outlasted the change of layout.
        submit<CanvasCmdApplyTemplate>(spread, 2, next, false);
        for (int i = 0; i < 4; ++i)
            EXPECT_NEAR(find(2, wxString(char('a' + i))).getRect().x, 70 * i, 0.1) << together;
        while (history.Undo()) continue;
        // All steps are taken back, so the second way of filling the layout starts from an empty
        // page as well.
        EXPECT_TRUE(document.getPage(2).isEmpty());
    }
}

TEST_F(ByHand, OnlyTheUserPutsPhotosIntoTheDaysOfACalendar) {
    add(3, PageObjects::PicturePlaceHolder({10, 10, 120, 80}));
    add(3, PageObjects::PicturePlaceHolder({10, 120, 30, 20}, ObjectType::day));
    add(3, PageObjects::PicturePlaceHolder({50, 120, 10, 10}, ObjectType::smallPhoto));
    const auto countFreeDays = [this] {
        return std::ranges::count_if(document.getPage(3).objects(), &OvPageObject::isPlaceholder);
    };
    dropPhotos(spread, 3, makePhotos(2), {70, 50}, 0);
    EXPECT_TRUE(isNear(find(3, "a").getRect(), {10, 10, 120, 80}));
    // The second photo found no ordinary place left and still did not go into a day: both small
    // places remain empty.
    EXPECT_EQ(countFreeDays(), 2);
    history.Undo();
    // Dropped on the day itself, index 1, the photo does go in.
    dropPhotos(spread, 3, makePhotos(1), {25, 130}, 1);
    EXPECT_TRUE(isNear(find(3, "a").getRect(), {10, 120, 30, 20}));
}

TEST_F(ByHand, PhotosDroppedOnOnePlaceFillTheFreeOnesTooAndHideNone) {
    const OvRect places[] = {{20, 20, 30, 20}, {130, 90, 30, 20}, {220, 20, 30, 20}};
    for (const int count : {2, 3, 5}) {
        document.getPage(3) = {};
        for (const OvRect& place : places) add(3, PageObjects::PicturePlaceHolder(place));
        dropPhotos(spread, 3, makePhotos(count), {145, 100}, 1);
        // The place under the mouse comes first, then the free ones in their order: "a" goes to
        // the middle one, "b" and "c" to the first and the last. With two photos the last one
        // stays empty.
        EXPECT_TRUE(isNear(find(3, "a").getRect(), places[1]));
        EXPECT_TRUE(isNear(find(3, "b").getRect(), places[0]));
        if (count > 2) {
            EXPECT_TRUE(isNear(find(3, "c").getRect(), places[2]));
        }
        for (const wxString added : {"d", "e"}) {
            for (const wxString name : {"a", "b", "c"}) {
                // Only with five photos are there two without a place. Each of them may cover at
                // most nine tenths of a placed one, 540 of its 600 square millimetres.
                if (count < 5) continue;
                const OvRect hidden = commonPart(find(3, added).getRect(), find(3, name).getRect());
                EXPECT_FALSE(hasArea(hidden) && hidden.w * hidden.h > 0.9 * 30 * 20) << name << added;
            }
        }
        history.Undo();
        EXPECT_EQ(names(3), "");
        // One undo takes back the whole drop, and the three places are there again, empty and
        // without names.
        EXPECT_EQ(document.getPage(3).getObjectCount(), 3);
    }
}

TEST_F(ByHand, PhotosAddedOneAfterTheOtherHideNoneBefore) {
    for (int i = 0; i < 12; ++i) {
        OvPage photo;  // of telephones first, then of a camera
        // The first five are 18 wide and the later ones 60, so a later photo could swallow an
        // earlier one whole. Each is added by a call of its own and has to take account of what
        // already lies there.
        photo.addObject(makePhoto(wxString(char('a' + i)), {0, 0, i < 5 ? 18.0 : 60.0, 40}));
        addPhotos(spread, 3, photo);
        const OvRect added = find(3, wxString(char('a' + i))).getRect();
        for (int before = 0; before < i; ++before) {
            const wxString name(char('a' + before));
            EXPECT_FALSE(encloses(grown(added, 0.1), find(3, name).getRect())) << name << " below " << i;
        }
    }
}

TEST_F(ByHand, AddedPhotosStayInTheSafeAreaAndApart) {
    Media::Store::instance().rescanPackages();
    const FrameType polaroid("pkg://StandardFrames1/Polaroid");
    for (const auto& [size, frame] : {std::pair(OvRect(0, 0, 120, 80), FrameType()),
                                      {OvRect(0, 0, 80, 180), FrameType()},
                                      {OvRect(0, 0, 120, 80), polaroid},
                                      {OvRect(0, 0, 300, 120), FrameType()}}) {
        document.getPage(3).flush();
        OvPage photos;
        for (int i = 0; i < 5; ++i) {
            OvPicture photo = makePhoto(wxString(char('a' + i)), size);
            photo.setFrameType(frame);
            photos.addObject(photo);
        }
        addPhotos(spread, 3, photos);
        const OvRect safe = getLayoutRegionRect(document, 3, *photos.getObject(0));
        std::set<std::pair<double, double>> places;
        for (const OvPageObject& photo : document.getPage(3).objects()) {
            const OvRect rect = photo.getFramedRect();
            // A photo wider than the safe area cannot fit into it and is only held to the last
            // check, that no two begin in the same spot.
            EXPECT_TRUE(rect.w > safe.w || encloses(grown(safe, 0.01), rect)) << rect.toText();
            places.emplace(std::lround(rect.x), std::lround(rect.y));
        }
        EXPECT_EQ(places.size(), 5u);
    }
}

TEST_F(ByHand, RibbonsAddedOneAfterTheOtherLieBesideEachOther) {
    std::vector<OvRect> others;
    for (int i = 0; i < 5; ++i) {
        OvPicture ribbon = makePhoto("ribbon", {0, 0, 150, 30});
        ribbon.setEmbellishment(true);
        // The point found for the next ribbon becomes a rectangle around it, and the ribbon is
        // then really added, so that the next search sees it. Up to a fifth may be covered by the
        // earlier ones.
        ribbon.setRect(getDroppedRect(ribbon, getPlaceForNext(spread, 3, ribbon)));
        EXPECT_LT(coveredShare(ribbon.getRect(), others), 0.2) << i;
        others.push_back(add(3, ribbon).getRect());
    }
}

TEST_F(ByHand, SeveralAddedPhotosDoNotHideASmallOneTogether) {
    const OvRect safe = getLayoutRegionRect(document, 3, *makePhotos(1).getObject(0));
    const Point middle = centreOf(safe);
    // Close to the middle of the page, where added photos are likely to meet it.
    const OvRect small{middle.x - 3, middle.y + 20, 24, 24};
    add(3, "x", small);
    addPhotos(spread, 3, makePhotos(4));
    std::vector<OvRect> above;
    for (const wxString name : {"a", "b", "c", "d"}) above.push_back(find(3, name).getRect());
    // Each photo might leave enough of the small one free while all of them together bury it, so
    // the share is measured against the four at once.
    EXPECT_LT(coveredShare(small, above), 0.8);
}

TEST_F(ByHand, AnAddedPhotoLeavesWordsFreeUnlessAnotherPhotoWouldVanish) {
    const OvRect safe = getLayoutRegionRect(document, 3, *makePhotos(1).getObject(0));
    const Point middle = centreOf(safe);
    // The second one lies under the frame alone.
    for (const auto& [below, frame] : {std::pair(-5, FrameType()), {22, FrameType(OvColour(), 10)}}) {
        document.getPage(3).flush();
        const OvRect title{middle.x - 50, middle.y + below, 100, 6};
        add(3, makeText("Our summer in Italy", title));
        OvPicture ribbon = makePhoto("ribbon", {0, 0, 60, 40});
        ribbon.setEmbellishment(true);
        // An embellishment is not moved off the words as a photo is: its place remains at middle
        // height.
        EXPECT_EQ(getPlaceForNext(spread, 3, ribbon).y, middle.y) << "it may be made to write on";
        OvPage photos = makePhotos(3);
        for (OvPageObject& photo : photos.objects()) photo.setFrameType(frame);
        addPhotos(spread, 3, photos);
        for (const wxString name : {"a", "b", "c"})
            EXPECT_FALSE(overlaps(find(3, name).getFramedRect(), title)) << name << below;
    }

    // A large one is off these words only where it hides four fifths of the small one.
    document.getPage(3).flush();
    // At the top of the safe area the large photo ends 60 above the bottom and clears these words,
    // which begin at 55. But there it covers 16 of the 20 mm of the small photo, four fifths, so
    // it has to move down and over the words.
    add(3, makeText("Our summer in Italy", {safe.x, safe.y + safe.h - 55, safe.w, 10}));
    const OvRect small = add(3, "x", {middle.x - 15, safe.y - 4, 30, 20}).getRect();
    OvPage large;
    large.addObject(makePhoto("a", {0, 0, safe.w, safe.h - 60}));
    addPhotos(spread, 3, large);
    EXPECT_LT(coveredShare(small, {find(3, "a").getRect()}), 0.7);
}

TEST_F(ByHand, APageTakesTwentyFourPhotosAndADropOfNoneIsNothing) {
    // Put there directly, so the twenty photos are not a step of undo.
    document.getPage(2) = makePhotos(20);
    dropPhotos(spread, 2, {}, {50, 50}, -1);
    // Twenty and five make 25, so the whole drop is refused and no part of it is added. The single
    // notice also shows that the empty drop before it passed in silence.
    dropPhotos(spread, 2, makePhotos(5), {50, 50}, -1);
    EXPECT_EQ(notices, std::vector<wxString>{
                           "There are too many photos on the page. The maximum number allowed is 24"});
    EXPECT_EQ(countSteps(), 0);
    dropPhotos(spread, 2, makePhotos(4), {50, 50}, -1);
    EXPECT_EQ(document.getPage(2).getObjectCount(), 24);
    spread.setAltDrag(!AppSettings::getInstance().getReplaceMode());
    // The page is full, yet this drop is accepted: the photo replaces the one at index 7 and the
    // count stays at 24.
    dropPhotos(spread, 2, makePhotos(1), {50, 50}, 7);
    EXPECT_EQ(countSteps(), 2) << "it takes the place of another";
    EXPECT_EQ(document.getPage(2).getObjectCount(), 24);
}

}  // namespace
