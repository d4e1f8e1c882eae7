// Photos that are added on the Sort tab look as if they had always been in the book.
#include "engine/autolayout/layoutrun.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/store.h"
#include "engine/values/rects.h"
#include "installedcontent.h"
#include "lists.h"

using namespace Ov;
using Kind = LayoutOptions::Kind;

namespace {

// The products are in place when installContent() is called, as the member is constructed before
// the body of the constructor runs, and they stay until the test ends.
class AddedPhotos : public testing::Test {
protected:
    AddedPhotos() { installContent(); }
    const TestBook installsProducts;

    /// Pages of one to four photos.
    static std::unique_ptr<OvDoc> makeLaidOutBook(const wxString& product, const wxString& style = {}) {
        auto book = std::make_unique<OvDoc>(
            DocType::Base::docType(product, PageFormat(PageFormat::landscape, 2), PhotoSortOrder::none));
        book->appendEmptyPage();
        const WorkingDocument working(*book);
        LayoutOptions options;
        options.allPages = true;
        if (!style.empty()) {
            const auto store = std::make_shared<Template::QuickBookStore>();
            store->setQuickBook(style);
            options.store = store;
            options.skipQuickPages = false;
        }
        leave(*book, listOf("a|b|cd|ef|gh|ij|klm|nop|qrs|abc|defg|hijk"), options);
        return book;
    }

    static void leave(OvDoc& book, const SortDoc& list, const LayoutOptions& options) {
        // The run works on a copy of the book, while the list is converted against the book
        // itself, which also takes the result in finishLayoutRun().
        OvDoc copy(book);
        LayoutProgress progress;
        finishLayoutRun(book, layOutPages(list.convertTo(book), copy, options, progress, 1));
    }

