#include "engine/platform/forcedend.h"

#include <X11/Xlib.h>
#include <glib-unix.h>
#include <wx/log.h>

#include <csignal>
#include <utility>

namespace Ov {

namespace {

std::function<void()> work;
XIOErrorHandler toolkitsHandler = nullptr;

void workOnce() {
    // What asks the lost display for anything comes back here.
    const auto last = std::exchange(work, nullptr);
    try {
        if (last) last();
    } catch (const std::exception& error) {
        wxLogError("Last work: %s", error.what());
    }
}

gboolean onSignal(gpointer data) {
    const int number = GPOINTER_TO_INT(data);
    wxLogMessage("Ended by signal %d", number);
    workOnce();
    // Whoever has sent it sees that it was heeded.
    std::signal(number, SIG_DFL);
    std::raise(number);
    return G_SOURCE_REMOVE;
}

int onLostDisplay(Display* display) {
    wxLogMessage("The display has gone");
    workOnce();
    return toolkitsHandler(display);
}

bool isIgnored(int number) {  // as a program that is to outlive its terminal has it
    struct sigaction action;
    return sigaction(number, nullptr, &action) == 0 && action.sa_handler == SIG_IGN;
}

}  // namespace

void beforeForcedEnd(std::function<void()> lastWork) {
    work = std::move(lastWork);
    if (toolkitsHandler) return;
    for (const int number : {SIGTERM, SIGINT, SIGHUP}) {
        if (!isIgnored(number)) g_unix_signal_add(number, onSignal, GINT_TO_POINTER(number));
    }
    toolkitsHandler = XSetIOErrorHandler(onLostDisplay);
}

}  // namespace Ov
