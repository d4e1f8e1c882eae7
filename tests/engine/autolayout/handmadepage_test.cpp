// Random books go through random edits on the Sort tab and leave it in every way. No page that someone has
// arranged may be the worse for it.
#include <random>

#include "engine/autolayout/layoutrun.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/pagewords.h"
#include "engine/model/page/pageselection.h"
#include "installedcontent.h"
#include "lists.h"

using namespace Ov;
using Kind = LayoutOptions::Kind;

namespace {

/// What must survive: the name of every photo with its caption, every text, every week.
wxString identityOf(const OvPageObject& object) {
    // Weeks share one identity, so for them the comparison just counts. A photo n5 with the
    // caption n6 becomes "n5:n6", and "n5:" without one, so a lost caption shows as well as a lost
    // photo.
    if (object.isCalendarObject()) return "week";
    return object.isPicture() ? nameOf(object) + ":" + object.getText() : object.getText();
}

bool isRightHalf(const OvPageObject& object) {
    return object.getSpan().direction == SpanRecord::left;
}

bool isRightHalfInFront(const OvPageObject& object) {
    return isRightHalf(object) && !object.isBackground();
}

// One random book from its making to its undoing. run() fills the pages, keeps a copy, and edits
// the list while State records what the result must hold; then it stores the list the given way
// and checks the book against record and copy. The random choices come from m_random, so seed and
// way out are enough to repeat a failure.
class Trial {
public:
    explicit Trial(unsigned seed) : m_random(seed) {
        TestBook product;
        product.pageOneOnLeft = chance(2);
        m_book = makeBook(3 + upTo(8), product);
    }

    void run(int wayOut) {
        const WorkingDocument working(*m_book);
        for (int page = 1; page <= m_book->getNrPages(); ++page) arrange(page);
        // Goes before the copy, so that whatever measuring changes in the pages is part of what
        // they are later compared with.
        measureWords(*m_book);  // as every edit does
        const OvDoc before(*m_book);

        // The first entry is the list before any edit and stays to the end, since a pop follows a
        // push and so takes away just the newest state. Undoing drops the list together with the
        // content and touched pages expected of it.
        std::vector<State> history{{SortDoc::convertFrom(*m_book), contentOf(*m_book)}};
        for (int edits = upTo(7); edits > 0; --edits) {
            history.push_back(history.back());
            edit(history.back());
            if (chance(4)) history.pop_back();
        }
        leave(history.back().list, wayOut);
        EXPECT_EQ(contentOf(*m_book), history.back().content);
        checkSpansAndBackgrounds();
        checkUntouchedPages(before, history.back());

        // The first list goes into the book that already holds the edited one, and has to bring
        // back the old pages in full. The count is asserted first, because the loop reads pages by
        // the old numbers.
        leave(history.front().list, wayOut);
        ASSERT_EQ(m_book->getNrPages(), before.getNrPages());
        for (int page = 0; page <= before.getNrPages(); ++page) {
            EXPECT_TRUE(m_book->getPage(page).hasSameContent(before.getPage(page))) << "all undone: " << page;
        }
    }

private:
    /// The list, and what the test itself expects of it.
    struct State {
        SortDoc list;
        // A multiset, because copied tiles put the same identity in the book twice.
        std::multiset<wxString> content;
        std::set<int> touched = {};  // pages of the book as it was
    };

    // Gives 0 to limit - 1, so the limit has to be above 0; edit() turns an empty list away before
    // it asks for a row.
    int upTo(int limit) { return int(m_random() % unsigned(limit)); }
    bool chance(int oneIn) { return upTo(oneIn) == 0; }
    wxString newName() { return wxString::Format("n%d", ++m_names); }
    OvRect anyRect() { return OvRect(upTo(150), upTo(100), 45 + upTo(60), 45 + upTo(30)); }

    OvPicture anyPhoto() {
        OvPicture photo = makePhoto(newName(), anyRect());
        if (chance(3)) photo.setSize({3, 4, 35, 30});
        if (chance(3)) photo.setFineRotation(upTo(360));
        if (chance(3)) photo.applyFrameType(FrameType(OvColour(9, 9, 9), 1), false);
        if (chance(3)) photo.setText(newName());
        photo.setPriority(Priority::Value(1 + upTo(3)));
        return photo;
    }

