/*
 * Puts one photo on a left or right page and expects a reminder from warnObjectsNearEdge exactly
 * when isCloseToEdge says yes.
 */
#include "engine/editing/reminders.h"

#include "engine/editing/editedbook.h"
#include "engine/model/document/onpage.h"

using namespace Ov;

// The safe area is 277 by 190 mm. The cut lies 10 mm further out, and the gutter 5 mm.
TEST(Reminders, OnEitherPageAPhotoIsCloseToTheEdgeWhereItsSignSaysSo) {
    const struct {
        const char* what;
        int page;
        OvRect photo;
        bool isClose;
    } cases[] = {
        {"at the margins of a left page", 2, {0, 0, 277, 190}, false},
        {"at the margins of a right page", 3, {0, 0, 277, 190}, false},
        {"over the outer edge of a right page", 3, {100, 20, 190, 100}, false},
        {"just inside the cut of a right page", 3, {100, 20, 184, 100}, true},
        {"just inside the cut of a left page", 2, {-7, 20, 100, 100}, true},
    };
    // Close means beyond the safe area but short of the cut. On page 3 a photo from 100 to 284
    // passes 277 and stops before 287; one that reaches 290 is cut cleanly and isn't reported.
    for (const auto& [what, page, rect, isClose] : cases) {
        EditedBook book;
        const OvPageObject& photo = book.add(page, "a", rect);
        warnObjectsNearEdge(book.spread, page);
        EXPECT_EQ(book.reminders.size(), isClose ? 1u : 0u) << what;
        EXPECT_EQ(isCloseToEdge(book.document, page, photo), isClose) << what;
    }
}
