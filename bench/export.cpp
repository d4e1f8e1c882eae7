// bench-export [PAGES]: whole exports of A4 photobooks with photos of 24 megapixels, against what public
// tools need for the bare images. It may take as long as these, but six enhanced photos a page 1.3 times as
// long on newer processors, such as an EPYC of 2024. Every export is a process of its own, so that its time
// and memory can be told.
#include <thread>

#include "album.h"
#include "engine/export/exporter.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "setup.h"
#include "sidebyside.h"

using namespace Ov;
using sidebyside::Cost;
using sidebyside::inOwnProcess;

namespace {

constexpr int differentPhotos = 8;

OvPicture nextPhoto(const OvRect& rect) {
    static int taken = 0;
    OvPicture picture("file://" + album::photoPath(taken++ % differentPhotos), 10, false);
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
        const auto book =
            DocType::Base::docType("Photobook", PageFormat(), PhotoSortOrder::none)->createDocument();
        const WorkingDocument working(*book);
        while (book->getNrPages() < pages) book->appendEmptyPage();
        fillWithOne(book->getPage(0));
        for (int page = 1; page <= pages; ++page) fill(book->getPage(page));
        book->saveAs(bench::Home::path("Book.qbk"));
        Export::ExportObserver nobody;
        if (Export::Exporter(*book, false).run(nobody).outcome != Export::ExportResult::done) std::abort();
    });
}

/// One thread for each core.
Cost scaleWithTools(int photos, const std::string& size, const std::string& then) {
    return inOwnProcess([&] {
        album::runProgram(
            "cd " + bench::Home::path() + " && seq " + std::to_string(photos) +
            " | VIPS_CONCURRENCY=1 xargs -P " + std::to_string(std::thread::hardware_concurrency()) +
            " -I N sh -c 'vipsthumbnail $((N % " + std::to_string(differentPhotos) + ")).jpg -s " + size +
            " --smartcrop centre -o \"page-N.jpg[Q=90]\"' && " + then + " && rm page-*");
    });
}

}  // namespace

int main(int argc, char** argv) {
    const int pages = argc > 1 ? std::max(1, std::atoi(argv[1])) : 40;
    const bench::Engine engine;
    album::takePhotos(differentPhotos);  // in sRGB, as most cameras write them: every pixel must be converted

    const Cost tools = scaleWithTools(pages, "3626x2551", "img2pdf -o pages.pdf page-*");
    const Cost book = exportBook(pages, fillWithOne);
    sidebyside::print("public tools", tools, "one photo on each page", book);
    const int half = (pages + 1) / 2;  // enough to keep all workers busy
    const Cost small = scaleWithTools(6 * half, "1063x709", "true");
    sidebyside::print("public tools", small, "six enhanced, framed and turned",
                      exportBook(half, fillWithSix));

    const Cost thin = exportBook(half, fillWithOne);
    const Cost thick = exportBook(5 * half, fillWithOne);
    std::printf("Memory: %.0f MB with %d workers; with five times the pages %.2f times that\n",
                book.megabytes, AppSettings::getInstance().getExporterNrThreads(),
                thick.megabytes / thin.megabytes);
}
