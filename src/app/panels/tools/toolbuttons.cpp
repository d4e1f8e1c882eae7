/*
 * Builds the command buttons of the Tools page from the rows that also describe the menus, so both
 * share ids and icons. The tool tips are read from the menu bar of the frame, which must therefore
 * exist before the buttons are made.
 */
#include "app/panels/tools/toolbuttons.h"

#include <wx/frame.h>
#include <wx/menu.h>

#include "app/widgets/arrangerows.h"
#include "app/widgets/commandid.h"
#include "app/widgets/switchcheckbox.h"
#include "engine/settings/translate.h"

namespace Ov::Tools {

using namespace CommandId;
using namespace Rows;

namespace {

// Searches depth first, a row before its own items, and gives null when no row has the command.
const MenuRow* findRow(const MenuRows& rows, int command) {
    for (const MenuRow& row : rows) {
        if (row.id == command) return &row;
        if (const MenuRow* found = findRow(row.items, command)) return found;
    }
    return nullptr;
}

MenuRows makeButtonRows() {
    MenuRows rows = layoutRows();
    // From the context menu and the Photos menu
    rows.push_back(withIcon("rotate-reset", item("", resetRotation)));
    rows.push_back(withIcon("span", item("", spanPages)));
    return rows;
}

const wxMenuItem* findMenuItem(wxWindow* window, int command) {
    const auto* frame = dynamic_cast<wxFrame*>(wxGetTopLevelParent(window));
    return frame ? frame->FindItemInMenuBar(command) : nullptr;
}

}  // namespace

wxString describeCommand(wxWindow* window, int command) {
    const wxMenuItem* item = findMenuItem(window, command);
    if (!item) return {};
    wxString key = item->GetItemLabel().AfterFirst('\t');
    // The two special keys come before the general rule, which would otherwise turn "KP_Add" into
    // "Num Add" and not "Num +".
    key.Replace("KP_Add", "Num +");
    key.Replace("KP_Subtract", "Num -");
    key.Replace("KP_", "Num ");
    return item->GetItemLabelText() + (key.empty() ? key : " (" + key + ")");
}

wxWindow* makeCommandButton(wxWindow* parent, int command) {
    // Static, so the rows are built once and the pointer from findRow() stays valid. It is
    // dereferenced unchecked: each command passed in needs a row here.
    static const MenuRows rows = makeButtonRows();
    const MenuRow& row = *findRow(rows, command);
    wxString toolTip =
        command == resetRotation ? translate("Reset rotation") : describeCommand(parent, command);
    if (row.iconTitle) toolTip.Prepend(describeCommand(parent, row.iconTitle) + ": ");
    const wxString icon = wxString("tools-") + row.icon;
    return new SwitchStateButton(parent, command, icon + ".png",
                                 command == spanPages ? icon + "-on.png" : wxString(), "", "", toolTip,
                                 textStyle, ground);
}

}  // namespace Ov::Tools
