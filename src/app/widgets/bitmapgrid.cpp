/*
 * Shows pictures in equal cells and turns clicks, keys and drags into a selection. Painting asks
 * the subclass for the count, the cell size and each visible picture, and also keeps the scrolling
 * area up to date. A press selects, or notes a cell that may have to go; movement can turn the
 * press into a drag, and the release changes the selection only if no drag has begun. These
 * handlers share m_isPressed, m_dragStarted and m_removedOnRelease, which a press sets anew.
 */
#include "app/widgets/bitmapgrid.h"

#include <wx/dcbuffer.h>
#include <wx/dcmemory.h>

#include <utility>

#include "app/widgets/dragdistance.h"
#include "app/widgets/gridhint.h"
#include "engine/image/brandingimage.h"

namespace Ov {

BitmapGrid::BitmapGrid(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                       int columns, bool singleSelection, bool dragEnabled)
    : KeyboardGrid(parent, id, position, size, columns),
      m_columns(columns),
      m_singleSelection(singleSelection),
      m_dragEnabled(dragEnabled) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    BitmapGrid::onSwitch();
    Bind(wxEVT_PAINT, &BitmapGrid::onPaint, this);
    Bind(wxEVT_LEFT_DOWN, &BitmapGrid::onLeftDown, this);
    Bind(wxEVT_LEFT_DCLICK, &BitmapGrid::onLeftDown, this);  // two quick clicks may be on two cells
    Bind(wxEVT_LEFT_UP, &BitmapGrid::onLeftUp, this);
    Bind(wxEVT_MOTION, &BitmapGrid::maybeStartDrag, this);
}

void BitmapGrid::onSwitch() {
    const wxColour colour = getColour(SwitchColourId::librarySelected);
    m_selectionBrush = colour;
    m_selectionPen = colour;
    Refresh();
}

void BitmapGrid::setMessage(const wxString& text) {
    setMessageBitmap(makeGridHint(*this, text));
}

void BitmapGrid::setMessageBitmap(const wxBitmap& message) {
    m_message = message;
    Refresh();
}

// ---- Cells

int BitmapGrid::hitTest(const wxPoint& point) const {
    const wxPoint place = CalcUnscrolledPosition(point);
    // With three columns of cells 100 by 80, the place (250, 170) is column 2 of row 2, so index
    // 8. Division rounds towards zero, so -5 would give column 0 too; hence the test of the sign
    // below.
    const int column = place.x / getCellWidth();
    // Beside the last column there is no cell, and above the first row neither.
    if (place.x < 0 || place.y < 0 || column >= m_columns) return -1;
    return place.y / getCellHeight() * m_columns + column;
}

int BitmapGrid::countRows() const {
    // Rounds up: seven items in three columns take (7 + 2) / 3 = 3 rows, and no items take none.
    return (getItemCount() + m_columns - 1) / m_columns;
}

int BitmapGrid::countVisibleRows() const {
    // Counts a row that is cut off at the bottom as well: 250 pixels with cells of 80 give 4.
    // Otherwise that row would stay unpainted.
    return (GetClientSize().y + getCellHeight() - 1) / getCellHeight();
}

void BitmapGrid::updateVirtualSize() {
    constexpr int messageRows = 2;
    const int height = getCellHeight() * (countRows() + messageRows);
    // Each paint comes through here, so the scrolling is set up again only when the height has
    // changed.
    if (height == std::exchange(m_virtualHeight, height)) return;
    SetScrollRate(0, getCellHeight());
    SetVirtualSize(0, height);
}

