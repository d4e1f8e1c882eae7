// Drags from a small source of the test's own. The toolkit runs them in a loop of its own, so the pointer is
// moved from outside.
#include <gtk/gtk.h>

#include "app/layout/canvasdropdata.h"
#include "app/layout/canvaswindow.h"
#include "app/layout/draggeditems.h"
#include "app/widgets/controlswindow.h"
#include "engine/model/objects/pictureplaceholder.h"

using namespace Ov;

namespace {

class Drops : public CanvasWindowTest {
protected:
    /// Lets go when the page shows where the items would land.
    bool dropAt(const DraggedItems& items, const wxPoint& place, bool withAlt = false) {
        spread().clearSelection();  // its marks would pass for those of the drag
        // The source is a child of the panel for the length of one drag. dragItems() returns when
        // the drag is over, so its result goes into isDropped, and an empty isDropped means that
        // the drag hasn't ended or never began.
        auto* source = new wxWindow(&panel(), wxID_ANY, {0, 60}, {12, 12});
        std::optional<bool> isDropped;
        bool hasBegun = false;
        source->Bind(wxEVT_MOTION, [&](wxMouseEvent& event) {
            // Further motions may arrive while the drag runs. The flag is set before dragItems()
            // is called, so they can't start a second one, and the timer sees from it that the
            // drag has begun.
            if (event.LeftIsDown() && !std::exchange(hasBegun, true)) isDropped = dragItems(source, items);
        });
        int moves = 0, shown = 0;
        // One step of the hand, run by the timer every 20 ms or later, also inside the toolkit's
        // loop. True asks for another step, false ends the timer.
        std::function<bool()> hand = [&] {
            if (!hasBegun) return true;
            if (const auto action = std::exchange(m_whileDragging, {})) action();
            if (withAlt && moves == 0) std::ignore = std::system("xdotool keydown Alt_L");
            shown += !panel().getMarksToPaint().empty();
            // Lets go at the third step that finds marks on the page, or after 200 steps without
            // enough of them, so that a refused drop ends too. The count of moves stays 0 until
            // here, which makes the Alt key go down just once.
            const bool letsGo = shown > 2 || ++moves > 200;  // the toolkit has heard the answer by then
            const wxString step = letsGo ? wxString("mouseup 1")
                                         : wxString::Format("mousemove %d %d", place.x - moves % 2, place.y);
            std::ignore = std::system(("xdotool " + step).utf8_str());
            return !letsGo;
        };
        // After all else: the toolkit follows the pointer only when it is idle.
        g_timeout_add_full(
            G_PRIORITY_LOW, 20,
            [](gpointer step) -> gboolean { return (*static_cast<decltype(&hand)>(step))(); }, &hand,
            nullptr);
        repaint(*source);
        pressAt(source->ClientToScreen(wxPoint(3, 3)));
        // The button is let go by the hand and not by release(), so TearDown() must not do it
        // again.
        m_isDown = false;
        // From 3, 3 to 6, 6, still inside the source of 12 by 12 pixels, which therefore gets the
        // motion that starts the drag.
        std::ignore = std::system("xdotool mousemove_relative 3 3");
        EXPECT_TRUE(waitUntil([&] { return isDropped.has_value(); }));
        // The timer holds the address of a local variable. If the drag never began it is still
        // running, and it must not outlive this call. If it has ended by itself, nothing is found
        // to remove.
        g_source_remove_by_user_data(&hand);
        if (withAlt) std::ignore = std::system("xdotool keyup Alt_L");
        source->Destroy();
        return isDropped.value_or(false);
    }
    wxDragResult ask(const DraggedItems& items, int page, double x, double y) {
        Canvas& canvas = *panel().getCanvasForPage(page);
        const Point pixel = canvas.getRenderer().pageToDevice({x, y}, canvas.getZoom());
        // Asks for the answer at a point of the page without a real drag, so the pointer and the
        // timer play no part in it.
        return CanvasDropData(panel(), canvas).dragFeedback(items, wxPoint(int(pixel.x), int(pixel.y)));
    }
    static DraggedItems photo(const wxString& name) {
        DraggedItems items;
        items.pictures.addObject(takePhoto(name, {0, 0, 60, 40}));
        return items;
    }

