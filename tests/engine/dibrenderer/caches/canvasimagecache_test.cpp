/*
 * Checks the cache that reads photos for the canvas in the background, along with the smaller
 * previews kept for thumbnails. Painting takes what is there at once, such as a preview, and the
 * photo turns up in a later paint, so the tests wait for its width to appear. Both caches are
 * singletons that outlive a test, which is why the fixture empties them. Further tests deal with
 * changed files, stored pictures, other screen sizes and several threads at work on both caches.
 */
#include "engine/dibrenderer/caches/canvasimagecache.h"

#include <thread>

#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/dibrenderer/photofolder.h"
#include "engine/dibrenderer/screenpicture.h"
#include "engine/image/image.h"
#include "engine/media/store.h"
#include "engine/platform/screenfigures.h"
#include "support/backgroundwork.h"
#include "support/photowindow.h"
#include "support/workqueues.h"

namespace Ov {
namespace {

namespace fs = std::filesystem;

class Window : public PhotoWindow {
public:
    /// Of the first picture.
    bool waitForWidth(int width) {
        // The picture may still be null while waiting, so that is tested before its width.
        return waitUntil([&] { return images[0] && images[0]->width() == width; });
    }
};

class CanvasImageCacheTest : public PhotoFolder {
protected:
    ~CanvasImageCacheTest() override {
        CanvasImageCache::instance().clearAll();
        PictureCache::instance().clear();
    }

    // The height is half the width, and tests use different widths to tell from the width alone
    // which photo they got.
    void takePhoto(const std::string& name, int width, unsigned seed = 1) const {
        save(name, photos::makeJpeg({.width = width, .height = width / 2, .seed = seed}), int(seed));
    }

    // Works on a copy, so one placed photo can be shown both plain and grey.
    static OvPicture grey(OvPicture picture) {
        picture.imageEffects = ImageEffects(1, 0, 0, 256);
        return picture;
    }

