/*
 * Builds a scrolling column of titled sections with photo effects, command buttons and check boxes
 * for the selected items and the page. Buttons carry command ids and their events pass on to the
 * parent windows, while check boxes either change a setting here or are turned into menu commands
 * for the top-level window. Both give the focus back to the canvas first. The helpers append to
 * the one column, so the order of calls in the constructor is the order on screen.
 */
#include "app/panels/tools/imageeffectspanel.h"

#include <wx/checkbox.h>
#include <wx/scrolwin.h>
#include <wx/sizer.h>

#include "app/layout/canvaspanel.h"
#include "app/panels/tools/photoeffectssection.h"
#include "app/panels/tools/toolbuttons.h"
#include "app/widgets/commandid.h"
#include "app/widgets/mainwindow.h"
#include "app/widgets/switchcheckbox.h"
#include "engine/editing/queries.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

using namespace CommandId;

namespace {

constexpr int scrollStep = 10;  // pixels

wxSizerFlags indented() {
    return wxSizerFlags().Border(wxLEFT | wxRIGHT, Tools::margin);
}

}  // namespace

ImageEffectsPanel::ImageEffectsPanel(wxWindow* parent, CanvasPanel& canvasPanel)
    : SizerWindow(parent, wxID_ANY), m_canvasPanel(canvasPanel) {
    auto* scroller = new wxScrolledCanvas(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxVSCROLL);
    // The scrolled area refuses the focus, so a click on it doesn't take the keyboard for
    // scrolling.
    scroller->SetCanFocus(false);
    m_content = new SizerWindow(scroller, wxID_ANY);
    auto* column = new wxBoxSizer(wxVERTICAL);
    m_content->SetSizer(column);
    const wxSizerFlags checkBoxLine = wxSizerFlags().Border(wxLEFT, Tools::margin + 3);

    addTitle("Photo");
    column->Add(makeCheckBox(enhanced, "Auto Enhance", {}), checkBoxLine);
    column->AddSpacer(4);
    m_effects = new PhotoEffectsSection(m_content, canvasPanel);
    column->Add(m_effects, indented());

    addTitle("Rotate and layers");
    addButtons(
        {{rotateLeft, resetRotation, rotateRight, bringToFront, bringForward, sendBackward, sendToBack}});

    addTitle("Align to page");
    // The three rows mirror the places on the page, with corners and edges around the centre. The
    // 0 leaves a gap before the two commands that centre in one direction only.
    addButtons({{alignToPageTopLeft, alignToPageTop, alignToPageTopRight},
                {alignToPageLeft, centreOnPage, alignToPageRight, 0, centreOnPageHorizontally,
                 centreOnPageVertically},
                {alignToPageBottomLeft, alignToPageBottom, alignToPageBottomRight}});
    m_adjustAsGroup = makeCheckBox(adjustAsGroupId, "Adjust selection as a group",
                                   translate("Adjust position of selected items as a group"));
    m_adjustAsGroup->setValue(AppSettings::getInstance().getAdjustSelectionAsGroup());
    // The box is enabled only while the layout is shown and several items of one region are
    // selected. The main window may be null, which disables it too.
    m_adjustAsGroup->Bind(wxEVT_UPDATE_UI, [this](wxUpdateUIEvent& event) {
        const MainWindow* window = MainWindow::get();
        event.Enable(window && window->isLayoutShown() &&
                     selectionHasSeveralInOneRegion(m_canvasPanel.getSpread()));
    });
    column->AddSpacer(4);
    column->Add(m_adjustAsGroup, checkBoxLine);

    addTitle("Relative align");
    addButtons({{alignLeft, centreHorizontally, alignRight, alignTop, centreVertically, alignBottom}});

    addTitle("Size");
    addButtons(
        {{fillPage, fitPage, fillSafeArea, fitSafeArea, setAsBackground, spanPages},
         {sizeToLargest, sizeToSmallest, sizeToWidest, sizeToNarrowest, sizeToTallest, sizeToShortest}});

    addTitle("Page");
    // addButtons() answers its last row, so the check box can join the same line. The closing 0
    // keeps a gap between it and the buttons.
    wxSizer* const lastRow = addButtons({{snapAll, mirrorLayout, 0}});
    m_snapDragging = makeCheckBox(snapDragging, "Snap-dragging", Tools::describeCommand(this, snapDragging));
    m_snapDragging->setValue(AppSettings::getInstance().getSnapDraggingState());
    lastRow->Add(m_snapDragging, wxSizerFlags().CentreVertical());
    column->AddSpacer(Tools::margin);

    scroller->SetSizer(new wxBoxSizer(wxVERTICAL));
    scroller->GetSizer()->Add(m_content, wxSizerFlags(1).Expand());
    // A horizontal rate of 0 allows vertical scrolling only.
    scroller->SetScrollRate(0, scrollStep);
    // The width must be that of the whole column, as nothing scrolls sideways; it is measured here
    // because all sections are in place by now. The height may shrink to one cell, and the rest is
    // reached by scrolling.
    scroller->SetMinSize({column->GetMinSize().x, Tools::cell});
    SetSizer(new wxBoxSizer(wxVERTICAL));
    GetSizer()->Add(scroller, wxSizerFlags(1).Expand());
    // Needs the content and its scrolling parent, so it can't run earlier.
    ImageEffectsPanel::onSwitch();

    // The sliders pass the wheel on.
    m_effects->setWheelHandler([scroller](wxMouseEvent& event) { scroller->HandleOnMouseWheel(event); });
    Bind(wxEVT_CHECKBOX, &ImageEffectsPanel::onCheckBox, this);
    Bind(wxEVT_BUTTON, [this](wxCommandEvent& event) {
        m_canvasPanel.SetFocus();
        // Without Skip() the event would end here and the button's command wouldn't reach the
        // parent windows.
        event.Skip();
    });
}

