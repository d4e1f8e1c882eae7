/*
 * Checks the small page pictures, first straight from the renderer and then through work items as
 * worker threads run them. A PageItem keeps its own copy of a page, draws it when run is called,
 * and is read with at afterwards. The window document set by the tests is shared state: it has to
 * be set before an item is made, and the fixture resets it at the end. Several tests change the
 * document or the kind of item between drawings, to show that nothing of one drawing leaks into
 * another.
 */
#include "engine/dibrenderer/pagethumbrenderer.h"

#include <gtest/gtest.h>
#include <wx/log.h>

#include <thread>

#include "engine/dibrenderer/plainphotos.h"
#include "engine/dibrenderer/workitembitmaprenderer.h"
#include "engine/image/pixeleffects.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/product/record.h"
#include "engine/model/testbook.h"

namespace Ov {
namespace {

const OvColour white(255, 255, 255), grey(170, 170, 170), green(0, 255, 0);

OvText textAt(const OvRect& rect, const wxString& content) {
    OvText text;
    text.setRect(rect);
    text.setText(content);
    return text;
}

/// A cover in two halves, with a window through which the first page shows.
class MaskedBook : public TestBook {
public:
    std::unique_ptr<Base> clone() const override { return std::make_unique<MaskedBook>(*this); }
    int getMaskType() const override { return int(MaskType::dynamic); }
    // The same window on each page: 50 to 150 across and 50 to 110 down.
    MaskSpec getMask(int) const override { return MaskSpec({50, 50, 100, 60}, ""); }
};

// The bitmap has as many pixels as the rectangle has units, so at takes positions counted from the
// corner of the rectangle. It may be called only after run has finished, on a worker thread after
// the join.
class PageItem : public WorkItemBitmapRenderer {
public:
    PageItem(const OvPage& page, int index, const OvRect& rect, bool wholePage = false)
        : WorkItemBitmapRenderer(0, int(rect.w), int(rect.h), rect, wholePage, -1),
          m_page(page),
          m_index(index) {}
    std::unique_ptr<WorkItem> clone() const override { return std::make_unique<PageItem>(*this); }
    bool isSameJob(const WorkItem*) const override { return false; }
    bool isBefore(const WorkItemBitmap&) const override { return false; }
    wxString getName() const override { return "PageItem"; }
    OvColour at(double x, double y) const {
        const uint32_t pixel = m_image.row(int(y))[int(x)];
        return OvColour(uint8_t(redOf(pixel)), uint8_t(greenOf(pixel)), uint8_t(blueOf(pixel)));
    }

private:
    void work(wxEvtHandler*) override { render(m_page, m_index, true, OvColour(255, 255, 255)); }

    // A copy, so that the page given may be a temporary or change while a worker draws.
    const OvPage m_page;
    const int m_index;
};

class PageThumbRendererTest : public testing::Test {
protected:
    // The window document outlives a test, so without this the next test would start with the book
    // of this one.
    ~PageThumbRendererTest() override { setWindowDocument(nullptr); }

