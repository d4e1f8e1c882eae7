#pragma once

#include <functional>

class wxWindow;

namespace Ov {

/// For what a server's answer sets off, which comes at any moment: an open dialog may work on the project or
/// on packages, and the mouse may drag. Runs the action at once, or when these are over, unless the owner has
/// gone by then.
void callOutsideDialogs(wxWindow& owner, std::function<void()> action);

}  // namespace Ov
