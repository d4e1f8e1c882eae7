#pragma once

#include "app/widgets/progressbarpanel.h"
#include "engine/templates/itemgroups.h"
#include "engine/values/frametype.h"

namespace Ov {

class CanvasPanel;
class ColourButton;
class ColourChoiceDialog;
class ColourChoiceEvent;
class ComboBox;
class EditedSpread;
class FrameDisplay;

/// The Frames page of the left panel. Its keyline settings follow the selected photo while that has a
/// keyline, and are the page's own otherwise.
class FramePanel : public ProgressBarPanel, public SwitchObject {
public:
    enum Id {
        category = 10188,
        framesMenu = 10203,
        applyToSelected = 10207,
        applyToLayout = 10208,
        applyToBook = 10209,
        setAsDefault = 10210,
        thickness = 10212,
        colour = 10213,
    };

    FramePanel(wxWindow* parent, CanvasPanel& canvasPanel);
    void onSwitch() override;

    FrameDisplay* getGrid() const { return m_grid; }
    void refreshGrid();
    void reload();
    /// After an installation: shows the first new category.
    void reloadContent();
    void selectCategory(const wxString& name);

    /// As the controls show it; no frame for a thickness of 0.
    FrameType getKeylineFrameType() const;

private:
    void addKeylineRows(wxSizer& rows);
    void bindMenu();
    void showMenu(wxCommandEvent& event);
    void showFrames(bool reset);

    bool followsSelection() const;
    void showKeyline(const FrameType& keyline);
    void changeKeyline(const FrameType& keyline);
    void onUpdateKeyline(wxUpdateUIEvent& event);
    void onThicknessChanged(wxCommandEvent& event);
    void onKeylineColourButton(wxCommandEvent& event);
    void onColourDialogClosed(ColourChoiceEvent& event);
    void onSetAsDefault(wxCommandEvent& event);

    CanvasPanel& m_canvasPanel;
    EditedSpread& m_spread;
    Media::ItemGroups m_categories;
    FrameType m_ownKeyline;
    FrameType m_shownKeyline;
    bool m_listsOddThickness = false;  // the box's last entry is a photo's, and none of its own
    FrameDisplay* m_grid;
    ComboBox* m_categoryCombo;
    ComboBox* m_thicknessCombo;
    ColourButton* m_colourButton;
    ColourChoiceDialog* m_colourDialog = nullptr;
};

}  // namespace Ov
