/*
 * Checks what is read from the headers of photos and what the photo database keeps of it between
 * runs. The tests write files into a folder of their own and read them directly, or ask the header
 * and attribute stores over a PhotoDatabase. A new store, or a new PhotoDatabase over the same
 * file, stands for a restart of the program. Where a stored answer must be told from a fresh one,
 * a test changes the file or the table behind the store's back.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <wx/filename.h>
#include <wx/log.h>

#include "engine/media/fileimageitem.h"
#include "engine/media/photoattributestore.h"
#include "engine/media/photodatabase.h"
#include "engine/media/photoheader.h"
#include "engine/media/photoheaderstore.h"
#include "support/turnedpng.h"

using namespace Ov;
using namespace Ov::Media;

namespace {

class PhotoTest : public testing::Test {
protected:
    void SetUp() override {
        folder = wxFileName::CreateTempFileName("/tmp/orvela-photos-");
        wxRemoveFile(folder);
        wxFileName::Mkdir(folder);
    }
    void TearDown() override { wxFileName::Rmdir(folder, wxPATH_RMDIR_RECURSIVE); }

    wxString save(const wxString& name, const std::vector<uint8_t>& bytes) const {
        photos::save(folder + "/" + name, bytes);
        return folder + "/" + name;
    }

    wxString folder;
    wxLogNull quiet;
};

TEST_F(PhotoTest, ReadsSizeDateAndTurnFromTheHeader) {
    struct Case {
        const char* date;
        int orientation;
        int64_t expected;
    };
    // A date becomes the number YYYYMMDDhhmmss; zeros, blanks and 29 February 2023, a day that
    // didn't exist, give 0. Width and height stay those of the stored pixels, even where
    // orientation 6 or 8 turns the picture.
    const Case cases[] = {{"2024:07:31 18:05:09", 6, 20240731180509},
                          {"2024-07-31T18:05:09", 1, 20240731180509},
                          {"0000:00:00 00:00:00", 8, 0},
                          {"    :  :     :  :  ", 3, 0},
                          {"2023:02:29 10:00:00", 1, 0}};
    for (const Case& one : cases) {
        const auto jpeg = photos::makeJpeg(
            {.width = 60, .height = 40, .dateTaken = one.date, .orientation = one.orientation});
        const PhotoHeader header = readPhotoHeader(save("a.jpg", jpeg));
        EXPECT_EQ(header.width, 60);
        EXPECT_EQ(header.height, 40);
        EXPECT_EQ(header.orientation, one.orientation);
        EXPECT_EQ(header.dateTaken, one.expected) << one.date;
    }
}

TEST_F(PhotoTest, APngFileTellsItsTurnBeforeOrBehindItsPixels) {
    // The second round puts the turn behind the pixels, where a reader that stops at them would
    // not find it.
    for (const bool isBehindPixels : {false, true}) {
        const PhotoHeader header = readPhotoHeader(save("a.png", photos::makeTurnedPng(6, isBehindPixels)));
        EXPECT_EQ(header.orientation, 6);
        EXPECT_EQ(header.getSize().width, 40);
        EXPECT_EQ(header.getSize().height, 60);
    }
}

TEST_F(PhotoTest, FindsTheSizeBehindMuchMetadata) {
    auto jpeg = photos::makeJpeg({.width = 60, .height = 40});
    std::vector<uint8_t> segments;
    for (int i = 0; i < 5; i++) {
        // An APP2 segment of the greatest length: 0xFFFF counts its own two bytes, so 0xFFFD more
        // follow. Five of them push the size about 327 kB into the file. They go in behind the
        // first two bytes, the start marker, which must stay in front.
        segments.insert(segments.end(), {0xFF, 0xE2, 0xFF, 0xFF});
        segments.resize(segments.size() + 0xFFFD);
    }
    jpeg.insert(jpeg.begin() + 2, segments.begin(), segments.end());
    EXPECT_EQ(readPhotoHeader(save("a.jpg", jpeg)).width, 60);
}

TEST_F(PhotoTest, ReadsTheFirstFewExifBlocksOnly) {
    // A block with the Exif name but no data: its length of 8 is two bytes for itself and six for
    // the name.
    const std::vector<uint8_t> empty{0xFF, 0xE1, 0, 8, 'E', 'x', 'i', 'f', 0, 0};
    const auto orientationIn = [&](size_t block) {
        auto jpeg = photos::makeJpeg({.width = 60, .height = 40, .orientation = 6});
        // With block - 1 empty ones in front, the real one is number "block". The eighth is still
        // read, the hundredth no longer.
        for (size_t i = 1; i < block; i++) jpeg.insert(jpeg.begin() + 2, empty.begin(), empty.end());
        return readPhotoHeader(save("a.jpg", jpeg)).orientation;
    };
    EXPECT_EQ(orientationIn(2), 6);
    EXPECT_EQ(orientationIn(8), 6);
    EXPECT_EQ(orientationIn(100), 0);
}

TEST_F(PhotoTest, ReadsOtherFormatsByTheirContent) {
    // All are saved as "photo.jpg", so only the bytes can tell the format.
    for (const char* format : {"PNG", "TIFF", "GIF", "BMP"}) {
        MagickImage image(photos::draw(50, 30));
        const PhotoHeader header = readPhotoHeader(save("photo.jpg", image.writeBlob(format)));
        EXPECT_EQ(header.width, 50) << format;
        EXPECT_EQ(header.height, 30) << format;
    }
    const std::string odd = "<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/>";
    EXPECT_EQ(readPhotoHeader(save("a.jpg", {odd.begin(), odd.end()})).width, 0);
    EXPECT_EQ(readPhotoHeader(save("a.jpg", {0xFF})).width, 0);
    EXPECT_EQ(readPhotoHeader(folder + "/missing.jpg").width, 0);
}

TEST_F(PhotoTest, AnyCutOfAPhotoIsHarmless) {
    auto jpeg = photos::makeJpeg({.width = 60, .height = 40, .dateTaken = "2024:07:31 18:05:09"});
    jpeg.resize(400);
    while (!jpeg.empty()) {
        // Tries each length from 399 bytes down to 0. Nothing is compared: the test passes if no
        // cut makes the reader crash or throw.
        jpeg.pop_back();
        readPhotoHeader("cut", jpeg);
    }
}

TEST_F(PhotoTest, TellsAPhotoWhoseEndIsMissing) {
    // The preview has an end marker of its own, which mustn't pass for that of the photo.
    // "copying" has its full size but zeros in the second half, so the size alone tells nothing;
    // bytes after the end, as in "withVideo", are no fault.
    const auto preview = photos::makeJpeg({.width = 16, .height = 12});
    const auto whole = photos::makeJpeg({.width = 600, .height = 400, .preview = preview});
    auto cut = whole, copying = whole, withVideo = whole;
    cut.resize(whole.size() / 2);
    std::fill(copying.begin() + long(whole.size() / 2), copying.end(), 0);
    withVideo.resize(whole.size() + 100000);
    EXPECT_FALSE(isPhotoCutShort(save("whole.jpg", whole)));
    EXPECT_FALSE(isPhotoCutShort(save("video.jpg", withVideo)));
    EXPECT_TRUE(isPhotoCutShort(save("cut.jpg", cut)));
    EXPECT_TRUE(isPhotoCutShort(save("copying.jpg", copying)));
    EXPECT_FALSE(isPhotoCutShort(folder + "/missing.jpg"));

    MagickImage image(photos::draw(300, 200));
    auto png = image.writeBlob("PNG");
    EXPECT_FALSE(isPhotoCutShort(save("whole.png", png)));
    png.resize(png.size() / 2);
    EXPECT_TRUE(isPhotoCutShort(save("cut.png", png)));

    auto tiff = image.writeBlob("TIFF");
    EXPECT_FALSE(isPhotoCutShort(save("whole.tif", tiff)));
    // As if its directory lay before the pixels, and not behind them: then it can be read without them.
    const size_t directory = tiff[4] | tiff[5] << 8 | tiff[6] << 16;
    // A TIFF header has eight bytes, the last four being the offset of the directory, here with
    // the lowest byte first. What lies between the two is taken out and the offset becomes 8; its
    // highest byte is 0 already in so small a file.
    tiff.erase(tiff.begin() + 8, tiff.begin() + long(directory));
    tiff[4] = 8, tiff[5] = tiff[6] = 0;
    EXPECT_TRUE(isPhotoCutShort(save("cut.tif", tiff)));
}

TEST_F(PhotoTest, OpensNoPhotoTwice) {
    const auto first = photos::makeJpeg({.width = 60, .height = 40, .dateTaken = "2024:07:31 18:05:09"});
    const wxString a = save("a.jpg", first);
    const wxString b = save("b.jpg", photos::makeJpeg({.width = 30, .height = 20}));
    PhotoDatabase database(folder + "/photo.db");
    EXPECT_EQ(PhotoHeaderStore(database).getAll({a, b, folder + "/missing.jpg"})[0].width, 60);

    // Spoil the content behind the store's back: same size, same time.
    struct stat before;
    // A photo counts as unchanged if its size and time are, so both are kept while the bytes
    // become zeros. The width of 60 can then come only from the database, as the new store has
    // read nothing yet.
    stat(a.utf8_str(), &before);
    photos::save(a, std::vector<uint8_t>(first.size()));
    const timespec times[] = {before.st_atim, before.st_mtim};
    utimensat(AT_FDCWD, a.utf8_str(), times, 0);
    PhotoHeaderStore restarted(database);
    EXPECT_EQ(restarted.get(a).width, 60);
    EXPECT_EQ(restarted.get(a).dateTaken, 20240731180509);

    save("b.jpg", photos::makeJpeg({.width = 45, .height = 20}));
    EXPECT_EQ(restarted.get(b).width, 45);
}

TEST_F(PhotoTest, KnowsPhotosInCmykFromTheirHeaders) {
    const wxString rgb = save("rgb.jpg", photos::makeJpeg({.width = 60, .height = 40}));
    Magick::Image image(rgb.utf8_string());
    image.colorSpace(Magick::CMYKColorspace);
    std::vector<wxString> paths{rgb};
    for (const char* name : {"a.jpg", "a.tif"}) {
        paths.push_back(folder + "/" + name);
        image.write(paths.back().utf8_string());
    }
    PhotoDatabase database(folder + "/photo.db");
    // The second round has a new store over the filled database, so the flag must survive there
    // too.
    for (int start = 0; start < 2; ++start) {
        const auto headers = PhotoHeaderStore(database).getAll(paths);
        for (size_t i = 0; i < paths.size(); ++i) EXPECT_EQ(headers[i].isCmyk, i > 0) << paths[i];
    }
}

TEST_F(PhotoTest, KeepsTheTurnsOfAnOlderDatabaseAndReadsItsPhotosAgain) {
    const wxString path = save("a.jpg", photos::makeJpeg({.width = 60, .height = 40}));
    {
        PhotoDatabase database(folder + "/photo.db");
        PhotoAttributeStore(database).setAttributes({path, 90, 180});
        PhotoHeaderStore(database).getAll({path, path});
        // Makes the database look like version 1, without the column. The width of 1 marks the old
        // row: getting 60 later shows that the photo was read again, while the turns stay.
        database.use([](wxSQLite3Database& tables) {
            tables.ExecuteUpdate(
                "ALTER TABLE headers DROP COLUMN isCmyk; UPDATE headers SET width = 1; "
                "PRAGMA user_version = 1");
        });
    }
    PhotoDatabase database(folder + "/photo.db");
    EXPECT_EQ(PhotoHeaderStore(database).get(path).width, 60);
    ASSERT_TRUE(PhotoAttributeStore(database).getAttributes(path));
    EXPECT_EQ(PhotoAttributeStore(database).getAttributes(path)->userRotation, 180);
}

TEST_F(PhotoTest, TriesAnUnreadablePhotoAgainAfterARestart) {
    const auto jpeg = photos::makeJpeg({.width = 60, .height = 40});
    // Zeros of the same size as the real photo, which later gets the old time as well. If the
    // failed reading were kept like a good one, the width would stay 0.
    const wxString path = save("a.jpg", std::vector<uint8_t>(jpeg.size()));
    struct stat before;
    stat(path.utf8_str(), &before);
    PhotoDatabase database(folder + "/photo.db");
    EXPECT_EQ(PhotoHeaderStore(database).getAll({path, path})[0].width, 0);

    photos::save(path, jpeg);
    const timespec times[] = {before.st_atim, before.st_mtim};
    utimensat(AT_FDCWD, path.utf8_str(), times, 0);
    EXPECT_EQ(PhotoHeaderStore(database).get(path).width, 60);
}

TEST_F(PhotoTest, LiesAsItDidWhileItsDiskIsAway) {
    const wxString path = save("a.jpg", photos::makeJpeg({.width = 60, .height = 40, .orientation = 6}));
    PhotoDatabase database(folder + "/photo.db");
    PhotoHeaderStore(database).getAll({path, path});
    wxRemoveFile(path);
    const PhotoHeader header = PhotoHeaderStore(database).get(path);
    // The width of 0 tells that the photo can't be read now, while the turn still comes from the
    // database.
    EXPECT_EQ(header.width, 0);
    EXPECT_EQ(header.orientation, 6);
}

TEST_F(PhotoTest, ShowsAnEmbeddedPreviewOfTheSameShapeOnly) {
    const auto preview = photos::makeJpeg({.width = 16, .height = 12});
    const auto open = [&](int width, int height) {
        const wxString path =
            save("a.jpg", photos::makeJpeg({.width = width, .height = height, .preview = preview}));
        return FileImageItem(ImageReference("file://" + path)).getImage(Resolution::preview);
    };
    ASSERT_TRUE(open(60, 40));
    // In the shape of 60 × 40, a width of 16 needs a height of 16 · 40 / 60 = 10.7, so two of the
    // 12 rows go. For an upright photo the preview has the wrong shape and isn't used.
    EXPECT_EQ(open(60, 40)->width(), 16);
    EXPECT_EQ(open(60, 40)->height(), 10) << "without the bars above and below";
    EXPECT_FALSE(open(40, 60));
}

TEST_F(PhotoTest, OnlyAJpegIsAnEmbeddedPreview) {
    for (const char* format : {"JPEG", "PNG", "JNG"}) {
        // 15 × 10 has the shape of 60 × 40, so a refusal can only be due to the format.
        const auto preview = MagickImage(photos::draw(15, 10)).writeBlob(format);
        const wxString path =
            save("a.jpg", photos::makeJpeg({.width = 60, .height = 40, .preview = preview}));
        const auto shown = FileImageItem(ImageReference("file://" + path)).getImage(Resolution::preview);
        EXPECT_EQ(shown != nullptr, std::string(format) == "JPEG") << format;
    }
}

TEST_F(PhotoTest, RemembersTurns) {
    // Quotes and SQL in the name must be stored as plain text.
    const wxString photo = "file:///photos/O'Brien \"1\"; DROP TABLE photos.jpg";
    PhotoDatabase database(folder + "/photo.db");
    PhotoAttributeStore store(database);
    EXPECT_FALSE(store.getAttributes(photo));
    store.setAttributes({photo, 90, 180});
    store.setExifRotation(photo, 270);

    PhotoDatabase reopened(folder + "/photo.db");
    PhotoAttributeStore again(reopened);
    ASSERT_TRUE(again.getAttributes(photo));
    EXPECT_EQ(again.getAttributes(photo)->exifRotation, 270);
    EXPECT_EQ(again.getAttributes(photo)->userRotation, 180);

    again.reset();
    EXPECT_FALSE(again.getAttributes(photo));
    again.setExifRotation(photo, 90);
    EXPECT_EQ(again.getAttributes(photo)->exifRotation, 90);
    reopened.close();
    again.setExifRotation(photo, 180);
    EXPECT_FALSE(again.getAttributes(photo));
}

TEST_F(PhotoTest, KeepsTurnsWhileTheDatabaseCannotBeAsked) {
    const wxString path = folder + "/photo.db";
    {
        PhotoDatabase database(path);
        PhotoAttributeStore(database).setAttributes({"file:///a.jpg", 90, 180});
    }
    {
        wxSQLite3Database other;
        other.Open(path);
        other.ExecuteUpdate("PRAGMA locking_mode = EXCLUSIVE");
        // Keeps the database locked, so the next connection can't read it. That mustn't be taken
        // for damage and answered with a new database, which would lose the turns. In exclusive
        // mode the lock outlasts the rollback, so it takes Close() to let go.
        other.ExecuteUpdate("BEGIN IMMEDIATE; DELETE FROM headers");
        PhotoDatabase locked(path);
        EXPECT_FALSE(PhotoAttributeStore(locked).getAttributes("file:///a.jpg"));
        other.Rollback();
        other.Close();
    }
    PhotoDatabase database(path);
    EXPECT_TRUE(PhotoAttributeStore(database).getAttributes("file:///a.jpg"));
}

TEST_F(PhotoTest, BeginsADamagedDatabaseAnew) {
    // These bytes are no database, so a new one takes their place and works at once. Below /proc
    // none can be made, and the store then keeps nothing but doesn't throw.
    save("photo.db", std::vector<uint8_t>(5000, 'x'));
    PhotoDatabase database(folder + "/photo.db");
    PhotoAttributeStore store(database);
    store.setExifRotation("file:///a.jpg", 90);
    EXPECT_TRUE(store.getAttributes("file:///a.jpg"));

    PhotoDatabase nowhere("/proc/no/photo.db");
    PhotoAttributeStore empty(nowhere);
    empty.setExifRotation("file:///a.jpg", 90);
    EXPECT_FALSE(empty.getAttributes("file:///a.jpg"));
}

}  // namespace
