/*
 * Lists the backgrounds of the store in a grid, either all of them or the group chosen in the
 * combo, and offers to put the selected one on all layouts. The catalogue is a snapshot of the
 * store, taken anew by reload() and reloadContent(). A change of the shown group ends in
 * showFilter(), which reads the combo rather than a stored name, so the combo has to be filled and
 * set first.
 */
#include "app/panels/backgroundpanel.h"

#include <wx/sizer.h>

#include "app/layout/canvaspanel.h"
#include "app/library/library.h"
#include "app/widgets/combobox.h"
#include "app/widgets/pagerows.h"
#include "engine/commands/bookbackgroundscmd.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

Media::ItemGroups buildCatalogue() {
    return Media::ItemGroups::ofBackgrounds(Media::Store::instance().getBackgroundItems());
}

}  // namespace

BackgroundPanel::BackgroundPanel(wxWindow* parent, CanvasPanel& canvasPanel)
    : LibraryPanelBase(parent), m_canvasPanel(canvasPanel), m_catalogue(buildCatalogue()) {
    m_hideFileNames = true;
    addTitleRow(*this, *m_topSizer, "BACKGROUNDS", backgroundsMenu, "Backgrounds menu");
    wxSizer& row = addRow(*m_topSizer);
    addLabel(*this, row, "View");
    m_filter = addCombo(*this, row, filter);
    addSeparator(*this, *m_topSizer);
    m_library = new Library(this, true);
    m_mainSizer->Add(m_library, wxSizerFlags(1).Expand());
    BackgroundPanel::onSwitch();
    // This fills only the combo; the grid gets its first items from a later showFilter(), for
    // instance through onDocumentOpened().
    fillGroupCombo(*m_filter, m_catalogue.getNames(windowDocument()->getDocType()));

    Bind(wxEVT_COMBOBOX, &BackgroundPanel::onFilterCombo, this, filter);
    Bind(wxEVT_BUTTON, &BackgroundPanel::onMenuButton, this, backgroundsMenu);
    Bind(wxEVT_MENU, &BackgroundPanel::onApplyToAllLayouts, this, applyToAllLayouts);
    Bind(
        wxEVT_UPDATE_UI, [this](wxUpdateUIEvent& event) { event.Enable(m_library->hasSelection()); },
        applyToAllLayouts);
}

void BackgroundPanel::onSwitch() {
    SetBackgroundColour(getColour(SwitchColourId::leftPanel));
}

void BackgroundPanel::reload() {
    m_catalogue = buildCatalogue();
    showGroup({});
}

void BackgroundPanel::reloadContent() {
    // The old catalogue is kept for the comparison, since only the difference tells which group is
    // new.
    const Media::ItemGroups older = std::exchange(m_catalogue, buildCatalogue());
    const wxString added = m_catalogue.findFirstNewGroup(older);
    // The combo's text is read here, before showGroup() refills the combo and may lose it.
    showGroup(added.empty() ? m_filter->GetStringSelection() : added);
}

void BackgroundPanel::selectGroup(const wxString& name) {
    if (m_filter->SetStringSelection(name)) showFilter();
}

void BackgroundPanel::stopWork() {
    m_library->clearThumbs();
}

void BackgroundPanel::showGroup(const wxString& name) {
    fillGroupCombo(*m_filter, m_catalogue.getNames(windowDocument()->getDocType()), name);
    showFilter();
}

void BackgroundPanel::showFilter() {
    // Entry 0 stands for all groups. Without a selection GetSelection() is -1, which is treated
    // alike.
    const bool all = m_filter->GetSelection() <= 0;
    m_library->setItems(all ? m_catalogue.getAll() : m_catalogue.getGroup(m_filter->GetStringSelection()),
                        windowDocument()->getDocType().getPageFormat(), !all);
}

void BackgroundPanel::onFilterCombo(wxCommandEvent&) {
    showFilter();
    if (!isSteppingThroughList()) m_library->SetFocus();  // where it stays on the Sort tab
    returnFocusTo(m_canvasPanel);
}

void BackgroundPanel::onMenuButton(wxCommandEvent&) {
    wxMenu menu;
    menu.Append(applyToAllLayouts, translate("Apply background to all layouts"));
    popUpBeside(*FindWindow(backgroundsMenu), menu);
}

void BackgroundPanel::onApplyToAllLayouts(wxCommandEvent&) {
    OvPage selected;
    m_library->getSelectedPictures(selected);
    // Without a selection there is no object 0 to take below.
    if (selected.isEmpty()) return;
    // Only the first of several selected backgrounds is applied. The cast is unchecked and relies
    // on the library putting nothing but pictures on the page.
    submit<BookBackgroundsCmd>(m_canvasPanel.getSpread(),
                               static_cast<const OvPicture&>(*selected.getObject(0)));
}

}  // namespace Ov
