/*
 * Puts a photo count and a mirror button above a template grid that is given no store. Either
 * control sends a complete new filter to the grid, always from the top, but without a store the
 * grid has no templates to show.
 */
#include "app/panels/templates/themepanel.h"

#include <wx/sizer.h>
#include <wx/tglbtn.h>

#include "app/panels/templates/grid.h"
#include "app/widgets/combobox.h"
#include "app/widgets/pagerows.h"
#include "app/widgets/switchbitmaptogglebutton.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov::Theme {

Panel::Panel(wxWindow* parent, EditedSpread& spread) : SizerWindow(parent, wxID_ANY) {
    auto* rows = new wxBoxSizer(wxVERTICAL);
    wxSizer& row = addRow(*rows);
    // The list runs from 1 to the maximum: a maximum of 3 gives "1", "2" and "3".
    std::vector<wxString> counts;
    for (int count = 1; count <= AppSettings::getInstance().getMaxPhotosPerPage(); ++count)
        counts.push_back(translate("%d", count));
    ComboBox* combo = addCombo(*this, row, photoCount);
    fillGroupCombo(*combo, counts);
    m_count = combo;
    m_mirror = new SwitchBitmapToggleButton(this, mirror, "panel-templates-mirror-r.png",
                                            "panel-templates-mirror-l.png", SwitchColourId::leftPanel,
                                            translate("Mirror templates"));
    row.Add(m_mirror, wxSizerFlags().CentreVertical());
    m_grid = new Template::Grid(this, nullptr, spread);
    rows->Add(m_grid, wxSizerFlags(1).Expand());
    SetSizer(rows);
    Bind(wxEVT_COMBOBOX, &Panel::onFilterChanged, this, photoCount);
    Bind(wxEVT_TOGGLEBUTTON, &Panel::onFilterChanged, this, mirror);
}

bool Panel::isMirrorTemplates() const {
    return m_mirror->getValue();
}

void Panel::onFilterChanged(wxCommandEvent&) {
    // The selected index itself serves as the count, so index 0 means any number and the entry for
    // n photos has to stand at index n. "All" lets every category pass, which leaves the count as
    // the only condition.
    m_grid->setFilter({m_count->GetSelection(), translate("All"), isMirrorTemplates()}, true);
}

}  // namespace Ov::Theme
