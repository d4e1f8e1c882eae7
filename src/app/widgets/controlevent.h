// Sending and hearing the events of buttons, boxes and menu items.
#pragma once

#include <wx/window.h>

#include <functional>

namespace Ov {

/// Lets a control that we draw ourselves report as the toolkit's own do. The handler may destroy the control.
inline void sendControlEvent(wxWindow& control, wxEventType type, int value = 0) {
    wxCommandEvent event(type, control.GetId());
    event.SetEventObject(&control);
    event.SetInt(value);
    control.ProcessWindowEvent(event);
}

/// For what needs nothing of the event but that it has come.
inline void bindAction(wxEvtHandler& handler, const wxEventTypeTag<wxCommandEvent>& type, int id,
                       std::function<void()> action) {
    const auto call = [action = std::move(action)](wxCommandEvent&) { action(); };
    handler.Bind(type, call, id);
}

}  // namespace Ov
