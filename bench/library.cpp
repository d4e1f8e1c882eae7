// A folder of 5,000 photos of 24 megapixels in the library. Its first screen: at most 4 times `ls -l`; known
// from before, and a rescan, 3 times. All thumbnails from embedded previews: a fortieth of vipsthumbnail on
// each core; without previews no longer than that. A scroll step: 1.5 times one among 40 photos. Memory: 50
// MB more.
#include "app/library/library.h"

#include <unistd.h>

#include <fstream>

#include "setup.h"
#include "sidebyside.h"
#include "support/sampleprojects.h"

namespace {

using namespace Ov;
using sidebyside::Stopwatch;
using sidebyside::Time;

/// Of hard links to one photo; no folder is known to any cache yet.
wxString makeFolder(const wxString& photo, int count) {
    // Numbers go on across calls, so each folder has a path of its own. Links can't cross file
    // systems, so the photo must lie on the same one as the home directory.
    static int folders = 0;
    const wxString folder = wxString::Format("%s/%d", wxGetHomeDir(), ++folders);
    wxMkdir(folder);
    for (int i = 0; i < count; ++i) {
        if (link(photo.utf8_str(), wxString::Format("%s/IMG_%04d.jpg", folder, i).utf8_str()) != 0)
            std::abort();
    }
    return folder;
}

Time run(const wxString& command) {
    const Stopwatch watch;
    if (std::system(command.utf8_str()) != 0) std::abort();
    return watch.read();
}

// Serves the window's events while it waits, since the grid can't take in thumbnails while this
// thread is blocked. There is no time limit: a condition that never comes true hangs the program.
void serveUntil(const std::function<bool()>& condition) {
    while (!condition()) {
        wxTheApp->Yield(true);
        wxMicroSleep(100);
    }
}

void waitForScreen(Library& grid) {
    // Both points lie near the left edge, so the last cell waited for is the first one of the
    // lowest row in view.
    const int first = grid.hitTest({10, 10}), last = grid.hitTest({10, grid.GetClientSize().y - 1});
    for (int cell = first; cell <= last; ++cell) serveUntil([&] { return grid.hasThumbnail(cell); });
}

Time showFolder(Library& grid, const wxString& folder, bool waitForAll) {
    const Stopwatch watch;
    grid.setCwd(folder, false);
    serveUntil([&] { return grid.getThumbs().getCellCount() > 0; });
    waitForScreen(grid);
    if (waitForAll) serveUntil([&] { return !grid.isThumbnailing(); });
    const Time time = watch.read();
    // After the watch is read, so it isn't counted. It drops the thumbnails still being made,
    // which would otherwise burden the next measurement.
    if (!waitForAll) grid.clearThumbs();
    return time;
}

/// The window thread's share of steps through the whole folder.
Time scroll(Library& grid, const wxString& folder) {
    showFolder(grid, folder, true);
    // Counts two cells to a row and keeps eight rows for the last screen: 40 photos leave 12
    // positions, 5,000 leave 2,492.
    const int rows = grid.getThumbs().getCellCount() / 2 - 8;
    std::vector<Time> steps;
    for (int step = 0; step < 60; ++step) {
        // Starts in the middle and wraps round: among 40 photos it goes from 6 to 11, then on from
        // 0.
        grid.Scroll(0, (rows / 2 + step) % rows);
        const Stopwatch watch;
        grid.Refresh();
        // Paints at once instead of at the next event, so the watch sees it. The wait for
        // thumbnails follows outside the measurement, and lets the next step start with the
        // workers done with this screen.
        grid.Update();
        steps.push_back(watch.read());
        waitForScreen(grid);
    }
    return sidebyside::median(steps);
}

long megabytesAfterScrolling(Library& grid, const wxString& folder) {
    showFolder(grid, folder, true);
    for (int row = 0; row < grid.getThumbs().getCellCount() / 2; row += 5) {
        grid.Scroll(0, row);
        waitForScreen(grid);
    }
    long size = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> size >> resident;
    // The product is formed before the shift, which turns bytes into units of 1,048,576.
    return resident * sysconf(_SC_PAGESIZE) >> 20;
}

}  // namespace

int main() {
    const bench::Desktop desktop;

    const wxString withPreview = bench::Home::path("with.jpg"), without = bench::Home::path("without.jpg");
    photos::Photo photo{.width = 6000, .height = 4000, .dateTaken = "2024:07:31 18:05:09"};
    photos::save(without, photos::makeJpeg(photo));
    // The same photo again, so that the two files differ in the embedded preview alone.
    photo.preview = photos::makeJpeg({.width = 160, .height = 120});
    photos::save(withPreview, photos::makeJpeg(photo));

    const auto frame = bench::openWindow(samples::makeProduct("Photobook", PageFormat())->createDocument());
    Library& grid = *frame->getLibrary();
    serveUntil([&] { return frame->IsActive(); });
    grid.setHideUsed(true);

    const wxString few = makeFolder(withPreview, 40), many = makeFolder(withPreview, 5000);
    // The small folder comes first, because a process may keep memory it once needed; the other
    // way round, the large one would hide the difference.
    const long withFew = megabytesAfterScrolling(grid, few);
    std::printf("memory: %ld MB more than with 40 photos\n\n", megabytesAfterScrolling(grid, many) - withFew);
    // One round is enough, as scroll already returns the median of 60 steps.
    sidebyside::compare(
        "a step among 40", [&] { return scroll(grid, few); }, "among 5,000",
        [&] { return scroll(grid, many); }, 1);

    const auto list = [&] { return run("ls -l " + many + " > /dev/null"); };
    // The folder is known by now from the scrolling above.
    sidebyside::compare(
        "ls -l", list, "a known folder", [&] { return showFolder(grid, many, false); }, 7);
    // Kept across the rounds: the first fills it, the later ones compare the folder with what is
    // already there.
    ThumbList thumbs;
    const auto rescan = [&] {
        const Stopwatch watch;
        thumbs.update(*scanFolder(many));
        return watch.read();
    };
    sidebyside::compare("ls -l", list, "a rescan", rescan, 7);
    // The folder is made before showFolder starts its watch, so the 5,000 links aren't counted.
    // Each round needs a fresh one, for a folder once shown is known.
    sidebyside::compare(
        "ls -l", list, "a new folder", [&] { return showFolder(grid, makeFolder(withPreview, 5000), false); },
        5);

    const wxString sample = makeFolder(without, 200);
    // One program for each core at a time, with five photos each, makes 40 runs for 200 photos.
    const Time vips = run("ls " + sample +
                          "/*.jpg | VIPS_CONCURRENCY=1 xargs -P $(nproc) -n 5 vipsthumbnail -s 100 -o %s.v");
    sidebyside::print("vipsthumbnail", vips, "from previews",
                      showFolder(grid, makeFolder(withPreview, 200), true));
    // Not the folder sample, which by now holds the output of vipsthumbnail too.
    sidebyside::print("vipsthumbnail", vips, "without previews",
                      showFolder(grid, makeFolder(without, 200), true));
    return 0;
}
