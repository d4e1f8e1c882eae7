// Drags from the side panels, from their start to the window that takes them.
#include "app/layout/librarydroptarget.h"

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
    ~RunningDrag() { current = nullptr; }

    void leave() {
        if (LibraryDropData* left = std::exchange(under, nullptr)) left->clearFeedback();
    }

    static inline RunningDrag* current = nullptr;
    const DraggedItems& items;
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

/// The picture that wxWidgets gives a drag, right after this, shows as a blank square. The desktop's own
/// takes its place.
void showUsualIcon(GtkWidget*, GdkDragContext* context, gpointer) {
    const auto show = [](gpointer drag) -> gboolean {
        gtk_drag_set_icon_default(GDK_DRAG_CONTEXT(drag));
        return G_SOURCE_REMOVE;
    };
    g_idle_add_full(G_PRIORITY_HIGH, show, g_object_ref(context), g_object_unref);
}

}  // namespace

bool dragItems(wxWindow* source, const DraggedItems& items) {
    const char* format = formatFor(items.kind);
    if (!format || RunningDrag::current) return false;
    if (items.kind == CanvasDropKind::photos && items.pictures.isEmpty()) return false;

    wxCustomDataObject data{wxDataFormat(format)};
    data.SetData(sizeof items.kind, &items.kind);
    RunningDrag drag(items);
    GtkWidget* widget = source->GetConnectWidget();
    const gulong handler = g_signal_connect(widget, "drag-begin", G_CALLBACK(showUsualIcon), nullptr);
    wxDropSource(data, source).DoDragDrop(wxDrag_AllowMove);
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
