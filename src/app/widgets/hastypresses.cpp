#include "app/widgets/hastypresses.h"

#include <gtk/gtk.h>
#include <wx/window.h>

#include <algorithm>
#include <utility>
#include <vector>

namespace Ov {

namespace {

/// Widgets that appear together share an entry: when the screen first showed them, 0 until it does.
std::vector<gint64> appearances(1);
constexpr char appearanceKey[] = "appearance";
/// When a dialog closed: what lies beneath it has appeared again.
gint64 uncovered = 0;

gboolean onShown(gpointer) {
    appearances.back() = g_get_monotonic_time();
    appearances.push_back(0);
    return G_SOURCE_REMOVE;
}

/// Each press that is ignored begins the time anew: more clicks of the same hand may follow, or a held key.
bool isHasty(GtkWidget* widget) {
    int doubleClick = 0;  // milliseconds
    g_object_get(gtk_widget_get_settings(widget), "gtk-double-click-time", &doubleClick, nullptr);
    gint64& shown = appearances[GPOINTER_TO_SIZE(g_object_get_data(G_OBJECT(widget), appearanceKey)) - 1];
    const gint64 now = g_get_monotonic_time();
    if (shown != 0 && now - std::max(shown, uncovered) >= doubleClick * 1000) return false;
    if (shown != 0) shown = now;
    return true;
}

bool isPopup(GtkWidget* window) {
    return GTK_IS_WINDOW(window) && gtk_window_get_window_type(GTK_WINDOW(window)) == GTK_WINDOW_POPUP;
}

/// Menus and lists that open at a press are used in one go.
bool isInMenu(GtkWidget* widget) {
    return isPopup(gtk_widget_get_toplevel(widget));
}

/// A click only puts the cursor there. Were it ignored, the words that follow would go into another field.
bool isOnText(GdkEvent* press) {
    GtkWidget* clicked = gtk_get_event_widget(press);
    return GTK_IS_TEXT_VIEW(clicked) || (GTK_IS_ENTRY(clicked) && !GTK_IS_SPIN_BUTTON(clicked));
}

/// Other keys are typed into it, and Escape does no harm.
bool isPressingKey(GtkWidget* widget, const GdkEventKey& key) {
    GtkWidget* window = gtk_widget_get_toplevel(widget);
    GtkWidget* focus = GTK_IS_WINDOW(window) ? gtk_window_get_focus(GTK_WINDOW(window)) : nullptr;
    if (GTK_IS_TEXT_VIEW(focus)) return false;
    const bool isReturn = key.keyval == GDK_KEY_Return || key.keyval == GDK_KEY_KP_Enter;
    return isReturn || (key.keyval == GDK_KEY_space && !GTK_IS_EDITABLE(focus));
}

/// True keeps the event from the widget.
gboolean onEvent(GtkWidget* widget, GdkEvent* event, gpointer) {
    static bool isIgnoring = false;  // the rest of a press, too
    switch (event->type) {
        case GDK_BUTTON_PRESS:
            return isIgnoring = !isInMenu(widget) && !isOnText(event) && isHasty(widget);
        case GDK_2BUTTON_PRESS:
        case GDK_3BUTTON_PRESS:
            return isIgnoring;
        case GDK_BUTTON_RELEASE:
            return std::exchange(isIgnoring, false);
        case GDK_KEY_PRESS:
            return isPressingKey(widget, event->key) && !isInMenu(widget) && isHasty(widget);
        default:
            return false;
    }
}

/// With the next painting.
void expectToAppear(GtkWidget* widget) {
    g_object_set_data(G_OBJECT(widget), appearanceKey, GSIZE_TO_POINTER(appearances.size()));
    static guint waiting = 0;
    if (waiting != appearances.size()) {
        waiting = guint(appearances.size());
        g_idle_add_full(GDK_PRIORITY_REDRAW + 1, onShown, nullptr, nullptr);
    }
}

gboolean onMap(GSignalInvocationHint*, guint, const GValue* values, gpointer) {
    auto* widget = static_cast<GtkWidget*>(g_value_get_object(values));
    if (!g_object_get_data(G_OBJECT(widget), appearanceKey))
        g_signal_connect(widget, "event", G_CALLBACK(onEvent), nullptr);
    expectToAppear(widget);
    return true;  // the next one, too
}

gboolean onUnmap(GSignalInvocationHint*, guint, const GValue* values, gpointer) {
    auto* widget = static_cast<GtkWidget*>(g_value_get_object(values));
    if (GTK_IS_WINDOW(widget) && !isPopup(widget)) uncovered = g_get_monotonic_time();
    return true;
}

unsigned long hook(const char* signal, GSignalEmissionHook function) {
    const guint id = g_signal_lookup(signal, GTK_TYPE_WIDGET);
    return g_signal_add_emission_hook(id, 0, function, nullptr, nullptr);
}

void unhook(const char* signal, unsigned long id) {
    g_signal_remove_emission_hook(g_signal_lookup(signal, GTK_TYPE_WIDGET), id);
}

}  // namespace

HastyPresses::HastyPresses() : m_mapHook(hook("map", onMap)), m_unmapHook(hook("unmap", onUnmap)) {}

HastyPresses::~HastyPresses() {
    unhook("map", m_mapHook);
    unhook("unmap", m_unmapHook);
}

void HastyPresses::treatAsNew(const wxWindow& button) {
    GtkWidget* widget = button.GetHandle();
    if (g_object_get_data(G_OBJECT(widget), appearanceKey)) expectToAppear(widget);
}

}  // namespace Ov
