// A page that has been given other measures, by another size or another side of its spread, looks like one
// that was made there.
#include <gmock/gmock.h>

#include "engine/autolayout/layoutrun.h"
#include "engine/autolayout/sortdoc.h"
#include "engine/commands/addpagesaftercmd.h"
#include "engine/commands/canvascmdconvertproduct.h"
#include "engine/commands/canvascmdsetbackground.h"
#include "engine/commands/deletepagescmd.h"
#include "engine/commands/editactions.h"
#include "engine/commands/movepagesaftercmd.h"
#include "engine/commands/resizedoccmd.h"
#include "engine/editing/arranging.h"
#include "engine/editing/clipboard.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/filling.h"
#include "engine/media/store.h"
#include "engine/model/document/pagewords.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/objects/textink.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/layouts.h"
#include "engine/templates/pageink.h"
#include "engine/templates/store.h"
#include "engine/text/textstyleid.h"
#include "engine/values/rects.h"
#include "support/sampleprojects.h"

using namespace Ov;

namespace {

constexpr double nobodySees = 0.3;  // mm

/// A page for each layout of such products.
struct Design {
    // Their order counts: the layout with index 0 goes to page 1, and the tests name layouts by
    // these indexes.
    Template::Docs layouts;

    /// With photos in its places, of which the second one has been zoomed in on.
    OvPage makePage(const OvDoc& document, int index, size_t number) const {
        const Template::Doc& layout = *layouts[number];
        OvPage page = layout.page;
        // The layout was drawn for an area of its own. Moving it to that of the page at this index
        // brings in the size and the side of the spread.
        moveToArea(page, layout.area, PageArea::of(document, index));
        for (int i = 0, photos = 0; i < page.getObjectCount(); ++i) {
            // Places for texts stay empty, and so does all that is no place at all. The index i
            // runs over the objects, while the number of photos grows only with places that get
            // one.
            if (!page.getObject(i)->isPlaceholder() || page.getObject(i)->isText()) continue;
            // Named a, b, c and so on. Each third one, such as c and f, is 40 by 60 and thus
            // upright, the others are 90 by 60.
            OvPicture photo =
                makePhoto(wxString(char('a' + photos)), {0, 0, photos % 3 == 2 ? 40.0 : 90.0, 60});
            // Shows 60 by 40 out of the 90 by 60 of photo b, so that a crop of the user's is among
            // the things that have to survive.
            if (++photos == 2) photo.setSize({20, 5, 60, 40});
            putPhotoInPlace(page, i, photo);
        }
        return page;
    }
};

// The number does not include the cover, which is page 0: for two pages, three are appended.
std::shared_ptr<OvDoc> makeLargeBook(int pages) {
    const auto book = std::make_shared<OvDoc>(
        DocType::Base::docType("Photobook", PageFormat(PageFormat::landscape, 1), PhotoSortOrder::none));
    book->setExportSize(ExportSize::a3);
    for (int page = 0; page <= pages; ++page) book->appendEmptyPage();
    return book;
}

// The photo is 3:2 to begin with, so it can fill a room of another shape only by being cropped.
OvPicture cutTo(const wxString& name, const OvRect& room) {
    OvPicture photo = makePhoto(name, {0, 0, 90, 60});
    photo.fitToRect(room);
    return photo;
}

/// One over the spread, one between its margins, one in the middle.
void addPhotosOverBothPages(OvDoc& document, int left) {
    const PageArea area = PageArea::of(document, left);
    const double fold = gutterOn(document, left);
    // Keeps the left edge and makes the rectangle as wide as needed to have the fold in its
    // middle. With the fold at 200 and the left edge at -3, the width is 406 and the right edge
    // 403. The width that is passed in does not matter, which is why the last room below can have
    // 0.
    const auto symmetrical = [fold](const OvRect& rect) {
        return OvRect{rect.x, rect.y, 2 * (fold - rect.x), rect.h};
    };
    for (const OvRect& room :
         {symmetrical(area.bleed), symmetrical(area.safe),
          symmetrical({fold - (fold - area.safe.x) / 4, area.safe.h / 4, 0, area.safe.h / 2})}) {
        // The photo is added to the left page and then spanned from there, which needs the index
        // that adding it has returned.
        const int index = document.getPage(left).addObject(cutTo("over both", room));
        document.spanObject(left, index, false, false);
    }
}

// Only a cover that wraps around has a back to design. The back has the index -1, but all three
// photos are put on page 0, which holds both sides, and the last of them runs from the back over
// to the front.
void designCover(OvDoc& document) {
    if (!document.getDocType().isCoverWrapAround()) return;
    const PageArea front = PageArea::of(document, 0), back = PageArea::of(document, -1);
    OvPage& cover = document.getPage(0);
    cover.addObject(cutTo("front", front.bleed));
    cover.addObject(cutTo("back", back.safe));
    cover.addObject(cutTo("around", {back.bleed.x, front.safe.h / 2, front.bleed.w * 2, front.safe.h / 4}));
}

std::shared_ptr<OvDoc> makeDesigned(const wxString& typeName, const PageFormat& format,
                                    const Design& design) {
    const auto product = DocType::Base::docType(typeName, format, PhotoSortOrder::none);
    // The number of a format's size and that of the export size differ by 99, so size 2 becomes
    // 101. The product and the document each keep an export size, and both have to agree with the
    // format.
    product->setExportSize(ExportSize(99 + format.size));
    auto document = std::make_shared<OvDoc>(product->clone());
    document->setExportSize(ExportSize(99 + format.size));
    // The cover, a page for each layout and four more. With ten layouts these are the pages 0 to
    // 14.
    for (size_t page = 0; page <= design.layouts.size() + 4; ++page) document->appendEmptyPage();
    for (size_t i = 0; i < design.layouts.size(); ++i)
        document->getPage(int(i) + 1) = design.makePage(*document, int(i) + 1, i);
    const int last = document->getNrPages();
    // The last left page that has a right one beside it: of 14 pages it is 13, or 12 if 13 is a
    // right page. Both choices lie among the four pages after the layouts, so the spanned photos
    // cover none of these.
    addPhotosOverBothPages(*document, document->isLeftPage(last - 1) ? last - 1 : last - 2);
    designCover(*document);
    document->resetCoverLogos();
    return document;
}

/// What a reader sees of the objects.
testing::AssertionResult looksAlike(const OvPage& page, const OvPage& expected) {
    // Objects are compared in pairs by their index, so they need the same order as well as the
    // same rooms. The first difference ends the comparison and is reported with the object's name
    // and index.
    if (page.getObjectCount() != expected.getObjectCount())
        return testing::AssertionFailure()
               << page.getObjectCount() << " objects, not " << expected.getObjectCount();
    for (int i = 0; i < page.getObjectCount(); ++i) {
        const OvPageObject& object = *page.getObject(i);
        const OvPageObject& other = *expected.getObject(i);
        const auto describe = [&] { return " (" + nameOf(object) + ", " + wxString() << i << ")"; };
        OvRect room = roomOf(object), made = roomOf(other);
        if (object.isText()) room.h = made.h = 0;  // its lines say it
        if (auto result = isNear(room, made, nobodySees); !result) return result << describe();
        // Asked only of pictures. The whole photo is often much larger than the part that is seen,
        // and a small difference in that part grows with it, hence five times the tolerance, 1.5
        // mm.
        if (const auto result = isNear(object.getStoredRect(), other.getStoredRect(), 5 * nobodySees);
            object.isPicture() && !result)
            return testing::AssertionFailure() << result.message() << " (whole photo)" << describe();
    }
    return testing::AssertionSuccess();
}

// The cover is page 0 and the last page has the number getNrPages(), so the loop includes both
// ends. A different number of pages ends the function first, as the pages could not be paired.
void expectAlike(const OvDoc& document, const OvDoc& expected) {
    ASSERT_EQ(document.getNrPages(), expected.getNrPages());
    for (int page = 0; page <= document.getNrPages(); ++page)
        EXPECT_TRUE(looksAlike(document.getPage(page), expected.getPage(page))) << "page " << page;
}

/// No white beside the photo, however it is turned.
bool fillsPage(const OvPageObject& photo, const OvDoc& document, int page) {
    // The page's corners are turned into the photo's own coordinates, where its frame is upright
    // whatever the tilt. As a rectangle has no dents, the whole page is covered if its four
    // corners are. The hundredth of a millimetre allows for rounding.
    const OvRect seen = findSeenPart(document, page), framed = grown(photo.getFramedRect(), 0.01);
    const double right = seen.x + seen.w, bottom = seen.y + seen.h;
    return std::ranges::all_of(
        std::initializer_list<Point>{{seen.x, seen.y}, {right, seen.y}, {seen.x, bottom}, {right, bottom}},
        [&](const Point& corner) { return isInside(framed, photo.toLocalPoint(corner)); });
}

Design designFor(const wxString& typeName, int orientation) {
    // Done once for all tests, at the first call. The products have to be installed before the
    // layouts can be looked up for one of them.
    static const bool ready = [] {
        const TestBook installsProducts;
        Media::Store::instance().rescanPackages();
        return true;
    }();
    (void)ready;
    // The layouts are chosen for size 2, whatever size a test uses. Thus the same ones are on both
    // sides of a comparison, and makePage() adapts them to the page.
    const PageFormat format(orientation, 2);
    return {Template::Store().templatesFor(orientation,
                                           *DocType::Base::docType(typeName, format, PhotoSortOrder::none))};
}

}  // namespace

