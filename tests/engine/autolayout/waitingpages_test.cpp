// The last pages of a book that still wait for photos take those that are added at the end.
#include "lists.h"

namespace {

TEST(WaitingPages, TakeThePhotosThatAreAddedAtTheEndEvenly) {
    // Only the pages at the very end wait: in "_|a|_|_" the first one gets nothing. Six photos on
    // three waiting pages make two each, in place of the placeholders and with the papers kept;
    // eight on two pages fill both with three and leave yz for a new one. Texts and papers are not
    // shared out but go to the last page.
    const struct {
        const char* list;
        std::vector<const char*> folders;
        const char* result;
    } cases[] = {
        {"_|_|_|_", {"xy", "z"}, "x*|y*|z*|_"},
        {"ab|=??|?=|=", {"uvwxyz"}, "ab|uv=*|wx=*|yz=*"},  // of a style
        {"_|_", {"stuvwxyz"}, "stu*|vwx*|yz*"},
        {"_|a|_|_", {"xy"}, "_|a|x*|y*"},
        {"a|_|?1", {"x"}, "a|_|?1x*|"},  // the user has begun it
        {"a|_|_", {"1", "="}, "a|_|1=*"},
    };
    for (const auto& [text, folders, result] : cases) {
        SortDoc list = listOf(text);
        for (const char* folder : folders) list.insertItems({list.getCount()}, newItems(folder), 3);
        EXPECT_EQ(describe(list), result) << text;
    }
    SortDoc list = listOf("_|_|_");
    // With the second value set, the drop is meant for the last page itself, so the other empty
    // ones get nothing.
    list.insertItems({3, true}, newItems("xy"), 3);
    EXPECT_EQ(describe(list), "_|_|xy*") << "dropped on the last row";
}

TEST(WaitingPages, AreNoneWhereAPlaceIsTheUsersOrWaitsForAMissingPhoto) {
    const std::function<void(Ov::PageObjects::PicturePlaceHolder&)> changes[] = {
        [](auto& place) { place.lockDelete = true; }, [](auto& place) { place.fileName = "a.jpg"; },
        [](auto& place) {
            place.keepPhoto(makePhoto("a", {30, 40, 90, 60}));
        }};
    for (const auto& change : changes) {
        Ov::PageObjects::PicturePlaceHolder place(OvRect(5, 5, 60, 40));
        change(place);
        // An empty page comes first. It stays empty because the page with the changed placeholder
        // no longer waits, and x simply joins that one.
        SortDoc list({{}, *SortDoc::PageItem::create(place, {2, 0})}, {1});
        list.insertItems({2}, newItems("x"), 3);
        EXPECT_EQ(describe(list), "_|?x*");
    }
}

TEST(WaitingPages, AreNotTheRightOnesOfPhotosOverBoth) {
    const auto book = makeBook(5);
    // The photo on page 2 reaches over to page 3, which must not pass for an empty page: x and y
    // belong on 4 and 5.
    addSpannedPhoto(*book, 2, "s");
    SortDoc list = SortDoc::convertFrom(*book);
    list.insertItems({list.getCount()}, newItems("xy"), 3);
    wxString names;
    for (const OvPage& page : list.convertTo(*book)) names += namesOn(page) + '|';
    EXPECT_EQ(names, "|s|s|x|y|");
}

}  // namespace
