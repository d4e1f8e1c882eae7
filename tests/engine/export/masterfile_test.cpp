// What the lab finds in a Master File, and the customer in the proof.
#include "engine/core/texts.h"
#include "engine/export/exporting.h"
#include "engine/export/exportpaths.h"
#include "engine/export/finalpagesdocument.h"
#include "engine/export/metadataprocessor.h"
#include "engine/export/pipeline.h"
#include "engine/export/signedmeta.h"
#include "engine/export/useditemsprocessor.h"
#include "engine/image/colourprofilestore.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/testbook.h"
#include "engine/settings/fixedkeys.h"
#include "engine/settings/uservarswx.h"
#include "engine/text/pagetext.h"
#include "support/flushedfiles.h"

using namespace Ov;
using namespace Ov::Export;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;

namespace {

class MasterFile : public Exporting {
protected:
    std::string entries() const {
        // Sorting by bytes puts capitals first whatever the locale, so Trip.qbk leads; each name,
        // the last too, ends with a space.
        return runTool("unzip -Z1 " + quoted(masterFile()) + " | LC_ALL=C sort | tr '\\n' ' '");
    }
    // A description that cannot be read or whose signature fails has no value, and value() then
    // throws and ends the test.
    wxString meta(const char* key) const { return readSignedMeta(masterFile()).value()[key]; }
    Image thumbnail(const std::string& name) const {
        const std::string jpeg = entry(name);
        MagickImage image;
        image.readBlob(jpeg.data(), jpeg.size());
        return Image(image);
    }
};

struct Watcher : ExportObserver {
    void showProgress(int done, int total) override { steps.emplace_back(done, total); }
    void showPagesInProgress(const wxString& text) override { lastText = text; }
    void showPreview(const Image& page, const wxString& text) override {
        // Only the previews are guarded. The map sorts them by their text, so the order in which
        // pages arrive does not matter to a test.
        const std::lock_guard lock(mutex);
        previews[text] = page;
    }
    std::vector<std::pair<int, int>> steps;
    wxString lastText;
    std::mutex mutex;
    std::map<wxString, Image> previews;
};

/// As a booklet is, but another product.
class StapledBook : public TestBook {
public:
    // Must name this class: a copy of the base would answer the two questions below as TestBook
    // does.
    std::unique_ptr<Base> clone() const override { return std::make_unique<StapledBook>(*this); }
    bool hasCover() const override { return false; }
    bool hasCoverAmongPages() const override { return true; }
};

}  // namespace

TEST_F(MasterFile, HoldsTheEntriesOfItsProduct) {
    const std::pair<const char*, std::string> cases[] = {
        {"Photobook",
         "Trip.qbk c000.jpg cover.qbp exportlog.txt items.xml meta.txt p000.jpg p001.jpg p002.jpg "
         "pages.qbp "},
        {"GiftCard::SquareTopBound",
         "Trip.qbk exportlog.txt items.xml meta.txt p000.jpg p001.jpg p002.jpg p003.jpg pages.qbp "},
        {"CoverOnly::StationeryCoverOnly", "Trip.qbk cover.qbp exportlog.txt items.xml meta.txt p000.jpg "},
        {"Booklet",
         "Trip.qbk exportlog.txt items.xml meta.txt p000.jpg p001.jpg p002.jpg p003.jpg p004.jpg p005.jpg "
         "p006.jpg p007.jpg p008.jpg pages.qbp "}};
    for (const auto& [product, names] : cases) {
        start(product);
        mustExport();
        EXPECT_THAT(FlushedFiles::namesIn(m_folder.utf8_string()),
                    IsSupersetOf({"Trip MASTER.qbf", "Trip PROOF.pdf"}));
        EXPECT_EQ(entries(), names + "warning.txt ");
        runTool("unzip -tq " + quoted(masterFile()));
        EXPECT_TRUE(entry("Trip.qbk") == readFile(m_project->getFilePath()));
    }
    // The booklet: its front comes first, and its back last.
    EXPECT_TRUE(entry("p000.jpg") == entry("p001.jpg"));
    // m_project is still the Booklet of the last case. Its file opens with the swatch page, so the
    // eight pages take 2 to 9: first project pages 2 to 8, then page 1.
    EXPECT_THAT(textOf(part("pages"), 2), HasSubstr("on page 2"));
    EXPECT_THAT(textOf(part("pages"), 9), HasSubstr("on page 1"));
}

