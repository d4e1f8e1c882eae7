#include "app/widgets/listplaces.h"

#include <gdk/gdkwayland.h>
#include <gtk/gtk.h>

#include <algorithm>
#include <string_view>

namespace Ov {

namespace {

/// Null for other windows. Whatever opens a list gives its box the focus first.
GtkWidget* findBox(GtkWidget* list) {
    if (gtk_widget_get_name(list) != std::string_view("gtk-combobox-popup-window")) return nullptr;
    GtkWindow* window = gtk_window_get_transient_for(GTK_WINDOW(list));
    GtkWidget* focus = window ? gtk_window_get_focus(window) : nullptr;
    return focus ? gtk_widget_get_ancestor(focus, GTK_TYPE_COMBO_BOX) : nullptr;
}

/// The rest is scrolled to. Over its box, a second click on the arrow would choose a line.
void limitHeight(GtkWidget* list, int room) {
    int height = 0;
    gtk_widget_get_preferred_height(list, &height, nullptr);
    if (height <= room) return;
    g_object_set(list, "height-request", room, nullptr);
    g_object_set(gtk_bin_get_child(GTK_BIN(list)), "vscrollbar-policy", GTK_POLICY_ALWAYS, nullptr);
}

/// As if the window stood in the corner of its monitor, like a maximized one. The desktop knows better, and
/// moves the list to the other side of its box or back onto the screen.
void place(GdkWindow* list, GdkRectangle box, const GdkRectangle& screen, bool isFromRight) {
    const int width = gdk_window_get_width(list);
    if (isFromRight) box.x += box.width - width;
    box.x = std::min(box.x, screen.width - width);
    box.width = width;
    const bool isAbove = box.y + box.height + gdk_window_get_height(list) > screen.height;
    gdk_window_move_to_rect(list, &box, isAbove ? GDK_GRAVITY_NORTH : GDK_GRAVITY_SOUTH,
                            isAbove ? GDK_GRAVITY_SOUTH : GDK_GRAVITY_NORTH,
                            GdkAnchorHints(GDK_ANCHOR_FLIP_Y | GDK_ANCHOR_SLIDE | GDK_ANCHOR_RESIZE_Y), 0, 0);
}

/// Before a window appears, and whenever its content may have another size.
void onCheckResize(GtkWidget* list) {
    GtkWidget* const box = findBox(list);
    if (!box) {
        g_signal_chain_from_overridden_handler(list);
        return;
    }
    GtkWidget* const window = gtk_widget_get_toplevel(box);
    GdkRectangle area, screen;
    gtk_widget_get_allocation(box, &area);
    gtk_widget_translate_coordinates(box, window, 0, 0, &area.x, &area.y);
    gdk_monitor_get_geometry(
        gdk_display_get_monitor_at_window(gtk_widget_get_display(box), gtk_widget_get_window(box)), &screen);
    // Above or below the box there is so much room wherever the window stands, beside the desktop's bars.
    int room = screen.height / 2 - 2 * area.height;
    if (gtk_window_is_maximized(GTK_WINDOW(window)))
        room = std::max({room, area.y, gtk_widget_get_allocated_height(window) - area.y - area.height});
    limitHeight(list, room);
    g_signal_chain_from_overridden_handler(list);  // which moves it to the toolkit's place
    place(gtk_widget_get_window(list), area, screen, gtk_widget_get_direction(box) == GTK_TEXT_DIR_RTL);
}

}  // namespace

void findListPlacesUnderWayland() {
    [[maybe_unused]] static const bool isConnected =
        GDK_IS_WAYLAND_DISPLAY(gdk_display_get_default()) &&
        (g_signal_override_class_handler("check-resize", GTK_TYPE_WINDOW, G_CALLBACK(onCheckResize)), true);
}

}  // namespace Ov
