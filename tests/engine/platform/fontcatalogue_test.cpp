/*
 * Checks how face names are matched to font families and what the catalogue offers for choice. The
 * functions are called without an object, so the tests need no setup. They do expect DejaVu Sans
 * to be available.
 */
#include "engine/platform/fontcatalogue.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

using Ov::FontCatalogue;

namespace {

TEST(FontCatalogue, DesignFacesCountAsInstalledAndAreDrawnWithFacesOfTheirOwn) {
    const char* faces[] = {"Arial",  "Georgia", "Impact",        "Trebuchet MS",
                           "Tahoma", "Verdana", "Comic Sans MS", "HandmadeTypewriter",
                           "MonaKo", "Sansumi", "Barnard"};
    std::set<wxString> families;
    for (const char* face : faces) {
        EXPECT_TRUE(FontCatalogue::isInstalled(face)) << face;
        // insert reports false for a family already in the set, which means that two faces would
        // be drawn alike.
        EXPECT_TRUE(families.insert(FontCatalogue::familyFor(face)).second) << face << " looks like another";
    }
}

TEST(FontCatalogue, NamesAreComparedWithoutRegardToCase) {
    EXPECT_TRUE(FontCatalogue::isInstalled("dejavu SANS"));
    // The answer has the catalogue's own spelling, not that of the request.
    EXPECT_EQ(FontCatalogue::familyFor("dejavu SANS"), "DejaVu Sans");
}

TEST(FontCatalogue, AnUnknownFaceStillGetsAFamilyThatExists) {
    EXPECT_FALSE(FontCatalogue::isInstalled("No such face"));
    EXPECT_TRUE(FontCatalogue::variants("No such face").empty());
    // The fallback is looked up in turn, so a family that is itself missing wouldn't pass.
    EXPECT_TRUE(FontCatalogue::isInstalled(FontCatalogue::familyFor("No such face")));
}

TEST(FontCatalogue, ListsThePlainVariantFirstAndEachStyleOnce) {
    const auto variants = FontCatalogue::variants("DejaVu Sans");
    // Stops the test here, since front on an empty list is undefined.
    ASSERT_FALSE(variants.empty());
    EXPECT_EQ(variants.front().weight, 400);
    EXPECT_FALSE(variants.front().italic);
    const auto bold = [](const auto& variant) { return variant.weight == 700 && !variant.italic; };
    EXPECT_EQ(std::count_if(variants.begin(), variants.end(), bold), 1);
}

TEST(FontCatalogue, OffersNamesSortedAndOnce) {
    const auto faces = FontCatalogue::faces();
    EXPECT_TRUE(std::find(faces.begin(), faces.end(), "Tahoma") != faces.end());
    for (const char* hidden : {"MS Shell Dlg", "Noto Color Emoji"})
        EXPECT_TRUE(std::find(faces.begin(), faces.end(), hidden) == faces.end()) << hidden;
    // Strictly less, so neighbours that are equal or differ only in case fail as well as those out
    // of order.
    const auto before = [](const wxString& a, const wxString& b) { return a.CmpNoCase(b) < 0; };
    for (size_t i = 1; i < faces.size(); ++i) EXPECT_TRUE(before(faces[i - 1], faces[i])) << faces[i];
}

}  // namespace