    void arrange(int index) {
        OvPage& page = m_book->getPage(index);
        if (chance(6)) return;
        if (chance(3)) {
            OvPicture background = makePhoto(newName(), {-30.0 - upTo(20), -30, 390, 260});
            background.setBackground(true);
            page.insertObjectAtBottom(background);
            // Pages are arranged in order, so this one may already hold a half spanned from the
            // page before. The background pushes its index up by one, and the partner finds it by
            // index, so the links have to be renewed.
            m_book->relinkSpans(index, -1);
        }
        if (chance(8)) page.addObject(*objectFor('#'));
        for (int count = upTo(6); count > 0; --count) {
            const int kind = upTo(10);
            if (kind < 2) {
                page.addObject(makeText(newName(), anyRect()));
            } else if (kind == 2) {
                page.addObject(*objectFor('?'));
            } else {
                const int added = page.addObject(anyPhoto());
                if (kind == 3) page.getObject(added)->setEmbellishment(true);
                if (kind == 4 && m_book->isLeftPage(index)) m_book->spanObject(index, added, true, false);
            }
        }
    }

    // Leaves out right halves, so a spanned photo counts once.
    static std::multiset<wxString> contentOf(const OvDoc& book) {
        std::multiset<wxString> content;
        for (const OvPage& page : book.getPages()) {
            for (const OvPageObject& object : page.objects()) {
                // Templates fill placeholders, and bring pictures and sample texts of their own.
                if (isRightHalf(object) || object.isPackageImage() || object.isPlaceholder()) continue;
                content.insert(identityOf(object));
            }
        }
        return content;
    }

    // Marks the pages that the tiles around this position came from, by their numbers in the old
    // book. The page of the other half is marked too, because an edit to one half changes both
    // sides.
    static void touch(State& state, int position) {
        if (state.list.getCount() == 0) return;
        const SortDoc::Range page =
            state.list.pageRangeOf(std::clamp(position, 0, state.list.getCount() - 1));
        for (int i = page.start; i < page.end; ++i) {
            state.touched.insert(state.list.getItem(i).getPlace().page);
            state.touched.insert(state.list.getItem(i).getPlaceOfOtherHalf().page);
        }
    }

    /// What is dropped on a week joins another page.
    static void touchAndDrop(State& state, SortDoc::Drop drop, const SortDoc::PageItemList& tiles,
                             const std::function<void()>& edit) {
        // A drop on the lower half of row 4 has position 5; taking the half off again gives row 4,
        // the row that was aimed at, not the one after it.
        const int row = drop.position - drop.lowerHalf;
        if (!tiles.empty()) touch(state, row);
        // Asked before the edit, as the edit moves rows. Afterwards the dropped tiles are looked
        // up again, and the pages they have joined are touched as well.
        const bool mayGoOn = state.list.isAtStayingPage(state.list.pageRangeOf(row).start);
        edit();
        for (const SortDoc::PageItem& tile : tiles) {
            const int position = state.list.findTile(tile);
            if (mayGoOn && position < state.list.getCount()) touch(state, position);
        }
    }

    static void forget(State& state, int position) {
        const OvPageObject* object = state.list.getItem(position).getPageObject();
        // Erases through find, which takes away one entry; erasing by value would take the copies
        // too. The identity has to be in the content, and this has to run before the edit, while
        // the tile still has its old caption.
        if (object && !object->isPlaceholder()) state.content.erase(state.content.find(identityOf(*object)));
    }

    void add(State& state, SortDoc::Drop drop, const SortDoc::PageItemList& items) {
        for (const SortDoc::PageItem& item : items) state.content.insert(identityOf(*item.getPageObject()));
        touchAndDrop(state, drop, items, [&] { state.list.insertItems(drop, items, 1 + upTo(5)); });
    }