void BitmapGrid::onPaint(wxPaintEvent&) {
    wxAutoBufferedPaintDC dc(this);
    dc.SetBackground(GetBackgroundColour());
    dc.Clear();
    updateVirtualSize();

    // The scroll unit is one cell's height, so the view's start is a row number. This relies on
    // updateVirtualSize having run first.
    const int firstRow = GetViewStart().y;
    const int end = std::min(getItemCount(), m_columns * (firstRow + countVisibleRows()));
    const wxSize size(getCellWidth(), getCellHeight());
    for (int index = m_columns * firstRow; index < end; ++index) {
        const wxPoint cell(index % m_columns * size.x, (index / m_columns - firstRow) * size.y);
        if (m_selection.contains(index)) {
            dc.SetPen(m_selectionPen);
            dc.SetBrush(m_selectionBrush);
            dc.DrawRectangle(cell, size);
        }
        const wxBitmap& bitmap = getBitmap(index);
        if (bitmap.IsOk()) {
            const bool centredX = m_alignment & wxALIGN_CENTRE_HORIZONTAL;
            const bool centredY = m_alignment & wxALIGN_CENTRE_VERTICAL;
            const wxSize centred = size / 2 - bitmap.GetLogicalSize() / 2;
            const wxPoint place(centredX ? centred.x : m_margin.x, centredY ? centred.y : m_margin.y);
            drawIcon(dc, bitmap, cell + place);
        }
        drawCellCaption(dc, index, cell);
        drawUsedIndicator(dc, index, cell);
        drawKeyboardMark(dc, index, {cell, size});
    }
    constexpr int gap = 10;
    if (m_message.IsOk() && !isAwaitingCells())
        drawIcon(dc, m_message, {0, (countRows() - firstRow) * size.y + gap});
}

// ---- The selection

void BitmapGrid::clearSelection() {
    m_selection.clear();
}

void BitmapGrid::selectOnly(int index) {
    m_selection.clear();
    m_selection.insert(index);
}

void BitmapGrid::selectItem(int index) {
    if (!isCell(index)) return;
    updateVirtualSize();
    selectOnly(index);
    const int row = index / m_columns;
    const int first = GetViewStart().y;
    const int visible = countVisibleRows();
    if (row < first) Scroll(wxDefaultCoord, row);
    // Makes the row the last of the visible ones: with 4 visible, row 9 scrolls to 9 - 4 + 1 = 6.
    if (row > first + visible - 1) Scroll(wxDefaultCoord, row - visible + 1);
}

void BitmapGrid::selectUpTo(int index) {
    // The first selected cell is the fixed end, and has to be read before the selection is
    // cleared. The loop inserts it first again, so the next extension starts from the same cell:
    // from 5 up to 2 the order is 5, 4, 3, 2.
    const int anchor = m_singleSelection || m_selection.empty() ? index : getFirstSelected();
    const int step = anchor <= index ? 1 : -1;
    m_selection.clear();
    for (int each = anchor; each != index + step; each += step) m_selection.insert(each);
}

void BitmapGrid::select(int index, const wxMouseEvent& event) {
    if (m_singleSelection) {
        selectOnly(index);
    } else if (event.ShiftDown()) {
        selectUpTo(index);
    } else if (event.ControlDown()) {
        // A selected cell isn't removed yet, because this press may begin a drag of the whole
        // selection. onLeftUp removes it if no drag has come.
        if (m_selection.contains(index)) {
            m_removedOnRelease = index;
        } else {
            m_selection.insert(index);
        }
    } else if (!m_selection.contains(index)) {  // several may be about to be dragged
        selectOnly(index);
    }
}

void BitmapGrid::onLeftDown(wxMouseEvent& event) {
    m_isPressed = true;
    m_pressPoint = event.GetPosition();
    m_dragStarted = false;
    m_removedOnRelease = -1;
    const int index = hitTest(event.GetPosition());
    if (isCell(index)) {
        select(index, event);
        SetFocus();
    } else {
        m_selection.clear();
    }
    Refresh();
}

void BitmapGrid::onLeftUp(wxMouseEvent& event) {
    // It may have gone down in a dialog that a double click has closed.
    if (!std::exchange(m_isPressed, false)) return;
    const int index = hitTest(event.GetPosition());
    if (!isCell(index)) return;
    if (event.ControlDown() && !m_singleSelection) {
        if (m_removedOnRelease >= 0 && !m_dragStarted)
            m_selection.removeAndRenumber(m_removedOnRelease, false);
    } else if (!event.ShiftDown() && !m_dragStarted) {
        // A plain press on one of several selected cells has kept them all for a drag. Without a
        // drag, the click means this cell alone.
        selectOnly(index);
    }
    Refresh();
}

void BitmapGrid::maybeStartDrag(wxMouseEvent& event) {
    event.Skip();
    if (!event.LeftIsDown()) m_isPressed = false;  // a dialog has taken the release
    if (!m_dragEnabled || !m_isPressed || m_dragStarted || m_selection.empty()) return;
    if (!isDragDistance(*this, m_pressPoint, event.GetPosition())) return;
    // Set before the call, so that a movement handled while startDrag runs can't start a second
    // drag.
    m_dragStarted = true;
    startDrag();
}

}  // namespace Ov
