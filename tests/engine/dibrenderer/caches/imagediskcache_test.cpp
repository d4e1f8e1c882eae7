/*
 * Exercises a disk cache that stores pictures as files in one folder beside an index, dir.txt.
 * Pictures go in with put() together with the time of their photo, and get() returns them while
 * that time still matches. The tests reopen copies of the folder, block or damage its files and
 * write an index by hand, then look at what get() returns and which files remain.
 */
#include "engine/dibrenderer/caches/imagediskcache.h"

#include "engine/dibrenderer/caches/cachefolder.h"
#include "engine/dibrenderer/photofolder.h"
#include "engine/persist/xmlarchive.h"
#include "engine/platform/guithread.h"
#include "engine/settings/fixedkeys.h"

namespace Ov {
namespace {

namespace fs = std::filesystem;

constexpr int64_t plenty = 1 << 20;
const wxDateTime time1(time_t(1700000000)), time2(time_t(1700000001));
const OvColour red(255, 0, 0), blue(0, 0, 255);

class ImageDiskCacheTest : public PhotoFolder {
protected:
    /// What is left when the program ends without notice.
    wxString copyAsAfterCrash() const {
        // The copy is made while the cache is still open, before close() or its destructor has
        // run, so it holds just what put() had written by then.
        fs::copy(cacheFolder().utf8_string(), pathOf("crashed").utf8_string());
        return pathOf("crashed");
    }
    size_t countFiles() const {
        return size_t(std::distance(fs::directory_iterator(cacheFolder().utf8_string()), {}));
    }
};

TEST_F(ImageDiskCacheTest, TellsAtTheEndWhenItsIndexCantBeWritten) {
    const wxLogNull quiet;
    int notices = 0;
    setNoticePresenter([&](const wxString&, const wxString&, NoticeKind) { ++notices; });
    // A cache that never stored a picture has to close silently; the counter is still expected to
    // be 0 further down.
    ImageDiskCache(pathOf("never used"), plenty).close();
    ImageDiskCache cache(cacheFolder(), plenty);
    // A directory under this name keeps the index from being written.
    fs::create_directories((cacheFolder() + "/dir.txt.new").utf8_string());
    cache.put(place("a.jpg"), plain(3, 2, red), time1);
    EXPECT_EQ(notices, 0);
    cache.close();
    setNoticePresenter({});
    EXPECT_EQ(notices, 1);
    // The one entry left is the blocking directory itself, which the iterator counts too, so the
    // picture's file must be gone.
    EXPECT_EQ(countFiles(), 1u) << "pictures that no index lists would only take room";
}

TEST_F(ImageDiskCacheTest, KeepsPicturesAcrossACrash) {
    ImageDiskCache cache(cacheFolder(), plenty);
    cache.put(place("a & <b>.jpg"), plain(3, 2, red), time1);
    cache.put(place("a & <b>.jpg", true), plain(3, 2, blue), time1);
    photos::save(cacheFolder() + "/left over", {1, 2, 3});

    ImageDiskCache next(copyAsAfterCrash(), plenty);
    EXPECT_FALSE(wxFileExists(pathOf("crashed/left over")));
    const auto image = next.get(place("a & <b>.jpg"), time1);
    ASSERT_TRUE(image);
    EXPECT_EQ(image->width(), 3);
    // This is the last pixel of the 3 by 2 picture, so the whole of it must have come back
    // unchanged.
    EXPECT_EQ(image->row(1)[2], plain(1, 1, red).row(0)[0]);
    ASSERT_TRUE(next.get(place("a & <b>.jpg", true), time1));
    // The order matters: asking with time2 discards the entry, so the lookup with time1 that
    // succeeded above fails afterwards.
    EXPECT_FALSE(next.get(place("a & <b>.jpg"), time2)) << "the photo has changed";
    EXPECT_FALSE(next.get(place("a & <b>.jpg"), time1)) << "so the old picture is gone";
}

TEST_F(ImageDiskCacheTest, DropsWhatWasUsedLeastRecently) {
    const Image image = plain(10, 10, red);
    // A picture takes 4 bytes a pixel, so 10 by 10 makes 400. Two fit into 1000 bytes, a third
    // would make 1200.
    ImageDiskCache cache(cacheFolder(), 1000);
    cache.put(place("a"), image, time1);
    cache.put(place("b"), image, time1);
    // This lookup counts as a use and leaves b as the oldest, so b is the one to go when c
    // arrives.
    EXPECT_TRUE(cache.get(place("a"), time1));
    cache.put(place("c"), image, time1);
    EXPECT_FALSE(cache.get(place("b"), time1));
    EXPECT_TRUE(cache.get(place("a"), time1));
    // With 40000 bytes this picture exceeds the limit by itself. The newest entry is kept all the
    // same, at the cost of the others, until the limit is set again below.
    cache.put(place("large"), plain(100, 100, red), time1);
    EXPECT_TRUE(cache.get(place("large"), time1));
    EXPECT_FALSE(cache.get(place("a"), time1));
    cache.setMaxBytes(0);
    EXPECT_FALSE(cache.get(place("large"), time1));
    EXPECT_EQ(countFiles(), 1u) << "the index";
}

TEST_F(ImageDiskCacheTest, AFailedWriteLeavesNoEntry) {
    ImageDiskCache cache(cacheFolder(), plenty);
    cache.put(place("a"), plain(2, 2, red), time1);
    fs::remove_all(cacheFolder().utf8_string());
    photos::save(cacheFolder(), {});  // no folder can be made there now
    cache.put(place("b"), plain(2, 2, red), time1);
    EXPECT_FALSE(cache.get(place("a"), time1));
    EXPECT_FALSE(cache.get(place("b"), time1));
}

/// The index is only a file: whoever wrote it must not make the cache read or delete others.
TEST_F(ImageDiskCacheTest, DistrustsTheIndex) {
    const wxString good = makeCacheFileName("good_NoACC"), cut = makeCacheFileName("cut_NoACC");
    struct Row {
        wxString source, file;
        int width;
    };
    // The good row needs 1 x 1 x 4 = 4 bytes, as many as its file has. The cut row claims a width
    // of 2 and so needs 8, and the evil row names a file outside the cache folder.
    const Row rows[] = {{"good", good, 1}, {"cut", cut, 2}, {"evil", "../victim", 1}};
    for (const char* version : {"4", "5"}) {
        // The files are written again for both versions, since the cache of the first pass may
        // have deleted them.
        photos::save(pathOf("victim"), {1, 2, 3, 4});
        photos::save(cacheFolder() + "/" + good, {1, 2, 3, 4});
        photos::save(cacheFolder() + "/" + cut, {1, 2, 3, 4});
        persist::XmlArchive archive;
        const auto key = getFixedKey(FixedKey::ImageCacheIndex);
        archive.open(cacheFolder() + "/dir.txt", true, key.data(), int(key.size()));
        archive.write("fileVersion", version);
        archive.make_branch("entries", {{"size", "3"}});
        for (const Row& row : rows) {
            archive.make_branch("item");
            archive.writeObject("source", row.source);
            archive.writeObject("cache", row.file);
            archive.write("mod", uint32_t(1700000000));
            archive.write("width", row.width);
            archive.write("height", 1);
            archive.writeObject("display", wxString());
            archive.leave_current_branch();
        }
        archive.leave_current_branch();
        // The last key has no item above, so the order of use also names an entry that doesn't
        // exist.
        const std::vector<wxString> order{"good_NoACC", "cut_NoACC", "evil_NoACC", "unknown_ACC"};
        persist::xml_serialize(archive, "lru", order.begin(), order.end());
        archive.close();

        const auto get = [&](ImageDiskCache& cache, const char* source) {
            OvPicture picture(source, OvRect(0, 0, 1, 1), false);
            picture.setAutoColourCorrection(false);
            return cache.get(picture, time1);
        };
        ImageDiskCache cache(cacheFolder(), plenty);
        EXPECT_EQ(get(cache, "good") != nullptr, *version == '5');
        EXPECT_FALSE(get(cache, "cut"));
        EXPECT_FALSE(get(cache, "evil"));
        // A limit of 0 makes the cache delete the files of its entries, which would include the
        // victim if the evil row had been accepted.
        cache.setMaxBytes(0);
        EXPECT_TRUE(wxFileExists(pathOf("victim")));
    }
}

}  // namespace
}  // namespace Ov