    std::function<void()> m_whileDragging;  // once, in the next drag
};

TEST_F(Drops, APhotoLandsUnderThePointerAndAnotherInAPlaceholder) {
    ASSERT_TRUE(dropAt(photo("a"), at(100, 100)));
    ASSERT_EQ(names(), "a|");
    // The photo is 60 mm wide and centred under the pointer: 100 - 60 / 2 = 70.
    EXPECT_NEAR(object(2, 0).getRect().x, 70, 2 * tolerance());
    add(3, PageObjects::PicturePlaceHolder({50, 50, 80, 80}));
    // This is on page 3, whose points are 287 less than on page 2's scale: 380 - 287 = 93, inside
    // the placeholder that reaches from 50 to 130.
    ASSERT_TRUE(dropAt(photo("b"), at(380, 100)));
    ASSERT_EQ(names(), "a|b");
    EXPECT_NEAR(object(3, 0).getRect().h, 80, 0.01);
    // One for each drop; the placeholder was added without a command.
    EXPECT_EQ(countSteps(), 2);
    EXPECT_EQ(countPixels({154, 176, 228}), 0) << "the highlight has gone";
}

TEST_F(Drops, WithAltAPhotoReplacesAnotherAndAltEndsWithItsDrag) {
    add(2, takePhoto("a", {60, 60, 90, 60}));
    m_dialogs.answer(wxID_OK);  // tells of replace mode
    ASSERT_TRUE(dropAt(photo("b"), at(100, 100), true));
    EXPECT_EQ(names(), "b|");
    EXPECT_FALSE(spread().isReplaceMode());

    spread().setAltDrag(true);
    // Clears the state of a drag that never lands, which has to end the Alt mode as a drop does.
    CanvasDropData(panel(), *panel().getCanvas(1)).clearFeedback();
    EXPECT_FALSE(spread().isReplaceMode()) << "after a drag that has left the pages";
}

TEST_F(Drops, TheWindowCannotBeClosedUntilTheDragIsOver) {
    document().setModified(true);  // closing it would ask what to do with the changes
    // Runs inside the loop of the drag, where Close() has to refuse.
    m_whileDragging = [&] { EXPECT_FALSE(m_frame->Close()); };
    EXPECT_TRUE(dropAt(photo("a"), at(100, 100)));
    EXPECT_EQ(names(), "a|");
}

TEST_F(Drops, AFrameGoesAroundThePhotoUnderThePointer) {
    add(2, takePhoto("a", {60, 60, 90, 60}));
    DraggedItems items;
    items.kind = CanvasDropKind::frame;
    items.frameType = FrameType(OvColour(9, 9, 9), 2);
    ASSERT_TRUE(dropAt(items, at(100, 100)));
    EXPECT_TRUE(object(2, 0).hasFrame());
}

TEST_F(Drops, OtherItemsAreToldWhereTheyHaveLanded) {
    DraggedItems items;
    items.kind = CanvasDropKind::mediaItems;
    items.outline = {{0, 0, 30, 30}};
    int page = 0;
    Point point;
    items.drop = [&](const CanvasDrop& drop) { page = drop.page, point = drop.point; };
    ASSERT_TRUE(dropAt(items, at(387, 100)));
    EXPECT_EQ(page, 3);
    EXPECT_NEAR(point.x, 100, 2 * tolerance());
}

/// What comes next goes there, too.
TEST_F(Drops, MakeTheirPageTheCurrentOneAsAClickDoes) {
    add(3, takePhoto("a", {60, 60, 90, 60}));
    const auto dropOnFacingPage = [&](const DraggedItems& items, double x) {
        // Starts from page 2 each time, so a result of 3 shows that the drop has changed the
        // current page.
        m_frame->goToPage(2);
        Canvas& canvas = *panel().getCanvasForPage(3);
        const Point pixel = canvas.getRenderer().pageToDevice({x, 100}, canvas.getZoom());
        CanvasDropData(panel(), canvas).handleDrop(items, wxPoint(int(pixel.x), int(pixel.y)));
        return panel().getCurrentPageIndex();
    };
    EXPECT_EQ(dropOnFacingPage(photo("b"), 200), 3);
    // Added without a place of its own, the photo follows the current page, which the drop has
    // just made page 3.
    m_frame->addItems(photo("c"));
    EXPECT_EQ(names(), "|abc");
    for (int steps = 2; steps > 0; --steps) {
        choose(*m_frame, wxID_UNDO);
        EXPECT_EQ(panel().getCurrentPageIndex(), 3);
    }
    EXPECT_EQ(names(), "|a");
    m_frame->goToPage(2);
    // Page 2 is current before this, so it is the redo that turns to the page of its command.
    choose(*m_frame, wxID_REDO);
    EXPECT_EQ(panel().getCurrentPageIndex(), 3);

    DraggedItems frame;
    frame.kind = CanvasDropKind::frame;
    frame.frameType = FrameType(OvColour(9, 9, 9), 2);
    EXPECT_EQ(dropOnFacingPage(frame, 100), 3);
    // The photo begins at 60 mm, so 20 is beside it and the current page stays as it was.
    EXPECT_EQ(dropOnFacingPage(frame, 20), 2) << "there is nothing to frame";
    for (const auto kind : {CanvasDropKind::pageTemplate, CanvasDropKind::mediaItems}) {
        DraggedItems items;
        items.kind = kind;
        int pageAtDrop = 0;
        items.drop = [&](const CanvasDrop& drop) { pageAtDrop = drop.spread.getCurrentPageIndex(); };
        dropOnFacingPage(items, 100);
        EXPECT_EQ(pageAtDrop, 3) << "before its command is made, whose undo comes back there";
    }
}

TEST_F(Drops, EachKindAcceptsItsOwnPlaces) {
    add(3, takePhoto("a", {60, 60, 90, 60}));
    DraggedItems items = photo("b");
    EXPECT_EQ(ask(items, 2, 100, 100), wxDragCopy);
    document().lockAddPhotoToPage = true;
    EXPECT_EQ(ask(items, 2, 100, 100), wxDragNone);
    EXPECT_EQ(ask(items, 3, 100, 100), wxDragCopy) << "the page under the pointer, not the current one";
    items.kind = CanvasDropKind::frame;
    // The photo ends at 60 + 90 = 150 mm, so at 200 there is nothing to put a frame around.
    EXPECT_EQ(ask(items, 3, 200, 100), wxDragNone);
    items.kind = CanvasDropKind::aceLayout;
    // Page 2 is empty and page 3 holds a photo, and the layout is accepted on the empty one alone.
    EXPECT_EQ(ask(items, 2, 100, 100), wxDragCopy);
    EXPECT_EQ(ask(items, 3, 100, 100), wxDragNone);
    items.kind = CanvasDropKind(5);
    EXPECT_EQ(ask(items, 2, 100, 100), wxDragNone);
}

TEST_F(Drops, NothingComesOfOtherProgramsOddDataOrNoPhotos) {
    // Called directly, with no drag of the program's own under way, as when something comes from
    // another program.
    EXPECT_EQ(panel().getCanvas(1)->GetDropTarget()->OnDragOver(50, 50, wxDragCopy), wxDragNone);
    const char tooShort[2] = {};
    EXPECT_FALSE(CanvasDropData(panel(), *panel().getCanvas(1)).SetData(sizeof tooShort, tooShort));
    EXPECT_FALSE(dragItems(&panel(), {}));
}

class LateDrags : public ControlsWindow {};

/// A press from before the end of another drag may still come.
TEST_F(LateDrags, DontBeginOnceTheMouseIsElsewhereUnderWayland) {
    // Elsewhere the test passes without checking anything.
    if (!isUnderWayland()) return;
    std::optional<bool> isDropped;
    m_panel->Bind(wxEVT_LEFT_DOWN, [&](wxMouseEvent&) {
        DraggedItems items;
        items.kind = CanvasDropKind::mediaItems;
        isDropped = dragItems(m_panel, items);
    });
    std::ignore = std::system("xdotool mousemove 1439 899");
    GdkDevice* mouse = gdk_seat_get_pointer(gdk_display_get_default_seat(gdk_display_get_default()));
    // Null means that the pointer is over none of the program's windows, as far as the toolkit
    // knows.
    ASSERT_TRUE(waitUntil([&] { return !gdk_device_get_window_at_position(mouse, nullptr, nullptr); }));
    GdkEvent* press = gdk_event_new(GDK_BUTTON_PRESS);
    // Freeing the event gives up a reference to its window, so the event needs one of its own.
    press->button.window = GDK_WINDOW(g_object_ref(gtk_widget_get_window(m_panel->GetConnectWidget())));
    press->button.button = 1;
    gdk_event_set_device(press, mouse);
    gtk_main_do_event(press);
    gdk_event_free(press);
    // The event is handled before gtk_main_do_event() returns. An empty value would differ from
    // false too, so the test also fails if the press never reached the handler.
    EXPECT_EQ(isDropped, false);
}

}  // namespace
