/*
 * Follows thumbnails from photo files on disk through the cache, the list and the worker thread,
 * and checks the larger previews beside them. Most photos are blue with a red top left quarter, so
 * a short text with the size and the red corners tells how a picture was turned, cropped or
 * scaled. Embedded previews are plain blue, which shows whether a thumbnail came from them or from
 * the photo. Cache and attribute store are shared by the tests, so each works in a folder of its
 * own, and the order of saving, touching and asking matters within a test.
 */
#include "engine/library/thumb.h"

#include <gtest/gtest.h>
#include <wx/filename.h>

#include <semaphore>

#include "engine/dibrenderer/caches/librarythumbcache.h"
#include "engine/library/photopreview.h"
#include "engine/library/thumblist.h"
#include "engine/library/thumbthread.h"
#include "engine/media/photoattributestore.h"
#include "engine/model/objects/ovpicture.h"
#include "support/turnedpng.h"

using namespace Ov;

namespace {

// Named after the running test, so it must be called from within one, and two tests of the same
// name would share their files.
wxString makeFolder() {
    const wxString folder =
        wxGetHomeDir() + "/" + testing::UnitTest::GetInstance()->current_test_info()->name();
    wxMkdir(folder);
    return folder;
}

/// Red in its top left quarter, blue elsewhere.
Image markedImage(int width, int height) {
    Image image(width, height), mark(width / 2, height / 2);
    image.fill(OvColour(0, 0, 255));
    mark.fill(OvColour(255, 0, 0));
    image.drawImage(mark, 0, 0);
    return image;
}

ImageReference saveMarked(const wxString& path, int width, int height, const photos::Photo& exif = {}) {
    std::vector<uint8_t> jpeg = MagickImage(markedImage(width, height)).writeJpeg(95);
    const std::vector<uint8_t> block = photos::exifBlock(exif);
    // The block goes right behind the two bytes that mark the start of a JPEG, ahead of the other
    // segments.
    jpeg.insert(jpeg.begin() + 2, block.begin(), block.end());
    photos::save(path, jpeg);
    return ImageReference("file://" + path);
}

/// Such as "100x75 top left".
std::string describe(const Image& image) {
    std::string text = std::to_string(image.width()) + "x" + std::to_string(image.height());
    for (const int y : {1, 3}) {
        for (const int x : {1, 3}) {
            // Looks at the middle of each quarter, far from borders blurred by scaling or JPEG: in
            // 100x75 these are columns 25 and 75, rows 18 and 56. A plain blue picture gives the
            // size alone.
            if (redOf(image.row(image.height() * y / 4)[image.width() * x / 4]) > 128)
                text += std::string(y == 1 ? " top" : " bottom") + (x == 1 ? " left" : " right");
        }
    }
    return text;
}

void touch(const wxString& path, time_t time) {
    const wxDateTime date(time);
    // Sets the times of access and change; the null leaves the time of creation alone.
    wxFileName(path).SetTimes(&date, &date, nullptr);
}

Thumb thumbOf(const wxString& name, int64_t date = 0, int64_t fileTime = 0, int64_t fileSize = 0) {
    return {ImageReference("file:///photos/" + name), date, fileTime, fileSize};
}

// Strings the names together in the order of the cells, so photos without a cell are missing from
// the text.
wxString namesOf(const ThumbList& list, bool selectedOnly = false) {
    wxString names;
    for (int cell = 0; cell < list.getCellCount(); ++cell) {
        if (!selectedOnly || list.isSelected(*list.getCell(cell)))
            names += list.getCell(cell)->reference.name;
    }
    return names;
}

/// Lets the thread work through the requests, and gathers all its news.
ThumbThread::News work(const std::vector<ThumbRequest>& requests, const std::vector<wxString>& wanted) {
    // Declared before the thread and so destroyed after it, as the thread's callback uses it.
    std::counting_semaphore<> woken(0);
    ThumbThread thread([&] { woken.release(); });
    thread.addRequests(requests);
    thread.hurry(wanted, 1);
    while (thread.getPendingCount() > 0) std::this_thread::yield();
    // An empty queue doesn't show that the callback has run. This waits for at least one call, so
    // work without any wanted photo must wake as well, or the function would not return.
    woken.acquire();
    return thread.takeNews();
}

}  // namespace

