#pragma once

#include <wx/string.h>

#include <functional>
#include <thread>

namespace Ov {

/// At least 1. Cheap to ask.
int countProcessors();

/// A thread has the priority of the one that started it, unless it is given a lower one.
inline constexpr int normalPriority = 50;
/// Gives way to the window.
inline constexpr int backgroundPriority = 25;

/// Every thread of the program begins here, so that its crashes leave a report. Debuggers and the system's
/// tools show its name. Priorities go from 0 to 100.
std::jthread startThread(const wxString& name, int priority, std::function<void()> work);

}  // namespace Ov
