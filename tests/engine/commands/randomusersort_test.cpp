// A user who does all on the Sort tab: joins and splits pages, moves and adds photos, makes backgrounds,
// saves and opens in between. However the tab is left: every photo can be seen, weeks and covers are as they
// were, and so are the pages that nobody touched. ORVELA_ROUNDS says how many users try it.
#include <cstdlib>
#include <random>

#include "engine/autolayout/installedcontent.h"
#include "engine/autolayout/layoutrun.h"
#include "engine/autolayout/sortdoc.h"
#include "engine/editing/editedbook.h"
#include "engine/model/doctypes/photoplaces.h"
#include "randomuserbook.h"

using namespace Ov;

namespace {

// Plays one random user on one book. Each visit turns the document into a SortDoc, edits that
// list, compares the pages that were left alone and has the list laid out back into the document,
// from which the next visit starts. Two things run through all of it: m_dice, from which every
// choice is drawn, so that a seed repeats its draws, and m_expected, the names of the photos that
// the book must hold after each visit. An edit that adds photos has to enter them there.
class Sorter {
public:
    Sorter(std::shared_ptr<OvDoc> book, Album& album, unsigned seed)
        : document(*book), m_book(std::move(book)), m_album(album), m_dice(seed) {}

    void play() {
        const WorkingDocument working(document);
        arrangePages();
        for (int visit = 0; visit < 3; ++visit) {
            // A copy, since the document itself is overwritten when the list is laid out. It is
            // taken anew for each visit, so weeks and covers are compared with the state just
            // before the edits.
            const OvDoc before(document);
            SortDoc list = SortDoc::convertFrom(document);
            std::string done;
            for (int edits = 1 + upTo(3); edits > 0; --edits) done += edit(list);
            SCOPED_TRACE(done);
            expectUntouchedPages(list, before);
            // One visit in three goes through a file. Loading replaces what the document holds, so
            // the list is made anew from it; the checks below still compare with the state before
            // the edits.
            if (upTo(3) == 0) {
                saveAndOpen(list);
                list = SortDoc::convertFrom(document);
            }
            leave(list);
            EXPECT_EQ(photosIn(document), m_expected);
            EXPECT_EQ(weeksIn(document), weeksIn(before));
            // The spine grows with the pages.
            const int firstCover = document.getNrPages() == before.getNrPages() ? 0 : 1;
            for (int page = firstCover; page <= DocType::countCoverPages(document.getDocType()); ++page)
                EXPECT_TRUE(document.getPage(page).hasSameContent(before.getPage(page))) << "cover " << page;
        }
    }

private:
    // Gives 0 to limit - 1, so upTo(3) is 0, 1 or 2. A limit of 0 counts as 1 and gives 0, as the
    // remainder of a division by zero is undefined.
    int upTo(int limit) { return int(m_dice() % unsigned(std::max(1, limit))); }

    static bool holdsWeek(const OvPage& page) {
        return std::ranges::any_of(page.objects(), &OvPageObject::isCalendarObject);
    }
    /// With what lies on their pages, and how high. What reaches the edge does so on either side of a spread.
    static std::vector<std::string> weeksIn(const OvDoc& book) {
        // One text for each page with a calendar object, in the order of the pages. The page
        // numbers are left out, so a week may get another number when pages are added or joined
        // before it.
        std::vector<std::string> weeks;
        for (const OvPage& page : book.getPages()) {
            if (!holdsWeek(page)) continue;
            std::string& week = weeks.emplace_back();
            for (const OvPageObject& object : page.objects()) {
                const OvRect rect = object.getRect();
                week += (nameOf(object) + wxString::Format(" %.1f %.1f, ", rect.y, rect.h)).ToStdString();
            }
        }
        return weeks;
    }

    /// Crops strongly, fills pages with a photo, and makes backgrounds.
    void arrangePages() {
        // Drawn once for the whole book: one user in four makes a background on each page that
        // gets past the checks below.
        const bool eachPhotoFillsItsPage = upTo(4) == 0;
        for (int index = 1 + DocType::countCoverPages(document.getDocType()); index <= document.getNrPages();
             ++index) {
            OvPage& page = document.getPage(index);
            if (holdsWeek(page)) continue;
            std::vector<int> photos;
            for (int i = 0; i < page.getObjectCount(); ++i) {
                if (isPhoto(*page.getObject(i)) && !isSpanned(*page.getObject(i))) photos.push_back(i);
            }
            // With no photos, upTo would still give 0 and the next line would index into an empty
            // vector.
            if (photos.empty() || page.hasSpannedObject()) continue;
            OvPageObject& photo = *page.getObject(photos[size_t(upTo(int(photos.size())))]);
            const int what = eachPhotoFillsItsPage ? 0 : upTo(4);
            if (what == 0) {
                photo.setBackground(true);
                photo.fitToRect(document.getPageRectRelative(index, true));
                OvPage::Indexes none;
                page.sendSelectionToBack(none);
            } else if (what == 1) {
                // Keeps the height and a quarter of the width, from a third of the way in: 60 by
                // 40 becomes 15 by 40, starting at 20.
                const OvRect crop = photo.getLocalRect();
                photo.setSize({crop.x + crop.w / 3, crop.y, crop.w / 4, crop.h});
            } else if (what == 2) {
                photo.fillRect(document.getPageRectRelative(index, true));
                OvPage::Indexes filling{photos.front()};
                page.sendSelectionToBack(filling);
            }
        }
        m_expected = photosIn(document);
    }