    /// One at the end of each page, which is below a mat.
    static void addToEachPage(OvDoc& book, Kind kind) {
        const WorkingDocument working(book);
        SortDoc list = SortDoc::convertFrom(book);
        // The ranges are read anew in each round, since each insertion moves the ends behind it by
        // one: ends of 1, 2 and 4 become 2, 3 and 5 after the first. The limit of nine photos is
        // well above what a page reaches here, so no page is split and the page numbers stay
        // valid.
        for (int page = 0; page < book.getNrPages(); ++page)
            list.insertItems({list.getPageRanges()[unsigned(page)].end, true}, newItems("z"), 9);
        LayoutOptions options;
        options.kind = kind;
        leave(book, list, options);
    }
};

TEST_F(AddedPhotos, AreFramedLikeTheOthers) {
    for (const auto& [product, style] : {std::pair("Photobook", "pkg://Linen/Linen_LS.qbk"),
                                         {"LayflatPhotobook", "pkg://Linen/Linen_LS.qbk"},
                                         {"Photobook", ""},
                                         {"Scrapbook", ""}}) {
        for (const Kind kind : {Kind::templates, Kind::ace, Kind::grid}) {
            const auto book = makeLaidOutBook(product, style);
            // Taken from the finished book before anything is added, so that the run under test
            // can't shape what is expected of it. One frame has to do for all pages.
            const FrameType frame = book->getPage(1).getFirstFrameType();
            addToEachPage(*book, kind);
            for (int page = 1; page <= book->getNrPages(); ++page) {
                const OvRect paper = book->getPageRectRelative(page);
                for (const OvPageObject& photo : book->getPage(page).objects()) {
                    if (!isPhotoOrPlace(photo)) continue;
                    EXPECT_EQ(photo.getFrameType(), frame) << product << style << ", page " << page;
                    // A photo without a frame may run over the edge of the paper. One with a frame
                    // has to lie on it entirely.
                    const bool isWhole = frame.style == FrameType::none || encloses(paper, roomOf(photo));
                    EXPECT_TRUE(isWhole) << "its frame is cut off on page " << page;
                }
            }
        }
    }
}

TEST_F(AddedPhotos, KeepTheFrameThatTheyBringAndTakeNoneThatOnlySomeHave) {
    const auto book = makeBook(1);
    const WorkingDocument working(*book);
    const FrameType white(OvColour(255, 255, 255), 2), black(OvColour(0, 0, 0), 1);
    // Puts z with its own frame on the first page and returns the frame it has after the
    // conversion. The list starts with what lies on top, so the tile at position 0 becomes the
    // last object of its page. The book isn't changed, so each call sees the frames as the test
    // has set them.
    const auto frameOfAdded = [&](const FrameType& own) {
        OvPage added;
        added.addObject(*objectFor('z'));
        added.getObject(0)->setFrameType(own);
        SortDoc list = SortDoc::convertFrom(*book);
        list.insertItems({0}, Sort::makeInsertedItems(added), 9);
        const PageList pages = list.convertTo(*book);
        return pages.at(0).getObject(pages.at(0).getObjectCount() - 1)->getFrameType();
    };
    for (const char name : {'a', 'b', 'c'}) book->getPage(1).addObject(*objectFor(name));
    book->getPage(1).getObject(0)->setFrameType(white);
    EXPECT_EQ(frameOfAdded({}), FrameType());
    book->getPage(1).getObject(1)->setFrameType(white);
    EXPECT_EQ(frameOfAdded({}), FrameType()) << "by hand";
    // Two framed photos out of three give z no frame on the bare page, but they do once there is a
    // paper below them.
    book->getPage(1).insertObjectAtBottom(*objectFor('='));
    EXPECT_EQ(frameOfAdded({}), white);
    EXPECT_EQ(frameOfAdded(black), black);
}

/// Free room at the edges of the page.
std::optional<OvRect> findRoomForWords(const OvPage& page, const OvRect& safe) {
    constexpr double width = 100, height = 20;
    const double right = safe.x + safe.w - width, bottom = safe.y + safe.h - height;
    // Upper corners first, then the lower ones. In a safe area of 200 by 150 at (10, 10) the rooms
    // start at x = 10 or 110 and y = 10 or 140. The first free one is taken, and there is no
    // result if something lies in all four.
    for (const OvRect& room : {OvRect(safe.x, safe.y, width, height), OvRect(right, safe.y, width, height),
                               OvRect(safe.x, bottom, width, height), OvRect(right, bottom, width, height)}) {
        const auto isTaken = [&](const OvPageObject& object) {
            return !object.isBackground() && overlaps(object.getRotatedBounds(), room);
        };
        if (std::ranges::none_of(page.objects(), isTaken)) return room;
    }
    return {};
}

TEST_F(AddedPhotos, LeaveTheUsersWordsAndAllPhotosInSightOnMats) {
    for (const Kind kind : {Kind::templates, Kind::ace, Kind::grid}) {
        const auto book = makeLaidOutBook("Scrapbook");
        int written = 0;
        for (int page = 1; page <= book->getNrPages(); ++page) {
            const auto room = findRoomForWords(book->getPage(page), book->getSafeRect(page));
            if (room) book->getPage(page).addObject(makeText("The day we arrived", *room));
            written += room.has_value();
        }
        // With few texts in the book the check of the words below would prove next to nothing.
        ASSERT_GT(written, 3);
        addToEachPage(*book, kind);
        for (int index = 1; index <= book->getNrPages(); ++index) {
            const OvPage& page = book->getPage(index);
            std::vector<OvRect> photos;
            // Objects come from the bottom to the top, so an embellishment is compared just with
            // the photos found before it, which are those that it can hide. It must cover less
            // than half of each.
            for (const OvPageObject& object : page.objects()) {
                if (isPhotoOrPlace(object)) {
                    photos.push_back(roomOf(object));
                } else if (object.isEmbellishment() && !object.isBackground()) {
                    for (const OvRect& photo : photos)
                        EXPECT_LT(coveredShare(photo, {object.getRotatedBounds()}), 0.5);
                }
            }
            EXPECT_EQ(shareOfWordsOnPhotos(page, photos), 0) << int(kind) << ", page " << index;
        }
    }
}

}  // namespace
