#pragma once

class wxComboBox;

namespace Ov {

/// Lets the list of the box be as wide as its widest entry; by itself it is as wide as the box.
void widenDropDown(wxComboBox& box);

}  // namespace Ov
