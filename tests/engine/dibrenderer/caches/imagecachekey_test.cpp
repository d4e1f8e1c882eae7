/*
 * Checks that a picture's cache key changes with its colour correction switch and with the screen
 * profile, and that md5() gives the standard digests. The screen test changes shared settings, so
 * it switches correction off and resets the screen figures before it ends.
 */
#include "engine/dibrenderer/caches/imagecachekey.h"

#include <gtest/gtest.h>

#include "engine/core/md5.h"
#include "engine/core/texts.h"
#include "engine/image/colourprofilestore.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/platform/screenfigures.h"
#include "engine/settings/appsettings.h"
#include "support/photos.h"

namespace Ov {
namespace {

TEST(ImageCacheKey, TellsCorrectedPicturesApart) {
    OvPicture picture("file:///photos/a.jpg", OvRect(0, 0, 10, 10), false);
    picture.setAutoColourCorrection(false);
    EXPECT_EQ(makeImageCacheKey(picture), "file:///photos/a.jpg_NoACC");
    picture.setAutoColourCorrection(true);
    EXPECT_EQ(makeImageCacheKey(picture), "file:///photos/a.jpg_ACC");
}

TEST(ImageCacheKey, TellsScreensApart) {
    const OvPicture picture("file:///photos/a.jpg", OvRect(0, 0, 10, 10), false);
    AppSettings::getInstance().setEnableColourCorrection(true);
    ColourProfileStore& profiles = ColourProfileStore::instance();
    std::set<wxString> keys;
    for (const int index : {ColourProfileStore::sRGB, ColourProfileStore::adobeRGB}) {
        ScreenFigures screen;
        screen.profilePath = wxString::Format("%s/%d.icc", wxGetHomeDir(), index);
        photos::save(*screen.profilePath, profiles.getSharedProfile(index)->profileData);
        ScreenFigures::set(screen);
        keys.insert(makeImageCacheKey(picture));
    }
    AppSettings::getInstance().setEnableColourCorrection(false);
    ScreenFigures::set({});
    keys.insert(makeImageCacheKey(picture));
    // A set keeps equal keys once, so 3 means that the sRGB screen, the Adobe RGB screen and
    // switched-off correction gave three different keys.
    EXPECT_EQ(keys.size(), 3u);
}

TEST(Md5, NamesFilesAsEveryOtherProgramWould) {
    // Both digests are test values from RFC 1321, so a variant of MD5 would not pass.
    EXPECT_EQ(toHex(md5("", 0)), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(toHex(md5("abc", 3)), "900150983cd24fb0d6963f7d28e17f72");
}

}  // namespace
}  // namespace Ov
