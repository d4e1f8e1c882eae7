/*
 * Exercises a cache of photo thumbnails that keeps a data file and an index for a photo folder,
 * and lists the folders in dir.ind. A test saves a photo, stores its thumbnail with the photo's
 * time through putThumbnail(), and then asks getThumbnail(), hasThumbnail() or isCurrent().
 * Folders are dropped as a whole once the size limit is passed, the least recently used first.
 * Other tests reopen a copied folder or hand the cache damaged index files.
 */
#include "engine/dibrenderer/caches/librarythumbcache.h"

#include <wx/app.h>

#include "engine/dibrenderer/caches/cachefolder.h"
#include "engine/dibrenderer/photofolder.h"
#include "engine/image/jpegwriter.h"
#include "engine/library/thumb.h"
#include "engine/media/imagereference.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"

namespace Ov {
namespace {

namespace fs = std::filesystem;

const OvColour red(255, 0, 0), blue(0, 0, 255);

class LibraryThumbCacheTest : public PhotoFolder {
protected:
    LibraryThumbCacheTest() {
        for (const char* folder : {"sea", "hills", "town"})
            fs::create_directory(pathOf(folder).utf8_string());
    }

    ImageReference photo(const char* name) const { return ImageReference("file://" + pathOf(name)); }
    wxDateTime timeOf(const char* name) const { return wxDateTime(wxFileModificationTime(pathOf(name))); }
    /// Takes a photo and stores its thumbnail.
    void add(LibraryThumbCache& cache, const char* name, const OvColour& colour, int width = 10) const {
        // The photo has to exist before its thumbnail is stored, because timeOf() reads the time
        // from the file.
        save(name, {1});
        cache.putThumbnail(photo(name), plain(width, 10, colour), timeOf(name));
    }
    // Names the colour of the first pixel in row 9, so the image must be at least 10 pixels high.
    // The limits of 240 and 15 leave room for the small errors of JPEG.
    static std::string colourOf(const std::optional<Image>& image) {
        if (!image) return "none";
        const uint32_t pixel = image->row(9)[0], blueness = pixel & 0xff, redness = pixel >> 16 & 0xff;
        return redness > 240 && blueness < 15 ? "red" : blueness > 240 && redness < 15 ? "blue" : "other";
    }
    uintmax_t bytesIn(const wxString& folder) const {
        uintmax_t bytes = 0;
        for (const auto& file : fs::directory_iterator(folder.utf8_string())) bytes += file.file_size();
        return bytes;
    }
};

TEST_F(LibraryThumbCacheTest, TellsOnceThatAnIndexCantBeWritten) {
    const wxLogNull quiet;
    // Notices come through the event queue. Emptying it first keeps those of earlier tests out of
    // the count, and it must be emptied again below before the presenter is taken away.
    wxTheApp->ProcessPendingEvents();
    int notices = 0;
    setNoticePresenter([&](const wxString&, const wxString&, NoticeKind) { ++notices; });
    LibraryThumbCache cache(cacheFolder());
    const wxString index = makeCacheFileName(photo("sea/1.jpg").directory) + ".ind";
    // A directory in the place of the folder's index makes both of the following writes fail, yet
    // one notice is expected.
    fs::create_directory((cacheFolder() + "/" + index).utf8_string());
    for (const char* name : {"sea/1.jpg", "sea/2.jpg"}) add(cache, name, red);
    wxTheApp->ProcessPendingEvents();
    setNoticePresenter({});
    EXPECT_EQ(notices, 1);
    EXPECT_EQ(colourOf(cache.getThumbnail(photo("sea/1.jpg"))), "red");
}

TEST_F(LibraryThumbCacheTest, KnowsThePhotosOfAllFolders) {
    LibraryThumbCache cache(cacheFolder());
    cache.setMaxBytes(1 << 20);
    add(cache, "sea/1.jpg", red);
    add(cache, "hills/1.jpg", blue);
    EXPECT_TRUE(cache.isCurrent(photo("sea/1.jpg"), timeOf("sea/1.jpg"))) << "though another folder is open";
    EXPECT_EQ(colourOf(cache.getThumbnail(photo("sea/1.jpg"))), "red");
    EXPECT_EQ(colourOf(cache.getThumbnail(photo("hills/1.jpg"))), "blue");
    EXPECT_FALSE(cache.hasThumbnail(photo("town/1.jpg")));

    save("sea/1.jpg", {2}, 2);
    // An outdated thumbnail is not handed out but still reported by hasThumbnail(), so a caller
    // can tell a changed photo from one never stored, such as town/1.jpg.
    EXPECT_FALSE(cache.getThumbnail(photo("sea/1.jpg")));
    EXPECT_TRUE(cache.hasThumbnail(photo("sea/1.jpg"))) << "which says that the photo has changed";
}

TEST_F(LibraryThumbCacheTest, TellsPhotosOfOneSecondApartThatHaveSwappedTheirNames) {
    LibraryThumbCache cache(cacheFolder());
    add(cache, "sea/1.jpg", red);
    const auto time = fs::last_write_time(pathOf("sea/1.jpg").utf8_string());
    save("sea/1.jpg", {1, 2});
    // With the old time put back, the new file differs from the first in its content alone, two
    // bytes instead of one, so comparing times is not enough.
    fs::last_write_time(pathOf("sea/1.jpg").utf8_string(), time);
    EXPECT_FALSE(cache.getThumbnail(photo("sea/1.jpg")));
}

TEST_F(LibraryThumbCacheTest, KeepsMostThumbnailsAcrossACrash) {
    LibraryThumbCache cache(cacheFolder());
    constexpr int count = 50;
    for (int i = 0; i < count; ++i) add(cache, ("sea/" + std::to_string(i)).c_str(), red);
    // One that takes the place of another in the data file must never pass for it.
    add(cache, "sea/0", blue, 5);
    // The cache is still open here, so the copy may lack what it hasn't written to its index yet.
    fs::copy(cacheFolder().utf8_string(), pathOf("crashed").utf8_string());
    photos::save(pathOf("crashed/left over"), {1});

    LibraryThumbCache next(pathOf("crashed"));
    EXPECT_FALSE(wxFileExists(pathOf("crashed/left over")));
    int found = 0;
    for (int i = 1; i < count; ++i) {
        found += colourOf(next.getThumbnail(photo(("sea/" + std::to_string(i)).c_str()))) == "red";
    }
    // 50 * 9 / 10 is 45, so at least 46 of the 49 photos looked up must be found: up to three may
    // be lost.
    EXPECT_GT(found, count * 9 / 10);
    const auto replaced = next.getThumbnail(photo("sea/0"));
    // Losing this entry is acceptable, but if it is found, it must be the new thumbnail of width 5
    // and not the old one of width 10.
    EXPECT_TRUE(!replaced || replaced->width() == 5);
}

TEST_F(LibraryThumbCacheTest, DropsTheFoldersOpenedLeastRecently) {
    LibraryThumbCache cache(cacheFolder());
    add(cache, "sea/1", red);
    // The limit is two and a half thumbnails: if one took 600 bytes, it would be 1500, enough for
    // two folders (1200) but not for three (1800).
    cache.setMaxBytes(int64_t(encodeJpeg(plain(10, 10, red), 90).size()) * 5 / 2);
    add(cache, "hills/1", red);
    // This question also counts as a use of the sea folder, so hills is the oldest when town needs
    // room. Without it, sea would be dropped.
    EXPECT_TRUE(cache.hasThumbnail(photo("sea/1")));
    add(cache, "town/1", red);
    EXPECT_FALSE(cache.hasThumbnail(photo("hills/1")));
    EXPECT_TRUE(cache.hasThumbnail(photo("sea/1")));

    const uintmax_t before = bytesIn(cacheFolder());
    add(cache, "sea/1", blue, 9);
    // If new thumbnails were appended instead, the data would grow whenever a photo changes.
    EXPECT_LE(bytesIn(cacheFolder()), before) << "in the place of the old one";
    cache.clear();
    EXPECT_EQ(bytesIn(cacheFolder()), 0u);
    EXPECT_FALSE(cache.hasThumbnail(photo("sea/1")));
}

TEST_F(LibraryThumbCacheTest, TheUsualSizeTakesFiveThousandPhotos) {
    LibraryThumbCache cache(cacheFolder());
    save("sea/1", {1});
    cache.putThumbnail(photo("sea/1"), photos::draw(Thumb::side, Thumb::side * 3 / 4), timeOf("sea/1"));
    // The sum includes the index files, parts of which a folder needs just once, so multiplying by
    // 5000 errs on the large side.
    EXPECT_LT(bytesIn(cacheFolder()) * 5000, uintmax_t(AppSettings::getInstance().getThumbCacheMaxBytes()));
}

TEST_F(LibraryThumbCacheTest, DistrustsItsFiles) {
    const wxString sea = photo("sea/1").directory, hills = photo("hills/1").directory;
    const wxString name = makeCacheFileName(sea);
    const auto write = [&](const wxString& file, const wxString& text) {
        const std::string bytes = text.utf8_string();
        photos::save(file, {bytes.begin(), bytes.end()});
    };
    save("sea/1", {1});
    const wxString time = wxString::Format("%lld", (long long)timeOf("sea/1").GetTicks());
    write(pathOf("victim.dat"), "1234");
    const std::vector<uint8_t> jpeg = encodeJpeg(plain(10, 10, red), 90);
    photos::save(cacheFolder() + "/" + name + ".dat", jpeg);
    const wxString size = std::to_string(jpeg.size());
    write(cacheFolder() + "/" + name + ".ind", "1\t" + time + "\t0\t" + size + "\r\n2\t5\t1\t" + size +
                                                   "\r\n3\t5\t0\t-1\r\n4\t5\t-4\t1\r\n5\t5\t1\r\n");
    write(cacheFolder() + "/dir.ind",
          "ThumbCache6\r\n" + sea + "\t\t" + name + "\t4\r\n" + hills + "\t../victim\t4\r\nno line\r\n");
    LibraryThumbCache cache(cacheFolder());
    EXPECT_TRUE(cache.getThumbnail(photo("sea/1")));
    for (const char* wrong : {"sea/2", "sea/3", "sea/4", "sea/5", "hills/1"})
        EXPECT_FALSE(cache.hasThumbnail(photo(wrong))) << wrong;
    cache.clear();
    // The file lies outside the cache folder, so clear() must leave it alone.
    EXPECT_TRUE(wxFileExists(pathOf("victim.dat")));
}

}  // namespace
}  // namespace Ov