TEST(OtherMeasures, ABookOfAnotherSizeLooksAsIfMadeInIt) {
    for (const auto& [typeName, shape, from, to] : {std::tuple{"Photobook", PageFormat::landscape, 2, 1},
                                                    {"Photobook", PageFormat::portrait, 1, 2},
                                                    {"Photobook", PageFormat::square, 2, 1},
                                                    {"Booklet", PageFormat::landscape, 2, 3}}) {
        SCOPED_TRACE(wxString::Format("%s %d, %d to %d", typeName, shape, from, to).utf8_string());
        const Design design = designFor(typeName, shape);
        // Books without layouts would look alike without proving much.
        ASSERT_FALSE(design.layouts.empty());
        EditedBook book(makeDesigned(typeName, PageFormat(shape, from), design));
        const OvDoc before(book.document);
        ASSERT_TRUE(submit<ResizeDocCmd>(book.spread, ExportSize(99 + to)));
        // The expected book is made anew in the target size from the same layouts, so the resized
        // one is measured against an original and not against scaled numbers.
        expectAlike(book.document, *makeDesigned(typeName, PageFormat(shape, to), design));
        EXPECT_TRUE(spansAreWhole(book.document));
        // The way back is compared with the copy from the start, which shows whether two
        // conversions add up to a visible shift.
        ASSERT_TRUE(submit<ResizeDocCmd>(book.spread, ExportSize(99 + from)));
        expectAlike(book.document, before);
    }
}

