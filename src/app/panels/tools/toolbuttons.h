// The command buttons of the Tools page: their icons and tool tips.
#pragma once

#include <wx/string.h>

#include "app/widgets/switchobject.h"

class wxWindow;

namespace Ov::Tools {

/// Everything on the page stands on a grid of seven square cells.
constexpr int cell = 28;
constexpr int columns = 7;
constexpr int margin = 6;

constexpr SwitchColourId ground = SwitchColourId::rightPanel;
constexpr SwitchTextStyleId textStyle = SwitchTextStyleId::rightPanel;

wxWindow* makeCommandButton(wxWindow* parent, int command);
/// The words and the key that the menu of the window's frame has for it.
wxString describeCommand(wxWindow* window, int command);

}  // namespace Ov::Tools
