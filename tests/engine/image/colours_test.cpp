// Colour profiles, and what becomes of photos that carry them or don't.
#include <gtest/gtest.h>
#include <wx/filename.h>
#include <wx/log.h>

#include "engine/image/colourprofilestore.h"
#include "engine/image/image.h"
#include "engine/image/magickimage.h"
#include "engine/image/pixeleffects.h"
#include "engine/platform/guithread.h"
#include "engine/platform/screenfigures.h"
#include "engine/settings/appsettings.h"
#include "support/photos.h"

namespace Ov {
namespace {

using Store = ColourProfileStore;

// Colour correction and the notice presenter belong to the whole process, so the destructor resets
// both, even after a failed assertion. The presenter may hold a reference to a local variable of
// the test that set it. Screen figures are not reset here; a test that sets a profile path must do
// that itself.
class ColoursTest : public testing::Test {
protected:
    ~ColoursTest() override {
        AppSettings::getInstance().setEnableColourCorrection(false);
        setNoticePresenter(nullptr);
    }

    static std::shared_ptr<const ColourProfile> profile(int index) {
        return Store::instance().getSharedProfile(index);
    }

    // A negative index leaves the picture without a profile. Any other must name one that the
    // store has, as the pointer is used unchecked.
    static MagickImage plain(const OvColour& colour, int profileIndex = -1) {
        Image image(4, 4);
        image.fill(colour);
        MagickImage result(image);
        if (profileIndex >= 0) result.iccProfile(*profile(profileIndex));
        return result;
    }

    // Goes through a JPEG so that the result is what a reader makes of a CMYK file, not merely a
    // picture converted in memory.
    static MagickImage cmykPhoto() {
        MagickImage image = plain(OvColour(200, 30, 30));
        image.colorSpace(Magick::CMYKColorspace);
        MagickImage read;
        read.readBlob(image.writeBlob("JPEG"));
        return read;
    }