TEST(Thumb, StandsAsTheCameraHeldItWithoutTheUsersTurn) {
    const wxString folder = makeFolder();
    const char* expected[] = {"100x75 top left",     "100x75 top right",  "100x75 bottom right",
                              "100x75 bottom left",  "75x100 top left",   "75x100 top right",
                              "75x100 bottom right", "75x100 bottom left"};
    for (int orientation = 1; orientation <= 8; ++orientation) {
        const auto photo = saveMarked(wxString::Format("%s/%d.jpg", folder, orientation), 400, 300,
                                      {.orientation = orientation});
        // This turn must show in none of the results below: a thumbnail follows the camera's
        // orientation alone.
        storeUserRotation(photo, 90);
        // With false the cache alone is asked, and it has nothing yet. The next call makes the
        // thumbnail, and the one after it finds it there.
        EXPECT_FALSE(getThumbImage(photo, false, 1));
        EXPECT_EQ(describe(getThumbImage(photo, true, 1).value()), expected[orientation - 1]) << orientation;
        EXPECT_EQ(describe(getThumbImage(photo, false, 1).value()), expected[orientation - 1])
            << "from the cache";
        OvPicture picture(photo.location, 100, false);
        picture.applyPhotoRotation();
        EXPECT_EQ(describe(readPhotoPreview(picture, {100, 100})), expected[orientation - 1])
            << "as on the page and in print";
    }
}

/// The image library turns some of them itself.
TEST(Thumb, TurnedTiffFilesStandUpright) {
    const wxString folder = makeFolder();
    for (const auto compression : {Magick::NoCompression, Magick::JPEGCompression}) {
        for (const auto& [orientation, expected] :
             {std::pair{Magick::TopRightOrientation, "100x75 top right"},
              {Magick::BottomRightOrientation, "100x75 bottom right"},
              {Magick::RightTopOrientation, "75x100 top right"}}) {
            MagickImage image(markedImage(400, 300));
            image.type(Magick::TrueColorType);
            image.compressType(compression);
            image.orientation(orientation);
            // Compression and orientation are both in the name, so no file can be answered with
            // the cached thumbnail of another.
            const wxString path = wxString::Format("%s/%d%d.tif", folder, compression, orientation);
            photos::save(path, image.writeBlob("TIFF"));
            EXPECT_EQ(describe(getThumbImage(ImageReference("file://" + path), true, 1).value()), expected)
                << compression;
        }
    }
}

/// When it still passed for upright.
TEST(Thumb, APngThatWasTurnedByHandIsNotTurnedOnceMore) {
    const wxString path = makeFolder() + "/a.png";
    photos::save(path, photos::makeTurnedPng(6));
    const ImageReference photo("file://" + path);
    // The file itself asks for a turn of 90. That is taken off the turn made by hand, so 180
    // leaves 90 and 90 leaves 0, while a photo that was not turned stays at 0 rather than going to
    // -90.
    for (const auto& [byHand, left] : {std::pair{90, 0}, {180, 90}, {0, 0}}) {
        Media::PhotoAttributeStore::instance().setAttributes({photo.location, 0, double(byHand)});
        // Otherwise the second round would find the first one's thumbnail, and the file's own
        // orientation would not be looked at again.
        LibraryThumbCache::instance().clear();
        EXPECT_EQ(getThumbImage(photo, true, 1)->height(), Thumb::side);
        EXPECT_EQ(getUserRotation(photo), left) << byHand;
    }
}

TEST(Thumb, ThePhotosRecordLearnsThatTheFileHasBeenTurned) {
    const wxString path = makeFolder() + "/a.jpg";
    storeUserRotation(saveMarked(path, 60, 30), 180);
    // Replaces the upright file under the same name, after the user's turn has been stored for it.
    const ImageReference photo = saveMarked(path, 60, 30, {.orientation = 6});
    // An old date makes sure that the file's time differs from that of the first save, however
    // quickly the two follow each other.
    touch(path, 1000000);
    getThumbImage(photo, true, 1);
    const auto record = Media::PhotoAttributeStore::instance().getAttributes(photo.location);
    EXPECT_EQ(record->exifRotation, 90);
    // Unlike the PNG above, the user's turn is kept whole: the file has really changed, and
    // nothing was misread before.
    EXPECT_EQ(record->userRotation, 180);
}

TEST(Thumb, AScreenOfDoubleScaleGetsTwiceThePixelsFromThePhotoItself) {
    Image preview(160, 120);
    preview.fill(OvColour(0, 0, 255));
    const auto photo =
        saveMarked(makeFolder() + "/a.jpg", 800, 600, {.preview = MagickImage(preview).writeJpeg(80)});
    // The preview of 160x120 is enough for 100x75, so the red corner is missing. At double scale
    // 200x150 is needed, the photo itself is read, and its thumbnail takes the place of the first;
    // the order of these calls is part of the test.
    EXPECT_EQ(describe(getThumbImage(photo, true, 1).value()), "100x75");
    EXPECT_EQ(describe(getThumbImage(photo, true, 2).value()), "200x150 top left");
    EXPECT_EQ(describe(getThumbImage(photo, false, 2).value()), "200x150 top left") << "from the cache";
    EXPECT_EQ(describe(getThumbImage(photo, false, 1).value()), "100x75 top left")
        << "which serves both scales";
}