    wxLogNull quiet;
    std::shared_ptr<OvDoc> book = makeBook(20);
};

TEST_F(PageThumbRendererTest, DrawsPhotosAndGreyBlocksForTexts) {
    const WorkingDocument working(*book);
    OvPage page;
    page.addObject(makePhoto("a", {10, 10, 100, 60}));
    page.addObject(textAt({10, 100, 100, 10}, "Words"));
    page.addObject(textAt({10, 130, 100, 10}, ""));
    PageThumbRenderer renderer(292, 210, std::make_shared<PlainPhotos>(green));
    renderer.renderPage(*book, page, {0, 0, 292, 210}, 2, false, white);
    const auto at = [&](double x, double y) {
        // Objects count from the margin, which lies 10 pixels inside this left page.
        return renderer.getBuffer().getPixel(int(x) + 10, int(y) + 10);
    };
    EXPECT_EQ(at(50, 40), green);
    EXPECT_EQ(at(50, 105), grey);
    // A point close to the corner of the text box: the grey fills the box and doesn't follow the
    // letters. The empty text below leaves the paper white.
    EXPECT_EQ(at(12, 102), grey);
    EXPECT_EQ(at(50, 135), white);
    EXPECT_EQ(at(150, 40), white);
}

TEST_F(PageThumbRendererTest, WorkersDrawTheHalvesOfACover) {
    OvPage cover;
    cover.addObject(textAt({-200, 50, 60, 20}, "Back"));
    cover.addObject(textAt({100, 50, 60, 20}, "Front"));
    // The title fills the spine exactly: it begins one spine width before -10, where the front
    // page starts.
    cover.addObject(
        PageObjects::SpineText("Title", {-10 - book->getSpineWidth(0), 0, book->getSpineWidth(0), 190}));
    setWindowDocument(book);
    PageItem back(cover, -1, book->getPageRect(-1));
    PageItem front(cover, 0, book->getPageSizeWithSpine(0, true));
    std::thread worker([&] {
        back.run(nullptr);
        front.run(nullptr);
    });
    // The user goes on meanwhile.
    book->coverColour = green;
    // These changes may fall before, during or after the drawing. The expected pixels are those of
    // the book as it was when the items were made, with white paper and the narrow spine.
    book->getStyleSheet().getStyle("spine").size = 3;
    for (int i = 0; i < 50; ++i) book->appendEmptyPage();
    worker.join();

    // Taken from a fresh book, as the pages added above have widened the spine of the shared one.
    const double spine = makeBook(20)->getSpineWidth(0);
    // The middle of the text is at -200 + 30 = -170. Adding the margin of 10 and the page width of
    // 297 gives pixel 137.
    EXPECT_EQ(back.at(297 + 10 - 170, 70), grey);
    EXPECT_EQ(back.at(250, 70), white);
    EXPECT_EQ(front.at(spine + 10 + 130, 70), grey);
    EXPECT_EQ(front.at(spine + 40, 70), white);
    EXPECT_EQ(front.at(spine / 2, 100), grey) << "the title on the spine";
}

/// A worker keeps its renderer, which drew a page that the next product may lack.
TEST_F(PageThumbRendererTest, WorkersDrawProductsWithoutACover) {
    const OvRect rect(0, 0, 200, 140);
    setWindowDocument(book);
    // Made while the book with a cover is the window document, but run only after the next product
    // has taken its place.
    PageItem cover(OvPage(), 0, rect, true);
    OvPage page;
    page.addObject(textAt({20, 20, 100, 60}, "Words"));
    book = DocType::Base::docType("Booklet", PageFormat(), PhotoSortOrder::none)->createDocument();
    setWindowDocument(book);
    PageItem first(page, 1, rect, true), second(page, 1, rect, true);
    std::thread([&] { first.run(nullptr); }).join();
    // This thread draws the cover of the old product before a page of the new one, whereas the
    // thread above starts with the new product. Both must give the same grey.
    std::thread([&] {
        cover.run(nullptr);
        second.run(nullptr);
    }).join();
    EXPECT_EQ(first.at(60, 60), grey);
    EXPECT_EQ(second.at(60, 60), grey);
}

TEST_F(PageThumbRendererTest, EachItemSaysWhetherAMaskIsDrawn) {
    const MaskedBook product;
    book = makeBook(2, product);
    setWindowDocument(book);
    const OvRect rect(0, 0, 292, 210);
    OvPage page;
    page.addObject(textAt({200, 20, 60, 60}, "Hidden"));
    // The third item repeats the first after a masked one, on the same thread, so a mask setting
    // that stuck would show in it.
    PageItem plain(page, 2, rect, false), masked(page, 2, rect, true), again(page, 2, rect, false);
    ASSERT_NE(product.getMaskColour(), white);
    for (PageItem* item : {&plain, &masked, &again}) item->run(nullptr);
    EXPECT_EQ(plain.at(20, 20), white);
    EXPECT_EQ(plain.at(240, 60), grey);
    // The text covers this point in the plain item. Matching the corner means that the mask lies
    // over the text.
    EXPECT_EQ(masked.at(240, 60), masked.at(1, 1));
    EXPECT_NE(masked.at(1, 1), white) << "to the corner";
    EXPECT_EQ(masked.at(100, 80), white) << "through the window";
    EXPECT_EQ(again.at(20, 20), white);
}

}  // namespace
}  // namespace Ov
