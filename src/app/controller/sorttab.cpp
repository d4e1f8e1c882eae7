// The Sort tab in the main window.
#include <wx/sizer.h>

#include "app/controller/frame.h"
#include "app/library/library.h"
#include "app/sort/sortpanel.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"

namespace Ov {

// Makes the panel at the first call and keeps it hidden, so asking for it doesn't change what the
// centre shows. The canvas panel and the centre sizer must exist by then.
SortPanel* Frame::getSortPanel() {
    if (m_sortPanel) return m_sortPanel;
    m_sortPanel = new SortPanel(this, *m_canvasPanel);
    m_centreSizer->Add(m_sortPanel, wxSizerFlags(1).Expand());
    m_centreSizer->Show(m_sortPanel, false);
    return m_sortPanel;
}

void Frame::OnAddAllPhotos(wxCommandEvent&) {
    if (!getSortView()) return;
    // The wait stands before the comparison, so that the panel works from the library's finished
    // list.
    getLibrary()->waitForPhotos();
    m_sortPanel->addMissingPhotos(*getLibrary());
}

// Null on the other tabs, which callers use as their test for the Sort tab. It doesn't create the
// panel, so getSortPanel() must have run before the tab becomes active.
Sort::View* Frame::getSortView() const {
    return m_activeTab == MainTab::sort ? &m_sortPanel->getView() : nullptr;
}

bool Frame::leaveSortTab(MainTab next) {
    // The Start tab has asked about saving, and begins another project.
    if (m_activeTab != MainTab::sort || next == MainTab::sort || next == MainTab::start) return true;
    if (m_sortPanel->createLayouts(nullptr)) return true;
    // The layouts were not made, so the tab button goes back to Sort, and false tells the caller
    // to stay.
    selectTabButton(MainTab::sort);
    return false;
}

void Frame::returnToSortTab() {
    if (m_fullscreenLayout) toggleFullscreenLayout();
    setActiveTab(MainTab::sort);
}

void Frame::OnUpdateSort(wxUpdateUIEvent& event) {
    const auto document = windowDocument();
    // A single one of these locks is enough to disable sorting.
    const bool isLocked = document->lockAddNewPage || document->lockDeletePage || document->lockMovePage;
    event.Enable(m_activeTab != MainTab::start && document->getDocType().canSort() && !isLocked &&
                 !AppSettings::getInstance().getCreatorMode());
}

}  // namespace Ov
