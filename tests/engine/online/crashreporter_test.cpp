#include "engine/platform/crashreporter.h"

#include <sys/resource.h>

#include "engine/online/crashreports.h"
#include "engine/work/functionworkitem.h"
#include "engine/work/workqueue.h"
#include "support/labtest.h"

using namespace Ov;

namespace {

// The sanitizers would end the process before the reporter sees the fault.
#define UNWATCHED __attribute__((noinline, no_sanitize("address", "undefined", "thread")))

constexpr int faultyLine = __LINE__ + 2;
UNWATCHED void writeNowhere(volatile int* nowhere) {
    *nowhere = 1;
}

UNWATCHED int recurse(int depth) {
    volatile char room[256] = {};
    return depth < 0 ? 0 : recurse(depth + 1) + room[depth % 256];
}

class CrashReporterTest : public LabTest {
protected:
    /// In a process of its own. Answers the signal that has ended it.
    static int runOnWorker(const std::function<void()>& work) {
        const pid_t child = fork();
        if (child == 0) {
            const rlimit noCoreFile{0, 0};
            setrlimit(RLIMIT_CORE, &noCoreFile);
            const wxLogNull quiet;
            initCrashReporter();
            WorkQueue queue(nullptr, "Doomed", 1);
            queue.add(std::make_unique<FunctionWorkItem>([&](wxEvtHandler*) -> int {
                work();
                _exit(0);
            }));
            for (;;) pause();
        }
        int status = 0;
        waitpid(child, &status, 0);
        return WIFSIGNALED(status) ? WTERMSIG(status) : 0;
    }
    /// All files of the only one.
    static std::string takeReport() {
        const std::vector<wxString> reports = findNewCrashReports();
        EXPECT_EQ(reports.size(), 1u);
        std::string text;
        for (const wxString& report : reports) {
            for (const auto& file : std::filesystem::directory_iterator(report.utf8_string()))
                text += readFile(file.path().string());
            std::filesystem::remove_all(report.utf8_string());
        }
        return text;
    }
};

}  // namespace

TEST_F(CrashReporterTest, AFaultOnAWorkerLeavesAReportThatNamesItsLine) {
    writeFile(ProgramEnvironment::getInstance().getUserDataDir() + "/Orvela.log", "what went before");
    static int* volatile nowhere = nullptr;
    EXPECT_EQ(runOnWorker([] { writeNowhere(nowhere); }), SIGSEGV);
    EXPECT_THAT(takeReport(), AllOf(Says("SIGSEGV"), Says("in thread Doomed"), Says("ProductName=Orvela"),
                                    Says("what went before"),
                                    Says(wxString::Format("crashreporter_test.cpp:%d\n", faultyLine))));
}

TEST_F(CrashReporterTest, SoDoesRunningOutOfStack) {
    EXPECT_EQ(runOnWorker([] { recurse(0); }), SIGSEGV);
    EXPECT_THAT(takeReport(), Says("recurse"));
}

TEST_F(CrashReporterTest, OfErrorsThatAreSurvivedTheFirstDoes) {
    EXPECT_EQ(runOnWorker([] {
                  CrashReporter::reportSurvivedError("first");
                  CrashReporter::reportSurvivedError("second");
              }),
              0);
    EXPECT_THAT(takeReport(), AllOf(Says("exception first"), Not(Says("second"))));
}
