// The strip in the main window, as the user sees it.
#include <wx/filename.h>

#include "app/controller/testwindow.h"
#include "app/layout/canvaspanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "support/look.h"

using namespace Ov;

namespace {

class PageStrip : public WindowTest {
protected:
    PageThumbPanel& strip() { return *m_frame->getCanvasPanel()->getPageThumbs(); }

    struct Span {
        int left;
        int right;
    };
    /// Where the strip has pixels of such a colour, at half the height of its pages.
    template <class Test>
    Span find(Test isWanted) {
        const wxImage image = look(strip());
        // Both ends stay at -1 if no pixel matches. Matches at 10 to 14 and at 30 give {10, 30}:
        // gaps in between are not noticed.
        Span span{-1, -1};
        for (int x = 0; x < image.GetWidth(); ++x) {
            if (!isWanted(colourAt(image, x, 41))) continue;
            if (span.left < 0) span.left = x;
            span.right = x;
        }
        return span;
    }
    Span findCurrent() {
        // White and grey have about as much red as blue, so the margin of 150 leaves just the blue
        // mark of the current page.
        return find([](const wxColour& colour) { return colour.Blue() > colour.Red() + 150; });
    }
    int click(int x, int y = 20) {
        send(wxEVT_LEFT_DOWN, x, y);
        send(wxEVT_LEFT_UP, x, y);
        return m_frame->getCurrentPageIndex();
    }
    void send(wxEventType type, int x, int y) {
        wxMouseEvent event(type);
        event.SetPosition({x, y});
        event.SetEventObject(&strip());
        // The handlers run before this returns, so click() can read the new page at once.
        strip().ProcessWindowEvent(event);
    }
};

TEST_F(PageStrip, ClickShowsThePageThatIsNearest) {
    open(4);
    m_frame->goToPage(1);
    const Span one = findCurrent();
    m_frame->goToPage(2);
    const Span two = findCurrent();
    // From a gap of at least 9 pixels, a point 3 pixels off one spread is at least 6 from the
    // other, so the nearest page is beyond doubt.
    ASSERT_GT(two.left - one.right, 8) << "there is a gap between spreads";

    EXPECT_EQ(click(one.right + 3), 1);
    EXPECT_EQ(click(two.left - 3), 2);
    EXPECT_EQ(click(one.left, 95), 2) << "below the pages";
    EXPECT_EQ(click(strip().GetClientSize().x - 1), 4);
    send(wxEVT_LEFT_UP, one.left, 20);
    EXPECT_EQ(m_frame->getCurrentPageIndex(), 4) << "the second half of a click on something else";
}

TEST_F(PageStrip, ClickOnThePageShownLeavesTheKeyboardToIt) {
    open(4);
    m_frame->goToPage(1);
    ASSERT_TRUE(waitUntil([&] { return m_frame->IsActive(); }));
    const wxWindow* const page = wxWindow::FindFocus();
    ASSERT_TRUE(page);
    // A real click is needed here, since events handed to the strip directly would not move the
    // focus as the system does.
    simulator().MouseMove(strip().ClientToScreen({findCurrent().left + 20, 20}));
    settle();
    simulator().MouseClick();
    settle();
    EXPECT_EQ(wxWindow::FindFocus(), page);
}

TEST_F(PageStrip, FineTurnsOfTheWheelAddUpToAPage) {
    open(40);
    m_frame->goToPage(1);
    settle();
    wxMouseEvent event(wxEVT_MOUSEWHEEL);
    event.m_wheelDelta = 120;
    // A quarter of a notch towards the end. Four events add up to -120 and move one page, so the
    // fourth gives 1 and the eighth gives 2.
    event.m_wheelRotation = -30;
    for (const int wanted : {0, 0, 0, 1, 1, 1, 1, 2}) {
        strip().ProcessWindowEvent(event);
        EXPECT_EQ(strip().GetViewStart().x, wanted);
    }
}

TEST_F(PageStrip, PhotoThatHasComeBackShowsWithItsPage) {
    const wxString path = wxFileName::GetHomeDir() + "/unplugged.png";
    wxImage red(300, 200);
    red.SetRGB(wxRect(0, 0, 300, 200), 220, 0, 0);
    // Saving as PNG fails without this handler. wxImage takes ownership of it.
    wxImage::AddHandler(new wxPNGHandler);
    ASSERT_TRUE(red.SaveFile(path, wxBITMAP_TYPE_PNG));
    const OvPicture photo("file://" + path, OvRect(0, 0, 297, 210), false);
    // Renamed and not deleted, so that the same photo can come back later under the path that the
    // book refers to.
    wxRenameFile(path, path + ".away");

    open(4);
    windowDocument()->getPage(3).addObject(photo);
    strip().rebuildThumbnails();
    const auto isRed = [](const wxColour& colour) { return colour.Red() > colour.Green() + 150; };
    const auto isGrey = [](const wxColour& colour) { return colour.Red() > 100 && colour.Red() < 180; };
    ASSERT_TRUE(waitUntil([&] { return find(isGrey).left >= 0; })) << "the sign for a missing photo";
    wxRenameFile(path + ".away", path);
    // Nothing else tells the strip that the photo is back: going to the page has to be enough to
    // draw it again.
    m_frame->goToPage(3);
    EXPECT_TRUE(waitUntil([&] { return find(isRed).left >= 0; }));
}

}  // namespace
