#include "engine/model/progress.h"

namespace Ov {
namespace {

class NoProgress : public Progress {
public:
    void setRange(int) override {}
    void step() override {}
};

ProgressPresenter& progressPresenter() {
    static ProgressPresenter presenter;
    return presenter;
}

}  // namespace

void runWithProgress(const wxString& title, const LongWork& work) {
    if (progressPresenter()) return progressPresenter()(title, work);
    NoProgress progress;
    work(progress);
}

void setProgressPresenter(ProgressPresenter presenter) {
    progressPresenter() = std::move(presenter);
}

}  // namespace Ov
