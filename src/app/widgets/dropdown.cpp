/*
 * Adapts the toolkit's combo boxes: how wide their list is, which clicks open it, and how a choice
 * made by key is to be understood.
 */
#include "app/widgets/dropdown.h"

#include <gtk/gtk.h>
#include <wx/combobox.h>

#include <algorithm>
#include <memory>

#include "app/widgets/compactcontrols.h"

namespace Ov {

void widenDropDown(wxComboBox& box) {
    g_object_set(box.GetHandle(), "popup-fixed-width", FALSE, nullptr);
}

void openOnEveryPress(wxComboBox& box) {
    openListsBelowTheirBoxes();
    // The event isn't skipped, so the box's own handling of the press is left out and the focus
    // has to be set here.
    const auto focus = [&box](wxMouseEvent&) { box.SetFocus(); };  // no text is marked
    box.Bind(wxEVT_LEFT_DOWN, focus);
    box.Bind(wxEVT_LEFT_DCLICK, focus);
    // Not at the press, or its release would close the list again.
    box.Bind(wxEVT_LEFT_UP, [&box](wxMouseEvent&) { box.Popup(); });
}

bool isSteppingThroughList() {
    // GTK hands out a copy of the event, which the caller must free.
    const std::unique_ptr<GdkEvent, decltype(&gdk_event_free)> event(gtk_get_current_event(), gdk_event_free);
    guint key = 0;
    if (!event || !gdk_event_get_keyval(event.get(), &key)) return false;
    constexpr guint choosing[] = {GDK_KEY_Return, GDK_KEY_KP_Enter, GDK_KEY_ISO_Enter, GDK_KEY_space,
                                  GDK_KEY_KP_Space};
    // Down gives true, Return false. A choice by mouse has no key and has left with false above.
    return std::ranges::find(choosing, key) == std::end(choosing);
}

}  // namespace Ov