// A gap goes above each section but the first, which finds the column still empty.
void ImageEffectsPanel::addTitle(const char* title) {
    wxSizer* const column = m_content->GetSizer();
    if (!column->IsEmpty()) column->AddSpacer(5);
    m_content->addBorderedSection(column, translate(title), Tools::textStyle,
                                  SwitchColourId::rightPanelSectionTitle);
}

// Each inner list makes a line and each 0 in it an empty space one cell wide, so {a, 0, b} puts b
// in the third place. The result is the line added last, or null for an empty list; the column
// owns the lines.
wxSizer* ImageEffectsPanel::addButtons(std::initializer_list<std::initializer_list<int>> rows) {
    wxSizer* line = nullptr;
    for (const auto& commands : rows) {
        line = new wxBoxSizer(wxHORIZONTAL);
        // An id of 0 stands for a gap and must not be used for a real command.
        for (const int command : commands)
            command ? line->Add(Tools::makeCommandButton(m_content, command)) : line->AddSpacer(Tools::cell);
        m_content->GetSizer()->Add(line, indented());
    }
    return line;
}

SwitchCheckBox* ImageEffectsPanel::makeCheckBox(int id, const char* label, const wxString& toolTip) {
    return new SwitchCheckBox(m_content, id, translate(label), toolTip, Tools::textStyle, Tools::ground);
}

void ImageEffectsPanel::onCheckBox(wxCommandEvent& event) {
    m_canvasPanel.SetFocus();
    // This box has no menu item; its state goes straight into the settings.
    if (event.GetId() == adjustAsGroupId)
        return AppSettings::getInstance().setAdjustSelectionAsGroup(event.IsChecked());
    // The other two are items of the menus.
    wxCommandEvent command(wxEVT_MENU, event.GetId());
    // The new state travels in the event's integer, from which IsChecked() reads it. A handler can
    // thus treat the command like a ticked menu item.
    command.SetInt(event.GetInt());
    // Sent to the top-level window directly, so the windows in between don't see the menu command.
    wxGetTopLevelParent(this)->ProcessWindowEvent(command);
}

bool ImageEffectsPanel::isAdjustAsGroup() const {
    return m_adjustAsGroup->getValue();
}

// Changes only the box; the setting isn't written here.
void ImageEffectsPanel::setSnapDragging(bool on) {
    m_snapDragging->setValue(on);
}

void ImageEffectsPanel::endSliding() {
    m_effects->endSliding();
}

void ImageEffectsPanel::onSwitch() {
    // The three windows lie inside one another and each has its own background, so all must be
    // recoloured. The scroller isn't kept as a member and is found as the content's parent.
    for (wxWindow* window : std::initializer_list<wxWindow*>{this, m_content->GetParent(), m_content})
        window->SetBackgroundColour(getColour(Tools::ground));
    Refresh();
}

}  // namespace Ov
