// Each gesture once, with the real pointer and keys.
#include <wx/textctrl.h>

#include "app/dialogs/text/texteditdialog.h"
#include "app/layout/canvaspopupmenu.h"
#include "app/layout/canvaswindow.h"
#include "app/layout/rulerbase.h"
#include "app/widgets/commandid.h"
#include "engine/editing/drags/hittest.h"
#include "engine/model/calendar/calendarcelltext.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/calendar/daycells.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/picturefixture.h"
#include "engine/model/objects/spinetext.h"
#include "engine/text/textstyleid.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"
#include "support/sampleprojects.h"

using namespace Ov;

namespace {

const wxColour highlight(154, 176, 228);
const wxColour green(0, 255, 0);
constexpr int smoothing = 24;  // shades by which a slanted line may differ where it was painted in parts

// Positions come from at(x, y, dx, dy): millimetres on the spread, then an offset in screen
// pixels, which handles need because they keep their distance at any zoom. An x beyond the left
// page lands on the facing one, so 400 is on page 3. names() lists the left page, a bar, then the
// right page, and an object across the gutter is listed on both sides.
class Gestures : public CanvasWindowTest {
protected:
    /// 90 by 60 mm at (60, 60), selected.
    OvPageObject& addSelected() {
        OvPageObject& photo = add(2, takePhoto("a", {60, 60, 90, 60}));
        spread().selectIndex(2, 0);
        panel().refreshCanvases();
        return photo;
    }
    /// The window is right in the middle of the drag and after it, and the drag is one step.
    void drag(const wxPoint& from, const wxPoint& to) {
        // Counted before the press, so that a test may drag several times and still expect one
        // step more from each drag.
        const int steps = countSteps();
        pull(from, to);
        // The allowance for slanted lines holds only while the button is down. After the release
        // the window must pass without it.
        EXPECT_TRUE(looksFreshlyPainted(smoothing));
        release();
        EXPECT_TRUE(looksFreshlyPainted());
        EXPECT_EQ(countSteps(), steps + 1);
    }
    /// The toolkit's own double click depends on the clock.
    void doubleClick(int page, const Point& point) {
        // The page has to be on show, since its canvas is dereferenced unchecked. The event goes
        // straight to the canvas, so its handlers have run when this returns.
        Canvas& canvas = *panel().getCanvasForPage(page);
        const Point pixel = canvas.getRenderer().pageToDevice(point, canvas.getZoom());
        wxMouseEvent twice(wxEVT_LEFT_DCLICK);
        twice.SetEventObject(&canvas);
        twice.SetPosition({int(pixel.x), int(pixel.y)});
        canvas.ProcessWindowEvent(twice);
    }
    // Has to be called before the release, key or double click that opens the dialog, because the
    // dialog is answered from inside that call.
    void typeInNextDialog(const wxString& text) {
        // The text is captured by value, as the lambda runs later, when the argument may be gone.
        m_dialogs.use([text](wxDialog& dialog) {
            static_cast<wxTextCtrl*>(dialog.FindWindow(TextEditDialog::textBoxId))->SetValue(text);
            ::press(dialog, wxID_OK);
        });
    }
};

TEST_F(Gestures, APhotoIsMovedOntoTheGutterAndOverIt) {
    add(2, takePhoto("a", {60, 60, 90, 60})).setText("A caption that goes along");
    add(2, takePhoto("b", {170, 20, 60, 40})).setFineRotation(20);
    // The photo moves by 180 mm, from x = 60 to 240. With its width of 90 it ends at 330, which is
    // across the gutter, so both pages list it. The turned photo b lies on the way and has slanted
    // edges to be repainted.
    drag(at(100, 100), at(280, 110));
    EXPECT_EQ(names(), "ab|a");
    EXPECT_NEAR(object(2, 0).getRect().x, 240, tolerance());
    // Another 140 mm take it to x = 380, wholly on the facing page, so the left page must no
    // longer list it.
    drag(at(260, 110), at(400, 110));
    EXPECT_EQ(names(), "b|a");
}

TEST_F(Gestures, AClickChangesNeitherTheHistoryNorTheProject) {
    addSelected();
    // This drag is undone so that there is something to redo. A click that submitted a command,
    // even one without effect, would discard it and fail the check of CanRedo() below.
    drag(at(100, 100), at(120, 100));
    document().getCommandProcessor().Undo();
    document().setModified(false);
    click(at(-10, 100, -8));  // the grey
    EXPECT_EQ(countSelected(), 0);
    click(at(80, 90));
    EXPECT_EQ(countSelected(), 1);
    // With Shift held, a click on the selected photo takes it out of the selection instead of
    // selecting it anew.
    key(WXK_SHIFT, true);
    click(at(130, 100));
    key(WXK_SHIFT, false);
    EXPECT_EQ(countSelected(), 0);
    // An empty place on the facing page selects nothing, but it makes page 3 the current one.
    click(at(400, 100));
    EXPECT_EQ(m_frame->getCurrentPageIndex(), 3);
    EXPECT_TRUE(document().getCommandProcessor().CanRedo());
    EXPECT_FALSE(document().isModified());
    EXPECT_EQ(names(), "a|");
}

TEST_F(Gestures, AClickThatSlipsIsNoDragAndADragGoesTheWholeWay) {
    const OvPageObject& photo = addSelected();
    // The offsets are pixels added to the screen position, so the slips are equally long at any
    // zoom.
    const auto slip = [this](const wxPoint& place, int right, int down) {
        pull(place, place + wxPoint(right, down));
        release();
    };
    // Four pixels along both axes are still a click, while five along one axis are a drag below.
    // The limit therefore counts for each axis: the slanted way here is about 5.7 pixels long and
    // yet starts nothing.
    slip(at(100, 100), 4, -4);
    slip(at(150, 120, 6, 6), -3, 4);  // the handles that size, crop and turn
    slip(at(60, 100, 6), 4, 1);
    slip(at(105, 90, 0, -70), 3, 0);
    EXPECT_EQ(countSteps(), 0);
    EXPECT_EQ(photo.getRect(), OvRect(60, 60, 90, 60));
    key(WXK_SHIFT, true);
    // A slipping click with Shift must still act as a click and deselect the photo.
    slip(at(130, 100), 2, 2);
    key(WXK_SHIFT, false);
    EXPECT_EQ(countSelected(), 0);

    // Nothing is selected now, so this one gesture both picks the photo and moves it. It moves by
    // all five pixels: those that were needed to recognise the drag are not lost.
    slip(at(80, 90), 5, 0);
    EXPECT_EQ(countSteps(), 1);
    EXPECT_NEAR(photo.getRect().x, 60 + 5 / panel().getZoom(), 1e-6);
}

TEST_F(Gestures, APhotoIsSizedCroppedPannedAndTurned) {
    const OvPageObject& photo = addSelected();
    // The handle sits 6 pixels outside the corner at (150, 120). Pulling it by 30 and 20 mm makes
    // 90 by 60 into 120 by 80, the same proportions.
    drag(at(150, 120, 6, 6), at(180, 140, 6, 6));
    EXPECT_NEAR(photo.getRect().w, 120, 2 * tolerance());
    // The handle on the left edge crops: the edge goes from 60 to 90, so the visible part begins
    // 30 mm inside the photo.
    drag(at(60, 100, 6), at(90, 100, 6));
    EXPECT_NEAR(photo.getLocalRect().x, 30, tolerance());
    drag(at(66, 80), at(76, 80));  // on what has been cut off
    EXPECT_NEAR(photo.getLocalRect().x, 20, 2 * tolerance());
    // With Space held, a drag on the visible part moves the photo behind its crop instead of
    // moving the object. Ten more millimetres take the start of the crop from 20 to 10. The
    // permitted error grows with each drag because each adds its own rounding to whole pixels.
    key(WXK_SPACE, true);
    drag(at(120, 110), at(130, 110));
    key(WXK_SPACE, false);
    EXPECT_NEAR(photo.getLocalRect().x, 10, 3 * tolerance());
    // Sizing and cropping have shifted the centre from (105, 90) to about (135, 100), so it is
    // worked out again.
    const Point middle = centreOf(photo.getRect());
    // The handle for turning is 70 pixels above the centre. Pulled 70 pixels to the right, it
    // stands at equal distances across and up, which is 45 degrees.
    drag(at(middle.x, middle.y, 0, -70), at(middle.x, middle.y, 70, -70));
    EXPECT_NEAR(photo.getRotation(), 45, 2);
}

TEST_F(Gestures, ThePhotoInAFrameThatFollowsItsCropIsSizedByItsOwnHandles) {
    // Borrows a frame from the fixture of another suite. That suite's set-up has to be called by
    // hand, since googletest runs it only for the suite's own tests. TestBody() is there because
    // the base class leaves it pure virtual, and the using declaration makes the frame reachable
    // from here.
    struct Frames : PictureTest {
        Frames() { SetUpTestSuite(); }
        ~Frames() override { TearDownTestSuite(); }
        void TestBody() override {}
        using PictureTest::kritterFrame;
    } frames;
    OvPicture framed = takePhoto("a", {60, 60, 120, 80});
    // A crop of 60 by 40 within a photo of 120 by 80, so that the handles of the crop and those of
    // the whole photo lie well apart.
    framed.setSize({30, 20, 60, 40});
    framed.setFrameType(frames.kritterFrame);
    const OvPageObject& photo = add(2, framed);
    spread().selectIndex(2, 0);
    panel().refreshCanvases();
    // Copied before the drag, as the reference to the photo shows the new sizes afterwards.
    const OvRect whole = photo.getStoredRect(), crop = photo.getRect();
    // The handle is 7 pixels outside the right edge of the whole photo, not of the crop. Pulling
    // it out by 30 mm must widen the stored photo and leave the visible part as wide as before.
    drag(at(whole.x + whole.w, whole.y + whole.h / 2, 7),
         at(whole.x + whole.w + 30, whole.y + whole.h / 2, 7));
    EXPECT_GT(photo.getStoredRect().w, whole.w + 20);
    EXPECT_NEAR(photo.getRect().w, crop.w, 1e-6);
}

TEST_F(Gestures, TheHandlesOfAPhotoThatFillsThePageAreDrawnAndGrabbedInTheGrey) {
    const OvPageObject& photo = add(2, takePhoto("a", {-13, -13, 240, 160}));
    click(at(100, 100));
    // The corner has to lie outside the canvas, or the checks that follow would say nothing about
    // the grey around it.
    ASSERT_FALSE(panel().getCanvas(1)->GetScreenRect().Contains(at(-13, -13)));
    const wxPoint outline = panel().ScreenToClient(at(30, -13));
    EXPECT_EQ(colourAt(look(panel()), outline.x, outline.y), green);
    // The top left corner goes 30 mm to the right and 20 down, so the width shrinks from 240 to
    // 210.
    drag(at(-13, -13, -5, -5), at(17, 7, -5, -5));
    EXPECT_NEAR(photo.getRect().w, 210, 2 * tolerance());
}

TEST_F(Gestures, ALineShowsWhileItHoldsThePhoto) {
    // The line and the hold depend on this setting, so the test does not rely on its default.
    AppSettings::getInstance().setSnapDraggingState(true);
    add(2, takePhoto("a", {60, 60, 90, 60}));
    // By the pointer alone the photo would stop 2 pixels right of the page edge. It is held at
    // exactly 0 instead, hence the narrow tolerance below.
    pull(at(100, 100), at(40, 100, 2));
    EXPECT_GT(countPixels(green), 50);
    EXPECT_NEAR(object(2, 0).getRect().x, 0, 1e-6);
    // Now the photo would be at x = 20, with nothing near enough to hold it, and the line has to
    // go without waiting for the release.
    moveTo(at(60, 100));
    EXPECT_EQ(countPixels(green), 0);
}

TEST_F(Gestures, ATextCanBeSeenOnItsWayOverTheFacingPage) {
    add(2, makeText("Over there", {20, 60, 90, 20}));
    const wxColour blue(0, 0, 255);
    // Moved within its own page the text shows no blue. The colour has to appear only once the
    // text is over the facing page, where the pointer goes next.
    pull(at(25, 64), at(60, 64));
    EXPECT_EQ(countPixels(blue), 0);
    moveTo(at(340, 64));
    EXPECT_GT(countPixels(blue), 50);
    EXPECT_TRUE(looksFreshlyPainted());
    release();
    // The text has changed its owner: it is taken from page 2 and not merely drawn over page 3.
    EXPECT_EQ(document().getPage(2).getObjectCount(), 0);
    EXPECT_EQ(document().getPage(3).getObjectCount(), 1);
}

TEST_F(Gestures, AltDuringTheDragMakesTwoPhotosChangePlaces) {
    add(2, takePhoto("a", {60, 60, 90, 60}));
    add(3, takePhoto("b", {100, 80, 60, 40}));
    // The pointer ends over photo b, but without Alt this is an ordinary move and no target is
    // marked.
    pull(at(100, 100), at(417, 100));
    EXPECT_EQ(countPixels(highlight), 0);
    // The mark has to appear at the key press itself, without another movement of the pointer.
    key(WXK_ALT, true);
    EXPECT_GT(countPixels(highlight), 100);
    // Queued before the release, since the message comes up while the release is being handled.
    m_dialogs.answer(wxID_OK);  // tells of replace mode
    release();
    key(WXK_ALT, false);
    EXPECT_EQ(names(), "b|a");
    EXPECT_TRUE(looksFreshlyPainted());
}

TEST_F(Gestures, ABandFromTheGreySelectsOnBothPages) {
    add(2, takePhoto("a", {60, 60, 90, 60}));
    add(2, takePhoto("b", {60, 140, 60, 40}));
    add(3, takePhoto("c", {20, 20, 60, 40}));
    // The band reaches down to y = 100. It touches a, which ends only at 120, and that is enough
    // to select it; b begins at 140 and stays out. On the facing page it reaches c.
    pull(at(-10, 10, -8), at(330, 100));
    EXPECT_TRUE(looksFreshlyPainted(smoothing));
    release();
    EXPECT_TRUE(looksFreshlyPainted());
    // Each page keeps its own selection with its own indices, so a and c are both number 0.
    EXPECT_EQ(spread().getSelection(2).members(), std::set{0});
    EXPECT_EQ(spread().getSelection(3).members(), std::set{0});
    EXPECT_EQ(countSteps(), 0);
}

TEST_F(Gestures, AGuideIsPulledFromTheRulerAndMoved) {
    panel().toggleRulersShown();
    look(panel());
    wxPoint onRuler;
    for (const wxWindow* window : panel().GetChildren()) {
        const wxRect place = window->GetScreenRect();
        // The ruler that is wider than high is the horizontal one, and the point lies a little
        // inside it.
        if (dynamic_cast<const RulerBase*>(window) && place.width > place.height)
            onRuler = place.GetPosition() + wxPoint(40, 9);
    }
    pull(onRuler, at(400, 50));
    release();
    ASSERT_EQ(document().getHorizontalGuides().size(), 1u);
    EXPECT_TRUE(panel().isShowingGuides());
    // The guide was dropped on the facing page and is picked up on the left one, as it runs across
    // both. The size of the list then shows that it was moved and that no second guide was pulled
    // out.
    pull(at(100, 50), at(100, 80));
    release();
    ASSERT_EQ(document().getHorizontalGuides().size(), 1u);
    EXPECT_NEAR(document().getHorizontalGuides()[0].position, 80, tolerance());
    EXPECT_TRUE(looksFreshlyPainted());
}

TEST_F(Gestures, TheTextToolDrawsABoxAndADoubleClickEditsIt) {
    choose(*m_frame, CommandId::paragraphTextTool);
    // The box is drawn from 320 to 420, which gives the width of 100 mm. The dialog opens at the
    // release, so its answer is queued while the button is still down.
    pull(at(320, 40), at(420, 60));
    typeInNextDialog("abc");
    release();
    ASSERT_EQ(names(), "|abc");
    EXPECT_NEAR(object(3, 0).getRect().w, 100, tolerance());
    EXPECT_FALSE(panel().isTextToolArmed());

    typeInNextDialog("def");
    const OvRect box = object(3, 0).getRect();
    // The point is just inside the top edge of the box. Drawing the box with its text was one step
    // and changing the text is the second.
    doubleClick(3, {box.x + 30, box.y + 2});
    EXPECT_EQ(names(), "|def");
    EXPECT_EQ(countSteps(), 2);
}

TEST_F(Gestures, TheTextToolWritesOnTheSpineButLeavesItUnselectedBecauseItsWordsStayInTheMiddle) {
    const OvPageObject& spine = add(0, PageObjects::SpineText({-8, 0, 8, 190}));
    m_frame->goToPage(0);
    flushPainting();
    // Taken from the view of page 0, as the spine has a negative x in the coordinates of that
    // page. The conversion needs the layout after the page turn, so the painting is flushed first.
    const Point middle = panel().getPageView(0).toPixel(centreOf(spine.getRect()));
    choose(*m_frame, CommandId::paragraphTextTool);
    pressAt(panel().ClientToScreen(wxPoint(int(middle.x), int(middle.y))));
    typeInNextDialog("Our summer");
    release();
    EXPECT_EQ(spine.getText(), "Our summer");
    EXPECT_FALSE(spread().hasSelection());
}

TEST_F(Gestures, ATextAddedByAClickEndsAtTheSafeArea) {
    const double pixel = 1 / panel().getZoom(), edge = document().getSafeRect(2).w;
    // The left and right ends expected for three clicks: 200 pixels wide where there is room, cut
    // off at the safe area where only 100 pixels are left, and 50 pixels from the click itself
    // where 5 mm are left.
    const std::pair<double, double> sides[] = {
        {10, 10 + 200 * pixel}, {edge - 100 * pixel, edge}, {edge - 5, edge - 5 + 50 * pixel}};
    for (const auto& [left, right] : sides) {
        // Counts the texts so far. It puts each click 40 mm below the last one, at y = 20, 60 and
        // 100, and is also the index that the new text will get.
        const int number = document().getPage(2).getObjectCount();
        // The tool lets go after one text and has to be chosen again for each round.
        choose(*m_frame, CommandId::paragraphTextTool);
        pull(at(left, 20 + 40 * number), at(left, 20 + 40 * number, 3, -2));  // as hands click
        typeInNextDialog("Our holiday by the sea");
        release();
        const OvRect box = object(2, number).getRect();
        EXPECT_NEAR(box.x, left, tolerance());
        EXPECT_NEAR(box.x + box.w, right, tolerance());
    }
}

TEST_F(Gestures, ATextAddedByAClickInADiaryKeepsToItsDay) {
    openProject(samples::makeProduct("Diary", {})->createDocument());
    // Finds the first page after the cover that has anything on it. The loop relies on the diary
    // having such a page.
    int page = 1;
    while (document().getPage(page).getObjectCount() == 0) ++page;
    const OvPage& week = document().getPage(page);
    m_frame->goToPage(page);
    flushPainting();
    const OvRect days = static_cast<const PageObjects::CalendarObject&>(*week.getObject(0)).getDayArea();
    // The zoom is read only now, as the new project and the page turn may have changed it.
    const double pixel = 1 / panel().getZoom(), middle = days.x + days.w / 2, end = days.x + days.w;
    const double tuesday = days.y + days.h / 2;
    // In the day area a click is bounded by the middle or the outer end. If fewer than 50 pixels
    // are left, the box begins further left and still ends at the bound. A width of 0 stands for a
    // click. A drawn box of 150 pixels crosses the middle freely, and a click above the days gets
    // the usual 200 pixels, from 100 left of the middle to 100 right of it.
    const struct {
        double x, y;
        int drawn;  // pixels
        double left, right;
    } cases[] = {
        {middle - 100 * pixel, tuesday, 0, middle - 100 * pixel, middle},
        {middle - 3, tuesday, 0, middle - 50 * pixel, middle},
        {middle + 3, tuesday, 0, middle + 3, std::min(middle + 3 + 200 * pixel, end)},
        {end - 3, tuesday, 0, end - 50 * pixel, end},
        {middle - 100 * pixel, tuesday, 150, middle - 100 * pixel, middle + 50 * pixel},
        {middle - 100 * pixel, days.y - 5, 0, middle - 100 * pixel, middle + 100 * pixel},
    };
    for (const auto& [x, y, drawn, left, right] : cases) {
        SCOPED_TRACE(testing::Message() << x << ", " << y << " by " << drawn);
        const Point press = panel().getPageView(page).toPixel({x, y});
        const wxPoint place = panel().ClientToScreen(wxPoint(int(press.x), int(press.y)));
        choose(*m_frame, CommandId::paragraphTextTool);
        pull(place, place + (drawn ? wxPoint(drawn, 20) : wxPoint(3, -3)));  // as hands click
        typeInNextDialog("Tom 40");
        release();
        ASSERT_EQ(week.getObjectCount(), 2);
        const OvRect box = week.getObject(1)->getRect();
        EXPECT_NEAR(box.x, left, tolerance());
        EXPECT_NEAR(box.x + box.w, right, tolerance());
        // Leaves the calendar as the only object, so that the next case again finds its text at
        // index 1.
        choose(*m_frame, wxID_UNDO);
        EXPECT_EQ(week.getObjectCount(), 1);
    }
}

TEST_F(Gestures, AClickWithTheTextToolAnywhereInADayWritesThereAndADrawnBoxIsFree) {
    openProject(samples::makeProduct("Calendar::MonthPerPage", {})->createDocument());
    m_frame->goToPage(1);
    flushPainting();
    OvPage& month = document().getPage(1);
    const PageObjects::CalendarGrid& grid = *PageObjects::findGrid(month);
    const OvRect empty = grid.getCellRect(0, 0).rect, day = grid.getCellRect(1, 3).rect,
                 under = grid.getCellRect(2, 3).rect;
    // The photo takes the place of the day that lies under the centre of its cell. A click there
    // must not write into that day, although the cell belongs to the grid.
    OvPicture photo = takePhoto("a", under);
    photo.setObjectType(ObjectType::day);
    const PageView view = panel().getPageView(1);
    month.replaceObject(objectAt(spread(), view, view.toPixel(centreOf(under))), photo, false);
    // Halfway across and 70 percent down the cell, so the click does not land on the words at its
    // top.
    const auto besideWords = [](const OvRect& cell) {
        return Point{cell.x + cell.w / 2, cell.y + 0.7 * cell.h};
    };
    // The offsets are pixels. Up to 3 of them is a click, which writes into a day; 60 to the right
    // or 20 straight up is a drawn box, which does not. The cell without a day, the one under the
    // photo and the strip 3 mm below the top of the grid take a free text even from a click.
    const struct {
        Point place;
        int right, down;
        bool isDay;
    } cases[] = {
        {besideWords(day), 0, 0, true},
        {besideWords(day), 3, -3, true},  // as hands click
        {besideWords(day), 60, 5, false},
        {besideWords(day), 0, -20, false},
        {besideWords(under), 0, 0, false},
        {besideWords(empty), 0, 0, false},
        {{day.x, grid.getRect().y + 3}, 0, 0, false},
    };
    for (const auto& [place, right, down, isDay] : cases) {
        SCOPED_TRACE(testing::Message() << place.x << ", " << place.y << " by " << right << ", " << down);
        const int objects = month.getObjectCount();
        choose(*m_frame, CommandId::paragraphTextTool);
        pull(at(place.x, place.y), at(place.x, place.y, right, down));
        typeInNextDialog("Tom 40");
        release();
        EXPECT_FALSE(panel().isTextToolArmed());
        // Words in a day go into an object that is already there, so the count stays the same; a
        // free text adds one.
        EXPECT_EQ(month.getObjectCount(), objects + !isDay);
        const auto selected = spread().getSelected();
        ASSERT_EQ(selected.size(), 1u);
        EXPECT_EQ(selected[0].object->getText(), "Tom 40");
        EXPECT_EQ(isExactly<PageObjects::CalendarCellText>(*selected[0].object), isDay);
        // The position matters only for words in a day; for a free text the check passes by its
        // first half.
        EXPECT_TRUE(!isDay || isInside(day, centreOf(selected[0].object->getRect())));
        choose(*m_frame, wxID_UNDO);
        EXPECT_EQ(month.getObjectCount(), objects);
        EXPECT_FALSE(namesOn(month).Contains("Tom"));
    }

    // Return adds a free text even though days are on show, because no click has chosen one.
    const int objects = month.getObjectCount();
    choose(*m_frame, CommandId::paragraphTextTool);
    typeInNextDialog("Our family");
    key(WXK_RETURN, true);
    key(WXK_RETURN, false);
    EXPECT_EQ(month.getObjectCount(), objects + 1) << "the keyboard points at no day";
}

TEST_F(Gestures, TheTextToolHoldsItsButtonDownAndReturnAddsTheTextInTheMiddle) {
    wxWindow& button = *panel().FindWindow(CommandId::paragraphTextTool);
    // The colour of the idle button is the measure for both later looks: different while the tool
    // is armed, the same again after Escape.
    const wxColour free = colourAt(look(button), 3, 3);
    choose(*m_frame, CommandId::paragraphTextTool);
    EXPECT_NE(colourAt(look(button), 3, 3), free);
    key(WXK_ESCAPE, true);
    key(WXK_ESCAPE, false);
    EXPECT_FALSE(panel().isTextToolArmed());
    EXPECT_EQ(colourAt(look(button), 3, 3), free);

    choose(*m_frame, CommandId::paragraphTextTool);
    typeInNextDialog("abc");
    key(WXK_RETURN, true);
    key(WXK_RETURN, false);
    ASSERT_EQ(names(), "abc|");
    // Return gives no position, so the text is put on the left page and centred across its width,
    // here to within 3 mm.
    const Point middle = centreOf(object(2, 0).getRect());
    EXPECT_NEAR(middle.x, centreOf(document().getPageRectRelative(2, false)).x, 3);
    EXPECT_FALSE(panel().isTextToolArmed());
}

TEST_F(Gestures, TheHintForACaptionHasADarkGroundForItsLightLetters) {
    add(2, takePhoto("a", {60, 60, 90, 60}));
    click(at(100, 100));
    // A point 7 pixels below the photo and 8 to the left of its right end. Luminance runs from 0
    // for black to 1 for white.
    const wxPoint aboveTheDots = panel().ScreenToClient(at(150, 120, -8, 7));
    EXPECT_LT(colourAt(look(panel()), aboveTheDots.x, aboveTheDots.y).GetLuminance(), 0.4);
}

TEST_F(Gestures, ThatHintAppearsOnlyWhereADoubleClickBeginsACaption) {
    const OvRect page = document().getPageRectRelative(2);
    const double bottom = page.y + page.h;
    // Where the photo ends: 20 mm above the lower page edge, 2 pixels above it, on it, and beyond
    // it by the bleed. Only the first two leave page below the photo, and even 2 pixels are
    // enough.
    for (const double end : {bottom - 20, bottom - 2 / panel().getZoom(), bottom, bottom + bleed}) {
        SCOPED_TRACE(end - bottom);
        // Clears the page in each round, so that the new photo is again number 0 for the
        // selection.
        document().getPage(2).flush();
        add(2, takePhoto("a", {60, end - 60, 90, 60}));
        spread().selectIndex(2, 0);
        panel().refreshCanvases();
        const wxPoint aboveTheDots = panel().ScreenToClient(at(150, end, -8, 7));
        const bool isShown = colourAt(look(panel()), aboveTheDots.x, aboveTheDots.y).GetLuminance() < 0.4;
        EXPECT_EQ(isShown, end < bottom);
        const PageViews views = panel().getPageViews();
        Point below = views.front().toPixel({80, end});
        // Rounded up because y grows downwards: the point must be at the edge of the photo or
        // below it, never inside.
        below.y = std::ceil(below.y);
        const Hit hit = hitTest(spread(), views, below, {.isDoubleClick = true});
        EXPECT_EQ(hit.kind == Hit::Kind::textArea, end < bottom);
    }
}

TEST_F(Gestures, ADoubleClickOpensWhatBelongsToAPhotoItsCaptionAPageNumberAndTheCover) {
    add(2, takePhoto("a", {60, 60, 90, 60}));
    m_dialogs.answer(wxID_OK);  // the preview
    doubleClick(2, {100, 100});
    // The hint is on show only while the photo is selected, hence the click on the photo first. A
    // real double click also begins with a single one, so the click on the hint must not spoil
    // what follows.
    const wxPoint onHint = at(80, 120, 0, 12);  // below the caption that it asks for
    click(at(100, 100));
    click(onHint);
    typeInNextDialog("Harbour");
    doubleClick(2, {80, 120 + 12 / panel().getZoom()});
    EXPECT_EQ(object(2, 0).getText(), "Harbour");

    std::vector<int> commands;
    // The handler does not skip the event, so the commands are noted here and go no further up,
    // and no dialog opens.
    panel().Bind(wxEVT_MENU, [&](wxCommandEvent& event) { commands.push_back(event.GetId()); });
    PageObjects::PageNumber numbering = document().getDocType().getPageNumbering();
    numbering.allowed = numbering.enabled = true;
    numbering.position = PageNumberPosition::TopCentre;
    document().getDocType().setPageNumbering(numbering);
    const Point onNumber{document().getMarginRectOnPage(2, 0).w / 2,
                         AppSettings::getInstance().getMarginBetweenPageNumberAndSafeAreaBorder() + 1.5};
    // An empty place on the page, which must add nothing to the list of commands.
    doubleClick(2, {20, 20});
    doubleClick(2, onNumber);
    m_frame->goToPage(0);
    // The same place on the cover has no page number, so the command for the background comes
    // instead.
    doubleClick(0, onNumber);
    EXPECT_EQ(commands, (std::vector<int>{CommandId::pageNumbering, CommandId::coverBackgroundColour}));
}

TEST_F(Gestures, AnArrowKeyThatIsHeldIsOneStepAndAPageTurnSubmitsIt) {
    addSelected();
    key(WXK_RIGHT, true);
    key(WXK_DOWN, true);
    EXPECT_TRUE(looksFreshlyPainted());
    EXPECT_EQ(countSteps(), 0);
    // Until now the photo has moved on the screen without a step. The page turn submits both
    // directions together, and the keys that come up afterwards must not add a second step.
    m_frame->goToPage(5);
    key(WXK_DOWN, false);
    key(WXK_RIGHT, false);
    EXPECT_EQ(countSteps(), 1);
    EXPECT_GT(object(2, 0).getRect().x, 60);
    EXPECT_GT(object(2, 0).getRect().y, 60);
    EXPECT_EQ(names(), "a|");
}

TEST_F(Gestures, ReturnWritesTheSelectedTextOrElseTheCaptionOfAPhoto) {
    const auto write = [this](const wxString& text) {
        typeInNextDialog(text);
        key(WXK_RETURN, true);
        simulator().KeyUp(WXK_RETURN);  // which is lost where the window has no focus yet
    };
    addSelected();
    write("Granada");
    EXPECT_EQ(object(2, 0).getText(), "Granada");
    OvText text = makeText("Hola", {10, 10, 40, 10});
    text.setTextStyle(std::make_shared<TextStyleId>("para"));
    add(2, text);
    // The photo and the text are now both selected. The text has precedence, so the caption must
    // still be the old one afterwards.
    choose(*m_frame, CommandId::selectAll);
    write("Hasta luego");
    EXPECT_EQ(object(2, 1).getText(), "Hasta luego");
    EXPECT_EQ(object(2, 0).getText(), "Granada");
}

TEST_F(Gestures, ARefusedMoveByKeysLeavesNothingToRedo) {
    // With a width of 90 the photo ends at -9.9, already left of the page. The refusal has to
    // restore the very same number, which is why it is compared without a tolerance.
    add(2, takePhoto("a", {-99.9, 60, 90, 60}));
    spread().selectIndex(2, 0);
    m_dialogs.answer(wxID_OK);
    key(WXK_LEFT, true);
    key(WXK_LEFT, false);
    EXPECT_EQ(object(2, 0).getRect().x, -99.9);
    EXPECT_EQ(countSteps(), 0);
}

TEST_F(Gestures, WhateverNeedsThePagesTakesTheDragBack) {
    add(2, takePhoto("a", {60, 60, 90, 60}));
    // Each of these strikes while the button is down. The queued event belongs to the event queue,
    // which deletes it.
    const std::function<void()> interruptions[] = {
        [&] { m_frame->goToPage(5), m_frame->goToPage(2); },
        [&] { choose(*m_frame, CommandId::selectAll); },
        [&] { panel().FindWindow(CommandId::pageNumberEntry)->SetFocus(); },
        [&] { wxWindow::GetCapture()->GetEventHandler()->QueueEvent(new wxMouseCaptureLostEvent); },
        [&] { key(WXK_ESCAPE, true), key(WXK_ESCAPE, false); },
    };
    for (const auto& interrupt : interruptions) {
        // The pointer to the current entry gives its index, so the presses are at 80, 90 and so on
        // up to 120, all on the photo. Presses at one and the same place could be taken for a
        // double click.
        pull(at(80 + 10 * int(&interrupt - interruptions), 100), at(280, 100));
        EXPECT_EQ(names(), "a|a");
        interrupt();
        // Lost focus and the queued event arrive only through the event loop, so the end of the
        // drag has to be waited for.
        EXPECT_TRUE(waitUntil([&] { return !panel().isDragging(); }));
        EXPECT_FALSE(wxWindow::GetCapture());
        // The button comes up after the drag has been taken back, and this late release must not
        // move the photo or add a step.
        release();
        EXPECT_EQ(names(), "a|");
        EXPECT_EQ(object(2, 0).getRect().x, 60);
        EXPECT_EQ(countSteps(), 0);
    }
}

TEST_F(Gestures, TheAutomaticCopyWaitsForTheEndOfADrag) {
    addSelected();
    document().setAutoSaveFlag(true);
    pull(at(100, 100), at(120, 100));
    // Asked for in the middle of the drag, the copy is put off: the flag stays set until the
    // release.
    m_frame->autoSave();
    EXPECT_TRUE(document().getAutoSaveFlag()) << "the copy is still owed";
    release();
    EXPECT_TRUE(waitUntil([&] { return !document().getAutoSaveFlag(); })) << "not a whole minute later";
}

TEST_F(Gestures, HoveringTellsWhatAPressWouldDoAndPaintsNoPage) {
    addSelected();
    Canvas& canvas = *panel().getCanvas(1);
    flushPainting();
    int paintings = 0;
    // Skipping the event lets the canvas paint as usual; the handler only counts.
    const auto count = [&](wxPaintEvent& event) { event.Skip(), ++paintings; };
    canvas.Bind(wxEVT_PAINT, count);
    const std::pair<wxPoint, wxString> places[] = {
        {at(60, 60, 6, 6), "Crop photo"}, {at(105, 90, 0, -70), "Drag to rotate"}, {at(200, 100), ""}};
    for (const auto& [place, toolTip] : places) {
        moveTo(place);
        EXPECT_EQ(canvas.GetToolTipText(), toolTip);
        EXPECT_EQ(canvas.GetCursor().IsOk(), !toolTip.empty());
    }
    // Makes any painting that the movements have asked for happen now, or it would be missed by
    // the count.
    flushPainting();
    EXPECT_EQ(paintings, 0);
    // The handler refers to local variables and must not outlive them. Unbinding needs the same
    // named object that was bound.
    canvas.Unbind(wxEVT_PAINT, count);

    // Back to a place with a tool tip, so that there is one to be cleared when the focus goes.
    moveTo(places[0].first);
    panel().FindWindow(CommandId::pageNumberEntry)->SetFocus();  // as a dialog would
    EXPECT_TRUE(waitUntil([&] { return canvas.GetToolTipText().empty(); }));
}

TEST_F(Gestures, AfterABandFromTheGreyEmptyPartsOfThePageHaveNoToolTip) {
    addSelected();
    // The band begins in the grey, which belongs to the panel and not to a canvas, and ends inside
    // the photo.
    pull(at(-10, 10, -8), at(100, 100));
    release();
    moveTo(at(200, 100));
    EXPECT_EQ(panel().GetToolTipText(), "") << "the pages inherit it";
}

TEST_F(Gestures, ARightClickSelectsAndOpensTheMenuAtTheRelease) {
    add(3, takePhoto("a", {60, 60, 90, 60}));
    std::vector<wxString> labels;
    panel().Bind(wxEVT_MENU_OPEN, [&](wxMenuEvent& event) {
        for (const wxMenuItem* item : event.GetMenu()->GetMenuItems())
            labels.push_back(item->GetItemLabelText());
    });
    wxTimer closer;
    // The open menu holds up the release until it is closed, so a timer has to send the Escape. It
    // does so only after the labels have been noted.
    closer.Bind(wxEVT_TIMER, [&](wxTimerEvent&) {
        if (!labels.empty()) std::ignore = std::system("xdotool key Escape");
        closer.StartOnce(50);  // only now: a timer that is always due keeps a yield from ending
    });
    closer.StartOnce(50);
    pressAt(at(400, 100), wxMOUSE_BTN_RIGHT);
    EXPECT_TRUE(labels.empty());
    release(wxMOUSE_BTN_RIGHT);
    ASSERT_FALSE(labels.empty());
    EXPECT_EQ(labels.front(), "Auto Enhanced");
    EXPECT_EQ(spread().getSelection(3).size(), 1);
}

// The menu is built from the facts alone, so no window or project is needed. Facts that a case
// does not name keep their defaults.
TEST(CanvasPopupMenu, ItOffersWhatSuitsTheSelection) {
    const wxString clipboard = "Cut,Copy,Paste,Delete,";
    const std::pair<CanvasPopupMenu::Facts, wxString> cases[] = {
        {{}, clipboard},
        {{.isOnCover = true}, "Set cover background colour,," + clipboard},
        {{.count = 1, .hasText = true},
         "Edit text...,,Relative align,Align to page,Spacing,,Text style,Text alignment,," + clipboard},
        {{.count = 1, .hasPlaceholder = true},
         "Layers,Relative align,Align to page,Size to,Spacing,,Clear rotation,Clear frame,," + clipboard},
        {{.count = 2, .hasPhoto = true, .hasBackground = true},
         "Preview fullscreen,,Clear background,,Apply last frame,Clear frame,Select all,Deselect "
         "all,,Paste,"},
    };
    for (const auto& [facts, wanted] : cases) {
        const CanvasPopupMenu menu(facts);
        wxString labels;
        // A separator has an empty label and shows up as two commas in a row, so the grouping is
        // compared as well.
        for (const wxMenuItem* item : menu.GetMenuItems()) labels += item->GetItemLabelText() + ",";
        EXPECT_EQ(labels, wanted);
    }
}

}  // namespace
