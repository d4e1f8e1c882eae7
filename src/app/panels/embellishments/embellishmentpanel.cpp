/*
 * Lets the user browse embellishments by pack or by type: two toggle buttons set the mode, the
 * mode decides what the combo lists, and the combo's entry decides what the grid shows. Control
 * runs from setMode() through fillCombo() to showItems(), and each later step can also be entered
 * alone. m_packs translates the names in the combo to the references by which packs are looked up,
 * so it is rebuilt together with the list of packs. The constructor leaves the combo empty;
 * reload() fills it.
 */
#include "app/panels/embellishments/embellishmentpanel.h"

#include <wx/notebook.h>
#include <wx/sizer.h>

#include "app/panels/embellishments/embellishmentdisplay.h"
#include "app/widgets/combobox.h"
#include "app/widgets/controlevent.h"
#include "app/widgets/pagerows.h"
#include "app/widgets/safegauge.h"
#include "app/widgets/switchbitmapbutton.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"
#include "engine/templates/itemgroups.h"

namespace Ov {

EmbellishmentPanel::EmbellishmentPanel(wxWindow* parent) : ProgressBarPanel(parent, wxID_ANY) {
    auto* rows = new wxBoxSizer(wxVERTICAL);
    addTitleRow(*this, *rows, "EMBELLISHMENTS");
    wxSizer& row = addRow(*rows);
    const auto addButton = [&](Id id, const char* image, const char* text, int border) {
        const wxString label = translate(text);
        auto* button =
            new SwitchBitmapButton(this, id, image, "", "", label, label, SwitchTextStyleId::leftPanel,
                                   SwitchColourId::leftPanel, wxBORDER_NONE);
        row.Add(button, wxSizerFlags().Border(wxLEFT, border));
        // The id is captured by value, since the click comes long after addButton's parameters are
        // gone.
        bindAction(*this, wxEVT_BUTTON, id, [this, id] { setMode(id); });
        return button;
    };
    m_packagesButton = addButton(packages, "panel-embellishment-collect.png", "Packages", 5);
    m_typesButton = addButton(types, "panel-embellishment-types.png", "Types", 2);
    m_packagesButton->setToggled(true);
    m_combo = addCombo(*this, row, search);
    addSeparator(*this, *rows);
    m_grid = new EmbellishmentDisplay(this, m_gauge);
    rows->Add(m_gauge, wxSizerFlags().Expand());
    rows->Add(m_grid, wxSizerFlags(1).Expand());
    SetSizer(rows);
    EmbellishmentPanel::onSwitch();

    bindAction(*this, wxEVT_COMBOBOX, search, [this] { showItems(true); });
    Bind(wxEVT_NOTEBOOK_PAGE_CHANGED, [this](wxBookCtrlEvent&) { refreshGrid(); });
}

void EmbellishmentPanel::onSwitch() {
    SetBackgroundColour(getColour(SwitchColourId::leftPanel));
}

void EmbellishmentPanel::setMode(Id mode) {
    m_mode = mode;
    m_packagesButton->setToggled(mode == packages);
    m_typesButton->setToggled(mode == types);
    // Changing the mode starts at the first entry; only reload() looks for new packs.
    fillCombo(false);
}

void EmbellishmentPanel::fillCombo(bool showNewPack) {
    const auto document = windowDocument();
    m_combo->Clear();
    int selected = wxNOT_FOUND;
    if (m_mode == types) {
        for (const wxString& category : Media::embellishmentCategoriesFor(document->getDocType()))
            m_combo->Append(category);
    } else {
        // The former names are set aside while m_packs is emptied and filled again. In types mode
        // it is left as it was.
        const auto known = std::exchange(m_packs, {});
        for (const auto& pack : Media::packsFor(document->getDocType())) {
            const wxString& name = pack->info().name;
            m_packs[name] = pack->reference().location;
            const int index = m_combo->Append(name);
            // The first pack with an unknown name wins. If A and C were known and the list is now
            // A, B, C, B is selected at index 1.
            if (showNewPack && selected == wxNOT_FOUND && !known.contains(name)) selected = index;
        }
    }
    // With nothing new, selected is still -1 and becomes 0. An empty combo has no entry 0, hence
    // the test.
    if (m_combo->GetCount() > 0) m_combo->SetSelection(std::max(0, selected));
    showItems(true);
}

void EmbellishmentPanel::selectEntry(const wxString& name) {
    // The name is sought only among the entries of the current mode: with types listed, the name
    // of a pack isn't found, and both combo and grid stay as they are.
    if (m_combo->SetStringSelection(name)) showItems(true);
}

void EmbellishmentPanel::showItems(bool toTop) {
    const auto document = windowDocument();
    const wxString name = m_combo->GetStringSelection();
    Media::Store::Items items;
    // Without a selected entry the list stays empty, which also empties the grid.
    if (m_combo->GetSelection() != wxNOT_FOUND) {
        // In packs mode the combo's names come from m_packs, so the lookup finds an entry rather
        // than adding one. Only this branch takes account of lockApplyBackgroundToPage.
        items = m_mode == types ? Media::itemsOfCategory(name, document->getDocType())
                                : Media::itemsOfPack(m_packs[name], document->getDocType(),
                                                     !document->lockApplyBackgroundToPage);
    }
    m_grid->setItems(items, toTop);
}

}  // namespace Ov
