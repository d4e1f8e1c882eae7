/*
 * Checks which pages the panel shows side by side, how it lays them out, and what belongs to the
 * view around them: rulers, guides, selection and photos changed on disk. openBook() opens a book
 * with the wanted product and returns the window's panel; the tests then turn pages through the
 * frame and look at the panel's two canvases, at their window rectangles or at the pixels in their
 * buffers. A page without a neighbour is shown in canvas 1, and in a spread canvas 2 is the right
 * page. Settings are shared by the whole program, so a test that switches one on has to mind what
 * it leaves behind.
 */
#include "app/layout/canvaspanel.h"

#include <gmock/gmock.h>
#include <wx/filename.h>

#include "app/controller/testwindow.h"
#include "app/layout/canvas.h"
#include "app/layout/rulerbase.h"
#include "app/widgets/commandid.h"
#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/settings/appsettings.h"
#include "support/photos.h"

using namespace Ov;

namespace {

class FacingBook : public TestBook {
public:
    // The copy has to be a FacingBook again, with its two fields, or the overrides below would no
    // longer apply to it.
    std::unique_ptr<Base> clone() const override { return std::make_unique<FacingBook>(*this); }
    bool isDoublePageView() const override { return facing; }
    double getSpanPagesOverlap() const override { return overlap; }
    bool facing = true;
    double overlap = 0;
};

class CanvasPanelTest : public WindowTest {
protected:
    CanvasPanel& openBook(int pages, bool pageOneOnLeft = false, bool facingProduct = true) {
        FacingBook product;
        product.pageOneOnLeft = pageOneOnLeft;
        product.facing = facingProduct;
        // Set before the book is opened. With spreads as the user's default, a book that still
        // shows single pages does so because of its product.
        AppSettings::getInstance().setDefaultDoublePageView(true);
        open(pages, product);
        return *m_frame->getCanvasPanel();
    }
    /// The pages that can be seen, the one that commands work on in brackets.
    static std::string describe(const CanvasPanel& panel) {
        std::string text;
        // Canvas 1 comes first, so the text reads from left to right: "2[3]" is a spread whose
        // right page is the current one.
        for (const int number : {1, 2}) {
            const Canvas& canvas = *panel.getCanvas(number);
            if (!canvas.IsShown()) continue;
            const std::string page = std::to_string(canvas.getPageIndex());
            text += canvas.isCurrent() ? "[" + page + "]" : page;
        }
        return text;
    }
    void addPhoto(int page, double x) {
        windowDocument()->getPage(page).addObject(makePhoto("a", {x, 50, 100, 80}));
    }
    /// Where the middle of the canvas is crossed by upright lines of the colour. Millimetres.
    static std::vector<int> findLines(Canvas& canvas, const OvColour& colour) {
        settle();
        EXPECT_TRUE(repaint(canvas));
        std::vector<int> places;
        DibOffscreenBuffer& buffer = canvas.getRenderer().getBuffer();
        for (int x = 0; x < buffer.width(); ++x) {
            // One entry for each column that matches in the middle row, so comparing with a list
            // of one place also demands that the line is one pixel wide. Places are rounded to
            // whole millimetres.
            if (buffer.getPixel(x, buffer.height() / 2) == colour)
                places.push_back(int(std::lround(x / canvas.getZoom())));
        }
        return places;
    }
};

TEST_F(CanvasPanelTest, PagesStandBesideTheOneThatTheyWillFaceInTheBook) {
    struct Case {
        int pages;
        bool pageOneOnLeft;
        std::vector<std::string> shown;  // from the cover on
    };
    // Normally even pages are on the left, so page 1 stands alone and 2 faces 3; a last page with
    // an even number, like 6 of 6, has no partner. With page one on the left the pairs shift: 1
    // faces 2, 3 faces 4, and 5 of 5 stands alone. The place in the list is the page number, from
    // 0 to the number of pages.
    const Case cases[] = {
        {6, false, {"[0]", "[1]", "[2]3", "2[3]", "[4]5", "4[5]", "[6]"}},
        {7, false, {"[0]", "[1]", "[2]3", "2[3]", "[4]5", "4[5]", "[6]7", "6[7]"}},
        {5, true, {"[0]", "[1]2", "1[2]", "[3]4", "3[4]", "[5]"}},
        {1, true, {"[0]", "[1]"}},
    };
    for (const Case& wanted : cases) {
        CanvasPanel& panel = openBook(wanted.pages, wanted.pageOneOnLeft);
        for (int page = 0; page <= wanted.pages; ++page) {
            m_frame->goToPage(page);
            EXPECT_EQ(describe(panel), wanted.shown[size_t(page)]) << wanted.pages << " pages";
        }
    }
}

TEST_F(CanvasPanelTest, SinglePagesAreShownWhereTheProductOrTheUserWantsThem) {
    CanvasPanel& single = openBook(6, false, false);
    m_frame->goToPage(3);
    EXPECT_EQ(describe(single), "[3]");

    CanvasPanel& panel = openBook(6);
    m_frame->goToPage(3);
    // The book and its product still allow spreads here. It is the panel that is told to show one
    // page, and the current page stays the same both ways.
    panel.showSinglePages();
    EXPECT_EQ(describe(panel), "[3]");
    panel.showSpreads();
    EXPECT_EQ(describe(panel), "2[3]");
}

TEST_F(CanvasPanelTest, PagesFillTheRoomButForSomeAir) {
    CanvasPanel& panel = openBook(7);
    m_frame->SetSize(1200, 800);
    settle();
    for (const int page : {-1, 0, 1, 2, 3}) {
        m_frame->goToPage(page);
        settle();
        wxRect pages = panel.getCanvas(1)->GetRect();
        const double shape =
            panel.getCanvas(1)->getPageSizeRect().w / panel.getCanvas(1)->getPageSizeRect().h;
        EXPECT_NEAR(pages.width, shape * pages.height, 2);
        if (panel.getCanvas(2)->IsShown()) {
            const wxRect right = panel.getCanvas(2)->GetRect();
            // GetTopRight() is the last column that still belongs to the left page, so one pixel
            // further means that the pages touch without a gap or an overlap.
            EXPECT_EQ(right.GetTopLeft(), pages.GetTopRight() + wxPoint(1, 0));
            EXPECT_EQ(right.GetSize(), pages.GetSize());
            pages.Union(right);
        }
        const int sides = std::min(pages.x, panel.GetClientSize().x - pages.GetRight());
        EXPECT_GE(sides, 10) << page;
        // Pages keep their shape, so they can't fill both directions. Either they come within 30
        // pixels of a side of the panel, or they must be more than 400 pixels high, as when the
        // height is what limits them.
        EXPECT_TRUE(sides < 30 || pages.height > 400) << page;
    }
}

TEST_F(CanvasPanelTest, RulersFrameThePagesWhenWanted) {
    CanvasPanel& panel = openBook(6);
    const auto countRulers = [&] {
        int count = 0;
        wxRect pages;
        // The union of an empty rectangle with another is the other one, so the start at 0, 0
        // isn't counted in.
        for (const Canvas* canvas : panel.getShownCanvases()) pages.Union(canvas->GetRect());
        for (const wxWindow* window : panel.GetChildren()) {
            const auto* ruler = dynamic_cast<const RulerBase*>(window);
            if (!ruler || !ruler->IsShown()) continue;
            EXPECT_FALSE(pages.Intersects(ruler->GetRect()));
            // A copy is inflated, as Inflate() changes its rectangle. Touching the pages then
            // means that the ruler is less than about 30 pixels away from them, though the check
            // above forbids it to cover them.
            EXPECT_TRUE(pages.Intersects(wxRect(ruler->GetRect()).Inflate(30)));
            EXPECT_TRUE(wxRect(panel.GetClientSize()).Contains(ruler->GetRect()));
            ++count;
        }
        return count;
    };
    m_frame->goToPage(3);
    EXPECT_EQ(countRulers(), 0);
    choose(*m_frame, CommandId::showRulers);
    EXPECT_EQ(countRulers(), 3);
    m_frame->goToPage(0);
    EXPECT_EQ(countRulers(), 2);
    EXPECT_TRUE(AppSettings::getInstance().getRulerDisplayState());
    // Besides testing the way back, this switches off a setting that would otherwise stay on for
    // later tests.
    choose(*m_frame, CommandId::showRulers);
    EXPECT_EQ(countRulers(), 0);
    EXPECT_FALSE(AppSettings::getInstance().getRulerDisplayState());
}

TEST_F(CanvasPanelTest, SelectionStaysWithItsPageAndDoesNotComeBack) {
    CanvasPanel& panel = openBook(6);
    for (const int page : {1, 2, 3, 5}) addPhoto(page, 60);
    for (const bool clearSelection : {true, false}) {
        // One page before the spread and one after it. Going from 3 to 2 stays within the spread
        // and keeps both selected photos, but leaving the spread drops them, even when goToPage()
        // isn't asked to clear the selection, and coming back doesn't restore them.
        for (const int otherPage : {1, 5}) {
            m_frame->goToPage(3);
            for (const int page : {2, 3}) panel.getSpread().selectIndex(page, 0);
            m_frame->goToPage(2, false);
            EXPECT_EQ(panel.getSpread().getSelection().countSelected(), 2);
            m_frame->goToPage(otherPage, clearSelection);
            EXPECT_FALSE(panel.getSpread().hasSelection()) << otherPage;
            m_frame->goToPage(3, clearSelection);
            EXPECT_FALSE(panel.getSpread().hasSelection()) << otherPage;
        }
    }
}

TEST_F(CanvasPanelTest, PagesAndCoverShowTheGuidesThatBelongToThem) {
    CanvasPanel& panel = openBook(6);
    panel.showSinglePages();
    OvDoc& book = *windowDocument();
    // The flag tells guides of inner pages (true) from those of the cover (false). Places count
    // from the margin, 10 mm inside the page: 40 is drawn at 50 on page 2, and 60.7 at 70.7 on the
    // front cover, further right by the width of the spine.
    book.addVerticalGuide({40, true});
    book.addVerticalGuide({60.7, false});
    const OvRect back = book.getMarginRect(-1, 0);
    book.addVerticalGuide({back.x + book.getPageRect(-1).w - 80, false});  // 80 mm from the edge of the back
    Canvas& canvas = *panel.getCanvas(1);
    const OvColour blue(0, 0, 255);
    m_frame->goToPage(2);
    EXPECT_TRUE(findLines(canvas, blue).empty());
    panel.setGuidesShown(true);
    EXPECT_EQ(findLines(canvas, blue), std::vector<int>{50});
    m_frame->goToPage(0);
    EXPECT_EQ(findLines(canvas, blue), std::vector<int>{int(std::lround(book.getSpineWidth(0) + 70.7))});
    m_frame->goToPage(-1);
    EXPECT_EQ(findLines(canvas, blue), std::vector<int>{80});
    book.clearGuides();
    book.addVerticalGuide({-3.3, false});  // in the margin beside the page
    m_frame->goToPage(0);
    // A guide may have a negative place, as the margin is left of its origin: -3.3 + 10 = 6.7 mm
    // from the edge of the front.
    EXPECT_EQ(findLines(canvas, blue), std::vector<int>{int(std::lround(book.getSpineWidth(0) + 6.7))});
    choose(*m_frame, CommandId::showGuides);
    EXPECT_TRUE(findLines(canvas, blue).empty());
    choose(*m_frame, CommandId::clearGuides);
    // Without guides there is nothing to show, so the command can't be chosen.
    EXPECT_FALSE(isEnabled(*m_frame, CommandId::showGuides));
}

TEST_F(CanvasPanelTest, TheSafeAreaHasBothItsSidesThoughTheBindingHidesPartOfThePage) {
    FacingBook product;
    product.overlap = 25;
    open(4, product);
    m_frame->goToPage(3);
    const OvRect safe = windowDocument()->getMarginRect(3, 0);
    Canvas& right = *m_frame->getCanvasPanel()->getCanvas(2);
    const std::vector<int> sides = findLines(right, {128, 128, 128});
    // What can be seen of page 3 begins 25 mm inside the page, so a side 287 mm from its edge is
    // found at 262 in the canvas.
    EXPECT_THAT(sides, testing::Contains(std::lround(safe.x + safe.w - product.overlap)));
}

TEST_F(CanvasPanelTest, PhotoCroppedAndTurnedElsewhereShowsAsItIs) {
    const wxString path = wxFileName::CreateTempFileName("canvas");
    const auto save = [&](int width, int height, int orientation, int day) {
        photos::Photo photo;
        photo.width = width;
        photo.height = height;
        photo.orientation = orientation;
        photos::save(path, photos::makeJpeg(photo));
        const wxDateTime time(wxDateTime::wxDateTime_t(day), wxDateTime::Jul, 2024);
        // The time of change is set by hand, a day of July 2024 for each version. Two files
        // written within the same moment would otherwise be hard to tell apart by their times.
        wxFileName(path).SetTimes(nullptr, &time, nullptr);
    };
    save(600, 400, 1, 1);
    CanvasPanel& panel = openBook(2);
    OvPicture photo("file://" + path, 90, false);
    photo.updateTimestamp();
    windowDocument()->getPage(1).addObject(photo);
    windowDocument()->setModified(false);
    const auto shape = [&] {
        panel.takeOverChangedPhotos();
        // Measured after the panel has looked for changed photos, so each call sees the effect of
        // the save before it. The first finds nothing new and must leave the document unmodified.
        const OvRect rect = panel.getCanvas(1)->getObject(0)->getRect();
        return rect.w / rect.h;
    };
    EXPECT_NEAR(shape(), 1.5, 0.01);
    EXPECT_FALSE(windowDocument()->isModified());
    constexpr int turnedRight = 6;
    // In Exif, orientation 6 means that the picture is shown after a quarter turn. The 300 by 400
    // pixels therefore appear as 400 by 300, and the frame goes from 3:2 to 4:3.
    save(300, 400, turnedRight, 2);
    EXPECT_NEAR(shape(), 4 / 3.0, 0.01);
    EXPECT_TRUE(windowDocument()->isModified());
    wxRemoveFile(path);
}

TEST_F(CanvasPanelTest, SelectedObjectsAreOutlined) {
    CanvasPanel& panel = openBook(6);
    addPhoto(1, 20);
    addPhoto(1, 150);
    m_frame->goToPage(1);
    Canvas& canvas = *panel.getCanvas(1);
    const auto countRed = [&] {
        canvas.Refresh();
        canvas.Update();
        settle();
        int count = 0;
        DibOffscreenBuffer& buffer = canvas.getRenderer().getBuffer();
        for (int y = 0; y < buffer.height(); ++y) {
            for (int x = 0; x < buffer.width(); ++x) count += buffer.getPixel(x, y) == OvColour(255, 0, 0);
        }
        return count;
    };
    EXPECT_EQ(countRed(), 0);
    choose(*m_frame, CommandId::selectAll);
    // The outline may be painted later than the command returns, so the count is repeated until it
    // is there.
    EXPECT_TRUE(waitUntil([&] { return countRed() > 100; }));
    m_frame->goToPage(2);
    m_frame->goToPage(1);
    EXPECT_EQ(countRed(), 0) << "another page begins without a selection";
}

}  // namespace
