/*
 * Sets a page of two photo places beside a facing page whose row is 100 high around y = 100, and
 * checks that lineUpWithFacing() takes over that height when the rows are close in height and
 * position and leaves the page alone otherwise.
 */
#include "engine/autolayout/facingpage.h"

#include "engine/templates/pagearea.h"
#include "lists.h"

using namespace Ov;

namespace {

TEST(FacingPage, PhotosThatAreNearlyAsHighLineUp) {
    const auto book = makeBook(3);
    const auto pageWith = [](double height, double middle) {
        OvPage page;
        const double top = middle - height / 2;
        page.addObject(PageObjects::PicturePlaceHolder(OvRect(10, top, 60, height)));
        page.addObject(PageObjects::PicturePlaceHolder(OvRect(75, top, 60, height)));
        return page;
    };
    // A row 110 high shrinks to 100 and its places from 60 to about 54.5 in width, which keeps
    // their shape. A row 95 high grows to 100 but stays 60 wide.
    const struct {
        const char* name;
        double height, middle, newHeight, newWidth;
    } cases[] = {{"higher", 110, 100, 100, 60 / 1.1},
                 {"lower", 95, 100, 100, 60},
                 {"much higher", 130, 100, 130, 60},
                 {"much lower", 80, 100, 80, 60},
                 {"elsewhere", 95, 80, 95, 60}};
    for (const auto& [name, height, middle, newHeight, newWidth] : cases) {
        OvPage page = pageWith(height, middle);
        lineUpWithFacing(page, 3, pageWith(100, 100), *book);
        for (const OvPageObject& place : page.objects()) {
            const OvRect room = Template::roomOf(place);
            EXPECT_NEAR(room.h, newHeight, 1e-6) << name;
            EXPECT_NEAR(room.w, newWidth, 1e-6) << name;
            EXPECT_NEAR(room.y + room.h / 2, middle, 1e-6) << name;
        }
    }
}

}  // namespace