// Sizes stay the same here and only the binding changes, and with it the part of a page that is
// seen near the fold.
TEST(OtherMeasures, AnotherBindingLooksAsIfMadeInIt) {
    const Design design = designFor("Photobook", PageFormat::landscape);
    const PageFormat format(PageFormat::landscape, 2);
    EditedBook book(makeDesigned("Photobook", format, design));
    const OvDoc before(book.document);
    ASSERT_TRUE(submit<CanvasCmdConvertProduct>(book.spread, "LayflatPhotobook"));
    expectAlike(book.document, *makeDesigned("LayflatPhotobook", format, design));
    ASSERT_TRUE(submit<CanvasCmdConvertProduct>(book.spread, "Photobook"));
    expectAlike(book.document, before);
}

// Removing, adding or moving a single page shifts those behind it by one, from a left side to a
// right one or the reverse. Each has to look as if its layout had been put on the new side.
TEST(OtherMeasures, PagesOnTheOtherSideLookAsIfMadeThere) {
    for (const wxString typeName : {"Photobook", "Diary"}) {
        SCOPED_TRACE(typeName.utf8_string());
        const PageFormat format(PageFormat::portrait, 2);
        const Design design = designFor(typeName, PageFormat::portrait);
        EditedBook book(makeDesigned(typeName, format, design));
        const OvDoc before(book.document);
        // The entry at index 0 is the layout of page 1, and -1 stands for an empty page. The
        // expected page is made for the number where the layout is now, so with the area of that
        // side. The numbers go up to 9, which takes at least ten layouts.
        const auto expectLayouts = [&](const std::vector<int>& numbers) {
            for (int page = 1; page <= int(numbers.size()); ++page) {
                const int number = numbers[size_t(page - 1)];
                EXPECT_TRUE(
                    looksAlike(book.document.getPage(page),
                               number < 0 ? OvPage() : design.makePage(book.document, page, size_t(number))))
                    << "page " << page;
            }
        };
        // Page 3 has the layout 2, which is missing from now on. All behind it move up by one.
        submit<DeletePagesCmd>(book.spread, 3, 3);
        expectLayouts({0, 1, 3, 4, 5, 6, 7, 8, 9});
        submit<AddPagesAfterCmd>(book.spread, 1, 1);
        expectLayouts({0, -1, 1, 3, 4, 5, 6, 7, 8, 9});
        // Page 3, with the layout 1, goes behind page 6. The layouts 3, 4 and 5 move up to the
        // pages 3 to 5, and 1 lands on page 6.
        submit<MovePagesAfterCmd>(book.spread, 3, 3, 6);
        expectLayouts({0, -1, 3, 4, 5, 1, 6, 7, 8, 9});
        for (int step = 0; step < 3; ++step) book.history.Undo();
        expectAlike(book.document, before);

        // The same deletion as the first one, but through the list in which pages are sorted,
        // which has to give the same pages as the command.
        SortDoc list = SortDoc::convertFrom(before);
        const SortDoc::Range third = list.getPageRanges()[2];
        SortDoc::Positions positions;
        // The end of the range is not part of it.
        for (int position = third.start; position < third.end; ++position) positions.insert(position);
        list.deleteItems(positions);
        storeInnerPages(book.document, list.convertTo(before));
        expectLayouts({0, 1, 3, 4, 5, 6, 7, 8, 9});
    }
}

