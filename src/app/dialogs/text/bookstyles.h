#pragma once

class OvPageObject;
class StyleSheet;
class wxWindow;

namespace Ov {

/// Runs "Set Styles" for the project in the window, whose sheet this is. After OK, which answers true, all
/// its texts have the height of their new fonts, it counts as modified, and its pages are drawn anew.
bool editBookStyles(StyleSheet& sheet, wxWindow* parent);

/// Gives a text or caption the height of its lines, or while it is empty that of its default text. This is no
/// edit of the user's: a template's text stays a placeholder.
void fitToShownText(OvPageObject& object);

}  // namespace Ov
