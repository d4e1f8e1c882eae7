#include <gtk/gtk.h>
#include <wx/accel.h>
#include <wx/menu.h>

#include <algorithm>
#include <iterator>

#include "app/controller/frame.h"
#include "app/controller/menutables.h"
#include "app/widgets/commandid.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

namespace {

/// Shift makes another character of a punctuation key, which the toolkit's menus don't know, and every window
/// of the toolkit keeps Ctrl+F1 for itself.
wxAcceleratorTable keysUnheardByMenus() {
    constexpr int ctrlShift = wxACCEL_CTRL | wxACCEL_SHIFT;
    const wxAcceleratorEntry keys[] = {
        {wxACCEL_CTRL, WXK_F1, CommandId::photosTab},   {ctrlShift, '[', CommandId::rotateLeftFinely},
        {ctrlShift, ']', CommandId::rotateRightFinely}, {ctrlShift, '.', CommandId::bringToFront},
        {ctrlShift, ',', CommandId::sendToBack},        {ctrlShift, '<', CommandId::sendToBack},
    };
    return {int(std::size(keys)), keys};
}

/// False when there is no such item, or it is disabled.
bool chooseItem(wxFrame& frame, int command) {
    const wxMenuItem* item = frame.GetMenuBar()->FindItem(command);
    if (!item) return false;
    item->GetMenu()->UpdateUI(
        &frame);  // an item learns its state only when its menu opens or its own key is heard
    if (!item->IsEnabled()) return false;
    item->GetMenu()->SendEvent(command);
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

}  // namespace

void Frame::createMenuBar() {
    auto* bar = new wxMenuBar;
    for (const MainMenu& menu : mainMenus()) {
        bar->Append(createMenu(menu.rows), PartnerTextVariables::translate(menu.title));
    }
    SetMenuBar(bar);
    Bind(wxEVT_CHAR_HOOK, [this, keys = keysUnheardByMenus()](wxKeyEvent& event) {
        if (!chooseItem(*this, keys.GetCommand(event))) event.Skip();
    });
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
