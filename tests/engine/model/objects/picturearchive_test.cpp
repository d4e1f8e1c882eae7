/*
 * Checks that pictures, logos and barcodes survive being stored and loaded, and that projects with
 * older content still open as they looked. A picture is written to an archive, elements of the
 * stored text are replaced or taken out to imitate an older or damaged file, and the result is
 * read into a new picture. Photos with an orientation mark get real files, because their turn may
 * have to be found out after loading. The last test looks up old image paths in a map and needs no
 * archive.
 */
#include <wx/filename.h>

#include "engine/model/objects/barcode.h"
#include "engine/model/objects/imagemap.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/persist/archivefixture.h"
#include "support/near.h"
#include "support/turnedpng.h"

namespace {

class PictureArchiveTest : public ArchiveTest {
protected:
    // Needed before a pointer is read, since the archive must then create an object of the stored
    // class by itself.
    void SetUp() override { Ov::registerPersistFactories(); }

    static OvPicture samplePicture() {
        // The name has characters that XML must escape, so all tests with this picture also check
        // that.
        OvPicture picture("file:///photos/<a> & b.jpg", OvRect(0, 0, 100, 80), false);
        // A width and height of 0 leave the size as it is: the picture moves to (10, 20) and stays
        // 100 by 80.
        picture.setRect({10, 20, 0, 0});
        return picture;
    }
    OvPicture reloaded() const {
        OvPicture picture;
        load([&](persist::ArchiveCursor& archive) { archive.readObject("it", picture); });
        return picture;
    }
    /// Stores the picture, changes the file's text and loads it again.
    OvPicture loadedWith(const OvPicture& picture,
                         const std::vector<std::pair<wxString, wxString>>& changes) {
        store([&](persist::ArchiveCursor& archive) { archive.writeObject("it", picture); });
        // Takes off the first two lines, and below the last closing tag, so that what is left for
        // craft is the content between them.
        wxString text = storedText().AfterFirst('\n').AfterFirst('\n');
        text = text.BeforeLast('<');
        for (const auto& [key, content] : changes) {
            const size_t begin = text.find("<" + key + ">");
            const size_t end = text.find("</" + key + ">", begin);
            // A key that isn't found makes the test fail; otherwise the picture would load
            // unchanged and the test would prove nothing.
            EXPECT_NE(end, wxString::npos) << key;
            // The 3 stands for the characters around the key in its closing tag.
            text.replace(begin, end - begin + key.length() + 3, content);
        }
        craft(text);
        return reloaded();
    }
};

}  // namespace

TEST_F(PictureArchiveTest, APictureComesBackAsItWasStored) {
    // The values below are chosen to differ from those of a plain picture where possible, so that
    // a key lost on the way shows up.
    OvPicture picture = samplePicture();
    picture.setSize({5, 6, 70, 60});
    picture.setQuarterRotation(90);
    picture.setFineRotation(15);
    picture.setFrameType(Ov::FrameType(OvColour(1, 2, 3), 1.5));
    picture.setText("At \"sea\" <1>");
    picture.setPriority(Priority::High);
    picture.setSpan({SpanRecord::right, 3});
    picture.setSwappable(false);
    picture.setAutoColourCorrection(true);
    picture.imageEffects.hue = 40;
    picture.lockCrop = true;
    picture.setObjectType(Ov::ObjectType::day);
    picture.setPlaceholder(true);
    const OvPicture back = loadedWith(picture, {});
    EXPECT_EQ(back.getImageReference(), picture.getImageReference());
    EXPECT_EQ(back.getRect(), picture.getRect());
    EXPECT_EQ(back.getLocalRect(), picture.getLocalRect());
    EXPECT_EQ(back.getQuarterRotation(), 90);
    EXPECT_EQ(back.getFineRotation(), 15);
    EXPECT_EQ(back.getFrameType(), picture.getFrameType());
    // Calculated from rectangle, frame and a turn of 105 degrees in all, so it is compared with a
    // tolerance, unlike the stored values.
    EXPECT_NEAR(back.getBoundingRect().y, picture.getBoundingRect().y, 1e-6);
    EXPECT_EQ(back.getText(), picture.getText());
    EXPECT_EQ(back.getPriority(), Priority::High);
    EXPECT_EQ(back.getSpan(), picture.getSpan());
    EXPECT_EQ(back.getAceFlag(), 1);
    EXPECT_FALSE(back.canReplace());
    EXPECT_TRUE(back.getAutoColourCorrection());
    EXPECT_EQ(back.imageEffects.hue, 40);
    EXPECT_TRUE(back.lockCrop);
    EXPECT_EQ(back.getObjectType(), Ov::ObjectType::day);
    EXPECT_FALSE(back.isMovable());
    EXPECT_TRUE(back.isPlaceholder());
}

