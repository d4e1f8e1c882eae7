/*
 * Surrounds the grid of layouts with its buttons, gauge and option, and decides when a new run is
 * due. Becoming visible, a change of the page and the mouse entering the grid lead to
 * refreshIfShown(), which runs only for a changed page. Redraw, Randomize and the option in the
 * menu force a run. All of them pass through generate(), which adds the current page and the
 * settings.
 */
#include "app/sort/acepanel.h"

#include <wx/menu.h>
#include <wx/sizer.h>

#include "app/widgets/controlevent.h"
#include "app/widgets/pagerows.h"
#include "app/widgets/staticbitmap.h"
#include "app/widgets/switchbitmapbutton.h"
#include "app/widgets/switchstaticbitmap.h"
#include "engine/editing/editedspread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

using Run = ACEDisplay::Run;

constexpr SwitchColourId panelColour = SwitchColourId::leftPanel;

}  // namespace

ACEPanel::ACEPanel(wxWindow* parent, EditedSpread& spread)
    : ProgressBarPanel(parent, wxID_ANY), m_spread(spread) {
    const wxSizerFlags wide = wxSizerFlags().Expand();
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(makeButtonRow(), wide);
    addSeparator(*this, *sizer);
    sizer->Add(makeWarningNote(this, translate("Text, Embellishments & Spanned images are excluded")));
    addSeparator(*this, *sizer);
    sizer->Add(m_gauge, wide);
    // Hidden until the display reports a run through showProgressGauge().
    m_gauge->Hide();
    m_display = new ACEDisplay(this, spread);
    sizer->Add(m_display, wxSizerFlags(1).Expand());
    SetSizer(sizer);
    onSwitch();

    bindAction(*this, wxEVT_BUTTON, redrawButton, [this] { generate(Run::always); });
    bindAction(*this, wxEVT_BUTTON, randomizeButton, [this] { generate(Run::withRandomSizes); });
    bindAction(*this, wxEVT_BUTTON, stopButton, [this] { m_display->cancel(); });
    // Asked again in idle time, so Stop goes dim by itself when a run ends.
    Bind(
        wxEVT_UPDATE_UI, [this](wxUpdateUIEvent& event) { event.Enable(m_display->isGenerating()); },
        stopButton);
    Bind(
        wxEVT_MENU,
        [this](wxCommandEvent& event) {
            m_checkResolution = event.IsChecked();
            // The option is no part of what Run::ifChanged compares, so the run has to be forced.
            generate(Run::always);
        },
        reduceLowResolution);
    // A proposal holds the whole page. Whatever changed that without telling, none may take it back.
    m_display->Bind(wxEVT_ENTER_WINDOW, [this](wxMouseEvent& event) {
        // With the button down the user may be dragging a layout, and a new run would clear the
        // grid beneath it.
        if (!event.LeftIsDown()) refreshIfShown();
        event.Skip();
    });
}

wxSizer* ACEPanel::makeButtonRow() {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    const auto add = [&](int id, const char* image, const char* label, const char* toolTip, int border) {
        row->Add(new SwitchBitmapButton(this, id, image, "", "", translate(label), translate(toolTip),
                                        SwitchTextStyleId::leftPanel, panelColour),
                 wxSizerFlags().Border(wxLEFT, border));
    };
    add(redrawButton, "panel-ace-redraw.png", "Redraw", "Redraw", 5);
    add(randomizeButton, "panel-ace-randomise.png", "Randomize", "Randomize", 2);
    add(stopButton, "panel-ace-stop.png", "Stop", "Stop ACE", 2);
    return row;
}

void ACEPanel::onSwitch() {
    SetBackgroundColour(getColour(panelColour));
    Refresh();
}

bool ACEPanel::Show(bool show) {
    const bool changed = ProgressBarPanel::Show(show);
    // Only when the visibility has really changed; showing a visible panel again starts nothing.
    if (changed) refreshIfShown();
    return changed;
}

void ACEPanel::refreshIfShown() {
    // IsShown() speaks of this window alone, so the parent is asked too: on a hidden page the
    // panel still counts as shown, and would compute layouts that nobody sees.
    if (IsShown() && GetParent()->IsShown()) generate(Run::ifChanged);
}

void ACEPanel::generate(Run run) {
    // The count is read anew for each run. A changed setting does not start one by itself, as
    // Run::ifChanged looks only at the page.
    m_display->generate(m_spread.getCurrentPageIndex(), run,
                        {.wanted = AppSettings::getInstance().getAutoLayoutPreviewCount(),
                         .checkResolution = m_checkResolution,
                         .gridFirst = true});
}

void ACEPanel::showMenu(const wxWindow& button) {
    wxMenu menu;
    // The menu is made afresh each time, so the tick comes from m_checkResolution. The choice
    // arrives in the handler bound in the constructor, because the menu pops up on this panel.
    menu.AppendCheckItem(reduceLowResolution, translate("Reduce size of low resolution photos"))
        ->Check(m_checkResolution);
    PopupMenu(&menu, ScreenToClient(button.GetScreenRect().GetBottomLeft()));
}

}  // namespace Ov
