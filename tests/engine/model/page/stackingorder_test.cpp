/*
 * Checks how the document moves selected objects up and down in the stack of a page. For each step
 * check() builds a new book, puts one photo per letter on page 2, runs the operation and compares
 * the order of the names. The operation also rewrites the selection it receives by reference, so
 * that the moved objects stay selected, and this is compared as well.
 */
#include <gtest/gtest.h>

#include "engine/model/page/indexset.h"
#include "engine/model/testbook.h"

namespace {

struct Step {
    const char* page;  // "B" is a background
    std::vector<int> selected;
    const char* expected;
    // Moved objects end up side by side, so the first index is enough to describe all of them.
    int first;  // of the new selection
};

void check(void (OvDoc::*operation)(int, IndexSet&), const std::vector<Step>& steps) {
    for (const Step& step : steps) {
        SCOPED_TRACE(step.page);
        auto book = makeBook(3);
        for (const char* letter = step.page; *letter; ++letter) {
            OvPicture photo = makePhoto(wxString(*letter), {30, 30, 90, 60});
            photo.setBackground(*letter == 'B');
            book->getPage(2).addObject(photo);
        }
        IndexSet selection;
        for (const int index : step.selected) selection.insert(index);
        ((*book).*operation)(2, selection);
        EXPECT_EQ(namesOn(book->getPage(2)), step.expected);
        // Two selected objects and a first index of 1 give 1 and 2.
        std::vector<int> expected;
        for (size_t i = 0; i < step.selected.size(); ++i) expected.push_back(step.first + int(i));
        EXPECT_EQ(std::vector<int>(selection.begin(), selection.end()), expected);
    }
}

TEST(StackingOrder, OneStepDownButNeverBelowTheBackground) {
    // The lowest selected object sets the target and the others close up to it: with 1 and 3
    // selected, b goes to 0 and d follows to 1, which gives bdac.
    check(&OvDoc::sendBackward, {{"abcd", {2}, "acbd", 1},
                                 {"abcd", {1, 3}, "bdac", 0},
                                 {"abcd", {0}, "abcd", 0},
                                 {"Babc", {1}, "Babc", 1},
                                 {"Babc", {2, 3}, "Bbca", 1}});
}

TEST(StackingOrder, ToTheBackStopsAboveTheBackground) {
    check(&OvDoc::sendToBack, {{"abcd", {2}, "cabd", 0}, {"Babc", {2, 3}, "Bbca", 1}});
}

TEST(StackingOrder, OneStepUp) {
    // Here the highest one leads: with 0 and 2 selected, c goes to 3 and a closes up below it at
    // 2.
    check(&OvDoc::bringForward,
          {{"abcd", {0}, "bacd", 1}, {"abcd", {0, 2}, "bdac", 2}, {"abcd", {3}, "abcd", 3}});
}

TEST(StackingOrder, ToTheFront) {
    check(&OvDoc::bringToFront, {{"abcd", {0, 2}, "bdac", 2}});
}

TEST(StackingOrder, BackgroundInFrontIsASmallPhoto) {
    auto book = makeBook(1);
    OvPicture background = makePhoto("B", {-13, -13, 303, 216});
    background.setBackground(true);
    book->getPage(1).addObject(background);
    book->getPage(1).addObject(makePhoto("a", {30, 30, 90, 60}));
    IndexSet selection;
    selection.insert(0);
    book->bringToFront(1, selection);
    const OvPageObject& photo = *book->getPage(1).getObject(1);
    EXPECT_FALSE(photo.isBackground());
    // A third of the former 303. The centre stays where it was, as -13 + 303 / 2 and 297 / 2 - 10
    // are both 138.5.
    EXPECT_NEAR(photo.getRect().w, 101, 0.01);
    EXPECT_NEAR(photo.getRect().x + photo.getRect().w / 2, 297 / 2.0 - 10, 0.01);
}

}  // namespace
