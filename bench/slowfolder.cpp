// The window with photos on a slow disk: 10 ms for each access to a file, and 8 MB a second. Whatever the
// user does with them, the window is never held up for longer than 100 ms without showing progress.
#include <dlfcn.h>
#include <execinfo.h>
#include <sys/stat.h>
#include <unistd.h>
#include <wx/timer.h>

#include <atomic>
#include <cstdarg>
#include <cstring>
#include <thread>

#include "app/dialogs/workqueueprogressdialog.h"
#include "app/starttab/panel.h"
#include "app/starttab/startpage.h"
#include "engine/model/doctypes/photobook.h"
#include "engine/model/progress.h"
#include "setup.h"
#include "support/photosinfolder.h"
#include "support/sampleprojects.h"

// ---- The disk. These stand before the C library's functions of the same names.

namespace {

std::string slowFolder;  // empty: all disks are fast
std::thread::id windowThread;

template <class Function>
Function next(const char* name) {
    return reinterpret_cast<Function>(dlsym(RTLD_NEXT, name));
}

void wait(const char* path) {
    if (slowFolder.empty() || !path || std::strncmp(path, slowFolder.c_str(), slowFolder.size()) != 0) return;
    usleep(10'000);
    const char* who = std::getenv("ORVELA_WHO");
    if (!who || (*who != 'a' && std::this_thread::get_id() != windowThread)) return;
    void* frames[30];
    backtrace_symbols_fd(frames, backtrace(frames, 30), 2);
    std::fprintf(stderr, "---- %s\n", path);
}

}  // namespace

extern "C" {

int stat(const char* path, struct stat* file) noexcept {
    static const auto real = next<int (*)(const char*, struct stat*)>("stat");
    wait(path);
    return real(path, file);
}

int access(const char* path, int mode) noexcept {
    static const auto real = next<int (*)(const char*, int)>("access");
    wait(path);
    return real(path, mode);
}

int open(const char* path, int flags, ...) {
    static const auto real = next<int (*)(const char*, int, ...)>("open");
    va_list arguments;
    va_start(arguments, flags);
    const int mode = flags & O_CREAT ? va_arg(arguments, int) : 0;
    va_end(arguments);
    wait(path);
    return real(path, flags, mode);
}

FILE* fopen(const char* path, const char* mode) {
    static const auto real = next<FILE* (*)(const char*, const char*)>("fopen");
    wait(path);
    return real(path, mode);
}

size_t fread(void* data, size_t size, size_t count, FILE* file) {
    static const auto real = next<size_t (*)(void*, size_t, size_t, FILE*)>("fread");
    const size_t got = real(data, size, count, file);
    if (!slowFolder.empty()) {
        constexpr size_t bytesPerMicrosecond = 8;
        char path[PATH_MAX + 1] = {};
        const std::string link = "/proc/self/fd/" + std::to_string(fileno(file));
        if (readlink(link.c_str(), path, PATH_MAX) > 0 && std::string(path).starts_with(slowFolder))
            usleep(unsigned(got * size / bytesPerMicrosecond));
    }
    return got;
}
}

namespace {

using namespace Ov;

/// A timer that should ring all the time rings late while the window thread does something else.
class Stalls : public wxTimer {
public:
    Stalls() { Start(5); }
    void Notify() override {
        m_longest = std::max(m_longest, m_watch.Time());
        m_watch.Start();
    }
    long take() {
        Notify();
        return std::exchange(m_longest, 0);
    }

private:
    wxStopWatch m_watch;
    long m_longest = 0;
};

bool isGood = true;

void measure(const char* name, const std::function<void(Stalls& stalls)>& action) {
    constexpr long aim = 100;
    Stalls stalls;
    settle();
    stalls.take();
    const wxStopWatch watch;
    action(stalls);
    const long acted = watch.Time();
    bench::rest(1000);
    const long longest = stalls.take();
    std::printf("%-24s %6ld ms, the longest stall %5ld ms\n", name, acted, longest);
    std::fflush(stdout);
    isGood &= longest <= aim;
}

}  // namespace

int main() {
    const bench::Desktop desktop;
    windowThread = std::this_thread::get_id();
    setProgressPresenter(runBehindProgressDialog);
    const PhotosInFolder photos(250);
    const wxString path = bench::Home::path("Trip.qbk");
    {
        std::vector<wxString> locations;
        for (int i = 0; i < 250; ++i)
            locations.push_back(wxString::Format("file://%s/%04d.jpg", photos.path, i));
        const auto project = samples::makeLargeProject(locations);
        project->setFilePath(path);
        project->save();
    }
    const auto frame = bench::openWindow(DocType::Photobook().createDocument());
    wxWindow& page = *frame->getStartPanel();
    slowFolder = photos.path.utf8_string();

    frame->setActiveTab(MainTab::start);
    frame->reloadStartTabScript();
    for (const char* label : {"Photobook", "Regular landscape", "Plain"}) click(page, label);
    measure("Add Folder", [&](Stalls& stalls) {
        addFolder(page, photos.path, [&] { stalls.take(); });  // the desktop's chooser takes its own time
    });
    measure("Create", [&](Stalls&) { click(page, "Create"); });
    measure("opening the book", [&](Stalls&) { frame->openBook(path, true, false); });
    measure("the Export tab", [&](Stalls&) { frame->setActiveTab(MainTab::exporting); });
    measure("back to the pages", [&](Stalls&) { frame->setActiveTab(MainTab::layout); });
    slowFolder.clear();
    return isGood ? 0 : 1;
}