TEST(Thumb, ComesFromTheEmbeddedPreviewOnlyWhenThatFits) {
    const wxString folder = makeFolder();
    const auto previewOf = [](int width, int height) {
        Image image(width, height);
        image.fill(OvColour(0, 0, 255));
        return MagickImage(image).writeJpeg(80);
    };
    const auto thumb = [&](const char* name, const photos::Photo& exif) {
        return describe(getThumbImage(saveMarked(folder + name, 800, 600, exif), true, 1).value());
    };
    // 160x120 has the proportions of 800x600 and is used. 160x90 has not, and the upside down
    // photo is read itself although its preview would match.
    EXPECT_EQ(thumb("/fits.jpg", {.preview = previewOf(160, 120)}), "100x75");
    EXPECT_EQ(thumb("/wide.jpg", {.preview = previewOf(160, 90)}), "100x75 top left");
    EXPECT_EQ(thumb("/upside.jpg", {.orientation = 3, .preview = previewOf(160, 120)}),
              "100x75 bottom right");
}

TEST(Thumb, APhotoWithoutADateIsSortedByItsFile) {
    const wxString folder = makeFolder();
    saveMarked(folder + "/a.jpg", 40, 30, {.dateTaken = "2021:06:01 12:00:00"});
    saveMarked(folder + "/b.jpg", 40, 30);
    saveMarked(folder + "/c.jpg", 40, 30, {.dateTaken = "2019:06:01 12:00:00"});
    // Must come before the scan, which is where the list gets its dates from.
    touch(folder + "/b.jpg", 1590000000);  // in 2020
    ThumbList list;
    list.fill(scanFolder(folder).value());
    list.sort(ThumbList::byDate);
    EXPECT_EQ(namesOf(list), "c.jpgb.jpga.jpg");
    // A missing folder gives no value at all, which differs from a folder without photos.
    EXPECT_FALSE(scanFolder(folder + "/gone"));
}

TEST(ThumbList, TheSelectionStaysOnItsPhotosThroughSortingAndRescans) {
    ThumbList list;
    list.fill({thumbOf("B", 1), thumbOf("a", 3), thumbOf("c", 2), thumbOf("b", 4)});
    list.select(*list.getCell(0));
    list.select(*list.getCell(2));
    list.sort(ThumbList::byName);
    // Case doesn't separate the letters: B stands between a and c, next to b.
    EXPECT_EQ(namesOf(list), "aBbc");
    EXPECT_EQ(namesOf(list, true), "Bc");

    list.setFailed("file:///photos/a");
    // Of the five cases, b has a new file time and d is new, so both are reported as fresh. B is
    // missing and leaves the list and the selection, c is unchanged and stays selected, and a has
    // failed and, with its file unchanged, gets no cell.
    const auto fresh = list.update({thumbOf("a", 3), thumbOf("b", 4, 7), thumbOf("c", 2), thumbOf("d")});
    EXPECT_EQ(fresh, (std::vector<wxString>{"file:///photos/b", "file:///photos/d"}));
    EXPECT_EQ(namesOf(list), "bcd");
    EXPECT_EQ(list.getSelection(), std::vector<wxString>{"file:///photos/c"});
}

TEST(ThumbList, APhotoThatWasStillBeingCopiedIsTriedAgain) {
    ThumbList list;
    list.fill({thumbOf("a", 0, 0, 1000), thumbOf("b", 0, 0, 1000)});
    list.setFailed("file:///photos/a");
    list.setFailed("file:///photos/b");
    // The size alone tells them apart, as the times are equal: a has grown from 1000 to 9000 bytes
    // and gets another chance, b has not.
    EXPECT_EQ(list.update({thumbOf("a", 0, 0, 9000), thumbOf("b", 0, 0, 1000)}),
              std::vector<wxString>{"file:///photos/a"});
    EXPECT_EQ(namesOf(list), "a");
}

