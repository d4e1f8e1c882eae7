/*
 * Follows a text on its way to the user: it is looked up in tx.dat, its variables are filled in
 * from strings.dat, and arguments then go into its placeholders, provided the translation reads
 * the same ones as the original. PartnerTextVariables keeps both tables once they are read. A
 * change of branding therefore shows only after destroyInstance, which the tests call after each
 * switch or new archive.
 */
#include "engine/settings/partnertextvariables.h"

#include "engine/core/translation.h"
#include "engine/settings/placeholders.h"
#include "engine/settings/translate.h"
#include "partnerfolder.h"

using namespace Ov;

namespace {

/// Puts texts over those of the partner for one test.
class TextOverlay {
public:
    TextOverlay(const std::string& texts, const std::string& variables) {
        load({{"tx.dat", texts}, {"strings.dat", variables}});
    }
    // Runs also when a failed assertion leaves the test early, so the texts never reach the next
    // one.
    ~TextOverlay() { load({}); }

private:
    // Reloads the branding before it drops the instance, because the next instance takes its
    // tables from there.
    static void load(const std::map<wxString, std::string>& files) {
        programFolder().write("res0.zip", files);
        BrandingConfig::getInstance().reloadCustomArchive();
        PartnerTextVariables::destroyInstance();
    }
};

}  // namespace

TEST(PartnerTextVariables, TextsComeFromThePartnersTableAndThenGetTheirVariables) {
    PartnerTextVariables::destroyInstance();
    // The lookup respects case, and a line without a tab translates to an empty text. In the file
    // "\n" and "\t" stand for the characters themselves, while an unknown escape such as "\q"
    // keeps its backslash. Unknown variables stay as they are.
    const std::map<wxString, wxString> expected{
        {"Cancel", "Stop"},
        {"cancel", "cancel"},
        {"Two\nlines", "a\tb\\q"},
        {"Bare", ""},
        {"$partnerCompanyShort", "Bookish"},
        {"$partnerSoftwareRunning", "OrvelaRunning"},  // built in
        {"$nobodyKnows", "$nobodyKnows"},
    };
    for (const auto& [text, translation] : expected) EXPECT_EQ(translate(text), translation) << text;
    EXPECT_EQ(translateText("Cancel"), "Stop") << "lower floors ask the same table";
}

TEST(PartnerTextVariables, BothFilesAreReadAgainAfterASwitch) {
    BrandingConfig::getInstance().switchSoftwareCode("TWO");
    PartnerTextVariables::destroyInstance();
    EXPECT_EQ(translate("Cancel"), "Leave");
    // "TWO" has no strings.dat, so the built-in name shows; nothing read under "ONE" may linger.
    EXPECT_EQ(translate("$partnerCompanyShort"), "Orvela");
    BrandingConfig::getInstance().switchSoftwareCode("ONE");
    PartnerTextVariables::destroyInstance();
    EXPECT_EQ(translate("Cancel"), "Stop");
}

TEST(PartnerTextVariables, ATranslationNeverReadsOtherArgumentsThanTheOriginal) {
    const wxLogNull quiet;
    // The first translation swaps its arguments by position, which is allowed. The second reads
    // one argument too many and the third has "%n", so the originals are used. In the last, the
    // "%" from the value of $shop must not be taken for a placeholder.
    const TextOverlay overlay(
        "Page %d of %s\t%2$s, %1$d\n"
        "Save '%s'?\t%s or %s?\n"
        "Open '%s'?\t%n\n"
        "$shop sells %d books\tAt $shop: %d\n",
        "$shop = \"50% off\"\n");
    EXPECT_EQ(translate("Page %d of %s", 3, wxString("Paris")), "Paris, 3");
    EXPECT_EQ(translate("Save '%s'?", "x"), "Save 'x'?");
    EXPECT_EQ(translate("Open '%s'?", "x"), "Open 'x'?");
    EXPECT_EQ(translate("$shop sells %d books", 3), "At 50% off: 3");
}

TEST(Placeholders, CountByWhatTheyRead) {
    struct Case {
        const char* original;
        const char* translation;
        bool same;
    };
    // What counts is the type and number of the arguments read. Width and flags don't matter, "%g"
    // reads a double as "%.2f" does, and "%*d" reads two integers. A translation is refused if it
    // swaps types without positions, leaves an argument out, mixes both styles or ends in a lone
    // "%".
    const Case cases[] = {
        {"%d %s", "%03i: %-10s", true}, {"%d %s", "%s %d", false},     {"%d", "%ld", false},
        {"%.2f", "%g", true},           {"%*d", "%d", false},          {"%*d", "%2$*1$d", true},
        {"100%% %d", "%d", true},       {"%d", "%d %", false},         {"%d %d", "%1$d", false},
        {"%s %s", "%1$s %s", false},    {"%s %d", "%1$s %2$s", false}, {"", "", true},
    };
    for (const auto& [original, translation, same] : cases) {
        EXPECT_EQ(haveSamePlaceholders(original, translation), same) << original << " | " << translation;
    }
}

TEST(PartnerTextVariables, ProductNamesJoinTheVariables) {
    KeyValueFile names;
    names["$productGenericSingular"] = "book";
    // Adds to the variables that are there: those of strings.dat still answer afterwards.
    PartnerTextVariables::getInstance().setVariables(names);
    EXPECT_EQ(translate("Your $productGenericSingular"), "Your book");
    EXPECT_EQ(PartnerTextVariables::getInstance().getVariables().at("$partnerCompanyShort"), "Bookish");
}
