/*
 * Runs the work on its own thread and logs what it throws; the ended flag and then `done` follow
 * in either case.
 */
#include "engine/work/errand.h"

#include "engine/core/exceptiontext.h"
#include "engine/platform/threads.h"

namespace Ov {

Errand::Errand(Work work, std::function<void()> done) {
    m_thread = startThread("Errand", normalPriority, [this, work = std::move(work), done = std::move(done)] {
        try {
            work(m_stop);
        } catch (...) {
            wxLogError("Errand: %s", describeCurrentException());
        }
        m_hasEnded = true;
        if (done) CallAfter(done);
    });
}

Errand::~Errand() {
    stop();
    m_thread.join();
}

}  // namespace Ov
