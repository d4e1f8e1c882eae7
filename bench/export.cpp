// bench-export [PAGES]: whole exports of A4 photobooks with photos of 24 megapixels, against what public
// tools need for the bare images. Every export is a process of its own, so that its time and memory can be
// told.
#include <sys/resource.h>

#include <thread>

#include "album.h"
#include "engine/export/exporter.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/registerpersistfactories.h"
#include "sidebyside.h"

using namespace Ov;

namespace {

constexpr int differentPhotos = 8;

struct Cost {
    double clock;
    double processor;
    double megabytes;
};

Cost inOwnProcess(const std::function<void()>& work) {
    const double start = sidebyside::now(CLOCK_MONOTONIC);
    std::fflush(stdout);
    const pid_t child = fork();
    if (child == 0) {
        work();
        _exit(0);
    }
    int status = 0;
    rusage usage{};
    if (wait4(child, &status, 0, &usage) != child || status != 0) std::abort();
    const auto seconds = [](const timeval& time) { return double(time.tv_sec) + double(time.tv_usec) / 1e6; };
    return {sidebyside::now(CLOCK_MONOTONIC) - start, seconds(usage.ru_utime) + seconds(usage.ru_stime),
            double(usage.ru_maxrss) / 1024};
}

/// In sRGB, as most cameras write them: every pixel must be converted.
void takePhotos() {
    forEachParallel(differentPhotos, [](size_t i) {
        photos::save(album::photoPath(int(i)),
                     photos::makeJpeg({.width = 6000, .height = 4000, .seed = unsigned(i)}));
    });
}

OvPicture nextPhoto(const OvRect& rect) {
    static int taken = 0;
    OvPicture picture("file://" + album::photoPath(taken++ % differentPhotos), 10, false, 0);
    picture.fillRectTrimmed(rect, true);
    return picture;
}

void fillWithOne(OvPage& page) {
    page.insertObjectAtBottom(nextPhoto({-13, -13, 303, 216}));
}

void fillWithSix(OvPage& page) {
    const auto frames = Media::Store::instance().getFrameItems();
    for (int i = 0; i < 6; ++i) {
        OvPicture picture = nextPhoto({i % 3 * 93.0, 15 + i / 3 * 90.0, 90, 60});
        picture.setAutoColourCorrection(true);
        picture.applyFrameType(FrameType(frames.at(size_t(i % 2))->reference().location), false);
        picture.setFineRotation(5);
        page.addObject(picture);
    }
}

Cost exportBook(int pages, void (*fill)(OvPage&)) {
    return inOwnProcess([=] {
        registerPersistFactories();
        Media::Store::instance().rescanPackages();
        const auto book =
            DocType::Base::docType("Photobook", PageFormat(), PhotoSortOrder::none)->createDocument();
        const WorkingDocument working(*book);
        while (book->getNrPages() < pages) book->appendEmptyPage();
        fillWithOne(book->getPage(0));
        for (int page = 1; page <= pages; ++page) fill(book->getPage(page));
        book->saveAs(album::folder + "/Book.qbk");
        Export::ExportObserver nobody;
        if (Export::Exporter(*book, false).run(nobody).outcome != Export::ExportResult::done) std::abort();
    });
}

/// One thread for each core.
Cost scaleWithTools(int photos, const std::string& size, const std::string& then) {
    return inOwnProcess([&] {
        album::runProgram(
            "cd " + album::folder + " && seq " + std::to_string(photos) + " | VIPS_CONCURRENCY=1 xargs -P " +
            std::to_string(std::thread::hardware_concurrency()) + " -I N sh -c 'vipsthumbnail $((N % " +
            std::to_string(differentPhotos) + ")).jpg -s " + size +
            " --smartcrop centre -o \"page-N.jpg[Q=90]\"' && " + then + " && rm page-*");
    });
}

void print(const char* title, const Cost& tools, const Cost& ours) {
    std::printf("%-32s%8s%12s\n", title, "clock", "processor");
    std::printf("%-32s%6.2f s%10.2f s\n", "public tools", tools.clock, tools.processor);
    std::printf("%-32s%6.2f s%10.2f s\n", "export", ours.clock, ours.processor);
    std::printf("%-32s%8.2f%12.2f\n\n", "ratio", ours.clock / tools.clock, ours.processor / tools.processor);
}

}  // namespace

int main(int argc, char** argv) {
    const int pages = argc > 1 ? std::max(1, std::atoi(argv[1])) : 40;
    album::folder = std::filesystem::temp_directory_path() / ("orvela-export-" + std::to_string(getpid()));
    std::filesystem::create_directory(album::folder);
    for (const char* variable : {"HOME", "TMPDIR"}) setenv(variable, album::folder.c_str(), 1);
    const wxInitializer toolkit;
    wxLog::SetLogLevel(wxLOG_Error);
    inOwnProcess(takePhotos);

    const Cost tools = scaleWithTools(pages, "3626x2551", "img2pdf -o pages.pdf page-*");
    const Cost book = exportBook(pages, fillWithOne);
    print("One photo on each page", tools, book);
    const Cost small = scaleWithTools(6 * pages, "1063x709", "true");
    print("Six enhanced, framed and turned", small, exportBook(pages, fillWithSix));

    const Cost thick = exportBook(5 * pages, fillWithOne);
    std::printf("Memory: %.0f MB with %d workers; with five times the pages %.2f times that\n",
                book.megabytes, AppSettings::getInstance().getExporterNrThreads(),
                thick.megabytes / book.megabytes);
    std::filesystem::remove_all(album::folder);
}
