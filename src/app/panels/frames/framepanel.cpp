/*
 * Offers frames by category and lets the user set the colour and thickness of a keyline, the plain
 * line that has its own cell in the grid. Two keylines are kept: m_ownKeyline is the panel's own
 * setting, and m_shownKeyline is what the controls display. While the selected photo has a
 * keyline, the controls follow that photo and changes go to it; otherwise they show and change the
 * panel's own. onUpdateKeyline() keeps this up to date from UI update events, so showKeyline()
 * must be cheap when nothing has changed.
 */
#include "app/panels/frames/framepanel.h"

#include <wx/notebook.h>
#include <wx/sizer.h>

#include "app/dialogs/colour/colourchoicedialog.h"
#include "app/layout/canvaspanel.h"
#include "app/panels/frames/framedisplay.h"
#include "app/widgets/colourbutton.h"
#include "app/widgets/combobox.h"
#include "app/widgets/controlevent.h"
#include "app/widgets/pagerows.h"
#include "app/widgets/safegauge.h"
#include "engine/commands/editactions.h"
#include "engine/core/texts.h"
#include "engine/editing/queries.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

/// The thicker the line, the larger the steps.
wxArrayString thicknessChoices() {
    // With a step of 0.5 and a maximum of 10 this gives 0.5, 1, 1.5, 2, then 3, 4, 5, then 7 and
    // 9. The next would be 11, so the maximum itself isn't always listed.
    const double step = AppSettings::getInstance().getKeylineFrameThicknessStep();
    const double most = AppSettings::getInstance().getMaxKeylineFrameThickness();
    wxArrayString choices;
    // A step of zero would never reach the maximum; the test for it leaves the list empty instead.
    for (double width = step; step > 0 && width <= most; width += step * (width < most / 5   ? 1
                                                                          : width < most / 2 ? 2
                                                                                             : 4))
        choices.push_back(doubleToString(width, 2));
    return choices;
}

}  // namespace

FramePanel::FramePanel(wxWindow* parent, CanvasPanel& canvasPanel)
    : ProgressBarPanel(parent, wxID_ANY),
      m_canvasPanel(canvasPanel),
      m_spread(canvasPanel.getSpread()),
      m_ownKeyline(AppSettings::getInstance().getInitialKeylineFrameColour(),
                   AppSettings::getInstance().getInitialKeylineFrameThickness()) {
    auto* rows = new wxBoxSizer(wxVERTICAL);
    addTitleRow(*this, *rows, "FRAMES", framesMenu, "Frames menu");
    wxSizer& viewRow = addRow(*rows);
    addLabel(*this, viewRow, "View");
    m_categoryCombo = addCombo(*this, viewRow, category);
    addSeparator(*this, *rows);
    addKeylineRows(*rows);
    m_grid = new FrameDisplay(this, m_gauge, m_spread, {});
    rows->Add(m_gauge, wxSizerFlags().Expand());
    rows->Add(m_grid, wxSizerFlags(1).Expand());
    SetSizer(rows);
    FramePanel::onSwitch();
    // Needs the combo, the colour button and the grid, so it comes after all three have been made.
    showKeyline(m_ownKeyline);
    reload();

    bindMenu();
    Bind(wxEVT_NOTEBOOK_PAGE_CHANGED, [this](wxBookCtrlEvent&) { refreshGrid(); });
    bindAction(*this, wxEVT_COMBOBOX, category, [this] {
        showFrames(true);
        returnFocusTo(m_canvasPanel);
    });
    Bind(wxEVT_COMBOBOX, &FramePanel::onThicknessChanged, this, thickness);
    Bind(wxEVT_BUTTON, &FramePanel::onKeylineColourButton, this, colour);
    // The two ids are the ends of a range, so thickness must not be greater than colour.
    Bind(wxEVT_UPDATE_UI, &FramePanel::onUpdateKeyline, this, thickness, colour);
    Bind(EVT_COLOUR_CHOICE, &FramePanel::onColourDialogClosed, this);
}

void FramePanel::onSwitch() {
    SetBackgroundColour(getColour(SwitchColourId::leftPanel));
}

