#pragma once

#include <wx/window.h>

namespace Ov {

/// Lets a control that we draw ourselves report as the toolkit's own do. The handler may destroy the control.
inline void sendControlEvent(wxWindow& control, wxEventType type, int value = 0) {
    wxCommandEvent event(type, control.GetId());
    event.SetEventObject(&control);
    event.SetInt(value);
    control.ProcessWindowEvent(event);
}

}  // namespace Ov
