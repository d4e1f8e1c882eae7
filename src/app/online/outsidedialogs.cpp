#include "app/online/outsidedialogs.h"

#include <gtk/gtk.h>
#include <wx/modalhook.h>
#include <wx/window.h>

#include <memory>
#include <utility>

#include "app/widgets/whenidle.h"

namespace Ov {

namespace {

/// While it lives, keys that were meant for a text answer no box that comes up: until something in the box
/// has the focus, only Tab counts, and brings the usual button to it. A letter takes it away again, for Tab
/// leads from text to text, too. What is opened in a box was asked for there, and a file is, too.
class DeafBoxes : wxModalDialogHook {
public:
    DeafBoxes() : m_onShow(g_signal_add_emission_hook(showSignal(), 0, onShow, this, nullptr)) { Register(); }
    ~DeafBoxes() override { g_signal_remove_emission_hook(showSignal(), m_onShow); }

private:
    static guint showSignal() { return g_signal_lookup("show", GTK_TYPE_WIDGET); }

    /// Comes too early for a message box, which has no window yet.
    int Enter(wxDialog*) override {
        m_comesByItself = !isInsideCommand();
        return wxID_NONE;
    }

    static gboolean onShow(GSignalInvocationHint*, guint, const GValue* values, void* self) {
        void* shown = g_value_get_object(values);
        if (static_cast<DeafBoxes*>(self)->m_comesByItself && GTK_IS_WINDOW(shown) &&
            gtk_window_get_modal(GTK_WINDOW(shown)) && !GTK_IS_FILE_CHOOSER(shown)) {
            gtk_window_set_focus(GTK_WINDOW(shown), nullptr);
            g_signal_connect(shown, "event", G_CALLBACK(onEvent), nullptr);
        }
        return true;  // the next one, too
    }

    /// True keeps the event from the box.
    static gboolean onEvent(GtkWindow* box, GdkEvent* event) {
        if (event->type != GDK_KEY_PRESS) return false;
        if (GTK_IS_BUTTON(gtk_window_get_focus(box)) &&
            !(event->key.state & (GDK_CONTROL_MASK | GDK_MOD1_MASK)) &&
            g_unichar_isgraph(gdk_keyval_to_unicode(event->key.keyval))) {
            gtk_window_set_focus(box, nullptr);
        }
        if (gtk_window_get_focus(box)) return false;
        if (event->key.keyval != GDK_KEY_Tab && event->key.keyval != GDK_KEY_ISO_Left_Tab) return true;
        GtkWidget* usual = gtk_window_get_default_widget(box);
        if (!usual) return false;
        gtk_widget_grab_focus(usual);
        gtk_window_set_focus_visible(box, true);
        return true;
    }

    const gulong m_onShow;
    bool m_comesByItself = false;
};

}  // namespace

void callOutsideDialogs(wxWindow& owner, std::function<void()> action) {
    const auto isTime = [&owner] {
        return !owner.IsBeingDeleted() && !isInsideCommand() && !wxWindow::GetCapture();
    };
    const auto waiting = std::make_shared<std::function<void()>>([action = std::move(action)] {
        const DeafBoxes whileItRuns;
        action();
    });
    if (isTime()) return (*waiting)();
    callWhenIdle(
        owner, [=] { return *waiting && isTime(); }, [=] { std::exchange(*waiting, {})(); });
}

}  // namespace Ov