    void edit(State& state) {
        SortDoc& list = state.list;
        if (list.getCount() == 0) return;
        const int row = upTo(list.getCount());
        const bool lowerHalf = chance(2);
        const SortDoc::Drop drop{row + lowerHalf, lowerHalf};
        SortDoc::Positions some;
        for (int first = upTo(list.getCount()), count = 1 + upTo(3); count > 0; --count) {
            // Mostly a run of neighbours that wraps around: with 10 tiles, first 8 and count 3 it
            // is 1, 0 and 9. Doubles fall together in the set, and tiles that can't be selected
            // are left out, so the set may be empty.
            const int position = chance(3) ? upTo(list.getCount()) : (first + count) % list.getCount();
            if (list.getItem(position).canSelect()) some.insert(position);
        }
        // Has to run before the edit, since the positions mean the tiles as they stand now.
        const auto touchSome = [&] {
            for (int position : some) touch(state, position);
        };

        const auto touchAll = [&] {
            for (int position = 0; position < list.getCount(); ++position) touch(state, position);
        };

        switch (upTo(14)) {
            case 0: {
                OvPage photos;
                for (int count = upTo(9); count > 0; --count) photos.addObject(anyPhoto());
                return add(state, drop, Sort::makeInsertedItems(photos));
            }
            case 1:
                return add(state, drop, Sort::makeInsertedItems(list.copyItems(some)));
            case 2:
                touchSome();
                for (int position : some) forget(state, position);
                return list.deleteItems(some);
            case 3:
                touchSome();
                return touchAndDrop(state, drop, list.copyItems(some), [&] { list.moveItems(drop, some); });
            case 4:
                touchSome();
                return list.rotateItems(some, chance(2));
            case 5:
                touchSome();
                return list.applyPriority(Priority::Value(1 + upTo(3)), some);
            case 6:
                touch(state, row);
                return list.toggleBackground(row);
            case 7:
                // Breaks are taken out here, not added. Row 0 has no page before it; elsewhere the
                // page that ends at row - 1 and the one that begins at row become one, so both are
                // touched.
                if (row == 0 || !list.canRemoveBreak(row)) return;
                touch(state, row - 1);
                touch(state, row);
                return list.togglePageBreak(row);
            case 8:
                if (!list.getItem(row).hasCaption()) return;
                touch(state, row);
                // The caption is part of the identity, so the old one is forgotten before the
                // change and the new one counted after it: n5:n6 goes, n5:n7 comes.
                forget(state, row);
                list.setCaption(row, newName());
                state.content.insert(identityOf(*list.getItem(row).getPageObject()));
                return;
            case 9:
                touchAll();
                return list.resetPageBreaks(1 + upTo(5));
            case 10:
                touchAll();
                return list.setOneBackgroundPerPage();
            case 12:
                touchAll();
                return list.clearPageBreaks();
            case 11: {
                const SortDoc::PageItemList photos = Sort::makeInsertedItems(list.copyItems(some));
                for (const SortDoc::PageItem& item : photos)
                    state.content.insert(identityOf(*item.getPageObject()));
                return touchAndDrop(state, drop, photos,
                                    [&] { list.insertBackgrounds(drop, photos, 1 + upTo(5)); });
            }
            default:
                touchSome();
                return list.setAutoColourCorrection(true, some);
        }
    }

    // Turns the list into pages and stores them. Way 0 stores them as they are, 1 sets none, 2 to
    // 4 lay out with templates, grid and ace, and 5 is ace cancelled halfway. The layout gets a
    // copy of the book, so m_book stays unchanged until storeInnerPages.
    void leave(const SortDoc& list, int wayOut) {
        struct Canceller : LayoutProgress {
            bool isCancelled() const override { return pagesLeft <= 0; }
            void pageDone() override { --pagesLeft; }
            int pagesLeft = 1000;
        } progress;
        PageList pages = list.convertTo(*m_book);
        EXPECT_EQ(int(pages.getPageCount()), list.countPages(*m_book));
        if (wayOut > 0) {  // else the wizard is off
            LayoutOptions options;
            options.none = wayOut == 1;
            options.kind = wayOut == 2 ? Kind::templates : wayOut == 3 ? Kind::grid : Kind::ace;
            options.randomize = options.resizeLowRes = chance(2);
            // With 7 pages to lay out it is cancelled after 3; with one page, 1 / 2 is 0 and it is
            // cancelled from the start.
            if (wayOut == 5) progress.pagesLeft = countPagesToLayOut(pages, options) / 2;
            OvDoc copy(*m_book);
            pages = layOutPages(pages, copy, options, progress, unsigned(upTo(1000)));
        }
        // Without the repairs at the end of a run, which would hide a broken span.
        storeInnerPages(*m_book, pages);
    }

