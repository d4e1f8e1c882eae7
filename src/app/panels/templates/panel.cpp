/*
 * Keeps a grid of templates in step with a category, a photo count and a mirror button. Changes of
 * the controls, the page or the document end in a filter handed to the grid, which remembers the
 * count last accepted. The store has to be selected for the document's format before categories or
 * templates are read from it. A reset sends the grid back to the top, while other updates keep its
 * place.
 */
#include "app/panels/templates/panel.h"

#include <wx/notebook.h>
#include <wx/sizer.h>
#include <wx/spinctrl.h>
#include <wx/tglbtn.h>

#include "app/dialogs/messageboxes.h"
#include "app/layout/canvaspanel.h"
#include "app/panels/templates/grid.h"
#include "app/widgets/combobox.h"
#include "app/widgets/controlevent.h"
#include "app/widgets/pagerows.h"
#include "app/widgets/staticbitmap.h"
#include "app/widgets/switchbitmaptogglebutton.h"
#include "engine/core/texts.h"
#include "engine/editing/editedspread.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov::Template {

Panel::Panel(wxWindow* parent, CanvasPanel& canvasPanel)
    : SizerWindow(parent, wxID_ANY), m_canvasPanel(canvasPanel) {
    auto* rows = new wxBoxSizer(wxVERTICAL);
    addFilterRows(*rows);
    addSeparator(*this, *rows);
    rows->Add(makeWarningNote(this, translate("Text, Embellishments & Spanned images are excluded")),
              wxSizerFlags().Expand());
    addSeparator(*this, *rows);
    m_grid = new Grid(this, &m_store, canvasPanel.getSpread());
    rows->Add(m_grid, wxSizerFlags(1).Expand());
    SetSizer(rows);
    Panel::onSwitch();

    // The arrows report a change of the text, too.
    Bind(wxEVT_TEXT, &Panel::onPhotoCountText, this, photoCount);
    // Mirroring shows the same templates the other way round, so the grid needn't return to the
    // top.
    bindAction(*this, wxEVT_TOGGLEBUTTON, mirror, [this] { applyFilter(false); });
    Bind(wxEVT_NOTEBOOK_PAGE_CHANGED, [this](wxBookCtrlEvent&) { showTemplatesForPage(); });
    bindAction(*this, wxEVT_COMBOBOX, category, [this] {
        applyFilter(true);
        returnFocusTo(m_canvasPanel);
    });
}

void Panel::addFilterRows(wxSizer& rows) {
    const AppSettings& settings = AppSettings::getInstance();
    // Without such products the combo box stays null, getFilterName() answers "All", and the other
    // methods check the pointer before use.
    if (settings.hasGiftCardProducts()) {
        wxSizer& row = addRow(rows);
        addLabel(*this, row, "View");
        m_filterCombo = addCombo(*this, row, category);
        fillGroupCombo(*m_filterCombo, {});
    }
    wxSizer& row = addRow(rows);
    m_countLabel = addLabel(*this, row, "Photos");
    m_count = new wxSpinCtrl(this, photoCount, "1", wxDefaultPosition, wxDefaultSize, wxSP_ARROW_KEYS, 1,
                             settings.getMaxPhotosPerPage(), 1);
    row.Add(m_count, wxSizerFlags().CentreVertical().Border(wxLEFT, 6));
    row.AddStretchSpacer();
    m_mirror = new SwitchBitmapToggleButton(this, mirror, "panel-templates-mirror-r.png",
                                            "panel-templates-mirror-l.png", SwitchColourId::leftPanel,
                                            translate("Mirror templates"));
    row.Add(m_mirror, wxSizerFlags().CentreVertical().Border(wxLEFT, 5));
}

void Panel::onSwitch() {
    SetBackgroundColour(getColour(SwitchColourId::leftPanel));
}

wxString Panel::getFilterName() const {
    return m_filterCombo ? m_filterCombo->GetStringSelection() : translate("All");
}

bool Panel::isMirrorTemplates() const {
    return m_mirror->getValue();
}

