#pragma once

#include <wx/app.h>
#include <wx/button.h>
#include <wx/evtloop.h>
#include <wx/frame.h>
#include <wx/menu.h>
#include <wx/stopwatch.h>
#include <wx/uiaction.h>

#include <functional>

#include "support/patience.h"

/// Serves the window's events until the condition holds; false when it doesn't.
inline bool waitUntil(const std::function<bool()>& condition) {
    const wxStopWatch watch;
    while (!condition()) {
        if (watch.Time() > patience) return false;
        wxTheApp->Yield(true);
        wxMilliSleep(1);
    }
    return true;
}

/// The real keyboard and mouse. Making another simulator takes 50 milliseconds.
inline wxUIActionSimulator& simulator() {
    static wxUIActionSimulator simulator;
    return simulator;
}

/// Lets everything happen that is due, update handlers included.
inline void settle() {
    for (int i = 0; i < 3; ++i) {
        wxTheApp->Yield(true);
        while (wxTheApp->ProcessIdle()) {
        }
    }
}

/// Paints the window anew; false when that doesn't happen.
inline bool repaint(wxWindow& window) {
    bool isPainted = false;
    const auto onPaint = [&](wxPaintEvent& event) {
        event.Skip();
        isPainted = true;
    };
    window.Bind(wxEVT_PAINT, onPaint);
    window.Refresh();
    waitUntil([&] { return isPainted; });
    window.Unbind(wxEVT_PAINT, onPaint);
    return isPainted;
}

/// Asks the window now whether the command can be chosen.
inline bool isEnabled(wxFrame& frame, int command) {
    wxUpdateUIEvent event(command);
    event.SetEventObject(&frame);
    return frame.ProcessWindowEvent(event) && event.GetSetEnabled() ? event.GetEnabled() : true;
}

/// What happens when the user chooses a menu item, or presses the button: nothing while it is disabled.
inline void choose(wxFrame& frame, int command, wxEventType sender = wxEVT_MENU) {
    if (!isEnabled(frame, command)) return;
    wxCommandEvent event(sender, command);
    event.SetEventObject(&frame);
    frame.ProcessWindowEvent(event);
}
