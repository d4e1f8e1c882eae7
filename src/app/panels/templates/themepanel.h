#pragma once

#include "app/widgets/sizerwindow.h"

class wxComboBox;

namespace Ov {
class EditedSpread;
class SwitchBitmapToggleButton;
}  // namespace Ov
namespace Ov::Template {
class Grid;
}

namespace Ov::Theme {

/// The templates of a theme. No theme can be chosen, so it stays hidden and its grid has no store.
class Panel : public SizerWindow {
public:
    enum Id { photoCount = 10195, mirror = 10196 };

    Panel(wxWindow* parent, EditedSpread& spread);

    Template::Grid* getGrid() const { return m_grid; }
    bool isMirrorTemplates() const;

private:
    void onFilterChanged(wxCommandEvent& event);

    wxComboBox* m_count;
    SwitchBitmapToggleButton* m_mirror;
    Template::Grid* m_grid;
};

}  // namespace Ov::Theme
