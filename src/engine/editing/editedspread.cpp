/*
 * Keeps the current page and the selection, and works out from them and the document which pages
 * are shown. Those pages are computed on each call, as the document and the facing view decide
 * them. Selecting goes through a filter that drops pages out of sight and indexes without an
 * object. Since objects are selected by index, objectRemoved and objectInserted must be called
 * when a page's objects change, or the selection would slide onto others.
 */
#include "engine/editing/editedspread.h"

#include <algorithm>

#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"

namespace Ov {

namespace {

// Stands in when there is no window, so that m_view is never null and callers needn't test it.
EditingView noWindow;

}  // namespace

EditedSpread::EditedSpread()
    : m_view(&noWindow), m_facingView(AppSettings::getInstance().getDefaultDoublePageView()) {}

OvDoc& EditedSpread::getDocument() const {
    return *windowDocument();
}

OvPage& EditedSpread::getPage(int page) const {
    return getDocument().getPage(page);
}

OvPageObject* EditedSpread::getObject(int page, int index) const {
    // Only the upper end is tested, as 0 and -1 are valid pages of a cover.
    if (page > getDocument().getNrPages()) return nullptr;
    OvPage& objects = getPage(page);
    return index >= 0 && index < objects.getObjectCount() ? objects.getObject(index) : nullptr;
}

void EditedSpread::setView(EditingView* view) {
    m_view = view ? view : &noWindow;
}

// ---- The pages shown

void EditedSpread::showPage(int page, bool clearSelection) {
    // A copy, because setSelection empties m_selection before it reads its argument. The new page
    // must be set before that call, for it decides which pages keep their entries.
    const PageSelection before = clearSelection ? PageSelection() : m_selection;
    m_currentPage = page;
    setSelection(before);
}

void EditedSpread::goToPage(int page) {
    showPage(page, true);
    m_view->goToPage(getCurrentPageIndex());
}

int EditedSpread::getCurrentPageIndex() const {
    // m_currentPage itself stays: with 30 remembered and 24 pages left this gives 24, and 30 again
    // once the book has grown back.
    return std::min(m_currentPage, getDocument().getNrPages());
}

int EditedSpread::getLeftPageIndex() const {
    const int page = getCurrentPageIndex();
    // With 4 and 5 facing each other, both give 4. A page that stands alone is its own left page.
    return isSpreadPage(page) ? std::min(page, facingPage(getDocument(), page)) : page;
}

int EditedSpread::getLastShownPage() const {
    return getLeftPageIndex() + (isCurrentPageSpread() ? 1 : 0);
}

std::vector<int> EditedSpread::getShownPages() const {
    const int left = getLeftPageIndex();
    if (isCurrentPageSpread()) return {left, left + 1};
    return {left};
}

void EditedSpread::setFacingView(bool on) {
    m_facingView = on;
    clearSelection();
}

bool EditedSpread::isFacingViewOn() const {
    return m_facingView && getDocument().getDocType().isDoublePageView();
}

bool EditedSpread::isSpreadPage(int page) const {
    // A facing page of 0 or less means that the page stands alone.
    return isFacingViewOn() && facingPage(getDocument(), page) > 0;
}

// ---- The selection

PageSelection EditedSpread::getSelection() const {
    PageSelection selection;
    for (const int page : getShownPages()) selection.setPage(page, getSelection(page));
    return selection;
}

const IndexSet& EditedSpread::getSelection(int page) const {
    // Static, so that the reference returned for a page without an entry stays valid.
    static const IndexSet nothing;
    const IndexSet* indexes = m_selection.find(page);
    return indexes ? *indexes : nothing;
}

std::vector<PlacedObject> EditedSpread::getSelected() const {
    std::vector<PlacedObject> selected;
    for (const auto& [page, indexes] : m_selection.pages())
        std::ranges::copy(getSelected(page), std::back_inserter(selected));
    return selected;
}

std::vector<PlacedObject> EditedSpread::getSelected(int page) const {
    std::vector<PlacedObject> selected;
    for (const int index : getSelection(page)) {
        // Indexes that no longer lead to an object are passed over, so the pointers handed out
        // aren't null.
        if (OvPageObject* object = getObject(page, index)) selected.push_back({page, index, object});
    }
    return selected;
}

bool EditedSpread::hasSelection() const {
    return m_selection.countSelected() > 0;
}

void EditedSpread::setSelection(const PageSelection& selection) {
    clearSelection();
    for (const auto& [page, indexes] : selection.pages()) setSelection(page, indexes);
}

void EditedSpread::setSelection(int page, const IndexSet& indexes) {
    if (!isShown(page)) return;
    IndexSet present;
    for (const int index : indexes) {
        if (getObject(page, index)) present.insert(index);
    }
    m_selection.setPage(page, present);
}

void EditedSpread::selectIndex(int page, int index) {
    if (isShown(page) && getObject(page, index)) m_selection.add(page, index);
}

void EditedSpread::deselectIndex(int page, int index) {
    m_selection.removeObject(page, index, false);
}

/// Both halves of a cover are one page of the document.
IndexSet* EditedSpread::findSelection(int page) {
    return m_selection.find(page <= 0 && m_currentPage <= 0 ? m_currentPage : page);
}

void EditedSpread::objectRemoved(int page, int index) {
    // Removing index 2 turns a selection of 1, 2 and 5 into 1 and 4. A page without an entry needs
    // nothing.
    if (IndexSet* indexes = findSelection(page)) indexes->removeAndRenumber(index, true);
}

void EditedSpread::objectInserted(int page, int index) {
    // Inserting at 2 turns 1 and 5 into 1 and 6.
    if (IndexSet* indexes = findSelection(page)) indexes->shiftFrom(index, 1);
}

bool EditedSpread::isReplaceMode() const {
    return AppSettings::getInstance().getReplaceMode() != m_altDrag;
}

}  // namespace Ov