    /// The user may drag away what lies there, but this one doesn't.
    static bool liesOnWeek(const SortDoc& list, int tile) {
        // Ranges are half open, so page.end is the first tile of the next page. A photo over two
        // pages lies on that one, too: with the ranges 4 to 7 and 7 to 9, tiles 4 to 8 are
        // searched for a calendar.
        SortDoc::Range page = list.pageRangeOf(tile);
        if (list.getItem(tile).isSpanned()) page.end = list.pageRangeOf(page.end).end;
        return std::any_of(list.getItems().begin() + page.start, list.getItems().begin() + page.end,
                           std::mem_fn(&SortDoc::PageItem::isCalendar));
    }

    // Draws one of ten cases, two of which join pages. The word for the trace is returned even
    // where a condition has kept the list as it was, so it tells what was tried and not what has
    // changed.
    const char* edit(SortDoc& list) {
        const int tile = upTo(list.getCount());
        const SortDoc::Drop drop{tile + 1, upTo(2) == 0};
        switch (upTo(10)) {
            case 0:
            case 1: {  // joins two pages
                const std::vector<int> breaks(list.getBreaks().begin(), list.getBreaks().end());
                if (breaks.empty()) return "";
                const int position = breaks[size_t(upTo(int(breaks.size())))];
                if (list.canRemoveBreak(position)) list.togglePageBreak(position);
                return "join ";
            }
            case 2:
                // The call toggles, so without the check it would take away a break that is
                // already there.
                if (!list.isBreak(tile)) list.togglePageBreak(tile);
                return "split ";
            case 3:
                if (!liesOnWeek(list, tile)) list.toggleBackground(tile);
                return "background ";
            case 4:
                // Drawn apart from the tile in drop, so a photo may be dropped beside itself. The
                // check is about the photo that moves, not about the place where it lands.
                if (const int moved = upTo(list.getCount()); !liesOnWeek(list, moved))
                    list.moveItems(drop, {moved});
                return "move ";
            case 5: {
                OvPage added;
                // Makes one to five photos, as the loop still runs for 0.
                for (int i = upTo(5); i >= 0; --i)
                    added.addObject(m_album.makePhoto(upTo(m_album.countKinds())));
                for (const OvPageObject& photo : added.objects()) m_expected.insert(nameOf(photo));
                list.insertItems(upTo(2) == 0 ? drop : SortDoc::Drop{list.getCount()},
                                 Sort::makeInsertedItems(added), 3);
                return "add ";
            }
            case 6:
                list.resetPageBreaks(1 + upTo(5));
                return "reset ";
            case 7:
                if (upTo(2) == 0) list.clearPageBreaks(), list.resetPageBreaks(3);
                return "clear ";
            case 8:  // on all pages of two
                for (const SortDoc::Range& page : list.getPageRanges()) {
                    // May lie past a page of one tile: for 5 to 6 it can be 6. The length is
                    // compared first, so getItem isn't asked for such a tile.
                    const int photo = page.start + upTo(2);
                    if (page.end - page.start == 2 && list.getItem(photo).isPicture() &&
                        !liesOnWeek(list, photo))
                        list.setSizeOf(photo, upTo(2) == 0 ? Priority::High : Priority::Low);
                }
                return "large or small ";
            default:
                list.setOneBackgroundPerPage();
                return "all backgrounds ";
        }
    }

    // Converts the list without a layout run and compares each page with the one that its first
    // tile came from. Left out are pages without such an origin, those with objects that need a
    // layout, those that have changed sides, and those with a photo over both pages, now or
    // before.
    void expectUntouchedPages(const SortDoc& list, const OvDoc& before) const {
        const PageList pages = list.convertTo(document);
        const std::vector<int> numbers = list.getPageNumbers(document);
        int number = 0;
        for (const SortDoc::Range& range : list.getPageRanges()) {
            // The numbers run in step with the ranges and count from 1, while the PageList is
            // indexed from 0.
            const int now = numbers.at(size_t(number++));
            const int old = list.getItem(range.start).getPlace().page;
            const OvPage& page = pages.at(unsigned(now - 1));
            if (old == 0 || page.hasObjectNeedingLayout() ||
                document.isLeftPage(old) != document.isLeftPage(now) || page.hasSpannedObject() ||
                before.getPage(old).hasSpannedObject())
                continue;
            EXPECT_TRUE(page.hasSameContent(before.getPage(old))) << "page " << old << ", now " << now;
        }
    }

