/*
 * Writes small archives into a temporary folder and checks which of them answers for a key or a
 * file. Under the default code res00.zip lies over res.zip and res0.zip over both; other archives
 * are grouped by the software code in their config.dat, and one group is current at a time. The
 * later tests check how the typed getters treat malformed values, and how ResFile reads a single
 * archive, be it an imported or a damaged one.
 */
#include "engine/settings/brandingconfig.h"

#include "partnerfolder.h"

using namespace Ov;

namespace {

// Writes two kinds of keys: "shared", whose value tells which layer won, and one named after the
// layer, which shows that the keys of lower layers remain. config("B", "override") gives shared =
// "override" and override = "own".
std::string config(const std::string& code, const std::string& shared) {
    return "softwareCode = \"" + code + "\"\nshared = \"" + shared + "\"\n" + shared + " = \"own\"\n";
}

}  // namespace

// Even without an archive the list of codes has one entry, so callers needn't handle an empty
// list.
TEST(BrandingConfig, WithoutArchivesEveryKeyHasItsDefault) {
    const TestFolder folder;
    const BrandingConfig branding(folder.path);
    EXPECT_EQ(branding.getInt("any", 7), 7);
    EXPECT_EQ(branding.getSoftwareCodes(), std::vector<wxString>{""});
    wxString text;
    EXPECT_FALSE(branding.readTextFile("tx.dat", text));
}

// The bytes show where each variant came from. For "a" both files are in res.zip, which gives 1.
// For "b" the plain file comes from res00.zip, which has no variant, and the 2 beneath must not be
// used, as it belongs to another picture. For "c" res00.zip has both, which gives 4, and "d" is
// nowhere.
TEST(BrandingConfig, AVariantComesOnlyFromTheArchiveOfItsFile) {
    const TestFolder folder;
    folder.write("res.zip",
                 {{"a", "ours"}, {"a@2x", "1"}, {"b", "ours"}, {"b@2x", "2"}, {"c", "ours"}, {"c@2x", "3"}});
    folder.write("res00.zip", {{"b", "theirs"}, {"c", "theirs"}, {"c@2x", "4"}});
    const BrandingConfig branding(folder.path);
    std::string found;
    for (const wxString name : {"a", "b", "c", "d"}) {
        std::vector<uint8_t> bytes;
        found += branding.readVariant(name, name + "@2x", bytes) ? char(bytes.at(0)) : '-';
    }
    EXPECT_EQ(found, "1-4-");
}

// Tables are merged entry by entry, unlike other files, where the topmost one is taken whole. "$a"
// therefore survives from res.zip although res00.zip has a strings.dat too.
TEST(BrandingConfig, AShortTableReplacesSingleEntries) {
    const TestFolder folder;
    folder.write("res.zip", {{"strings.dat", "$a = \"ours\"\n$b = \"ours\""}});
    folder.write("res00.zip", {{"strings.dat", "$b = \"theirs\""}});
    const KeyValueFile names(BrandingConfig(folder.path).readTable("strings.dat"));
    EXPECT_EQ(names.at("$a") + " " + names.at("$b"), "ours theirs");
}