TEST_F(MasterFile, TheBackOfACoverAmongThePagesComesLast) {
    // Page 1 is the back here: of four pages, 2 comes first as the front and 1 is moved to the
    // end. No project or export is needed.
    EXPECT_THAT(getExportOrder(*makeBook(4, StapledBook())), ElementsAre(2, 3, 4, 1));
}

TEST_F(MasterFile, OnlyTheInnerPagesOfABookletAreNumbered) {
    DocType::Base& booklet = start("Booklet").getDocType();
    auto numbering = booklet.getPageNumbering();
    numbering.enabled = true;
    numbering.preText = "No.";
    booklet.setPageNumbering(numbering);
    mustExport();
    // The print file has one swatch page before the front, the proof none. The front is project
    // page 2, so the second page after that offset is project page 3 and says No. 3; project page
    // 1, the back, comes eighth.
    for (const auto& [pdf, swatches] : {std::pair{part("pages"), 1}, {proof(), 0}}) {
        EXPECT_THAT(textOf(pdf, swatches + 1), Not(HasSubstr("No."))) << "front";
        EXPECT_THAT(textOf(pdf, swatches + 2), HasSubstr("No. 3"));
        EXPECT_THAT(textOf(pdf, swatches + 7), HasSubstr("No. 8"));
        EXPECT_THAT(textOf(pdf, swatches + 8), Not(HasSubstr("No."))) << "back";
    }
}

TEST_F(MasterFile, ItsDescriptionIsCompleteAndSigned) {
    m_customer = UserInfo{"Ada", "Lovelace", "ada@example.org", "555 1234"};
    UserVarsWx::getInstance().setString("/ResellerID", "R7");
    start("Photobook").setTitle(" a b");
    mustExport();
    const std::string text = "unzip -p " + quoted(masterFile()) + " meta.txt";
    // The first word of each line is its key, so this fixes the keys and their order, and a line
    // too many would show.
    EXPECT_EQ(
        runTool(text + " | cut -d' ' -f1 | tr '\\n' ' '"),
        "v PageCount PageFormat PageSize DocType BookSize BookTitle SpineText FirstName LastName Email "
        "PhoneNumber ImageCount ResellerID UniqueID ExportDate Version CoverColour BindingEdge DocType "
        "WrapAroundCover HasMonitorProfile UsingMonitorProfile ExportDuration OperatingSystem SoftwareCode "
        "MemoryInUsePercent PhysicalMemoryTotalMB PhysicalMemoryFreeMB PagingFileTotalMB PagingFileFreeMB "
        "UserAddressSpaceTotalMB UserAddressSpaceFreeMB QBKCreationDate IsPro HasCustomLogo "
        "ExportColourProfile "
        "Covers spineWidthList JPEGQuality DPI ThemeID QuickbookFullPath Packages StartFillMethod "
        "ExportUnicode "
        "CMYKSwatch ");
    // The signature covers every byte after the first line, so that line is cut off before the
    // HMAC is worked out again with the same key.
    const std::string signature =
        runTool(text + " | tail -n +2 | openssl dgst -r -sha1 -mac HMAC -macopt hexkey:" +
                toHex(getFixedKey(FixedKey::MetadataSignature)).utf8_string());
    // SHA-1 gives 20 bytes, or 40 hex digits; with "v = " and the line break that makes 45
    // characters. openssl -r prints the digits first, then a file name.
    EXPECT_EQ(entry("meta.txt").substr(0, 45), "v = " + signature.substr(0, 40) + "\n");
    EXPECT_EQ(meta("Email"), "ada@example.org");
    EXPECT_EQ(meta("Covers"), "L4,S4");
    EXPECT_EQ(meta("DPI"), "72.00");
    EXPECT_THAT(meta("UniqueID").utf8_string(), testing::MatchesRegex("ABX[0-9]{4}"));
    EXPECT_THAT(textOf(part("pages"), 1), HasSubstr(meta("UniqueID").utf8_string()));
}

