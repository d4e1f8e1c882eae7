#pragma once

#include <wx/timer.h>

#include "app/sort/rows.h"
#include "app/widgets/scrolledpanel.h"
#include "app/widgets/switchobject.h"
#include "engine/autolayout/selection.h"

namespace Ov {
class TextCtrl;
class TextNavChangeEvent;
}  // namespace Ov

namespace Ov::Sort {

/// The list of the Sort tab, a row for each tile. It owns the sort list; the document's pages stay as they
/// are until the panel stores it. Every edit is a step of the document's history. Window thread only.
class View : public ScrolledPanel, public SwitchObject {
public:
    using Positions = SortDoc::Positions;

    View(wxWindow* parent, wxWindowID id);
    void onSwitch() override;

    // ---- The list: view.cpp

    const SortDoc& getList() const { return m_list; }
    /// With nothing selected and nothing on the clipboard.
    void loadFromDocument();
    void clear();
    /// For the history; answers the list that was shown.
    SortDoc exchangeList(SortDoc list);
    /// Makes what the function does to the list one step of the history.
    void submit(const std::function<void(SortDoc&)>& edit);
    /// Since it was loaded, even if all has been undone.
    bool hasBeenEdited() const { return m_isEdited; }
    /// Follows photo files that another program has changed.
    void updateUsersImages();
    int getPicCount() const { return m_list.getPicCount(); }

    /// The step of the breaks between added photos.
    int getPhotosPerPage() const { return m_photosPerPage; }
    void setPhotosPerPage(int count);

    // ---- Selection and scrolling: view.cpp

    const Positions& getSelection() const { return m_selection.getPositions(); }
    bool hasSelection() const { return !m_selection.empty(); }
    /// Null unless exactly one is selected.
    const PageItem* getSelectedItem() const;
    void setSelection(const Positions& positions);
    void selectAll() { setSelection(m_list.getAllItemIndexes()); }
    void clearSelection() { setSelection({}); }
    bool hasSelectedCorrectable() const;
    /// There are selected photos that Auto Enhance can work on, and it is on for all of them.
    bool isSelectionCorrected() const;

    /// As near to the top as it can come.
    void scrollToItem(int position);
    /// In the window's coordinates, as far as the tile may use it.
    wxRect getRowRect(int position) const;

    // ---- Commands: viewcommands.cpp

    void addItems(SortDoc::Drop drop, const PageItemList& items, bool asBackground);
    void deleteSelection();
    void copySelection();
    void cutSelection();
    bool canPaste() const { return !m_clipboard.empty(); }
    void paste();
    void rotate(Positions positions, bool right);
    void requestBackgroundToggleForSelection();
    void autoEnhanceAll(bool on);
    void autoEnhanceSelected(bool on);
    void clearCaptions() { submit(&SortDoc::clearCaptions); }
    void setCaptionsToFileNames() { submit(&SortDoc::captionsFromFileNames); }

    // ---- Captions: viewcaptions.cpp

    /// A caption that has changed becomes a step of the history.
    void commitCaptionEdit();
    /// With the caption that is being typed, whose editor stays open.
    SortDoc getListAsTyped() const;

private:
    class DropData;

    // view.cpp
    void showList();
    void updateScrollbars();
    void ensureVisible(int position);
    int getFirstVisible() const { return GetViewStart().y; }

    // viewcommands.cpp
    void deleteItem(int position);
    void moveSelection(SortDoc::Drop drop);
    /// What is dropped on a diary's week stands on the next free page, often far away.
    void followDrop(const PageItem& item);

    // viewdrawing.cpp
    void onPaint(wxPaintEvent& event);
    void drawRow(wxDC& dc, int position, int pageNumber);
    void drawBreaks(wxDC& dc, int first, int end);

    // viewmouse.cpp
    void bindMouse();
    /// -1 for none.
    int positionAt(const wxPoint& point) const;
    RowPart partAt(const wxPoint& point);
    SortDoc::Drop dropAt(const wxPoint& point) const;
    void onLeftDown(wxMouseEvent& event);
    void onLeftDClick(wxMouseEvent& event);
    void onMotion(wxMouseEvent& event);
    void onLeftUp(wxMouseEvent& event);
    bool handleRowClick(const wxPoint& point);
    bool handleMarginClick(const wxPoint& point);
    void endDrag();
    /// Shows the drop line for this point of the window, or none.
    void setDropPosition(std::optional<wxPoint> point);
    int getAutoScrollStep() const;

    // viewkeyboard.cpp
    void onKeyDown(wxKeyEvent& event);
    void goToRow(int position, int step, bool extend);

    // viewcaptions.cpp
    void startCaptionEdit(int position, std::optional<wxPoint> click);
    void closeCaptionEditor();
    bool hasCaptionChanged() const;
    void onCaptionNavigate(TextNavChangeEvent& event);

    SortDoc m_list;
    bool m_isEdited = false;
    Selection m_selection;
    PageItemList m_clipboard;
    int m_photosPerPage = 1;

    std::optional<Rows> m_rows;  // made anew for every skin
    Thumbnails m_thumbnails;

    TextCtrl* m_captionEditor = nullptr;
    int m_captionIndex = -1;
    wxString m_captionBefore;  // as the editor showed it

    /// From a click that selects until the button comes up. The mouse is captured once it is a drag.
    struct Press {
        wxPoint point;
        int position;
    };
    std::optional<Press> m_press;
    std::optional<wxPoint> m_dropPoint;
    wxTimer m_autoScrollTimer;
};

}  // namespace Ov::Sort
