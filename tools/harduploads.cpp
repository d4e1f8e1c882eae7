// hard-uploads [MOMENTS [MEGABYTES [SEED]]]: sends a file to a stock FTP server, and again, until that was
// interrupted at so many random moments: paused, resumed, cut off, or the program killed. Prints what became
// of each upload. Ends with 1 when one didn't arrive byte for byte, or couldn't go on.
#include <wx/app.h>
#include <wx/init.h>
#include <wx/log.h>
#include <wx/utils.h>

#include <csignal>
#include <iostream>

#include "engine/online/upload.h"
#include "engine/settings/appsettings.h"
#include "engine/work/workqueue.h"
#include "support/printlab.h"

using namespace Ov;

namespace {

constexpr int couldNotGoOn = 3;
const char* const customer = "ann@home.test";
volatile std::sig_atomic_t isPauseWanted = false;

/// The program, with a user who answers every message by "Resume Upload". It goes on from what the last one
/// left.
class Client : Uploader::Upload::Listener {
public:
    int run(const wxString& file) {
        const AppSettings& settings = AppSettings::getInstance();
        if (settings.getUploaderFileName().empty()) {
            m_upload.takeFile(file);
            m_upload.setLogin(customer, PrintLab::password);
            m_upload.start();
        } else {
            m_upload.restore(file, settings.getUploaderUploadID(), settings.getUploaderEmailID(),
                             settings.getUploaderBytesTransferred());
            m_upload.setLogin(customer, PrintLab::password);  // killed early, the program doesn't know it yet
            m_upload.resume();
        }
        while (!m_result) {
            if (std::exchange(isPauseWanted, false)) m_upload.pause();
            wxAppConsole::GetInstance()->ProcessPendingEvents();
            if (m_upload.getState() == Uploader::UploadState::interrupted) m_upload.resume();
            wxMilliSleep(1);
        }
        return *m_result;
    }

private:
    void onStateChanged() override {}
    void onProgress(int64_t, int64_t) override { m_failures = 0; }
    void onFinishing(const wxString&) override {}
    void onInterrupted(const wxString& text) override {
        constexpr int mostFailures = 5;
        if (text.empty()) return;
        wxString line = text;
        line.Replace("\n", " ");
        std::cout << "  " << line.utf8_string() << std::endl;
        if (++m_failures == mostFailures) m_result = couldNotGoOn;
    }
    void onCompleted(const wxString&, const wxString&) override {}
    void onEnded() override { m_result = 0; }

    std::optional<int> m_result;
    int m_failures = 0;  // without a byte between them
    Uploader::Upload m_upload{std::make_shared<WorkQueue>(nullptr, "Upload", 1), *this};
};

class Trial {
public:
    Trial(int megabytes, unsigned seed)
        : m_random(seed), m_file(writeMasterFile(m_lab.path("Trip  50%41 MASTER.qbf"), megabytes, seed)) {}

    /// Answers the number of interruptions; nothing when the file didn't arrive.
    std::optional<int> upload() {
        m_lab.tell("reset");
        m_lab.tell(wxString::Format("stock %d", 5'000'000 << upTo(5)));
        int moments = 0;
        for (pid_t client = start();; ++moments) {
            if (const auto status = waitFor(client, upTo(200 << upTo(6)))) {
                const bool arrived = *status == 0 && readFile(m_file) == readFile(getReceived());
                return arrived ? std::optional(moments) : std::nullopt;
            }
            switch (upTo(3)) {
                case 0:
                    kill(client, SIGUSR1);
                    break;
                case 1:
                    m_lab.tell("cut");
                    break;
                default:
                    kill(client, SIGKILL);
                    waitpid(client, nullptr, 0);
                    client = start();
            }
        }
    }

private:
    int upTo(int end) { return int(m_random() % unsigned(end)); }
    wxString getReceived() const { return m_lab.path("received/" + m_file.AfterLast('/')); }

    pid_t start() const {
        std::string folder = m_lab.programFolder().utf8_string(), file = m_file.utf8_string();
        const pid_t client = fork();
        if (client != 0) return client;
        execl("/proc/self/exe", "hard-uploads", "--client", folder.c_str(), file.c_str(), nullptr);
        _exit(couldNotGoOn);
    }
    /// Its status, if it ends within the time.
    static std::optional<int> waitFor(pid_t client, int milliseconds) {
        for (int status = 0; milliseconds > 0; milliseconds -= 5, wxMilliSleep(5)) {
            if (waitpid(client, &status, WNOHANG) == client) return status;
        }
        return {};
    }

    PrintLab m_lab;
    std::minstd_rand m_random;
    const wxString m_file;
};

int runTrials(int moments, int megabytes, unsigned seed) {
    std::string home = std::filesystem::temp_directory_path() / "hard-uploads-XXXXXX";
    if (!mkdtemp(home.data())) return 1;
    for (const char* variable : {"HOME", "TMPDIR"}) setenv(variable, home.c_str(), 1);
    std::signal(SIGUSR1, SIG_IGN);  // in a client, too, that has only just begun
    int status = 0;
    {
        Trial trial(megabytes, seed);
        for (int done = 0; done < moments && status == 0;) {
            const auto interruptions = trial.upload();
            status = interruptions ? 0 : 1;
            done += interruptions.value_or(0);
            std::cout << (interruptions ? "arrived" : "DID NOT ARRIVE") << ", " << done << " interruptions\n"
                      << std::flush;
        }
    }
    std::filesystem::remove_all(home);
    return status;
}

}  // namespace

int main(int argc, char** argv) {
    const bool isClient = argc == 4 && std::string(argv[1]) == "--client";
    if (isClient) std::signal(SIGUSR1, [](int) { isPauseWanted = true; });
    wxApp::SetInstance(new wxAppConsole);
    const wxInitializer toolkit;
    wxLog::SetLogLevel(wxLOG_Warning);
    if (isClient) {
        ProgramEnvironment::getInstance().setDir(ProgramEnvironment::Folder::Data,
                                                 wxString::FromUTF8(argv[2]));
        return Client().run(wxString::FromUTF8(argv[3]));
    }
    const auto argument = [&](int at, int otherwise) { return argc > at ? std::atoi(argv[at]) : otherwise; };
    return runTrials(argument(1, 200), argument(2, 300), unsigned(argument(3, 1)));
}
