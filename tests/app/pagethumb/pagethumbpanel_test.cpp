/*
 * Tests the strip of page thumbnails on its own in a plain frame, with small books whose cover
 * colour tells which drawing is on show. Thumbnails are drawn by work items in the background, so
 * a test asks for them, waits in complete() and then reads a pixel. The later cases write the
 * strip to a cache on disk and load it again, where a full strip right after loadCache() means
 * that the cache was accepted. The document is shared by the whole program, so it is set before
 * the strip is made and cleared after the strip has gone.
 */
#include "app/pagethumb/pagethumbpanel.h"

#include <gtest/gtest.h>
#include <wx/dir.h>
#include <wx/file.h>
#include <wx/filename.h>
#include <wx/frame.h>

#include "app/pagethumb/pagethumbworkitem.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/testbook.h"
#include "engine/platform/guithread.h"
#include "engine/platform/screenfigures.h"
#include "engine/settings/programenvironment.h"
#include "engine/work/workitemevent.h"
#include "support/photos.h"
#include "support/window.h"

using namespace Ov;

namespace {

const OvColour red(200, 0, 0), green(0, 200, 0);

class Strip : public PageThumbPanel {
public:
    explicit Strip(wxWindow* parent) : PageThumbPanel(parent, wxID_ANY) {}
    using PageThumbPanel::findThumb;
    using PageThumbPanel::isComplete;
    /// "red", "green" or "white": the exact colour is the screen's.
    std::string colourOf(int page) {
        // The page must have a thumbnail, as the pointer is not checked.
        const wxImage image = findThumb(page)->getBitmap().ConvertToImage();
        const int x = image.GetWidth() / 2, y = image.GetHeight() / 2;
        const int difference = image.GetRed(x, y) - image.GetGreen(x, y);
        // The red cover (200, 0, 0) gives a difference of about 200, the green one about -200 and
        // white 0, so a threshold of 100 leaves ample room for screens that alter colours a
        // little.
        return difference > 100 ? "red" : difference < -100 ? "green" : "white";
    }
};

class PageThumbs : public testing::Test {
protected:
    void SetUp() override {
        setNoticePresenter(
            [this](const wxString& text, const wxString&, NoticeKind) { notices.push_back(text); });
        openProject(4, red);
        m_frame = new wxFrame(nullptr, wxID_ANY, "", wxDefaultPosition, wxSize(400, 200));
        m_strip = new Strip(m_frame);
    }
    void TearDown() override {
        m_frame->Destroy();
        // Destroy() puts off the deletion of a top-level window until events are handled. The
        // strip has to go before its document does.
        settle();
        setWindowDocument(nullptr);
        // The presenter holds a pointer to this fixture and would outlive it.
        setNoticePresenter({});
    }
    /// A book whose cover has the colour.
    static void openProject(int pages, const OvColour& cover) {
        std::shared_ptr<OvDoc> book = makeBook(pages);
        book->coverColour = cover;
        setWindowDocument(book);
    }
    static wxString save() {
        const auto document = windowDocument();
        document->setFilePath(wxFileName::GetHomeDir() + "/strip.qbk");
        document->save();
        return document->getFilePath();
    }
    bool complete() {
        return waitUntil([this] { return m_strip->isComplete(); });
    }

