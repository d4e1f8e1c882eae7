#pragma once

#include <wx/bitmap.h>
#include <wx/brush.h>
#include <wx/pen.h>

#include "app/widgets/keyboardgrid.h"
#include "app/widgets/switchobject.h"
#include "engine/model/page/indexset.h"

namespace Ov {

/// Base of the grids of pictures in the side panels: equal cells in columns that scroll up and down, of which
/// one or several can be selected and dragged. A text can stand below the last cell. Where the pictures come
/// from is the subclass's affair.
class BitmapGrid : public KeyboardGrid, public SwitchObject {
public:
    BitmapGrid(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size, int columns,
               bool singleSelection, bool dragEnabled);
    void onSwitch() override;

    /// It stays once it is set, whatever the grid holds.
    virtual void setMessage(const wxString& text);
    virtual void setItemCount(int count) = 0;
    virtual int getItemCount() const = 0;
    virtual const wxBitmap& getBitmap(int index) = 0;
    virtual int getCellWidth() const = 0;
    virtual int getCellHeight() const = 0;

    /// In the window's coordinates; the answer may lie past the last cell.
    int hitTest(const wxPoint& point) const;

    /// In the order of their selection.
    const IndexSet& getSelection() const { return m_selection; }
    void clearSelection();
    /// -1 for none.
    int getFirstSelected() const { return m_selection.empty() ? -1 : *m_selection.begin(); }
    int getSelectionCount() const { return m_selection.size(); }
    /// Selects it alone and scrolls to it.
    void selectItem(int index);

protected:
    // After a cell's picture has been drawn
    virtual void drawCellCaption(wxDC&, int /*index*/, const wxPoint& /*cell*/) {}
    virtual void drawUsedIndicator(wxDC&, int /*index*/, const wxPoint& /*cell*/) {}
    virtual void startDrag() {}
    void onReturn() override {}
    /// The message stays away then: it would flash where the cells are about to come.
    virtual bool isAwaitingCells() const { return false; }

    void setMessageBitmap(const wxBitmap& message);
    void updateVirtualSize();
    int getFirstVisible() const { return GetViewStart().y * m_columns; }

    /// Where a picture lies in its cell: centred along an axis, or else as far from the cell's corner.
    int m_alignment = wxALIGN_CENTRE_HORIZONTAL | wxALIGN_CENTRE_VERTICAL;
    wxPoint m_margin{0, 0};

private:
    int countCells() const override { return getItemCount(); }
    int getSelectedCell() const override { return m_selection.last(); }
    void selectCell(int cell) override { selectOnly(cell); }
    void selectUpTo(int cell) override;
    bool isCell(int index) const { return index >= 0 && index < getItemCount(); }
    int countRows() const;
    int countVisibleRows() const;
    void select(int index, const wxMouseEvent& event);
    void selectOnly(int index);

    void onPaint(wxPaintEvent& event);
    void onLeftDown(wxMouseEvent& event);
    void onLeftUp(wxMouseEvent& event);
    void maybeStartDrag(wxMouseEvent& event);

    const int m_columns;
    const bool m_singleSelection;
    const bool m_dragEnabled;
    IndexSet m_selection;
    wxBitmap m_message;
    wxBrush m_selectionBrush;
    wxPen m_selectionPen;
    int m_virtualHeight = 0;
    bool m_isPressed = false;
    wxPoint m_pressPoint;
    bool m_dragStarted = false;
    int m_removedOnRelease = -1;  // a selected cell that was clicked with the Control key
};

}  // namespace Ov
