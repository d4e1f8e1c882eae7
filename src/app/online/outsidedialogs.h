#pragma once

#include <functional>

class wxWindow;

namespace Ov {

/// For what a server's answer sets off, which comes at any moment: an open dialog may work on the project or
/// on packages, the mouse may drag, and somebody may type. Runs the action at once, or when the first two are
/// over, unless the owner has gone by then. What it opens hears the keyboard only after a Tab or a click.
void callOutsideDialogs(wxWindow& owner, std::function<void()> action);

}  // namespace Ov
