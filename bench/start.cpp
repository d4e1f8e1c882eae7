// From the command to the first painted page, the second time the program starts: at most 3 times as long as
// an empty window of the same toolkit takes.
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>
#include <wx/filename.h>
#include <wx/init.h>
#include <wx/stdpaths.h>

#include "app/controller/app.h"
#include "app/layout/canvas.h"
#include "sidebyside.h"

namespace {

/// The program itself; it ends as soon as its page stands.
class MeasuredApp : public Ov::App {
public:
    int FilterEvent(wxEvent& event) override {
        if (event.GetEventType() == wxEVT_PAINT && dynamic_cast<Ov::Canvas*>(event.GetEventObject()))
            CallAfter([] { _exit(0); });
        return Ov::App::FilterEvent(event);
    }
};

sidebyside::Time run(const std::string& program, const char* argument) {
    const double start = sidebyside::now(CLOCK_MONOTONIC);
    const pid_t child = fork();
    if (child == 0) {
        (void)!freopen("/dev/null", "w", stderr);
        execl(program.c_str(), program.c_str(), argument, nullptr);
        _exit(1);
    }
    int status = 0;
    rusage usage;
    wait4(child, &status, 0, &usage);
    if (status != 0) {
        std::fprintf(stderr, "%s failed\n", program.c_str());
        std::exit(1);
    }
    const auto seconds = [](const timeval& time) { return double(time.tv_sec) + double(time.tv_usec) / 1e6; };
    return {sidebyside::now(CLOCK_MONOTONIC) - start, seconds(usage.ru_utime) + seconds(usage.ru_stime)};
}

}  // namespace

int main(int argc, char** argv) {
    if (argc > 1) {
        wxApp::SetInstance(new MeasuredApp);
        argc = 1;
        return wxEntry(argc, argv);
    }
    char home[] = "/tmp/orvela-bench-XXXXXX";
    if (!mkdtemp(home)) return 1;
    setenv("HOME", home, 1);
    const wxInitializer toolkit;
    const std::string self = wxStandardPaths::Get().GetExecutablePath().utf8_string();
    const std::string emptyWindow = self.substr(0, self.rfind('/')) + "/bench-emptywindow";
    sidebyside::compare(
        "empty window", [&] { return run(emptyWindow, nullptr); }, "first page",
        [&] { return run(self, "--program"); }, 15);
    wxFileName::Rmdir(home, wxPATH_RMDIR_RECURSIVE);
    return 0;
}
