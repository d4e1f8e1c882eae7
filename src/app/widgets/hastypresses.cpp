#include "app/widgets/hastypresses.h"

#include <gdk/gdkwayland.h>
#include <gtk/gtk.h>
#include <wx/gdicmn.h>

#include <memory>
#include <utility>

namespace Ov {

namespace {

bool isActive = false;

struct Press {
    guint input;   // the button of the mouse, or the key
    guint32 time;  // of the hand: the program may have been busy
    double x, y;   // of the mouse
    bool isHeldKey;
};

Press latest;
/// Where the first of those was that quickly follow one another; null when it has gone.
GtkWidget* pressed = nullptr;

/// Where the mouse is on the screen. Wayland tells only where in the window. But what appears under the
/// mouse, or is left there, lies where the mouse was before, so the windows' corners follow from that. Menus
/// count from their window's corner.
wxRealPoint findMouse(const GdkEvent& event) {
    static GdkWindow* entered = nullptr;
    static wxRealPoint corner, mouse;
    wxRealPoint place;
    gdk_event_get_root_coords(&event, &place.x, &place.y);
    if (!GDK_IS_WAYLAND_DISPLAY(gdk_display_get_default())) return place;
    GdkWindow* window = gdk_window_get_toplevel(event.any.window);
    const bool isMenu = gdk_window_get_window_type(window) == GDK_WINDOW_TEMP;
    if (g_set_weak_pointer(&entered, window) && !isMenu) corner = mouse - place;
    return mouse = corner + place;
}

/// Remembers it, too. Several widgets hear of the same press, and get the same answer.
bool isHasty(GtkWidget* target, const Press& press) {
    int doubleClick = 0;  // milliseconds
    g_object_get(gtk_widget_get_settings(target), "gtk-double-click-time", &doubleClick, nullptr);
    const bool isQuick = latest.isHeldKey || press.time - latest.time < guint32(doubleClick);
    const bool isThere = !gtk_drag_check_threshold(target, latest.x, latest.y, press.x, press.y);
    if (press.input != latest.input || !isQuick || !isThere) g_set_weak_pointer(&pressed, target);
    latest = press;
    return target != pressed;
}

/// Only Return and Space press anything, and Space is a letter in a text.
bool isHastyKey(const GdkEventKey& key, GtkWidget* window) {
    GtkWidget* focus = GTK_IS_WINDOW(window) ? gtk_window_get_focus(GTK_WINDOW(window)) : nullptr;
    const bool isInText = GTK_IS_EDITABLE(focus) || GTK_IS_TEXT_VIEW(focus);
    const bool isReturn = key.keyval == GDK_KEY_Return || key.keyval == GDK_KEY_KP_Enter;
    return isHasty(focus ? focus : window, {key.keyval, key.time, 0, 0, true}) &&
           (isReturn || (key.keyval == GDK_KEY_space && !isInText));
}

/// True keeps the event from the widget.
gboolean onEvent(GtkWidget* widget, GdkEvent* event) {
    static std::unique_ptr<GdkEvent, decltype(&gdk_event_free)> ignored(nullptr, gdk_event_free);
    GtkWidget* target = gtk_get_event_widget(event);
    if (isActive && target) {
        wxRealPoint mouse;
        switch (event->type) {
            case GDK_ENTER_NOTIFY:
                if (event->crossing.mode == GDK_CROSSING_NORMAL) findMouse(*event);
                break;
            case GDK_BUTTON_PRESS:
                mouse = findMouse(*event);
                ignored.reset(
                    isHasty(target, {event->button.button, event->button.time, mouse.x, mouse.y, false})
                        ? gdk_event_copy(event)
                        : nullptr);
                [[fallthrough]];
            case GDK_2BUTTON_PRESS:
            case GDK_3BUTTON_PRESS:
                if (ignored) return true;
                break;
            case GDK_MOTION_NOTIFY:
                mouse = findMouse(*event);
                // Half a double-click doesn't drag.
                if (ignored && gtk_drag_check_threshold(target, int(latest.x), int(latest.y), int(mouse.x),
                                                        int(mouse.y))) {
                    g_set_weak_pointer(&pressed, target);
                    gtk_main_do_event(std::exchange(ignored, nullptr).get());
                }
                break;
            case GDK_BUTTON_RELEASE:
                if (std::exchange(ignored, nullptr)) return true;
                break;
            case GDK_KEY_PRESS:
                if (isHastyKey(event->key, target)) return true;
                break;
            case GDK_KEY_RELEASE:
                if (event->key.keyval == latest.input) latest.isHeldKey = false;
                break;
            default:
                break;
        }
    }
    gboolean isHandled = false;
    g_signal_chain_from_overridden_handler(widget, event, &isHandled);
    return isHandled;
}

}  // namespace

HastyPresses::HastyPresses() {
    isActive = true;
    [[maybe_unused]] static const bool isConnected =
        (g_signal_override_class_handler("event", GTK_TYPE_WIDGET, G_CALLBACK(onEvent)), true);
}

HastyPresses::~HastyPresses() {
    isActive = false;
}

void HastyPresses::forgetButton() {
    g_clear_weak_pointer(&pressed);
}

}  // namespace Ov
