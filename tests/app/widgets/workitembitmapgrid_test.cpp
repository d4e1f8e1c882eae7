/*
 * Feeds a two-column bitmap grid made-up mouse and key events and checks what is selected,
 * dragged, taken and scrolled into view, and which pictures land in which cells. The fixture makes
 * a fresh Grid of seven cells before each test; its overrides only record drags and taken cells,
 * so the tests can count them. Mouse and key events go straight to the grid's handlers, while
 * pictures travel through EventHandlerRegistry and need a settle() before the result is looked at.
 * Within a test the steps build on each other, as each starts from the selection the one before it
 * left.
 */
#include "app/widgets/workitembitmapgrid.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/widgets/blankworkitembitmap.h"
#include "app/widgets/controlswindow.h"
#include "app/widgets/keyboardstops.h"
#include "engine/work/eventhandlerregistry.h"

using namespace Ov;

namespace {

/// A picture for a cell that carries a generation.
class Picture : public WorkItemBitmap {
public:
    Picture(int generation, int cell) : WorkItemBitmap(generation, 10, 10, cell) {}
    std::unique_ptr<WorkItem> clone() const override { return std::make_unique<Picture>(*this); }
    int run(wxEvtHandler*) override { return RunDone; }
    bool isSameJob(const WorkItem*) const override { return false; }
    wxString getName() const override { return "Picture"; }
    bool isBefore(const WorkItemBitmap&) const override { return false; }
};

// Two columns of 50 by 50 cells in a window of 200 by 200, so four rows are seen at once.
class Grid : public WorkItemBitmapGrid {
public:
    Grid(wxWindow* parent, bool single)
        : WorkItemBitmapGrid(parent, wxID_ANY, wxDefaultPosition, wxSize(200, 200), 2, wxSize(50, 50), single,
                             true) {}
    void startDrag() override { ++drags; }
    void onReturn() override { taken.push_back(getFirstSelected()); }
    int drags = 0;
    std::vector<int> taken;
};

class BitmapGridTest : public ControlsWindow {
protected:
    void SetUp() override {
        ControlsWindow::SetUp();
        make(false);
    }
    // May be called again in mid-test to get a grid of the other kind; the old one is destroyed
    // first so that m_panel holds one grid. Seven cells make four rows, the last of them with cell
    // 6 alone.
    void make(bool single) {
        if (m_grid) m_grid->Destroy();
        m_grid = new Grid(m_panel, single);
        m_grid->setItemCount(7);
        settle();
    }
    // The point lies 5 pixels inside the cell: cell 3 is column 1, row 1, hence (55, 55).
    // Scrolling is not allowed for, so this fits a grid that is still at its top. At most one
    // modifier can be held, as keys is compared as a whole.
    void send(wxEventType type, int cell, const std::string& keys, bool isDown = false) {
        wxMouseEvent event(type);
        event.SetPosition({cell % 2 * 50 + 5, cell / 2 * 50 + 5});
        event.SetShiftDown(keys == "shift");
        event.SetControlDown(keys == "control");
        event.SetLeftDown(isDown);
        event.SetEventObject(m_grid);
        m_grid->ProcessWindowEvent(event);
    }
    // Keeps the grid's own order, which the click test relies on: 5, 4, 3, 2 differs from 2, 3, 4,
    // 5. Begin and end come from two calls, so both must refer to the same container.
    std::vector<int> selected() const {
        return {m_grid->getSelection().begin(), m_grid->getSelection().end()};
    }

