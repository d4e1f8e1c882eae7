/*
 * Writes small packages into a temporary program folder and checks which items, versions and
 * faults the shared store finds in them. A test builds a description with describe(), hands it and
 * the file contents to writePackage(), and has the store read the folder anew, as it learns of new
 * files only then. The store is one object for the whole process, so the fixture gives it another
 * data folder for the suite and empties that after each test. Sealed entries are tested on bytes
 * in memory, without the store.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <wx/dir.h>
#include <wx/ffile.h>
#include <wx/filename.h>
#include <wx/log.h>

#include "engine/core/xmldocument.h"
#include "engine/image/image.h"
#include "engine/image/imagemask.h"
#include "engine/image/magickimage.h"
#include "engine/media/damagedpackage.h"
#include "engine/media/packagelist.h"
#include "engine/media/packagewriter.h"
#include "engine/media/sealedentry.h"
#include "engine/media/store.h"
#include "engine/media/streamitems.h"
#include "engine/settings/programenvironment.h"
#include "engine/values/pageformat.h"

using namespace Ov;
using namespace Ov::Media;
using testing::ElementsAre;

namespace {

using Files = std::map<wxString, std::vector<uint8_t>>;

std::vector<uint8_t> bytesOf(const std::string& text) {
    return {text.begin(), text.end()};
}

std::vector<uint8_t> makePicture(int width, int height, const char* colour = "red") {
    return MagickImage(Magick::Image(Magick::Geometry(width, height), Magick::Color(colour)))
        .writeBlob("PNG");
}

// The items go in as raw XML, so a test can pass faulty ones too. An item without a name of its
// own shows the display name, "My " and the package name.
std::vector<uint8_t> describe(const std::string& name, int version, const std::string& items) {
    return bytesOf("<package><name>" + name + "</name><version>" + std::to_string(version) +
                   "</version><displayName>My " + name + "</displayName><productType>standard</productType>" +
                   "<copyright>© Orvela</copyright><items>" + items + "</items></package>");
}

// Ends with finish() and not finishChecked(), because the tests need packages with broken items,
// without their pictures or without any description.
void writePackage(const wxString& path, const Files& files) {
    PackageWriter writer(path);
    for (const auto& [name, content] : files) writer.add(name, content);
    writer.finish();
}

/// A program folder with packages of our own.
class StoreTest : public testing::Test {
protected:
    // CreateTempFileName() leaves an empty file under the name it found, which has to go before a
    // folder can take that name.
    static void SetUpTestSuite() {
        root = wxFileName::CreateTempFileName("/tmp/orvela-packages-");
        wxRemoveFile(root);
        wxFileName::Mkdir(root + "/Packages", wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
        usualDataDir = ProgramEnvironment::getInstance().getDataDir();
        ProgramEnvironment::getInstance().setDir(ProgramEnvironment::Folder::Data, root);
    }
    static void TearDownTestSuite() {
        ProgramEnvironment::getInstance().setDir(ProgramEnvironment::Folder::Data, usualDataDir);
        wxFileName::Rmdir(root, wxPATH_RMDIR_RECURSIVE);
    }

    // The scan of the emptied folder makes the shared store forget the packages. Otherwise the
    // next test would begin with old ones, which matters where the order of arrival is checked.
    void TearDown() override {
        wxArrayString files;
        wxDir::GetAllFiles(root + "/Packages", &files);
        for (const wxString& file : files) wxRemoveFile(file);
        store.rescanPackages();
    }

    static wxString fileOf(const wxString& name) { return root + "/Packages/" + name + ".qpk"; }

    std::vector<wxString> backgroundNames() const {
        std::vector<wxString> names;
        for (const auto& item : store.getBackgroundItems()) names.push_back(item->reference().package);
        return names;
    }

    static inline wxString root, usualDataDir;
    Store& store = Store::instance();
    wxLogNull quiet;
};

// The packages with this item don't contain the picture: the description alone gets it listed,
// which is enough to test names, versions and order.
const char oneBackground[] = "<background path=\"01_sand.png\"/>";

// The description mixes sound items with four to be passed over: a frame whose rectangle isn't
// made of numbers, a background without a path, a frame with an inner width of 0 and a path that
// leads out of the package. The counts of one background and one frame below show that they cost
// only themselves.
TEST_F(StoreTest, FindsAnItemOfEveryKind) {
    writePackage(
        fileOf("Seasons"),
        {{"meta.xml", describe("Seasons", 3,
                               "<background path='bkg/01_sand.png' pageFormats='LS, XX ,PT'/>"
                               "<image path='star.png' name='Star' category='Stars' sortOrder='10'"
                               " canApplyImageEffects='false'/>"
                               "<graphic path='travel.png'/><xml path='script.xml'/>"
                               "<frame path='Polaroid' innerRect='30,30,60,60' outerRect='0,0,120,150'"
                               " kritter='true'/>"
                               "<pack path='Spring' name='Spring'><item path='star.png'/>"
                               "<item path='pkg://Other/moon.png'/></pack>"
                               "<frame path='Broken' innerRect='many'/><background/>"
                               "<frame path='Flat' innerRect='0,0,0,9' outerRect='0,0,9,9'/>"
                               "<background path='../outside.png'/>")},
         {"bkg/01_sand.png", makePicture(400, 300)},
         {"star.png", makePicture(30, 20)},
         {"star.png@canvas", makePicture(15, 10)},
         {"travel.png", makePicture(5, 5)},
         {"script.xml", bytesOf("<script kind='start'/>")},
         {"Polaroid/frame", makePicture(120, 150)},
         {"Polaroid/frame-2", makePicture(8, 10, "blue")},
         {"Polaroid/mask", makePicture(60, 60, "black")}});
    store.rescanPackages();

    ASSERT_EQ(store.getBackgroundItems().size(), 1u);
    const auto background = store.getBackgroundItems()[0];
    EXPECT_EQ(background->info().name, "My Seasons");
    // The spaces don't matter and the unknown "XX" adds no bit, so "LS, XX ,PT" gives just two
    // orientations.
    EXPECT_EQ(background->info().orientationMask,
              PageFormat::getOrientationMask(1) | PageFormat::getOrientationMask(2));
    const auto preview = store.getImageItem("pkg://Seasons/bkg/01_sand.png")->getImage(Resolution::preview);
    ASSERT_TRUE(preview);
    EXPECT_EQ(preview->width(), 200);
    EXPECT_EQ(preview->height(), 150);

    const auto star = store.getImageItem("pkg://Seasons/star.png");
    ASSERT_TRUE(star);
    EXPECT_EQ(star->info().category, "Stars");
    EXPECT_EQ(star->info().sortOrder, 10);
    EXPECT_FALSE(star->canApplyImageEffects());
    EXPECT_EQ(star->getPixelSize(Resolution::print)->width, 30);
    EXPECT_EQ(star->getPixelSize(Resolution::canvas)->width, 15);

    EXPECT_EQ(store.getGraphicItem("pkg://Seasons/travel.png")->loadImage()->width(), 5);
    EXPECT_EQ(store.getXmlItem("pkg://Seasons/script.xml")->getDocument()->root()->getAttribute("kind"),
              "start");
    // A bare path is completed with the pack's own package, while a full reference stays as it is,
    // even to a package that isn't installed.
    EXPECT_THAT(store.getEmbellishmentPackItem("pkg://Seasons/Spring")->getItems(),
                ElementsAre("pkg://Seasons/star.png", "pkg://Other/moon.png"));

    ASSERT_EQ(store.getFrameItems().size(), 1u);
    const auto frame = store.getFrameItem("pkg://Seasons/Polaroid");
    EXPECT_TRUE(frame->isKritter());
    // The description counts in full-size pixels: 30 / 15 = 2 and 60 / 15 = 4.
    EXPECT_EQ(frame->getInnerRect(FrameItem::fifteenth), OvRect(2, 2, 4, 4));
    EXPECT_EQ(frame->loadFrameImage(FrameItem::sixth)->width(), 20);  // made from the full one
    // At a fifteenth the frame has a file of its own, "frame-2" with 120 / 15 = 8 by 150 / 15 = 10
    // pixels. Opaque blue proves that it was used, and not the red one made smaller.
    EXPECT_EQ(frame->loadFrameImage(FrameItem::fifteenth)->pixels()[0], 0xFF0000FF);
    EXPECT_EQ(frame->loadFrameMask(FrameItem::full)->at(0, 0), 255);

    EXPECT_FALSE(store.getFrameItem("pkg://Seasons/star.png"));
    EXPECT_FALSE(store.getXmlItem("pkg://Seasons/star.png"));
}

// The newest lies in the middle file, so neither the first nor the last wins by chance. Versions
// compare as numbers: as text, "9" would beat "10".
TEST_F(StoreTest, TakesTheNewestVersionOfAPackageWhateverItsFileIsCalled) {
    for (const auto& [file, version] : {std::pair{"A", 9}, {"B", 10}, {"C", 2}})
        writePackage(fileOf(file), {{"meta.xml", describe("Linen", version, oneBackground)}});
    store.rescanPackages();
    EXPECT_EQ(store.getPackageList()->listPackageVersions(), "Linen:10\n");
}

TEST_F(StoreTest, KeepsTheOrderWhenPackagesArrive) {
    const auto install = [&](const char* name, int version) {
        writePackage(fileOf(name), {{"meta.xml", describe(name, version, oneBackground)}});
    };
    install("Linen", 1);
    install("Winter", 1);
    store.rescanPackages();
    EXPECT_THAT(backgroundNames(), ElementsAre("Linen", "Winter"));

    // Autumn is first by name but goes to the end because it came last, and Linen keeps its place
    // although version 2 replaces its file.
    install("Autumn", 1);
    install("Linen", 2);
    store.rescanPackages();
    EXPECT_THAT(backgroundNames(), ElementsAre("Linen", "Winter", "Autumn"));
    EXPECT_EQ(store.getPackageList()->getPackage("Linen")->version, 2);
    EXPECT_EQ(store.getPackageList()->listPackageVersions(), "Autumn:1\nLinen:2\nWinter:1\n");
    // All three packages have an item of this path; the first by name is taken, not the first to
    // arrive.
    EXPECT_EQ(store.getPackageList()->findPackageName("01_sand.png"), "Autumn");
}

TEST_F(StoreTest, OneDamagedPackageCostsOnlyItself) {
    writePackage(fileOf("Good"), {{"meta.xml", describe("Good", 1, oneBackground)}});
    // The name in the description counts, not that of the file, so this is a newer version of
    // Good.
    writePackage(fileOf("Renamed"), {{"meta.xml", describe("Good", 7, oneBackground)}});
    const std::pair<const char*, std::vector<uint8_t>> damaged[] = {
        {"NoDescription", {}},
        {"BadXml", bytesOf("<package><name>")},
        {"NoVersion", bytesOf("<package><name>A</name></package>")},
        {"OddName", describe("../A", 1, "")},
        {"TakenName", describe("res", 1, "")},
    };
    for (const auto& [name, description] : damaged) {
        Files files;
        if (!description.empty()) files["meta.xml"] = description;
        files["other"] = bytesOf("x");
        writePackage(fileOf(name), files);
    }
    // Begins like a zip archive and breaks off. The temporary wxFFile is closed at the end of the
    // statement, so the bytes are written before the store looks.
    wxFFile(fileOf("Cut"), "wb").Write("PK\3\4 and nothing more");

    wxString thrown;
    // The exception comes after the sound packages were taken in, as the checks below show.
    // Without one the name stays empty and the first check fails.
    try {
        store.reloadPackageLists("another partner");
    } catch (const DamagedPackage& package) {
        thrown = package.name;
    }
    EXPECT_EQ(thrown, "BadXml");  // the first by name
    EXPECT_THAT(backgroundNames(), ElementsAre("Good"));
    EXPECT_EQ(store.getPackageList()->getPackage("Good")->version, 7);
    EXPECT_NO_THROW(store.reloadPackageLists("another partner"));
}

TEST_F(StoreTest, TellsWhichReferencesItKnows) {
    writePackage(fileOf("Linen"), {{"meta.xml", describe("Linen", 1, oneBackground)}});
    store.rescanPackages();
    const std::pair<const char*, bool> cases[] = {
        {"pkg://Linen/01_sand.png", true},
        {"pkg://Linen/02_sea.png", false},
        {"pkg://Silk/01_sand.png", false},
        {"file:///etc/passwd", true},
        {"file:///no/such/file", false},
        {"01_sand.png", false},
        {"", false},
    };
    for (const auto& [reference, known] : cases) EXPECT_EQ(store.hasItem(reference), known) << reference;
    // A photo keeps its item while its disk is away.
    EXPECT_TRUE(store.getImageItem("file:///no/such/file"));
    EXPECT_FALSE(store.getImageItem("file:///no/such/file")->getPixelSize(Resolution::print));
}

TEST(SealedEntry, OpensOnlyUnchangedAndUnderItsOwnName) {
    const auto content = bytesOf("a picture");
    const auto sealed = sealEntry("a.png", content);
    EXPECT_EQ(openSealedEntry("a.png", sealed), content);
    EXPECT_FALSE(openSealedEntry("b.png", sealed));
    // Flips the lowest bit of one byte after the other, so that no part of the sealed entry may go
    // unchecked.
    for (size_t i = 0; i < sealed.size(); i++) {
        auto changed = sealed;
        changed[i] ^= 1;
        EXPECT_FALSE(openSealedEntry("a.png", changed)) << i;
    }
    // The cut needs a sealed entry of at least 20 bytes; the content itself has only nine.
    EXPECT_FALSE(openSealedEntry("a.png", {sealed.begin(), sealed.begin() + 20}));
}

}  // namespace