TEST(ThumbList, APhotoThatGoesOutOfSightIsNoLongerSelected) {
    ThumbList list;
    list.fill({thumbOf("a"), thumbOf("b"), thumbOf("c")});
    std::set<wxString> used;
    list.setHidden([&](const Thumb& thumb) { return used.contains(thumb.reference.name); });
    list.selectUpTo(0);
    list.selectUpTo(1);
    used.insert("a");
    // The list can't notice that the set behind its filter has changed, so it has to be told.
    list.refilter();
    EXPECT_EQ(list.getSelection(), std::vector<wxString>{"file:///photos/b"});
    list.setHidden(nullptr);
    // Showing a again doesn't bring back its place in the selection.
    EXPECT_EQ(namesOf(list, true), "b");
}

TEST(ThumbList, ARangeLeavesOutWhatHasNoCell) {
    ThumbList list;
    list.fill({thumbOf("a"), thumbOf("b"), thumbOf("c"), thumbOf("d"), thumbOf("e"), thumbOf("f")});
    list.setFailed("file:///photos/b");
    list.setHidden([](const Thumb& thumb) { return thumb.reference.name == "d"; });
    // With b failed and d hidden the cells are a, c, e, f, so cell 2 is e, and the range runs from
    // there back to a.
    list.select(*list.getCell(2));
    list.selectUpTo(0);
    list.setHidden(nullptr);
    EXPECT_EQ(namesOf(list, true), "ace");
    // Now that d is shown, e has moved to cell 3 and f is cell 4. The range still starts at e, and
    // it replaces the earlier one.
    list.selectUpTo(4);
    EXPECT_EQ(namesOf(list, true), "ef") << "from the same first photo";
}

TEST(ThumbThread, HandsOverWhatIsWantedAndCachesTheRest) {
    const wxString folder = makeFolder();
    const auto seen = saveMarked(folder + "/seen.jpg", 60, 30),
               unseen = saveMarked(folder + "/unseen.jpg", 60, 30);
    photos::save(folder + "/bad.jpg", {1, 2, 3});
    const wxString bad = "file://" + folder + "/bad.jpg";
    const auto news = work({{unseen.location}, {bad}, {seen.location}}, {seen.location});
    ASSERT_EQ(news.thumbnails.size(), 1u);
    // 60x30 has become 100x50, so small photos are enlarged for thumbnails.
    EXPECT_EQ(describe(news.thumbnails.at(seen.location)), "100x50 top left");
    EXPECT_EQ(news.failed, std::vector<wxString>{bad});
    // The photo nobody wanted isn't in the news, but its thumbnail has been made and waits in the
    // cache.
    EXPECT_TRUE(getThumbImage(unseen, false, 1));
}

TEST(ThumbThread, ForgetsTheUsersTurnOnlyOfAPhotoThatIsKnownToHaveChanged) {
    const wxString folder = makeFolder();
    const auto changed = saveMarked(folder + "/changed.jpg", 60, 30),
               dropped = saveMarked(folder + "/dropped.jpg", 60, 30),
               same = saveMarked(folder + "/same.jpg", 60, 30);
    // The dropped photo is left out on purpose: without an earlier thumbnail there is nothing to
    // tell whether its file has changed. This must come before the touch, so that the old time is
    // the one on record.
    for (const auto& photo : {changed, same}) getThumbImage(photo, true, 1);
    for (const auto& photo : {changed, dropped, same}) storeUserRotation(photo, 270);
    touch(changed.path, 1000000);
    work({{changed.location, true}, {dropped.location, true}, {same.location, true}}, {});
    EXPECT_EQ(getUserRotation(changed), 0);
    // In doubt the user's turn is kept.
    EXPECT_EQ(getUserRotation(dropped), 270);
    EXPECT_EQ(getUserRotation(same), 270);
}

TEST(ThumbThread, APhotoThatGoesWithItsDiskKeepsItsTurnAndComesBackWithTheDisk) {
    const wxString folder = makeFolder();
    const auto photo = saveMarked(folder + "/a.jpg", 60, 30);
    getThumbImage(photo, true, 1);
    storeUserRotation(photo, 270);
    ThumbList list;
    list.fill(scanFolder(folder).value());
    // Stands in for pulling out the disk: the path leads nowhere while the thread works, and the
    // file's own time and size stay the same.
    wxRenameFile(folder, folder + " away");
    const auto news = work({{photo.location, true}}, {});
    wxRenameFile(folder + " away", folder);
    EXPECT_EQ(getUserRotation(photo), 270);
    // A photo that can't be found counts as gone, not as failed. A failed one would stay without a
    // cell as long as its file is unchanged, and so would not return with the disk.
    EXPECT_TRUE(news.failed.empty());
    for (const wxString& location : news.gone) list.setGone(location);
    EXPECT_EQ(list.getCellCount(), 0);
    // Reported as fresh although nothing about the file is different, so its thumbnail gets
    // requested again.
    EXPECT_EQ(list.update(scanFolder(folder).value()), std::vector<wxString>{photo.location});
    EXPECT_EQ(list.getCellCount(), 1);
}

