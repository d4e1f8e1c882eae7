#pragma once

#include "app/library/librarypanelbase.h"
#include "engine/templates/itemgroups.h"

namespace Ov {

class CanvasPanel;
class ComboBox;
class Library;

/// The Backgrounds page of the left panel: those of all packages, in the grid that photos have.
class BackgroundPanel : public LibraryPanelBase, public SwitchObject {
public:
    enum Id { filter = 10187, backgroundsMenu = 10201, applyToAllLayouts = 10202 };

    BackgroundPanel(wxWindow* parent, CanvasPanel& canvasPanel);
    void onSwitch() override;
    void setHideUsed(bool) override {}

    Library* getLibrary() const { return m_library; }
    /// Shows "All" that suits the project.
    void onDocumentOpened() { showGroup({}); }
    void reload();
    /// After an installation: shows the first new group.
    void reloadContent();
    void selectGroup(const wxString& name);
    void stopWork();

private:
    void showGroup(const wxString& name);
    void showFilter();
    void onFilterCombo(wxCommandEvent& event);
    void onMenuButton(wxCommandEvent& event);
    void onApplyToAllLayouts(wxCommandEvent& event);

    CanvasPanel& m_canvasPanel;
    Media::ItemGroups m_catalogue;
    ComboBox* m_filter;
    Library* m_library;
};

}  // namespace Ov