TEST(OtherMeasures, APhotoThatFillsItsPageLeavesNoWhiteBesideItWhereThatHasAnotherBinding) {
    // Made 1.3 times as large and moved by the 0.3 that it has grown, so the lower right corner
    // stays. From x = 10 and a width of 100 it goes to x = -20 and 130, and the right edge is at
    // 110 as before.
    const auto enlarge = [](EditedBook& book) {  // by its upper left corner
        OvPageObject& photo = book.find(2, "a");
        const OvRect rect = photo.getRect();
        photo.scale(1.3);
        photo.setRect({rect.x - 0.3 * rect.w, rect.y - 0.3 * rect.h, 0, 0});
    };
    // Each look is a way in which a photo can cover the page without simply having its rectangle.
    // An empty "finish" means that filling the page is all.
    const struct {
        const char* look;
        double tilt, frame;
        std::function<void(EditedBook&)> finish;
    } looks[] = {{"filled", 0, 0, {}},
                 {"turned", 5, 0, {}},
                 {"framed", 0, 8, {}},
                 {"enlarged", 0, 0, enlarge},
                 {"background", 0, 0, [](EditedBook& book) {
                      submit<CanvasCmdSetBackground>(book.spread, CanvasCmdSetBackground::Mode::set);
                  }}};
    for (const wxString typeName : {"Photobook", "Diary"}) {
        for (const auto& [look, tilt, frame, finish] : looks) {
            SCOPED_TRACE((typeName + ", " + look).utf8_string());
            auto document = std::make_shared<OvDoc>(
                DocType::Base::docType(typeName, PageFormat(PageFormat::landscape, 2), PhotoSortOrder::none));
            for (int page = 0; page <= 6; ++page) document->appendEmptyPage();
            EditedBook book(document);
            book.document.getPage(2).addObject(makeText("Anna"));
            OvPageObject& photo = book.add(2, "a", {0, 0, 60, 60});
            if (frame > 0) photo.setFrameType({OvColour(0, 0, 0), frame});
            photo.setFineRotation(tilt);
            fillWithSelection(book.spread, Filling::fillPage);
            if (finish) finish(book);
            // The later checks say something only if the photo has covered the page to begin with.
            ASSERT_TRUE(fillsPage(book.find(2, "a"), book.document, 2));
            const OvRect before = book.find(2, "a").getRect();

            Clipboard clipboard;
            // Copied here, before any change, and pasted at the end of the round on the facing
            // page.
            clipboard.copySelection(book.spread);
            // The new page pushes page 2 to 3 and so to the other side, where the fold is at the
            // other edge of the photo.
            submit<AddPagesAfterCmd>(book.spread, 1, 1);
            EXPECT_TRUE(fillsPage(book.find(3, "a"), book.document, 3));
            book.history.Undo();
            EXPECT_TRUE(isNear(book.find(2, "a").getRect(), before));

            // Not undone, so the conversion below starts from the mirrored page. The clipboard
            // still has the photo as it was before.
            mirrorLayout(book.spread);
            EXPECT_TRUE(fillsPage(book.find(2, "a"), book.document, 2)) << "mirrored";
            submit<CanvasCmdConvertProduct>(book.spread, "LayflatPhotobook");
            EXPECT_TRUE(fillsPage(book.find(2, "a"), book.document, 2)) << "lay-flat";
            // Takes back the conversion only, as the photo is to be pasted in the book with its
            // former binding.
            book.history.Undo();

            // With single pages and page 3 in view, the photo is pasted there and not on page 2,
            // where it comes from.
            book.spread.setFacingView(false);
            book.spread.showPage(3, true);
            pasteClipboard(book.spread, clipboard);
            EXPECT_TRUE(fillsPage(book.find(3, "a"), book.document, 3)) << "pasted";
        }
    }
}