TEST_F(MasterFile, TellsTheLabShapeAndSizeOfTheProduct) {
    struct Case {
        const char* product;
        PageFormat format;
        ExportSize size;
        const char* told;
    };
    // In these cases the paper size comes from ExportSize, while the word after it goes with the
    // numbers in PageFormat: 1 large, 2 regular, 3 small, and mini for the card's 2, 2.
    const Case cases[] = {
        {"Photobook", {PageFormat::landscape, 1}, ExportSize::a3, "Photobook landscape A3 large left "},
        {"Photobook", {PageFormat::portrait, 2}, ExportSize::a4, "Photobook portrait A4 regular left "},
        {"Scrapbook", {PageFormat::square, 3}, ExportSize::a5, "Scrapbook square A5 small left "},
        {"GiftCard::LandscapeTopBound",
         {PageFormat::landscape, 2, 2},
         ExportSize::a6,
         "GiftCard::LandscapeTopBound landscape A4 mini top "},
    };
    for (const auto& [product, format, size, told] : cases) {
        OvDoc& project = start(product, format);
        project.setExportSize(size);
        project.saveAs(m_folder + "/Trip.qbk");
        ExportObserver nobody;
        ExportContext context(project, nobody, false);
        // Runs just the one processor, without drawing a page. Its finish() adds meta.txt, then
        // the archive must be closed and the staged file put in place before meta() can open it.
        MetadataProcessor(context, nullptr).finish();
        context.getArchive().close();
        StagedFile::putInPlace({&context.masterFile});
        std::string shape;
        for (const char* key : {"DocType", "PageFormat", "PageSize", "BookSize", "BindingEdge"})
            shape += meta(key).utf8_string() + " ";
        EXPECT_EQ(shape, told);
    }
}

TEST_F(MasterFile, NoTextOfTheUsersForgesALine) {
    // When a key occurs twice, the later value counts, and the phone number is written after the
    // email, so a second Email line from it would win. PageCount and BookTitle stand in the same
    // relation.
    m_customer = UserInfo{"Ada\r\nIsPro = true", "L", "a@example.org", "1\tEmail = thief@example.org"};
    start("Photobook").bookTitle = "Trip\nPageCount = 1";
    mustExport();
    EXPECT_EQ(meta("BookTitle"), "Trip PageCount = 1");
    EXPECT_EQ(meta("PageCount"), "2");
    EXPECT_EQ(meta("Email"), "a@example.org");
    // IsPro has its own line further down, which would hide a forged one from meta(), so the raw
    // text is searched.
    EXPECT_THAT(entry("meta.txt"), Not(HasSubstr("\nIsPro = true")));
}

TEST_F(MasterFile, AChangedDescriptionIsRefused) {
    // Of a key given twice the later value counts, c@d here, and a line without an equals sign
    // gives a key with an empty value.
    const wxString path = m_folder + "/a.qbf", text = signMetaText("Email =  a@b \r\nEmail = c@d\nFlag\n");
    const auto read = [&](const wxString& name, const wxString& content) {
        ExportArchive archive(path, path);
        archive.addText(name, content);
        archive.close();
        return readSignedMeta(path);
    };
    EXPECT_EQ(read("meta.txt", text), (MetaValues{{"Email", "c@d"}, {"Flag", ""}}));
    // One space more breaks the signature; the same signed text under a folder is not found; a
    // file that does not exist gives no value, not an exception.
    EXPECT_FALSE(read("meta.txt", text + " "));
    EXPECT_FALSE(read("in/meta.txt", text));
    EXPECT_FALSE(readSignedMeta(m_folder + "/none.qbf"));
}

