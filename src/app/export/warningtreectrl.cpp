/*
 * Checks a document for warnings and lays the result out as a tree. A full check runs on a copy
 * behind a progress display and leaves its list in the control; a changed spine text only amends
 * that list, and both ways end in rebuilding all items from it. Items carry the page and object
 * they stand for, and activating one passes these on to the main window. Items without a place to
 * go keep the tree's usual opening and closing.
 */
#include "app/export/warningtreectrl.h"

#include <wx/app.h>
#include <wx/dcclient.h>
#include <wx/dialog.h>
#include <wx/settings.h>

#include <optional>

#include "app/widgets/buttonfaces.h"
#include "app/widgets/mainwindow.h"
#include "engine/export/docwarninglist.h"
#include "engine/image/brandingimage.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photolookup.h"
#include "engine/model/progress.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

using Category = DocWarningCategory;

// The tree owns this data and deletes it with the item, so nothing may hold on to a pointer to it
// after the items are rebuilt.
struct DocWarningLocation : wxTreeItemData {
    DocWarningLocation(int page, int object) : page(page), object(object) {}
    const int page;
    const int object;
};

// The position in this table is also the index in the tree's image list. The first row that shares
// a bit with a category wins, so the row for All has to stay last or it would hide the rows after
// it.
constexpr std::pair<const char*, int> icons[] = {
    {"finish_icon_edges.png", Category::Edge},
    {"finish_icon_blankcover.png", Category::CoverNotDesigned | Category::WhiteCover},
    {"finish_icon_blankpages.png", Category::BlankPage},
    {"finish_icon_pagecount.png",
     Category::TooFewPages | Category::TooManyPages | Category::PageCountMultiple},
    {"finish_icon_quality.png", Category::Quality},
    {"finish_icon_brokenimage.png", Category::MissingImage},
    {"finish_icon_missingimage.png", Category::EmptyPlaceholder},
    {"finish_icon_font.png", Category::MissingFont},
    {"finish_icon_spinetext.png", Category::SpineText},
    {"finish_icon_warnings.png", Category::All},
};
// The last row: with ten rows this is 9.
constexpr int rootIcon = std::size(icons) - 1;

// Tests for a shared bit, not equality, so both WhiteCover and CoverNotDesigned give 1.
int iconIndex(int category) {
    return int(std::ranges::find_if(icons, [=](const auto& icon) { return icon.second & category; }) - icons);
}

// Replace() returns how often it replaced, so a text about page -1 is finished after the first
// line. "1 edge warning on page 0" becomes "1 edge warning on cover", or "on front cover" where
// the cover wraps around. Both patterns are translated too, and must match the wording within the
// translated sentences.
wxString nameCoverPages(wxString text, const OvDoc& document) {
    if (text.Replace(translate("page -1"), translate("back cover"))) return text;
    const bool isWrapAround = document.getDocType().isCoverWrapAround();
    text.Replace(translate("page 0"), translate(isWrapAround ? "front cover" : "cover"));
    return text;
}

}  // namespace

// The first two texts title the group, by the number of its warnings; the last two describe one
// page. A null severalOnPage demands that the category has at most one warning per page.
struct WarningTreeCtrl::Group {
    int category;
    const char* one;
    const char* several;
    const char* oneOnPage;
    const char* severalOnPage;
};

WarningTreeCtrl::WarningTreeCtrl(wxWindow* parent, const wxSize& size)
    : wxTreeCtrl(parent, id, wxDefaultPosition, size,
                 wxTR_HAS_BUTTONS | wxTR_LINES_AT_ROOT | wxBORDER_THEME) {
    wxVector<wxBitmapBundle> images;
    for (const auto& [name, categories] : icons) {
        // The icons are drawn for a light ground.
        const wxBitmap bitmap = GetBackgroundColour().GetLuminance() < 0.5
                                    ? makeImageFace(name, "", OvColour(255, 255, 255))
                                    : getBrandingBitmap(name);
        // An icon that can't be loaded is replaced by a blank one of the same place, as leaving it
        // out would shift the indices of all that follow.
        images.push_back(forEveryScreen(bitmap.IsOk() ? bitmap : wxBitmap(16, 16)));
    }
    SetImages(images);
    Bind(wxEVT_TREE_ITEM_ACTIVATED, [this](wxTreeEvent& event) {
        event.Skip(!goToWarning(event.GetItem()));  // then a group opens or closes
    });
    markFocus();
}

// Defined here, where DocWarningList is complete, because the unique_ptr has to delete it.
WarningTreeCtrl::~WarningTreeCtrl() = default;

/// The toolkit draws the selected line alike with the keyboard and without.
void WarningTreeCtrl::markFocus() {
    constexpr int width = 2;
    const auto onFocus = [this](wxFocusEvent& event) {
        event.Skip();
        GetParent()->RefreshRect(GetRect().Inflate(width));
    };
    Bind(wxEVT_SET_FOCUS, onFocus);
    Bind(wxEVT_KILL_FOCUS, onFocus);
    GetParent()->Bind(wxEVT_PAINT, [this](wxPaintEvent& event) {
        // Created before the test for focus, since a paint handler has to make a wxPaintDC even
        // when it draws nothing, or the area stays invalid.
        wxPaintDC dc(static_cast<wxWindow*>(event.GetEventObject()));
        if (!HasFocus()) return;
        dc.SetPen(*wxTRANSPARENT_PEN);
        dc.SetBrush(wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT));
        dc.DrawRectangle(GetRect().Inflate(width));
    });
}

