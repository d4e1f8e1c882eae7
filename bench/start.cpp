// From the command to the painted start page, the second time the program starts: at most 3 times as long as
// an empty window of the same toolkit takes. Without a server, and with one that never answers.
#include <netinet/in.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>
#include <wx/init.h>
#include <wx/stdpaths.h>

#include "app/controller/app.h"
#include "app/starttab/script/layoutpanel.h"
#include "sidebyside.h"
#include "support/printlab.h"

namespace {

/// The program itself; it ends as soon as its page stands.
class MeasuredApp : public Ov::App {
public:
    int FilterEvent(wxEvent& event) override {
        if (event.GetEventType() == wxEVT_PAINT &&
            dynamic_cast<Ov::Script::LayoutPanel*>(event.GetEventObject()))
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

/// The built program's folder, with a branding whose server takes every call and never says a word.
std::string makeFolderWithSilentServer(const std::filesystem::path& built,
                                       const std::filesystem::path& folder) {
    const int server = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    if (bind(server, reinterpret_cast<sockaddr*>(&address), length) != 0 || listen(server, 128) != 0)
        std::exit(1);
    getsockname(server, reinterpret_cast<sockaddr*>(&address), &length);

    std::filesystem::create_directory(folder);
    for (const char* name : {"res.zip", "Packages", "help"})
        std::filesystem::create_symlink(built / name, folder / name);
    std::string keys;
    for (const std::string key : {"updaterStartURL", "versionCheckURL"})
        keys += key + " = \"http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/\"\n";
    writeZip((folder / "res0.zip").string(), {{"config.dat", keys}});
    return folder;
}

}  // namespace

int main(int argc, char** argv) {
    if (argc > 1) {
        if (argv[1][0] == '/')
            Ov::ProgramEnvironment::getInstance().setDir(Ov::ProgramEnvironment::Folder::Data, argv[1]);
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
        "empty window", [&] { return run(emptyWindow, nullptr); }, "start page",
        [&] { return run(self, "--program"); }, 15);
    const std::string connected =
        makeFolderWithSilentServer(self.substr(0, self.rfind('/')), home + std::string("/program"));
    sidebyside::compare(
        "empty window", [&] { return run(emptyWindow, nullptr); }, "with a silent server",
        [&] { return run(self, connected.c_str()); }, 15);
    std::filesystem::remove_all(home);
    return 0;
}
