/*
 * Turns keys into a cell number, keeps it within the grid and scrolls its row into view, while the
 * derived class holds the selection. Moves start from the selected cell or, without one, from the
 * first in view. The mark appears after a move by key or a Tab released here, and goes with the
 * focus.
 */
#include "app/widgets/keyboardgrid.h"

#include <wx/dc.h>

#include <algorithm>
#include <utility>

#include "app/widgets/focusring.h"
#include "app/widgets/touchpad.h"

namespace Ov {

KeyboardGrid::KeyboardGrid(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                           int columns)
    : wxScrolled<wxPanel>(parent, id, position, size, wxVSCROLL, "panel"), m_columns(columns) {
    Bind(wxEVT_MOUSEWHEEL, slowDownTouchpad);
    Bind(wxEVT_KEY_DOWN, &KeyboardGrid::onKeyDown, this);
    Bind(wxEVT_KEY_UP, [this](wxKeyEvent& event) {
        event.Skip();
        m_heldKey = WXK_NONE;
        if (event.GetKeyCode() != WXK_TAB) return;  // the one that has led here
        m_isMarked = true;
        Refresh();
    });
    Bind(wxEVT_KILL_FOCUS, [this](wxFocusEvent& event) {
        event.Skip();
        m_isMarked = false;
        m_heldKey = WXK_NONE;
        Refresh();
    });
}

int KeyboardGrid::getCurrentCell() const {
    const int selected = getSelectedCell();
    // With 3 columns and 4 rows scrolled away this is cell 12. An empty grid gives -1.
    return selected >= 0 ? selected : std::min(GetViewStart().y * m_columns, countCells() - 1);
}

void KeyboardGrid::drawKeyboardMark(wxDC& dc, int cell, const wxRect& rect) const {
    if (m_isMarked && cell == getCurrentCell()) drawFocusRing(dc, rect);
}

int KeyboardGrid::countWholeRows() const {
    int rowHeight = 0;
    GetScrollPixelsPerUnit(nullptr, &rowHeight);
    // A row cut off at the bottom doesn't count. The result is at least 1, so that the page keys
    // move even in a very low window.
    return std::max(1, GetClientSize().y / std::max(1, rowHeight));
}

void KeyboardGrid::goToCell(int cell, bool extend) {
    extend ? selectUpTo(cell) : selectCell(cell);
    const int row = cell / m_columns;
    const int first = GetViewStart().y;
    const int rows = countWholeRows();
    if (row < first) Scroll(wxDefaultCoord, row);
    // The row becomes the last whole one: with 4 rows in view from row 2, going to row 7 scrolls
    // to row 4.
    if (row >= first + rows) Scroll(wxDefaultCoord, row - rows + 1);
    m_isMarked = true;
    Refresh();
}

void KeyboardGrid::onKeyDown(wxKeyEvent& event) {
    const int last = countCells() - 1;
    // Noted before any return, so that the next event of a key held down is known as a repetition.
    const bool isRepeated = std::exchange(m_heldKey, event.GetKeyCode()) == event.GetKeyCode();
    if (last < 0 || event.HasModifiers()) return event.Skip();
    const int current = getCurrentCell();
    const int page = countWholeRows() * m_columns;
    const auto goTo = [&](int cell) { goToCell(std::clamp(cell, 0, last), event.ShiftDown()); };
    // In the same column, as far as there are rows.
    const auto moveBy = [&](int cells) {
        // With 3 columns and 8 cells, Down from 5 gives 8, which is past 7 and goes back to 5.
        int cell = current + cells;
        while (cell < 0) cell += m_columns;
        while (cell > last) cell -= m_columns;
        goTo(cell);
    };
    switch (event.GetKeyCode()) {
        case WXK_LEFT:
            return goTo(current - 1);
        case WXK_RIGHT:
            return goTo(current + 1);
        case WXK_UP:
            return moveBy(-m_columns);
        case WXK_DOWN:
            return moveBy(m_columns);
        case WXK_PAGEUP:
            return moveBy(-page);
        case WXK_PAGEDOWN:
            return moveBy(page);
        case WXK_HOME:
            return goTo(0);
        case WXK_END:
            return goTo(last);
        case WXK_RETURN:
        case WXK_NUMPAD_ENTER:
            if (isRepeated) return;
            // onReturn() counts on a selection, so the current cell is selected first.
            if (getSelectedCell() < 0) goToCell(current);
            return onReturn();
        default:
            event.Skip();
    }
}

}  // namespace Ov
