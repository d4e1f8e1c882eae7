/*
 * Runs long work through the presenter if one is set, otherwise directly on the calling thread
 * with a Progress that shows nothing. Either way the work is counted while it runs, and
 * isLongWorkRunning reads that count.
 */
#include "engine/model/progress.h"

#include <atomic>

namespace Ov {
namespace {

class NoProgress : public Progress {
public:
    void setRange(int) override {}
    void step() override {}
};

std::atomic<int> runningCount = 0;

// Counts down in the destructor, so the count is right again even if the work throws.
struct Running {
    Running() { ++runningCount; }
    ~Running() { --runningCount; }
};

ProgressPresenter& progressPresenter() {
    static ProgressPresenter presenter;
    return presenter;
}

}  // namespace

void runWithProgress(const wxString& title, const LongWork& work) {
    // Holds the work by reference, so a presenter must be done with it before it returns.
    const auto counted = [&work](Progress& progress) {
        const Running running;
        work(progress);
    };
    if (progressPresenter()) return progressPresenter()(title, counted);
    NoProgress progress;
    counted(progress);
}

bool isLongWorkRunning() {
    return runningCount > 0;
}

void setProgressPresenter(ProgressPresenter presenter) {
    progressPresenter() = std::move(presenter);
}

}  // namespace Ov