    wxFrame* m_frame = nullptr;
    Strip* m_strip = nullptr;
    std::vector<wxString> notices;
};

TEST_F(PageThumbs, WhatIsDrawnForOneProjectNeverShowsInTheNext) {
    for (int i = 0; i < 5; ++i) {
        // The rounds run green, red, green, red, green. The last book before the final red one is
        // thus green, and a late drawing of it would show.
        openProject(20, i % 2 ? red : green);
        m_strip->rebuildThumbnails();
    }
    openProject(4, red);
    m_strip->rebuildThumbnails();
    ASSERT_TRUE(complete());
    // Lets results that are still on their way arrive, in case one of them overwrites a finished
    // picture.
    settle();
    EXPECT_EQ(m_strip->colourOf(0), "red");
    EXPECT_FALSE(m_strip->findThumb(5));
}

TEST_F(PageThumbs, ProductsWithOtherPagesFollowEachOther) {
    m_strip->rebuildThumbnails();
    ASSERT_TRUE(complete());
    m_strip->refreshRange(-1, -1);  // the back of a cover is drawn last
    ASSERT_TRUE(complete());
    setWindowDocument(DocType::Base::docType("Scrapbook", {}, PhotoSortOrder::none)->createDocument());
    m_strip->rebuildThumbnails();
    EXPECT_TRUE(complete());
}

TEST_F(PageThumbs, ChangedPagesAreDrawnAgainAndDeletedOnesGo) {
    m_strip->rebuildThumbnails();
    ASSERT_TRUE(complete());
    windowDocument()->coverColour = green;
    m_strip->refreshPage(-1);
    EXPECT_EQ(m_strip->colourOf(0), "red") << "the old picture stays until the new one comes";
    ASSERT_TRUE(complete());
    EXPECT_EQ(m_strip->colourOf(0), "green") << "the halves of a cover are drawn together";

    // Of four pages two are left, so the page appended below is number 3 again, the same number as
    // a deleted one.
    windowDocument()->deletePages(3, 4);
    m_strip->refreshRange(1, 2);
    EXPECT_FALSE(m_strip->findThumb(3));
    windowDocument()->appendEmptyPage();
    m_strip->growToPageCount();
    EXPECT_TRUE(m_strip->findThumb(3));
    EXPECT_TRUE(complete());
    windowDocument()->deletePages(3, 3);
    m_strip->growToPageCount();
    EXPECT_FALSE(m_strip->findThumb(3)) << "its picture would show on the next page that is added";
}

TEST_F(PageThumbs, PageComesIntoViewAlsoWhenTheStripIsStillToBePainted) {
    openProject(40, red);
    m_strip->SetSize(400, 101);
    m_strip->scrollToPage(30);
    // The strip scrolls in steps of a page, not in pixels.
    EXPECT_EQ(m_strip->GetViewStart().x, 29);
}

TEST_F(PageThumbs, PagesInSightAreDrawnFirst) {
    constexpr int last = 80;
    openProject(last, red);
    m_strip->SetSize(400, 101);
    std::vector<int> drawn;
    m_strip->Bind(EVT_WORK_ITEM, [&](WorkItemEvent& event) {
        if (const auto* item = dynamic_cast<PageThumbWorkItem*>(event.getItem())) drawn.push_back(item->page);
        // Passes the event on to the strip's own handler. Without it the strip would not get its
        // pictures and would never be complete.
        event.Skip();
    });
    m_strip->rebuildThumbnails();
    // By now the pages have been asked for in another order, so scrolling has to move the last one
    // forward in the queue.
    m_strip->scrollToPage(last);
    ASSERT_TRUE(complete());
    // An earlier place in the list means drawn earlier. If the last page was missing, find would
    // return the end and the check would fail.
    EXPECT_LT(std::ranges::find(drawn, last), std::ranges::find(drawn, last / 2));
}

TEST_F(PageThumbs, SavedProjectOpensWithItsStrip) {
    save();
    m_strip->saveCache();
    ASSERT_TRUE(complete()) << "the strip is kept once it is drawn";
    windowDocument()->coverColour = green;  // so that drawing it again could be seen
    // The cover is green by now, so a red one can only have come from the disk.
    m_strip->loadCache();
    EXPECT_TRUE(m_strip->isComplete());
    EXPECT_EQ(m_strip->colourOf(0), "red");

    windowDocument()->setModified(true);
    // Unsaved changes are not in the file on disk, so the kept strip may no longer match the book.
    m_strip->loadCache();
    EXPECT_FALSE(m_strip->isComplete());
}

TEST_F(PageThumbs, BookThatHasGrownThickerOpensWithItsStrip) {
    m_strip->growToPageCount();
    const int thin = m_strip->findThumb(0)->getWidth();
    // The cover's thumbnail grows wider with the number of pages. The wider picture must be
    // accepted on loading without a notice.
    for (int i = 0; i < 200; ++i) windowDocument()->appendEmptyPage();
    m_strip->growToPageCount();
    save();
    m_strip->saveCache();
    ASSERT_TRUE(complete());
    EXPECT_GT(m_strip->findThumb(0)->getWidth(), thin);
    m_strip->loadCache();
    EXPECT_TRUE(m_strip->isComplete());
    EXPECT_TRUE(notices.empty());
}

TEST_F(PageThumbs, KeptStripComesAlsoWhenTheOneBeforeWasScrolled) {
    save();
    m_strip->saveCache();
    ASSERT_TRUE(complete());
    m_frame->Show();
    // Scrolling has no effect until the strip is wider than its window.
    ASSERT_TRUE(waitUntil([this] { return m_strip->GetVirtualSize().x > m_strip->GetClientSize().x; }));
    m_strip->SetScrollRate(50, 0);  // as for narrower pages
    m_strip->Scroll(100, wxDefaultCoord);
    settle();
    m_strip->loadCache();  // it scrolls back and paints
    EXPECT_TRUE(m_strip->isComplete());
}

TEST_F(PageThumbs, StripWithoutItsPhotosIsNotKept) {
    const wxString photo = wxFileName::GetHomeDir() + "/unplugged.jpg";
    windowDocument()->getPage(1).addObject(OvPicture("file://" + photo, OvRect(0, 0, 100, 80), false));
    save();
    m_strip->saveCache();
    ASSERT_TRUE(complete());
    // The photo is there again, but the strip was drawn without it. Had that strip been kept, it
    // would load as complete and hide the photo.
    photos::save(photo, photos::makeJpeg({}));
    m_strip->loadCache();
    EXPECT_FALSE(m_strip->isComplete());

    m_strip->growToPageCount();
    ASSERT_TRUE(complete());
    // saveCache() is not called a second time: the request made above still holds once the missing
    // picture is drawn.
    m_strip->loadCache();
    EXPECT_TRUE(m_strip->isComplete()) << "now it is whole";
}

TEST_F(PageThumbs, StripOfAnotherStateOfTheProjectIsNotUsed) {
    const wxString path = save();
    m_strip->saveCache();
    ASSERT_TRUE(complete());
    // Both directions are refused, so the times of project and strip must agree. A mere test for a
    // newer project would let -5 through.
    for (const int minutes : {-5, 5}) {  // a project put in its place may also be older
        const wxDateTime time = wxDateTime::Now() + wxTimeSpan::Minutes(minutes);
        wxFileName(path).SetTimes(&time, &time, nullptr);
        m_strip->loadCache();
        EXPECT_FALSE(m_strip->isComplete()) << minutes;
    }
    EXPECT_TRUE(notices.empty());
}

TEST_F(PageThumbs, StripThatLooksOtherwiseLaterIsKeptAtTheEnd) {
    const wxString path = save();
    m_strip->saveCache();
    ASSERT_TRUE(complete());
    const auto change = [this](const OvColour& colour) {  // as a photo does that was edited elsewhere
        windowDocument()->coverColour = colour;
        m_strip->refreshPage(0);
        ASSERT_TRUE(complete());
        // Writes the changed strip, but only if the project on disk is still the one it belongs
        // to. The second call of change() meets a file with another time, and nothing usable may
        // be left for that one.
        m_strip->updateCache();
        m_strip->loadCache();
    };
    change(green);
    EXPECT_TRUE(m_strip->isComplete());
    EXPECT_EQ(m_strip->colourOf(0), "green");

    const wxDateTime time = wxDateTime::Now() + wxTimeSpan::Minutes(5);
    wxFileName(path).SetTimes(&time, &time, nullptr);  // another project has taken its place
    change(red);
    EXPECT_FALSE(m_strip->isComplete());
}

TEST_F(PageThumbs, AFineScreenHasAFinerStripAndDoesNotComplainOfTheOtherOne) {
    save();
    m_strip->saveCache();
    ASSERT_TRUE(complete());
    const int width = m_strip->findThumb(1)->getWidth();
    const ScreenFigures usual = ScreenFigures::current();
    ScreenFigures fine = usual;
    fine.iconScale = 2;
    ScreenFigures::set(fine);
    // The first round finds no strip for this resolution and draws one, which is then kept. The
    // second round loads it from the disk.
    for (const bool isFromDisk : {false, true}) {
        m_strip->loadCache();
        EXPECT_EQ(m_strip->isComplete(), isFromDisk);
        m_strip->growToPageCount();
        EXPECT_TRUE(complete());
        EXPECT_EQ(m_strip->findThumb(1)->getWidth(), width);
        // The width on screen stays the same, while the picture has two pixels for each unit of
        // it.
        EXPECT_EQ(m_strip->findThumb(1)->getBitmap().GetWidth(), 2 * width);
        EXPECT_EQ(m_strip->colourOf(0), "red");
    }
    // The figures are shared by the whole program. The checks above are EXPECTs, so a failed one
    // does not skip this line.
    ScreenFigures::set(usual);
    EXPECT_TRUE(notices.empty());
}

TEST_F(PageThumbs, CutOffFileIsToldAndDrawnAnew) {
    save();
    m_strip->saveCache();
    ASSERT_TRUE(complete());
    const wxString folder = ProgramEnvironment::getInstance().getCacheDir() + "/ThumbCache";
    wxArrayString files;
    wxDir::GetAllFiles(folder, &files);
    for (const wxString& name : files) {
        if (name.EndsWith("dir.txt")) continue;
        wxDateTime time;
        wxFileName(name).GetTimes(nullptr, &time, nullptr);
        ASSERT_EQ(truncate(name.utf8_str(), 1000), 0);
        // Cutting the file off changes its time. File and project get the same time here, so that
        // the strip is not refused for its age before the damage is noticed.
        wxFileName(name).SetTimes(nullptr, &time, nullptr);
        wxFileName(windowDocument()->getFilePath()).SetTimes(nullptr, &time, nullptr);
    }
    m_strip->loadCache();
    EXPECT_EQ(notices.size(), 1u);
    m_strip->growToPageCount();
    EXPECT_TRUE(complete());
}

TEST_F(PageThumbs, UnsavedProjectLeavesNothingOnDisk) {
    m_strip->rebuildThumbnails();
    ASSERT_TRUE(complete());
    m_strip->saveCache();
    openProject(4, green);
    // Neither book has been saved, so the strip of the first must not be taken for that of the
    // second.
    m_strip->loadCache();
    EXPECT_FALSE(m_strip->isComplete());
}

}  // namespace