    CanvasImageCache& cache = CanvasImageCache::instance();
};

TEST_F(CanvasImageCacheTest, ShowsPhotosOnceTheyHaveBeenRead) {
    takePhoto("a.jpg", 300);
    Window window;
    const OvPicture picture = place("a.jpg");
    // The second argument says whether the call may wait for the file. With false it gives nothing
    // while the photo is unread.
    EXPECT_FALSE(window.source->getImage(picture, false));
    window.show({picture, grey(picture), grey(picture), place("a.jpg", true)});
    EXPECT_NE(window.images[0]->width(), 300) << "painting has waited for a file";
    ASSERT_TRUE(window.waitForWidth(300));
    // Waited for separately, as the arrival of the plain picture doesn't tell whether the
    // corrected one is ready.
    ASSERT_TRUE(waitUntil([&] { return window.images[3]->width() == 300; }));
    EXPECT_NE(window.images[0], window.images[3]) << "one is corrected";
    EXPECT_NE(window.images[0], window.images[1]) << "one is grey";
    EXPECT_EQ(window.images[1], window.images[2]);

    const auto before = window.images;
    window.paint();
    // This compares pointers: the very same images must be served again, not merely equal ones.
    EXPECT_EQ(window.images, before) << "nothing was computed again";

    // The other canvas of the spread paints, and this one still finds all that it shows.
    Window other;
    takePhoto("b.jpg", 200);
    other.show({place("b.jpg")});
    ASSERT_TRUE(other.waitForWidth(200));
    window.paint();
    EXPECT_EQ(window.images, before);
}

TEST_F(CanvasImageCacheTest, ReadsOnlyWhatIsShown) {
    const auto photo = photos::makeJpeg({.width = 2000, .height = 1000});
    std::vector<OvPicture> page;
    for (int i = 0; i < 30; ++i) {
        save(std::to_string(i), photo);
        page.push_back(place(std::to_string(i)));
    }
    Window window;
    window.show(page);
    // Replaces the page of 30 at once, so requests for the other 29 are out of date before they
    // can be served.
    window.show({page[0]});
    ASSERT_TRUE(window.waitForWidth(1440));
    // Withdraws the requests still open before the check, which looks at the last photo of the
    // abandoned page.
    window.show({});
    EXPECT_FALSE(cache.findDecoded(page.back())) << "read though the user had turned the page";
    window.show({page.back()});
    EXPECT_TRUE(window.waitForWidth(1440));
}

TEST_F(CanvasImageCacheTest, TriesUnreadablePhotosAgain) {
    save("a.jpg", {1, 2, 3});
    Window window;
    window.show({place("a.jpg")});
    ASSERT_TRUE(waitUntil([&] { return window.images[0] == incompatiblePicture(); }));
    window.paint();
    EXPECT_EQ(window.images[0], incompatiblePicture()) << "once is enough for a page";

    takePhoto("a.jpg", 300);
    // The empty page makes the next one a new showing, which brings another attempt. Painting the
    // same page again, as above, does not.
    window.show({});
    window.show({place("a.jpg")});
    EXPECT_TRUE(window.waitForWidth(300));
}

TEST_F(CanvasImageCacheTest, ReadsPhotosAnewForALargerScreen) {
    takePhoto("a.jpg", 1200);
    const OvPicture picture = place("a.jpg");
    ScreenFigures small;
    small.width = 400;
    ScreenFigures::set(small);
    Window window;
    window.show({picture});
    // Photos are read at a size that suits the screen: on one of width 400, the photo of 1200
    // comes at a quarter of its width.
    ASSERT_TRUE(window.waitForWidth(300));
    // Forgets what is in memory but not what was stored on disk, from where the picture must come
    // back.
    cache.clearMemory();
    ASSERT_TRUE(waitUntil([&] { return cache.findDecoded(picture) != nullptr; })) << "from the disk";

    // Back to the default figures, for which the picture of width 300 is too small. It no longer
    // counts as decoded, and painting has the photo read again.
    ScreenFigures::set({});
    EXPECT_FALSE(cache.findDecoded(picture));
    window.paint();
    EXPECT_TRUE(window.waitForWidth(1200));
}

/// Another version of the program, or of the photo, may have stored it.
TEST_F(CanvasImageCacheTest, TakesNoStoredPictureThatLies) {
    save("a.jpg", photos::makeJpeg({.width = 300, .height = 400}));
    const auto item = Media::Store::instance().getImageItem("file://" + pathOf("a.jpg"));
    ASSERT_TRUE(item);
    EXPECT_TRUE(suitsCanvas(Image(300, 400), *item));
    // One pixel more is tolerated, a difference that rounding can make. Swapped sides or another
    // shape are not.
    EXPECT_TRUE(suitsCanvas(Image(301, 400), *item));
    EXPECT_FALSE(suitsCanvas(Image(400, 300), *item));
    EXPECT_FALSE(suitsCanvas(Image(400, 400), *item));
}

TEST_F(CanvasImageCacheTest, NoticesChangedPhotos) {
    takePhoto("a.jpg", 300);
    Window window;
    const OvPicture picture = place("a.jpg");
    window.show({picture});
    ASSERT_TRUE(window.waitForWidth(300));
    // The result tells whether the picture had to be dropped: false as long as the file is as it
    // was read.
    EXPECT_FALSE(cache.invalidatePicture(picture));
    takePhoto("a.jpg", 200, 2);
    window.paint();
    // Painting goes on with the old picture without looking at the file, whereas findDecoded
    // notices the change. It takes invalidatePicture and another paint to get the new photo.
    EXPECT_EQ(window.images[0]->width(), 300) << "painting has asked for a file";
    EXPECT_FALSE(cache.findDecoded(picture)) << "which thumbnails would keep";
    EXPECT_TRUE(cache.invalidatePicture(picture));
    window.paint();
    EXPECT_TRUE(window.waitForWidth(200));
}

TEST_F(CanvasImageCacheTest, NoticesPhotosOfOneSecondThatHaveSwappedTheirNames) {
    takePhoto("a.jpg", 300);
    takePhoto("b.jpg", 200);
    // With equal times, the modification time can't give the exchange away: after the rename a.jpg
    // has the time it had before, but other content.
    fs::last_write_time(pathOf("b.jpg").utf8_string(), fs::last_write_time(pathOf("a.jpg").utf8_string()));
    Window window;
    window.show({place("a.jpg")});
    ASSERT_TRUE(window.waitForWidth(300));
    fs::rename(pathOf("b.jpg").utf8_string(), pathOf("a.jpg").utf8_string());
    EXPECT_TRUE(cache.invalidatePicture(place("a.jpg")));
    window.paint();
    EXPECT_TRUE(window.waitForWidth(200));
}

/// Another program may be saving it right now, and its time would tell nobody when it is done.
TEST_F(CanvasImageCacheTest, TrustsNoPhotoThatIsBeingSaved) {
    save("a.jpg", photos::makeJpeg({.width = 300, .height = 200}), 0);
    Window window;
    const OvPicture picture = place("a.jpg");
    window.show({picture});
    ASSERT_TRUE(window.waitForWidth(300));
    // The photo hasn't changed, and still it is dropped. It was saved with 0 where takePhoto
    // passes 1 or more, and the same call gives false for an unchanged photo from there.
    EXPECT_TRUE(cache.invalidatePicture(picture));
}

TEST_F(CanvasImageCacheTest, GivesThumbnailsWhatTheyNeed) {
    takePhoto("a.jpg", 1000);
    PictureCache& previews = PictureCache::instance();
    const auto source = previews.makeSource();
    const OvPicture picture = place("a.jpg");
    EXPECT_FALSE(source->getImage(picture, false));
    previews.insert(picture, plain(50, 25, OvColour(1, 2, 3)), true);
    EXPECT_FALSE(source->getImage(picture, false)) << "too small to be served";
    // With true the call waits for the photo and gives a preview: 1000 by 500 becomes 200 by 100.
    const auto decoded = source->getImage(picture, true);
    ASSERT_TRUE(decoded);
    EXPECT_EQ(decoded->width(), 200);
    EXPECT_EQ(decoded->height(), 100);
    EXPECT_EQ(source->getImage(place("missing.jpg"), true), incompatiblePicture());

    // The canvas shows the preview at once, and improves on it.
    Window window;
    window.show({picture});
    EXPECT_EQ(window.images[0], decoded);
    ASSERT_TRUE(window.waitForWidth(1000));
    // Once the canvas has the photo, the preview is replaced by a different image of the same
    // width.
    EXPECT_TRUE(waitUntil([&] { return previews.find(picture) && previews.find(picture) != decoded; }));
    EXPECT_EQ(previews.find(picture)->width(), 200);

    const auto greyPreview = source->getImage(grey(picture), true);
    EXPECT_EQ(greyPreview, source->getImage(grey(picture), true)) << "computed once";
}

/// The canvases' pages turn while thumbnails are drawn and photos are forgotten.
TEST_F(CanvasImageCacheTest, ServesManyThreads) {
    std::vector<OvPicture> photos;
    for (int i = 0; i < 6; ++i) {
        const std::string name = std::to_string(i) + ".jpg";
        takePhoto(name, 300 + i);
        // Odd photos are grey, and of these 1 and 5 are corrected too, since i % 3 is 0 for photo
        // 3. The widths 300 to 305 tell them apart.
        photos.push_back(i % 2 ? grey(place(name, i % 3)) : place(name));
    }
    // Declared before the threads because their destructors join them and the loops read this flag
    // until then. It must be set before the test ends: an ASSERT that returned early would leave
    // the join waiting for ever.
    std::atomic<bool> isDone = false;
    std::vector<std::jthread> threads;
    for (int t = 0; t < 3; ++t) {
        threads.emplace_back([&] {
            const auto source = PictureCache::instance().makeSource();
            while (!isDone) {
                source->beginPass();
                for (const OvPicture& photo : photos) EXPECT_TRUE(source->getImage(photo, true));
                source->endPass();
                // Drawing takes its time. Without it, nobody else might ever get the lock on a single core.
                std::this_thread::sleep_for(std::chrono::microseconds(50));
            }
        });
    }
    Window left, right;
    for (size_t turn = 0; turn < 200; ++turn) {
        left.show({photos[turn % 6], photos[(turn + 1) % 6]});
        right.show({photos[(turn + 2) % 6]});
        // The periods 7, 11 and 50 differ, so photos are forgotten at changing points of the page
        // sequence, sometimes in both caches in one turn.
        if (turn % 7 == 0) cache.removePicture(photos[turn % 6]);
        if (turn % 11 == 0) PictureCache::instance().removePicture(photos[turn % 6]);
        if (turn % 50 == 0) cache.clearAll();
        std::this_thread::sleep_for(std::chrono::milliseconds(turn % 4));
        // The loop keeps the main thread busy, so events that other threads have posted must be
        // handled here.
        wxTheApp->ProcessPendingEvents();
    }
    left.show({photos[4]});
    right.show({photos[5]});
    // Photo 4 has the width 300 + 4. It must arrive even if its picture was dropped shortly before
    // this page was shown.
    EXPECT_TRUE(left.waitForWidth(304)) << "forgotten between two pages";
    EXPECT_TRUE(right.waitForWidth(305));
    isDone = true;
}

}  // namespace
}  // namespace Ov
