// The view's list, its selection and how far it is scrolled.
#include "app/sort/view.h"

#include <wx/settings.h>

#include "app/sort/undocmd.h"
#include "app/widgets/mainwindow.h"
#include "app/widgets/textctrl.h"
#include "app/widgets/touchpad.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/progress.h"
#include "engine/platform/fontcatalogue.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov::Sort {

View::View(wxWindow* parent, wxWindowID id)
    : ScrolledPanel(parent, id, wxDefaultPosition, wxDefaultSize, wxVSCROLL | wxFULL_REPAINT_ON_RESIZE),
      m_thumbnails([this] { Refresh(); }) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetFont(wxFontInfo(8).FaceName(FontCatalogue::familyFor("Tahoma")));
    setPhotosPerPage(AppSettings::getInstance().getSortNrPicsPerPage());
    // This creates m_rows, which updateScrollbars uses unchecked, so it has to come before the
    // size handler is bound.
    onSwitch();

    Bind(wxEVT_PAINT, &View::onPaint, this);
    Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        updateScrollbars();
        event.Skip();
    });
    Bind(wxEVT_MOUSEWHEEL, slowDownTouchpad);
    Bind(wxEVT_TEXT_ENTER, [this](wxCommandEvent&) { commitCaptionEdit(); });
    Bind(EVT_TEXT_NAV_CHANGE, &View::onCaptionNavigate, this);
    Bind(wxEVT_KEY_DOWN, &View::onKeyDown, this);
    bindMouse();
}

void View::onSwitch() {
    m_rows.emplace(*this);
    // One scroll step is one row. That makes the scroll position the index of the first visible
    // row, on which getFirstVisible and scrollToItem rely.
    SetScrollRate(0, m_rows->getHeight());
    Refresh();
}

void View::setPhotosPerPage(int count) {
    m_photosPerPage = std::clamp(count, 1, AppSettings::getInstance().getMaxPhotosPerPage());
}

// ---- The list

void View::loadFromDocument() {
    SortDoc list;
    runWithProgress(translate("Please wait..."), [&list, document = windowDocument()](Progress&) {
        list = SortDoc::convertFrom(*document);
    });
    // The new list was built aside; only now do the old one, its selection, clipboard and
    // thumbnails go.
    clear();
    m_list = std::move(list);
    m_isEdited = windowDocument()->hasPagesNeedingLayout();  // it was saved here
    showList();
}

void View::clear() {
    closeCaptionEditor();
    endDrag();
    m_list = {};
    m_selection.clear();
    m_clipboard.clear();
    m_thumbnails.clear();
}

SortDoc View::exchangeList(SortDoc list) {
    // An equal list is handed straight back, without marking the document as modified.
    if (list == m_list) return list;
    closeCaptionEditor();
    std::swap(list, m_list);
    // Where rows have come or gone, the positions mean other tiles now.
    const auto isSameTile = [](const PageItem& a, const PageItem& b) {
        return a.getObjectAsPlaced() == b.getObjectAsPlaced();
    };
    // If B is deleted from A, B, C, position 1 means C, and a kept selection would point to the
    // wrong tile. As long as every position holds the same tile, the selection stays.
    if (!std::ranges::equal(list.getItems(), m_list.getItems(), isSameTile)) m_selection.clear();
    windowDocument()->setModified(true);
    m_isEdited = true;
    showList();
    return list;
}

void View::submit(const std::function<void(SortDoc&)>& edit) {
    // A caption being typed becomes a step of its own first, so the copy below already contains
    // it.
    commitCaptionEdit();
    SortDoc edited = m_list;
    edit(edited);
    // An edit that changes nothing leaves no empty step in the history.
    if (edited == m_list) return;
    // Submit takes over the command and runs its Do at once, which brings the edited list into
    // view through exchangeList. Until then m_list is unchanged.
    windowDocument()->getCommandProcessor().Submit(new UndoCmd(*this, std::move(edited)), true);
}

void View::showList() {
    if (MainWindow* window = MainWindow::get()) window->rebuildUsedPhotoSet();
    updateScrollbars();
    Refresh();
}

// This changes the list directly and not through submit, so it is no step that could be undone.
void View::updateUsersImages() {
    std::set<wxString> reshaped;
    const Positions changed = m_list.updateUsersImages(reshaped);
    if (changed.empty()) return;
    // The strip of pages draws from this cache, and doesn't look at the files.
    for (int position : changed)
        PictureCache::instance().removePicture(*m_list.getItem(position).getPicture());
    windowDocument()->setModified(true);
    m_isEdited = true;
    m_thumbnails.clear();
    Refresh();
    OvDoc::reportReshapedPhotos(reshaped);
}

// ---- The selection

void View::setSelection(const Positions& positions) {
    Selection selection;
    for (int position : positions) selection.add(m_list, position);
    // Replaced only at the end, because the argument may be the reference that getSelection gives
    // to the old selection's own positions.
    m_selection = std::move(selection);
    Refresh();
}

const PageItem* View::getSelectedItem() const {
    // The pointer leads into m_list, so it is good only until the list changes.
    return getSelection().size() == 1 ? &m_list.getItem(*getSelection().begin()) : nullptr;
}

bool View::hasSelectedCorrectable() const {
    return std::ranges::any_of(getSelection(),
                               [this](int position) { return m_list.getItem(position).canApplyEffects(); });
}

bool View::isSelectionCorrected() const {
    // The first test is needed because all_of is also true when nothing selected can be corrected.
    // Tiles that can't be are passed over in the second.
    return hasSelectedCorrectable() && std::ranges::all_of(getSelection(), [this](int position) {
               const PageItem& item = m_list.getItem(position);
               return !item.canApplyEffects() || item.getPageObject()->getAutoColourCorrection();
           });
}

// ---- Scrolling

void View::updateScrollbars() {
    // A third of the window stays free below the last row, to drop things there.
    const int rowHeight = m_rows->getHeight();
    // With a window 600 high and rows of 60, 600 / 180 gives 3 and one is added, so ten tiles get
    // 14 rows.
    const int rows = m_list.getCount() + GetClientSize().y / (3 * rowHeight) + 1;
    // Setting the size can make the scroll bar come or go and so cause another size event; the
    // comparison ends that circle.
    if (rows * rowHeight != GetVirtualSize().y) SetVirtualSize(0, rows * rowHeight);
}

void View::scrollToItem(int position) {
    Scroll(0, std::max(0, position));
    Refresh();
}

void View::ensureVisible(int position) {
    const int first = getFirstVisible();
    // Only whole rows count. If ten fit and the first is 5, then 14 is visible and 15 is scrolled
    // to, even if part of it shows.
    if (position < first || position >= first + GetClientSize().y / m_rows->getHeight())
        scrollToItem(position);
}

wxRect View::getRowRect(int position) const {
    // The buttons keep their place whether or not the scroll bar shows. Some themes don't tell its width.
    const int width = GetSize().x - std::max(15, wxSystemSettings::GetMetric(wxSYS_VSCROLL_X, this));
    const int height = m_rows->getHeight();
    // A row above the visible part gets a negative y: position 3 with 5 as the first and rows of
    // 60 lies at -120.
    return {0, (position - getFirstVisible()) * height, width, height};
}

}  // namespace Ov::Sort
