#pragma once

#include <wx/event.h>

namespace Ov {

/// For lists that scroll by rows, to be bound to the wheel. Two fingers on a touchpad send parts of a wheel's
/// steps, and with three rows for each whole one they would run through the list.
inline void slowDownTouchpad(wxMouseEvent& event) {
    if (event.GetWheelRotation() % event.GetWheelDelta() != 0) event.m_linesPerAction = 1;
    event.Skip();
}

}  // namespace Ov
