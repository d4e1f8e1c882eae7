// The commands that put content of the packages on a page.
#include "engine/commands/bookbackgroundscmd.h"
#include "engine/commands/canvascmdapplyframe.h"
#include "engine/commands/canvascmdapplytemplate.h"
#include "engine/commands/canvascmdsetbackground.h"
#include "engine/commands/edits.h"
#include "engine/commands/mediaitemaddcmd.h"
#include "engine/editing/arranging.h"
#include "engine/image/image.h"
#include "engine/media/picframe.h"
#include "engine/media/store.h"
#include "engine/model/document/pagewords.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/page/decoration.h"
#include "engine/settings/appsettings.h"
#include "engine/templates/layouts.h"
#include "engine/templates/store.h"
#include "engine/values/rects.h"
#include "support/sampleprojects.h"

using namespace Ov;

namespace {

// Shared by the template tests as the place for a photo, 150 wide and 100 high. A few tests
// further down declare a local of the same name, and there the local one counts.
const OvRect place(20, 30, 150, 100);

// The packages are scanned before any reference is looked up, so an item can be found whichever
// test ran first. The items keep the order of the references.
DroppedItemList itemsOf(const std::vector<wxString>& references) {
    Media::Store::instance().rescanPackages();
    DroppedItemList items;
    for (const wxString& reference : references) items.add(Media::Store::instance().getItemByText(reference));
    return items;
}

TEST(BookBackgrounds, ReplacePapersButNoPhotos) {
    EditedBook book;
    // Works on the document directly, so none of this setup is a step in the history. Page 3 gets
    // no background here, which is why its name is expected to be empty once the command is
    // undone.
    const auto setBackground = [&book](int page, const wxString& location) {
        OvPicture background(location, {0, 0, 90, 60}, false);
        background.setBackground(true);
        book.document.getPage(page).addObject(background);
    };
    setBackground(0, "file:///photos/title.jpg");
    setBackground(1, "file:///photos/dunes.jpg");
    setBackground(2, "pkg://Papers/old.jpg");
    // The words belong to the photo object itself. They would be lost if the command put a new
    // picture in its place, even one with the same file.
    book.document.getPage(1).getObject(0)->setText("Our dunes");
    ASSERT_TRUE(
        submit<BookBackgroundsCmd>(book.spread, OvPicture("pkg://Papers/new.jpg", {0, 0, 9, 6}, false)));
    // The three rounds see the state after the command, after an undo and after a redo. The last
    // line of the loop moves on to the next state: from false it undoes, from true it redoes.
    // After the third round the command is left undone, which nothing below relies on.
    for (const bool isUndone : {false, true, false}) {
        EXPECT_EQ(book.names(0), "title");
        EXPECT_EQ(book.names(1), "dunes");
        EXPECT_EQ(book.document.getPage(1).getObject(0)->getText(), "Our dunes");
        EXPECT_EQ(book.names(2), isUndone ? "old" : "new");
        EXPECT_EQ(book.names(3), isUndone ? "" : "new");
        isUndone ? book.history.Redo() : book.history.Undo();
    }
}

TEST(ApplyTemplate, IsOneStepAndKeepsPhotosOverTwoPages) {
    EditedBook book;
    book.add(2, "a", {0, 0, 60, 40});
    book.addSpanned(2, "s");
    // Two photos stand against two places, and the text has none in this layout. One of the photos
    // runs over two pages, so changing page 2 also concerns the page beside it.
    book.add(2, makeText("Dawn", {0, 80, 100, 10}));
    ASSERT_TRUE(
        submit<CanvasCmdApplyTemplate>(book.spread, 2, makeTemplate({place, {200, 150, 20, 20}}), true));
    EXPECT_FALSE(overlaps(book.find(2, "a").getRect(), book.find(2, "s").getRect())) << "both are seen";
    EXPECT_TRUE(spansAreWhole(book.document));
    // A single undo has to bring back the first rectangle, which holds only if the whole template
    // was one step.
    book.history.Undo();
    EXPECT_TRUE(isNear(book.find(2, "a").getRect(), {0, 0, 60, 40}));

    // With the lock set the command has to refuse, and submit reports that by returning false.
    book.document.lockApplyTemplateToPage = true;
    EXPECT_FALSE(submit<CanvasCmdApplyTemplate>(book.spread, 2, makeTemplate({place}), false));
}

TEST(ApplyTemplate, ALockGivenAfterwardsStaysWhenThisAndAnOlderStepAreTakenBack) {
    EditedBook book;
    book.add(2, "a", {0, 0, 60, 40});
    book.add(2, "b", {100, 0, 60, 40});
    // Turning the photos comes first, so that the history holds an older step below the template.
    // Both steps concern the same two photos.
    ASSERT_TRUE(changePages(book.spread, turnSelection, 90, true));
    ASSERT_TRUE(
        submit<CanvasCmdApplyTemplate>(book.spread, 2, makeTemplate({place, {200, 150, 20, 20}}), false));
    // Set on the object and not through a command, so the history knows nothing of it. An undo
    // that put back whole stored objects would wipe it out.
    book.find(2, "a").lockMove = true;
    // Step 0 takes back the template and step 1 the turning. Photo b was never locked and shows
    // that the lock isn't spread to its neighbour.
    for (int step = 0; step < 2; ++step) {
        book.history.Undo();
        EXPECT_TRUE(book.find(2, "a").lockMove) << step;
        EXPECT_FALSE(book.find(2, "b").lockMove) << step;
    }
}

TEST(ApplyTemplate, OnACoverItChangesItsOwnHalfOnly) {
    // The cover is one stored page with two halves: -1 is the back, left of zero, and 0 the front.
    // Both photos therefore lie on page 0, and only their x tells which half they belong to.
    for (const int half : {-1, 0}) {
        EditedBook book(makeBook(2), half);
        book.document.getPage(0).addObject(makePhoto("back", {-200, 0, 60, 40}));
        book.document.getPage(0).addObject(makePhoto("front", {100, 0, 60, 40}));
        submit<CanvasCmdApplyTemplate>(book.spread, half, makeTemplate({place}), false);
        EXPECT_EQ(book.document.getPage(0).getObjectCount(), 2);
        // The template's place starts at x 20 of its own half. The back half starts 297 further
        // left, so the photo is expected at 20 - 297 = -277. As half is -1 or 0, it also serves as
        // the condition: true for the back, false for the front.
        EXPECT_TRUE(isNear(book.find(0, "back").getRect(),
                           half ? OvRect(-277, 30, 150, 100) : OvRect(-200, 0, 60, 40)));
        EXPECT_TRUE(isNear(book.find(0, "front").getRect(), half ? OvRect(100, 0, 60, 40) : place));
    }
}

TEST(ApplyTemplate, OnAReadyMadeCoverItKeepsToTheWindowAndABackgroundDoesNot) {
    const TestBook installsProducts;
    const PageFormat format(PageFormat::landscape, 2);
    EditedBook book(samples::makeProduct("KVW::WindowedPhotobook", format)->createDocument(), 0, false);
    book.document.setExportSize(ExportSize::a4);
    Template::Doc layout = makeTemplate({place});
    // The place is stretched over the safe area of the layout, so it isn't fitted to this cover's
    // window beforehand. Keeping the photo inside the window is left to the command.
    layout.page.getObject(0)->setRect(layout.area.safe);
    OvPicture paper = makePhoto("paper", book.document.getPageRectRelative(0, true));
    paper.setBackground(true);
    book.document.getPage(0).addObject(paper);
    book.document.getPage(0).addObject(makePhoto("a", {0, 0, 60, 40}));
    submit<CanvasCmdApplyTemplate>(book.spread, 0, layout, false);
    // Needs a product that has a window on its front cover, as the result is dereferenced at once.
    const OvRect window = *findWindowRelative(book.document, 0);
    EXPECT_TRUE(encloses(window, book.find(0, "a").getRect())) << book.find(0, "a").getRect().toDisplayText();
    // The check runs the other way round from the one for the photo: here the paper must enclose
    // the page, so it may not have been cut down to the window.
    EXPECT_TRUE(encloses(book.find(0, "paper").getRect(), book.document.getPageRectRelative(0)));
}

TEST(ApplyTemplate, AThinLineStandsNowhereBesideTheSpine) {
    const struct {
        const char* product;
        int page;
        double width;
        // With fills the template's place covers the bleed, otherwise it is the ordinary place
        // away from the edges. lineStays is what is expected of the frame. On the cover of the
        // photobook a line of 2.5 is dropped when the photo fills its half, but stays when the
        // photo doesn't, or when the line is 8 wide.
        bool fills, lineStays;
    } cases[] = {{"Photobook", 0, 2.5, true, false}, {"Photobook", -1, 2.5, true, false},
                 {"Photobook", 0, 2.5, false, true}, {"Photobook", 0, 8, true, true},  // a margin
                 {"Photobook", 2, 2.5, true, true},  // in the bleed, for the next layout
                 {"Scrapbook", 0, 5, true, true}};   // no spine: it is seen on all sides
    for (const auto& [product, page, width, fills, lineStays] : cases) {
        SCOPED_TRACE(testing::Message() << product << ", page " << page << ", " << width << " mm, " << fills);
        auto document = makeBook(4);
        document->setDocType(
            *DocType::Base::docType(product, PageFormat(PageFormat::landscape, 2), PhotoSortOrder::none));
        EditedBook book(std::move(document), page);
        // The back cover is addressed as page -1 but kept on page 0. The command and the page
        // rectangle take the addressed number, while adding and finding objects take the stored
        // one.
        const int stored = std::max(0, page);
        const OvRect half = book.document.getPageRectRelative(page);
        // Placed from the left edge of the half, so that on the back cover too the photo lies in
        // the half that the template changes.
        book.add(stored, "a", {half.x + 20, 30, 60, 40}).setFrameType({OvColour(255, 255, 255), width});
        Template::Doc layout = makeTemplate({place});
        if (fills) layout.page.getObject(0)->setRect(layout.area.bleed);
        submit<CanvasCmdApplyTemplate>(book.spread, page, layout, false);
        const OvPageObject& photo = book.find(stored, "a");
        EXPECT_EQ(photo.hasFrame(), lineStays);
        // Without fills there is nothing to check. With it the photo and its frame together must
        // still cover the half, whether the line was dropped or kept; 0.01 allows for rounding.
        EXPECT_TRUE(!fills || encloses(grown(photo.getFramedRect(), 0.01), half));
        // Where the line was dropped, this shows that the frame went in the same step as the
        // layout and comes back with it.
        book.history.Undo();
        EXPECT_TRUE(book.find(stored, "a").hasFrame());
    }
}

TEST(ApplyTemplate, AGreetingTakesTheRoomThatPhotosWithoutAPlaceLeaveIt) {
    const TestBook installsProducts;
    Media::Store::instance().rescanPackages();
    const PageFormat format(PageFormat::square, 2);
    const auto product = samples::makeProduct("GiftCard::SquareLeftBound", format);
    EditedBook card(product->createDocument(), 1, false);
    // Four photos, so that a layout with fewer places leaves some of them over. Those are the ones
    // that could end up on the greeting.
    for (const char* name : {"a", "b", "c", "d"}) card.add(1, name, {0, 0, 60, 40});
    // Nothing is undone between the layouts, so each one starts from what the one before it left
    // on the card.
    for (const auto& layout : Template::Store().templatesFor(format.orientation, *product)) {
        ASSERT_TRUE(submit<CanvasCmdApplyTemplate>(card.spread, 1, *layout, false));
        const OvPage page = card.document.getPage(1);
        for (const OvPageObject& greeting : page.objects()) {
            if (!greeting.isText()) continue;
            for (const char* name : {"a", "b", "c", "d"}) {
                // Each greeting is compared with all four photos, not just with those that got a
                // place in the layout.
                EXPECT_FALSE(overlaps(card.find(1, name).getRect(), greeting.getBoundsAt({})))
                    << greeting.getText() << " lies on " << name;
            }
        }
    }
}

TEST(ApplyTemplate, TheUsersWordsGoOnlyForTheTemplatesAndOnlyWhenThatWasAgreed) {
    const struct {
        bool templateHasText, agreed;
        wxString expected;
    } cases[] = {{false, true, "mine"}, {true, false, "mine"}, {true, true, "theirs"}};
    for (const auto& [templateHasText, agreed, expected] : cases) {
        EditedBook book;
        book.add(2, makeText("mine", place));
        Template::Doc layout = makeTemplate({place});
        if (templateHasText) layout.page.addObject(makeText("theirs", place));
        // The page holds a text in all three cases, so the question depends on the template alone:
        // it is needed exactly when the template brings words of its own.
        EXPECT_EQ(CanvasCmdApplyTemplate::needsTextQuestion(book.document, 2, layout), templateHasText);
        // The settings are one shared instance and outlive the test. The answer therefore has to
        // be set before each submit, also when it is false.
        AppSettings::getInstance().setReplaceTextOnPageWithTemplateText(agreed);
        submit<CanvasCmdApplyTemplate>(book.spread, 2, layout, false);
        // The names of the whole page are compared, so the test also fails if both texts are there
        // or neither is.
        EXPECT_EQ(book.names(2), expected);
    }
}

TEST(ApplyTemplate, AnotherLayoutLeavesTheTitleOfTheCoverFree) {
    // The place called above ends at y 90, and below ends at 170. A title at 150 or 110 is thus
    // clear of the first and covered by the second. The last rectangle covers the page and more,
    // which leaves no room to move to.
    const OvRect above{60, 20, 150, 70}, below{60, 20, 150, 150}, whole{-13, -13, 303, 216};
    const struct {
        const char* why;
        OvRect before, place;
        double titleAt;
        bool isMoved;
    } cases[] = {{"it would lie under the photo", above, below, 150, true},
                 {"the same in the middle of the page", above, below, 110, true},
                 {"it lay on a photo before", below, below, 150, false},
                 {"a photo over the whole page", above, whole, 150, false}};
    for (const auto& [why, before, place, titleAt, isMoved] : cases) {
        EditedBook book(makeBook(2), 0);
        book.add(0, "a", before);
        book.add(0, makeText("Our summer in Italy", {60, titleAt, 150, 12}));
        // The second time starts from the result of the first. A photo that has made room for the
        // title must not slide under it again, nor shrink further with each use.
        for (const char* time : {"once", "twice"}) {
            submit<CanvasCmdApplyTemplate>(book.spread, 0, makeTemplate({place}), false);
            const OvRect photo = book.find(0, "a").getRect();
            const OvRect title = book.find(0, "Our summer in Italy").getRect();
            EXPECT_EQ(overlaps(photo, title), !isMoved) << why << ", " << time;
            // A photo that makes room may lose up to half the width of its place, here 75 of 150.
            // One that doesn't has to fill it, apart from one percent.
            EXPECT_GE(photo.w, (isMoved ? 0.5 : 0.99) * place.w) << why << ", " << time;
        }
    }
}

TEST(ApplyTemplate, ALetterThatStaysInsteadOfTheTemplatesWordsIsSeen) {
    // The photo's place reaches from y 20 to 170 and the letter from 140 to 152, so they collide
    // unless something gives way. The template's own text starts at 175, just below the photo. A
    // letter that moves there is in sight.
    const OvRect photo{60, 20, 150, 150}, above{60, 20, 150, 70}, theirs{60, 175, 150, 12},
        letter{60, 140, 150, 12};
    const struct {
        const char* why;
        bool agreed, hadPlace;
        OvRect before;
        bool isSeen;
    } cases[] = {{"the letter stays", false, false, above, true},
                 {"it lay on the photo before", false, false, photo, false},
                 {"it goes where the template has a text", false, true, above, true},
                 {"the template's text comes instead", true, false, above, true}};
    for (const auto& [why, agreed, hadPlace, before, isSeen] : cases) {
        EditedBook book;
        book.add(2, "a", before);
        OvPageObject& text = book.add(2, makeText("Dear Anna", letter));
        // Marks the letter as a text that already had a place in a layout. It may then be moved to
        // the template's text, while an unmarked one was put there by the user.
        if (hadPlace) text.setTag(decorationTag, "");
        Template::Doc layout = makeTemplate({photo});
        layout.page.addObject(makeText("theirs", theirs));
        AppSettings::getInstance().setReplaceTextOnPageWithTemplateText(agreed);
        submit<CanvasCmdApplyTemplate>(book.spread, 2, layout, false);
        const OvRect room = book.find(2, "a").getRect();
        // Just the width is held to the template. The photo may become lower to let the letter be
        // seen, but not narrower than 148.5 of 150.
        EXPECT_GE(room.w, 0.99 * photo.w) << why;
        EXPECT_EQ(overlaps(room, book.find(2, agreed ? "theirs" : "Dear Anna").getRect()), !isSeen) << why;
    }
}

TEST(MediaItemAdd, EmbellishmentsLieAroundThePointAndABackgroundBehindThem) {
    EditedBook book;
    const DroppedItemList items =
        itemsOf({"pkg://Embellishments/cake.png", "pkg://Embellishments/compass.png",
                 "pkg://Backgrounds/14_bkg-dots.jpg"});
    ASSERT_TRUE(submit<MediaItemAddCmd>(book.spread, 2, items, Point{100, 90}));
    // The background comes first although it was given last: the names follow the order on the
    // page, and it has to lie behind the others.
    EXPECT_EQ(book.names(2), "14_bkg-dotscakecompass");
    // The second embellishment is centred 10 to the right of the point and 10 below it, at 110,
    // 100 for the point 100, 90, so that it doesn't hide the first.
    const OvRect second = book.find(2, "compass").getRect();
    EXPECT_NEAR(second.x + second.w / 2, 110, 0.01);
    EXPECT_NEAR(second.y + second.h / 2, 100, 0.01);
    EXPECT_TRUE(book.find(2, "cake").isEmbellishment());
    EXPECT_EQ(book.countSteps(), 1);

    book.history.Undo();
    // With embellishments locked the command still succeeds, because the background remains to be
    // added. The names of both pages are joined, so it doesn't matter on which of the two it
    // lands, but it may be there just once.
    book.document.lockAddEmbToPage = true;
    EXPECT_TRUE(submit<MediaItemAddCmd>(book.spread, 3, items, Point{}));
    EXPECT_EQ(book.names(2) + book.names(3), "14_bkg-dots");
    // The other lock is still set, so now nothing among the three items may be added and the
    // command has to fail.
    book.document.lockApplyBackgroundToPage = true;
    EXPECT_FALSE(submit<MediaItemAddCmd>(book.spread, 2, items, Point{}));
}

TEST(MediaItemAdd, ADefaultFrameIsForPhotosAndCutsNothingOffARibbon) {
    const wxString ribbon = "pkg://Embellishments/ribbon-red.png";
    // Filled in the first round, which has no frame, and compared with in the later ones.
    // FrameType() therefore has to stay first in the list.
    OvRect plain;
    for (const FrameType& frame :
         {FrameType(), FrameType(OvColour(), 2), FrameType("pkg://StandardFrames1/Polaroid")}) {
        EditedBook book;
        AppSettings::getInstance().setDefaultFrame(frame);
        const bool isAdded = submit<MediaItemAddCmd>(book.spread, 2, itemsOf({ribbon}), Point{100, 90});
        // Put back before the assertion, which leaves the test when it fails. Otherwise the frame
        // would stay the default for the tests that follow.
        AppSettings::getInstance().setDefaultFrame({});
        ASSERT_TRUE(isAdded);
        const OvPageObject& added = *book.document.getPage(2).getObject(0);
        EXPECT_TRUE(added.isUncropped());
        if (frame.style == FrameType::none) plain = added.getRect();
        EXPECT_TRUE(isNear(added.getRect(), plain));
    }
}

TEST(MediaItemAdd, ABackgroundThatIsClearedLiesOnTheDaysOfACalendarAlsoOnceItIsOpenedAgain) {
    const TestBook installsProducts;
    EditedBook book(samples::makeProduct("Calendar::MonthPerPage", {})->createDocument(), 1, false);
    ASSERT_TRUE(
        submit<MediaItemAddCmd>(book.spread, 1, itemsOf({"pkg://Backgrounds/14_bkg-dots.jpg"}), Point{}));
    ASSERT_TRUE(submit<CanvasCmdSetBackground>(book.spread, CanvasCmdSetBackground::Mode::clear));
    const OvPageObject& picture = book.find(1, "14_bkg-dots");
    // The kind decides what lies on top: a day of the same or a higher kind would cover the
    // picture. It is taken after clearing, as that is the state which must survive loading.
    const int before = picture.getItemKind();
    // A copy of the pages goes through what is done to loaded ones, so the open document stays as
    // it is and can still be compared with.
    PageList pages = book.document.getPages();
    book.document.getDocType().fixLoadedPages(pages, book.document);
    for (const OvPageObject& object : std::as_const(pages.at(1)).objects()) {
        const bool isDay = object.getObjectType() == ObjectType::day;
        EXPECT_FALSE(isDay && object.getItemKind() >= before) << "it would lie under the days";
        EXPECT_FALSE(nameOf(object) == "14_bkg-dots" && object.getItemKind() != before);
    }
}

TEST(ApplyFrame, APhotoThatReachesTheEdgeOfThePageGoesOnDoingSo) {
    Media::Store::instance().rescanPackages();
    const FrameType torn("pkg://StandardFrames3/Torn-Paper-Frame");
    EditedBook book;
    const OvRect page = book.document.getPageRectRelative(2, true);
    // The first rectangle reaches all four edges of the bleed, the second just the left, top and
    // bottom ones. In both cases photo and frame together must keep the same outline, with the
    // torn frame and again without it.
    for (const OvRect& rect : {page, OvRect(page.x, page.y, 150, page.h)}) {
        OvPageObject& photo = book.add(2, "a", rect);
        for (const FrameType& frame : {torn, FrameType()}) {
            ASSERT_TRUE(submit<CanvasCmdApplyFrame>(book.spread, book.spread.getSelection(), frame));
            EXPECT_TRUE(isNear(photo.getFramedRect(), rect)) << frame.path;
        }
        // Otherwise this photo could still be selected when the command runs for the next one.
        book.spread.clearSelection();
    }
    OvPageObject& inside = book.add(2, "b", {20, 20, 90, 60});
    ASSERT_TRUE(submit<CanvasCmdApplyFrame>(book.spread, book.spread.getSelection(), torn));
    // This photo touches no edge, so the frame may make it smaller but must keep its shape: 90 to
    // 60 is 1.5.
    EXPECT_NEAR(inside.getLocalRect().w / inside.getLocalRect().h, 1.5, 0.01) << "nothing is cut off";
}

TEST(ApplyFrame, FramesTriedOneAfterTheOtherLeaveThePhotoAsLargeAsTheLastOneAlone) {
    Media::Store::instance().rescanPackages();
    const FrameType tried[] = {FrameType("pkg://StandardFrames1/Polaroid"),
                               {OvColour(9, 9, 9), 3},
                               FrameType("pkg://StandardFrames3/Scrap-Paper"),
                               FrameType("pkg://StandardFrames2/Negative-Vertical")};
    const FrameType last("pkg://StandardFrames1/Wood");
    for (const OvRect& rect : {OvRect(60, 60, 90, 60), OvRect(60, 40, 50, 100), OvRect(60, 60, 150, 50)}) {
        for (const double turn : {0.0, 90.0, 7.0}) {
            EditedBook book;
            OvPicture photo = makePhoto("a", rect);
            photo.setFineRotation(turn);
            book.add(2, photo);
            // Gives the photo a frame and returns the rectangle it then has, without the frame.
            // The photo is looked up anew each time.
            const auto frame = [&](const FrameType& type) {
                EXPECT_TRUE(submit<CanvasCmdApplyFrame>(book.spread, book.spread.getSelection(), type));
                return book.find(2, "a").getRect();
            };
            // The size under the last frame alone is the measure. If each frame started from the
            // size the previous one left, the photo would shrink a little with every try.
            const OvRect alone = frame(last);
            for (const FrameType& type : tried) frame(type);
            EXPECT_TRUE(isNear(frame(last), alone)) << rect.toText() << " turned by " << turn;
            // Taking back the last frame and applying it again must not lose the size the photo
            // had without any frame, which the next line asks for.
            book.history.Undo();
            book.history.Redo();
            EXPECT_TRUE(isNear(frame({}), rect)) << rect.toText() << " turned by " << turn;
        }
    }
}

TEST(ApplyFrame, WordsOnAPhotoStayOnWhatItsFrameLeavesInSightAndComeBackWithoutIt) {
    Media::Store::instance().rescanPackages();
    const OvRect page{0, 0, 200, 150};
    EditedBook book;
    OvPageObject& photo = book.add(2, "a", page);
    // Kept from here on, as it holds just the photo. The texts are added to the page directly and
    // aren't meant to get the frame.
    const PageSelection selected = book.spread.getSelection();
    OvPage& objects = book.document.getPage(2);
    const int title = objects.addObject(makeText("Breakfast", {2, 2, 100, 10}));
    // The box reaches to x 220, beyond the photo's edge at 200. What counts below is where the
    // words are drawn, not the box.
    const int end = objects.addObject(makeText("on the island", {120, 138, 100, 10}));
    const int beside = objects.addObject(makeText("below", {20, 152, 100, 10}));
    measureWords(objects);
    const OvPage before = objects;
    // The second frame is put on while the first is still there, so the texts are moved twice
    // before the frame is taken off.
    for (const char* name : {"1/Polaroid", "3/Mould-Round-White-Thick"}) {
        const FrameType frame(wxString("pkg://StandardFrames") + name);
        ASSERT_TRUE(submit<CanvasCmdApplyFrame>(book.spread, selected, frame));
        for (const int text : {title, end})
            EXPECT_TRUE(encloses(photo.getRect(), findDrawnWords(*objects.getObject(text)))) << name << text;
        // This text starts at y 152, below the photo's end at 150, so it isn't on the picture and
        // has to stay exactly where it was.
        EXPECT_EQ(objects.getObject(beside)->getRect(), before.getObject(beside)->getRect());
    }
    ASSERT_TRUE(submit<CanvasCmdApplyFrame>(book.spread, selected, FrameType()));
    for (const int text : {title, end})
        EXPECT_TRUE(isNear(objects.getObject(text)->getRect(), before.getObject(text)->getRect())) << text;
}

TEST(ApplyFrame, StickersAndTitlesKeepTheirPlaceOnThePictureAndComeBackWithoutTheFrame) {
    Media::Store::instance().rescanPackages();
    EditedBook book;
    OvPageObject& photo = book.add(2, "a", {60, 40, 150, 100});
    const PageSelection selected = book.spread.getSelection();
    OvPage& page = book.document.getPage(2);
    const int heart = page.addObject(makeBubble({180, 110, 12, 12}));
    const int title = page.addObject(makeText("Breakfast", {70, 45, 60, 10}));
    const int line = page.addObject(makeBubble({70, 54, 30, 1}));
    const int overEdge = page.addObject(makeColoured(makeText("Italy", {53.5, 90, 60, 10}), {255, 255, 255}));
    measureWords(page);
    const OvPage before = page;
    // The middle of the sticker as a share of the photo, in a rectangle without size so that
    // isNear can compare it. At first the middle is 186, 116, which gives 126 / 150 = 0.84 and 76
    // / 100 = 0.76.
    const auto placeOfHeart = [&] {
        const Point middle = centreOf(page.getObject(heart)->getRect());
        const OvRect seen = photo.getRect();
        return OvRect((middle.x - seen.x) / seen.w, (middle.y - seen.y) / seen.h, 0, 0);
    };
    // This title starts at 53.5, left of the photo's edge at 60, so part of it hangs over. A frame
    // may bring more of the words onto the picture but never less.
    const auto shareOnPicture = [&] {
        return hiddenShare(findDrawnWords(*page.getObject(overEdge)), pictureOf(photo));
    };
    // The line is drawn under the title and has to move together with it, or it would cross the
    // words or drift away from them.
    const auto wayToLine = [&] {
        return page.getObject(line)->getRect().y - page.getObject(title)->getRect().y;
    };
    const OvRect place = placeOfHeart();
    const double share = shareOnPicture(), way = wayToLine();
    int name = 0;
    OvRect strip;
    for (const char* frame : {"1/Polaroid", "3/Mould-Round-White-Thick"}) {
        ASSERT_TRUE(submit<CanvasCmdApplyFrame>(book.spread, selected,
                                                FrameType(wxString("pkg://StandardFrames") + frame)));
        EXPECT_TRUE(isNear(placeOfHeart(), place)) << frame;
        EXPECT_NEAR(wayToLine(), way, 0.01) << frame;
        EXPECT_GE(shareOnPicture(), share) << frame;
        // Zero means that the name hasn't been written yet; the objects added before it rule that
        // out as its real index. So it is written once, on the first frame.
        if (name) continue;
        const OvRect picture = photo.getRect();
        strip = {picture.x + 20, picture.y + picture.h + 2, 40, 8};
        name = page.addObject(makeText("Anna", strip));
        measureWords(page);
        // Read again after measuring, which may change the rectangle. It is compared exactly at
        // the end: words on the frame, below the picture, don't follow the picture when it grows.
        strip = page.getObject(name)->getRect();
    }
    ASSERT_TRUE(submit<CanvasCmdApplyFrame>(book.spread, selected, FrameType()));
    for (const int each : {heart, title, line, overEdge})
        EXPECT_TRUE(isNear(page.getObject(each)->getRect(), before.getObject(each)->getRect())) << each;
    EXPECT_EQ(page.getObject(name)->getRect(), strip) << "written on a frame";
}

TEST(ApplyFrame, AStickerStaysOnWhatAPhotoShowsBelowItNowThatItHasBeenMoved) {
    Media::Store::instance().rescanPackages();
    EditedBook book;
    OvPageObject& photo = book.add(2, "a", {60, 40, 150, 100});
    const PageSelection selected = book.spread.getSelection();
    OvPage& page = book.document.getPage(2);
    const int heart = page.addObject(makeBubble({180, 110, 12, 12}));
    // The first round puts the frame on, the second takes it off after the photo has been moved.
    for (const FrameType& frame : {FrameType("pkg://StandardFrames1/Polaroid"), FrameType()}) {
        const OvRect before = photo.getRect(), place = page.getObject(heart)->getRect();
        ASSERT_TRUE(submit<CanvasCmdApplyFrame>(book.spread, selected, frame));
        const OvRect after = photo.getRect(), now = page.getObject(heart)->getRect();
        EXPECT_NEAR((centreOf(now).x - after.x) / after.w, (centreOf(place).x - before.x) / before.w, 0.01);
        // Moved without a command, and the sticker stays behind. In the next round it has to keep
        // its place relative to the photo as it lies now, not go back to one remembered from
        // before the move. As the move is sideways, comparing x is enough.
        photo.setRect(movedBy(after, 20, 0));
    }
}

TEST(ApplyFrame, AStickerInTheCornerOfAPhotoStaysOnThePageOrSavingWouldDeleteIt) {
    Media::Store::instance().rescanPackages();
    EditedBook book;
    book.add(2, "a", {20, 40, 160, 100});
    OvPage& page = book.document.getPage(2);
    // Its middle is 20, 40, exactly the corner of the photo. A sticker that simply followed that
    // corner would go wherever the corner goes.
    page.addObject(makeBubble({15.5, 35.5, 9, 9}));
    page.addObject(makeColoured(makeText("Italy", {80, 80, 60, 10}), {255, 255, 255}));
    measureWords(page);
    // The place starts at -9, -9, outside the page, and takes the photo's corner there with it.
    // The frames of 5 and then 9 change the photo before and after that.
    const Template::Doc layout = makeTemplate({{-9, -9, 250, 170}});
    book.document.applyFrameTypeToAll({OvColour(), 5});
    submit<CanvasCmdApplyTemplate>(book.spread, 2, layout, false);
    book.document.applyFrameTypeToAll({OvColour(), 9});
    EXPECT_TRUE(
        encloses(grown(book.document.getPageRectRelative(2), 0.01), book.find(2, "bubble").getRect()));
}

TEST(ApplyFrame, ATitleInTheCornerOfAFramedPhotoStaysOnThePageWhenTheFrameGoes) {
    Media::Store::instance().rescanPackages();
    EditedBook book;
    OvPageObject& photo = book.add(2, "a", book.document.getPageRectRelative(2, true));
    const PageSelection selected = book.spread.getSelection();
    ASSERT_TRUE(
        submit<CanvasCmdApplyFrame>(book.spread, selected, FrameType("pkg://StandardFrames1/Polaroid")));
    // The corner is read after the frame was put on, so the title lies 8 inside the smaller
    // picture. Without the frame the photo reaches into the bleed again, and a title that kept its
    // share of it would come too near the edge.
    const OvRect safe = book.document.getSafeRect(2), corner = photo.getRect();
    OvPage& page = book.document.getPage(2);
    const int title = page.addObject(makeText("Tom", {corner.x + 8, corner.y + 8, 60, 10}));
    ASSERT_TRUE(submit<CanvasCmdApplyFrame>(book.spread, selected, FrameType()));
    EXPECT_TRUE(encloses(grown(safe, 0.01), findDrawnWords(*page.getObject(title))));
}

TEST(ApplyFrame, TheTextOnTheSpineTakesNoRoomOnTheCover) {
    Media::Store::instance().rescanPackages();
    EditedBook book(makeBook(6), 0);
    // The spine's text lies left of the front cover, from x -8 to 0. The photo starts at 85, so
    // the two never meet and the text must not limit how far the photo grows back.
    book.document.getPage(0).addObject(PageObjects::SpineText({-8, 0, 8, 190}));
    const OvRect rect(85, 50, 120, 80);
    OvPageObject& photo = book.add(0, "a", rect);
    for (const FrameType& frame : {FrameType("pkg://StandardFrames1/Polaroid"), FrameType()})
        ASSERT_TRUE(submit<CanvasCmdApplyFrame>(book.spread, book.spread.getSelection(), frame));
    // Checked after both rounds: once the frame is gone, the photo has to be as large as it was
    // before.
    EXPECT_TRUE(isNear(photo.getRect(), rect)) << photo.getRect().toText();
}

TEST(ApplyFrame, APhotoArrangedWithItsFrameDoesNotGrowOverTheNextOne) {
    Media::Store::instance().rescanPackages();
    for (const FrameType& next : {FrameType("pkg://StandardFrames1/Wood"), FrameType()}) {
        EditedBook book;
        OvPicture photo = makePhoto("a", {20, 20, 90, 60});
        photo.setFrameType(FrameType("pkg://StandardFrames1/Polaroid"));
        // Measured before the photo goes into the book. The neighbour then stands 2 to the right
        // of the frame's outer edge, so a photo that grew to its full size under another frame, or
        // without one, could run into it.
        const OvRect framed = photo.getFramedRect();
        // Added to the page directly, not through the book, so that it isn't part of the selection
        // that gets the next frame.
        book.document.getPage(2).addObject(makePhoto("b", {framed.x + framed.w + 2, 20, 40, 60}));
        book.add(2, photo);
        ASSERT_TRUE(submit<CanvasCmdApplyFrame>(book.spread, book.spread.getSelection(), next));
        EXPECT_FALSE(overlaps(book.find(2, "a").getFramedRect(), book.find(2, "b").getRect())) << next.path;
    }
}

TEST(ApplyFrame, WordsBelowAPhotoKeepOffWhatIsClearAroundItsFrameAsInSavedBooks) {
    Media::Store::instance().rescanPackages();
    for (const char* name : {"1/White-Borders", "1/Drop-Shadow", "2/Stamp"}) {
        OvPicture photo = makePhoto("a", {20, 20, 90, 60});
        photo.setFrameType(FrameType(wxString("pkg://StandardFrames") + name));
        const OvRect whole = photo.getFramePageRect();
        // The words start at the lower edge of the whole frame image and are as wide as it is,
        // including the parts where nothing is drawn.
        EXPECT_NEAR(photo.getBoundingRect().y, whole.y + whole.h, 0.01) << name;
        EXPECT_NEAR(photo.getBoundingRect().w, whole.w, 0.01) << name;
    }
}

/// What is drawn of a frame, without what is clear around it or faint.
OvRect seenOf(const OvPageObject& photo) {
    const auto image = photo.getFrameImage(PicFrame::sixth)->getImage();
    const OvRect whole = photo.getFramePageRect();
    // Page units for one pixel, taken from the width and used for the height as well. The image
    // must therefore have the proportions of the rectangle it is drawn in.
    const double scale = whole.w / image->width();
    // Starts from the photo itself, so the result is never smaller than the photo, even where the
    // frame is clear throughout.
    OvRect seen = photo.getRect();
    constexpr uint32_t faint = 64;
    for (int y = 0; y < image->height(); ++y) {
        for (int x = 0; x < image->width(); ++x) {
            // The top byte of a pixel is its opacity. Only pixels above 64 of 255, about a
            // quarter, count as seen; each adds its own small square to the result.
            if (image->row(y)[x] >> 24 > faint)
                seen = unite(seen, {whole.x + x * scale, whole.y + y * scale, scale, scale});
        }
    }
    return seen;
}

TEST(ApplyFrame, APhotoThatFillsThePageIsPrintedIntoTheBleedWithWhatIsSeenOfItsFrame) {
    Media::Store::instance().rescanPackages();
    for (const char* name : {"1/Polaroid", "1/White-Borders", "1/Wood", "2/Stamp", "2/Postage-Stamp",
                             "3/Drop-Shadow-Sharp", "3/Scrap-Paper"}) {
        for (const double turn : {0.0, 90.0, 180.0}) {
            EditedBook book;
            const OvRect bleed = book.document.getPageRectRelative(2, true);
            OvPicture photo = makePhoto("a", {0, 0, 300, 200});
            // The turn is set before the photo is fitted, as a photo turned by 90 fills the bleed
            // with its sides exchanged.
            photo.setQuarterRotation(turn);
            photo.fillRectTrimmed(bleed, true);
            book.add(2, photo);
            const FrameType frame(wxString("pkg://StandardFrames") + name);
            ASSERT_TRUE(submit<CanvasCmdApplyFrame>(book.spread, book.spread.getSelection(), frame));
            const OvPageObject& framed = book.find(2, "a");
            // The seen part is worked out as if the photo weren't turned, so it has to be rotated
            // around the photo's middle before it can be compared with the page.
            ShapePath seen = ShapePath::fromRect(seenOf(framed));
            seen.rotate(turn, centreOf(framed.getRect()));
            // What is seen may end up to 1.5 short of the bleed on any side. A wider gap would
            // leave a strip of bare paper at the edge.
            EXPECT_TRUE(encloses(grown(seen.getBounds(), 1.5), bleed)) << name << " turned by " << turn;
        }
    }
}

}  // namespace
