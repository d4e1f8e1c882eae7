// For what the program brings up by itself, and must not in the middle of something else.
#pragma once

#include <functional>

class wxEvtHandler;

namespace Ov {

/// The program is also idle while a command waits for a dialog or shows its progress. Message boxes and menus
/// count too, of whose loops the toolkit knows nothing.
bool isInsideCommand();

/// Runs the action whenever the program is idle and it is due, for as long as the owner lives. The action has
/// to see to it that it is due no longer.
void callWhenIdle(wxEvtHandler& owner, std::function<bool()> isDue, std::function<void()> action);

}  // namespace Ov
