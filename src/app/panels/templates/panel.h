#pragma once

#include "app/widgets/sizerwindow.h"
#include "engine/templates/store.h"

class wxSpinCtrl;

namespace Ov {
class CanvasPanel;
class ComboBox;
class SwitchBitmapToggleButton;
}  // namespace Ov

namespace Ov::Template {

class Grid;

/// The Templates sub-tab: the grid, and its filter by category, number of photos and side.
class Panel : public SizerWindow, public SwitchObject {
public:
    enum Id { category = 10189, photoCount = 10190, mirror = 10191 };
    static constexpr int ofCurrentPage = -1;

    Panel(wxWindow* parent, CanvasPanel& canvasPanel);
    void onSwitch() override;

    Grid* getGrid() const { return m_grid; }
    const Store& getStore() const { return m_store; }
    wxString getFilterName() const;
    bool isMirrorTemplates() const;

    /// Those for so many photos. The grid keeps its place while the number stays.
    void showTemplatesForPage(int count = ofCurrentPage);
    /// Begins with "All" again.
    void onDocumentChanged();
    /// After templates were saved or deleted, or the product has changed.
    void reloadTemplates();
    /// After an installation: shows the last new category.
    void reloadContent();
    void selectCategory(const wxString& name);

private:
    void addFilterRows(wxSizer& rows);
    void selectTemplates();
    /// Adds the store's categories that it lacks, and answers the last of them.
    wxString completeFilterCombo();
    void applyFilter(bool reset);
    void onPhotoCountText(wxCommandEvent& event);

    CanvasPanel& m_canvasPanel;
    Store m_store;
    Grid* m_grid;
    ComboBox* m_filterCombo = nullptr;  // only where the partner offers cards
    wxWindow* m_countLabel;
    wxSpinCtrl* m_count;
    SwitchBitmapToggleButton* m_mirror;
};

}  // namespace Ov::Template
