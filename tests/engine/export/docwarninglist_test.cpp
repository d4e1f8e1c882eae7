/*
 * Builds documents from sample products, spoils or completes them step by step, and compares what
 * DocWarningList finds with expected strings or counts. The fixture holds one document at a time:
 * start() replaces it and makes it the working document, a test then changes its pages through the
 * returned reference, and found() lists the warnings of the chosen categories. The list is made
 * anew for each question, so changing and asking may alternate. A reference from an earlier
 * start() dangles after the next one.
 */
#include "engine/export/docwarninglist.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "engine/model/document/shownpages.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/testbook.h"
#include "engine/values/rects.h"
#include "support/sampleprojects.h"

using namespace Ov;
using Category = DocWarningCategory;

namespace {

class DocWarnings : public testing::Test {
protected:
    OvDoc& start(const wxString& product) {
        // The working document was made from the old document, so it has to go before the next
        // line destroys that.
        m_working.reset();
        m_document = samples::makeProduct(product, PageFormat(PageFormat::landscape, 2))->createDocument();
        m_working.emplace(*m_document);
        return *m_document;
    }
    /// Each as "category page/object".
    std::string found(int mask = Category::All) const {
        // The order is that of the list itself, and the expected strings rely on it. Nothing found
        // gives an empty string.
        wxString text;
        for (const DocWarning& warning : DocWarningList(*m_document).get(mask))
            text += wxString::Format("%d %d/%d, ", warning.category, warning.page, warning.object);
        return text.utf8_string();
    }
    /// 600 pixels wide.
    OvPicture photo(double width, double x = 20) const {
        OvPicture picture(m_photo, width, false);
        picture.setRect({x, 20, picture.getRect().w, picture.getRect().h});
        return picture;
    }

    // Members are destroyed in reverse order, so this one outlives the document, and m_working
    // goes before the document it was made from.
    const TestBook m_installsProducts;
    const wxString m_photo = samples::writePhotos(wxGetHomeDir(), 1).front();
    std::unique_ptr<OvDoc> m_document;
    std::optional<WorkingDocument> m_working;
};

}  // namespace

TEST_F(DocWarnings, ACoverIsUndesignedUntilSomethingStandsOnItAndThenMayBeWhite) {
    OvDoc& book = start("Photobook");
    const int ofCover = Category::CoverNotDesigned | Category::WhiteCover | Category::SpineText;
    // While the cover is undesigned (4), its whiteness isn't told of. That warning (256) takes its
    // place once the photo is there, and the title settles the one about the spine (1024).
    EXPECT_EQ(found(ofCover), "4 0/-100, 1024 0/-102, ");
    book.getPage(0).addObject(photo(80));
    book.setTitle("Lisbon");
    EXPECT_EQ(found(ofCover), "256 0/-101, ");
    // A tint this faint, 250 instead of 255 in blue alone, already counts as a coloured cover.
    book.coverColour = OvColour(255, 255, 250);
    EXPECT_EQ(found(ofCover), "");
    book.getSpineText()->setRect({-13, 0, 3, 190});  // where no title can be read
    EXPECT_EQ(found(ofCover), "1024 0/-102, ");

    start("GiftCard::LandscapeTopBound");
    EXPECT_EQ(found(ofCover | Category::TooFewPages), "");
}

TEST_F(DocWarnings, AWhiteCoverIsNoneUnderAPhotoThatCoversItAll) {
    for (const char* product : {"Calendar::MonthPerPage", "Diary"}) {
        OvPage& cover = start(product).getPage(0);
        cover.addObject(photo(80));
        EXPECT_EQ(found(Category::WhiteCover), "256 0/-101, ") << product;
        // The photo was added last, so its index is the count less one.
        cover.setObjectBackground(m_document->getPageRectRelative(0, true), cover.getObjectCount() - 1);
        EXPECT_EQ(found(Category::WhiteCover), "") << product;
    }
}