TEST_F(MasterFile, NamesInAnyScriptArriveWhole) {
    const wxString name = wxString::FromUTF8("Ταξίδι 旅 100%s");
    start("Photobook").setTitle(name);
    // The folder ends in .qbk too and the file in .QBK: only the file's own ending may go,
    // whatever its case, so the proof is a.qbk/NAME PROOF.pdf. The %s would show wherever the name
    // is used as a format.
    std::filesystem::create_directory(m_folder.utf8_string() + "/a.qbk");
    m_project->saveAs(m_folder + "/a.qbk/" + name + ".QBK");
    const std::string saved = readFile(m_project->getFilePath());
    mustExport();
    EXPECT_EQ(proof(), m_folder + "/a.qbk/" + name + " PROOF.pdf");
    EXPECT_TRUE(readFile(m_project->getFilePath()) == saved);
    EXPECT_EQ(meta("BookTitle"), name);
    EXPECT_THAT(textOf(part("pages"), 1), HasSubstr("Ταξίδι"));
    const std::string zip = readFile(masterFile());
    const size_t stored = zip.rfind(name.utf8_string() + ".QBK");
    ASSERT_NE(stored, zip.npos);
    // A directory header has 46 bytes before the name, with its flags at offsets 8 and 9, low byte
    // first. UTF-8 is bit 11, or 0x0800, and so the 8 in the byte at offset 9.
    EXPECT_TRUE(zip[stored - 46 + 9] & 8) << "the directory says that the name is UTF-8";
}

TEST_F(MasterFile, CountsWhatComesFromPackages) {
    const auto png = MagickImage(photos::draw(60, 40)).writeBlob("PNG");
    installPackage("background", {{"star.png", {png.begin(), png.end()}}});
    // 60 pixels across 60 mm are 25.4 dpi, low enough for the warning in the log.
    OvPicture star("pkg://Test/star.png", 60, false);
    star.setEmbellishment(true);
    start("Photobook").getPage(1).addObject(star);
    star.setEmbellishment(false);
    star.setBackground(true);
    m_project->getPage(2).insertObjectAtBottom(star);
    mustExport();
    EXPECT_EQ(
        entry("items.xml"),
        "<items>\n\t<package name=\"Test\" embellishments=\"1\" backgrounds=\"1\" frames=\"0\" />\n</items>");
    EXPECT_EQ(meta("CopyrightText"), "Drawn by the testers");
    EXPECT_THAT(entry("exportlog.txt"),
                HasSubstr("page 2 obj 0 path pkg://Test/star.png DPI warning (DPI 25.40)\n"));
    EXPECT_THAT(entry("exportlog.txt"), HasSubstr("photo001.jpg, no embedded ICC profile, no ICC profile, "
                                                  "RGB, tagging with sRGB, convert to aRGB\n"));
}

TEST_F(MasterFile, NoNameOfAPackageBreaksTheList) {
    OvPage page;
    page.addObject(OvPicture("pkg://Tom & \"Jo\"/star.png", OvRect(0, 0, 40, 30), false));
    start("Photobook").setFilePath(m_folder + "/Trip.qbk");
    ExportObserver nobody;
    ExportContext context(*m_project, nobody, false);
    UsedItemsProcessor items(context);
    items.processPage(1, page);
    items.finish();
    context.getArchive().close();
    StagedFile::putInPlace({&context.masterFile});
    EXPECT_THAT(entry("items.xml"), HasSubstr("name=\"Tom &amp; &quot;Jo&quot;\""));
}

TEST_F(MasterFile, TheProfileMayFollowThePhotos) {
    brand("exporterColourProfile = \"photos\"\n");
    const auto adobe = ColourProfileStore::instance().getSharedProfile(ColourProfileStore::adobeRGB);
    photos::save(m_scratch + "/adobe.jpg", photos::makeJpeg({.profile = adobe->profileData}));
    start("Generic::MouseMat");  // with four photos in sRGB
    // The added pictures pile up on one page: 4 in sRGB against 3 keeps sRGB, and one more makes
    // it 4 against 4, where AdobeRGB wins the tie.
    for (const auto& [added, chosen] : {std::pair{3, "sRGB"}, {1, "AdobeRGB"}}) {
        for (int i = 0; i < added; ++i)
            m_project->getPage(1).addObject(OvPicture("file://" + m_scratch + "/adobe.jpg", 20, false));
        mustExport();
        EXPECT_EQ(meta("ExportColourProfile"), chosen);
    }
}