TEST_F(PictureArchiveTest, APhotoIsStoredAsItLiesInItsFileAndStandsUprightOnThePage) {
    // This creates an empty file, not a folder; its unique name serves as the beginning of the
    // photos' names, and it is removed at the end.
    const wxString folder = wxFileName::CreateTempFileName("");
    for (const int orientation : {3, 6, 8}) {
        const wxString path = wxString::Format("%s%d.jpg", folder, orientation);
        Ov::photos::save(path,
                         Ov::photos::makeJpeg({.width = 600, .height = 400, .orientation = orientation}));
        OvPicture picture("file://" + path, 90, false);
        // Orientation 3 is a half turn, so 600 by 400 stays wider than high. 6 and 8 are quarter
        // turns and make it upright.
        EXPECT_EQ(picture.getRect().w < picture.getRect().h, orientation != 3);
        const OvRect whole = picture.getLocalRect();
        // The crop begins at (5, 8), so a turn the wrong way would move it visibly. It ends 0.005
        // beyond the photo, within the tolerance that setSize allows, and must not be taken for a
        // crop off the photo after the turn.
        picture.setSize({5, 8, whole.w - 5 + 0.005, whole.h - 8 + 0.005});  // to its edge, as computed
        picture.setRect({10, 20, 0, 0});
        const auto expectSame = [&](const OvPicture& loaded) {
            EXPECT_TRUE(isNear(loaded.getRect(), picture.getRect())) << orientation;
            EXPECT_TRUE(isNear(loaded.getLocalRect(), picture.getLocalRect())) << orientation;
        };
        // Without this key the picture doesn't know its photo's turn. It stays as the photo lies
        // in its file, 600 / 400 = 1.5, until applyPhotoRotation has looked into the file.
        OvPicture old = loadedWith(picture, {{"photoRotation", ""}});
        EXPECT_NEAR(old.getStoredRect().w / old.getStoredRect().h, 1.5, 1e-6);
        old.applyPhotoRotation();
        expectSame(old);
        // The file goes before the second load: with the key present, the picture must stand right
        // even if its photo can't be read. applyPhotoRotation above still needed it.
        wxRemoveFile(path);
        expectSame(loadedWith(picture, {}));
    }
    wxRemoveFile(folder);
}

/// Then they passed for upright.
TEST_F(PictureArchiveTest, APngThatWasTurnedByHandInAnOlderProjectIsNotTurnedOnceMore) {
    const wxString path = wxFileName::CreateTempFileName("") + ".png";
    // Orientation 1 is upright. The picture is made from this file first, so it takes the pixels
    // as they lie, and only then is the file replaced by one with orientation 6.
    Ov::photos::save(path, Ov::photos::makeTurnedPng(1));
    OvPicture lying("file://" + path, 90, false);
    lying.setRect({10, 20, 0, 0});
    std::vector<uint8_t> turned = Ov::photos::makeTurnedPng(6);
    turned.push_back(0);  // another length tells that it has changed
    Ov::photos::save(path, turned);
    for (const int byHand : {0, 90, 180}) {
        lying.setQuarterRotation(byHand);
        OvPicture old = loadedWith(lying, {{"photoRotation", ""}});
        old.applyPhotoRotation();
        // Orientation 6 now turns the photo by 90 degrees, so the object turns back by as much,
        // which is 270 forward: 0 becomes 270, 90 becomes 0, 180 becomes 90. What is seen, and the
        // room it takes, stays the same.
        EXPECT_EQ(old.getRotation(), (byHand + 270) % 360);
        EXPECT_TRUE(isNear(old.getQuarterTurnBounds(true), lying.getQuarterTurnBounds(true))) << byHand;
    }
    wxRemoveFile(path);
}