TEST_F(DocWarnings, PaperOnTheFrontOfAWhiteCoverLeavesItsBackWhite) {
    for (const auto& [product, warnings] : {std::pair("Scrapbook", "256 0/-101, "),
                                            {"Calendar::MonthPerPage", "256 0/-101, "},
                                            {"KVW::WindowedPhotobook", ""}}) {  // its back is ready-made
        OvDoc& book = start(product);
        book.setExportSize(ExportSize::a4);
        // Measured after the export size is set, so that the paper fits the front in that size.
        const OvRect front = book.getPageRectRelative(0, true);
        OvPicture paper("pkg://Backgrounds/linen.jpg", front, false);
        book.getPage(0).setObjectBackground(front, book.getPage(0).addObject(paper));
        EXPECT_EQ(found(Category::WhiteCover), warnings) << product;
        // The rectangle is the same as for the paper, so what makes the difference is that a photo
        // fills it.
        book.getPage(0).setObjectBackground(front, book.getPage(0).addObject(photo(80)));
        EXPECT_EQ(found(Category::WhiteCover), "") << product;
    }
}

TEST_F(DocWarnings, NameThePageAndObjectThatMayPrintBadly) {
    OvDoc& book = start("Photobook");
    while (book.getNrPages() < 3) book.appendEmptyPage();
    book.getPage(1).addObject(photo(101));  // 150.9 dots for an inch
    // 600 pixels over 102 mm are 600 / 102 * 25.4 = 149.4 dots for an inch. This photo is warned
    // of and the one before isn't, so the limit lies between the two.
    book.getPage(1).addObject(photo(102));
    // Counted from the page's origin the photo starts at w - 82 and, being 80 wide, ends at w - 2:
    // near enough to the edge for warning 1.
    book.getPage(1).addObject(photo(80, 1 - book.getMarginOrigin(1).x + book.getPageSizeRect(1).w - 83));
    PageObjects::PicturePlaceHolder place({30, 30, 40, 40});
    book.getPage(3).addObject(place);
    place.fileName = "lost.jpg";
    // The same placeholder added again, now with a file name, is a second object: object 0 still
    // counts as empty (128), object 1 as a missing image (64).
    book.getPage(3).addObject(place);
    book.getPage(3).addObject(OvPicture("file:///gone.jpg", OvRect(0, 0, 40, 30), false));

    EXPECT_EQ(found(~Category::General), "32 1/1, 1 1/2, 2 2/-1, 128 3/0, 64 3/1, 64 3/2, ");
    // The report uses the same indices as the list, counted from 0 for objects: "photo 2" is
    // object 2 of page 3, not the second photo.
    const std::string report = DocWarningList(book).reportText().utf8_string();
    EXPECT_THAT(report,
                testing::HasSubstr("Blank page warnings [1]:\n\tEmpty page [2]\nMissing image warnings [2]:\n"
                                   "\tPlaceholder missing image [page 3 placeholder 1 path lost.jpg]\n"
                                   "\tMissing image [page 3 photo 2 file file:///gone.jpg]\n"));
}

TEST_F(DocWarnings, APageWithNothingButThePaperOfItsStyleIsBlankAndTheBackOfABookletMayBe) {
    OvDoc& booklet = start("Booklet");
    // Page 0 is the cover, so the page count is itself the last index. Pages 1 to 4 are left for
    // the test, and page 1 stays empty without a warning.
    for (int page = 5; page <= booklet.getNrPages(); ++page) booklet.getPage(page).addObject(photo(80));
    OvPicture paper("pkg://Backgrounds/linen.jpg", OvRect(0, 0, 297, 210), false);
    paper.setBackground(true);
    booklet.getPage(3).addObject(paper);
    booklet.getPage(4).addObject(paper);
    booklet.getPage(4).addObject(photo(80));
    EXPECT_EQ(found(Category::BlankPage), "2 2/-1, 2 3/-1, ");
}

TEST_F(DocWarnings, APhotoThatWasntCopiedToItsEndPrintsBadly) {
    OvDoc& book = start("Photobook");
    std::filesystem::resize_file(m_photo.Mid(7).utf8_string(), 10000);
    book.getPage(1).addObject(photo(80));
    EXPECT_EQ(found(Category::Quality), "32 1/0, ");
}

TEST_F(DocWarnings, BothHalvesOfACoverHaveEdgesButTheSpineIsNone) {
    OvDoc& book = start("Photobook");
    const double spine = -book.getMarginOrigin(0).x;
    const auto add = [&](double left, double top) {
        OvPicture picture = photo(80);
        picture.setRect({spine + left, top, picture.getRect().w, picture.getRect().h});
        return book.getPage(0).addObject(picture);
    };
    const double nearTop = 2 - book.getMarginOrigin(0).y;
    // The front photo is added first, yet its warning comes last, because the back counts as page
    // -1.
    const int front = add(100, nearTop), back = add(-200, nearTop);
    // This photo and the next reach 1 mm over the spine, from the right and from the left, and
    // neither may be warned of.
    add(-1, 20);
    add(-79, 20);
    EXPECT_EQ(found(Category::Edge), wxString::Format("1 -1/%d, 1 0/%d, ", back, front).utf8_string());
}

