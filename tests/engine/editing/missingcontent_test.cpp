/*
 * Tries what relinkPhoto does when another file takes the place of a missing photo. The tests
 * write JPEGs into the home folder, some with a camera orientation, point a document's photo at
 * them and compare its place before and after. The returned number counts the photos that had to
 * be fitted anew; one whose new file has the same proportions is relinked without being counted.
 */
#include "engine/editing/missingcontent.h"

#include <wx/utils.h>

#include <functional>

#include "engine/editing/editedbook.h"
#include "engine/media/store.h"
#include "engine/model/objects/objectroom.h"
#include "engine/settings/appsettings.h"
#include "support/photos.h"
#include "support/storedtext.h"

using namespace Ov;

TEST(MissingContent, AnotherPhotoCoversBothPagesAsTheMissingOneDid) {
    EditedBook book;
    book.addSpanned(2, "gone");
    // Both halves hold the same picture, 590 wide, in the coordinates of their own page. Its left
    // edge is at -13 on page 2 and at -300 on page 3, because the two pages lie 287 apart.
    for (const int page : {2, 3}) {
        OvPageObject& half = book.find(page, "gone");
        half.setStoredRect({page == 2 ? -13.0 : -300.0, -13, 590, 216});
        half.resetCrop();
    }
    ASSERT_TRUE(spansAreWhole(book.document));
    const wxString path = wxGetHomeDir() + "/upright.jpg";
    // Orientation 6 asks for a quarter turn, so these 200 by 300 pixels are seen as 300 by 200.
    photos::save(path, photos::makeJpeg({.width = 200, .height = 300, .orientation = 6}));
    EXPECT_EQ(relinkPhoto(book.document, "file:///photos/gone.jpg", "file://" + path), 2);
    EXPECT_TRUE(isNear(book.find(2, "upright").getQuarterTurnBounds(true), {-13, -13, 590, 216}));
    EXPECT_TRUE(spansAreWhole(book.document));
}

TEST(MissingContent, APhotoIsMeasuredByItsOwnProject) {
    // This A3 book is alive while the small one is relinked. Measuring by it, and not by the
    // document passed in, would miss the bleed rect expected at the end.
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

TEST(MissingContent, APhotoOfOtherProportionsGetsTheRoomOfTheMissingOne) {
    Media::Store::instance().reloadPackageLists(AppSettings::getInstance().getSoftwareCode());
    const wxString upright = wxGetHomeDir() + "/phone.jpg", wide = wxGetHomeDir() + "/elsewhere.jpg";
    // Seen upright, this one is 200 by 300, or 2 to 3. The other has 3 to 2, like the 60 by 40 of
    // the missing photo.
    photos::save(upright, photos::makeJpeg({.width = 300, .height = 200, .orientation = 6}));
    photos::save(wide, photos::makeJpeg({.width = 300, .height = 200}));
    const std::pair<const char*, std::function<void(OvPageObject&)>> cases[] = {
        {"as it came", [](OvPageObject&) {}},
        {"cropped",
         [](OvPageObject& photo) {
             photo.setSize({5, 10, 40, 20});
         }},
        {"with a line",
         [](OvPageObject& photo) {
             photo.setFrameType({OvColour(9, 9, 9), 2});
         }},
        {"in a frame",
         [](OvPageObject& photo) {
             photo.applyFrameType(FrameType("pkg://StandardFrames1/Polaroid"), false);
             EXPECT_TRUE(photo.hasFrame());
         }},
        {"in one that is gone, too",
         [](OvPageObject& photo) { photo.setFrameType(FrameType("pkg://Gone/Polaroid")); }},
        {"turned", [](OvPageObject& photo) { photo.setQuarterRotation(90); }},
        {"tilted", [](OvPageObject& photo) { photo.setFineRotation(12); }},
    };
    const auto book = makeBook(2);
    for (const auto& [name, arrange] : cases) {
        SCOPED_TRACE(name);
        OvPicture missing = makePhoto("gone", {20, 30, 60, 40});
        arrange(missing);
        OvPage& page = book->getPage(1);
        if (page.getObjectCount() > 0) page.deleteObject(0);
        const OvPageObject& photo = *page.getObject(page.addObject(missing));
        // The proportions are the same, so the count is 0. The path changes all the same, as the
        // next relink finds the photo under it.
        EXPECT_FALSE(relinkPhoto(*book, "file:///photos/gone.jpg", "file://" + wide)) << "only moved";
        EXPECT_EQ(photo.getStoredRect(), missing.getStoredRect());
        EXPECT_EQ(photo.getLocalRect(), missing.getLocalRect());
        EXPECT_EQ(relinkPhoto(*book, "file://" + wide, "file://" + upright), 1);
        // The rects have to differ when the proportions do, so the comparison is made between the
        // rooms.
        EXPECT_TRUE(isNear(roomOf(photo), roomOf(missing)));
        EXPECT_EQ(photo.getRotation(), missing.getRotation());
        EXPECT_EQ(photo.getFrameType(), missing.getFrameType());
        EXPECT_NEAR(photo.getStoredRect().w / photo.getStoredRect().h, 2.0 / 3, 1e-6) << "not stretched";
    }
}

/// It tells the place of a photo as that lies in its file, and not how the camera was held.
TEST(MissingContent, APhotoOfOtherProportionsStandsWhereThatOfAnOlderProjectStood) {
    const auto save = [](const wxString& name, int width) {
        const wxString path = wxGetHomeDir() + "/" + name;
        photos::save(path, photos::makeJpeg({.width = width, .height = 200, .orientation = 6}));
        return "file://" + path;
    };
    const OvRect room(20, 30, 60, 90);
    const wxString project = wxGetHomeDir() + "/older.qbk", missing = save("missing.jpg", 300);
    auto book = makeBook(1);
    OvPicture photo(missing, 90, false);
    photo.setRect(room);
    book->getPage(1).addObject(photo);
    book->saveCopy(project);
    wxString text = readStoredText(project);
    // Renaming both mentions hides the rotation from the loader, as in a project saved without it.
    ASSERT_EQ(text.Replace("photoRotation", "unknown"), 2u);
    writeFile(project, text.utf8_string());
    // The file has to be gone before loading, so that no orientation can be read from it.
    wxRemoveFile(ImageReference(missing).path);
    ASSERT_TRUE(book->load(project));
    const OvPageObject& loaded = *book->getPage(1).getObject(0);
    // Without its rotation the photo lies on its side around the same centre: 60 by 90 around (50,
    // 75) becomes 90 by 60 from (5, 45).
    ASSERT_TRUE(isNear(loaded.getRect(), {5, 45, 90, 60}));
    relinkPhoto(*book, missing, save("other.jpg", 240));
    EXPECT_TRUE(isNear(loaded.getRect(), room));
}
