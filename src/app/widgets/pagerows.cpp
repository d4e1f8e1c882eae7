/*
 * Builds a side panel's page row by row: a title with a separator below, then rows that take
 * labels and combo boxes. A row is added to the page's sizer before it is returned, so callers
 * only fill it, from left to right. The widgets are children of the page, not of the row.
 */
#include "app/widgets/pagerows.h"

#include <wx/sizer.h>

#include "app/widgets/combobox.h"
#include "app/widgets/mainwindow.h"
#include "app/widgets/switchbitmapbutton.h"
#include "app/widgets/switchstaticbitmap.h"
#include "app/widgets/switchstatictext.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

constexpr SwitchColourId ground = SwitchColourId::leftPanel;
constexpr int margin = 6;

}  // namespace

wxSizer& addPageTitle(SizerWindow& page, wxSizer& rows, const char* title, SwitchColourId colour) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    rows.Add(row, wxSizerFlags().Expand());
    page.addStaticText(row, wxID_ANY, translate(title), SwitchTextStyleId::panelTitle, colour,
                       wxLEFT | wxTOP | wxBOTTOM, margin);
    addSeparator(page, rows, colour);
    return *row;
}

SwitchBitmapButton* addTitleRow(SizerWindow& page, wxSizer& rows, const char* title, int menuId,
                                const char* menuToolTip) {
    wxSizer& row = addPageTitle(page, rows, title, ground);
    row.AddStretchSpacer();
    // Without a menu there is no button, and callers get null.
    if (menuId == wxID_NONE) return nullptr;
    auto* button =
        new SwitchBitmapButton(&page, menuId, "panel-menu-button.png", "", "", "", translate(menuToolTip),
                               SwitchTextStyleId::leftPanel, ground, wxBORDER_NONE);
    // A hidden button keeps its place, so the row's layout stays the same.
    row.Add(button, wxSizerFlags().ReserveSpaceEvenIfHidden());
    return button;
}

void addSeparator(SizerWindow& page, wxSizer& rows, SwitchColourId colour) {
    rows.Add(page.addStaticBitmap("panel-all-separator-h.png", colour), wxSizerFlags().Expand());
}

wxSizer& addRow(wxSizer& rows) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    // No border on the left, where labels and combo boxes bring their own margin.
    rows.Add(row, wxSizerFlags().Expand().Border(wxTOP | wxBOTTOM | wxRIGHT, 3));
    return *row;
}

wxWindow* addLabel(SizerWindow& page, wxSizer& row, const char* text) {
    return page.addStaticText(&row, wxID_ANY, translate(text), SwitchTextStyleId::leftPanel, ground,
                              wxLEFT | wxALIGN_CENTRE_VERTICAL, margin);
}

ComboBox* addCombo(SizerWindow& page, wxSizer& row, int id) {
    auto* combo = new ComboBox(&page, id, wxSize(70, -1));
    combo->fitDropDownWidth();
    row.Add(combo, wxSizerFlags(1).CentreVertical().Border(wxLEFT, margin));
    return combo;
}

void fillGroupCombo(ComboBox& combo, const std::vector<wxString>& groups, const wxString& selected) {
    combo.Clear();
    combo.Append(translate("All"));
    for (const wxString& group : groups) combo.Append(group);
    // A group that is no longer there gives -1, which becomes 0, the line for all. Upper and lower
    // case count as different.
    combo.SetSelection(std::max(0, combo.FindString(selected, true)));
}

void popUpBeside(wxWindow& button, wxMenu& menu) {
    // The button's rectangle is in its parent's coordinates, so the parent opens the menu, one
    // pixel to the right of the button.
    button.GetParent()->PopupMenu(&menu, button.GetRect().GetTopRight() + wxPoint(1, 0));
}

void returnFocusTo(wxWindow& canvasPanel) {
    // The focus stays in a list that is being stepped through, and on tabs without the canvas. The
    // window is null until it exists.
    if (!isSteppingThroughList() && MainWindow::get() && MainWindow::get()->isLayoutShown())
        canvasPanel.SetFocus();
}

}  // namespace Ov
