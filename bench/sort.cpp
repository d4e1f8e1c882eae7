// The Sort tab with a book of 1,000 photos of mixed shapes and sizes; run it on a desktop. What may be:
//   laying out by ACE, five photos a page   as long as saving a copy of the book; eight a page, 6 times
//   entering the tab, and leaving it        each as long as saving a copy
//   "Add all"                               1.5 times the automatic fill with that folder
//   painting the list                       1.5 times as long as with 20 tiles
//   a step of undo                          twice the memory of a copy of the project
#include <malloc.h>
#include <wx/cmdproc.h>
#include <wx/dialog.h>
#include <wx/modalhook.h>

#include "app/library/library.h"
#include "app/library/librarypanel.h"
#include "app/sort/choicedialog.h"
#include "app/sort/sortpanel.h"
#include "app/sort/view.h"
#include "engine/autolayout/layoutrun.h"
#include "setup.h"
#include "sidebyside.h"
#include "support/sampleprojects.h"

namespace {

using namespace Ov;
using sidebyside::Stopwatch;

// Library, fill and "Add all" are checked against this number, and every file from 0000 to 0999
// must exist.
constexpr int photoCount = 1000;
constexpr int rounds = 5;

/// A few files, linked over and over. Of the coarse ones only every fifth prints well at any size.
wxString writePhotos(bool coarse) {
    const wxSize shapes[] = {{3000, 2000}, {2000, 3000}, {2800, 2100}, {3200, 1800}, {2400, 2400}};
    const wxString folder = bench::Home::path(coarse ? "coarse" : "sharp");
    const auto pathOf = [&](int i) { return wxString::Format("%s/%04d.jpg", folder, i); };
    wxMkdir(folder);
    // The fixed seed gives each run the same mix of links.
    std::mt19937 random(1);
    for (int i = 0; i < photoCount; ++i) {
        // The first five are real files and must come first, since each later name is a hard link
        // to one of them. So a thousand paths cost the disk five pictures. A link that already
        // exists fails too and ends the program.
        if (i < int(std::size(shapes))) {
            // Integer division: photo 0 stays at 3000 x 2000, photo 1 is divided by 4 to 500 x
            // 750, photo 4 by 10 to 240 x 240.
            const wxSize size = coarse && i > 0 ? shapes[i] / (2 + 2 * i) : shapes[i];
            photos::save(pathOf(i), photos::makeJpeg({.width = size.x, .height = size.y, .quality = 40}));
        } else if (link(pathOf(random() % std::size(shapes)).utf8_str(), pathOf(i).utf8_str()) != 0) {
            std::abort();
        }
    }
    return folder;
}

std::shared_ptr<OvDoc> newBook() {
    const std::shared_ptr<OvDoc> book = samples::makeProduct("Photobook", PageFormat())->createDocument();
    setWindowDocument(book);
    return book;
}

// Photo i goes to page i / photosPerPage: with eight a page, photo 8 opens the second page, and
// 1,000 photos fill 125. No more than photoCount may be asked for, as no further files are
// written.
std::shared_ptr<OvDoc> makeBook(const wxString& folder, int photos, int photosPerPage) {
    const auto book = newBook();
    std::mt19937 random(2);
    PageList pages;
    for (int i = 0; i < photos; ++i) {
        if (i % photosPerPage == 0) pages.push_back(OvPage());
        OvPicture photo(wxString::Format("file://%s/%04d.jpg", folder, i), PageFormat());
        photo.setPriority(Priority::Value(1 + random() % 3));
        pages.at(i / photosPerPage).addObject(photo);
    }
    storeInnerPages(*book, pages);
    return book;
}

// Wraps work so that each call is timed by a watch of its own. The work is copied into the result,
// but what it captured by reference must still be there when it is called.
template <class Work>
auto timed(Work work) {
    return [work] {
        const Stopwatch watch;
        work();
        return watch.read();
    };
}

// The closure shares ownership of the book; every round writes to the same path.
auto savingCopyOf(const std::shared_ptr<OvDoc>& book) {
    return timed([book] { book->saveCopy(bench::Home::path("copy.qbk")); });
}

void measureLayout(const char* name, const wxString& folder, int photosPerPage) {
    const auto book = makeBook(folder, photoCount, photosPerPage);
    // Converted once, before the clock runs; the way back, convertTo, is timed in each round.
    const SortDoc list = SortDoc::convertFrom(*book);
    const LayoutOptions options{
        .allPages = true, .kind = LayoutOptions::Kind::ace, .resizeLowRes = true, .store = {}};
    const auto layOut = [&] {
        LayoutProgress progress;
        // A fresh copy for every round, otherwise the second would start from pages already laid
        // out. Making the copy is timed too.
        OvDoc copy(*book);
        layOutPages(list.convertTo(*book), copy, options, progress);
    };
    sidebyside::compare("saving a copy", savingCopyOf(book), name, timed(layOut), rounds);
}

void measureTab(const wxString& folder) {
    const auto book = makeBook(folder, photoCount, 5);
    const auto window = bench::openWindow(book);
    Frame& frame = *window;
    Sort::View& view = frame.getSortPanel()->getView();
    // Both directions first go to the opposite tab and let it settle outside the clock, so that
    // each round really switches. Entering includes painting the view; leaving counts the switch
    // alone.
    const auto enter = [&] {
        frame.setActiveTab(MainTab::layout);
        settle();
        return timed([&] { frame.setActiveTab(MainTab::sort), repaint(view); })();
    };
    const auto leave = [&] {
        frame.setActiveTab(MainTab::sort);
        settle();
        return timed([&] { frame.setActiveTab(MainTab::layout); })();
    };
    sidebyside::compare("saving a copy", savingCopyOf(book), "entering the tab", enter, rounds);
    sidebyside::compare("saving a copy", savingCopyOf(book), "leaving it", leave, rounds);

    frame.setActiveTab(MainTab::sort);
    bench::rest(1500);  // the thumbnails would count too
    const auto memoryOf = [](const auto& work) {
        // Blocks in use within the heap plus those mapped on their own; large allocations would be
        // missed without the second number.
        const auto used = [] { return double(mallinfo2().uordblks + mallinfo2().hblkhd); };
        const double before = used();
        // Keeps the result alive until the second reading. Without it the copy of the project
        // would be freed again and count as almost nothing.
        [[maybe_unused]] const auto kept = work();
        return (used() - before) / 1024;
    };
    const double project = memoryOf([&] { return std::make_unique<OvDoc>(*book); });
    // The 0 is there because memoryOf stores a result. What counts here is the memory the program
    // itself still holds after the turn.
    const double step = memoryOf([&] { return view.rotate(view.getList().getAllItemIndexes(), true), 0; });
    std::printf("a copy of the project %.0f KB, the step that turns all photos %.0f KB: ratio %.2f\n\n",
                project, step, step / project);

    // Takes the list by value, as the closure it returns is called long after this call has ended.
    const auto painting = [&](SortDoc list) {
        return [&view, list] {
            // Set anew in each run, because the runs of the other side leave their own list in the
            // view.
            view.exchangeList(list);
            view.scrollToItem(list.getCount() - 20);
            for (int i = 0; i < 10; ++i) repaint(view);  // the thumbnails come
            return timed([&] {
                for (int i = 0; i < 20; ++i) repaint(view);
            })();
        };
    };
    const SortDoc all = view.getList();
    // Needs at least 20 items in the list.
    const SortDoc few({all.getItems().begin(), all.getItems().begin() + 20}, all.getBreaks());
    sidebyside::compare("painting 20 tiles", painting(few), "1,000 tiles", painting(all), rounds);
}

void measureAddAll(const wxString& folder) {
    struct SayYes : wxModalDialogHook {
        // wxID_NONE lets a dialog open as usual; any other value is taken as its answer without
        // showing it.
        int Enter(wxDialog* dialog) override {
            if (!dynamic_cast<ChoiceDialog*>(dialog)) return wxID_NONE;  // the progress is part of the work
            // Starts the clock anew at the answer, so what the program does before asking is not
            // counted.
            sinceAnswer.emplace();
            return wxID_OK;
        }
        std::optional<Stopwatch> sinceAnswer;
    } user;
    // Declared before the window, the hook outlives it and unregisters itself when destroyed.
    user.Register();
    const auto book = newBook();
    const auto window = bench::openWindow(book);
    Frame& frame = *window;
    frame.setActiveTab(MainTab::sort);
    frame.getLibraryPanel()->setFolder(folder);
    Library& library = *frame.getLibrary();
    // Thumbnails must be finished, or their threads would compete with the work being timed. A
    // wait that fails is simply repeated, without limit.
    while (!waitUntil(
        [&] { return library.getShownPhotos().size() == photoCount && !library.isThumbnailing(); })) {
    }

    const auto fill = [&] {
        const auto other = samples::makeProduct("Photobook", PageFormat())->createDocument();
        const WorkingDocument working(*other);
        const auto time = timed([&] { other->getDocType().addPhotosToDocument({folder}, 100, 10, 10); })();
        // Checked after the clock was read: an incomplete fill must not pass for a fast one.
        if (SortDoc::convertFrom(*other).getPicCount() != photoCount) std::abort();
        return time;
    };
    const auto addAll = [&] {
        // Takes back what the round before has added; otherwise the photos would already be in the
        // book.
        book->getCommandProcessor().Undo();
        settle();
        frame.getSortPanel()->addMissingPhotos(library);
        repaint(*frame.getSortView());
        // Relies on the dialog having come up during addMissingPhotos, which is what sets the
        // watch. Read after the repaint, so the painted list is included.
        const sidebyside::Time time = user.sinceAnswer->read();
        if (frame.getSortView()->getPicCount() != photoCount) std::abort();
        return time;
    };
    std::printf("Both have other threads work for them: the clock counts.\n");
    sidebyside::compare("automatic fill", fill, "\"Add all\"", addAll, rounds);
}

}  // namespace

int main() {
    const bench::Desktop desktop;

    // Both folders are written once and shared by the measurements below.
    const wxString sharp = writePhotos(false);
    const wxString coarse = writePhotos(true);
    measureLayout("five a page", sharp, 5);
    measureLayout("five, coarse", coarse, 5);
    measureLayout("eight a page", sharp, 8);
    measureLayout("eight, coarse", coarse, 8);
    measureTab(sharp);
    measureAddAll(sharp);
    return 0;
}