TEST(OtherMeasures, ABackgroundThatFillsEitherSideStaysAsLargeAsItIs) {
    EditedBook book;
    // Reaches from -60 to 340 and from -40 to 230, beyond the page on either side of the fold.
    // Nothing is missing after the change of sides, so nothing may be moved or enlarged.
    OvPicture photo = makePhoto("a", {-60, -40, 400, 270});
    photo.setBackground(true);
    book.document.getPage(2).addObject(photo);
    const OvPage before = book.document.getPage(2);
    submit<AddPagesAfterCmd>(book.spread, 1, 1);
    EXPECT_TRUE(book.document.getPage(3).hasSameContent(before));
}

TEST(OtherMeasures, InAnotherShapePeopleKeepTheirProportionsAndPhotosTheirPaper) {
    const Design design = designFor("Photobook", PageFormat::landscape);
    const auto book = makeDesigned("Photobook", PageFormat(PageFormat::landscape, 2), design);
    OvPage& page = book->getPage(1);
    page.flush();
    OvPicture paper = cutTo("paper", book->getSafeRect(1));
    // Marked as an embellishment, it counts as the paper under the photo and has to keep to the
    // safe area in each shape.
    paper.setEmbellishment(true);
    page.addObject(paper);
    page.addObject(cutTo("photo", {20, 20, 120, 80}));
    // Width by height of each whole photo, not of the part that is seen. A crop may change with
    // the shape of the page, but a distorted photo would change this number. Stamps of the product
    // are left out.
    const auto proportions = [](const OvDoc& document) {
        std::vector<double> all;
        for (const OvPage& each : document.getPages()) {
            for (const OvPageObject& object : each.objects()) {
                const OvRect whole = object.getStoredRect();
                if (object.isPicture() && !object.isProductStamp()) all.push_back(whole.w / whole.h);
            }
        }
        return all;
    };
    const std::vector<double> before = proportions(*book);
    // One change follows the other in the same book, and all are compared with the numbers from
    // the start, so that small errors cannot add up unnoticed.
    for (const int shape : {PageFormat::portrait, PageFormat::square, PageFormat::landscape}) {
        book->changeOrientation(shape);
        EXPECT_THAT(proportions(*book), testing::Pointwise(testing::DoubleNear(1e-6), before));
        EXPECT_TRUE(isNear(roomOf(*page.getObject(0)), book->getSafeRect(1), nobodySees));
        EXPECT_TRUE(spansAreWhole(*book));
    }
}

