// The small records that settings are read into.
#include <gtest/gtest.h>

#include "engine/settings/autocorrectsettings.h"
#include "engine/settings/fontrewriterules.h"
#include "engine/settings/margintable.h"
#include "engine/settings/userinfo.h"

using namespace Ov;

// After the lead value 2, each part between bars is a record. In "a,1.5,2,x" the unreadable third
// number and the absent fourth become 0. The empty part still makes a record, which keeps "b" at
// index 2, but the one after the last bar does not.
TEST(MarginTable, KeepsEveryPartThatCountsAndReadsNumbersWithAPoint) {
    const MarginTable table("2|a,1.5,2,x||b,5,6,7,8|");
    EXPECT_EQ(table.getLeadValue(), 2);
    EXPECT_EQ(table.getRects(), (std::vector<OvRect>{{1.5, 2, 0, 0}, {0, 0, 0, 0}, {5, 6, 7, 8}}));
    EXPECT_EQ(table.records[2].name, "b");
    EXPECT_TRUE(MarginTable("").records.empty());
}

// The code is the position of the first bad field, from 1 for the first name to 4 for the phone
// number, and 0 if all are good. The flag demands that no field is empty: without it an empty
// record passes, with it the same record gives 1. Fields are trimmed and stored one after another,
// so those before the bad one are already changed on failure.
TEST(UserInfo, ChecksStopAtTheFirstBadField) {
    struct Case {
        UserInfo typed;
        bool all;
        int code;
    };
    const Case cases[] = {
        {{" Ann ", "Lee", "a.b-c@mail.example", "+61 (2) 99.1-2"}, true, 0},
        {{"Ann", " ", "a@mail.example", "1"}, true, 2},
        {{"Ann", "Lee", "a@mail", "1"}, true, 3},
        {{"Ann", "Lee", "o'neil+books/1=a&b@mail.xn--p1ai", "1"}, true, 0},
        {{"Ann", "Lee", "Ann <a@mail.example>", "1"}, true, 3},
        {{"Ann", "Lee", wxString::FromUTF8("jörg@müller.example"), "1"}, true, 0},
        {{"Ann", "Lee", "a@mail.example", "1 or 2"}, true, 4},
        {{}, false, 0},
        {{}, true, 1},
    };
    for (const auto& [typed, all, code] : cases) {
        UserInfo details;
        EXPECT_EQ(details.assignChecked(all, typed), code) << typed.toText();
        EXPECT_EQ(details.firstName, typed.firstName.empty() ? "" : "Ann")
            << "taken over before a later field fails";
    }
    UserInfo details;
    // Stored text is read leniently: an unknown name and an unusable phone number are left out,
    // and the rest is kept.
    EXPECT_TRUE(details.fromStoredText("firstName\tAnn\nphoneNumber\tnone\nage\t9\n"));
    EXPECT_EQ(details.firstName, "Ann");
    EXPECT_EQ(details.phoneNumber, "");
}

// A field of blanks counts as empty. Where all are needed it gives 4 and the old number stays;
// otherwise it clears the number.
TEST(UserInfo, ADetailCanBeRemovedButNotWhereAllAreNeeded) {
    UserInfo details{"Ann", "Lee", "a@mail.example", "1"};
    const UserInfo typed{"Ann", "Lee", "a@mail.example", " "};
    EXPECT_EQ(details.assignChecked(true, typed), 4);
    EXPECT_EQ(details.phoneNumber, "1");
    EXPECT_EQ(details.assignChecked(false, typed), 0);
    EXPECT_EQ(details.phoneNumber, "");
}

TEST(AutoCorrectSettings, TakesWhatItUnderstands) {
    AutoCorrectSettings settings;
    // An entry that isn't understood doesn't stop the ones after it. "pStrength = 60" has blanks
    // around its sign and is not taken, so the value is 80; of two entries for iMaxStrength the
    // later wins; and the empty ones before eDCFMode are skipped.
    settings.parse(
        "bSharpen=F,bLightDiffusion=True,bContrast=yes,eTint=tintcorrect_strongest,eBias=other,"
        "eAggressiveness=X,"
        "pStrength = 60,iContrast=7x,fTintScale=0.25,iMaxStrength=10,iMaxStrength=20,,=1,eDCFMode=DCF_VIVID");
    EXPECT_EQ(settings.bSharpen, 0);
    EXPECT_EQ(settings.bLightDiffusion, 1);
    EXPECT_EQ(settings.bContrast, 0);
    EXPECT_EQ(settings.eTint, 1);
    EXPECT_EQ(settings.eBias, 0);
    EXPECT_EQ(settings.eAggressiveness, 1);
    EXPECT_EQ(settings.pStrength, 80);
    EXPECT_EQ(settings.iContrast, 95);
    EXPECT_EQ(settings.fTintScale, 0.25f);
    EXPECT_EQ(settings.iMaxStrength, 20);
    EXPECT_EQ(settings.eDCFMode, 1);
    settings.parse("");
    EXPECT_EQ(settings.bSharpen, 1) << "each text starts from the defaults";
}

// A rule is a pattern and a replacement with one tab between them, so lines of one or three parts
// are dropped. "Cr" is a rule, but its second part is "(exclude)" plus a carriage return, which is
// not the exact word that excludes a font.
TEST(FontRewriteRules, OnlyLinesOfTwoPartsAreRules) {
    const FontRewriteRules rules =
        FontRewriteRules::parse("Wing\t(exclude)\na\tb\tc\n\nword\nCr\t(exclude)\r\n");
    ASSERT_EQ(rules.size(), 2u);
    EXPECT_EQ(rules[0].pattern, "Wing");
    EXPECT_TRUE(rules[0].excludes());
    EXPECT_FALSE(rules[1].excludes()) << "its carriage return stays";
    EXPECT_TRUE(FontRewriteRules::defaults().front().excludes());
}