// ---- The frames on offer

void FramePanel::showFrames(bool reset) {
    // No selection (-1) is treated like entry 0, which stands for all categories.
    const bool all = m_categoryCombo->GetSelection() <= 0;
    m_grid->refreshForSelection(
        all ? m_categories.getAll() : m_categories.getGroup(m_categoryCombo->GetStringSelection()), reset);
}

void FramePanel::refreshGrid() {
    showFrames(false);
}

void FramePanel::reload() {
    m_categories = Media::ItemGroups::ofFrames(Media::Store::instance().getFrameItems());
    fillGroupCombo(*m_categoryCombo, m_categories.getNames(m_spread.getDocument().getDocType()));
    showFrames(true);
}

void FramePanel::reloadContent() {
    // Both must be copied before reload(), which replaces the categories and refills the combo.
    const Media::ItemGroups older = m_categories;
    const wxString shown = m_categoryCombo->GetStringSelection();
    reload();
    const wxString added = m_categories.findFirstNewGroup(older);
    // If the category shown before no longer exists, selectCategory() does nothing and what
    // reload() has chosen stays.
    selectCategory(added.empty() ? shown : added);
}

void FramePanel::selectCategory(const wxString& name) {
    if (m_categoryCombo->SetStringSelection(name)) showFrames(true);
}

// ---- The menu

void FramePanel::bindMenu() {
    Bind(wxEVT_BUTTON, &FramePanel::showMenu, this, framesMenu);
    bindAction(*this, wxEVT_MENU, applyToSelected, [this] { m_grid->applyToSelectedPhotos(); });
    bindAction(*this, wxEVT_MENU, applyToLayout, [this] { m_grid->applyToAllPhotosInLayout(); });
    bindAction(*this, wxEVT_MENU, applyToBook, [this] { m_grid->applyToAllPhotosInBook(); });
    Bind(wxEVT_MENU, &FramePanel::onSetAsDefault, this, setAsDefault);
    const auto update = [this](wxUpdateUIEvent& event) {
        // Every entry needs a selected frame; the one for selected photos also needs photos that
        // can take or lose a frame.
        event.Enable(m_grid->getSelectionCount() > 0 &&
                     (event.GetId() != applyToSelected || selectionCanAddOrDeleteFrame(m_spread)));
    };
    Bind(wxEVT_UPDATE_UI, update, framesMenu);
    // Covers all ids from the first to the last, so the other two entries must lie between them in
    // the enum.
    Bind(wxEVT_UPDATE_UI, update, applyToSelected, setAsDefault);
}

void FramePanel::showMenu(wxCommandEvent&) {
    wxMenu menu;
    menu.Append(applyToSelected, translate("Apply to selected photos"));
    menu.Append(applyToLayout, translate("Apply to all photos in layout"));
    menu.Append(applyToBook, translate("Apply to all photos in all layouts"));
    menu.AppendSeparator();
    menu.Append(setAsDefault, translate("Set as default"));
    popUpBeside(*FindWindow(framesMenu), menu);
}

void FramePanel::onSetAsDefault(wxCommandEvent&) {
    const FrameWorkItem* item = m_grid->getSelectedFrameItem();
    if (!item) return;
    AppSettings::getInstance().setDefaultFrame(item->getFrameType());
    // Without this, the controls would fall back to the earlier keyline at the next update once no
    // photo with a keyline is selected.
    if (m_grid->isKeylineSelected()) m_ownKeyline = m_shownKeyline;
}

// ---- The keyline

void FramePanel::addKeylineRows(wxSizer& rows) {
    addLabel(*this, addRow(rows), "Keyline settings:");
    wxSizer& row = addRow(rows);
    addLabel(*this, row, "Thickness");
    m_thicknessCombo = addCombo(*this, row, thickness);
    // The regular choices are set once; showKeyline() adds at most one more at the end.
    m_thicknessCombo->Set(thicknessChoices());
    row.AddSpacer(4);
    addLabel(*this, row, "Colour");
    m_colourButton = new ColourButton(this, colour, m_ownKeyline.colour, wxDefaultPosition, wxSize(20, 20));
    row.Add(m_colourButton, wxSizerFlags().CentreVertical().Border(wxLEFT, 6));
    addSeparator(*this, rows);
}