TEST(BrandingConfig, LaterLayersWinUnderTheDefaultCodeOnly) {
    const TestFolder folder;
    folder.write("res.zip", {{"config.dat", config("A", "base")}, {"x.txt", "base"}, {"y.txt", "base"}});
    folder.write("res00.zip", {{"config.dat", config("B", "override")}, {"x.txt", "override"}});
    folder.write("res0.zip", {{"config.dat", config("", "custom")}, {"x.txt", "custom"}});
    folder.write("res-1.zip", {{"config.dat", config("C", "first")}});
    folder.write("res-2.zip", {{"config.dat", config("C", "second")}});
    folder.write("res-3.zip", {{"config.dat", "no code"}});
    BrandingConfig branding(folder.path);

    // The overlay's code names the archive it lies over.
    EXPECT_EQ(branding.getSoftwareCode(), "B");
    // "A" is gone because "B" took its place, "C" is listed once for its two archives, and the
    // archive without a code adds nothing.
    EXPECT_EQ(branding.getSoftwareCodes(), (std::vector<wxString>{"B", "C"}));
    EXPECT_EQ(branding.getString("shared", ""), "custom");
    for (const char* layer : {"base", "override", "custom"}) EXPECT_EQ(branding.getString(layer, ""), "own");
    wxString text;
    EXPECT_TRUE(branding.readTextFile("x.txt", text));
    EXPECT_EQ(text, "custom");
    EXPECT_TRUE(branding.readTextFile("y.txt", text));
    EXPECT_EQ(text, "base");
    // A picture that can't be decoded gives way to the one beneath.
    const auto isBase = [](const std::vector<uint8_t>& bytes) { return bytes.front() == 'b'; };
    // The topmost x.txt begins with "c" and the next with "o", so the predicate refuses both and
    // the search ends at "base".
    EXPECT_TRUE(branding.findFile("x.txt", isBase));
    EXPECT_FALSE(branding.findFile("z.txt", isBase));
    EXPECT_TRUE(branding.hasOverrideFile("x.txt"));
    EXPECT_FALSE(branding.hasOverrideFile("y.txt"));

    EXPECT_TRUE(branding.switchSoftwareCode("C"));
    // Of two archives with the same code the later name wins, here res-2.zip.
    EXPECT_EQ(branding.getString("shared", ""), "second");
    // The layers of the default code no longer answer, neither for keys nor for files.
    EXPECT_EQ(branding.getString("custom", "none"), "none");
    EXPECT_FALSE(branding.readTextFile("x.txt", text));
    // The time of a file is found even so: x.txt exists just in archives of the default code,
    // while "C" is current.
    EXPECT_TRUE(branding.getFileTime("x.txt").IsValid());
    EXPECT_FALSE(branding.getFileTime("z.txt").IsValid());
    EXPECT_FALSE(branding.switchSoftwareCode("D"));
    EXPECT_EQ(branding.getSoftwareCode(), "C");

    // The key that was "second" under "C" now comes from the new res0.zip, so a reload brings the
    // custom layer into force even when another code was current.
    folder.write("res0.zip", {{"config.dat", "shared = \"imported\"\n"}});
    branding.reloadCustomArchive();
    EXPECT_EQ(branding.getString("shared", ""), "imported");
}

TEST(BrandingConfig, MalformedValuesGiveWhatTheirTypeSays) {
    const TestFolder folder;
    const std::string lines = R"config(true = "true"
True = "True"
px = "12px"
blank = " -3"
word = "px"
huge = "99999999999"
half = " 0.5"
comma = "0,5"
halfBlank = "0.5 "
colour = "#1A2b3C"
deep = "0xabg rgb(1A2B3C4D)"
short = "fff"
empty = ""
rect = "1, 2,3.5,4"
rect3 = "1,2,3"
list = "1.5,,x,2 ,3,"
mask = "window.png|1,2,3,4"
mask3 = "window.png|1,2,3"
maskx = "window.png|1,2,3,x"
maskBars = "a|b|c"
)config";
    folder.write("res.zip", {{"config.dat", lines}});
    const BrandingConfig branding(folder.path);
    EXPECT_TRUE(branding.getBool("true", false));
    // A text other than "true" is false and does not fall back to the default. An empty text does,
    // as if the key were absent.
    EXPECT_FALSE(branding.getBool("True", true));
    EXPECT_TRUE(branding.getBool("empty", true));

    // getInt takes a leading number and ignores what follows it. A number too large for an int
    // gives the default and is not cut down.
    EXPECT_EQ(branding.getInt("px", 7), 12);
    EXPECT_EQ(branding.getInt("blank", 7), -3);
    EXPECT_EQ(branding.getInt("word", 7), 7);
    EXPECT_EQ(branding.getInt("huge", 7), 7);

    // getDouble is stricter than getInt: blanks may stand before the number, but anything after
    // it, even one blank, gives the default.
    EXPECT_EQ(branding.getDouble("half", 7), 0.5);
    EXPECT_EQ(branding.getDouble("comma", 7), 7);
    EXPECT_EQ(branding.getDouble("halfBlank", 7), 7);

    const OvColour red(255, 0, 0);
    EXPECT_EQ(branding.getColour("colour", red), OvColour(0x1a, 0x2b, 0x3c));
    // The first run of six hex digits counts. In "0xabg rgb(1A2B3C4D)" the earlier runs are too
    // short, and the 4D at the end is ignored.
    EXPECT_EQ(branding.getColour("deep", red), OvColour(0x1a, 0x2b, 0x3c));
    EXPECT_EQ(branding.getColour("short", red), red);

    const OvRect fallback(9, 9, 9, 9);
    EXPECT_EQ(branding.getParsedValue("rect", fallback), OvRect(1, 2, 3.5, 4));
    // Three numbers give the whole default; they are not mixed with its fourth.
    EXPECT_EQ(branding.getParsedValue("rect3", fallback), fallback);

    // Numeric lists drop each part that isn't a number as a whole: the empty one, "x", and "2 "
    // for its trailing blank. The integer list also drops 1.5, where getInt would take the 1. The
    // text list trims "2 " and keeps the empty part in the middle, but not the one after the last
    // comma.
    EXPECT_EQ(branding.getDoubleList("list", {}), (std::vector<double>{1.5, 3}));
    EXPECT_EQ(branding.getIntList("list", {}), std::vector<int32_t>{3});
    EXPECT_EQ(branding.getStringList("list", {}), (std::vector<wxString>{"1.5", "", "x", "2", "3"}));
    EXPECT_EQ(branding.getDoubleList("none", {8}), std::vector<double>{8});

    EXPECT_EQ(branding.getMaskSpec("mask", {}).rect, OvRect(1, 2, 3, 4));
    EXPECT_EQ(branding.getMaskSpec("mask", {}).label, "window.png");
    for (const char* key : {"mask3", "maskx", "maskBars", "none"}) {
        EXPECT_FALSE(branding.getMaskSpec(key, {}).valid) << key;
    }
}

