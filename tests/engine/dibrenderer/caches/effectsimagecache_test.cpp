/*
 * Checks that a cached result of picture effects is still found when the picture's opacity changes
 * to 100, but missed as soon as its hue goes from 40 to 41.
 */
#include "engine/dibrenderer/caches/effectsimagecache.h"

#include <gtest/gtest.h>

#include "engine/image/image.h"
#include "engine/model/objects/ovpicture.h"

using namespace Ov;

TEST(EffectsImageCache, AnotherOpacityNeedsNoNewColoursButAnotherHueDoes) {
    OvPicture picture("file:///photos/a.jpg", OvRect(0, 0, 90, 60), false);
    picture.imageEffects.hue = 40;
    const auto turned = std::make_shared<const Image>(2, 2);
    EffectsImageCache cache;
    cache.insert(picture, turned, &cache);
    picture.imageEffects.opacity = 100;
    EXPECT_EQ(cache.find(picture, &cache), turned);
    picture.imageEffects.hue = 41;
    EXPECT_EQ(cache.find(picture, &cache), nullptr);
}