FrameType FramePanel::getKeylineFrameType() const {
    // A thickness of 0 means no line, so it gives the same frame as "No frame".
    return m_shownKeyline.width > 0 ? FrameType(m_shownKeyline.colour, m_shownKeyline.width) : FrameType();
}

bool FramePanel::followsSelection() const {
    return getSelectedKeylineFrame(m_spread).style == FrameType::keyline;
}

void FramePanel::showKeyline(const FrameType& keyline) {
    // Update events arrive constantly, and without this return each would rewrite the combo. The
    // exchange has already stored the new value, which getKeylineFrameType() needs below.
    if (keyline == std::exchange(m_shownKeyline, keyline)) return;
    // The box shows only what it lists.
    if (m_listsOddThickness) m_thicknessCombo->Delete(m_thicknessCombo->GetCount() - 1);
    // Must have the two decimals of thicknessChoices(), or FindString() would miss listed values.
    // If a photo has 0.75 and the list doesn't, "0.75" is appended; when 1 is shown next, that
    // last entry is deleted again.
    const wxString width = doubleToString(keyline.width, 2);
    m_listsOddThickness = m_thicknessCombo->FindString(width) == wxNOT_FOUND;
    if (m_listsOddThickness) m_thicknessCombo->Append(width);
    m_thicknessCombo->SetStringSelection(width);
    m_colourButton->setColour(keyline.colour);
    // Passes on the converted frame, so the keyline's cell shows no line when the thickness is 0.
    m_grid->setKeyline(getKeylineFrameType());
}

void FramePanel::changeKeyline(const FrameType& keyline) {
    // Has to come first: the frame applied below is made from m_shownKeyline, which is set here.
    showKeyline(keyline);
    if (followsSelection()) {
        applyFrameToSelection(m_spread, getKeylineFrameType());
    } else {
        // Otherwise the next update event would put the old setting back into the controls.
        m_ownKeyline = keyline;
    }
}

void FramePanel::onUpdateKeyline(wxUpdateUIEvent& event) {
    // A hidden panel isn't kept up to date; it catches up with the first update event after it
    // appears.
    if (!IsShownOnScreen()) return;
    const bool follows = followsSelection();
    // The controls are of use in two cases: a photo with a keyline is selected, or the keyline's
    // cell is.
    event.Enable(follows || m_grid->isKeylineSelected());
    showKeyline(follows ? getSelectedKeylineFrame(m_spread) : m_ownKeyline);
}

void FramePanel::onThicknessChanged(wxCommandEvent&) {
    double width = 0;
    stringToDouble(m_thicknessCombo->GetStringSelection(), width);
    // The colour is taken from what is shown, so that only the thickness changes.
    changeKeyline({m_shownKeyline.colour, width});
}

void FramePanel::onKeylineColourButton(wxCommandEvent&) {
    // The dialog is modeless, so the button can be clicked again while it is open; a second one
    // isn't made.
    if (m_colourDialog) return;
    m_colourDialog = new ColourChoiceDialog(wxGetTopLevelParent(this), translate("Keyline Colour"),
                                            translate("Select the colour for your keyline frame."),
                                            m_shownKeyline.colour, true, this);
    m_colourDialog->Show();
}

void FramePanel::onColourDialogClosed(ColourChoiceEvent& event) {
    if (!m_colourDialog) return;
    // The colour must be read before the dialog is destroyed. Closing it in another way leaves the
    // keyline alone.
    if (event.GetId() == wxID_OK)
        changeKeyline({OvColour(m_colourDialog->getColour()), m_shownKeyline.width});
    // The pointer is cleared so that the button can open a new dialog. Destroy() rather than
    // delete, because wxWidgets may still have events pending for the window.
    std::exchange(m_colourDialog, nullptr)->Destroy();
    wxGetTopLevelParent(this)->Raise();
}

}  // namespace Ov
