// What the build packs into the branding archive.
#include <lcms2.h>

#include "partnerfolder.h"

using namespace Ov;

namespace {

// Gives "missing" just when the archive has no such file; data that is no readable profile gives
// an empty text.
wxString description(const ResFile& archive, const wxString& name) {
    std::vector<uint8_t> bytes;
    if (!archive.loadBlob(name, bytes)) return "missing";
    const std::unique_ptr<void, decltype(&cmsCloseProfile)> profile(
        cmsOpenProfileFromMem(bytes.data(), cmsUInt32Number(bytes.size())), cmsCloseProfile);
    wchar_t text[200] = {};
    if (profile) cmsGetProfileInfo(profile.get(), cmsInfoDescription, "", "", text, sizeof text);
    return text;
}

}  // namespace

TEST(Branding, HoldsTheColourProfilesUnderTheirNames) {
    const ResFile archive(builtFolder() + "/res.zip");
    EXPECT_EQ(description(archive, "sRGB.dat"), "IEC 61966-2.1 Default RGB colour space - sRGB");
    EXPECT_EQ(description(archive, "AdobeRGB1998.dat"), "Adobe RGB (1998)");
    // Checks presence alone, as "missing" is the one answer ruled out.
    EXPECT_NE(description(archive, "USWebCoatedSWOP.dat"), "missing");
}

TEST(Branding, NamesEveryProductThatItOffers) {
    const BrandingConfig branding(builtFolder());
    EXPECT_EQ(branding.getSoftwareCode(), "ORV");
    wxString texts;
    ASSERT_TRUE(branding.readTextFile("tx.dat", texts));
    const std::vector<wxString> products = branding.getStringList("productsList", {});
    EXPECT_EQ(products.size(), 17u);
    for (const wxString& product : products) {
        // The names of a Diary are stored under its kinds, so one kind stands for it, as in
        // "DocType::Diary::WeekPerPage::productGenericSingular". The tab ends the key in the
        // table, so a longer key can't pass for it.
        const wxString path = product == "Diary" ? "Diary::WeekPerPage" : product;
        for (const char* name : {"GenericSingular", "GenericPlural", "ProperSingular", "ProperPlural"}) {
            EXPECT_TRUE(texts.Contains("DocType::" + path + "::product" + name + "\t")) << product << name;
        }
    }
}

// These 27 keys, such as "margin.PT.A4.1", carry no product and are what getMargins falls back to.
// The comma shows that a key holds more than a lead value, which may stand alone, as in "9".
TEST(Branding, HasMarginsForEveryShapeSizeAndSide) {
    const BrandingConfig branding(builtFolder());
    for (const char* shape : {"LS", "PT", "SQ"}) {
        for (const char* size : {"A3", "A4", "A5"}) {
            for (const char* side : {"0", "1", "2"}) {
                const wxString key = wxString("margin.") + shape + "." + size + "." + side;
                EXPECT_TRUE(branding.getString(key, "").Contains(",")) << key;
            }
        }
    }
}
