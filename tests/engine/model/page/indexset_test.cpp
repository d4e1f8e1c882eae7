/*
 * Checks a set of object indexes that remembers the order of adding, and the selection that keeps
 * such a set for each page. The index set has to follow its page: when objects are deleted, moved
 * or remapped, the remaining indexes are renumbered but keep their order. The selection
 * distinguishes a page whose set has become empty from a page that was never added.
 */
#include "engine/model/page/indexset.h"

#include <gmock/gmock.h>

#include "engine/model/page/pageselection.h"

using testing::ElementsAre;

namespace {

IndexSet setOf(std::initializer_list<int> indexes) {
    IndexSet set;
    for (int index : indexes) set.insert(index);
    return set;
}

}  // namespace

TEST(IndexSet, KeepsTheOrderOfAdding) {
    // The second 3 is ignored and doesn't move to the end, so last is 1.
    IndexSet set = setOf({3, 1, 3});
    EXPECT_THAT(set, ElementsAre(3, 1));
    EXPECT_EQ(set.last(), 1);
    EXPECT_EQ(IndexSet().last(), -1);
    set.clear();
    set.insertRange(2, 4);
    EXPECT_THAT(set, ElementsAre(2, 3, 4));
    EXPECT_TRUE(set.contains(4));
}

// Deleting 5 from 7, 5, 2, 9 lowers the indexes above it, giving 6, 2, 8; deselecting it lowers
// none. shiftDownAbove(3, 1) leaves 2 alone, whereas shiftFrom(2, 1) includes 2 itself.
TEST(IndexSet, FollowsTheObjectsOfItsPage) {
    const struct {
        const char* what;
        IndexSet start;
        void (*change)(IndexSet&);
        std::vector<int> expected;
    } cases[] = {
        {"deleted", setOf({7, 5, 2, 9}), [](IndexSet& s) { s.removeAndRenumber(5, true); }, {6, 2, 8}},
        {"deselected", setOf({7, 5, 2, 9}), [](IndexSet& s) { s.removeAndRenumber(5, false); }, {7, 2, 9}},
        {"another deleted", setOf({7, 2}), [](IndexSet& s) { s.removeAndRenumber(4, true); }, {6, 2}},
        {"neighbours", setOf({4, 5, 6}), [](IndexSet& s) { s.removeAndRenumber(4, true); }, {4, 5}},
        {"down", setOf({5, 2, 4}), [](IndexSet& s) { s.shiftDownAbove(3, 1); }, {4, 2, 3}},
        {"up", setOf({5, 2, 1}), [](IndexSet& s) { s.shiftFrom(2, 1); }, {6, 3, 1}},
        {"all", setOf({1, 0}), [](IndexSet& s) { s.offsetAll(-1); }, {0, -1}},
        {"remapped",
         setOf({7, 2, 1}),
         [](IndexSet& s) {
             // Indexes missing from the map, here 2, stay as they are.
             s.remap({{1, 4}, {7, 0}});
         },
         {0, 2, 4}},
    };
    // A copy is needed because the change alters its start set and the table is const.
    for (auto c : cases) {
        c.change(c.start);
        EXPECT_THAT(c.start, testing::ElementsAreArray(c.expected)) << c.what;
        // The members are held to the same values without regard to order, so a change must update
        // both views of the set.
        EXPECT_THAT(c.start.members(), testing::UnorderedElementsAreArray(c.expected)) << c.what;
    }
}

TEST(PageSelection, PagesKeepTheirEmptyEntries) {
    PageSelection selection;
    EXPECT_EQ(selection.firstPage(), -1);
    EXPECT_EQ(selection.lastPage(), -1);
    EXPECT_FALSE(selection.getFirst());
    selection.add(4, 2);
    selection.add(7, 3);
    selection.add(7, 1);
    // Page 4 keeps an empty entry. firstPage still reports it, while firstEntry, countPages and
    // getFirst pass over it.
    selection.removeObject(4, 2, false);
    selection.removeObject(5, 2, true);
    EXPECT_EQ(selection.firstPage(), 4);
    EXPECT_EQ(selection.firstEntry()->first, 7);
    EXPECT_EQ(selection.lastEntry()->first, 7);
    EXPECT_EQ(selection.countPages(), 1);
    EXPECT_EQ(selection.countSelected(), 2);
    EXPECT_EQ(selection.getFirst(), std::pair(7, 3));
    // Asking for an unknown page gives an empty set and must not create an entry, as the next
    // check confirms.
    EXPECT_TRUE(selection.getIndexSet(5).empty());
    EXPECT_FALSE(selection.find(5));
}