    wxLogNull m_quiet;
};

TEST_F(ColoursTest, KnowsItsOwnProfiles) {
    ASSERT_TRUE(profile(Store::sRGB));
    EXPECT_TRUE(profile(Store::sRGB)->isSRGB);
    EXPECT_TRUE(profile(Store::adobeRGB)->isAdobeRGB);
    EXPECT_TRUE(profile(Store::cmykPress)->loaded);
    // Even for no profile the store gives an object, so callers may pass it on by reference.
    EXPECT_TRUE(profile(Store::none)->isNull());
    const ColourProfile* found = nullptr;
    EXPECT_TRUE(Store::instance().getProfileForExport(1, found));
    EXPECT_TRUE(found->isAdobeRGB);
    EXPECT_FALSE(Store::instance().getProfileForExport(2, found));
    // Bytes that are no profile don't throw; they give one that isn't loaded.
    EXPECT_FALSE(ColourProfile({1, 2, 3}).loaded);
}

TEST_F(ColoursTest, ConvertsSingleColours) {
    // The odd opacity of 7 shows which way was taken: a real conversion returns 255, while a
    // colour handed back unconverted keeps its 7.
    const OvColour green(0, 200, 0, 7);
    // The profile called is the source and the argument the target. This green is more vivid than
    // sRGB can hold, so red would be negative and is cut to 0.
    const OvColour converted = profile(Store::adobeRGB)->convertColour(green, *profile(Store::sRGB));
    EXPECT_EQ(converted.r, 0);
    EXPECT_NEAR(converted.g, 200, 2);
    EXPECT_EQ(converted.a, 255);
    EXPECT_EQ(profile(Store::sRGB)->convertColour(green, *profile(Store::none)).a, 7) << "unchanged";
    EXPECT_EQ(ColourProfile({1}).convertColour(green, *profile(Store::sRGB)).a, 7) << "unchanged";
    // a colour that both hold
    const OvColour skin =
        profile(Store::sRGB)->convertColour(OvColour(220, 170, 150), *profile(Store::adobeRGB));
    EXPECT_NEAR(skin.r, 207, 3);
}

TEST_F(ColoursTest, TellsOfAMissingMonitorProfileOnceAndOnlyWhenItIsWanted) {
    int notices = 0;
    setNoticePresenter([&](const wxString&, const wxString&, NoticeKind) { ++notices; });
    // Without a profile path there is nothing to load for the monitor.
    ScreenFigures::set({});
    Store::instance().convertColourToMonitor(OvColour(1, 2, 3), 1);
    plain(OvColour(1, 2, 3)).convertForDisplay();
    EXPECT_EQ(notices, 0);
    AppSettings::getInstance().setEnableColourCorrection(true);
    Store::instance().convertColourToMonitor(OvColour(1, 2, 3), 1);
    // Asking for the profile again must not bring a second notice.
    EXPECT_FALSE(Store::instance().hasProfile(Store::monitor));
    EXPECT_EQ(notices, 1);
}

TEST_F(ColoursTest, PreparesPhotosForPrint) {
    const auto sRGB = profile(Store::sRGB), adobe = profile(Store::adobeRGB);
    MagickImage grey;
    // Written and read again, so that the picture arrives as a grey JPEG would.
    grey.readBlob([] {
        MagickImage image = plain(OvColour(90, 90, 90));
        image.type(Magick::GrayscaleType);
        return image.writeBlob("JPEG");
    }());
    MagickImage camera;
    camera.readBlob(
        photos::makeJpeg({.width = 40, .height = 30, .orientation = 1, .profile = sRGB->profileData}));
    // The targets are plain pointers into the two shared profiles above, which must outlive the
    // table. The report names the steps in the order they were taken, so it shows the path and not
    // just the result.
    const struct {
        MagickImage photo;
        const ColourProfile* target;
        const char* report;
    } cases[] = {
        {cmykPhoto(), sRGB.get(), "no ICC profile, CMYK, tagging with USWebCoatedSWOP, convert to sRGB"},
        {plain(OvColour(1, 2, 3)), sRGB.get(),
         "no ICC profile, RGB, tagging with sRGB, no conversion necessary (sRGB already)"},
        {plain(OvColour(1, 2, 3), 3), adobe.get(), "has ICC profile, no conversion necessary (aRGB already)"},
        {camera, adobe.get(), "EXIF:ColorSpace=sRGB, has ICC profile, convert to aRGB"},
        {grey, adobe.get(), "no ICC profile, convert to aRGB"},
        {plain(OvColour(1, 2, 3), 0), nullptr,
         "has ICC profile, doesn't have the required colour profile the exporter needs"},
    };
    for (const auto& c : cases) {
        // The table is constant and the conversion changes the picture, so it works on a copy.
        MagickImage photo = c.photo;
        EXPECT_EQ(photo.convertColourSpace(c.target), c.report);
        if (!c.target) continue;
        // Holds also where no conversion was necessary: the untagged RGB picture must leave with
        // the sRGB profile in it.
        EXPECT_EQ(photo.getIccProfile(), c.target->profileData) << c.report;
    }
}

TEST_F(ColoursTest, CmykPhotosAreShownInColour) {
    MagickImage photo = cmykPhoto();
    // If the photo came back as RGB, the rest would prove nothing.
    ASSERT_EQ(photo.colorSpace(), Magick::CMYKColorspace);
    photo.convertForDisplay();
    const uint32_t pixel = Image(photo).pixels()[5];
    EXPECT_NEAR(redOf(pixel), 200, 35);
    EXPECT_LT(greenOf(pixel), 90);
    // The fourth channel of CMYK is an ink and must not end up as opacity.
    EXPECT_EQ(alphaOf(pixel), 255);
}

TEST_F(ColoursTest, MonitorCorrectionReachesPhotosWithAndWithoutProfile) {
    const wxString path = wxFileName::CreateTempFileName("monitor");
    // Adobe RGB plays the monitor, as its effect on a pure sRGB red can be calculated: the red
    // share is 0.715, and 0.715 to the power of 1/2.2, times 255, is 219.
    photos::save(path, profile(Store::adobeRGB)->profileData);
    ScreenFigures figures;
    figures.profilePath = path;
    ScreenFigures::set(figures);
    AppSettings::getInstance().setEnableColourCorrection(true);
    // An untagged photo counts as sRGB, so both must give the same red.
    for (const int tag : {-1, int(Store::sRGB)}) {
        MagickImage photo = plain(OvColour(255, 0, 0), tag);
        photo.convertForDisplay();
        EXPECT_NEAR(redOf(Image(photo).pixels()[0]), 219, 3) << tag;
    }
    // The figures outlast the test, so the path is taken out before its file goes.
    ScreenFigures::set({});
    wxRemoveFile(path);
}

}  // namespace
}  // namespace Ov
