// A cover in two halves is one page of the document, on which each half keeps to its own objects.
#include "engine/commands/bookbackgroundscmd.h"
#include "engine/commands/canvascmdapplypage.h"
#include "engine/commands/canvascmdapplytemplate.h"
#include "engine/commands/canvascmdmovepageobjects.h"
#include "engine/commands/directedit.h"
#include "engine/commands/dropactions.h"
#include "engine/commands/editactions.h"
#include "engine/commands/edits.h"
#include "engine/commands/piccmd.h"
#include "engine/editing/arranging.h"
#include "engine/editing/clipboard.h"
#include "engine/editing/drags/shownbook.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/placing.h"
#include "engine/editing/queries.h"
#include "engine/editing/selecting.h"
#include "engine/editing/snaplines.h"
#include "engine/templates/cellworkitems.h"
#include "engine/templates/layouts.h"
#include "engine/values/rects.h"

using namespace Ov;

namespace {

// Both numbers stand for the one cover: what is added to either half is found again on page 0, so
// the tests count and look up there and use these two to choose the half that is shown or edited.
constexpr int back = -1;
constexpr int front = 0;

// Shows the half first and then goes through a command, as an edit would, so a background already
// on that half is replaced and the reminder is recorded in the book. The flag is set before the
// picture is handed over.
void addBackground(EditedBook& book, int half, const wxString& name) {
    book.spread.showPage(half, true);
    OvPicture picture = makePhoto(name, {0, 0, 40, 30});
    picture.setBackground(true);
    auto command = std::make_unique<PicCmd>(book.spread, half);
    command->addObject(picture);
    submitCommand(std::move(command));
}

}  // namespace

TEST(Cover, EachHalfHasItsOwnBackground) {
    EditedBook book;
    addBackground(book, back, "b");
    addBackground(book, front, "old");
    addBackground(book, front, "f");
    // Three backgrounds were added and two remain: "f" took the place of "old" on the front, while
    // "b" on the back was left alone.
    EXPECT_EQ(book.names(0), "bf");
    EXPECT_EQ(std::ranges::count(book.reminders, "/DontRemindOfUseBkgButton"), 3);
    // With the front emptied, the command for the whole book meets one half that has a background
    // and one that has none. The back keeps "b", while the front and page 6 receive "all".
    removeBackground(book.spread, front);
    submit<BookBackgroundsCmd>(book.spread, makePhoto("all", {0, 0, 40, 30}));
    EXPECT_EQ(nameOf(*getBackground(book.spread, back)), "b");
    EXPECT_EQ(nameOf(*getBackground(book.spread, front)), "all");
    EXPECT_EQ(book.names(6), "all");
}

TEST(Cover, WhatIsPastedKeepsItsPlaceInTheSafeArea) {
    EditedBook book;
    Clipboard clipboard;
    book.add(2, "a", {20, 30, 40, 20});
    // One photo is handed on from page 2 to the back, the front and page 4. Each round cuts what
    // the round before pasted, so pasting has to leave the photo selected.
    for (const int page : {back, front, 4}) {
        cutSelection(book.spread, clipboard);
        book.spread.showPage(page, true);
        pasteClipboard(book.spread, clipboard);
        // On page 2 the photo began at x = 20. On each target it is expected 20 to the right of
        // the left edge of that page's safe area, at its old height.
        EXPECT_TRUE(
            isNear(book.find(page, "a").getRect(), {book.document.getSafeRect(page).x + 20, 30, 40, 20}))
            << page;
    }
}

TEST(Cover, ALayoutAndMirroringLeaveTheOtherHalfAlone) {
    EditedBook book(makeBook(6), back);
    const OvRect onFront(20, 30, 40, 20);
    // Put straight into the page and not through the shown half, which is the back, so that
    // neither the layout nor the mirroring has a reason to touch it.
    book.document.getPage(0).addObject(makePhoto("f", onFront));
    addBackground(book, back, "b");
    const OvRect background = book.find(0, "b").getRect();
    OvPage layout;
    layout.addObject(book.find(0, "b"));
    // The back lies at negative x, so -150 places this photo on the half that is laid out and
    // mirrored.
    layout.addObject(makePhoto("a", {-150, 30, 40, 20}));
    submit<CanvasCmdApplyPage>(book.spread, layout);
    changePages(book.spread, mirrorLayout);
    EXPECT_EQ(book.find(0, "f").getRect(), onFront);
    EXPECT_TRUE(isNear(book.find(0, "b").getRect(), background));
    // Three objects lie on the cover, but only "a" may be selected: "f" belongs to the half that
    // is not shown and "b" is the background.
    selectAllSelectable(book.spread);
    EXPECT_EQ(countSelected(book.spread), 1);
    EXPECT_EQ(getFirstSelected(book.spread), &book.find(0, "a"));
}