// The count is passed on even while its control is hidden, since the grid decides by the same rule
// whether to heed it.
void Panel::applyFilter(bool reset) {
    const bool counts = Grid::filtersByCount(getFilterName(), windowDocument()->getDocType());
    m_countLabel->Show(counts);
    // Show() answers true only if the visibility changed, which spares a new layout on other
    // updates.
    if (m_count->Show(counts)) Layout();
    m_grid->setFilter({m_count->GetValue(), getFilterName(), isMirrorTemplates()}, reset);
}

void Panel::showTemplatesForPage(int count) {
    // An explicit count is used as given; only the special value looks at the current page.
    if (count == ofCurrentPage)
        count = windowDocument()->countPlaceholdersOnPage(m_canvasPanel.getSpread().getCurrentPageIndex());
    // With a maximum of 24, a page without placeholders asks for 1 and one with 30 asks for 24.
    count = std::clamp(count, 1, m_count->GetMax());
    // The old count must be compared before applyFilter(), which overwrites the grid's filter. The
    // control must also be set before it, as the filter takes its count from there.
    const bool changed = count != m_grid->getFilter().count;
    m_count->SetValue(count);
    // Where the number has no say, the same templates stay.
    applyFilter(changed && Grid::filtersByCount(getFilterName(), windowDocument()->getDocType()));
}

/// The control itself would quietly make 24 of 25.
void Panel::onPhotoCountText(wxCommandEvent& event) {
    const wxString typed = event.GetString().Strip(wxString::both);
    int32_t count = 0;
    // An empty field is a normal moment while typing a new number, so it neither filters nor
    // complains.
    if (typed.empty()) return;
    if (stringToInt(typed, count) && count >= 1 && count <= m_count->GetMax()) {
        // Text that gives the number already in use, such as "07" for 7, doesn't restart the grid.
        if (count != m_grid->getFilter().count)
            m_grid->setFilter({count, getFilterName(), isMirrorTemplates()}, true);
        return;
    }
    // Putting the number back waits until the control has finished with its own text event. A
    // refused number never gets into the filter from here: if the grid shows 7 and 25 is typed
    // with a maximum of 24, 7 returns to the field. A text event caused by that finds the count
    // unchanged and does nothing.
    CallAfter([this] {
        m_count->SetValue(m_grid->getFilter().count);
        tell(translate("Invalid value. The number of placeholders must be between 1 and %d.",
                       m_count->GetMax()),
             "Placeholder");
    });
}

// ---- What the store holds

void Panel::selectTemplates() {
    const auto document = windowDocument();
    m_store.selectTemplates(document->getDocType().getPageFormat().orientation, document->getDocType());
}

// Needs the combo box, which the callers check. "Standard" and "Saved" are skipped because
// onDocumentChanged() decides whether they are offered. If the store has "Standard", "Birthday"
// and "Travel" and the box already holds "Birthday", only "Travel" is added and returned; with
// nothing to add the answer is empty.
wxString Panel::completeFilterCombo() {
    wxString newest;
    for (const wxString& name : m_store.getCategories()) {
        if (name == translate("Standard") || name == translate("Saved") ||
            m_filterCombo->FindString(name, true) != wxNOT_FOUND)
            continue;
        m_filterCombo->Append(name);
        newest = name;
    }
    return newest;
}

void Panel::onDocumentChanged() {
    // The store comes first, as the combo box is completed from its categories. The filter comes
    // last, as it reads the selected name from the box.
    selectTemplates();
    if (m_filterCombo) {
        std::vector<wxString> usual{translate("Saved"), translate("Standard")};
        if (windowDocument()->getDocType().hidesTemplateCategories()) usual.clear();
        fillGroupCombo(*m_filterCombo, usual);
        completeFilterCombo();
    }
    applyFilter(true);
}

void Panel::reloadTemplates() {
    selectTemplates();
    applyFilter(false);
}

// The templates are refreshed even without a combo box; only the choice of a category needs one.
void Panel::reloadContent() {
    reloadTemplates();
    if (!m_filterCombo) return;
    const wxString newest = completeFilterCombo();
    selectCategory(newest.empty() ? translate("Standard") : newest);
}

void Panel::selectCategory(const wxString& name) {
    // If the box lacks the name, for instance "Standard" in a product that hides it, the selection
    // and the filter stay as they were.
    if (m_filterCombo && m_filterCombo->SetStringSelection(name)) applyFilter(true);
}

}  // namespace Ov::Template