    void checkSpansAndBackgrounds() const {
        for (int index = 1; index <= m_book->getNrPages(); ++index) {
            const OvPage& page = m_book->getPage(index);
            EXPECT_TRUE(std::ranges::is_partitioned(page.objects(), &OvPageObject::isBackground)) << index;
            for (int i = 0; i < page.getObjectCount(); ++i) {
                const OvPageObject& half = *page.getObject(i);
                if (half.getSpan().direction == SpanRecord::none) continue;
                EXPECT_EQ(isRightHalf(half), m_book->isRightPage(index));
                const OvPageObject* other = m_book->getSpanPartnerObject(index, i);
                ASSERT_TRUE(other) << "page " << index;
                EXPECT_EQ(other->getSpan().pointsToIndex, i);
                EXPECT_EQ(identityOf(*other), identityOf(half));
                EXPECT_EQ(other->getRotation(), half.getRotation());
            }
        }
        // Realigning works on a temporary copy, so the check doesn't mend the book itself.
        EXPECT_FALSE(OvDoc(*m_book).realignSpanPartners()) << "the halves meet at the gutter";
    }

    /// When pages before it come or go, a page may face another one, and its background follows its side.
    static OvPage comparable(OvPage page, bool sameNeighbour, bool sameSide) {
        // Takes the page by value, so the book isn't changed. The loop goes from the last object
        // down, because deleting one moves the indexes behind it.
        for (int i = page.getObjectCount() - 1; i >= 0; --i) {
            OvPageObject& object = *page.getObject(i);
            // The partner's index may change when the facing page does, so it is set to 0 in both
            // pages that are compared; the direction still counts.
            if (object.getSpan().direction != SpanRecord::none)
                object.setSpan({object.getSpan().direction, 0});
            if ((!sameNeighbour && isRightHalf(object)) || (!sameSide && object.isBackground()))
                page.deleteObject(i);
        }
        return page;
    }

    void checkUntouchedPages(const OvDoc& before, const State& state) const {
        for (int position = 0; position < state.list.getCount(); ++position) {
            const int old = state.list.getItem(position).getPlace().page;
            if (old <= 0 || state.touched.contains(old)) continue;
            // A photo that goes on there may have got pages of its own. The tile of an empty page names none.
            const bool mayFaceOthers = state.touched.contains(old + 1) ||
                                       (old < before.getNrPages() &&
                                        std::ranges::all_of(before.getPage(old + 1).objects(), isRightHalf));
            if (mayFaceOthers && before.getPage(old).hasSpannedObject()) continue;
            // When a page before it goes, old 5 may be now 4. If that changes its side, sameSide
            // is false and comparable() leaves backgrounds out of both pages.
            const int now = state.list.findObjects({position}, *m_book).firstPage();
            const bool sameSide = before.isLeftPage(old) == before.isLeftPage(now);
            // Right halves are compared just where nothing in front has moved: the page has kept
            // its number, and the page before it is untouched and shows the same names.
            const bool sameNeighbour =
                state.list.pageNumberOf(position) == old && now == old && !state.touched.contains(old - 1) &&
                (old == 1 || namesOn(before.getPage(old - 1)) == namesOn(m_book->getPage(now - 1)));
            // It has made room for half of a photo that it didn't face before.
            if (!sameNeighbour && std::ranges::any_of(m_book->getPage(now).objects(), isRightHalfInFront))
                continue;
            EXPECT_TRUE(comparable(m_book->getPage(now), sameNeighbour, sameSide)
                            .hasSameContent(comparable(before.getPage(old), sameNeighbour, sameSide)))
                << "page " << old << ", now " << now << " of " << describe(state.list);
        }
    }

    std::mt19937 m_random;
    std::unique_ptr<OvDoc> m_book;
    int m_names = 0;
};

TEST(HandMadePage, IsNeverTheWorseForTheSortTab) {
    installContent();
    constexpr int waysOut = 6;
    // 900 seeds over 6 ways out make 150 books for each way. The loop stops after the first seed
    // that fails.
    for (unsigned seed = 0; seed < 900 && !HasFailure(); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Trial(seed).run(seed % waysOut);
    }
}

}  // namespace