TEST_F(PictureArchiveTest, OldFilesLackKeysAndNameFramesByStyle) {
    // Two kinds of change: keys taken out, which must get a default, and the older way to write
    // rotation and frame.
    const OvPicture old = loadedWith(
        samplePicture(), {{"isSwappable", ""},
                          {"canBePlaceholder", ""},
                          {"imageEffects", ""},
                          {"pictureSpan", ""},
                          {"timestamp", ""},
                          {"rotation", "<rotation>-30</rotation>"},
                          {"frameTypeObject", "<frameType>2</frameType><framePath>Polaroid</framePath>"}});
    EXPECT_TRUE(old.canReplace());
    EXPECT_TRUE(old.canBePlaceholder());
    EXPECT_EQ(old.imageEffects.opacity, 256);
    // Loading takes the value as it is written; setFineRotation would have made 330 of it.
    EXPECT_EQ(old.getFineRotation(), -30);
    // Style and name of the old form become one reference into a package.
    EXPECT_EQ(old.getFrameType().path, "pkg://StandardFrames1/Polaroid");
    // Crop and priority have no default, so a file without them is refused.
    EXPECT_THROW(loadedWith(samplePicture(), {{"cropRect", ""}}), persist::exception);
    EXPECT_THROW(loadedWith(samplePicture(), {{"priority", ""}}), persist::exception);
}

TEST_F(PictureArchiveTest, AnOldKeylineMovesOffThePhoto) {
    OvPicture picture = samplePicture();
    Ov::FrameType keyline(OvColour(1, 2, 3), 2);
    // A new frame type has a later version, so the old one must be set by hand for the loader to
    // convert it.
    keyline.version = 1;
    picture.setFrameType(keyline);
    const OvPicture loaded = loadedWith(picture, {});
    EXPECT_EQ(loaded.getFrameType().version, 2);
    const OvRect rect = loaded.getRect();
    // The picture gives up the line's width on all sides: 10 + 2 = 12 and 100 - 2 * 2 = 96. With
    // the line around it, it takes the same room as before, 100 by 80 at (10, 20).
    EXPECT_NEAR(rect.x, 12, 1e-6);
    EXPECT_NEAR(rect.y, 22, 1e-6);
    EXPECT_NEAR(rect.w, 96, 1e-6);
    EXPECT_NEAR(rect.h, 76, 1e-6);
}

TEST_F(PictureArchiveTest, ADamagedCropDoesNotHideThePhoto) {
    const wxString noCrop = "<cropRect><x>nan</x><y>0</y><w>?</w><h>1</h></cropRect>";
    // Values that aren't numbers can't be used as a crop, so the whole photo is shown at its
    // place.
    EXPECT_EQ(loadedWith(samplePicture(), {{"cropRect", noCrop}}).getRect(), OvRect(10, 20, 100, 80));
}

TEST_F(PictureArchiveTest, LogosAndBarcodesStayWhatTheyAre) {
    const Ov::PageObjects::Logo logo;
    const Ov::PageObjects::Barcode barcode;
    store([&](persist::ArchiveCursor& archive) {
        // Written through the base class, so the archive must note the real class itself, or a
        // plain page object would come back.
        archive.writePointer("logo", static_cast<const OvPageObject*>(&logo));
        archive.writePointer("barcode", static_cast<const OvPageObject*>(&barcode));
    });
    load([&](persist::ArchiveCursor& archive) {
        std::unique_ptr<OvPageObject> object;
        archive.readPointer("logo", object);
        EXPECT_TRUE(dynamic_cast<Ov::PageObjects::Logo*>(object.get()));
        archive.readPointer("barcode", object);
        EXPECT_TRUE(dynamic_cast<Ov::PageObjects::Barcode*>(object.get()));
    });
}

TEST(ImageMap, FindsWhereOldPicturesAreNow) {
    // Fields are parted by tabs: old path, new reference, and the rest is ignored. Empty lines are
    // skipped, and both kinds of line end are accepted. The name a stands there twice, first with
    // an empty reference; c is what counts.
    const ImageMap map("C:/Shared/old.jpg\tpkg://Shared/old.jpg\tignored\r\n\r\na\t\tb\na\tc\nalone");
    const std::pair<wxString, wxString> cases[] = {{"C:\\Shared\\old.jpg", "pkg://Shared/old.jpg"},
                                                   {"C:\\Photos\\a.jpg", "file://C:/Photos/a.jpg"},
                                                   {"file://a\\b", "file://a\\b"},
                                                   {"pkg://a\\b", "pkg://a\\b"},
                                                   {"a", "c"},
                                                   {"alone", ""}};
    // A plain path is looked up with its backslashes turned into slashes and becomes a file
    // reference if the map lacks it. What already has a scheme comes back untouched. A line
    // without a second field leads to an empty reference.
    for (const auto& [stored, reference] : cases) EXPECT_EQ(map.resolve(stored), reference) << stored;
}
