// Drags from the side panels, from their start to the window that takes them.
#include "app/layout/librarydroptarget.h"

#include <gdk/gdkwayland.h>
#include <gtk/gtk.h>
#include <wx/utils.h>
#include <wx/window.h>

#include <cstring>

#include "app/layout/draggeditems.h"
#include "app/widgets/mainwindow.h"

namespace Ov {

namespace {

/// There is one pointer, and so one drag at a time.
struct RunningDrag {
    explicit RunningDrag(const DraggedItems& items) : items(items) { current = this; }
    ~RunningDrag() {
        current = nullptr;
        g_clear_weak_pointer(&context);
    }

    void leave() {
        if (LibraryDropData* left = std::exchange(under, nullptr)) left->clearFeedback();
    }

    static inline RunningDrag* current = nullptr;
    const DraggedItems& items;
    GdkDragContext* context = nullptr;  // the toolkit's drag, while there is one
    const bool beganWithAlt = wxGetKeyState(WXK_ALT);
    LibraryDropData* under = nullptr;      // of the window that shows feedback
    LibraryDropData* droppedOn = nullptr;  // with the point
    wxPoint point;
};

/// Null when the view shown takes no such items.
const char* formatFor(CanvasDropKind kind) {
    const MainWindow* window = MainWindow::get();
    switch (window ? window->getActiveTab() : MainTab::layout) {
        case MainTab::layout:
        case MainTab::cover:
        case MainTab::preview:
            return canvasDropFormat;
        case MainTab::sort:
            return kind == CanvasDropKind::photos || kind == CanvasDropKind::mediaItems ? sortDropFormat
                                                                                        : nullptr;
        default:
            return nullptr;
    }
}

void onBegin(GtkWidget*, GdkDragContext* context, gpointer) {
    g_set_weak_pointer(&RunningDrag::current->context, context);
    // The picture that wxWidgets gives a drag, right after this, shows as a blank square. The desktop's own
    // takes its place.
    const auto show = [](gpointer drag) -> gboolean {
        gtk_drag_set_icon_default(GDK_DRAG_CONTEXT(drag));
        return G_SOURCE_REMOVE;
    };
    g_idle_add_full(G_PRIORITY_HIGH, show, g_object_ref(context), g_object_unref);
}

/// Wayland ignores a drag if it hears of it only when the button is up again, and never tells its end. In no
/// other drag does a widget get the button's release there.
gboolean onRelease(GSignalInvocationHint*, guint, const GValue*, gpointer) {
    GdkDragContext* context = RunningDrag::current->context;
    GdkDisplay* display = gdk_display_get_default();
    if (!context || !GDK_IS_WAYLAND_DISPLAY(display)) return true;
    gtk_drag_cancel(context);
    gdk_display_sync(display);  // or isMouseOurs may not know yet
    return true;
}

/// A quick press after a slip may still wait here when Wayland has given the mouse to nobody until the next
/// click. It ends a program that begins a drag then, or never tells that drag's end.
bool isMouseOurs() {
    GdkDisplay* display = gdk_display_get_default();
    if (!GDK_IS_WAYLAND_DISPLAY(display)) return true;
    GdkDevice* mouse = gdk_seat_get_pointer(gdk_display_get_default_seat(display));
    return gdk_device_get_window_at_position(mouse, nullptr, nullptr) != nullptr;
}

}  // namespace

bool dragItems(wxWindow* source, const DraggedItems& items) {
    const char* format = formatFor(items.kind);
    if (!format || RunningDrag::current) return false;
    if (items.kind == CanvasDropKind::photos && items.pictures.isEmpty()) return false;
    if (!isMouseOurs()) return false;

    wxCustomDataObject data{wxDataFormat(format)};
    data.SetData(sizeof items.kind, &items.kind);
    RunningDrag drag(items);
    GtkWidget* widget = source->GetConnectWidget();
    const gulong handler = g_signal_connect(widget, "drag-begin", G_CALLBACK(onBegin), nullptr);
    const guint release = g_signal_lookup("button-release-event", GTK_TYPE_WIDGET);
    const gulong hook = g_signal_add_emission_hook(release, 0, onRelease, nullptr, nullptr);
    wxDropSource(data, source).DoDragDrop(wxDrag_AllowMove);
    g_signal_remove_emission_hook(release, hook);
    g_signal_handler_disconnect(widget, handler);
    drag.leave();
    // Not earlier: while the toolkit's drag runs, no dialog gets the mouse.
    if (drag.droppedOn) drag.droppedOn->handleDrop(items, drag.point);
    return drag.droppedOn != nullptr;
}

bool isDraggingItems() {
    return RunningDrag::current != nullptr;
}

bool isAltDrag() {
    return RunningDrag::current && (RunningDrag::current->beganWithAlt || wxGetKeyState(WXK_ALT));
}

LibraryDropData::LibraryDropData(const char* format) : wxDataObjectSimple(wxDataFormat(format)) {}

bool LibraryDropData::GetDataHere(void* buffer) const {
    std::memcpy(buffer, &m_kind, sizeof m_kind);
    return true;
}

bool LibraryDropData::SetData(size_t length, const void* buffer) {
    m_kind = -1;
    if (length == sizeof m_kind) std::memcpy(&m_kind, buffer, length);
    return length == sizeof m_kind;
}

LibraryDropTarget::LibraryDropTarget(LibraryDropData* data) : wxDropTarget(data), m_data(*data) {}

LibraryDropTarget::~LibraryDropTarget() {
    RunningDrag* drag = RunningDrag::current;
    if (drag && drag->under == &m_data) drag->under = nullptr;
    if (drag && drag->droppedOn == &m_data) drag->droppedOn = nullptr;
}

wxDragResult LibraryDropTarget::OnDragOver(wxCoord x, wxCoord y, wxDragResult) {
    RunningDrag* drag = RunningDrag::current;
    if (!drag) return wxDragNone;
    if (drag->under != &m_data) drag->leave();
    drag->under = &m_data;
    return m_data.dragFeedback(drag->items, {x, y});
}

void LibraryDropTarget::OnLeave() {
    RunningDrag* drag = RunningDrag::current;
    if (drag && drag->under == &m_data) drag->leave();
}

bool LibraryDropTarget::OnDrop(wxCoord, wxCoord) {
    return RunningDrag::current != nullptr;
}

wxDragResult LibraryDropTarget::OnData(wxCoord x, wxCoord y, wxDragResult suggested) {
    RunningDrag* drag = RunningDrag::current;
    if (!drag || !GetData() || m_data.getKind() != int32_t(drag->items.kind)) return wxDragNone;
    drag->droppedOn = &m_data;
    drag->point = {x, y};
    return suggested;
}

}  // namespace Ov
