/*
 * Checks how the commands for turning pages, the page number field and the cover tab move through
 * a book. A test opens a book with a chosen page count and layout, sends commands to the window
 * and compares the index of the current page, where 0 is the cover and -1 lies before it. The page
 * view is a setting of the whole program, so it is chosen before the book is opened and put back
 * when the test ends.
 */
#include <wx/textctrl.h>

#include "app/controller/testwindow.h"
#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "app/widgets/commandid.h"
#include "engine/settings/appsettings.h"

using namespace Ov;

namespace {

class PageCommands : public WindowTest {
protected:
    ~PageCommands() override { AppSettings::getInstance().setDefaultDoublePageView(true); }
    void openBook(int pages, bool facing, bool pageOneOnLeft = false) {
        TestBook product;
        product.pageOneOnLeft = pageOneOnLeft;
        AppSettings::getInstance().setDefaultDoublePageView(facing);
        open(pages, product);
    }
    /// The pages shown by choosing the command again and again, while it can be chosen.
    std::vector<int> walk(int start, int command) {
        m_frame->goToPage(start);
        std::vector<int> pages;
        // The limit of 20 keeps a command that stays enabled from looping for good. The start page
        // is not in the result.
        while (isEnabled(*m_frame, command) && pages.size() < 20) {
            choose(*m_frame, command);
            pages.push_back(m_frame->getCurrentPageIndex());
        }
        return pages;
    }
};

TEST_F(PageCommands, WalkThroughTheBookPageByPageOrSpreadBySpread) {
    struct Case {
        int pages;
        bool facing;
        bool pageOneOnLeft;
        std::vector<int> forward;   // from the cover
        std::vector<int> backward;  // from the last page
    };
    // With facing pages a step keeps to its side of the spread where it can. Of 6 pages with page
    // one on the right, the way goes 1, 3, 5 and then 6, as there is no 7; back from 6 it goes 4,
    // 2 and then 1, which stands alone.
    const Case cases[] = {
        {4, false, false, {1, 2, 3, 4}, {3, 2, 1, 0, -1}}, {6, true, false, {1, 3, 5, 6}, {4, 2, 1, 0, -1}},
        {7, true, false, {1, 3, 5, 7}, {5, 3, 1, 0, -1}},  {6, true, true, {1, 3, 5}, {4, 2, 0, -1}},
        {5, true, true, {1, 3, 5}, {3, 1, 0, -1}},
    };
    for (const Case& wanted : cases) {
        SCOPED_TRACE(testing::Message() << wanted.pages << " pages, facing " << wanted.facing
                                        << ", page one on the left " << wanted.pageOneOnLeft);
        openBook(wanted.pages, wanted.facing, wanted.pageOneOnLeft);
        EXPECT_EQ(walk(0, CommandId::nextPage), wanted.forward);
        EXPECT_EQ(walk(wanted.pages, CommandId::previousPage), wanted.backward);
    }
}

TEST_F(PageCommands, EnteredPageNumberIsBroughtIntoTheBook) {
    openBook(5, false);
    auto& field = dynamic_cast<wxTextCtrl&>(*m_frame->FindWindow(CommandId::pageNumberEntry));
    // The order counts, as each entry starts from the page the one before has left: an empty or
    // unreadable one stays on 2, where " 2 " led. 99 ends at the last page and -7 at -1, for which
    // the field shows a name.
    const std::pair<const char*, int> cases[] = {{"3", 3},   {"99", 5}, {" 2 ", 2}, {"", 2},
                                                 {"two", 2}, {"4a", 2}, {"-7", -1}};
    for (const auto& [entered, page] : cases) {
        field.ChangeValue(entered);
        choose(*m_frame, CommandId::pageNumberEntry, wxEVT_TEXT_ENTER);
        EXPECT_EQ(m_frame->getCurrentPageIndex(), page) << entered;
        EXPECT_EQ(field.GetValue(),
                  page > 0 ? std::to_string(page) : windowDocument()->getDocType().getPageName(page))
            << entered;
    }
}

TEST_F(PageCommands, PageNumberThatIsNotEnteredIsForgotten) {
    openBook(5, false);
    m_frame->goToPage(2);
    auto& field = dynamic_cast<wxTextCtrl&>(*m_frame->FindWindow(CommandId::pageNumberEntry));
    EXPECT_TRUE(waitUntil([&] { return m_frame->IsActive(); }));
    field.SetFocus();
    settle();
    // ChangeValue sends no event and Enter is not pressed, so losing the focus has to bring back
    // the 2.
    field.ChangeValue("4");
    m_frame->getCanvasPanel()->getCurrentCanvas()->SetFocus();
    EXPECT_TRUE(waitUntil([&] { return field.GetValue() == "2"; }));
}

TEST_F(PageCommands, TheCoverHasItsTabAndTheWayBackLeadsToThePageBefore) {
    openBook(5, false);
    m_frame->goToPage(4);
    choose(*m_frame, CommandId::coverPage);
    EXPECT_EQ(m_frame->getCurrentPageIndex(), 0);
    EXPECT_EQ(m_frame->getActiveTab(), MainTab::cover);
    EXPECT_FALSE(isEnabled(*m_frame, CommandId::coverPage));
    press(WXK_F3);
    EXPECT_TRUE(waitUntil([&] { return m_frame->getCurrentPageIndex() == 4; }));
    EXPECT_EQ(m_frame->getActiveTab(), MainTab::layout);
}

TEST_F(PageCommands, APageBehindTheEndIsNeverShown) {
    openBook(5, false);
    m_frame->goToPage(5);
    windowDocument()->deletePages(5, 5);
    EXPECT_EQ(m_frame->getCurrentPageIndex(), 1);
    m_frame->goToPage(4);
    m_frame->goToPage(0);
    // Deletes page 4, the one last seen in the layout, while the cover is shown. With 2 pages
    // left, returning to that tab has to end at page 2.
    windowDocument()->deletePages(3, 4);
    m_frame->setActiveTab(MainTab::layout);
    EXPECT_EQ(m_frame->getCurrentPageIndex(), 2);
}

}  // namespace