    void saveAndOpen(const SortDoc& list) {
        // Cover and inner pages go into the document first, as it is the document that is saved
        // and not the list. The file lies in the folder of the album, which is deleted together
        // with the album.
        list.storeCover(document);
        storeInnerPages(document, list.convertAllTo(document));
        document.saveAs(m_album.getFolder() + "/book.qbk");
        ASSERT_TRUE(document.load(m_album.getFolder() + "/book.qbk"));
    }

    static std::string dumpOf(const OvPage& page) {
        wxString text;
        for (const OvPageObject& object : page.objects())
            text += "\n   " + nameOf(object) + (object.isBackground() ? " background " : " ") +
                    (isSpanned(object) ? "spanned " : "") + object.getRect().toDisplayText();
        return text.ToStdString();
    }

    /// In whatever sizes the user wants them; long strips of photos can't.
    void expectPairFillsPage(int index) const {
        const OvPage& page = document.getPage(index);
        if (page.getObjectCount() != 2 || !std::ranges::all_of(page.objects(), isPhoto)) return;
        if (page.hasBackground() || page.hasSpannedObject()) return;
        double covered = 0;
        for (const OvPageObject& photo : page.objects()) {
            const OvRect rect = photo.getRect();
            // Either side may be the long one. A panorama of 180 by 60 has a ratio of 3 and still
            // counts; a strip of 15 by 60 has 4 and ends the check.
            if (std::max(rect.w / rect.h, rect.h / rect.w) > 3.5) return;
            covered += rect.w * rect.h;
        }
        const OvRect paper = document.getPageRect(index);
        EXPECT_GT(covered, 0.12 * paper.w * paper.h) << "page " << index << dumpOf(page);
    }

    void leave(const SortDoc& list) {
        LayoutOptions options;
        options.kind = LayoutOptions::Kind(upTo(3));
        options.allPages = upTo(4) == 0;
        options.keepsCover = true;
        PageList pages = list.convertTo(document);
        std::set<int> laidOut;
        const int first = DocType::countCoverPages(document.getDocType()) + 1;
        for (int page = first; page <= int(pages.getPageCount()); ++page) {
            // Noted before the run, because the pages are handed over to it and replaced by its
            // result.
            if (options.allPages || pages.at(unsigned(page - 1)).hasObjectNeedingLayout())
                laidOut.insert(page);
        }
        const unsigned before = pages.getPageCount();
        // The run works with a copy; the document gets the new pages from finishLayoutRun.
        OvDoc copy(document);
        LayoutProgress progress;
        pages = layOutPages(std::move(pages), copy, options, progress, unsigned(upTo(1000)));
        const bool hasNewPages = pages.getPageCount() != before;
        finishLayoutRun(document, std::move(pages));
        for (const int page : laidOut) {
            // With another number of pages, the numbers in laidOut may mean different pages than
            // before, so none of them is checked.
            if (hasNewPages) break;
            expectPairFillsPage(page);
            for (const wxString& name : findHidden(document, page))
                ADD_FAILURE() << name << " is hidden on page " << page << " with "
                              << namesOn(document.getPage(page)) << ", kind " << int(options.kind)
                              << dumpOf(document.getPage(page));
        }
    }

    // Must stay declared before m_book: members are initialised in this order, and the constructor
    // moves from the pointer that this reference is taken from. m_book then keeps the book alive.
    OvDoc& document;
    const std::shared_ptr<OvDoc> m_book;
    Album& m_album;
    std::mt19937 m_dice;
    std::multiset<wxString> m_expected;
};

class RandomUserOnSort : public testing::TestWithParam<const char*> {};

TEST_P(RandomUserOnSort, SpoilsNoPage) {
    const TestBook installsProducts;
    installContent();
    const char* const rounds = std::getenv("ORVELA_ROUNDS");
    const unsigned users = rounds ? unsigned(std::atoi(rounds)) : 6;
    // Without ORVELA_ROUNDS, the first seed that fails ends the test. With it, all seeds run, so
    // that one run shows every seed that fails.
    for (unsigned seed = 0; seed < users && (rounds || !HasFailure()); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Album album;
        // Seeds 0, 1 and 2 give the orientations 1, 2 and 3, so the usual six users try each of
        // them twice. The album has to outlive the Sorter, since its destructor deletes the photo
        // files.
        Sorter(makeFilledBook(GetParam(), 1 + int(seed % 3), album), album, seed).play();
    }
}

INSTANTIATE_TEST_SUITE_P(Products, RandomUserOnSort,
                         testing::Values("Photobook", "LayflatPhotobook", "FlushMount", "Booklet",
                                         "Scrapbook", "Diary"));

}  // namespace