wxTreeItemId WarningTreeCtrl::append(const wxTreeItemId& parent, const wxString& text, int category, int page,
                                     int object) {
    // With -1 the selected item keeps its normal icon.
    return AppendItem(parent, text, iconIndex(category), -1, new DocWarningLocation(page, object));
}

bool WarningTreeCtrl::showWarnings(const OvDoc& document, int mask) {
    m_mask = mask;
    const Media::KnownPhotoFiles known(lookUpPhotosOf(document, 0, document.getNrPages()));
    // The check works on a copy that is the working document only while the lambda runs. The
    // original serves afterwards just for naming the cover pages.
    OvDoc copy(document);
    runWithProgress(translate("Please wait..."), [&](Progress&) {
        const WorkingDocument working(copy);
        m_list = std::make_unique<DocWarningList>(copy);
    });
    return showList(document);
}

void WarningTreeCtrl::updateSpineText(const OvDoc& document) {
    // Before the first full check there is no list to amend.
    if (!m_list) return;
    m_list->updateSpineText(document);
    showList(document);
}

bool WarningTreeCtrl::showList(const OvDoc& document) {
    static constexpr Group groups[] = {
        {Category::BlankPage, "1 blank page", "%zu blank pages", "Page %d is blank", nullptr},
        {Category::Quality, "1 quality warning", "%zu quality warnings", "1 quality warning on page %d",
         "%zu quality warnings on page %d"},
        {Category::Edge, "1 edge warning", "%zu edge warnings", "1 edge warning on page %d",
         "%zu edge warnings on page %d"},
        {Category::MissingImage, "1 missing image", "%zu missing images", "1 missing image on page %d",
         "%zu missing images on page %d"},
        {Category::EmptyPlaceholder, "1 empty placeholder", "%zu empty placeholders",
         "1 empty placeholder on page %d", "%zu empty placeholders on page %d"},
    };
    const DocWarningList& warnings = *m_list;
    DeleteAllItems();
    // The root then has neither icon nor data, so activating it leads nowhere.
    if (warnings.isEmpty(m_mask)) {
        AddRoot(translate("There are no warnings"));
        return false;
    }
    const wxTreeItemId root = AddRoot(translate("Warnings (%d)", warnings.count(m_mask)), rootIcon);
    // General warnings bring their own text and go straight below the root; the groups after them
    // are counted.
    for (const DocWarning& warning : warnings.get(m_mask & Category::General))
        append(root, warning.text, warning.category, warning.page, warning.object);
    for (const Group& group : groups) addGroup(group, warnings.get(m_mask & group.category), document);
    Expand(root);
    return true;
}

void WarningTreeCtrl::addGroup(const Group& group, const std::vector<DocWarning>& warnings,
                               const OvDoc& document) {
    if (warnings.empty()) return;
    const wxString title =
        warnings.size() == 1 ? translate(group.one) : translate(group.several, warnings.size());
    // wholeBook marks the title as leading nowhere, so that a double click on it opens or closes
    // the group.
    const wxTreeItemId parent =
        append(GetRootItem(), title, group.category, DocWarning::wholeBook, DocWarning::wholePage);
    // Makes one line for each run of warnings on the same page, so the list has to come ordered by
    // page. Pages 2, 2, 5 give a line with two warnings and a line with one. The line leads to the
    // first object of its run.
    for (auto first = warnings.begin(); first != warnings.end();) {
        const int page = first->page;
        const auto end =
            std::find_if(first, warnings.end(), [=](const auto& next) { return next.page != page; });
        const auto count = size_t(end - first);
        const wxString text =
            count == 1 ? translate(group.oneOnPage, page) : translate(group.severalOnPage, count, page);
        append(parent, nameCoverPages(text, document), group.category, page, first->object);
        first = end;
    }
}

// Refuses items without data or without a page. For the others, page and object are copied into
// the deferred call, because the item and its data may no longer exist when it runs.
bool WarningTreeCtrl::goToWarning(const wxTreeItemId& item) {
    const auto* location = static_cast<const DocWarningLocation*>(item.IsOk() ? GetItemData(item) : nullptr);
    if (!location || location->page <= DocWarning::wholeBook) return false;
    const bool asksUser =
        location->object == DocWarning::coverColour || location->object == DocWarning::spineText;
    auto* dialog = dynamic_cast<wxDialog*>(wxGetTopLevelParent(this));
    if (asksUser && dialog && dialog->IsModal()) dialog->EndModal(wxID_OK);  // or nobody could answer
    // Later: the tree is hidden then, or gone, and still holds the mouse of the double click.
    wxTheApp->CallAfter(
        [page = location->page, object = location->object] { MainWindow::get()->showWarning(page, object); });
    return true;
}

}  // namespace Ov