TEST(Cover, AddedPhotosTakeThePlacesOfTheirOwnHalfAlsoBesideOthersThatReachTheSpine) {
    const Template::Doc layout = makeTemplate({{-13, -13, 140, 216}, {150, -13, 140, 216}});
    OvPage photos;
    for (const char* name : {"a", "b"}) photos.addObject(makePhoto(name, {0, 0, 60, 90}));
    for (const int half : {back, front}) {
        EditedBook book(makeBook(6), half);
        // Both halves get their places, and the back is laid out once more after the front, so the
        // places of the wrong half are there to be taken by mistake. The place that starts at -13
        // runs past the left edge of its half, which on the front is the spine.
        for (const int each : {back, front, back})
            submit<CanvasCmdApplyTemplate>(book.spread, each, layout, false);
        addPhotos(book.spread, half, photos);
        const OvRect page = book.document.getPageRectRelative(half);
        // The two places are centred near one and three quarters of the half, not exactly there,
        // hence the tolerance of 10. A photo in a place of the other half would miss by far more.
        EXPECT_NEAR(centreOf(book.find(0, "a").getRect()).x, page.x + page.w / 4, 10);
        EXPECT_NEAR(centreOf(book.find(0, "b").getRect()).x, page.x + page.w * 3 / 4, 10);
    }
}

TEST(Cover, APlaceAcrossTheSpineTakesThePhotosOfBothHalves) {
    OvPage photos;
    photos.addObject(makePhoto("a", {0, 0, 60, 90}));
    for (const int half : {back, front}) {
        EditedBook book(makeBook(6), half);
        const double spine = book.document.getPageRectRelative(front).x;
        // Only a quarter of the place lies on the half to which the photo is added. For the back
        // it runs from 50 before the spine to 150 after it, for the front from 150 before to 50
        // after.
        const OvRect across(spine - (half == back ? 50 : 150), 20, 200, 100);
        book.add(0, PageObjects::PicturePlaceHolder(across));
        addPhotos(book.spread, half, photos);
        EXPECT_TRUE(isNear(book.find(0, "a").getRect(), across)) << half;
    }
}

TEST(Cover, PhotosSnapToTheEdgeOfTheSpine) {
    EditedBook book(makeBook(6), front);
    const double spine = book.document.getPageRectRelative(front).x;
    // The photo begins half a millimetre beyond the spine and has to land exactly on it, not
    // merely closer.
    EXPECT_EQ(SnapLines(book.spread, false, false).snapToGuides(front, {spine + 0.5, 50, 30, 30}, 4).x,
              spine);
}

TEST(Cover, WordsThatAreDraggedOffTheirHalfStayThere) {
    // Their box is 200 mm wide and reaches back onto that half.
    const struct {
        int half;
        TextAlignment alignment;
        double way;
    } cases[] = {{front, TextAlignment::left, -100},  {front, TextAlignment::centre, -160},
                 {front, TextAlignment::centre, 160}, {front, TextAlignment::right, 110},
                 {back, TextAlignment::left, 240},    {back, TextAlignment::left, -75}};
    // What counts is where the words stand in the box, which depends on the alignment. On the
    // front the box runs from 40 to 240, so centred words stand around 140; moved by -160 they
    // stand around -20, off the front, though the box still ends at 80.
    for (const auto& [half, alignment, way] : cases) {
        SCOPED_TRACE(testing::Message() << "half " << half << ", by " << way);
        EditedBook book(makeBook(6), half);
        OvText title = makeText("Rome", {half == back ? -250.0 : 40.0, 50, 200, 10});
        title.setTextAlignment(alignment);
        book.add(half, title);
        const auto drag = [&](double dx) {
            DirectEdit edit(book.spread);
            edit.startDrag({{Hit::Kind::body, half, 0}, {}})->step({dx, 0});
            return edit.finish();
        };
        // The mouse and the nudge must refuse alike: the box stays where it was, each attempt
        // brings one reminder, hence two, and no step of undo is left.
        EXPECT_FALSE(drag(way));
        EXPECT_EQ(book.find(half, "Rome").getRect().x, title.getRect().x);
        EXPECT_FALSE(changePages(book.spread, nudge, way, 0.0));
        EXPECT_EQ(book.reminders, std::vector<wxString>(2, "/Canvas/DragOffDontAsk"));
        EXPECT_EQ(book.countSteps(), 0);
        // The same title goes a quarter of the way without objection, so it was the distance that
        // was refused and not the drag as such. Left-aligned words moved by -25 begin at 15.
        EXPECT_TRUE(drag(way / 4));
    }
}

