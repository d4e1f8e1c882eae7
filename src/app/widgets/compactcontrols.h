#pragma once

class wxWindow;

namespace Ov {

/// The desktop's combo boxes, spin controls and gauges are made for dialogs. Inside this window they take no
/// more room than their content needs.
void makeControlsCompact(wxWindow& panel);
/// Inside this window choices whose labels have a colour of their own grow pale while they are disabled.
void showDisabledChoices(wxWindow& panel);
/// In the whole program. The toolkit would lay a list over its box, and a click that slips by a pixel would
/// choose the line that has come to lie below the pointer.
void openListsBelowTheirBoxes();
/// Inside this window, which has the skin's colours, fields stay light where the desktop is dark.
void keepFieldsLight(wxWindow& panel);

}  // namespace Ov
