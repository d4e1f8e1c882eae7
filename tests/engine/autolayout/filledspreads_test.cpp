// Photos over two pages that leave no room for another one. In books "<" is the page that the photo of the
// one before goes on over, and "-" another paper than "=".
#include <random>

#include "lists.h"

namespace {

using Edit = std::function<void(SortDoc&)>;

const OvRect fullSpread(0, -13, 602, 216);
// Sides of a drop at the border of two pages, where one position means both: the end of the page
// above or the start of the one below.
constexpr bool upper = false;
constexpr bool lower = true;

std::unique_ptr<OvDoc> bookOf(const wxString& text, const OvRect& size = fullSpread,
                              const TestBook& product = {}) {
    const wxArrayString pages = wxSplit(text, '|');
    auto book = makeBook(int(pages.size()), product);
    for (int page = 1; page <= int(pages.size()); ++page) {
        // Each sign goes below the one before it, so a page is written from the top down as in
        // describe(). The signs < and _ add nothing here.
        for (const char sign : pages[size_t(page - 1)].ToStdString()) {
            if (sign == '-') {
                OvPicture paper("pkg://Papers/-.jpg", {30, 40, 90, 60}, false);
                paper.setBackground(true);
                book->getPage(page).insertObjectAtBottom(paper);
            } else if (sign != '<' && sign != '_') {
                book->getPage(page).insertObjectAtBottom(*objectFor(sign));
            }
        }
    }
    for (int page = 2; page <= int(pages.size()); ++page) {
        if (!pages[size_t(page - 1)].StartsWith("<")) continue;
        OvPage& left = book->getPage(page - 1);
        // Searches the page before from the top for the photo that goes over both, which is the
        // first one named s or a later letter. In 1s= the search passes 1 and stops at s. A page
        // before a < must have such a photo, as nothing else ends the search.
        int photo = left.getObjectCount() - 1;
        while (nameOf(*left.getObject(photo)) < "s") --photo;
        left.setObject(unsigned(photo), makePhoto(nameOf(*left.getObject(photo)), size).clone());
        book->spanObject(page - 1, photo, true, false);
    }
    return book;
}

std::string namesOf(const PageList& pages) {
    wxString names;
    for (const OvPage& page : pages) names += (names.empty() ? "" : "|") + namesOn(page);
    return names.ToStdString();
}

TEST(FilledSpreads, HaveNoRowForTheirRightPageAndComeBackAsTheyWere) {
    // The book on the left, its rows on the right. The right page of s gets a row for a text or
    // photo of its own, as in a|1s|<2|b, but none for the half of s or a paper. In a|s|<|_|_|t|<
    // the row _ stands for page 4, while page 5 is there just for t to start on page 6.
    const std::pair<const char*, const char*> books[] = {
        {"a|s|<|bc|d", "a|s|bc|d"},
        {"a=|s=|<=|b=", "a=|s=|b="},
        {"a|s=|<-|b", "a|s=|b"},
        {"a|s=|<|b", "a|s=|b"},
        {"a|s|<=|b", "a|s|b"},
        {"a|1s|<2|b", "a|1s|2|b"},
        {"a|s|<|t|<|_", "a|s|t|_"},
        {"a|s|<", "a|s"},
        {"_|s|<", "s"},
        {"_|s|<|b", "s|b"},
        {"a|sb|<c|d", "a|sb|c|d"},
        {"a|s|<|_|_|t|<", "a|s|_|t"},
    };
    for (const auto& [text, rows] : books) {
        const auto book = bookOf(text);
        const SortDoc list = SortDoc::convertFrom(*book);
        EXPECT_EQ(describe(list), rows);
        EXPECT_EQ(list.countPages(*book), book->getNrPages());
        const PageList pages = list.convertTo(*book);
        ASSERT_EQ(int(pages.getPageCount()), book->getNrPages()) << text;
        for (int page = 1; page <= book->getNrPages(); ++page)
            EXPECT_TRUE(pages.at(page - 1).hasSameContent(book->getPage(page))) << text << ", page " << page;
    }
}

TEST(FilledSpreads, StayFreeOfOtherPhotosWhateverIsDone) {
    const auto add = [](SortDoc::Drop drop, const char* photos) {
        return [=](SortDoc& list) { list.insertItems(drop, newItems(photos), 3); };
    };
    const auto move = [](SortDoc::Drop drop, const SortDoc::Positions& tiles) {
        return [=](SortDoc& list) { list.moveItems(drop, tiles); };
    };
    const auto remove = [](int tile) { return [=](SortDoc& list) { list.deleteItems({tile}); }; };
    const auto join = [](int position) { return [=](SortDoc& list) { list.togglePageBreak(position); }; };
    const auto toEnd = [](const SortDoc::Positions& tiles) {
        return [=](SortDoc& list) {
            // Copied before the deletion, after which the positions mean other tiles. The end is
            // asked for after it, when the list is shorter.
            const SortDoc::PageItemList cut = list.copyItems(tiles);
            list.deleteItems(tiles);
            list.insertItems({list.getCount()}, Ov::Sort::makeInsertedItems(cut), 3);
        };
    };
    const auto makeBackground = [](SortDoc& list) { list.toggleBackground(1); };
    const auto makeBackgroundAndAdd = [](SortDoc& list) {
        list.toggleBackground(1);
        list.insertItems({2, lower}, newItems("x"), 3);
    };
    // The first change leaves the right page blank with a row of its own, a|S*|_|b|c, and the
    // second must take that row away again.
    const auto changeBackgroundTwice = [](SortDoc& list) {
        list.toggleBackground(1);
        list.toggleBackground(1);
    };
    // Each case has the book, the edit, the rows after it and the pages. At most three new photos
    // share a page, so vwxyz gives vwx and yz. A spread that would begin on a right page moves on
    // instead of leaving a gap: s, dropped between b and c, comes behind de and lies on pages 4
    // and 5.
    const std::tuple<const char*, Edit, const char*, const char*> cases[] = {
        {"a|s|<|bc", add({2, lower}, "x"), "a|s|xbc*", "a|s|s|cbx"},
        {"a|s|<|bc", add({1, upper}, "x"), "ax*|s|bc", "xa|s|s|cb"},
        {"a|s|<|bc", add({2, lower}, "vwxyz"), "a|s|vwx*|yz*|bc", "a|s|s|xwv|zy|cb"},
        {"a|1s|<2|bc", add({2, upper}, "x"), "a|1s|2|xbc*", "a|s1|2s|cbx"},
        {"a|s|<|t|<|b|c", add({2, upper}, "x"), "a|s|x*|t|b|c", "a|s|s|x||t|t|b|c"},
        {"a|s|<", add({2, upper}, "wxyz"), "a|s|wxy*|z*", "a|s|s|yxw|z"},
        {"a|s|<|bc|de|f", move({3, upper}, {1}), "a|bc|de|s*|f", "a|cb|ed|s|s|f"},
        {"a|s|<|bc|de|f", move({1, upper}, {5}), "ae*|s|bc|d*|f", "ea|s|s|cb|d|f"},
        {"a|s|<|bc", move({2, lower}, {2}), "a|s|bc", "a|s|s|cb"},
        {"a|1s=|<-|b|c|d", move({5, lower}, {1, 2, 3}), "a|b|c|1s=*|d", "a|b|c|=s1|-s|d"},
        {"a|1s|<2|bc|de|f", move({5, upper}, {1, 2, 3}), "a|bc|de|1s*|2*|f", "a|cb|ed|s1|2s|f"},
        {"a|s=|<=|b", remove(1), "a|b", "a|b"},
        {"a=|s=|<=|b|c", move({6, upper}, {1, 2, 3}), "a*|b|c|s=*", "a|b|c|=s|=s"},
        {"a|1s=|<2|b", remove(4), "a|1s=|b", "a|=s1|=s|b"},
        {"a=|s=|<=|b=|c=", toEnd({2}), "a=|b=|c=|s=*", "=a|=b|=c|=s|=s"},
        {"a|s=|<-|b|c", toEnd({1, 2}), "a|b|c|s=*", "a|b|c|=s|-s"},
        {"1a|2s|<|3b|c|d", toEnd({0, 1, 2, 3, 4, 5}), "c|d|1a*|2s*|3b*|", "c|d|a1|s2|s|b3"},
        {"a|s|<|bc", join(1), "a|s|bc", "a|s|s|cb"},
        {"a|b|c|s|<|d|e", &SortDoc::clearPageBreaks, "abc*|s|de*", "cba|s|s|ed"},
        {"a|s|<|b|c", makeBackground, "a|S*|_|b|c", "a|s||b|c"},
        {"a|s|<|b|c", makeBackgroundAndAdd, "a|Sx*|_|b|c", "a|sx||b|c"},
        {"a|s|<|b|c", changeBackgroundTwice, "a|s*|b|c", "a|s|s|b|c"},
    };
    for (const auto& [text, edit, rows, pages] : cases) {
        const auto book = bookOf(text);
        SortDoc list = SortDoc::convertFrom(*book);
        edit(list);
        EXPECT_EQ(describe(list), rows) << text;
        EXPECT_EQ(namesOf(list.convertTo(*book)), pages) << text;
    }
}

class DiaryLikeBook : public TestBook {
public:
    // A copy has to be of this class too, or it would lose the page count below.
    std::unique_ptr<Base> clone() const override { return std::make_unique<DiaryLikeBook>(*this); }
    int getNonPhotoPageCount() const override { return 1; }
};

TEST(FilledSpreads, AreNoneWhereAnotherPhotoHasRoomNorInDiaries) {
    EXPECT_EQ(describe(SortDoc::convertFrom(*bookOf("a|s|<|b", {0, 50, 300, 100}))), "a|s|_|b");
    EXPECT_EQ(describe(SortDoc::convertFrom(*bookOf("a|s|<|b", fullSpread, DiaryLikeBook()))), "a|s|_|b");

    const auto book = bookOf("a|sb|<|c");
    // On page 2 s is object 1, above b, and on page 3 its half is object 0. Both move by 150,
    // which makes room for x on page 2 while page 3 stays full and has no row.
    for (const int page : {2, 3}) book->getPage(page).getObject(page == 2)->moveHorizontally(150);
    SortDoc list = SortDoc::convertFrom(*book);
    list.insertItems({2, lower}, newItems("x"), 3);
    EXPECT_EQ(describe(list), "a|sxb*|c") << "only the right page is full";
}

TEST(FilledSpreads, APageThatComesBelowHalfOfASmallerPhotoGetsANewLayout) {
    // s is 300 by 100 here and leaves room below. Without the blank tile at position 2, bc comes
    // to page 3 and shares it with half of s. In the last case b is there already and stays as it
    // is, while joining c and d changes just their page.
    const std::tuple<const char*, Edit, const char*> cases[] = {
        {"a|s|<|bc|d", [](SortDoc& list) { list.deleteItems({2}); }, "a|s|bc*|d"},
        {"a|s|<b|c|d", [](SortDoc& list) { list.deleteItems({2}); }, "a|s|c*|d"},
        {"a|s|<b|c|d", [](SortDoc& list) { list.togglePageBreak(4); }, "a|s|b|cd*"},
    };
    for (const auto& [text, edit, rows] : cases) {
        SortDoc list = SortDoc::convertFrom(*bookOf(text, {0, 50, 300, 100}));
        edit(list);
        EXPECT_EQ(describe(list), rows) << text;
    }
}

TEST(FilledSpreads, NoRandomEditPutsAPhotoOnOne) {
    // Three filled spreads begin on pages 2, 4 and 8, with s, t and u. The one of t has a text on
    // its right page.
    const auto book = bookOf("3ab=|1s=|<=|t=|<2=|cd=|e=|u=|<=|f=");
    const auto isInFront = [](const OvPageObject& object) {
        return object.isPicture() && !object.isPackageImage() && !object.isBackground();
    };
    for (unsigned seed = 0; seed < 300; ++seed) {
        // The seed makes a failing run repeatable, and the remainder gives the same numbers with
        // each standard library, which a distribution wouldn't promise. upTo() includes its limit,
        // so the list must not be empty when a tile is drawn.
        std::mt19937 dice(seed);
        const auto upTo = [&dice](int limit) { return int(dice() % unsigned(limit + 1)); };
        SortDoc list = SortDoc::convertFrom(*book);
        std::string edits;
        for (int edit = 0; edit < 5 && !list.isEmpty(); ++edit) {
            const int tile = upTo(list.getCount() - 1), other = upTo(list.getCount() - 1);
            const SortDoc::Drop drop{upTo(list.getCount()), upTo(1) == 0};
            // Made anew in each round, since the edits refer to the tile, other and drop just
            // drawn. tile and other may be the same.
            const Edit all[] = {
                [&](SortDoc& each) {
                    each.moveItems(drop, {tile, other});
                },
                [&](SortDoc& each) { each.insertItems(drop, newItems("xyz"), 1 + upTo(3)); },
                [&](SortDoc& each) {
                    const SortDoc::PageItemList copies = each.copyItems({tile, other});
                    each.insertItems(drop, Ov::Sort::makeInsertedItems(copies), 1 + upTo(3));
                },
                [&](SortDoc& each) {
                    each.deleteItems({tile, other});
                },
                [&](SortDoc& each) { each.togglePageBreak(tile); },
                [&](SortDoc& each) { each.toggleBackground(tile); },
                [&](SortDoc& each) { each.setSizeOf(tile, Priority::High); },
                [&](SortDoc& each) { each.resetPageBreaks(1 + upTo(3)); },
                &SortDoc::clearPageBreaks,
            };
            all[upTo(int(std::size(all)) - 1)](list);
            edits += describe(list) + "\n";
        }
        // A page with half a photo may hold that one picture in front. Papers, backgrounds and
        // texts don't count.
        for (const OvPage& page : list.convertTo(*book))
            ASSERT_TRUE(!page.hasSpannedObject() || std::ranges::count_if(page.objects(), isInFront) == 1)
                << edits << namesOn(page);
    }
}

}  // namespace
