// What menus, buttons and drops do to the list.
#include "app/sort/view.h"

namespace Ov::Sort {

// Each command here hands submit() a function that changes a SortDoc and takes rows from the
// selection, a given position or a drop. Steps that need the old positions come before submit(),
// and those that scroll or select again come after it, reading m_list once more. Pasting goes the
// same way as dropping, through addItems(), which then brings the new rows into sight.
void View::addItems(SortDoc::Drop drop, const PageItemList& items, bool asBackground) {
    if (items.empty()) return;
    const bool appendsToOthers = drop.position >= m_list.getCount() && !m_list.isEmpty();
    submit([&](SortDoc& list) {
        if (asBackground) {
            list.insertBackgrounds(drop, items, m_photosPerPage);
        } else {
            list.insertItems(drop, items, m_photosPerPage);
        }
    });
    if (!appendsToOthers) return followDrop(items.front());
    // New rows that close the list scroll it to its end; otherwise the first of them is shown.
    const bool isAtEnd = m_list.findTile(items.back()) + 1 >= m_list.getCount();
    scrollToItem(isAtEnd ? m_list.getCount() : m_list.findTile(items.front()));
}

void View::deleteSelection() {
    submit([this](SortDoc& list) { list.deleteItems(getSelection()); });
}

void View::deleteItem(int position) {
    // Worked out before the deletion, while the selection still speaks of the old positions.
    Positions rest;
    for (int selected : getSelection()) {
        // Rows below the deleted one move up by one: with 2, 5 and 7 selected, deleting 5 leaves 2
        // and 6.
        if (selected != position) rest.insert(selected - (selected > position));
    }
    submit([position](SortDoc& list) { list.deleteItems({position}); });
    setSelection(rest);
}

void View::moveSelection(SortDoc::Drop drop) {
    submit([&](SortDoc& list) { list.moveItems(drop, getSelection()); });
    clearSelection();
}

void View::followDrop(const PageItem& item) {
    const int position = m_list.findTile(item);
    // One row height is added above and below, so a drop just outside the window doesn't make the
    // list jump.
    const wxRect sight = GetClientRect().Inflate(0, m_rows->getHeight());
    if (position < m_list.getCount() && !sight.Intersects(getRowRect(position))) scrollToItem(position);
}

void View::copySelection() {
    submit([this](SortDoc& list) { m_clipboard = list.copyItems(getSelection()); });
}

void View::cutSelection() {
    submit([this](SortDoc& list) {
        // Copying comes first, as the deletion takes these rows out of the list.
        m_clipboard = list.copyItems(getSelection());
        list.deleteItems(getSelection());
    });
}

void View::paste() {
    addItems({hasSelection() ? *getSelection().begin() : m_list.getCount()}, makeInsertedItems(m_clipboard),
             false);
}

void View::rotate(Positions positions, bool right) {
    submit([&](SortDoc& list) { list.rotateItems(positions, right); });
}

void View::requestBackgroundToggleForSelection() {
    if (hasSelection()) submit([this](SortDoc& list) { list.toggleBackground(*getSelection().begin()); });
}

void View::autoEnhanceAll(bool on) {
    submit([on](SortDoc& list) { list.setAutoColourCorrectionOfAll(on); });
}

void View::autoEnhanceSelected(bool on) {
    submit([&](SortDoc& list) { list.setAutoColourCorrection(on, getSelection()); });
}

}  // namespace Ov::Sort
