/*
 * Runs the page commands on a book with varied objects and random selections, and checks that a
 * change is a single step which undo and redo reproduce. fillPages supplies the objects and
 * haveSameContent compares the pages before and after. Once an edit has passed, it is undone and
 * the history emptied, so that the next one starts from the same pages. A second test covers the
 * numbers of commands that have no constant of their own.
 */
#include "app/controller/pageedits.h"

#include <algorithm>
#include <random>
#include <set>

#include "engine/editing/arranging.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/queries.h"
#include "engine/editing/selecting.h"

using namespace Ov;

namespace {

/// Page 2 and 3 of a spread, with something on them for every command.
void fillPages(EditedBook& book) {
    for (const int page : {2, 3}) {
        OvPicture background = makePhoto("background", {-13, -13, 300, 216});
        background.setBackground(page == 2);
        OvPicture framed = makePhoto("framed", {20, 30, 40, 20});
        framed.applyFrameType({OvColour(0, 0, 0), 1}, false);
        OvPicture cropped = makePhoto("cropped", {100, 90, 80, 40});
        cropped.setSize({0, 0, 60, 40});
        OvPicture turned = makePhoto("turned", {20, 150, 20, 20});
        turned.setFineRotation(10);
        for (const OvPicture& picture : {background, framed, cropped, turned}) book.add(page, picture);
        book.add(page, makeText("Words", {150, 20, 60, 20}));
    }
    book.addSpanned(2, "spanned");
}

bool haveSameContent(const PageList& a, const PageList& b) {
    return std::ranges::equal(a, b, &OvPage::hasSameContent);
}

}  // namespace

// A row that is added to a menu is tried without another line here.
TEST(PageEdits, EachIsOneStepThatIsUndoneAndRedoneWhateverIsSelected) {
    // The fixed seed, and a plain remainder instead of a distribution, give the same numbers in
    // every run, so a failure can be repeated.
    std::mt19937 dice(1);
    std::set<int> tried;
    for (int round = 0; round < 30; ++round) {
        EditedBook book;
        fillPages(book);
        for (const auto& [id, edit] : pageEdits()) {
            SCOPED_TRACE(id);
            book.spread.clearSelection();
            // Makes 0 to 3 picks on page 2 or 3; the same object may be picked twice.
            for (unsigned count = dice() % 4; count > 0; --count) {
                const int page = 2 + int(dice() % 2);
                selectObject(book.spread, page,
                             int(dice() % unsigned(book.spread.getPage(page).getObjectCount())));
            }
            if (!edit.run || !edit.isPossible(book.spread)) continue;
            const PageList before = book.document.getPages();
            const int steps = book.countSteps();
            edit.run(book.spread);
            const PageList after = book.document.getPages();
            if (book.countSteps() == steps) {  // refused
                ASSERT_TRUE(haveSameContent(after, before));
                continue;
            }
            ASSERT_EQ(book.countSteps(), steps + 1);
            tried.insert(id);
            book.history.Undo();
            ASSERT_TRUE(haveSameContent(book.document.getPages(), before));
            book.history.Redo();
            ASSERT_TRUE(haveSameContent(book.document.getPages(), after));
            book.history.Undo();
            book.history.ClearCommands();
        }
    }
    // Without this the test would pass even if all edits were skipped or refused.
    EXPECT_GE(tried.size(), 40u);
}

TEST(PageEdits, ACommandThatNoCodeNamesKeepsItsNumberWheneverMenusAreBuilt) {
    const auto numberOf = [](const char* label) {
        return Rows::edit(label, Rows::unnamed, selectionHasPicture, mirrorLayout).id;
    };
    const int number = numberOf("One");
    // Asking for another label in between shows that the number goes with the label and not with
    // the order of calls.
    EXPECT_NE(numberOf("Other"), number);
    EXPECT_EQ(numberOf("One"), number);
    EXPECT_FALSE(pageEdits().contains(number));
}
