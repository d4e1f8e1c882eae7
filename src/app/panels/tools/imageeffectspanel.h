#pragma once

#include "app/widgets/sizerwindow.h"

namespace Ov {

class CanvasPanel;
class PhotoEffectsSection;
class SwitchCheckBox;

/// The Tools page: a photo's colours, and buttons for arranging objects. The buttons send the commands of the
/// main window, which also enables them.
class ImageEffectsPanel : public SizerWindow, public SwitchObject {
public:
    static constexpr int adjustAsGroupId = 10359;

    /// The main window has its menus by now: the tool tips are their words.
    ImageEffectsPanel(wxWindow* parent, CanvasPanel& canvasPanel);

    bool isAdjustAsGroup() const;
    /// Sends nothing.
    void setSnapDragging(bool on);
    /// Before any other command: what a slider has done so far becomes its step of undo.
    void endSliding();
    void onSwitch() override;

private:
    void addTitle(const char* title);
    /// Rows of buttons on the page's grid; 0 leaves a place free.
    wxSizer* addButtons(std::initializer_list<std::initializer_list<int>> rows);
    SwitchCheckBox* makeCheckBox(int id, const char* label, const wxString& toolTip);
    void onCheckBox(wxCommandEvent& event);

    CanvasPanel& m_canvasPanel;
    SizerWindow* m_content;
    PhotoEffectsSection* m_effects;
    SwitchCheckBox* m_adjustAsGroup;
    SwitchCheckBox* m_snapDragging;
};

}  // namespace Ov
