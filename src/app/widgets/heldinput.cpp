#include "app/widgets/heldinput.h"

#include <gtk/gtk.h>

#include <algorithm>
#include <utility>

namespace Ov {

namespace {

bool isOfMouse(const GdkEvent& event) {
    return event.type != GDK_KEY_PRESS && event.type != GDK_KEY_RELEASE;
}

}  // namespace

HeldInput::HeldInput() : m_receiver(gtk_invisible_new()) {
    g_signal_connect(m_receiver, "event", G_CALLBACK(hold), this);
    gtk_widget_show(m_receiver);
    gtk_grab_add(m_receiver);
    gdk_event_handler_set(dispatch, this, nullptr);
}

HeldInput::~HeldInput() {
    if (m_receiver) release();
    for (GdkEvent* event : m_events) {
        // What was clicked may have gone meanwhile.
        if (!isOfMouse(*event) || gdk_window_is_viewable(event->any.window)) gdk_event_put(event);
        gdk_event_free(event);
    }
}

void HeldInput::release() {
    gdk_event_handler_set([](GdkEvent* event, void*) { gtk_main_do_event(event); }, nullptr, nullptr);
    gtk_widget_destroy(std::exchange(m_receiver, nullptr));
}

void HeldInput::end() {
    release();
    // A button that is still down comes up over the dialog: whoever got only the press would go on dragging.
    const auto isPressOrRelease = [](const GdkEvent* event) {
        return event->type == GDK_BUTTON_PRESS || event->type == GDK_BUTTON_RELEASE;
    };
    const auto last = std::find_if(m_events.rbegin(), m_events.rend(), isPressOrRelease);
    if (last == m_events.rend() || (*last)->type == GDK_BUTTON_RELEASE) return;
    const auto press = last.base() - 1;
    std::for_each(press, m_events.end(), gdk_event_free);
    m_events.erase(press, m_events.end());
}

/// A window's X is no input to the toolkit, which forgets it while anything else has the grab.
void HeldInput::dispatch(GdkEvent* event, void* self) {
    auto& held = *static_cast<HeldInput*>(self);
    const bool closesWindow = event->type == GDK_DELETE && gtk_grab_get_current() == held.m_receiver;
    if (!closesWindow) return gtk_main_do_event(event);
    held.m_events.push_back(gdk_event_copy(event));
}

int HeldInput::hold(GtkWidget*, GdkEvent* event, void* self) {
    switch (event->type) {
        case GDK_KEY_PRESS:
        case GDK_KEY_RELEASE:
        case GDK_BUTTON_PRESS:
        case GDK_2BUTTON_PRESS:
        case GDK_3BUTTON_PRESS:
        case GDK_BUTTON_RELEASE:
        case GDK_MOTION_NOTIFY:
        case GDK_SCROLL:
            static_cast<HeldInput*>(self)->m_events.push_back(gdk_event_copy(event));
            return true;
        default:
            return false;
    }
}

}  // namespace Ov
