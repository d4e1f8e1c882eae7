#pragma once

#include <wx/panel.h>
#include <wx/scrolwin.h>

namespace Ov {

/// Base of the side panels' grids, whose equal cells scroll by rows: what the keyboard does in them. They are
/// stops of the tab key. The arrows, Home, End and the page keys select a cell and scroll to it, and Return
/// takes it.
class KeyboardGrid : public wxScrolled<wxPanel> {
public:
    KeyboardGrid(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size, int columns);

    virtual int countCells() const = 0;

protected:
    /// -1 for none.
    virtual int getSelectedCell() const = 0;
    virtual void selectCell(int cell) = 0;
    /// The cell is selected.
    virtual void onReturn() = 0;

    /// Marks the cell where the keyboard is, once the user has come there by key.
    void drawKeyboardMark(wxDC& dc, int cell, const wxRect& rect) const;

private:
    int getCurrentCell() const;
    int countWholeRows() const;
    void goToCell(int cell);
    void onKeyDown(wxKeyEvent& event);

    const int m_columns;
    bool m_isMarked = false;
};

}  // namespace Ov
