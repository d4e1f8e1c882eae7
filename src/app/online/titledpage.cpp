#include "app/online/titledpage.h"

#include "app/widgets/pagerows.h"
#include "app/widgets/switchstatictext.h"

namespace Ov {

void fitToText(wxStaticText& label) {
    int width = 0;
    for (const wxString& line : wxSplit(label.GetLabelText(), '\n', 0))
        width = std::max(width, label.GetTextExtent(line).x);
    label.SetMinSize({width + 2, -1});
}

TitledPage::TitledPage(wxWindow* parent, const char* title, SwitchColourId colour)
    : SizerWindow(parent, wxID_ANY), m_colour(colour) {
    auto* column = new wxBoxSizer(wxVERTICAL);
    m_titleRow = &addPageTitle(*this, *column, title, colour);
    SetSizer(column);
    SetAutoLayout(true);
    TitledPage::onSwitch();
}

void TitledPage::onSwitch() {
    SetBackgroundColour(getColour(m_colour));
}

}  // namespace Ov