TEST(OtherMeasures, PhotosThatMadeRoomForCaptionsGetItBackInTheFormerSize) {
    EditedBook book(makeDesigned("Booklet", PageFormat(PageFormat::landscape, 1),
                                 designFor("Booklet", PageFormat::landscape)));
    for (int page = 3; page <= book.document.getNrPages(); ++page) {
        for (OvPageObject& object : book.document.getPage(page).objects()) {
            if (object.canEditText()) object.setText("A caption that is longer than many others");
        }
    }
    // The heights of the texts have to be settled before the copy is made, or measuring them later
    // would count as a difference.
    measureWords(book.document);
    const OvDoc before(book.document);
    submit<ResizeDocCmd>(book.spread, ExportSize::a4);
    submit<ResizeDocCmd>(book.spread, ExportSize::a5);
    constexpr int edited = 4;
    // Makes sure that the way through the smaller sizes has really changed this page. Otherwise
    // its return would prove nothing.
    ASSERT_FALSE(book.document.getPage(edited).hasSameContent(before.getPage(edited)));
    // A page that was edited in the smaller size must not be replaced by its former state, as the
    // new text would be lost with it.
    book.document.getPage(edited).addObject(makeText("Written meanwhile"));
    submit<ResizeDocCmd>(book.spread, ExportSize::a3);
    // Checked in both directions: each page has its former content exactly, except the edited one,
    // which must differ.
    for (int page = 0; page <= before.getNrPages(); ++page)
        EXPECT_EQ(book.document.getPage(page).hasSameContent(before.getPage(page)), page != edited) << page;
    EXPECT_TRUE(namesOn(book.document.getPage(edited)).EndsWith("Written meanwhile"));
}

TEST(OtherMeasures, InAnotherShapeCaptionsFindRoomAndWordsKeepTheirPanel) {
    const auto book = makeDesigned("Photobook", PageFormat(PageFormat::landscape, 2),
                                   designFor("Photobook", PageFormat::landscape));
    OvPage& page = book->getPage(1);
    page.flush();
    const PageArea area = PageArea::of(*book, 1);
    const double middle = area.safe.w / 2;
    // From the middle of the page to the outer end of the bleed, over the full height, with the
    // recipe's words on it.
    OvPicture panel =
        cutTo("panel", {middle, area.bleed.y, area.bleed.x + area.bleed.w - middle, area.bleed.h});
    panel.setEmbellishment(true);
    page.addObject(panel);
    page.addObject(makeText("A recipe", {middle + 10, 20, 80, 10}));
    // Ends at 89, and the photo below starts at 95. The gap of 6 is enough for one line, but on
    // the narrower page the caption needs more, and the photos have to give way.
    OvPicture captioned = cutTo("above", {0, 0, middle - 5, 89});
    captioned.setText("A caption in one line, of which a narrower photo makes two or three");
    page.addObject(captioned);
    page.addObject(cutTo("below", {0, 95, middle - 5, 89}));
    measureWords(*book);
    book->changeOrientation(PageFormat::portrait);
    // The panel still begins at the middle, now that of the narrower page.
    EXPECT_NEAR(roomOf(*page.getObject(0)).x, book->getSafeRect(1).w / 2, nobodySees);
    const OvRect words = page.getObject(2)->getBoundingRect();
    // The bounding rectangle of the upper photo includes its caption, and this has to end above
    // the lower photo.
    EXPECT_LE(words.y + words.h, roomOf(*page.getObject(3)).y);
}

