#pragma once

class StyleSheet;
class wxWindow;

namespace Ov {

/// Runs "Set Styles" for the project in the window, whose sheet this is. After OK, which answers true, all
/// its texts have the height of their new fonts, it counts as modified, and its pages are drawn anew.
bool editBookStyles(StyleSheet& sheet, wxWindow* parent);

}  // namespace Ov