TEST_F(MasterFile, ResolutionAndQualityStayWithinReason) {
    UserVarsWx::getInstance().setInt("/SlopeCoefficient", -5);
    start("Generic::MouseMat");
    // Stored numbers outside the range move to its nearest end: a quality of -8 becomes 1 and 4000
    // becomes 100, while the resolution of -5 comes out as 72 dpi.
    for (const auto& [stored, quality] : {std::pair{-8, "1"}, {4000, "100"}}) {
        UserVarsWx::getInstance().setInt("/DynamicLifter", stored);
        mustExport();
        EXPECT_EQ(meta("DPI"), "72.00");
        EXPECT_EQ(meta("JPEGQuality"), quality);
    }
}

TEST_F(MasterFile, ClosingPagesMakeWholeLeaves) {
    const auto numbers = [](const char* product, int pages) {
        return closingPageNumbers(*samples::makeProduct(product, {}), pages);
    };
    // These Photobook counts get at least two pages and end even: 20 + 2 = 22, 21 + 3 = 24, 17 + 3
    // = 20.
    EXPECT_THAT(numbers("Photobook", 20), ElementsAre(21, 22));
    EXPECT_THAT(numbers("Photobook", 21), ElementsAre(22, 23, 24));
    EXPECT_THAT(numbers("Photobook", 17), ElementsAre(18, 19, 20));
    EXPECT_THAT(numbers("FlushMount", 20), ElementsAre(21));
    EXPECT_THAT(numbers("FlushMount", 21), ElementsAre(22, 23));
    // FlushMount ends odd instead: 20 + 1, 21 + 2 and 18 + 3. A number may occur twice, as 20 does
    // here, so the numbers do not serve as unique keys.
    EXPECT_THAT(numbers("FlushMount", 18), ElementsAre(19, 20, 20));
    EXPECT_THAT(numbers("Generic::PromoCard", 2), ElementsAre());
}

TEST_F(MasterFile, SheetsHaveTheirMarksSwatchesAndBarcodes) {
    start("Photobook");
    mustExport();
    const wxString pages = part("pages");
    const OvColour grey(175, 175, 175), paper(255, 255, 255);
    for (const auto& [pdf, number] : {std::pair(pages, 3), {part("cover"), 1}}) {
        const OvRect sheet = sheetOf(pdf, number);
        // Two points near each of the four corners, one 5 mm along and 1 mm down, the other the
        // reverse, must hit the black marks.
        for (const auto& [across, down] : {std::pair(5.0, 1.0), {1.0, 5.0}}) {
            for (const double x : {across, sheet.w - across}) {
                for (const double y : {down, sheet.h - down})
                    EXPECT_THAT(colourAt(pdf, number, {x, y}), IsColourNear(OvColour(0, 0, 0), 10))
                        << x << ", " << y;
            }
        }
    }
    // At the gutter: left on page 1, right on page 2.
    EXPECT_THAT(colourAt(pages, 3, {10, 1}), IsColourNear(grey, 10));
    EXPECT_THAT(colourAt(pages, 3, {297, 1}), IsColourNear(paper, 2));
    EXPECT_THAT(colourAt(pages, 4, {297, 1}), IsColourNear(grey, 10));
    EXPECT_THAT(colourAt(pages, 1, {10, 15}), IsColourNear(OvColour(255, 0, 0), 5));
    EXPECT_THAT(colourAt(pages, 1, {10, 40}), IsColourNear(OvColour(0, 174, 239), 25))
        << "cyan, not its opposite";
    EXPECT_EQ(readBarcodes(pages, 1), "CODE-39:C999999\n");
    EXPECT_EQ(readBarcodes(pages, 22), "CODE-39:C999999\n");
    EXPECT_EQ(readBarcodes(part("cover"), 2), "CODE-39:C999999\n");
}

