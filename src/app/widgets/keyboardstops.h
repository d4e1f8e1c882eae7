#pragma once

#include <vector>

class wxWindow;

namespace Ov {

/// The controls and grids in the window that can take the keyboard now, also those in panels, as they follow
/// each other.
std::vector<wxWindow*> keyboardStops(const wxWindow& window);

}  // namespace Ov
