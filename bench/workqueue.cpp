// Sending items through a worker and back to their owner, against posting and handling plain toolkit events.
#include "engine/work/workqueue.h"

#include <benchmark/benchmark.h>
#include <wx/app.h>
#include <wx/evtloop.h>
#include <wx/init.h>
#include <wx/unix/evtloop.h>

#include "engine/work/eventhandlerregistry.h"
#include "engine/work/workitemevent.h"

namespace {

// A run posts this many and ends when as many have come back, so one that got lost would keep the
// loop running.
constexpr int itemCount = 10000;
constexpr int normalPriority = 50;  // what else the machine does must not slow one side only

// Does nothing, so that only the way there and back is measured.
class EmptyItem : public Ov::WorkItem {
public:
    std::unique_ptr<WorkItem> clone() const override { return std::make_unique<EmptyItem>(*this); }
    int run(wxEvtHandler*) override { return RunDone; }
    // No two items count as the same job, though all are alike: each of them has to come back.
    bool isSameJob(const WorkItem*) const override { return false; }
    wxString getName() const override { return "EmptyItem"; }
};

/// Runs a real event loop, as the window thread does, until everything has come back.
class Counter {
public:
    void count() {
        // Needs the active loop that run has set up.
        if (++m_handled == itemCount) wxEventLoopBase::GetActive()->Exit();
    }
    template <class Post>
    void run(Post post) {
        // The counter is kept over all iterations, so each starts again from zero.
        m_handled = 0;
        wxConsoleEventLoop loop;
        const wxEventLoopActivator active(&loop);
        for (int i = 0; i < itemCount; ++i) post();
        loop.Run();
    }

private:
    int m_handled = 0;
};

void plainEvents(benchmark::State& state) {
    wxEvtHandler owner;
    Counter counter;
    owner.Bind(wxEVT_THREAD, [&](wxThreadEvent&) { counter.count(); });
    for (auto _ : state) {
        counter.run([&] { owner.AddPendingEvent(wxThreadEvent()); });
    }
}
// Real time, because the processor time of this thread would leave out a worker's share. One
// iteration is 10,000 events.
BENCHMARK(plainEvents)->UseRealTime()->Unit(benchmark::kMillisecond);

void workItems(benchmark::State& state) {
    wxEvtHandler owner;
    Ov::EventHandlerRegistry::getInstance().add(&owner);
    Counter counter;
    owner.Bind(Ov::EVT_WORK_ITEM, [&](Ov::WorkItemEvent& event) {
        // Taking the item out of its event is part of the way back.
        event.takeItem();
        counter.count();
    });
    {
        // The inner block ends the queue before its owner is taken from the registry and
        // destroyed.
        Ov::WorkQueue queue(&owner, "Benchmark", 1, normalPriority);
        for (auto _ : state) {
            counter.run([&] { queue.add(std::make_unique<EmptyItem>()); });
        }
    }
    Ov::EventHandlerRegistry::getInstance().remove(&owner);
}
BENCHMARK(workItems)->UseRealTime()->Unit(benchmark::kMillisecond);

class BenchmarkApp : public wxAppConsole {};

}  // namespace

wxIMPLEMENT_APP_NO_MAIN(BenchmarkApp);

int main(int argc, char** argv) {
    benchmark::Initialize(&argc, argv);
    // Sets up the toolkit without wxEntry and must last until the benchmarks have run.
    const wxInitializer toolkit;
    benchmark::RunSpecifiedBenchmarks();
}