TEST_F(MasterFile, ACardsBackHasItsBarcodeAndNoPageFollows) {
    OvDoc& card = start("GiftCard::SquareLeftBound");
    Image night(50, 50);
    night.fill(OvColour(10, 10, 30));
    MagickImage(night).write(m_scratch + "/night.png");
    OvPicture photo("file://" + m_scratch + "/night.png", 100, false);
    photo.fitToRect(card.getPageRectRelative(4, true));
    // Under everything else on the page, so the dark picture surrounds the barcode and shows
    // whether the code has white of its own.
    card.getPage(4).insertObjectAtBottom(photo);
    mustExport();
    ASSERT_EQ(countPages(proof()), 4);
    EXPECT_EQ(readBarcodes(proof(), 4), "CODE-39:C999999\n");
    ASSERT_EQ(countPages(part("pages")), 6);
    EXPECT_EQ(readBarcodes(part("pages"), 6), "CODE-39:C999999\n");
    // Ten narrow bars of white lie between photo and code, or a scanner at the press finds no beginning.
    const double box = card.getPageSizeRect(4).w + 2 * sheetMargin - 52.2;
    for (const double x : {0.3, 1.9, 2.9})
        EXPECT_THAT(colourAt(part("pages"), 6, {box + x, 18}), IsColourNear(OvColour(255, 255, 255), 5)) << x;

    // Another partner's cards have three pages to design, and the back is added.
    brand(
        "GiftCard::SquareLeftBound.hasBackPage = \"false\"\n"
        "GiftCard::SquareLeftBound.exportLogoAndBarcodePageInPreviewPDF = \"false\"\n");
    ASSERT_EQ(start("GiftCard::SquareLeftBound").getNrPages(), 3);
    mustExport();
    EXPECT_EQ(readBarcodes(part("pages"), 6), "CODE-39:C999999\n");
}

TEST_F(MasterFile, TheThumbnailsOfCalendarsAndDiariesShowTheirDates) {
    for (const auto& [product, index] : {std::pair("Calendar::MonthPerPage", 1), {"Diary", 3}}) {
        OvPage& page = start(product).getPage(index);
        for (int i = page.getObjectCount() - 1; i >= 0; --i)
            if (!page.getObject(i)->isCalendarObject()) page.deleteObject(i);
        ASSERT_EQ(page.getObjectCount(), 1) << product;
        mustExport();
        const Image shown = thumbnail(index == 1 ? "p001.jpg" : "p003.jpg");
        const std::span pixels(shown.row(0), size_t(shown.width()) * shown.height());
        // Dark means a lowest colour byte below 128; with the other objects deleted, more than 500
        // such pixels stand for the dates.
        EXPECT_GT(std::ranges::count_if(pixels, [](uint32_t pixel) { return (pixel & 0xff) < 128; }), 500)
            << product;
    }
}

TEST_F(MasterFile, OnlyTheProofHasTheWatermark) {
    Image mark(40, 10);
    mark.fill(OvColour(0, 0, 0));
    const auto png = MagickImage(mark).writeBlob("PNG");
    brand("", {{"preview.png", {png.begin(), png.end()}}});
    // Emptied, so that the middle of page 1 is white wherever the black mark is not drawn.
    start("Photobook").getPage(1).flush();
    mustExport();
    EXPECT_THAT(colourAt(proof(), 3, {146, 105}), IsColourNear(OvColour(0, 0, 0), 5));
    EXPECT_THAT(colourAt(proof(), 1, {450, 105}), IsColourNear(OvColour(0, 0, 0), 5));
    EXPECT_THAT(colourAt(part("pages"), 3, {153, 110}), IsColourNear(OvColour(255, 255, 255), 2));
    EXPECT_EQ(thumbnail("p001.jpg").row(210)[297], 0xffffffff);
    EXPECT_THAT(readFile(proof()), HasSubstr("/PageLayout /TwoPageRight"));
    // Cover, instructions, two pages, blank ones up to the minimum, and the back page.
    EXPECT_EQ(countPages(proof()), 22);
    EXPECT_EQ(readBarcodes(proof(), 22), "CODE-39:C999999\n");
}

