/*
 * Drives the settings singleton through keys that setBrandingKeys writes into the res0.zip of a
 * shared test folder, and checks what the getters make of them. The branding and the singletons
 * are shared by all tests of the program, so a test that lays keys also ends by laying none, and a
 * test that switches the software code goes back to "ONE". The last test reads the same getters
 * from several threads while the main thread switches codes and destroys the instances under them.
 */
#include "engine/settings/appsettings.h"

#include <atomic>
#include <thread>

#include "engine/core/textexception.h"
#include "engine/settings/fixedkeys.h"
#include "engine/settings/partnertextvariables.h"
#include "partnerfolder.h"

using namespace Ov;

namespace {

// Asks for the instance at each use, so that no caller holds a reference across the
// destroyInstance calls of the last test.
AppSettings& settings() {
    return AppSettings::getInstance();
}

const PageFormat portraitA4(PageFormat::portrait, 2);
const PageFormat landscapeA4(PageFormat::landscape, 2);

}  // namespace

// The last part of a key is the side. Page 7 is odd and takes side 1, for which there is just the
// general key, so its lead value is 5; page 8 is even and takes side 2, where Photobook has a key
// of its own, so it is 6.
TEST(ProductKeys, MarginsFallBackToThoseOfEveryProduct) {
    setBrandingKeys({{"margin.PT.A4.1", "5|all,1,1,1,1"}, {"Photobook.margin.PT.A4.2", "6|own,2,2,2,2"}});
    const auto lead = [](int page) {
        return settings().getMargins("Photobook", page, portraitA4)->getLeadValue();
    };
    EXPECT_EQ(lead(1), 5);
    EXPECT_EQ(lead(7), 5);
    EXPECT_EQ(lead(8), 6);
    // A negative page gets 0, although it is odd and side 1 has a table.
    EXPECT_EQ(lead(-3), 0);
    // Side 2 has a table for Photobook but no general one. A Diary therefore gets a table without
    // records and not a null pointer, which the arrow here relies on.
    EXPECT_EQ(settings().getMargins("Diary", 2, portraitA4)->records.size(), 0u);

    setBrandingKeys({{"margin.PT.A4.1", "9"}});
    EXPECT_EQ(lead(1), 9) << "kept tables follow the branding";
    setBrandingKeys({});
}

// Three cases: the key for A4LS is well formed and replaces the built-in mask; the one for A4SQ
// has three numbers instead of four, so the built-in rectangle stays; the one for A4PT is well
// formed, but there is no built-in mask to change, so the result is invalid.
TEST(ProductKeys, APartnerChangesTheBuiltInMasksButAddsNone) {
    setBrandingKeys({{"FlushMount.mask.A4LS.0", "label|1,2,3,4"},
                     {"FlushMount.mask.A4SQ.0", "label|1,2,3"},
                     {"FlushMount.mask.A4PT.0", "label|1,2,3,4"}});
    const auto mask = [](const PageFormat& format) {
        return settings().getMask(0, "FlushMount", format, "A4");
    };
    EXPECT_EQ(mask(landscapeA4).rect, OvRect(1, 2, 3, 4));
    EXPECT_EQ(mask(PageFormat(PageFormat::square, 2)).rect, OvRect(108, 96, 100, 100));
    EXPECT_FALSE(mask(portraitA4).valid);
    setBrandingKeys({});
}

// The key with the cover's name goes before that of the product: PLC has "no", which counts as
// false and is not passed over in favour of the product's "true". DustJacket2 has no key and
// follows the product; Diary has neither and gets false.
TEST(ProductKeys, SpineTextIsExportedAsTheCoverOrElseTheProductSays) {
    setBrandingKeys({{"Photobook.exportSpineText", "true"}, {"Photobook.exportSpineText.PLC", "no"}});
    EXPECT_TRUE(settings().getExportSpineText("Photobook", "DustJacket2"));
    EXPECT_FALSE(settings().getExportSpineText("Photobook", "PLC"));
    EXPECT_FALSE(settings().getExportSpineText("Diary", "PLC"));
    setBrandingKeys({});
}

// Several entries name OLD, and the later one that ends in Y must not win. The entry for SHORT has
// two parts instead of three and still gives a code, "ONE", which is the current one here.
TEST(AppSettings, ProjectsSayWhichSoftwareCodeToSwitchTo) {
    setBrandingKeys({{"softwareSwitchingCodes", "TWO,OLD,X|ONE,OLD,TWO|ONE,OLD,Y|ONE,SHORT"}});
    EXPECT_EQ(settings().getSoftwareSwitchingCodes("OLD"), "TWO");
    EXPECT_EQ(settings().getSoftwareSwitchingCodes("SHORT"), "ONE");
    setBrandingKeys({});
}

// Blanks are cut on both sides of a comma or bar, and the blank part after the last comma of
// productsList does not become a fourth product. The export codes come back as a set, so their
// order in the key has no effect.
TEST(AppSettings, ListsMayHaveBlanksAtTheirCommas) {
    setBrandingKeys({{"productsList", "Photobook, Calendar::MonthPerPage , Diary, "},
                     {"Diary.coverExportCodes", " F4, B4"},
                     {"softwareSwitchingCodes", "TWO, OLD, X | ONE, OLD, TWO"}});
    EXPECT_EQ(settings().getProductsList(),
              (std::vector<wxString>{"Photobook", "Calendar::MonthPerPage", "Diary"}));
    EXPECT_EQ(settings().getCoverExportCodes("Diary"), (std::set<wxString>{"B4", "F4"}));
    EXPECT_EQ(settings().getSoftwareSwitchingCodes("OLD"), "TWO");
    setBrandingKeys({});
}

