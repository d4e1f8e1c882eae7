// bench-road [PHOTOS]: the whole road without windows. 200 photos of 24 megapixels, never seen before, become
// a book in a shipped style, with Master File and proof. That may take as long as vipsthumbnail,
// single-threaded on each core, needs to bring each photo to its printed size.
#include <fstream>

#include "album.h"
#include "engine/autolayout/layoutrun.h"
#include "engine/core/xmldocument.h"
#include "engine/export/exporter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/newproject/product.h"
#include "engine/newproject/styles.h"
#include "setup.h"
#include "sidebyside.h"

using namespace Ov;

namespace {

// Makes a book in one child process, lets vipsthumbnail scale the same photos in another, and
// prints both times. The book must come first, for its run writes the file "sizes" from which the
// tool takes its arguments. Both work in the temporary home that the engine in main sets up. A
// question or a failed export aborts the child, and the parent then aborts too instead of printing
// a time.
struct NoQuestions : StartTab::Product::Questions {
    bool proceed(const wxString&) override { std::abort(); }
    void refuse(const wxString&, const wxString&) override { std::abort(); }
};

/// What "Create" does on the start tab.
OvDoc& createBook() {
    Script::Engine script;
    XmlDocument element;
    element.parse(
        "<create-doc productName='Photobook' pageFormat='Landscape' pageSize='a4' exportSize='Standard'/>");
    // The window document keeps the book alive; the reference returned below holds only until
    // another document is set.
    setWindowDocument(StartTab::Product::create(script, *element.root()));
    OvDoc& book = *windowDocument();

    VariableList& variables = script.getVariables();
    // Takes the first style listed for this type of book, so there must be at least one.
    StartTab::declareStyle(variables, StartTab::listStyles(book.getDocType()).front(), false);
    variables.add(
        std::make_shared<Script::VariableVectorString>("photoFolderList", std::vector{wxGetHomeDir()}));
    NoQuestions nobody;
    StartTab::Product::autoFill(script, false, nobody);

    // Copied after autoFill, so that the layout starts from what that has put into the book; the
    // result goes into the book itself.
    OvDoc copy(book);
    LayoutProgress progress;
    finishLayoutRun(book,
                    layOutPages(innerPagesOf(book), copy, *LayoutOptions::fromScript(script), progress));
    return book;
}

/// The arguments of vipsthumbnail, one line for each photo.
void writePrintedSizes(const OvDoc& book, int photoCount) {
    // About 11.81 pixels for each millimetre at 300 dpi: a photo 100 mm wide is scaled to 1181
    // pixels.
    constexpr double pixelsPerMm = 300 / 25.4;
    std::ofstream list(bench::Home::path("sizes"));
    int count = 0;
    // Page 0 is the cover, so the last page has the number getNrPages() itself.
    for (int page = 0; page <= book.getNrPages(); ++page) {
        for (const OvPageObject& object : book.getPage(page).objects()) {
            const auto* photo = asExactly<OvPicture>(object);
            // Passes over other kinds of objects, for which asExactly gives null, and pictures
            // from outside the home folder, which are none of the photos.
            if (!photo || !photo->getImageReference().path.StartsWith(wxGetHomeDir())) continue;
            const OvRect rect = photo->getRect();
            // The running number gives each line its own output file, even if a photo is placed
            // twice. Paths must have no blanks, for xargs splits the line there.
            list << photo->getImageReference().path << " -s " << std::lround(rect.w * pixelsPerMm) << "x"
                 << std::lround(rect.h * pixelsPerMm) << " -o printed-" << ++count << ".jpg[Q=90]\n";
        }
    }
    // With photos left out, the tool would have less to do than the comparison promises.
    if (count < photoCount) std::abort();
    std::printf("%d photos on the cover and %d pages\n", count, book.getNrPages());
}

void makeAndExportBook(int photoCount) {
    const sidebyside::Stopwatch watch;
    OvDoc& book = createBook();
    book.saveAs(bench::Home::path("Book.qbk"));
    writePrintedSizes(book, photoCount);
    std::printf("laid out and saved after %.0f ms\n", watch.read().clock * 1e3);
    Export::ExportObserver nobody;
    if (Export::Exporter(book, false).run(nobody).outcome != Export::ExportResult::done) std::abort();
}

void scaleWithTools() {
    // A bare cd leads to HOME, where "sizes" lies and the results go. Each process keeps to one
    // thread, and xargs runs as many as there are cores.
    album::runProgram(
        "cd && VIPS_CONCURRENCY=1 xargs -a sizes -L 1 -P $(nproc) vipsthumbnail --smartcrop centre");
}

}  // namespace

int main(int argc, char** argv) {
    // Text that is no number counts as 0 and so becomes 1.
    const int photoCount = argc > 1 ? std::max(1, std::atoi(argv[1])) : 200;
    const bench::Engine engine;
    album::takePhotos(photoCount, {}, true);
    // The book stays in the child's memory; only the files it writes reach the next process.
    const auto road = sidebyside::inOwnProcess([=] { makeAndExportBook(photoCount); });
    sidebyside::print("vipsthumbnail", sidebyside::inOwnProcess(scaleWithTools), "the whole road", road);
}
