/*
 * Gathers the edits in the rows of the main menus and the canvas popup menu into one table by
 * command number, from which two handlers run, enable and tick them.
 */
#include "app/controller/pageedits.h"

#include "app/controller/frame.h"
#include "app/controller/menutables.h"
#include "app/layout/canvaspopupmenu.h"

namespace Ov {

namespace {

void collect(const MenuRows& rows, std::map<int, MenuEdit>& edits) {
    for (const MenuRow& row : rows) {
        // The first entry for a number stays, so a row of the main menus wins over one of the
        // popup menu.
        if (row.edit.isPossible) edits.emplace(row.id, row.edit);
        collect(row.items, edits);
    }
}

}  // namespace

const std::map<int, MenuEdit>& pageEdits() {
    static const std::map<int, MenuEdit> edits = [] {
        std::map<int, MenuEdit> found;
        for (const MainMenu& menu : mainMenus()) collect(menu.rows, found);
        for (const bool hasBackground : {false, true})
            collect(CanvasPopupMenu::rows({.hasBackground = hasBackground}), found);
        return found;
    }();
    return edits;
}

void Frame::OnPageEdit(wxCommandEvent& event) {
    // at() throws for a number that has no edit, so only commands in the table may be bound to
    // this handler.
    const MenuEdit& edit = pageEdits().at(event.GetId());
    if (isLayoutShown() && edit.isPossible(getSpread())) edit.run(getSpread());
}

void Frame::OnUpdatePageEdit(wxUpdateUIEvent& event) {
    const MenuEdit& edit = pageEdits().at(event.GetId());
    event.Enable(isLayoutShown() && edit.isPossible(getSpread()));
    if (edit.isTicked) event.Check(isLayoutShown() && edit.isTicked(getSpread()));
}

}  // namespace Ov
