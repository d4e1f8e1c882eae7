/*
 * Tests the grid of proposed page layouts through the real main window. A test opens a book
 * described by a few letters, shows the tab, waits until the proposals are made, and then compares
 * them with the page or applies one by double click. Proposals come while the test goes on, so
 * countWhenDone has to be called before a cell is read.
 */
#include "app/sort/acepanel.h"

#include "app/panels/layoutpanel.h"
#include "app/panels/leftpanel.h"
#include "app/sort/aceworkitem.h"
#include "engine/commands/edits.h"
#include "engine/model/document/pagewords.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/textheight.h"
#include "engine/text/textstylecustom.h"
#include "engine/values/rects.h"
#include "sortwindow.h"

using namespace Ov;

namespace {

class AcePanel : public SortWindow {
protected:
    void openProposals(const wxString& pages) {
        openBook(pages);
        choose(*m_frame, CommandId::layoutsTab);
        choose(*m_frame, CommandId::aceLayoutsSubTab);
    }

    ACEPanel& ace() const { return *m_frame->getLeftPanel()->getLayoutPanel()->getAcePanel(); }
    ACEDisplay& grid() const { return ace().getDisplay(); }
    const OvPage& proposal(int cell) const {
        // The cast relies on the grid holding nothing but such items. The page belongs to its
        // item, so a test that needs it beyond a change takes a copy.
        return static_cast<ACEWorkItem&>(*grid().getItem(cell)).getPage();
    }

    int countWhenDone() const {
        // A wait in vain is reported as a failure, yet the count so far is still returned; tests
        // that go on to read a cell assert it.
        EXPECT_TRUE(waitUntil([&] { return !grid().isGenerating(); }));
        return grid().getItemCount();
    }
};

TEST_F(AcePanel, ADoubleClickAppliesAProposalAsOneStep) {
    openProposals("1abc");
    ASSERT_GT(countWhenDone(), 3);
    const OvPage before = book().getPage(1);
    OvPage chosen = proposal(3);
    measureWords(chosen);
    grid().selectItem(3);
    send(grid(), wxEVT_LEFT_DCLICK, {});
    EXPECT_TRUE(book().getPage(1).hasSameContent(chosen));
    choose(*m_frame, wxID_UNDO);
    EXPECT_TRUE(book().getPage(1).hasSameContent(before));
}

TEST_F(AcePanel, ProposalsLeaveStoriesInSightAndTakeAlongWhatLiesOnAPhoto) {
    openBook("ab");
    OvPage& page = book().getPage(1);
    const OvRect room(0, 60, 120, 80);
    // Photo a fills x 0 to 120 and y 60 to 140, photo b begins 10 further right. The title at x 40
    // to 80 and y 90 to 100 thus lies wholly on a, and the story above both.
    for (OvPageObject& photo : page.objects())
        photo.fitToRect(nameOf(photo) == "a" ? room : movedBy(room, 130, 0));
    page.addObject(makeText("We rowed out before breakfast", {0, 0, 200, 30}));
    OvText title = makeText("Summer", {40, 90, 40, 10});
    TextStyleDef white = title.getTextStyle().getStyle();
    white.colour = {255, 255, 255};
    title.setTextStyle(std::make_shared<TextStyleCustom>(white));
    page.addObject(title);
    measureWords(page);
    choose(*m_frame, CommandId::layoutsTab);
    choose(*m_frame, CommandId::aceLayoutsSubTab);
    for (const int button : {ACEPanel::redrawButton, ACEPanel::randomizeButton}) {
        ::press(ace(), button);
        const int count = countWhenDone();
        ASSERT_GT(count, 3);
        for (int i = 0; i < count; ++i) {
            const OvPage& layout = proposal(i);
            for (const OvPageObject& photo : layout.objects()) {
                if (!photo.isPicture()) continue;
                // The photos are objects 0 and 1, so the story added first is 2 and the title 3.
                // No photo may cover the story's words, and a alone has to surround the title's,
                // wherever the proposal puts it.
                EXPECT_FALSE(overlaps(roomOf(photo), findDrawnWords(*layout.getObject(2)))) << i;
                EXPECT_EQ(encloses(roomOf(photo), findDrawnWords(*layout.getObject(3))), nameOf(photo) == "a")
                    << i;
            }
        }
    }
}

TEST_F(AcePanel, AProposalNeverTakesBackWhatWasTypedSince) {
    openProposals("1abc");
    ASSERT_GT(countWhenDone(), 0);
    grid().selectItem(0);
    // Written straight into the page, past the commands, so the proposal selected before still has
    // the old text.
    book().getPage(1).getObject(3)->setText("Typed since");
    for (int i = 0; i < 2; ++i) {
        send(grid(), wxEVT_LEFT_DCLICK, {});
        EXPECT_EQ(book().getPage(1).getObject(3)->getText(), "Typed since");
        ASSERT_GT(countWhenDone(), 0);
        grid().selectItem(0);
    }
    EXPECT_EQ(countSteps(), 1);
}

TEST_F(AcePanel, NoProposalOfAnotherPageIsShownAndGoingBackShowsThemAgain) {
    openProposals("abcdefgh|1|x");
    m_frame->goToPage(2);
    // Page 2 has no photo and so starts no run, while the run for the eight photos of page 1 has
    // to end on leaving. One late result would spoil the exact counts below.
    EXPECT_FALSE(grid().isGenerating());
    m_frame->goToPage(3);
    ASSERT_EQ(countWhenDone(), 1);
    EXPECT_EQ(namesOn(proposal(0)), "x");

    m_frame->goToPage(2);
    EXPECT_EQ(countWhenDone(), 0);
    m_frame->goToPage(3);
    EXPECT_EQ(countWhenDone(), 1);
}

TEST_F(AcePanel, RunsAgainAfterAChangeOrWhenAskedAndOnlyWhileShown) {
    openProposals("ab");
    // The first run has to be over, or the checks of isGenerating would see it instead of a new
    // one.
    countWhenDone();
    ace().refreshIfShown();
    EXPECT_FALSE(grid().isGenerating());
    ::press(ace(), ACEPanel::redrawButton);
    EXPECT_TRUE(grid().isGenerating());
    ::press(ace(), ACEPanel::stopButton);
    EXPECT_FALSE(grid().isGenerating());

    changeBook(m_frame->getSpread(), "", &OvDoc::resetCaptionsFromSource);
    ASSERT_GT(countWhenDone(), 0);
    EXPECT_EQ(proposal(0).getObject(1)->getText(), "a");

    // Undo changes the page again, but another tab now covers the grid, so no run may start.
    choose(*m_frame, CommandId::templatesSubTab);
    choose(*m_frame, wxID_UNDO);
    EXPECT_FALSE(grid().isGenerating());
}

}  // namespace
