#pragma once

class wxComboBox;

namespace Ov {

/// Lets the list of the box be as wide as its widest entry; by itself it is as wide as the box.
void widenDropDown(wxComboBox& box);
/// For a box that nobody types in: a click anywhere on it opens the list. By itself only its arrow does.
void openOnEveryPress(wxComboBox& box);
/// Whether the choice that is being told was made by an arrow key on a closed list, where the next one goes
/// on to the next line.
bool isSteppingThroughList();

}  // namespace Ov
