#pragma once

#include <vector>

#include "engine/editing/editingview.h"
#include "engine/model/page/pageselection.h"

class OvDoc;
class OvPage;
class OvPageObject;

namespace Ov {

/// An object where it stands. The index holds until objects come or go on that page.
struct PlacedObject {
    int page;
    int index;
    OvPageObject* object;
};

/// What the user is editing: the page or the two pages that are shown of the document in the window, the
/// current one of them, and what is selected there. All that is done to it are the plain functions of this
/// folder. A page is meant by its index: 0 the cover, -1 the back of a cover in two halves. Window thread
/// only.
class EditedSpread {
public:
    EditedSpread();
    EditedSpread(const EditedSpread&) = delete;
    EditedSpread& operator=(const EditedSpread&) = delete;

    OvDoc& getDocument() const;
    OvPage& getPage(int page) const;
    /// Null for what the page lacks.
    OvPageObject* getObject(int page, int index) const;

    EditingView& getView() const { return *m_view; }
    /// Null takes it away again.
    void setView(EditingView* view);

    // The pages shown
    /// Makes it the current page. Pages that go out of sight lose their selection in any case.
    void showPage(int page, bool clearSelection);
    /// The same, and the window follows.
    void goToPage(int page);
    /// The last page when the book has become too short for it.
    int getCurrentPageIndex() const;
    int getLeftPageIndex() const;
    int getLastShownPage() const;
    /// One or two, from left to right.
    std::vector<int> getShownPages() const;
    bool isShown(int page) const { return page >= getLeftPageIndex() && page <= getLastShownPage(); }

    /// The user's choice; it empties the selection.
    void setFacingView(bool on);
    /// The product has facing pages and the user wants to see them. A page may still stand alone.
    bool isFacingViewOn() const;
    bool isSpreadPage(int page) const;
    bool isCurrentPageSpread() const { return isSpreadPage(getCurrentPageIndex()); }

    // The selection. Pages that aren't shown and indexes that a page lacks are ignored.
    /// With an entry for every page shown.
    PageSelection getSelection() const;
    const IndexSet& getSelection(int page) const;
    /// Page by page, in the order of selecting. In a spread both halves of a photo are among them.
    std::vector<PlacedObject> getSelected() const;
    std::vector<PlacedObject> getSelected(int page) const;
    bool hasSelection() const;
    void setSelection(const PageSelection& selection);
    void setSelection(int page, const IndexSet& indexes);
    void selectIndex(int page, int index);
    void deselectIndex(int page, int index);
    void clearSelection() { m_selection = {}; }

    // The selection stays on its objects when others come and go; the window passes on what the model tells.
    void objectRemoved(int page, int index);
    void objectInserted(int page, int index);

    /// Alt, held during a drag, turns the user's replace mode round.
    void setAltDrag(bool on) { m_altDrag = on; }
    bool isReplaceMode() const;

private:
    IndexSet* findSelection(int page);

    EditingView* m_view;
    int m_currentPage = 1;
    bool m_facingView;
    bool m_altDrag = false;
    PageSelection m_selection;
};

}  // namespace Ov
