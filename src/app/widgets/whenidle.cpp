/*
 * Finds a quiet moment for actions: a GLib dispatch inside another one betrays a running command,
 * and a due action is deferred, then checked again before it runs.
 */
#include "app/widgets/whenidle.h"

#include <glib.h>
#include <wx/event.h>

namespace Ov {

bool isInsideCommand() {
    return g_main_depth() > 1;
}

void callWhenIdle(wxEvtHandler& owner, std::function<bool()> isDue, std::function<void()> action) {
    owner.Bind(wxEVT_IDLE, [=, &owner](wxIdleEvent& event) {
        event.Skip();
        if (!isDue()) return;
        owner.CallAfter([=] {
            if (isDue()) action();  // another question may have been quicker
        });
    });
}

}  // namespace Ov
