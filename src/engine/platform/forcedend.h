#pragma once

#include <functional>

namespace Ov {

/// Does a last piece of work when the process is about to end without being asked: somebody stops it, the
/// session closes, or the display has gone. It runs on the window thread, between two events, and must not
/// touch a window. Kills that nobody can hear, and faults, end the process at once.
void beforeForcedEnd(std::function<void()> lastWork);

}  // namespace Ov
