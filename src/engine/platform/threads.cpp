#include "engine/platform/threads.h"

#include <pthread.h>
#include <sys/resource.h>

#include <algorithm>

#include "engine/platform/crashreporter.h"

namespace Ov {

int countProcessors() {
    // Asking the system takes longer than many a loop that is shared among them.
    static const int count = int(std::max(std::thread::hardware_concurrency(), 1u));
    return count;
}

std::jthread startThread(const wxString& name, int priority, std::function<void()> work) {
    constexpr size_t longestName = 15;  // the system refuses others
    return std::jthread([name = name.utf8_string().substr(0, longestName), priority, work = std::move(work)] {
        CrashReporter::prepareThread();
        pthread_setname_np(pthread_self(), name.c_str());
        // On Linux this concerns the calling thread alone. Only some users may raise it.
        if (priority < normalPriority)
            setpriority(PRIO_PROCESS, 0, (normalPriority - std::max(priority, 0)) / 5);
        work();
    });
}

}  // namespace Ov