// The first line of config.dat marks the archive as imported. Its creatorMode is then ignored, and
// the one key left is made from the presence of a logo file. The byte order mark at the start of
// the text is not handed on.
TEST(ResFile, AnImportedBrandingBringsPicturesButNoKeys) {
    const TestFolder folder;
    const std::string signature = "ORVELA-CUSTOM-BRANDING-1\n";
    folder.write("res0.zip",
                 {{"config.dat", signature + "creatorMode = \"true\"\n"}, {"logo.txt", "\xEF\xBB\xBFé"}});
    const ResFile archive(folder.path + "/res0.zip");
    EXPECT_EQ(archive.getConfig().size(), 1u);
    EXPECT_EQ(archive.getConfig().at("hasCustomLogo"), "true");
    wxString text;
    EXPECT_TRUE(archive.readText("logo.txt", text));
    EXPECT_EQ(text, wxString::FromUTF8("é"));

    std::map<wxString, std::string> pictures;
    for (const char* name :
         {"cover-centre-back.png", "cover-flap-front.png", "cover-flap-back.png", "preview.png"}) {
        // Checked before the next picture is added, so the archive is refused with none, one, two
        // and three of them. At first it holds the signature, which is not enough; in the end the
        // four pictures suffice without it.
        EXPECT_FALSE(isCustomBrandingFile(folder.path + "/res0.zip")) << name;
        pictures[name] = "a picture";
        folder.write("res0.zip", pictures);
    }
    EXPECT_TRUE(isCustomBrandingFile(folder.path + "/res0.zip"));
    EXPECT_FALSE(isCustomBrandingFile(folder.path + "/missing.zip"));
}

TEST(ResFile, AFileWithAWrongChecksumIsNotHandedOut) {
    const wxLogNull quiet;
    const TestFolder folder;
    const std::string content(1000, 'a');
    {
        // Declared before the zip stream and so destroyed after it: the zip stream writes its
        // directory on destruction and needs the file open. The block ends before the archive is
        // read.
        wxFFileOutputStream file(folder.path + "/res.zip");
        wxZipOutputStream zip(file, 0);  // stored, so that a changed byte changes nothing but the content
        zip.PutNextEntry("data.txt");
        zip.Write(content.data(), content.size());
    }
    // Opens the archive anew at each call, so that it sees the changes made to the file in
    // between.
    const auto read = [&] {
        std::vector<uint8_t> bytes;
        return ResFile(folder.path + "/res.zip").loadBlob("data.txt", bytes) ? bytes.size() : 0;
    };
    EXPECT_EQ(read(), content.size());
    wxFFile file(folder.path + "/res.zip", "r+b");
    // The entry's header is far shorter than 500 bytes and its content is 1000 long, so the
    // changed byte lies in the content. Name and size still fit; the checksum alone gives it away.
    file.Seek(500);
    file.Write("b", 1);
    file.Close();
    EXPECT_EQ(read(), 0u);
    wxFFile(folder.path + "/res.zip", "wb").Write("no zip file");
    EXPECT_EQ(read(), 0u);
}
