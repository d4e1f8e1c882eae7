/*
 * Checks that the long list of a ComboBox stays low enough for the screen and that the mouse can
 * choose a line in it. The first run, under X11, only starts the same test again in a Wayland
 * session and checks its exit code; the body runs in that second process. GDK is asked for the
 * list's window, and xdotool moves the mouse.
 */
#include <gtk/gtk.h>

#include "app/widgets/combobox.h"
#include "app/widgets/controlswindow.h"

using namespace Ov;

namespace {

using DropDown = ControlsWindow;

// Null while no list is visible. Only the GList is freed, since the windows in it belong to GDK.
GdkWindow* openList() {
    GdkWindow* list = nullptr;
    GList* const windows = gdk_screen_get_toplevel_windows(gdk_screen_get_default());
    for (GList* item = windows; item; item = item->next) {
        auto* window = static_cast<GdkWindow*>(item->data);
        if (gdk_window_get_type_hint(window) == GDK_WINDOW_TYPE_HINT_COMBO && gdk_window_is_visible(window))
            list = window;
    }
    g_list_free(windows);
    return list;
}

// The mouse may be in a child window, so its toplevel is compared.
bool isMouseIn(GdkWindow* window) {
    GdkDevice* mouse = gdk_seat_get_pointer(gdk_display_get_default_seat(gdk_display_get_default()));
    GdkWindow* entered = gdk_device_get_window_at_position(mouse, nullptr, nullptr);
    return entered && gdk_window_get_toplevel(entered) == window;
}

/// There no window knows its place.
TEST_F(DropDown, IsWithinReachUnderWaylandToo) {
    if (!isUnderWayland()) return;
    auto* box = new ComboBox(m_panel, wxID_ANY, wxSize(150, -1));
    for (int i = 0; i < 60; ++i) box->Append(wxString::Format("line %d", i));  // higher than the screen
    ASSERT_TRUE(repaint(*m_panel));  // by then the box has its style
    box->SetFocus();
    box->Popup();
    EXPECT_TRUE(waitUntil(openList));
    settle();
    EXPECT_LT(gdk_window_get_height(openList()), 900 / 2) << "it fits on neither side of a box in the middle";
    box->Dismiss();

    m_frame->Maximize();
    ASSERT_TRUE(waitUntil([&] { return m_frame->GetSize().x == 1440; }));
    settle();
    const auto useMouse = [&](int x, int y, const char* click) {
        const wxPoint place = box->ClientToScreen({x, y});
        std::ignore = std::system(wxString::Format("xdotool mousemove %d %d %s", place.x, place.y, click));
    };
    const int height = box->GetSize().y;
    useMouse(140, height / 2, "click 1");
    // The mouse enters the list first and clicks only when GDK has noticed.
    useMouse(40, height + 60, "");
    ASSERT_TRUE(waitUntil([] { return isMouseIn(openList()); }));
    useMouse(40, height + 60, "click 1");
    EXPECT_TRUE(waitUntil([&] { return box->GetSelection() > 0; }));
}

}  // namespace
