/*
 * Sends the main window the commands of its menus and buttons and checks which side panels can be
 * seen and which tabs are offered. The fixture opens a book of three pages and chooses a tab on
 * either side, so its tests begin with both sides in view. They then hide, lock or resize
 * something and compare the result with the short string of visible sides or with the enabled
 * state of a command. The last test needs no book: it puts a tabbed panel into a bare frame and
 * records the page changes that the frame hears.
 */
#include <wx/notebook.h>

#include "app/controller/testwindow.h"
#include "app/panels/leftpanel.h"
#include "app/panels/rightpanel.h"
#include "app/widgets/commandid.h"
#include "app/widgets/switchtabbitmapbutton.h"
#include "app/widgets/tabbedpanel.h"

using namespace Ov;

namespace {

class SidePanels : public WindowTest {
protected:
    void SetUp() override {
        // Has to come first, as it creates the frame that gets the commands.
        open(3);
        choose(*m_frame, CommandId::photosTab);
        choose(*m_frame, CommandId::toolsTab);
    }
    /// "left right", as far as they can be seen.
    std::string shown() const {
        std::string sides;
        // Asks for the parents' visibility too, so a panel inside a hidden parent counts as
        // hidden. Each name brings its own space: both sides give "left right ", none gives "".
        if (m_frame->getLeftPanel()->IsShownOnScreen()) sides += "left ";
        if (m_frame->getRightPanel()->IsShownOnScreen()) sides += "right ";
        return sides;
    }
};

TEST_F(SidePanels, OpenersHideAndShowTheirSide) {
    EXPECT_EQ(shown(), "left right ");
    // The openers are buttons, hence the event type. Left, right and left again give "right ", ""
    // and "left ": each switches its own side only.
    choose(*m_frame, CommandId::leftPanelOpener, wxEVT_BUTTON);
    EXPECT_EQ(shown(), "right ");
    choose(*m_frame, CommandId::rightPanelOpener, wxEVT_BUTTON);
    EXPECT_EQ(shown(), "");
    choose(*m_frame, CommandId::leftPanelOpener, wxEVT_BUTTON);
    EXPECT_EQ(shown(), "left ");
}

TEST_F(SidePanels, TheNarrowestWindowHasRoomForTheBarsBetweenThem) {
    choose(*m_frame, CommandId::quickHelpTab);
    choose(*m_frame, CommandId::coverPage);  // which has one more button
    m_frame->Maximize(false);
    // A maximized window wouldn't take the new size, and leaving that state takes the desktop a
    // while.
    ASSERT_TRUE(waitUntil([&] { return m_frame->GetSize().x < wxGetDisplaySize().x; }));
    m_frame->SetSize(m_frame->GetMinSize());
    const wxWindow& side = *m_frame->getRightPanel();
    // The new size has reached the layout only when the right panel ends within the minimum width;
    // measuring earlier would see the old places.
    ASSERT_TRUE(waitUntil([&] { return side.GetRect().GetRight() < m_frame->GetMinSize().x; }));
    settle();
    for (const int last : {CommandId::rightPanelOpener, CommandId::setStyles}) {
        const wxWindow& button = *m_frame->FindWindow(last);
        // Neither squeezed below its own minimum nor reaching under the right panel. Screen
        // coordinates make the two comparable whatever their parents are.
        EXPECT_GE(button.GetSize().x, button.GetEffectiveMinSize().x) << last;
        EXPECT_LE(button.GetScreenRect().GetRight(), side.GetScreenPosition().x) << last;
    }
}

TEST_F(SidePanels, ChoosingATabBringsItsSideBack) {
    choose(*m_frame, CommandId::leftPanelOpener, wxEVT_BUTTON);
    choose(*m_frame, CommandId::framesTab);
    EXPECT_EQ(shown(), "left right ");
    EXPECT_EQ(m_frame->getLeftPanel()->getCurrentTab(), CommandId::framesTab);
}

// The toolkit would ignore the choice of an item that is ticked already, and keep Ctrl+F1 for itself.
TEST_F(SidePanels, ChoosingTheTickedTabDoesSoToo) {
    // SetUp has chosen both tabs already, so the keys below change no selection and can only bring
    // the hidden sides back.
    choose(*m_frame, CommandId::leftPanelOpener, wxEVT_BUTTON);
    choose(*m_frame, CommandId::rightPanelOpener, wxEVT_BUTTON);
    press(WXK_F1, wxMOD_CONTROL);
    EXPECT_TRUE(waitUntil([&] { return shown() == "left "; }));
    press(WXK_F7, wxMOD_CONTROL);
    EXPECT_TRUE(waitUntil([&] { return shown() == "left right "; }));
}

TEST_F(SidePanels, FullScreenLeavesWhatTheUserHidHidden) {
    choose(*m_frame, CommandId::rightPanelOpener, wxEVT_BUTTON);
    choose(*m_frame, CommandId::fullscreenLayout);
    settle();
    EXPECT_EQ(shown(), "");
    // The same command leaves full screen again. Only the left side returns, as the right one was
    // hidden before.
    choose(*m_frame, CommandId::fullscreenLayout);
    settle();
    EXPECT_EQ(shown(), "left ");
}

TEST_F(SidePanels, TabsAreOfferedWhereTheyCanBeUsed) {
    windowDocument()->lockApplyBackgroundToPage = true;
    windowDocument()->lockApplyTemplateToPage = true;
    EXPECT_FALSE(isEnabled(*m_frame, CommandId::backgroundsTab));
    EXPECT_FALSE(isEnabled(*m_frame, CommandId::templatesSubTab));
    EXPECT_TRUE(isEnabled(*m_frame, CommandId::layoutsTab));  // for the automatic ones
    EXPECT_TRUE(isEnabled(*m_frame, CommandId::framesTab));
    m_frame->setActiveTab(MainTab::start);
    EXPECT_FALSE(isEnabled(*m_frame, CommandId::framesTab));
    EXPECT_TRUE(isEnabled(*m_frame, CommandId::updaterTab));
}

TEST_F(SidePanels, PagesThatAreLockedCannotBeSorted) {
    EXPECT_TRUE(isEnabled(*m_frame, CommandId::sortTab));
    // Each lock is tried alone and taken off again, so that one left over can't hide that the next
    // has no effect.
    for (const auto lock :
         {&BookLocks::lockAddNewPage, &BookLocks::lockDeletePage, &BookLocks::lockMovePage}) {
        (*windowDocument()).*lock = true;
        EXPECT_FALSE(isEnabled(*m_frame, CommandId::sortTab));
        (*windowDocument()).*lock = false;
    }
}

TEST(TabbedPanel, ShowsOnePageAtATimeAndTellsIt) {
    auto* frame = new wxFrame(nullptr, wxID_ANY, "");
    auto* panel = new TabbedPanel(frame, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                                  TabbedPanel::TabsAt::left, SwitchColourId::logoBar, true);
    auto* first = new SizerWindow(panel, wxID_ANY);
    auto* second = new SizerWindow(panel, wxID_ANY);
    panel->addPage(new SwitchTabBitmapButton(panel, 1, "", "", SwitchColourId::logoBar, ""), first);
    // A page without a button is known by noButton from here on.
    panel->addPage(nullptr, second);

    std::vector<std::pair<int, int>> told;  // from, to: seen by the windows above, too
    frame->Bind(wxEVT_NOTEBOOK_PAGE_CHANGED, [&](wxBookCtrlEvent& event) {
        told.emplace_back(event.GetOldSelection(), event.GetSelection());
    });
    // The answer tells whether the page changed: 7 is unknown, and the second call for 1 finds it
    // shown already. Neither sends an event, so just two pairs are recorded, the first from -1
    // because no page was chosen before.
    EXPECT_FALSE(panel->setPage(7));
    EXPECT_TRUE(panel->setPage(1));
    EXPECT_FALSE(panel->setPage(1));
    EXPECT_TRUE(first->IsShown());
    EXPECT_TRUE(panel->setPage(TabbedPanel::noButton));
    EXPECT_FALSE(first->IsShown());
    EXPECT_TRUE(second->IsShown());
    EXPECT_EQ(told, (std::vector<std::pair<int, int>>{{-1, 1}, {1, TabbedPanel::noButton}}));

    // Disables the page itself, as this one has no button to disable, and leaves the other page
    // alone.
    panel->disableTab(TabbedPanel::noButton);
    EXPECT_FALSE(second->IsEnabled());
    EXPECT_TRUE(first->IsEnabled());
    // Takes the panel and its pages along, but only once events are handled, hence the settling.
    frame->Destroy();
    settle();
}

}  // namespace
