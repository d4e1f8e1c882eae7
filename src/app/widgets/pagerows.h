#pragma once

#include <wx/menu.h>

#include "app/widgets/sizerwindow.h"

namespace Ov {

class ComboBox;
class SwitchBitmapButton;

// What the pages of the side panels have in common: in the left one's colours, unless others are named. Texts
// are given in English.

/// The title, and the line below it. Answers the title's row.
wxSizer& addPageTitle(SizerWindow& page, wxSizer& rows, const char* title, SwitchColourId colour);
/// The same with a menu button at the right, if that has got an id. Answers the button.
SwitchBitmapButton* addTitleRow(SizerWindow& page, wxSizer& rows, const char* title, int menuId = wxID_NONE,
                                const char* menuToolTip = "");
void addSeparator(SizerWindow& page, wxSizer& rows, SwitchColourId colour = SwitchColourId::leftPanel);
/// An empty row with the usual room around it.
wxSizer& addRow(wxSizer& rows);
wxWindow* addLabel(SizerWindow& page, wxSizer& row, const char* text);
/// A read-only box that takes the rest of the row, however long its entries are.
ComboBox* addCombo(SizerWindow& page, wxSizer& row, int id);

/// "All" and the groups; selects the group of that name, else "All".
void fillGroupCombo(ComboBox& combo, const std::vector<wxString>& groups, const wxString& selected = {});
void popUpBeside(wxWindow& button, wxMenu& menu);
/// After a choice in a list, the keys are the pages' again while these are shown. Not while arrow keys go
/// through a closed one.
void returnFocusTo(wxWindow& canvasPanel);

}  // namespace Ov
