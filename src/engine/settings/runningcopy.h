#pragma once

#include <chrono>
#include <optional>

#include "engine/platform/processguard.h"

namespace Ov {

/// Lets one copy of the program run in a login; differently branded ones don't mind each other. Keep the
/// object as long as the program runs.
class RunningCopy {
public:
    /// Claims the place. True: start-up must end, and the user has been told why.
    bool alreadyRunning();
    /// Gives another copy that is closing ten seconds. False: it still runs.
    bool alreadyRunningWait(std::chrono::milliseconds pause = std::chrono::seconds(2));

private:
    ProcessGuard& guard();

    std::optional<ProcessGuard> m_guard;  // once there are folders to put it in
};

}  // namespace Ov