TEST(AppSettings, ASwitchTellsContentFirstAndProductsEvenWhenContentFails) {
    static std::vector<wxString> told;  // listeners stay until the program ends
    static bool fails = true;
    // Registered before the content listener but told after it, so the stage decides the order and
    // not the registration. It also records the creator mode, which "TWO" alone switches on: the
    // new code must already be in force when listeners run.
    settings().onSoftwareCodeSwitch(AppSettings::SwitchStage::products, [](const wxString& code) {
        told.push_back("products " + code + (settings().getCreatorMode() ? " creator" : ""));
    });
    settings().onSoftwareCodeSwitch(AppSettings::SwitchStage::content, [](const wxString& code) {
        told.push_back("content " + code);
        if (fails) throw TextException("Frames");
    });
    // The exception of the content listener reaches the caller, but not before the products
    // listener has been told.
    EXPECT_THROW(settings().setSoftwareCode("TWO"), TextException);
    EXPECT_EQ(told, (std::vector<wxString>{"content TWO", "products TWO creator"}));
    // The listener stays registered, so it must stop throwing before the code is switched again,
    // here and in the last test.
    fails = false;

    told.clear();
    const wxLogNull quiet;
    // An unknown code leaves the current one in place and tells nobody.
    settings().setSoftwareCode("unknown");
    EXPECT_TRUE(told.empty());
    EXPECT_EQ(settings().getSoftwareCode(), "TWO");
    settings().setSoftwareCode("ONE");
}

TEST(AppSettings, FoldersBearTheSoftwaresNameAndCode) {
    KeyValueFile name;
    name["$partnerSoftware"] = "Bookish";
    PartnerTextVariables::getInstance().setVariables(name);
    const wxString documents = ProgramEnvironment::getInstance().getDocumentsDir();
    EXPECT_EQ(settings().getUserTemplatesDir(), documents + "/Bookish/Templates");
    PartnerTextVariables::destroyInstance();

    const wxString packages = programFolder().path + "/Packages";
    EXPECT_EQ(settings().getPackagesDir(), packages);
    // The code is appended to the folder's name if such a folder exists; otherwise the plain name
    // is used.
    wxFileName::Mkdir(packages + "ONE");
    EXPECT_EQ(settings().getPackagesDir(), packages + "ONE");
    wxFileName::Rmdir(packages + "ONE");
}

// Thirty hex digits make the fifteen bytes that the built-in key has, each 0xaa. Thirty-two digits
// give a wrong length and "x" is no hex digit, so both leave the built-in key in use. That one is
// read first, while no branding key hides it.
TEST(FixedKeys, ThePartnersOwnIsTakenWhenItHasTheLength) {
    const wxLogNull quiet;
    const std::vector<uint8_t> builtIn = getFixedKey(FixedKey::Template);
    EXPECT_EQ(builtIn.size(), 15u);
    setBrandingKeys({{"key.template", std::string(30, 'a')}});
    EXPECT_EQ(getFixedKey(FixedKey::Template), std::vector<uint8_t>(15, 0xaa));
    for (const std::string& unusable : {std::string(32, 'a'), std::string(30, 'x')}) {
        setBrandingKeys({{"key.template", unusable}});
        EXPECT_EQ(getFixedKey(FixedKey::Template), builtIn);
    }
    setBrandingKeys({});
}

TEST(AppSettings, WorkersReadWholeValuesWhileTheSoftwareCodeIsSwitched) {
    setBrandingKeys({{"margin.LS.A4.0", "5|cover,1,2,3,4"}});
    std::atomic<bool> done = false;
    std::atomic<int> wrong = 0;
    std::vector<std::thread> workers;
    for (int i = 0; i < 4; ++i) {
        workers.emplace_back([&] {
            while (!done) {
                const wxString text = PartnerTextVariables::translate("Cancel");
                const size_t margins = settings().getMargins("Photobook", 0, landscapeA4)->records.size();
                // All workers store the same value, so true is the right answer whichever of them
                // wrote last.
                settings().setStartTabOption("option", true);
                // "Stop" belongs to "ONE" and "Leave" to "TWO". An untranslated "Cancel" would
                // mean that a worker had seen a table before it was filled.
                const bool whole = (text == "Stop" || text == "Leave") && margins <= 1 &&
                                   settings().getStartTabOption("option", false) &&
                                   settings().getBorderColour() == OvColour(21, 85, 151) &&
                                   settings().getFontRewrites().size() == 1 &&
                                   !settings().getLibraryPanelTextStyle().face.empty();
                if (!whole) ++wrong;
            }
        });
    }
    // Odd rounds choose "ONE", so the last round, 199, leaves the code that other tests expect.
    for (int i = 0; i < 200; ++i) {
        settings().setSoftwareCode(i % 2 ? "ONE" : "TWO");
        AppSettings::destroyInstance();
        PartnerTextVariables::destroyInstance();
        BrandingConfig::getInstance().reloadCustomArchive();
    }
    // Must come before the joins, since the workers loop until they see it. Nothing may leave the
    // test between their start and the joins: destroying a std::thread that can still be joined
    // ends the program.
    done = true;
    for (std::thread& worker : workers) worker.join();
    EXPECT_EQ(wrong, 0);
    setBrandingKeys({});
}