TEST_F(DocWarnings, WordsAcrossTheFoldAndPhotosThatEndInTheBleedAreToldOf) {
    OvDoc& book = start("Photobook");
    const double fold = -book.getMarginOrigin(0).x;
    const OvRect front = book.getPageRectRelative(0);
    const struct {
        const char* what;
        double left, right;
        bool isText, isWarned;
    } cases[] = {
        {"words just over the fold", -2, 60, true, true},
        {"words that end just over it", -60, 2, true, true},
        {"words on the front", 20, 80, true, false},
        {"a photo from the fold to the edge of the paper", -2, front.w + 3, false, false},
        {"a photo from the fold to the bleed", -2, front.w + 1.5, false, true},
    };
    for (const auto& c : cases) {
        const OvRect rect(fold + c.left, 20, c.right - c.left, 60);
        OvText text = makeText("A summer in Lisbon", rect);
        // Text that lies mostly left of the fold is aligned right, so that the words themselves,
        // and not just their empty box, reach over the fold.
        if (c.left < -10) text.setTextAlignment(TextAlignment::right);
        OvPicture picture = photo(80);
        picture.fillRectTrimmed(rect, true);
        const int index = c.isText ? book.getPage(0).addObject(text) : book.getPage(0).addObject(picture);
        // The count is compared with a bool, so a warned case must give exactly one warning.
        EXPECT_EQ(DocWarningList(book).count(Category::Edge), c.isWarned) << c.what;
        // Without this the object would still be there to be counted in the next case.
        book.getPage(0).deleteObject(index);
    }
}

TEST_F(DocWarnings, WhatTheBoardAroundAWindowHidesIsToldOf) {
    OvDoc& book = start("KVW::WindowedPhotobook");
    book.setExportSize(ExportSize::a4);
    const OvRect window = *findWindowRelative(book, 0);
    const struct {
        const char* what;
        OvRect rect;
        bool isText, isWarned;
    } cases[] = {
        {"words on the board", {20, 5, 100, 10}, true, true},
        {"words half under it", {window.x - 10, window.y + 20, 100, 10}, true, true},
        {"words in the window", {window.x + 10, window.y + 20, 100, 10}, true, false},
        {"a photo on the board", {20, 5, 30, 20}, false, true},
        {"a photo behind the whole window", grown(window, 5), false, false},
    };
    for (const auto& c : cases) {
        OvPicture picture = photo(80);
        // The photo is cropped to fill the rectangle, so its edges are those of the case. The last
        // case has them under the board on every side and yet isn't warned of.
        picture.fillRectTrimmed(c.rect, true);
        const int index = c.isText ? book.getPage(0).addObject(makeText("A summer in Lisbon", c.rect))
                                   : book.getPage(0).addObject(picture);
        EXPECT_EQ(DocWarningList(book).count(Category::Edge), c.isWarned) << c.what;
        book.getPage(0).deleteObject(index);
    }
}

TEST_F(DocWarnings, TellOfPageCountsThatCantBeBound) {
    const int ofCount = Category::TooFewPages | Category::PageCountMultiple;
    OvDoc& booklet = start("Booklet");
    while (booklet.getNrPages() < 22) booklet.appendEmptyPage();
    // Page -2 stands for the document as a whole. 22 pages are warned of, 24 are not.
    EXPECT_EQ(found(ofCount), "16 -2/-1, ");
    while (booklet.getNrPages() < 24) booklet.appendEmptyPage();
    EXPECT_EQ(found(ofCount), "");
    OvDoc& book = start("LayflatPhotobook");
    book.deletePages(2, book.getNrPages());
    EXPECT_EQ(found(Category::TooFewPages), "8 -2/-1, ");
    OvDoc& thick = start("Photobook");
    while (thick.getNrPages() <= thick.getDocType().getMaxPageCount()) thick.appendEmptyPage();
    // The loop ends at the first count above the maximum, so the smallest excess must already be
    // told of.
    EXPECT_EQ(found(Category::TooManyPages), "2048 -2/-1, ");
}