TEST(OtherMeasures, StoriesAboveAPhotoAndAtThePagesFootStayInSightInASmallerBook) {
    const TestBook installsProducts;
    const auto document = makeLargeBook(2);
    const OvRect safe = document->getSafeRect(1);
    const wxString story = "We rowed out to the island before breakfast, and nobody else was there yet. ";
    // On page 1 the texts are at the top with the photo below them, on page 2 they are at the foot
    // with the photo above.
    for (const int page : {1, 2}) {
        document->getPage(page).addObject(
            makeText("How Ben found the largest crab of the whole island and named it", {0, 0, 120, 0}));
        document->getPage(page).addObject(makeText(story + story + story, {0, 0, 120, 0}));
    }
    measureWords(*document);
    for (const int page : {1, 2}) {
        OvPageObject &heading = *document->getPage(page).getObject(0),
                     &words = *document->getPage(page).getObject(1);
        // Both texts and the gap of 2 between them.
        const double height = heading.getRect().h + words.getRect().h + 2;
        const double nearly = height - 0.3;  // where dragged texts may snap
        // The photo overlaps the texts by 0.3 on both pages. On page 1 it starts that much above
        // their end, on page 2 it ends that much below their beginning. So small an overlap must
        // not be taken for a text that lies on the photo on purpose.
        const OvRect photo{0, page == 1 ? nearly : 0, safe.w, safe.h - nearly};
        if (page == 2) heading.moveVertically(safe.h - height);
        // The heading has to be in its final place by now, as the story is put 2 below its lower
        // edge.
        words.moveVertically(heading.getRect().y + heading.getRect().h + 2);
        document->getPage(page).addObject(cutTo("a", photo));
    }
    EditedBook book(document);
    const OvDoc before(book.document);
    ASSERT_TRUE(submit<ResizeDocCmd>(book.spread, ExportSize::a4));
    for (const int page : {1, 2}) {
        const OvRect heading = book.document.getPage(page).getObject(0)->getRect();
        const OvRect words = book.document.getPage(page).getObject(1)->getRect();
        EXPECT_FALSE(overlaps(words, heading)) << page;
        EXPECT_FALSE(overlaps(words, roomOf(book.find(page, "a")))) << page;
        EXPECT_TRUE(encloses(grown(book.document.getSafeRect(page), 0.1), words)) << page;
    }
    // Going back to the large size has to give the same pages when it is undone and done once
    // more, so nothing that it relies on may be used up the first time.
    for (const bool isRepeated : {false, true}) {
        if (isRepeated) book.history.Undo();
        submit<ResizeDocCmd>(book.spread, ExportSize::a3);
        for (const int page : {1, 2})
            EXPECT_TRUE(book.document.getPage(page).hasSameContent(before.getPage(page))) << page;
    }
}

TEST(OtherMeasures, PagesComeBackAlsoWhereAStoryReachesBeyondItsMatInTheSmallerBook) {
    Media::Store::instance().rescanPackages();
    EditedBook book(makeLargeBook(1));
    OvPage& page = book.document.getPage(1);
    const OvRect card(0, 0, 120, 30);
    OvPicture mat("pkg://Embellishments/card-night.png", card, false);
    mat.setRect(card);
    mat.setEmbellishment(true);
    page.addObject(mat);
    const wxString story = "We rowed out to the island before breakfast, and nobody else was there yet. ";
    // Starts 10 below the upper edge of the card, which is 30 high. Four times the story is too
    // long for it once the book is smaller.
    page.addObject(makeText(story + story + story + story, {0, 10, 100, 20}));
    page.getObject(1)->setTextStyle(std::make_shared<TextStyleId>("para"));
    measureWords(page);
    // Gives the words a colour that suits what lies beneath them. It comes after the measuring, as
    // the height decides what that is, and before the copy, which is to include the colour.
    inkWords(book.document);
    const OvPage before = page;
    // Fetches the text from the document each time, since resizing may have replaced the object.
    const auto findInk = [&] { return getDrawnText(*book.document.getPage(1).getObject(1)).style.colour; };
    const OvColour ink = findInk();
    ASSERT_TRUE(submit<ResizeDocCmd>(book.spread, ExportSize::a4));
    // The case is only met if the words have changed their colour in the smaller book. The last
    // check then shows that the former colour comes back with the size.
    ASSERT_FALSE(findInk() == ink);
    ASSERT_TRUE(submit<ResizeDocCmd>(book.spread, ExportSize::a3));
    EXPECT_TRUE(book.document.getPage(1).hasSameContent(before));
}
