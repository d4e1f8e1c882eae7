// The window with photos on a slow disk: 10 ms for each access to a file, and 8 MB a second. Whatever the
// user does with them, the window is never held up for longer than 100 ms without showing progress; on an
// EPYC of 2024 "Create" takes up to 115 ms, and a disk that is back up to 140.
#include <dlfcn.h>
#include <execinfo.h>
#include <sys/stat.h>
#include <unistd.h>
#include <wx/modalhook.h>
#include <wx/msgdlg.h>
#include <wx/timer.h>

#include <atomic>
#include <csignal>
#include <cstdarg>
#include <cstring>
#include <thread>

#include "app/dialogs/checks/photolocationdialog.h"
#include "app/dialogs/workqueueprogressdialog.h"
#include "app/export/exportsuccessdialog.h"
#include "app/export/runexport.h"
#include "app/library/librarypanel.h"
#include "app/starttab/panel.h"
#include "app/starttab/startpage.h"
#include "engine/commands/dropactions.h"
#include "engine/library/thumblist.h"
#include "engine/model/doctypes/photobook.h"
#include "engine/model/progress.h"
#include "setup.h"
#include "support/photosinfolder.h"
#include "support/sampleprojects.h"

// ---- The disk. These stand before the C library's functions of the same names.

namespace {

// Slows down one folder by standing in for C library functions, then takes the real window through
// a chain of user actions and prints the longest stall of each. A timer on the window thread finds
// the stalls, and one above the aim makes the program end with 1. The slow folder is set only once
// photos, project and window are ready. The actions build on each other, so their order matters.
std::string slowFolder;  // empty: all disks are fast
std::thread::id windowThread;

template <class Function>
Function next(const char* name) {
    return reinterpret_cast<Function>(dlsym(RTLD_NEXT, name));
}

void wait(const char* path) {
    // Compares only the beginning of the path, so the folder stays slow when main renames it by
    // adding " away". Relative paths never match.
    if (slowFolder.empty() || !path || std::strncmp(path, slowFolder.c_str(), slowFolder.size()) != 0) return;
    usleep(10'000);
    const char* who = std::getenv("ORVELA_WHO");
    // A value that begins with "a" reports the accesses of all threads, any other value just those
    // of the window thread.
    if (!who || (*who != 'a' && std::this_thread::get_id() != windowThread)) return;
    void* frames[30];
    backtrace_symbols_fd(frames, backtrace(frames, 30), 2);
    std::fprintf(stderr, "---- %s\n", path);
}

}  // namespace

extern "C" {

int stat(const char* path, struct stat* file) noexcept {
    static const auto real = next<int (*)(const char*, struct stat*)>("stat");
    // Waits before the real call, so an access that fails costs as much as one that succeeds.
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
    // The caller passes a mode only along with O_CREAT; reading an argument that is not there
    // would be undefined.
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
    // A FILE does not tell its path, so the link in /proc is read instead.
    if (!slowFolder.empty()) {
        // 8 bytes a microsecond are 8 MB a second: reading 65,536 bytes adds 8,192 microseconds.
        constexpr size_t bytesPerMicrosecond = 8;
        // Zeroed and one byte longer than readlink may fill, because readlink does not end the
        // text itself.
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

// In milliseconds; the observer's interval follows from it too.
constexpr long aim = 100;

/// A timer that should ring all the time rings late while the window thread does something else. With
/// ORVELA_WHO it prints what that is.
class Stalls : public wxTimer {
public:
    Stalls() {
        // Set before the observer starts, for without a handler this signal would end the program.
        // It is sent to the window thread, so the stack printed is that of whatever holds it up.
        std::signal(SIGUSR1, [](int) {
            void* frames[50];
            backtrace_symbols_fd(frames, backtrace(frames, 50), 2);
        });
        if (std::getenv("ORVELA_WHO"))
            m_observer = std::jthread([this](std::stop_token end) { observe(end); });
        Start(5);
    }
    // The time since the last ring is the gap; the watch then starts again for the next one.
    void Notify() override {
        m_longest = std::max(m_longest, m_watch.Time());
        m_watch.Start();
        ++m_rings;
    }
    // Rings once by hand, so that a stall which the timer has not yet been able to report counts
    // as well. Then begins anew from 0.
    long take() {
        Notify();
        return std::exchange(m_longest, 0);
    }

private:
    void observe(std::stop_token end) const {
        while (!end.stop_requested()) {
            const int before = m_rings;
            // Looks every 75 ms whether the timer has rung at all. A stall of 80 ms shows only if
            // it happens to span the whole interval, one of 150 ms practically always does.
            std::this_thread::sleep_for(std::chrono::milliseconds(aim * 3 / 4));
            if (m_rings != before) continue;
            std::fprintf(stderr, "---- held up by\n");
            pthread_kill(m_window, SIGUSR1);
        }
    }

    // The thread that creates this object is taken for the window thread.
    const pthread_t m_window = pthread_self();
    wxStopWatch m_watch;
    long m_longest = 0;
    // Written by the window thread and read by the observer, hence atomic.
    std::atomic<int> m_rings = 0;
    // Stands last so that it is destroyed first: it stops and joins the thread while the members
    // that thread reads still exist.
    std::jthread m_observer;
};

bool isGood = true;

// Settling comes first and its stalls are thrown away, so that leftovers of the previous action
// are not blamed on this one.
void measure(const char* name, const std::function<void(Stalls& stalls)>& action) {
    Stalls stalls;
    settle();
    stalls.take();
    const wxStopWatch watch;
    action(stalls);
    const long acted = watch.Time();
    // Work that the action has only set going can stall the window later, so another second is
    // watched; the printed duration leaves it out.
    bench::rest(1000);
    const long longest = stalls.take();
    std::printf("%-24s %6ld ms, the longest stall %5ld ms\n", name, acted, longest);
    std::fflush(stdout);
    // Once false it stays false, whatever the later actions do.
    isGood &= longest <= aim;
}

/// Agrees to all questions, as those about too many photos. Leaves missing photos as they are, and the dialog
/// that an export ends with.
class Answers : wxModalDialogHook {
public:
    Answers() { Register(); }

private:
    // Any answer but wxID_NONE becomes the dialog's result without it being shown; wxID_NONE lets
    // it open as usual.
    int Enter(wxDialog* dialog) override {
        if (dynamic_cast<wxMessageDialog*>(dialog)) return wxID_OK;
        const bool isLeft =
            dynamic_cast<Export::ExportSuccessDialog*>(dialog) || dynamic_cast<PhotoLocationDialog*>(dialog);
        return isLeft ? wxID_CANCEL : wxID_NONE;
    }
};

}  // namespace

int main(int argc, char** argv) {
    // The lower limit keeps the 12 photos dragged below within the list.
    const int photoCount = argc > 1 ? std::max(20, std::atoi(argv[1])) : 250;
    constexpr int pageCount = 200;
    const bench::Desktop desktop;
    const Answers answers;
    windowThread = std::this_thread::get_id();
    setProgressPresenter(runBehindProgressDialog);
    const PhotosInFolder photos(photoCount);
    const wxString path = bench::Home::path("Trip.qbk");
    std::vector<wxString> locations;
    for (int i = 0; i < photoCount; ++i)
        locations.push_back(wxString::Format("file://%s/%04d.jpg", photos.path, i));
    {
        std::vector<wxString> placed = locations;
        const int room = pageCount * AppSettings::getInstance().getMaxPhotosPerPage();
        // Never makes the list longer, so no empty locations get in; photos beyond the room stay
        // out of the project.
        placed.resize(std::min(photoCount, room));
        const auto project =
            samples::makeProject("Photobook", PageFormat(PageFormat::landscape, 2), pageCount, placed);
        project->getPage(1) = {};  // with room for what is dropped
        project->setFilePath(path);
        project->save();
    }
    const auto frame = bench::openWindow(DocType::Photobook().createDocument());
    OvPage dragged;
    for (int i = 0; i < 12; ++i) addLibraryPicture(dragged, ImageReference(locations[i]), false);
    wxWindow& page = *frame->getStartPanel();
    // From here on the disk is slow; the preparations above ran at full speed.
    slowFolder = photos.path.utf8_string();

    AppSettings::getInstance().setRecentFolderList(photos.path);
    measure("the last folder", [&](Stalls&) { frame->getLibraryPanel()->restoreLastFolder(); });
    frame->setActiveTab(MainTab::start);
    frame->reloadStartTabScript();
    for (const char* label : {"Photobook", "Regular landscape", "Plain"}) click(page, label);
    measure("Add Folder", [&](Stalls& stalls) {
        // Throws away the stall that has built up until the callback, so only what follows the
        // choice counts.
        addFolder(page, photos.path, [&] { stalls.take(); });  // the desktop's chooser takes its own time
    });
    measure("Create", [&](Stalls&) { click(page, "Create"); });
    measure("opening the book", [&](Stalls&) { frame->openBook(path, true, false); });
    measure("dropping 12 photos", [&](Stalls&) {
        EditedSpread& spread = frame->getSpread();
        dropPhotos(spread, 1, dragged, {100, 100}, -1);
    });
    // Page 1 was emptied before saving, so its count must equal that of the dragged page. A
    // refused drop would otherwise pass for a fast one.
    if (windowDocument()->getPage(1).getObjectCount() != dragged.getObjectCount())
        throw std::runtime_error("the photos were refused");
    const wxString away = photos.path + " away";
    frame->allowPageChecks();
    // Renaming makes all the photo paths invalid at once, as pulling out the disk would.
    wxRenameFile(photos.path, away);
    measure("the disk is pulled out", [&](Stalls&) { frame->goToPage(pageCount / 2); });
    // Page 50 after page 100, so that the window has to show another page while the photos are
    // away.
    measure("turning a page", [&](Stalls&) { frame->goToPage(pageCount / 4); });
    // Renamed outside the measurement, which therefore holds only the window's own response to
    // being activated.
    wxRenameFile(away, photos.path);
    measure("the disk is back", [&](Stalls&) { frame->onAppActivated(); });
    measure("Save", [&](Stalls&) { choose(*frame, wxID_SAVE); });
    measure("the Export tab", [&](Stalls&) { frame->setActiveTab(MainTab::exporting); });
    measure("EXPORT", [&](Stalls&) { Export::runExport(frame.get(), false, nullptr); });
    measure("back to the pages", [&](Stalls&) { frame->setActiveTab(MainTab::layout); });
    // Taking down the window and the folder need not be slow.
    slowFolder.clear();
    return isGood ? 0 : 1;
}