TEST(Cover, ADoubleClickFindsNoTextOfTheOtherHalf) {
    ShownBook book(front, false);
    book.add(front, makeText("Rome", {-100, 50, 200, 10}));
    book.spread.clearSelection();
    const HitOptions options{.withTextAreas = true, .isDoubleClick = true};
    // The box reaches from -100 to 100, so the point lies within it, yet the text begins far over
    // on the back. Being inside the box is not enough for a double click.
    EXPECT_EQ(book.hit(book.pixel(50, 55), options).kind, Hit::Kind::none);
}

TEST(Cover, WordsOfPhotosThatChangePlacesKeepToTheHalfOnWhichThesePhotosLie) {
    using enum TextAlignment;
    // Words stay at their end of the photo if that end is on the half that holds most of it. From
    // -80 to 20 the left end is on the back, so left remains; from -300 to -200 the left end hangs
    // over the outer edge, so the words go to the right one.
    const struct {
        const char* where;
        int half;
        double fromSpine;  // where the other photo begins; it is 100 mm wide
        TextAlignment before, after;
    } cases[] = {{"mostly on the back, seen from the front", front, -80, left, left},
                 {"mostly on the front, seen from the back", back, -20, right, right},
                 {"on the back", front, -150, left, left},
                 {"on the back, over its outer edge", front, -300, left, right},
                 {"on the front, over its outer edge", back, 200, right, left}};
    for (const auto& [where, half, fromSpine, before, after] : cases) {
        EditedBook book(makeBook(6), half);
        const double spine = book.document.getPageRectRelative(front).x;
        OvPageObject& photo = book.add(half, "a", {spine + (half == front ? 50 : -150), 20, 100, 60});
        photo.setText("14 July");
        photo.setTextAlignment(before);
        book.add(half, "b", {spine + fromSpine, 100, 100, 60});
        // The same command runs twice. The first exchange may turn the alignment, the second
        // brings the photo home and has to restore the one it began with.
        for (const TextAlignment end : {after, before}) {
            auto command = std::make_unique<CanvasCmdMovePageObjects>(book.spread);
            command->setSource(half, 0);
            command->setDestination(half, 1);
            submitCommand(std::move(command));
            EXPECT_EQ(book.find(half, "a").getTextAlignment(), end) << where;
        }
        // Takes back the second exchange only, so the alignment of the first one must return
        // together with the place.
        book.history.Undo();
        EXPECT_EQ(book.find(half, "a").getTextAlignment(), after) << where;
    }
}

TEST(Cover, ALetterThatMovesInALayoutKeepsOffTheBarcode) {
    const TestBook installsProducts;
    const Template::Doc layout = makeTemplate({{0, 44, 277, 146}});
    const PageFormat format(PageFormat::landscape, 2);
    for (const auto& [product, page] : {std::pair("Photobook", back), {"GiftCard::LandscapeTopBound", 4}}) {
        SCOPED_TRACE(product);
        EditedBook book(DocType::Base::docType(product, format, PhotoSortOrder::none)->createDocument(),
                        page);
        const PageArea area = PageArea::of(book.document, page);
        const BarcodeSpecList barcodes = book.document.getDocType().getBarcodesOn(page);
        // The checks below read the first barcode, so the test must stop here if there is none.
        ASSERT_EQ(barcodes.size(), 1);
        book.add(page, "a", {area.safe.x, area.safe.y + 20, 100, 60});
        // The place of the layout reaches from 44 down to 190, across the height at which this
        // letter lies, so the letter has to make way and may not end on the barcode.
        book.add(page, makeText("Dear Anna", {area.safe.x, area.safe.y + 120, area.safe.w, 30}));

        const auto source = std::make_shared<OvPage>(), otherHalf = std::make_shared<OvPage>();
        // The preview is built from a copy of the page as it is before the command runs; taken
        // afterwards, it would start from a page that is already laid out.
        book.document.copyPageRange(page, *source, *otherHalf);
        const OvPage promised = TemplateWorkItem({0, 0, {100, 100}, nullptr}, source, otherHalf, area, {}, {},
                                                 barcodes, std::make_shared<Template::Doc>(layout), false)
                                    .makePage();
        submit<CanvasCmdApplyTemplate>(book.spread, page, layout, false);
        const OvRect letter = book.find(page, "Dear Anna").getRect();
        EXPECT_FALSE(overlaps(letter, barcodes.front().rect));
        EXPECT_FALSE(overlaps(letter, book.find(page, "a").getRect()));
        // The preview counts y from the top of its own page, the document from its own origin, so
        // the top of the page is subtracted before the two are compared.
        EXPECT_NEAR(named(promised, "Dear Anna").getRect().y, letter.y - area.page.y, 0.01);
    }
}
