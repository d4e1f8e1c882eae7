#include <gtk/gtk.h>
#include <wx/accel.h>
#include <wx/menu.h>

#include <algorithm>
#include <iterator>
#include <memory>

#include "app/controller/frame.h"
#include "app/controller/menutables.h"
#include "app/layout/canvaspanel.h"
#include "app/widgets/commandid.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

/// Shift makes another character of a punctuation key, which the toolkit's menus don't know. Every window of
/// the toolkit keeps Ctrl+F1 for itself, and in a Wayland session the menus take Ctrl+F2 for F2.
wxAcceleratorTable keysUnheardByMenus() {
    constexpr int ctrlShift = wxACCEL_CTRL | wxACCEL_SHIFT;
    const wxAcceleratorEntry keys[] = {
        {wxACCEL_CTRL, WXK_F1, CommandId::photosTab},   {wxACCEL_CTRL, WXK_F2, CommandId::backgroundsTab},
        {wxACCEL_CTRL, WXK_F3, CommandId::framesTab},   {wxACCEL_CTRL, WXK_F4, CommandId::embellishmentsTab},
        {wxACCEL_CTRL, WXK_F5, CommandId::layoutsTab},  {ctrlShift, '[', CommandId::rotateLeftFinely},
        {ctrlShift, ']', CommandId::rotateRightFinely}, {ctrlShift, '.', CommandId::bringToFront},
        {ctrlShift, ',', CommandId::sendToBack},        {ctrlShift, '<', CommandId::sendToBack},
    };
    return {int(std::size(keys)), keys};
}

/// Some versions of the toolkit name a key by what Shift makes of it, "{" for "[" but ":" for a German ".",
/// or by its place on an American keyboard. Then what it types without Shift counts.
int commandOf(const wxAcceleratorTable& keys, wxKeyEvent event) {
    const int command = keys.GetCommand(event);
    const std::unique_ptr<GdkEvent, decltype(&gdk_event_free)> press(gtk_get_current_event(), gdk_event_free);
    if (!press || press->type != GDK_KEY_PRESS) return command;
    if (command != wxID_ANY && int(press->key.keyval) != event.GetKeyCode()) return command;
    const GdkKeymapKey withoutShift{press->key.hardware_keycode, press->key.group, 0};
    GdkKeymap* const keymap = gdk_keymap_get_for_display(gdk_display_get_default());
    event.m_keyCode = int(gdk_keymap_lookup_key(keymap, &withoutShift));
    return keys.GetCommand(event);
}

/// False when there is no such item. A disabled one does nothing, but keeps its key from the others.
bool chooseItem(wxFrame& frame, int command) {
    const wxMenuItem* item = frame.GetMenuBar()->FindItem(command);
    if (!item) return false;
    item->GetMenu()->UpdateUI(
        &frame);  // an item learns its state only when its menu opens or its own key is heard
    if (item->IsEnabled()) item->GetMenu()->SendEvent(command);
    return true;
}

/// The usual keyboard maps rename the keypad's plus and minus under Ctrl+Alt, and the display server keeps
/// their presses for itself. Their releases do arrive.
gboolean onKeyRelease(GtkWidget*, GdkEventKey* key, wxFrame* frame) {
    if (key->keyval != GDK_KEY_Next_VMode && key->keyval != GDK_KEY_Prev_VMode) return false;
    const int command =
        key->keyval == GDK_KEY_Next_VMode ? CommandId::sizeToLargest : CommandId::sizeToSmallest;
    frame->CallAfter([frame, command] { chooseItem(*frame, command); });
    return true;
}

/// Without any focus, since what had it was hidden or disabled, the menus alone would hear a key. Before the
/// toolkit looks for the focus, the pages take it, if they are shown.
gboolean onEvent(GtkWidget* window, GdkEvent* event, Frame* frame) {
    if (event->type == GDK_KEY_PRESS && !gtk_window_get_focus(GTK_WINDOW(window)))
        frame->getCanvasPanel()->SetFocus();
    return false;
}

}  // namespace

void Frame::createMenuBar() {
    auto* bar = new wxMenuBar;
    for (const MainMenu& menu : mainMenus()) {
        bar->Append(createMenu(menu.rows), translate(menu.title));
    }
    SetMenuBar(bar);
    Bind(wxEVT_CHAR_HOOK, [this, keys = keysUnheardByMenus()](wxKeyEvent& event) {
        if (!chooseItem(*this, commandOf(keys, event))) event.Skip();
    });
    g_signal_connect(GetHandle(), "event", G_CALLBACK(onEvent), this);
    g_signal_connect(GetHandle(), "key-release-event", G_CALLBACK(onKeyRelease), static_cast<wxFrame*>(this));
}

void Frame::tickView(int command) {
    if (wxMenuItem* const item = GetMenuBar()->FindItem(command)) tickRadio(*item);
}

wxMenu* Frame::createMenu(const std::vector<MenuRow>& rows) {
    auto* menu = new wxMenu;
    appendRows(*menu, rows);
    return menu;
}

}  // namespace Ov
