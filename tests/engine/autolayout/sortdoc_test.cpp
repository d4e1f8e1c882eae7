/*
 * Runs edits on page lists written as text and compares the text that comes back, in which "*"
 * ends a page that was marked. Many tests are tables: listOf builds the list, an edit changes it
 * and describe writes it out, so a row reads as before, edit and after. Positions count the tiles
 * from 0 across all pages; an empty page is one tile, while "|" takes no position. Where a test
 * edits one list several times, the marks pile up. The last test follows a selection through
 * clicks that build on one another.
 */
#include "engine/autolayout/selection.h"
#include "lists.h"

namespace {

// These matter at a position that is also a break: upper means the page that begins there, lower
// the one that ends there. With x dropped at 4 on "abcd|ef", upper gives "abcd|xef*" and lower
// "abcdx*|ef".
constexpr bool upper = false;
constexpr bool lower = true;

TEST(SortDoc, AddedTilesMarkThePagesThatReceiveThemAndNoOthers) {
    // Photos that don't fit on the page get pages of their own. Seven dropped at the start of cd
    // become stu, vwx and y in front of it and leave it whole, but three dropped between c and d
    // cut it in two. Placeholders among the added tiles are left out: "?x?" adds only x.
    const struct {
        const char* list;
        SortDoc::Drop drop;
        const char* added;
        const char* result;
    } cases[] = {
        {"", {0, upper}, "stuvwxy", "stu*|vwx*|y*"},
        {"_", {1, upper}, "xy", "xy*"},
        {"abc|d", {4, upper}, "vwxyz", "abc|dvw*|xyz*|"},
        {"abc|", {3, lower}, "x", "abc|x*"},
        {"abcde", {5, upper}, "wxyz", "abcde|wxy*|z*"},  // a full page is not cut
        {"abcd|ef", {4, upper}, "x", "abcd|xef*"},
        {"abcd|ef", {4, lower}, "x", "abcdx*|ef"},
        {"ab|cd|e", {2, upper}, "stuvwxy", "ab|stu*|vwx*|y*|cd|e"},
        {"ab|cd|e", {3, upper}, "xyz", "ab|c*|xyz*|d*|e"},
        {"ab|c", {0, upper}, "wxyz", "wxy*|z*|ab|c"},
        {"a|_|b", {1, upper}, "x", "a|x*|b"},
        {"a|_|b", {2, lower}, "wxyz", "a|wxy*|z*|b"},
        {"a|_|b", {1, lower}, "x", "ax*|_|b"},
        {"a|_|b", {2, upper}, "x", "a|_|xb*"},
        {"ab|cd|e", {1, upper}, "?x?", "axb*|cd|e"},
        {"ab|_", {3, upper}, "?", "ab|_"},
        {"a=|b=|c", {5, upper}, "wxyz", "a=|b=|cwx*|yz=*"},  // the book has a style
        {"a=|b|", {3, upper}, "x", "a=|b|x*"},
        {"a+=|b", {1, lower}, "wxyz", "a+=|wxy*|z*|b"},  // no page has only a paper
        {"ab|c+=", {3, lower}, "xyz", "ab|c+=|xyz*|"},
        {"a+=|b", {1, lower}, "xy", "axy+=*|b"},  // they lie on the sticker
        {"a+b|c", {1, lower}, "xyz", "a*|xyz*|+b*|c"},
        {"a|b", {1, lower}, "uvw=xyz+=", "a|uvw=*|xyz+=*|b"},  // a chapter that has been cut
        {"a=|b=", {4, upper}, "uvwx=", "a=|bu=*|vwx=*|"},
        {"a|b", {1, lower}, "xyz+w", "a|xyz*|+w*|b"},  // it lies on the photo behind it
        {"a|", {2, upper}, "====", "a|=*|=*"},
    };
    for (const auto& each : cases) {
        SortDoc list = listOf(each.list);
        // The 3 is the number of photos for a page. In "abc|d" the page of d has room for two
        // more, so v and w join it and x, y and z fill a new one.
        list.insertItems(each.drop, newItems(each.added), 3);
        EXPECT_EQ(describe(list), each.result) << each.list << " + " << each.added;
    }
}

TEST(SortDoc, ANewBackgroundTakesAPaperAwayButNoPhoto) {
    // The drop lands behind the first tile. A page has room for one background, so X replaces the
    // paper in "a=" for good, while the B in "aB" stays on the page as the plain photo b.
    const auto dropX = [](SortDoc& list) { list.insertBackgrounds({1, lower}, newItems("x"), 4); };
    const auto choose = [](SortDoc& list) { list.toggleBackground(0); };
    const std::tuple<const char*, std::function<void(SortDoc&)>, const char*> cases[] = {
        {"ab=|c=", choose, "Ab*|c="},
        {"abC|D", choose, "Abc*|D"},
        {"ab=|cd|1=|_", &SortDoc::setOneBackgroundPerPage, "Ab*|Cd*|1=|_"},
        {"a=|B", dropX, "aX*|B"},
        {"aB|C", dropX, "aXb*|C"}};
    for (const auto& [text, edit, result] : cases) {
        SortDoc list = listOf(text);
        edit(list);
        EXPECT_EQ(describe(list), result) << text;
    }
    // With two photos to a page, xyz fill the empty page and one more, and the first photo of each
    // becomes its background.
    SortDoc list = listOf("_");
    list.insertBackgrounds({0, upper}, newItems("xyz"), 2);
    EXPECT_EQ(describe(list), "Xy*|Z*|");
}

TEST(SortDoc, LocksHold) {
    OvPage page;
    for (const char sign : {'a', 'b', 'C'}) page.addObject(*objectFor(sign));
    // The locks differ from tile to tile, so that one edit shows what is held and what is not:
    // deleting 0 and 1 removes b but leaves a, and moving the same two takes a along but leaves b.
    page.getObject(0)->lockDelete = true;
    page.getObject(0)->lockRotate = true;
    page.getObject(1)->lockMove = true;
    page.getObject(2)->lockSetOrClearBackground = true;
    SortDoc::PageItemList items;
    for (const OvPageObject& object : page.objects())
        items.push_back(*SortDoc::PageItem::create(object, {1, 1}));
    items.push_back(*SortDoc::PageItem::create(*objectFor('d'), {2, 0}));
    // This is "abC|d". It is const and each edit gets its own copy, so the rows don't depend on
    // their order.
    const SortDoc locked(items, {3});
    const std::pair<std::function<void(SortDoc&)>, const char*> edits[] = {
        {[](SortDoc& list) {
             list.deleteItems({0, 1});
         },
         "aC*|d"},
        {[](SortDoc& list) {
             list.moveItems({4, lower}, {0, 1});
         },
         "bC*|da*"},
        {[](SortDoc& list) {
             list.moveItems({4, lower}, {1});
         },
         "abC|d"},
        {[](SortDoc& list) { list.rotateItems({0}, true); }, "abC|d"},
        {[](SortDoc& list) { list.toggleBackground(2); }, "abC|d"},
        {[](SortDoc& list) { list.setSizeOf(2, Priority::High); }, "abC|d"},
        {[](SortDoc& list) {
             // A new size could end C's time as the background, which its lock forbids. Only d
             // changes, so only its page is marked.
             list.applyPriority(Priority::High, {2, 3});
         },
         "abC|d*"},
        {[](SortDoc& list) {
             // X would have to push C out of the background. The drop is refused as a whole, and x
             // doesn't turn up as a plain photo either.
             list.insertBackgrounds({1, lower}, newItems("x"), 4);
         },
         "abC|d"},
        {&SortDoc::setOneBackgroundPerPage, "abC|D*"}};
    for (const auto& [edit, result] : edits) {
        SortDoc list = locked;
        edit(list);
        EXPECT_EQ(describe(list), result);
    }
}

TEST(SortDoc, APageWithSomethingThatCantBeMovedStaysAndTakesWhatIsDroppedThere) {
    // Photos are shared out only between the pages that are held: a and b in front of x come
    // together, but c behind it can't join them. A locked paper alone holds no page, so "abcd=" is
    // still parted into abc and d, both with the paper.
    const auto reset = [](SortDoc& list) { list.resetPageBreaks(3); };
    // A held page can be neither cut nor joined. In "a|xb|c" the positions 1, 2 and 3 are its
    // start, its inside and its end, and toggling them does nothing; 4 in "a|xb|cd" lies on the
    // next page and parts c and d.
    const auto toggle = [](int position) { return [=](SortDoc& list) { list.togglePageBreak(position); }; };
    // One photo still fits between x and y. Four don't, and as the page can't be cut they go
    // behind it when dropped at 2 and in front of it when dropped at 1.
    const auto add = [](SortDoc::Drop drop, const char* photos) {
        return [=](SortDoc& list) { list.insertItems(drop, newItems(photos), 3); };
    };
    // The break between b and c travels with them. Dropped between x and y it would push y to the
    // next page, but y is locked and stays, so c gets that page alone.
    const auto move = [](SortDoc::Drop drop, const SortDoc::Positions& tiles) {
        return [=](SortDoc& list) { list.moveItems(drop, tiles); };
    };
    const std::tuple<const char*, std::function<void(SortDoc&)>, const char*> cases[] = {
        {"x|1y|z", reset, "x|1y|z"},
        {"a|b|x|c|yzd=|_|e|f", reset, "ab*|x|c*|yzd=|ef*"},
        {"a|Z|b|?y|", reset, "a*|Z|b*|?y|"},
        {"abcd=|x", reset, "abc=*|d=*|x"},
        {"a|b|x|c|d", &SortDoc::clearPageBreaks, "ab*|x|cd*"},
        {"a|xb|c", toggle(1), "a|xb|c"},
        {"a|xb|c", toggle(2), "a|xb|c"},
        {"a|xb|c", toggle(3), "a|xb|c"},
        {"a|xb|cd", toggle(4), "a|xb|c*|d*"},
        {"a|xy|b", add({2, upper}, "c"), "a|xcy*|b"},
        {"a|xy|b", add({2, lower}, "stuv"), "a|xy|stu*|v*|b"},
        {"a|xy", add({2, upper}, "stuv"), "a|xy|stu*|v*"},
        {"a|xy|b", add({1, upper}, "stuv"), "a|stu*|v*|xy|b"},
        {"ab|cd|xy|e", move({5, upper}, {1, 2}), "ad*|xby*|c*|e"},
        {"xa|by|c", move({5, lower}, {1, 2}), "x*|y*|cab*"},
    };
    for (const auto& [text, edit, result] : cases) {
        SortDoc list = listOf(text, "xyzZ1=");
        edit(list);
        EXPECT_EQ(describe(list), result) << text;
    }
}

TEST(SortDoc, ACopyOfALockedTileIsFree) {
    const SortDoc list = listOf("x|y", "xy");
    // The copies go through a page and become new tiles there, without the lock; the tile in the
    // list keeps its own.
    const SortDoc::PageItem copy = Ov::Sort::makeInsertedItems(list.copyItems({0})).front();
    EXPECT_TRUE(copy.canMoveAway());
    EXPECT_FALSE(list.getItem(0).canMoveAway());
}

TEST(SortDoc, PagesWithWordsThatAreCopiedTogetherStayWhole) {
    // Words hold a copied page together: 12a, 34b and 5c arrive as three pages, and de is not cut
    // although 9 lies inside it. Without words, ab and cd flow into one page of four. A single
    // page may join the one it is dropped on, as 12a does between b and c. In the last row a week
    // follows, so no page may be added and the copies go onto the page of 1a.
    const std::tuple<const char*, SortDoc::Range, int, const char*> cases[] = {
        {"12a|34b|5c|de", {0, 8}, 9, "12a|34b|5c|12a*|34b*|5c*|de"},
        {"12a=|34b=|_", {0, 8}, 9, "12a=|34b=|12a=*|34b=*|"},
        {"1a|?b|c", {0, 4}, 5, "1a|?b|c|1a*|b*|"},
        {"12a|bc", {0, 3}, 4, "12a|b12ac*"},
        {"12ab|cd", {0, 4}, 5, "12ab|12ab*|cd"},
        {"12ab=|=", {0, 5}, 6, "12ab=|=|12ab=*|"},
        {"ab|cd|e", {0, 4}, 4, "ab|cd|abcd*|e"},
        {"_|1a|2b|#", {1, 5}, 1, "_|1a2b1a*|2b|#"},
    };
    for (const auto& [text, copied, position, result] : cases) {
        SortDoc list = listOf(text);
        SortDoc::Positions tiles;
        for (int i = copied.start; i < copied.end; ++i) tiles.insert(i);
        list.insertItems({position}, Ov::Sort::makeInsertedItems(list.copyItems(tiles)), 4);
        EXPECT_EQ(describe(list), result) << text;
    }
}

TEST(SortDoc, DeletingMarksThePagesThatLoseAPhoto) {
    // A page that disappears marks none of its neighbours; one that stays with fewer photos is
    // marked. In "1a|2b" the loss of the text 1 marks nothing, but the loss of the photo b does.
    const std::tuple<const char*, SortDoc::Positions, const char*> cases[] = {
        {"abc|def|g", {2, 3}, "ab*|ef*|g"},
        {"ab|cd|ef", {2, 3}, "ab|ef"},
        {"ab|cd", {0, 1}, "cd"},
        {"ab|cd", {2, 3}, "ab|"},
        {"1a|2b", {0, 3}, "a|2*"},
        {"a|_|b", {1}, "a|b"},
        {"ab|c", {0, 1, 2}, ""},
    };
    for (const auto& [text, positions, result] : cases) {
        SortDoc list = listOf(text);
        list.deleteItems(positions);
        EXPECT_EQ(describe(list), result) << text;
        // Even an empty page has a tile, so a break at 0 would close a page with nothing on it.
        // Deleting the whole first page must take its break away too.
        EXPECT_FALSE(list.isBreak(0));
    }
}

TEST(SortDoc, MovedTilesJoinThePageTheyAreDroppedOn) {
    // A break inside the moved tiles goes along: b and c from "ab|cd|efg", dropped between e and
    // f, give eb and cfg, while a and d are left on one page. Between two weeks the break has to
    // stay, so in "#a|b#|c" a and b arrive without it.
    const std::tuple<const char*, SortDoc::Positions, SortDoc::Drop, const char*> cases[] = {
        {"ab|cd|efg", {1, 2}, {5, upper}, "ad*|eb*|cfg*"},
        {"ab|cd|ef", {0}, {4, lower}, "b*|cda*|ef"},
        {"ab|cd|ef", {0}, {4, upper}, "b*|cd|aef*"},
        {"ab|cde", {2, 3}, {4, upper}, "ab|cde"},
        {"ab|cd|e", {2, 3}, {4, lower}, "ab|cd|e"},
        {"ab|cd|e", {3}, {4, upper}, "ab|c*|de*"},
        {"ab|cde|f", {2, 5}, {3, upper}, "ab|cfde*|"},
        {"ab|cd", {1, 2}, {2, upper}, "ab|cd"},
        {"ab|cd", {2}, {2, lower}, "abc*|d*"},
        {"ab|cd", {1}, {2, upper}, "a*|bcd*"},
        {"ab|cd", {3}, {3, lower}, "ab|cd"},
        {"ab|c|_|d", {0}, {3, lower}, "b*|ca*|_|d"},
        {"ab|c|_|d", {0}, {3, upper}, "b*|c|a*|d"},
        {"1a|b", {0}, {3, lower}, "a|b1*"},
        {"#ab|c", {2}, {1, upper}, "#ba*|c"},
        {"#ab|c|_", {1, 3}, {2, upper}, "#ab|c*|_"},
        {"a|#|b", {1}, {3, lower}, "a|#|b"},
        {"#a|b#|c", {1, 2}, {5, lower}, "#*|#*|cab*"},
        {"a|_|#|b", {0, 1}, {4, lower}, "_*|_|#|ba*"},
        {"a|#|b|#", {0}, {4, lower}, "_*|#|ba*|#"},
        {"a|#|b|#", {0}, {4, upper}, "_*|#|b|#|a*"},
    };
    for (const auto& [text, positions, drop, result] : cases) {
        SortDoc list = listOf(text);
        // The position of the drop counts the tiles as they were before the move. In "ab|cd|ef" 4
        // is the break behind d, although only three tiles are left in front of it once a is taken
        // out.
        list.moveItems(drop, positions);
        EXPECT_EQ(describe(list), result) << text << " to " << drop.position;
    }
}

TEST(SortDoc, AWeekKeepsItsPageToItself) {
    SortDoc list = listOf("ab|#|#c|_|d|e");
    // The weeks are the tiles 2 and 3, so the breaks at 2 and 3 each touch one and must stay. That
    // at 6 lies between the empty page and d and may go.
    EXPECT_FALSE(list.canRemoveBreak(2));
    EXPECT_FALSE(list.canRemoveBreak(3));
    EXPECT_TRUE(list.canRemoveBreak(6));
    list.togglePageBreak(2);
    // Only what lies behind the weeks is joined: the empty page vanishes and d and e share one,
    // while c stays with its week.
    list.clearPageBreaks();
    EXPECT_EQ(describe(list), "ab|#|#c|de*");
    // Position 4 is between the second week and c, and a week's page can't be cut either.
    list.togglePageBreak(4);
    EXPECT_EQ(describe(list), "ab|#|#c|de*");

    // Photos dropped on a week go to another page: to a new one at the end of "#|#", but back to
    // the empty first one in "_|1#2|a|#|_". The number of pages in front of a week is fixed, so
    // b's page takes all of vwxyz although three is the limit. A paper does go onto a week's page.
    const std::tuple<const char*, SortDoc::Drop, const char*, const char*> drops[] = {
        {"#|#", {1, lower}, "x", "#|#|x*"},
        {"#|#", {1, upper}, "xy", "#|#|xy*"},
        {"#|_|#", {1, lower}, "x", "#|x*|#"},
        {"_|1#2|a|#|_", {4, lower}, "x", "x*|1#2|a|#|_"},
        {"b|#|a|#|_", {2, lower}, "x", "bx*|#|a|#|_"},
        {"_|#|a", {1, upper}, "x", "x*|#|a"},
        {"#ab|c", {2, upper}, "x", "#ab|cx*"},
        {"_|_|#|_|#", {5, upper}, "vwxyz", "vwx*|yz*|#|_|#"},
        {"_|#", {2, upper}, "uvwxyz", "uvw*|#|xyz*|"},
        {"_|#", {2, upper}, "uvwx", "uvw*|#|x*"},
        {"a|#", {2, upper}, "x", "a|#|x*"},
        {"_|#|a|#|b|#", {5, lower}, "vwxyz", "_|#|a|#|bvwxyz*|#"},
        {"_|#|#|#|a", {2, upper}, "x", "x*|#|#|#|a"},
        {"a|#|_", {1, upper}, "=", "a|#=*|_"},
        {"a|#|_", {2, lower}, "=", "a|#=*|_"},
        {"a|#", {2, upper}, "=", "a|#=*"}};
    for (const auto& [text, drop, added, result] : drops) {
        SortDoc diary = listOf(text);
        diary.insertItems(drop, newItems(added), 3);
        EXPECT_EQ(describe(diary), result) << text << " + " << added;
    }
    // Pages in front of the week stay as empty ones when their photos go, but d's page behind it
    // disappears. An empty page can still be deleted itself, as the last row shows.
    for (const auto& [text, positions, result] :
         std::initializer_list<std::tuple<const char*, SortDoc::Positions, const char*>>{
             {"a|bc|#|d|e", {0, 1, 2, 4}, "_*|_*|#|e"}, {"a=|#", {0}, "=*|#"}, {"_|a|#", {0}, "a|#"}}) {
        SortDoc diary = listOf(text);
        diary.deleteItems(positions);
        EXPECT_EQ(describe(diary), result) << "no page comes or goes in front of a week";
    }
    SortDoc diary = listOf("a|#1|_");
    diary.insertItems({2, upper}, newItems("="), 1);
    EXPECT_EQ(describe(diary), "a|#1=*|_") << "a paper is no photo that could fill a page";
}

TEST(SortDoc, JoinedPagesKeepOneBackgroundAndPartedOnesTheirPaper) {
    // Of two backgrounds the first one stays and the second becomes a plain photo, but a paper
    // wins over a photo even when it comes second, as in "A|b=". When a page is cut, both parts
    // get the paper, whereas a photo such as C stays the background of its own part only.
    const std::tuple<const char*, int, const char*> cases[] = {
        {"A|B", 1, "Ab*"},        {"a=|B", 2, "ab=*"},   {"A|b=", 1, "ab=*"},
        {"ab=|cd=", 3, "abcd=*"}, {"aB|cD", 2, "aBcd*"}, {"abcd=|e", 2, "ab=*|cd=*|e"},
        {"abC|d", 1, "a*|bC*|d"}, {"_|a=", 1, "a="}};
    for (const auto& [text, position, result] : cases) {
        SortDoc list = listOf(text);
        list.togglePageBreak(position);
        EXPECT_EQ(describe(list), result) << text;
    }
    SortDoc list = listOf("ab=|_|cD|E");
    // The empty page has no background, so a brings the paper of its old page along, and b keeps
    // it too.
    list.moveItems({3, upper}, {0});
    EXPECT_EQ(describe(list), "b=*|a=*|cD|E");
    // E lands between c and D. That page has its background already, so E becomes a plain photo.
    list.moveItems({5, upper}, {6});
    EXPECT_EQ(describe(list), "b=*|a=*|ceD*|");
    list.deleteItems({3});
    EXPECT_EQ(describe(list), "b=*|a*|ceD*|") << "a paper that is taken away stays away";
}

TEST(SortDoc, APaperGoesWithTheLastOfItsPhotos) {
    // Moving b empties the second page, and its paper goes with it. Then 4 and 7 are c and e: d
    // still needs its paper, but that of e disappears with the page. The paper that is alone from
    // the start stays, as it has lost no photo.
    SortDoc list = listOf("a=|b=|=|cd=|e=");
    list.moveItems({1, upper}, {2});
    EXPECT_EQ(describe(list), "ab=*|=|cd=|e=");
    list.deleteItems({4, 7});
    EXPECT_EQ(describe(list), "ab=*|=|d=*|");
}

TEST(SortDoc, ResetSharesOutPhotosAndNothingElse) {
    // Weeks keep their pages, and the number of pages in front of them stays, so "cde|_" is shared
    // out as cd and e. A new page gets the paper of its first photo: def takes that of d. Texts
    // stay with their photos, and 3, which has none, joins the last page. Backgrounds that come
    // together leave one: B in "aB|cD", while D becomes a plain photo.
    const std::tuple<const char*, int, const char*> cases[] = {
        {"1#ab=|cde|_|#f", 2, "1#ab=|cd*|e*|#f|"},
        {"_|_|#|a", 3, "_*|_*|#|a*"},
        {"ab|_|c|d", 3, "abc*|d*"},
        {"abcd=|ef|g=", 3, "abc=*|def=*|g=*"},  // that of the first photo
        {"1ab=|2c=|3=", 1, "1a=*|b=*|2c3=*"},
        {"A|B|C|D", 3, "abc*|D*"},
        {"aB|c", 3, "acB*"},
        {"aB|cD", 3, "acdB*"}};
    for (const auto& [text, count, result] : cases) {
        SortDoc list = listOf(text);
        list.resetPageBreaks(count);
        EXPECT_EQ(describe(list), result) << text;
    }
}

TEST(SortDoc, ABreakMarksThePagesOnBothSides) {
    SortDoc list = listOf("ab|cd|e");
    // Position 5 is the end of the list. A break there parts no photos, so no page is marked.
    list.togglePageBreak(5);
    EXPECT_EQ(describe(list), "ab|cd|e|");
    list.togglePageBreak(3);
    EXPECT_EQ(describe(list), "ab|c*|d*|e|");
    list.togglePageBreak(2);
    EXPECT_EQ(describe(list), "abc*|d*|e|");
}

TEST(SortDoc, APageHasOneBackground) {
    SortDoc list = listOf("1abc|2|de");
    list.setOneBackgroundPerPage();
    EXPECT_EQ(describe(list), "1Abc*|2|De*");
    // c takes the place of A, which becomes a plain photo again. Tile 4 is a text and can't be a
    // background, so the second call changes nothing.
    list.toggleBackground(3);
    list.toggleBackground(4);
    EXPECT_EQ(describe(list), "1abC*|2|De*");
    // Giving the background D a size makes it a plain photo again.
    list.setSizeOf(5, Priority::Medium);
    EXPECT_EQ(describe(list), "1abC*|2|de*");
}

TEST(SortDoc, ACopyIsUntouchedByEditsOfTheOriginal) {
    SortDoc list = listOf("1ab");
    // The copy must not share its objects with the list, or the caption and the turn would show up
    // in it as well. Only the photo gets its file name as the caption; the text keeps its words.
    const SortDoc copy = list;
    list.captionsFromFileNames();
    list.rotateItems({0, 1}, false);
    EXPECT_EQ(list.getItem(0).getPageObject()->getText(), "1");
    EXPECT_EQ(list.getItem(1).getPageObject()->getText(), "a");
    EXPECT_EQ(list.getItem(1).getPageObject()->getFineRotation(), 270);
    EXPECT_EQ(copy.getItem(1).getPageObject()->getText(), "");
    EXPECT_EQ(describe(copy), "1ab");
}

TEST(SortDoc, APhotoIsUsedWhileOneOfItsTilesIsLeft) {
    SortDoc list = listOf("aba");
    // The tiles 0 and 2 show the same file, so its path stays with the second one, while that of b
    // goes with its only tile.
    list.deleteItems({0, 1});
    EXPECT_EQ(list.getPhotoPaths(), std::set<wxString>{"/photos/a.jpg"});
}

TEST(SortSelection, FollowsClicks) {
    const SortDoc list = listOf("abc|d#e|fgh");
    Ov::Sort::Selection selection;
    const auto after = [&](const Ov::Sort::Selection::Click& click) {
        selection.click(list, click);
        return selection.getPositions();
    };
    using Positions = SortDoc::Positions;
    EXPECT_EQ(after({.position = 2}), Positions{2});
    // The range from 2 to 6 leaves out 4, since a week can't be selected.
    EXPECT_EQ(after({.position = 6, .shift = true}), (Positions{2, 3, 5, 6}));
    // A plain click on a tile that is already selected keeps the whole selection.
    EXPECT_EQ(after({.position = 3}), (Positions{2, 3, 5, 6}));
    // In the margin a click means the page: with control the selected 3 and 5 are both taken out.
    EXPECT_EQ(after({.position = 3, .inMargin = true, .control = true}), (Positions{2, 6}));
    EXPECT_EQ(after({.position = 0, .shift = true}), (Positions{0, 1, 2}));
    // With shift the margin adds the whole page, but not the tiles between it and the rest.
    EXPECT_EQ(after({.position = 7, .inMargin = true, .shift = true}), (Positions{0, 1, 2, 6, 7, 8}));
    EXPECT_EQ(after({.position = 5, .inMargin = true}), (Positions{3, 5}));
    EXPECT_EQ(after({.position = 8, .control = true}), (Positions{3, 5, 8}));
}

}  // namespace
