#include "app/online/outsidedialogs.h"

#include <glib.h>
#include <wx/window.h>

#include <utility>

namespace Ov {

namespace {

/// Message boxes and menus count too, of whose loops the toolkit knows nothing.
bool isUserBusy() {
    return g_main_depth() > 1 || wxWindow::GetCapture();
}

}  // namespace

void callOutsideDialogs(wxWindow& owner, std::function<void()> action) {
    if (owner.IsBeingDeleted()) return;
    if (!isUserBusy()) return action();
    owner.Bind(wxEVT_IDLE, [&owner, action = std::move(action)](wxIdleEvent& event) mutable {
        event.Skip();
        if (!action || isUserBusy()) return;
        owner.CallAfter([&owner, due = std::exchange(action, {})] { callOutsideDialogs(owner, due); });
    });
}

}  // namespace Ov