    Grid* m_grid = nullptr;
};

TEST_F(BitmapGridTest, ClicksSelectOneOrARowOrAddAndRemove) {
    struct Click {
        int cell;
        std::string keys;
        std::vector<int> selected;  // afterwards, in this order
    };
    // Read from top to bottom, as one sequence. Shift with nothing selected takes just the cell
    // itself; from 5 to 2 it runs backwards from the cell clicked before. Control takes 4 out,
    // then appends 0 at the end although its number is the lowest.
    const Click clicks[] = {
        {3, "shift", {3}},
        {5, "", {5}},
        {2, "shift", {5, 4, 3, 2}},
        {4, "control", {5, 3, 2}},
        {0, "control", {5, 3, 2, 0}},
        {3, "", {3}},
        {7, "", {}},  // below the last cell
    };
    for (const Click& click : clicks) {
        send(wxEVT_LEFT_DOWN, click.cell, click.keys);
        send(wxEVT_LEFT_UP, click.cell, click.keys);
        EXPECT_EQ(selected(), click.selected) << click.cell << " " << click.keys;
    }
    // In a grid for single selection the modifiers change nothing: control on cell 4, which is
    // selected by then, does not take it out.
    make(true);
    for (const char* keys : {"", "shift", "control"}) {
        send(wxEVT_LEFT_DOWN, 4, keys);
        send(wxEVT_LEFT_UP, 4, keys);
        EXPECT_EQ(selected(), std::vector<int>{4}) << keys;
    }
}

TEST_F(BitmapGridTest, SeveralCellsCanBeDraggedWithoutLosingTheirSelection) {
    send(wxEVT_LEFT_DOWN, 1, "");
    send(wxEVT_LEFT_DOWN, 3, "shift");
    for (const char* keys : {"", "control"}) {
        m_grid->drags = 0;
        // Cell 2 is already selected, so the press alone must neither reduce the selection to it
        // nor, with control, remove it. Moving to cell 4 goes 50 pixels down, far enough for a
        // drag.
        send(wxEVT_LEFT_DOWN, 2, keys);
        send(wxEVT_MOTION, 4, keys, true);
        send(wxEVT_LEFT_UP, 4, keys);
        EXPECT_EQ(m_grid->drags, 1);
        EXPECT_EQ(selected(), (std::vector<int>{1, 2, 3}));
    }
}

TEST_F(BitmapGridTest, ADragNeedsAPressInTheGridAndMoreThanAShake) {
    send(wxEVT_LEFT_DOWN, 1, "");
    // The button is down, but the pointer is where it was pressed, a distance of zero.
    send(wxEVT_MOTION, 1, "", true);
    send(wxEVT_LEFT_UP, 1, "");
    send(wxEVT_MOTION, 4, "", true);  // pressed elsewhere
    EXPECT_EQ(m_grid->drags, 0);
}

TEST_F(BitmapGridTest, KeysSelectACellScrollToItAndTakeIt) {
    EXPECT_THAT(keyboardStops(*m_frame), testing::ElementsAre(m_grid));
    // 31 cells make 16 rows, and cell 30 stands alone in row 15.
    m_grid->setItemCount(31);  // the last row has one cell; four rows are seen
    ASSERT_TRUE(repaint(*m_grid));
    struct Press {
        int key;
        int selected;
    };
    // Return with nothing selected selects cell 0 and takes it. A page is four rows of two cells:
    // 30 - 8 = 22. Page down from 23 would reach 31, which does not exist, so it stops at 29, the
    // last cell of that column.
    const Press presses[] = {
        {WXK_RETURN, 0}, {WXK_UP, 0},      {WXK_LEFT, 0},      {WXK_RIGHT, 1},  {WXK_DOWN, 3},
        {WXK_END, 30},   {WXK_RIGHT, 30},  {WXK_PAGEUP, 22},   {WXK_RIGHT, 23}, {WXK_PAGEDOWN, 29},
        {WXK_DOWN, 29},  {WXK_RETURN, 29}, {WXK_PAGEDOWN, 29}, {WXK_HOME, 0},
    };
    for (const Press& press : presses) {
        wxKeyEvent event(wxEVT_KEY_DOWN);
        event.m_keyCode = press.key;
        m_grid->ProcessWindowEvent(event);
        EXPECT_EQ(selected(), std::vector<int>{press.selected}) << press.key;
        const int top = m_grid->GetViewStart().y;
        // The row of the cell must be one of the four from top on; for cell 30, in row 15, top has
        // to be 12 to 15.
        EXPECT_TRUE(press.selected / 2 >= top && press.selected / 2 < top + 4) << press.key << " " << top;
    }
    EXPECT_EQ(m_grid->taken, (std::vector<int>{0, 29}));
}

TEST_F(BitmapGridTest, ShiftWithTheArrowsSelectsARowAndAHeldReturnTakesItOnce) {
    const auto press = [&](int key, bool isShiftDown) {
        wxKeyEvent event(wxEVT_KEY_DOWN);
        event.m_keyCode = key;
        event.SetShiftDown(isShiftDown);
        m_grid->ProcessWindowEvent(event);
    };
    press(WXK_RIGHT, false);
    // Cell 1 stays the fixed end of the row: down moves the other end to 3, right to 4.
    press(WXK_DOWN, true);
    press(WXK_RIGHT, true);
    EXPECT_EQ(selected(), (std::vector{1, 2, 3, 4}));
    // No key-up comes between the two, which is how a held key arrives; the second must not take
    // the cell again.
    press(WXK_RETURN, false);
    press(WXK_RETURN, false);
    EXPECT_EQ(m_grid->taken, std::vector{1});
    // The moving end goes back from 4 to 2 and the row shrinks with it. Left without shift then
    // goes from 2 to 1 and drops the rest.
    press(WXK_UP, true);
    EXPECT_EQ(selected(), (std::vector{1, 2}));
    press(WXK_LEFT, false);
    EXPECT_EQ(selected(), std::vector{1});
}

TEST_F(BitmapGridTest, OnlyPicturesOfThePresentFillArriveInTheirCells) {
    const auto deliver = [&](int generation, int cell) {
        EventHandlerRegistry::getInstance().post(m_grid, std::make_unique<Picture>(generation, cell));
        settle();
    };
    m_grid->setItemCount(3);
    m_grid->setOwnerGeneration(2);
    // Generation 1 is not the grid's present 2, so the picture is dropped and cell 0 stays blank.
    deliver(1, 0);
    EXPECT_TRUE(std::dynamic_pointer_cast<BlankWorkItemBitmap>(m_grid->getItem(0)));
    // Cell 5 lies beyond the three cells there are: the grid grows to six, and cell 3 shares the
    // item of cell 5 until its own picture comes.
    deliver(2, 5);
    EXPECT_EQ(m_grid->getItemCount(), 6);
    EXPECT_EQ(m_grid->getItem(3), m_grid->getItem(5));
    deliver(2, 3);
    EXPECT_NE(m_grid->getItem(3), m_grid->getItem(5));
    // Cell -1 means no fixed place; the picture is appended.
    deliver(2, -1);
    EXPECT_EQ(m_grid->getItemCount(), 7);
    m_grid->clearItems();
    EXPECT_EQ(m_grid->getItemCount(), 0);
}

}  // namespace
