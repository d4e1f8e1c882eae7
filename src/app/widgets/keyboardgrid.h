#pragma once

#include <wx/panel.h>
#include <wx/scrolwin.h>

namespace Ov {

/// Base of the side panels' grids, whose equal cells scroll by rows: what the keyboard does in them. They are
/// stops of the tab key. The arrows, Home, End and the page keys select a cell and scroll to it, or all up to
/// it with Shift, and Return takes what is selected.
class KeyboardGrid : public wxScrolled<wxPanel> {
public:
    KeyboardGrid(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size, int columns);

    virtual int countCells() const = 0;

protected:
    /// The one selected last, -1 for none.
    virtual int getSelectedCell() const = 0;
    virtual void selectCell(int cell) = 0;
    /// From the cell selected first, which stays the first; the cell alone where only one can be selected.
    virtual void selectUpTo(int cell) = 0;
    /// At least one cell is selected.
    virtual void onReturn() = 0;

    /// Marks the cell where the keyboard is, once the user has come there by key.
    void drawKeyboardMark(wxDC& dc, int cell, const wxRect& rect) const;

private:
    int getCurrentCell() const;
    int countWholeRows() const;
    void goToCell(int cell, bool extend = false);
    void onKeyDown(wxKeyEvent& event);

    const int m_columns;
    bool m_isMarked = false;
    int m_heldKey = WXK_NONE;
};

}  // namespace Ov
