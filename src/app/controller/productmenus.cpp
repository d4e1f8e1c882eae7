// The menu items that come and go with the product: its type, its sizes and page numbers.
#include <wx/menu.h>

#include "app/controller/frame.h"
#include "app/widgets/commandid.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/product/record.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

using RadioItems = std::vector<std::pair<int, wxString>>;

/// The main menu in which this command stands.
wxMenu& menuWith(const wxFrame& frame, int command) {
    // The command must stand in the menu bar: FindItem gives null otherwise, and the result is
    // dereferenced.
    return *frame.GetMenuBar()->FindItem(command)->GetMenu();
}

// A missing sub-menu reads as an empty list, which lets setSubMenu treat absent and empty alike.
RadioItems itemsOf(const wxMenuItem* subMenu) {
    RadioItems items;
    if (!subMenu) return items;
    for (const wxMenuItem* item : subMenu->GetSubMenu()->GetMenuItems())
        items.emplace_back(item->GetId(), item->GetItemLabel());
    return items;
}

/// Without items there is no sub-menu. One that is right already stays: its own command may be running.
void setSubMenu(wxMenu& menu, int id, const wxString& title, const RadioItems& items) {
    wxMenuItem* const present = menu.FindChildItem(id);
    if (itemsOf(present) == items) return;
    // Destroy deletes the item together with its sub-menu, so present must not be used after this.
    if (present) menu.Destroy(present);
    if (items.empty()) return;
    auto* subMenu = new wxMenu;
    for (const auto& [command, label] : items) subMenu->AppendRadioItem(command, label);
    size_t position = menu.GetMenuItemCount();
    // Insert puts the new item before this index: with 10 items, the last being the page size
    // menu, 9 keeps that one last. When the page size menu itself is rebuilt it has just been
    // destroyed, so the new one goes to the end.
    if (menu.FindChildItem(CommandId::pageSizeMenu)) --position;  // which is the last
    menu.Insert(position, id, translate(title), subMenu);
}

RadioItems pageSizesOf(const DocType::Base& product) {
    const DocType::Base::Texts sizes = product.getAvailablePageSizes();
    RadioItems items;
    // The texts come in pairs, a size and its label; testing i + 1 leaves out an odd one at the
    // end.
    for (size_t i = 0; i + 1 < sizes.size(); i += 2) {
        // The command advances with each code, matching or not, so A5 gets pageSizeA3 + 2. The
        // four command numbers must therefore be consecutive, in this order.
        for (int command = CommandId::pageSizeA3; const char* code : {"A3", "A4", "A5", "A6"}) {
            if (sizes[i] == translate(code)) items.emplace_back(command, sizes[i + 1]);
            ++command;
        }
    }
    return items;
}

}  // namespace

void Frame::updateProductMenus() {
    updateProductTypeMenu();
    updatePageSizeMenu();
    updatePageNumberingMenu();
}

void Frame::updateProductTypeMenu() {
    const DocType::Base& product = windowDocument()->getDocType();
    const auto offered = AppSettings::getInstance().getProductsList();
    RadioItems items;
    int own = wxID_NONE;
    // Editions that aren't offered are counted too, so a command number stays tied to the place in
    // getEditions: without the second, the third is still standardPhotobook + 2.
    for (int command = CommandId::standardPhotobook; const auto& [typeName, label] : product.getEditions()) {
        const bool isUsual = items.empty();  // and so there whatever the partner lists
        if (isUsual || std::ranges::count(offered, wxString(typeName)) > 0)
            items.emplace_back(command, translate(label));
        if (product.getTypeName() == typeName) own = command;
        ++command;
    }
    // A single edition leaves nothing to choose, and an empty list makes setSubMenu take the
    // sub-menu away.
    if (items.size() < 2) items.clear();
    wxMenu& menu = menuWith(*this, CommandId::newPageAtEnd);
    setSubMenu(menu, CommandId::productTypeMenu, "Product Type", items);
    // There is no item to tick when the product's own edition isn't offered or the list was
    // cleared.
    if (wxMenuItem* const item = menu.FindItem(own)) item->Check();
}

void Frame::updatePageSizeMenu() {
    setSubMenu(menuWith(*this, CommandId::newPageAtEnd), CommandId::pageSizeMenu, "Size",
               pageSizesOf(windowDocument()->getDocType()));
}

void Frame::removePageSizeMenu() {
    setSubMenu(menuWith(*this, CommandId::newPageAtEnd), CommandId::pageSizeMenu, "Size", {});
}

void Frame::updatePageNumberingMenu() {
    wxMenu& menu = menuWith(*this, CommandId::paragraphTextTool);
    wxMenuItem* const present = menu.FindChildItem(CommandId::pageNumbering);
    // The item is compared with what the menu holds now, so repeated calls don't add it twice.
    const bool isAllowed = windowDocument()->getDocType().getProductRecord()->allowToShowPageNumber;
    if (isAllowed && !present) menu.Append(CommandId::pageNumbering, translate("&Page numbering..."));
    if (!isAllowed && present) menu.Destroy(present);
}

}  // namespace Ov