TEST_F(MasterFile, AProofHasItsProjectsNameAndNoPaperAtItsEdges) {
    const OvColour dark(40, 40, 40);
    Image plain(50, 50);
    plain.fill(dark);
    MagickImage(plain).write(m_scratch + "/dark.png");
    OvDoc& book = start("Photobook");
    book.coverColour = dark;
    book.bookTitle = wxString::FromUTF8("Été");
    OvPicture ground("file://" + m_scratch + "/dark.png", 10, false);
    ground.fillRectTrimmed(book.getPageRectRelative(1, true), true);
    book.getPage(1).addObject(ground);
    mustExport(true);
    EXPECT_THAT(runTool("pdfinfo " + quoted(proof())), HasSubstr("Été"));
    for (const auto& [page, width] : {std::pair{1, 2 * 297 + book.getSpineWidth(0)}, {3, 292.0}}) {
        const OvRect sheet = sheetOf(proof(), page);
        EXPECT_NEAR(sheet.w, width, 0.01);
        EXPECT_NEAR(sheet.h, 210, 0.01);
        // colourAt() looks at squares of 0.2 mm. The floor finds the right edge of the last whole
        // square and 0.1 steps back to its middle: for 292 that is 291.9. A strip of paper there
        // would be white.
        EXPECT_THAT(colourAt(proof(), page, {std::floor(width * 5) / 5 - 0.1, 100}), IsColourNear(dark, 5));
        EXPECT_THAT(colourAt(proof(), page, {100, 209.9}), IsColourNear(dark, 5));
    }
}

TEST_F(MasterFile, TheObserverSeesEveryPageInTrueColoursAndAnEvenGauge) {
    start("Scrapbook").coverColour = OvColour(90, 170, 120);
    samples::placeText(m_project->getPage(0), {100, 100, 100, 10}, "MMMMMMMM");
    Watcher watcher;
    ASSERT_EQ(exportProject(false, &watcher).outcome, ExportResult::done);
    // Each step reports one more than the step before, from 0 to the total, so a total of N takes
    // N + 1 calls.
    for (size_t i = 0; i < watcher.steps.size(); ++i)
        EXPECT_EQ(watcher.steps[i], std::pair(int(i), int(watcher.steps.size()) - 1));
    EXPECT_EQ(watcher.lastText, "Finalising export");
    ASSERT_THAT(watcher.previews,
                ElementsAre(testing::Key("1 of 2"), testing::Key("2 of 2"), testing::Key("Cover")));

    const Image& cover = watcher.previews["Cover"];
    EXPECT_EQ(wxSize(cover.width(), cover.height()), Exporter(*m_project, false).getPreviewSize());
    const uint32_t ground = cover.row(50)[50];
    EXPECT_THAT(
        OvColour(redOf(ground), greenOf(ground), blueOf(ground)),
        IsColourNear(ColourProfileStore::instance().convertColourToMonitor(m_project->coverColour, 1), 2));
    // Thirty pixels across the row of letters: if all equalled the ground, there would be no text.
    EXPECT_NE(std::count(cover.row(225) + 220, cover.row(225) + 250, ground), 30) << "the text is there";
}

TEST_F(MasterFile, TextsAreCleanedForPrint) {
    const auto clean = [](const char* text) {
        return cleanForLayout(wxString::FromUTF8(text)).utf8_string();
    };
    // A tab becomes four spaces, blanks before a line break go, as do the control character and
    // the break at the end; quotes, dash and emoji stay.
    EXPECT_EQ(clean("a\tb \t\n\x01“é”—😀\n"), "a    b\n“é”—😀");
    brand("exportUnicode = \"false\"\n");
    // Without Unicode, curly quotes and the dash become plain ones, é stays, and ÿ and the emoji
    // are dropped.
    EXPECT_EQ(clean("“é”—ÿ😀"), "\"é\"-");
}
