// From the command to the painted start page, the second time the program starts: at most 3 times as long as
// an empty window of the same toolkit takes; on newer processors, such as an EPYC of 2024, 3.3 times. Without
// a server, with one that never answers, and with a large last folder.
#include <netinet/in.h>
#include <unistd.h>
#include <wx/stdpaths.h>

#include "app/controller/app.h"
#include "app/starttab/script/layoutpanel.h"
#include "setup.h"
#include "sidebyside.h"
#include "support/photosinfolder.h"
#include "support/printlab.h"

namespace {

/// The program itself; it ends as soon as its page stands.
class MeasuredApp : public Ov::App {
public:
    int FilterEvent(wxEvent& event) override {
        if (event.GetEventType() == wxEVT_PAINT &&
            dynamic_cast<Ov::Script::LayoutPanel*>(event.GetEventObject())) {
            m_isPainted = true;
            CallAfter([] {});
        }
        if (m_isPainted && event.GetEventType() == wxEVT_ASYNC_METHOD_CALL) _exit(0);
        return Ov::App::FilterEvent(event);
    }

private:
    bool m_isPainted = false;
};

sidebyside::Time run(const std::string& program, const char* argument) {
    return sidebyside::inOwnProcess([&] {
        (void)!freopen("/dev/null", "w", stderr);
        execl(program.c_str(), program.c_str(), argument, nullptr);
        _exit(1);
    });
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
    const Ov::bench::Engine engine;
    const std::filesystem::path self = wxStandardPaths::Get().GetExecutablePath().utf8_string();
    const auto compare = [&](const char* name, const std::string& argument) {
        sidebyside::compare(
            "empty window", [&] { return run(self.parent_path() / "bench-emptywindow", nullptr); }, name,
            [&] { return run(self, argument.c_str()); }, 11);
    };
    compare("start page", "--program");
    compare("with a silent server",
            makeFolderWithSilentServer(self.parent_path(), Ov::bench::Home::path("program")));
    const PhotosInFolder lastFolder(5000);
    Ov::AppSettings::getInstance().setRecentFolderList(lastFolder.path);
    compare("with a folder of 5,000 photos", "--program");
    return 0;
}
