#pragma once

#include <map>

#include "app/widgets/progressbarpanel.h"

namespace Ov {

class ComboBox;
class EmbellishmentDisplay;
class SwitchBitmapButton;

/// The Embellishments page of the left panel: what the packs hold, by pack or by type.
class EmbellishmentPanel : public ProgressBarPanel, public SwitchObject {
public:
    enum Id { search = 10223, packages = 10225, types = 10226 };

    explicit EmbellishmentPanel(wxWindow* parent);
    void onSwitch() override;

    EmbellishmentDisplay* getGrid() const { return m_grid; }
    /// For another project, skin or installation; a pack that wasn't listed before is shown.
    void reload() { fillCombo(true); }
    /// Keeps the scroll position.
    void refreshGrid() { showItems(false); }
    void selectEntry(const wxString& name);

private:
    void setMode(Id mode);
    void fillCombo(bool showNewPack);
    void showItems(bool toTop);

    Id m_mode = packages;
    std::map<wxString, wxString> m_packs;  // their references by their names
    SwitchBitmapButton* m_packagesButton;
    SwitchBitmapButton* m_typesButton;
    ComboBox* m_combo;
    EmbellishmentDisplay* m_grid;
};

}  // namespace Ov
