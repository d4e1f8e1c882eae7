// What the keyboard does in the list, as it does in the grids of the side panels.
#include "app/sort/view.h"

namespace Ov::Sort {

// Turns navigation keys into a wanted row and a direction for goToRow(), which moves or, with
// Shift, extends the selection. The return keys open the caption of the selected row. Keys with
// other modifiers, unknown keys and those for an empty list are skipped, so that others can handle
// them.
void View::onKeyDown(wxKeyEvent& event) {
    const int last = m_list.getCount() - 1;
    if (last < 0 || event.HasModifiers()) return event.Skip();
    const int current = hasSelection() ? m_selection.getEnd() : -1;
    // One row less than fits, so a row of the old view stays in sight: 500 pixels and rows of 120
    // give 3. A tiny window still moves by 1.
    const int page = std::max(1, GetClientSize().y / m_rows->getHeight() - 1);
    switch (event.GetKeyCode()) {
        case WXK_UP:
            // Without a selection current is -1, so this asks for row -1, which goToRow() clamps
            // to 0.
            return goToRow(std::max(current, 0) - 1, -1, event.ShiftDown());
        case WXK_DOWN:
            return goToRow(current + 1, 1, event.ShiftDown());
        case WXK_PAGEUP:
            return goToRow(current - page, -1, event.ShiftDown());
        case WXK_PAGEDOWN:
            return goToRow(current + page, 1, event.ShiftDown());
        case WXK_HOME:
            return goToRow(0, 1, event.ShiftDown());
        case WXK_END:
            // The step points back into the list, so a last row that can't be selected leads to
            // the nearest one above it.
            return goToRow(last, -1, event.ShiftDown());
        case WXK_RETURN:
        case WXK_NUMPAD_ENTER:
            if (const PageItem* item = getSelectedItem(); item && item->hasCaption())
                startCaptionEdit(*getSelection().begin(), std::nullopt);
            return;
        default:
            event.Skip();
    }
}

/// Passes rows by that can't be selected.
void View::goToRow(int position, int step, bool extend) {
    const int last = m_list.getCount() - 1;
    position = std::clamp(position, 0, last);
    while (!m_list.getItem(position).canSelect()) {
        position += step;
        // No selectable row lies that way, so the selection stays as it was.
        if (position < 0 || position > last) return;
    }
    endDrag();
    if (!extend) m_selection.clear();
    m_selection.extendTo(m_list, position);
    ensureVisible(position);
    Refresh();
}

}  // namespace Ov::Sort
