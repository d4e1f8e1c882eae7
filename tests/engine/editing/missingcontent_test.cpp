#include "engine/editing/missingcontent.h"

#include <wx/utils.h>

#include "engine/editing/editedbook.h"
#include "support/photos.h"

using namespace Ov;

TEST(MissingContent, AnotherPhotoCoversBothPagesAsTheMissingOneDid) {
    EditedBook book;
    book.addSpanned(2, "gone");
    for (const int page : {2, 3}) {
        OvPageObject& half = book.find(page, "gone");
        half.setStoredRect({page == 2 ? -13.0 : -300.0, -13, 590, 216});
        half.resetCrop();
    }
    ASSERT_TRUE(spansAreWhole(book.document));
    const wxString path = wxGetHomeDir() + "/upright.jpg";
    photos::save(path, photos::makeJpeg({.width = 200, .height = 300, .orientation = 6}));
    EXPECT_EQ(relinkPhoto(book.document, "file:///photos/gone.jpg", "file://" + path), 2);
    EXPECT_TRUE(isNear(book.find(2, "upright").getQuarterTurnBounds(true), {-13, -13, 590, 216}));
    EXPECT_TRUE(spansAreWhole(book.document));
}

TEST(MissingContent, APhotoIsMeasuredByItsOwnProject) {
    const EditedBook inWindow([] {
        auto large = makeBook(2);
        large->resize(ExportSize::a3);
        return large;
    }());
    const auto small = makeBook(2);
    const OvRect bleed = small->getPageRectRelative(1, true);
    small->getPage(1).addObject(makePhoto("gone", bleed));
    const wxString path = wxGetHomeDir() + "/panorama.jpg";
    photos::save(path, photos::makeJpeg({.width = 600, .height = 200}));
    relinkPhoto(*small, "file:///photos/gone.jpg", "file://" + path);
    EXPECT_TRUE(isNear(small->getPage(1).getObject(0)->getRect(), bleed));
}
