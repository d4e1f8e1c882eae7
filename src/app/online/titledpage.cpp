#include "app/online/titledpage.h"

#include "app/widgets/switchstaticbitmap.h"
#include "app/widgets/switchstatictext.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

void fitToText(wxStaticText& label) {
    int width = 0;
    for (const wxString& line : wxSplit(label.GetLabelText(), '\n', 0))
        width = std::max(width, label.GetTextExtent(line).x);
    label.SetMinSize({width + 2, -1});
}

TitledPage::TitledPage(wxWindow* parent, const char* title, SwitchColourId colour)
    : SizerWindow(parent, wxID_ANY), m_colour(colour), m_titleRow(new wxBoxSizer(wxHORIZONTAL)) {
    auto* column = new wxBoxSizer(wxVERTICAL);
    addStaticText(m_titleRow, wxID_ANY, PartnerTextVariables::translate(title), SwitchTextStyleId::panelTitle,
                  colour, wxLEFT | wxTOP | wxBOTTOM, 6);
    column->Add(m_titleRow, wxSizerFlags().Expand());
    column->Add(addStaticBitmap("panel-all-separator-h.png", colour), wxSizerFlags().Expand());
    SetSizer(column);
    SetAutoLayout(true);
    TitledPage::onSwitch();
}

void TitledPage::onSwitch() {
    SetBackgroundColour(getColour(m_colour));
}

}  // namespace Ov