TEST(UserRotation, IsKnownWithoutAskingTheDiskForThePhoto) {
    const auto photo = saveMarked(makeFolder() + "/a.jpg", 60, 30);
    storeUserRotation(photo, 90);
    wxRemoveFile(photo.path);
    EXPECT_EQ(getUserRotation(photo), 90);
}

TEST(PhotoPreview, FitsTheRoomAndIsNeverEnlarged) {
    const wxString photo = saveMarked(makeFolder() + "/a.jpg", 400, 200).location;
    EXPECT_EQ(describe(readPhotoPreview(photo, 0, {1000, 1000})), "400x200 top left");
    EXPECT_EQ(describe(readPhotoPreview(photo, 0, {100, 1000})), "100x50 top left");
    // The room is for the turned picture: 200x400 has to fit a height of 100 and becomes 50x100,
    // with the red quarter now at the top right.
    EXPECT_EQ(describe(readPhotoPreview(photo, 90, {1000, 100})), "50x100 top right");
    EXPECT_FALSE(readPhotoPreview(photo + "x", 0, {100, 100}).isOk());
}

TEST(PhotoPreview, OfATurnedPictureShowsWhatItsFrameShows) {
    OvPicture picture(saveMarked(makeFolder() + "/a.jpg", 400, 200).location, 100, false);
    picture.setAutoColourCorrection(false);
    picture.setSize({0, 0, 50, 50});  // the left half
    picture.setQuarterRotation(90);
    // The left half is 200x200 with red across its upper half. A quarter turn clockwise brings
    // that to the right side, so both right corners are red.
    EXPECT_EQ(describe(readPhotoPreview(picture, {1000, 1000})), "200x200 top right bottom right");
}

TEST(PhotoPreview, LooksAsThePictureDoesOnThePage) {
    const wxString path = makeFolder() + "/a.jpg";
    Image grey(300, 200);
    for (int x = 0; x < 300; ++x) {
        for (int y = 0; y < 200; ++y)
            grey.setPixel(x, y, uint8_t(60 + x / 4), uint8_t(60 + x / 4), uint8_t(60 + x / 4));
    }
    photos::save(path, MagickImage(grey).writeJpeg(95));
    OvPicture picture("file://" + path, 100, false);
    picture.setAutoColourCorrection(true);
    const auto middle = [&] {
        const Image preview = readPhotoPreview(picture, {300, 200});
        // A failed preview gives -1, which misses the expected values instead of reading a row
        // that isn't there.
        return preview.isOk() ? redOf(preview.row(100)[150]) : -1;
    };
    // Column 150 was drawn as 60 + 150 / 4 = 97. The greys reach only from 60 to 134, so
    // stretching them would move this value.
    EXPECT_NEAR(middle(), 97, 3) << "grey photos aren't enhanced";
    picture.imageEffects.opacity = 128;
    // Half opaque over white paper: (97 + 255) / 2 = 176.
    EXPECT_NEAR(middle(), (97 + 255) / 2, 3);
}

TEST(Thumbnails, OfTransparentPhotosAreWhiteThereAlsoFromTheCache) {
    const wxString path = makeFolder() + "/a.tif";
    photos::save(path, MagickImage(Image(300, 200)).writeBlob("TIFF"));
    touch(path, 1000000);
    // The first round makes the thumbnail and the second finds it in the cache. The pixels are
    // transparent black, so one that lost its alpha on the way would come out dark.
    for (int time = 0; time < 2; ++time) {
        const auto thumbnail = getThumbImage(ImageReference("file://" + path), true, 1);
        ASSERT_TRUE(thumbnail);
        EXPECT_GT(redOf(thumbnail->row(30)[50]), 250) << time;
    }
}

TEST(ThumbList, AFolderThatGoesWithItsStickTakesNoTime) {
    constexpr int count = 20000;
    std::vector<Thumb> thumbs;
    for (int i = 0; i < count; ++i) thumbs.push_back(thumbOf(std::to_string(i)));
    ThumbList list;
    list.fill(thumbs);
    list.select(thumbs.back());
    // Photos go one by one, as the thread reports them. A search through the whole list for each
    // would add up to some 200 million steps for 20000 photos. The selected one goes last, so a
    // selection exists during all the calls before.
    for (const Thumb& thumb : thumbs) list.setGone(thumb.reference.location);
    EXPECT_EQ(list.getCellCount(), 0);
    EXPECT_TRUE(list.getSelection().empty());
}
