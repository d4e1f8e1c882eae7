// The paper must show what the screen showed: every PDF is drawn by Poppler and held against our own
// renderer.
#include "engine/commands/directedit.h"
#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/dibrenderer/pagepainting.h"
#include "engine/dibrenderer/screenpicture.h"
#include "engine/editing/arranging.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/filling.h"
#include "engine/export/exporting.h"
#include "engine/export/pagecomparison.h"
#include "engine/export/pipeline.h"
#include "engine/media/packagewriter.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/objects/spinetext.h"
#include "engine/platform/screenfigures.h"
#include "engine/settings/appsettings.h"
#include "engine/text/textstylecustom.h"
#include "engine/work/parallel.h"
#include "support/showcase.h"

using namespace Ov;
using namespace Ov::Export;
using namespace Ov::Export::comparison;

namespace {

// ---- The screen

class UncachedPictures : public PictureSource {
    // Reads the file again on each call and keeps nothing, so pictures drawn in parallel share no
    // state here.
    std::shared_ptr<const Image> getImage(const OvPicture& picture, bool) override {
        const auto item = Media::Store::instance().getImageItem(picture.getImageReference().location);
        return withEffects(readForCanvas(picture, *item), picture.imageEffects);
    }
};

/// The page without what the binding hides. As in the proof, a front has the spine beside it, and a window
/// its cover around it.
Image drawScreen(const OvDoc& document, int page, bool isProof) {
    const PageGeometry shown(document, page);
    constexpr int finer = 2;
    const wxSize size(int(shown.width * zoom), int(shown.height * zoom));
    // Drawn at twice the size and reduced at the end, which smooths edges. The height comes from
    // the truncated `size.y`, so that halving it again gives whole pixels.
    CanvasDibRenderer renderer(nullptr, roundHalfUp(shown.width * zoom * finer), size.y * finer, document,
                               page, std::make_shared<UncachedPictures>());
    // Outside the proof the front cover starts at its own left edge, and further down just the
    // width of its page is copied. That leaves out the spine, which the print has in a place of
    // its own.
    renderer.setOriginX(page == 0 && !isProof ? 0 : getOriginOfShownPage(document, page));
    renderer.beginPass();
    const OvRect all(0, 0, renderer.getWidth(), renderer.getHeight());
    paintPaper(renderer, document, all);
    paintPageContent(renderer, document,
                     {.options = {.zoom = zoom * finer}, .shows = [](const OvPageObject& object) {
                          // Empty places for pictures are shown to the user while editing, but
                          // aren't expected on paper. The check is for the exact type, so derived
                          // types are still drawn.
                          return !isExactly<PageObjects::PicturePlaceHolder>(object);
                      }});
    if (isProof) paintPageMask(renderer, document, zoom * finer);
    paintPageNumber(renderer, document, zoom * finer, all);
    renderer.endPass();
    const int width = page == 0 && !isProof ? int(document.getPageRect(0).w * zoom) : size.x;
    Image fine(width * finer, size.y * finer);
    renderer.getBuffer().copyToImage(fine);
    return resample(fine, width, size.y);
}

/// The screen has a picture in its place, on a card one that covers as much.
wxRect barcodeOf(const OvDoc& document, int page) {
    const BarcodeSpecList barcodes = document.getDocType().getBarcodes();
    const bool isCard = document.getDocType().isCard();
    // Barcodes are expected on page 4 of a card and on page -1, the back cover, of other products.
    // Elsewhere the empty rectangle contains no pixel, so nothing is ignored.
    if (barcodes.empty() || page != (isCard ? 4 : -1)) return {};
    const OvRect rect = barcodes.front().rect, whole = document.getDocType().getFullPageRectRelative(page);
    // Sizes are in pixels here: 3 more on each side are one millimetre around the barcode. On a
    // card the rectangle shrinks by 2 instead, so the outline of the barcode's area is still
    // compared.
    return wxRect(int((rect.x - whole.x) * zoom), int((rect.y - whole.y) * zoom), int(rect.w * zoom),
                  int(rect.h * zoom))
        .Inflate(isCard ? -2 : 3);
}

// ---- The samples

void addPhoto(OvPage& page, const wxString& location, const OvRect& rect,
              const std::function<void(OvPicture&)>& change = {}) {
    OvPicture picture(location, 10, false);
    picture.fillRectTrimmed(rect, true);
    // The change comes after the picture was fitted to the rectangle, so it can override the size
    // or turn the picture, and before the page gets it.
    if (change) change(picture);
    page.addObject(picture);
}

void addText(OvPage& page, const wxString& words, const OvRect& rect, TextAlignment alignment,
             double size = 18, const OvColour& colour = OvColour(0, 0, 0), bool underlined = true) {
    OvText text;
    text.setRect(rect);
    text.setText(words);
    text.setTextAlignment(alignment);
    text.setTextStyle(std::make_shared<TextStyleCustom>(
        TextStyleDef("", "", "Arial", size, "Bold", false, underlined, colour, 0, alignment, true)));
    page.addObject(text);
}

class PrintEqualsScreen : public Exporting {
protected:
    void SetUp() override {
        // The base class goes first, as the steps below need its scratch folder and its list of
        // photos.
        Exporting::SetUp();
        // A screen in sRGB with correction on, which then minds the profiles of photos.
        ScreenFigures figures;
        figures.profilePath = m_scratch + "/screen.icc";
        // The profile has to be on disk before the figures that name it are set.
        photos::save(*figures.profilePath, profile(ColourProfileStore::sRGB).profileData);
        ScreenFigures::set(figures);
        AppSettings::getInstance().setEnableColourCorrection(true);
        useBranding("");
        writeOtherPhotos();
        setResolution(127);  // five pixels for a millimetre
    }
    void TearDown() override {
        // The settings are one shared instance that outlives the test, so correction would stay on
        // for the tests that follow.
        AppSettings::getInstance().setEnableColourCorrection(false);
        Exporting::TearDown();
    }

    /// With a watermark that can't be seen.
    static void useBranding(const std::string& config) {
        const std::vector<uint8_t> clear = MagickImage(Image(40, 10)).writeBlob("PNG32");
        brand(config, {{"preview.png", {clear.begin(), clear.end()}}});
    }

    void writeOtherPhotos() {
        // The screen stretches a photo by one of its pixels, which must stay small on the largest pages.
        for (unsigned i = 0; i < m_photos.size(); ++i)
            photos::save(m_photos[i].Mid(7), photos::makeJpeg({.width = 1200, .height = 800, .seed = i + 1}));
        // Its pixels mean other colours than the same numbers in sRGB, so a renderer that ignores
        // the embedded profile shows up as a difference in colour.
        photos::save(
            m_scratch + "/adobe.jpg",
            photos::makeJpeg({.seed = 11, .profile = profile(ColourProfileStore::adobeRGB).profileData}));
        photos::save(m_scratch + "/mirrored.jpg", photos::makeJpeg({.seed = 15, .orientation = 7}));
        // As phones store them: on its side
        photos::save(m_scratch + "/large.jpg",
                     photos::makeJpeg({.width = 1500, .height = 2000, .seed = 16, .orientation = 6}));
        MagickImage grey(photos::draw(300, 200, 12)), inks(photos::draw(300, 200, 13));
        grey.type(Magick::GrayscaleType);
        grey.write(m_scratch + "/grey.jpg");
        inks.colorSpace(Magick::CMYKColorspace);
        inks.write(m_scratch + "/inks.jpg");
        // The width of 256 makes the column number a valid alpha: the picture is clear at the left
        // edge, half covered at x = 128 and opaque at x = 255. The lower 24 bits of the mask are
        // set, so the colours stay.
        Image fading = photos::draw(256, 200, 14);
        for (int y = 0; y < fading.height(); ++y) {
            for (int x = 0; x < fading.width(); ++x) fading.row(y)[x] &= uint32_t(x) << 24 | 0xffffff;
        }
        MagickImage(fading).write(m_scratch + "/fading.png");
    }

    /// All that a page can hold, on the first one and on the cover.
    void enrich(OvDoc& project) {
        // Works on the document before it is exported, so that screen and print both see the same
        // additions. What gets added depends on the product: calendar pages get no photos, and the
        // cover gets its own just where there are inner pages too.
        DocType::Base& product = project.getDocType();
        auto numbering = product.getPageNumbering();
        numbering.enabled = true;
        product.setPageNumbering(numbering);
        project.coverColour = OvColour(90, 170, 120);

        // A product without inner pages has no page 1, and then its cover, page 0, takes the
        // photos.
        OvPage& page = project.getPage(std::min(1, project.getNrPages()));
        if (!std::ranges::any_of(page.objects(), &OvPageObject::isCalendarObject)) {
            int next = 0;
            // Places the photos in rows of four, in cells of 31 by 30 millimetres. The sixth has
            // `next` = 5, so it lies at x = 5 % 4 * 31 = 31 and y = 40 + 5 / 4 * 30 = 70, where
            // the division of integers gives the row.
            const auto add = [&](const char* name, const std::function<void(OvPicture&)>& change = {}) {
                addPhoto(page, "file://" + m_scratch + "/" + name,
                         {next % 4 * 31.0, 40 + next / 4 * 30.0, 28, 22}, change);
                ++next;
            };
            for (const char* name : {"adobe.jpg", "grey.jpg", "inks.jpg", "fading.png", "mirrored.jpg"})
                add(name);
            add("inks.jpg", [](OvPicture& picture) { picture.imageEffects.greyIndex = 2; });
            add("large.jpg", [](OvPicture& picture) {
                picture.setSize(
                    {picture.getLocalRect().x, 0, 14, 11});  // a dark or light corner must not decide
                picture.setAutoColourCorrection(true);
                picture.imageEffects.hue = 40;
            });
            add("large.jpg", [](OvPicture& picture) { picture.setQuarterRotation(180); });
            add("large.jpg");
            // Reaches 25 millimetres over the top left corner, so the turned photo must be cut
            // alike by both renderers.
            addPhoto(page, m_photos[1], {-25, -25, 70, 55},
                     [](OvPicture& picture) { picture.setFineRotation(7); });
        }
        if (product.isCard())  // below the barcode
            addPhoto(project.getPage(4), m_photos[0], {project.getMarginRect(4, 0).w - 60, -13, 73, 45});
        // A product with a cover alone already got its photos above, since page 0 was the page to
        // fill.
        if (!product.hasCover() || !product.hasInnerPages()) return;
        OvPage& cover = project.getPage(0);
        const double width = project.getMarginRect(0, 0).w;
        // Runs from x = -70 to 80 and so crosses the left edge of the front, where a cover that
        // wraps around goes on to the spine and the back.
        addPhoto(cover, m_photos[0], {-70, 40, 150, 70},
                 [](OvPicture& picture) { picture.setText("Across"); });
        // Sticks out by 13 millimetres at the top and at the right, which is more than the bleed.
        addPhoto(cover, m_photos[2], {width - 40, -13, 53, 45});
        addText(cover, "On the front", {0, 5, 80, 10}, TextAlignment::left);
        addText(cover, "And in its middle", {0, 116, width, 10}, TextAlignment::centre);
        if (product.isCoverWrapAround())
            addText(cover, "On the back", {-130, 120, 100, 10}, TextAlignment::right);
    }

    /// The region of the PDF begins at that corner, and is larger by the scale.
    Difference compareWith(int page, const wxString& pdf, int pdfPage, const Point& corner,
                           double scale = 1) {
        // Draws the screen now, from the current state of the project, while the PDF stays as it
        // was exported. The region of the PDF is the screen picture's size in millimetres times
        // the scale, drawn into the same number of pixels, because `compare` needs equal sizes.
        const bool isProof = pdf == proof();
        const Image screen = drawScreen(*m_project, page, isProof);
        Image print = drawPdf(
            pdf, pdfPage, {corner.x, corner.y, screen.width() / zoom * scale, screen.height() / zoom * scale},
            {screen.width(), screen.height()});
        // `compare` expects sRGB. The parts for the lab come in Adobe RGB unless the branding says
        // otherwise, and the proof is taken as it is.
        if (!isProof && m_isAdobeRGB)
            print = converted(print, ColourProfileStore::adobeRGB, ColourProfileStore::sRGB);
        const bool isCalendar =
            std::ranges::any_of(m_project->getPage(page).objects(), &OvPageObject::isCalendarObject);
        Difference difference = isCalendar ? compareCalendars(screen, print)
                                           : compare(screen, print, barcodeOf(*m_project, page));
        // Both renderers round a picture's size, which adds up over the largest pages.
        if (m_project->getDocType().getPageFormat().size == 1) difference.shapes /= 5;
        if (const char* folder = std::getenv("ORVELA_KEEP_PAGES"); folder && !isAlike(difference)) {
            const wxString name =
                wxString::Format("%s-%d-%s", m_project->getDocType().getTypeName().AfterLast(':'), page,
                                 wxFileName(pdf).GetName());
            MagickImage(screen).write(wxString::Format("%s/%s-screen.png", folder, name));
            MagickImage(print).write(wxString::Format("%s/%s-print.png", folder, name));
        }
        return difference;
    }

    /// Noted now, and done on all processors by `compareAll`.
    void expectAlike(int page, const wxString& pdf, int pdfPage, const Point& corner, double scale = 1) {
        // The arguments are copied into the job, but the project is reached through `this` when
        // the job runs. So `compareAll` has to come before another `start` and before changes to
        // the document that the PDF doesn't have.
        m_comparisons.push_back([=, this] {
            const WorkingDocument working(*m_project);
            const Difference difference = compareWith(page, pdf, pdfPage, corner, scale);
            const PageFormat& format = m_project->getDocType().getPageFormat();
            EXPECT_TRUE(isAlike(difference))
                << format.getCode() << format.getSizeName() << " page " << page << " on page " << pdfPage
                << " of " << pdf << ": shapes differ in " << difference.shapes
                << " square millimetres, colours in " << difference.colours
                << " (ORVELA_KEEP_PAGES=FOLDER keeps both)";
        });
    }
    void compareAll() {
        // Emptying the list first means that a later call runs just what was noted since, as the
        // loop over the formats needs.
        const auto comparisons = std::exchange(m_comparisons, {});
        forEachParallel(comparisons.size(), [&](size_t i) { comparisons[i](); });
    }

    // Counts pages at once, but only notes the comparisons, which `compareAll` runs later. The PDF
    // for the lab has the swatches first, then perhaps a blank page, then the inner pages in the
    // order of export.
    void checkInnerPages() {
        const DocType::Base& product = m_project->getDocType();
        const wxString pages = part("pages");
        checkWithTools(pages);
        const bool opensBlank =
            product.isCard() || (product.insertsBlankFirstPage() && !product.isPageOneOnLeft());
        if (product.appendsBackPages()) {
            EXPECT_EQ(countPages(pages) % 2, 0);
        }
        // The swatches are for the lab alone, and where the print has a blank page, the proof has
        // instructions.
        const int before = product.hasCover() ? 1 : -int(opensBlank);
        EXPECT_EQ(countPages(proof()), countPages(pages) - 1 + before) << "a page that nobody saw";
        std::vector<int> order = getExportOrder(*m_project);
        // The cover has a PDF of its own, and leaving its 0 in the order would shift every place
        // counted from `i`.
        std::erase(order, 0);
        for (int i = 0; i < int(order.size()); ++i) {
            const int page = order[i];
            // Page 1 is always compared. Skipped pages still advance `i`, which is the place in
            // the PDF and not the page number.
            if (page > 1 && (!m_comparesAllPages || (page > 3 && page < m_project->getNrPages()))) continue;
            // On a right page the binding hides a strip at the left. `drawScreen` leaves it out,
            // so the region on the sheet starts that much further in, after the 5 millimetres
            // around the page.
            const double hidden = m_project->isRightPage(page) ? m_project->getSpanOverlap(page) : 0;
            // For the first inner page `i` is 0, so it is on page 2 after the swatches, or on page
            // 3 if a blank one comes between.
            expectAlike(page, pages, i + 2 + opensBlank, {5 + hidden, 5});
            expectAlike(page, proof(), i + 1 + (product.hasCover() ? 1 + opensBlank : 0), {0, 0});
        }
    }

    void checkCover() {
        const wxString cover = part("cover");
        checkWithTools(cover);
        const OvRect page = m_project->getPageRect(0);
        if (!m_project->getDocType().isCoverWrapAround()) {
            // The sheet has 2 millimetres of margin on each side, and inside it the page with 3 of
            // bleed, which grow with the scale. A page 200 high on a sheet of 313 gives 309 / 206
            // = 1.5, so the page itself begins at 2 + 3 * 1.5 = 6.5.
            const double scale = (sheetOf(cover, 1).h - 4) / (page.h + 6);
            expectAlike(0, cover, 1, {2 + 3 * scale, 2 + 3 * scale}, scale);
            return expectAlike(0, proof(), 1, {0, 0});
        }
        const bool hasSoftCover = m_project->getDocType().getTypeName() == "Photobook";
        ASSERT_EQ(countPages(cover), 1 + hasSoftCover);
        // The first sheet has a margin of 20, the second, which just this product has, one of 2.
        // The spine width differs too, so scale and corners are worked out anew for each.
        for (int number = 1; number <= 1 + hasSoftCover; ++number) {
            const OvRect sheet = sheetOf(cover, number);
            const double margin = number == 1 ? 20 : 2, scale = (sheet.h - 2 * margin) / (page.h + 6);
            const double spine = m_project->getSpineWidth(number == 1 ? 5 : 10), top = margin + 3 * scale;
            // The spine is in the middle of the sheet, the front to its right and the back to its
            // left. With a sheet 500 wide, a spine of 10, pages of 200 and a scale of 1, the front
            // begins at 255 and the back at 45.
            expectAlike(0, cover, number, {(sheet.w + spine) / 2, top}, scale);
            expectAlike(-1, cover, number, {(sheet.w - spine) / 2 - page.w * scale, top}, scale);
        }
        expectAlike(-1, proof(), 1, {0, 0});
        // The front is drawn with the spine beside it for the proof, so its region starts where
        // the back ends.
        expectAlike(0, proof(), 1, {page.w, 0});
    }

    void checkWithTools(const wxString& pdf) {
        m_comparisons.push_back([pdf] {
            runTool("qpdf --check " + quoted(pdf));
            // Prints the fonts that aren't embedded, so empty output is a pass. The first two
            // lines are headings. The column is counted from the end, because font types such as
            // "CID TrueType" contain spaces.
            EXPECT_EQ(runTool("pdffonts " + quoted(pdf) + " | awk 'NR > 2 && $(NF - 4) != \"yes\"'"), "");
            // Emoji are images, too, but none as large as a page.
            EXPECT_EQ(
                runTool("pdfimages -list " + quoted(pdf) + " | awk 'NR > 2 && $4 > 600 && $9 != \"jpeg\"'"),
                "");
        });
    }

    void checkAll() {
        // The export must come first, as the checks open its files. Those add jobs to the list,
        // and the last line runs them together.
        mustExport();
        checkWithTools(proof());
        if (m_project->getDocType().hasInnerPages()) checkInnerPages();
        if (m_project->getDocType().hasCover()) checkCover();
        compareAll();
    }

    bool m_isAdobeRGB = true;
    bool m_comparesAllPages = true;  // of a long book the first three and the last
    std::vector<std::function<void()>> m_comparisons;
};

class EveryProduct : public PrintEqualsScreen, public testing::WithParamInterface<const char*> {};

// Tries nine pairs of orientation and size and keeps those that the product really has, in a fixed
// order.
std::vector<PageFormat> formatsOf(const wxString& type) {
    std::vector<PageFormat> formats;
    for (int orientation = 1; orientation <= 3; ++orientation) {
        for (int size = 1; size <= 3; ++size) {
            const PageFormat format(orientation, size, type.StartsWith("Calendar") ? 2 : 1);
            try {
                const auto product = DocType::Base::docType(type, format, PhotoSortOrder::none);
                // The record itself isn't used: asking for it throws if the database has no such
                // product, which skips the format.
                product->getProductRecord();
                // The product may settle on another orientation than the one asked for, and would
                // then be tested twice.
                if (product->getPageFormat().orientation != orientation) continue;
                const auto sizes = product->getAvailablePageSizes();
                // A product that lists no sizes is taken once for each orientation, with size 2.
                // Otherwise the name of the size has to be in its list.
                if (sizes.empty() ? size == 2 : std::ranges::count(sizes, format.getSizeName()))
                    formats.push_back(format);
            } catch (const BasicException&) {
                // The product database doesn't have it.
            }
        }
    }
    return formats;
}

}  // namespace

TEST_P(EveryProduct, InEveryFormatThatItOffers) {
    const std::vector<PageFormat> formats = formatsOf(GetParam());
    // Without this an empty list would let the test pass with nothing compared.
    ASSERT_FALSE(formats.empty());
    for (const PageFormat& format : formats) {
        SCOPED_TRACE(format.getCode() + format.getSizeName());
        OvDoc& project = start(GetParam(), format, 3);
        // A new project doesn't always have the size asked for, so it is changed before the photos
        // are added.
        if (project.getDocType().getPageFormat().size != format.size)
            project.resize(Ov::ExportSize(99 + format.size));
        enrich(project);
        checkAll();
        m_comparesAllPages = false;  // the others come the same way in every format
    }
}

// Names of tests may not contain colons and must differ, so the last parts of the types listed
// here have to be unique.
INSTANTIATE_TEST_SUITE_P(PrintEqualsScreen, EveryProduct,
                         testing::Values("Photobook", "LayflatPhotobook", "FlushMount", "Booklet",
                                         "Recipebook", "KVW::WindowedPhotobook", "Scrapbook", "Diary",
                                         "Calendar::MonthPerPage", "Calendar::DesktopCalendar",
                                         "GiftCard::LandscapeTopBound", "GiftCard::PortraitLeftBound",
                                         "GiftCard::SquareTopBound", "GiftCard::SquareLeftBound",
                                         "Generic::MouseMat", "Generic::PromoCard",
                                         "CoverOnly::StationeryCoverOnly"),
                         [](const auto& test) { return wxString(test.param).AfterLast(':').utf8_string(); });

TEST_F(PrintEqualsScreen, CalendarsKeepTheirDaysAsText) {
    start("Calendar::MonthPerPage");
    mustExport(true);
    // Finds the words just if they are in the PDF as text. Drawn as an image or as outlines they
    // would look alike and be missing here.
    EXPECT_THAT(textOf(proof(), 3),
                testing::AllOf(testing::HasSubstr("AUGUST 2024"), testing::HasSubstr("31")));
}

TEST_F(PrintEqualsScreen, TheBackingOfAMonthLeavesWhitePaperWhite) {
    const CalendarElement element("Classic", "0,135,190,142", "0,5,190,125");
    start(DocType::Calendar::MonthPerPage::createFromVariables(StartScript(8, 2024, 1), element)
              ->createDocument());
    mustExport();
    const wxString pages = part("pages");
    // Makes sure that the sheet really holds August, since a blank one would be white as well.
    ASSERT_THAT(textOf(pages, 3), testing::HasSubstr("August"));
    // A tolerance of 0 is meant: even the lightest tint would be printed as dots.
    EXPECT_THAT(colourAt(pages, 3, {25, 168}), IsColourNear(OvColour(255, 255, 255), 0));
}

TEST_F(PrintEqualsScreen, BarcodesLieAboveTheUsersWords) {
    for (const auto& [product, page] : {std::pair("Photobook", -1), {"GiftCard::SquareLeftBound", 4}}) {
        OvDoc& project = start(product);
        const OvRect barcode = project.getDocType().getBarcodes().front().rect;
        // Objects on the back cover belong to page 0, so -1 becomes 0 here. The black blocks cover
        // the barcode's place, and its white ground has to hide them.
        addText(project.getPage(std::max(page, 0)), wxString::FromUTF8("██████"), barcode,
                TextAlignment::left, 60);
        mustExport(true);
        const OvRect whole = project.getDocType().getFullPageRectRelative(page);
        const Image screen = drawScreen(project, page, true);
        // One millimetre inside the left and the right edge, where the barcode's area is white.
        for (const double x : {barcode.x + 1, barcode.x + barcode.w - 1}) {
            const Point beside{x - whole.x, barcode.y + 7 - whole.y};  // the bars
            // The absolute value serves both products: the back cover, -1, is on page 1 of the
            // proof, and page 4 of the card on page 4.
            EXPECT_THAT(colourAt(proof(), std::abs(page), beside), IsColourNear(OvColour(255, 255, 255), 5));
            EXPECT_GT(redOf(screen.row(int(beside.y * zoom))[int(beside.x * zoom)]), 250) << product;
        }
    }
}

TEST_F(PrintEqualsScreen, TheShowcaseAtFullResolution) {
    setResolution(300);
    start(samples::makeShowcase(m_photos));
    checkAll();
    const wxString pages = part("pages");
    // Prints page and resolution of each image from page 3 on. The expected text allows exactly
    // one image on each of the two pages, both at 300 dots per inch.
    EXPECT_EQ(runTool("pdfimages -list -f 3 " + quoted(pages) + " | awk 'NR > 2 { print $1, $13, $14 }'"),
              "3 300 300\n4 300 300\n");
    EXPECT_THAT(textOf(pages, 4), testing::HasSubstr("“pastéis”"));
    EXPECT_THAT(textOf(proof(), 3), testing::HasSubstr("Turned by 10 degrees"));
    EXPECT_THAT(textOf(part("cover"), 1), testing::HasSubstr("Showcase"));
}

// A photo that was read too small still fills an image of full resolution.
TEST_F(PrintEqualsScreen, TheFinestLinesOfAPhotoArePrinted) {
    Image lines(1200, 800);
    for (int y = 0; y < lines.height(); ++y) {
        // Gives black and white lines, each two pixels wide: x = 0 is black, 1 and 2 are white, 3
        // and 4 black again.
        for (int x = 0; x < lines.width(); ++x) lines.row(y)[x] = (x + 1) % 4 < 2 ? 0xff000000 : 0xffffffff;
    }
    photos::save(m_scratch + "/lines.jpg", MagickImage(lines).writeJpeg(95));
    setResolution(300);
    OvPage& page = start("Generic::MouseMat").getPage(1);
    page.flush();
    // 101.6 millimetres are 4 inches, so 1200 pixels make 300 to the inch, just the resolution of
    // the export. Each pixel of the photo has one in print.
    addPhoto(page, "file://" + m_scratch + "/lines.jpg", {10, 10, 101.6, 67.7});
    mustExport();
    // Ten millimetres at 300 dots per inch are 118 pixels, so drawing the region doesn't blur the
    // lines itself. A photo read at half its size would come out grey and miss both limits below.
    const Image print = drawPdf(part("pages"), 2, {50, 50, 10, 10}, {118, 118});
    const std::span<const uint32_t> row(print.row(50), 118);
    EXPECT_LT(redOf(std::ranges::min(row, {}, redOf)), 60);
    EXPECT_GT(redOf(std::ranges::max(row, {}, redOf)), 200);
}

TEST_F(PrintEqualsScreen, FramesKeepTheirCornersAroundWideAndHighPhotos) {
    // Red with blue corners, and the photo's own corners are cut off.
    Image ring(1200, 1200), mask(720, 720);
    const auto isNearCorner = [](int x, int y, int side, int size) {
        return std::min(x, side - 1 - x) < size && std::min(y, side - 1 - y) < size;
    };
    for (int y = 0; y < 1200; ++y) {
        for (int x = 0; x < 1200; ++x) {
            // The middle stays unpainted, so that the photo shows through. The 240 must agree with
            // `innerRect` in the description below.
            if (std::min({x, y, 1199 - x, 1199 - y}) >= 240) continue;
            isNearCorner(x, y, 1200, 240) ? ring.setPixel(x, y, 40, 60, 200)
                                          : ring.setPixel(x, y, 200, 60, 40);
        }
    }
    for (int y = 0; y < 720; ++y) {
        for (int x = 0; x < 720; ++x) {
            const uint8_t hidden = isNearCorner(x, y, 720, 120) ? 255 : 0;
            mask.setPixel(x, y, hidden, hidden, hidden);
        }
    }
    Image film(1200, 1200);  // holes above and below
    for (int y = 0; y < 1200; ++y) {
        for (int x = 0; x < 1200; ++x) {
            const int edge = std::min(y, 1199 - y);
            // The holes repeat every 120 pixels, as `pattern` says below: columns 30 to 89 of each
            // stretch are open, in the rows 60 to 179 from the edge.
            if (edge < 240 && !(edge >= 60 && edge < 180 && x % 120 >= 30 && x % 120 < 90))
                film.setPixel(x, y, 20, 20, 20);
        }
    }
    const std::string meta =
        "<package><name>Frames</name><version>1</version><items><frame path='Ring' "
        "innerRect='240,240,720,720' "
        "outerRect='0,0,1200,1200' middleRect='480,480,240,240'/><frame path='Film' "
        "innerRect='0,240,1200,720' "
        "outerRect='0,0,1200,1200' middleRect='360,360,480,480' pattern='120'/></items></package>";
    Media::PackageWriter package(programFile("Packages/Frames.qpk"));
    package.add("meta.xml", {meta.begin(), meta.end()});
    package.add("Ring/frame", MagickImage(ring).writeBlob("PNG32"));
    package.add("Ring/mask", MagickImage(mask).writeBlob("PNG"));
    package.add("Film/frame", MagickImage(film).writeBlob("PNG32"));
    package.finish();
    // The store learns of the new package here, so this has to follow `finish` and precede the
    // first use of the frames.
    Media::Store::instance().rescanPackages();

    OvPage& page = start("Generic::MouseMat").getPage(1);
    page.flush();
    const auto frame = [](OvPicture& picture) { picture.setFrameType(FrameType("pkg://Frames/Ring")); };
    addPhoto(page, m_photos[0], {20, 20, 90, 30}, frame);
    addPhoto(page, m_photos[1], {140, 30, 30, 90}, frame);
    addPhoto(page, m_photos[2], {30, 90, 72, 24}, [&](OvPicture& picture) {
        frame(picture);
        picture.setFineRotation(20);
    });
    addPhoto(page, m_photos[0], {20, 130, 120, 24},
             [](OvPicture& picture) { picture.setFrameType(FrameType("pkg://Frames/Film")); });
    // The border is 240 against 720 inside, a third. Taken from the shorter side of 30 it is 10
    // millimetres all round, also along the side of 90, which keeps the corners square.
    EXPECT_EQ(page.objects()[0].getFramedRect(), OvRect(10, 10, 110, 50));
    checkAll();
    const Point corner{30, 30}, side{45, 30};  // on the sheet
    EXPECT_GT(colourAt(part("pages"), 2, corner).b, 150);
    EXPECT_LT(colourAt(part("pages"), 2, side).b, 100);
}

TEST_F(PrintEqualsScreen, InSRGBAndWithAFlatCoverThatHasASpine) {
    useBranding("exporterColourProfile = \"sRGB\"\nScrapbook.showSpineText = \"true\"\n");
    // Has to match the branding above, or `compareWith` would convert colours that are in sRGB
    // already.
    m_isAdobeRGB = false;
    enrich(start("Photobook"));
    checkAll();

    enrich(start("Scrapbook"));
    // A narrower spine would hardly show in the comparison, so the test insists on one worth
    // comparing.
    ASSERT_GT(m_project->getSpineWidth(0), 5);
    mustExport();
    expectAlike(0, part("cover"), 1, {5, 5});
    compareAll();
}

TEST_F(PrintEqualsScreen, TabbedTextsBreakAlikeAtEveryWidth) {
    OvPage& page = start("Generic::MouseMat").getPage(1);
    page.flush();
    for (int i = 0; i < 40; ++i) {
        // The widths go from 16 to 22.63 millimetres in steps of 0.17, so a small difference in
        // measuring breaks some line elsewhere. Eight columns, 23 apart, leave room for the
        // widest.
        addText(page, "Day one:\tthe harbour  \n\tand the old town",
                {i % 8 * 23.0, i / 8 * 34.0, 16 + i * 0.17, 30}, TextAlignment::left, 9);
    }
    checkAll();
}

TEST_F(PrintEqualsScreen, WordsInAllScriptsAndEmojiLookAsTheyPrint) {
    // Between them these need text from right to left on either side of Latin letters, colour
    // emoji, soft hyphens where a line may break, and characters from the private use area.
    const wchar_t* words[] = {
        L"Photos \u0645\u0631\u062D\u0628\u0627 \u0628\u0627\u0644\u0639\u0627\u0644\u0645",
        L"\u0645\u0631\u062D\u0628\u0627 \u0628\u0627\u0644\u0639\u0627\u0644\u0645 Photo 2024 "
        L"\u0635\u0648\u0631",
        L"Sun \u2600\uFE0F and \U0001F600\U0001F382!",
        L"\u4F60\u597D \u3053\u3093\u306B\u3061\u306F \uC548\uB155",
        L"\u0928\u092E\u0938\u094D\u0924\u0947",
        L"Donau\u00ADdampf\u00ADschiff",
        L"No font: \uE000\uE001 has it",
    };
    OvPage& page = start("Generic::MouseMat").getPage(1);
    page.flush();
    double top = 0;
    for (const wchar_t* text : words) {
        addText(page, text, {20, top, 50, 18}, TextAlignment::centre, 18, {}, false);
        top += 18;
    }
    const wxString greenSquare(L"\U0001F7E9");  // large enough for its colour to count
    addText(page, greenSquare, {90, 10, 80, 40}, TextAlignment::left, 100, {}, false);
    checkAll();
    m_isAdobeRGB = false;
    // Left unconverted, the comparison must fail. That proves that the square is large enough to
    // count and that its colour was converted for print.
    EXPECT_FALSE(isAlike(compareWith(1, part("pages"), 2, {5, 5})));
    // The export runs at 127 dots per inch, but the masks that give emoji their outline must be
    // finer. The limit of 299 leaves room for rounding.
    EXPECT_EQ(runTool("pdfimages -list " + quoted(part("pages")) + " | awk '$3 == \"smask\" && $13 < 299'"),
              "");
}

TEST_F(PrintEqualsScreen, TheSpineTitleHasOneLength) {
    OvDoc& book = start("Photobook");
    book.coverColour = OvColour(90, 170, 120);
    // Fifty times the letter N, one long word that the search below can find as a whole.
    const wxString title('N', 50);
    book.setTitle(title);
    book.getSpineText()->setTextStyle(std::make_shared<TextStyleCustom>(
        TextStyleDef("", "", "Arial", 30, "Regular", false, false, {}, 0, TextAlignment::centre, true)));
    mustExport();
    const auto lengthIn = [&](const wxString& pdf) {
        // The title runs along the spine, so its length is the vertical extent of the word. The
        // box is in points: from 144 to 720 are 576, and 576 / 72 * 25.4 = 203.2 millimetres. If
        // the word isn't found, `stod` throws and the test fails.
        return std::stod(runTool("pdftotext -l 1 -bbox " + quoted(pdf) +
                                 " - | sed -nE 's/.*yMin=\"([^\"]*)\".*yMax=\"([^\"]*)\">N{50}<.*/\\2 \\1/p' "
                                 "| awk '{ print ($1 - $2) / 72 * 25.4 }'"));
    };
    EXPECT_NEAR(lengthIn(proof()), book.getMarginRect(0, 0).h * 0.92, 8) << "as long as the size allows";
    EXPECT_NEAR(lengthIn(part("cover")), lengthIn(proof()), 0.1);
    expectAlike(0, proof(), 1, {book.getPageRect(0).w, 0});
    compareAll();
}

TEST_F(PrintEqualsScreen, PhotosArrangedByHandPrintWhereTheyLie) {
    start("Photobook", {}, 4);
    for (const int page : {2, 3}) m_project->getPage(page).flush();
    {
        // The fixture goes on owning the project, hence the deleter that does nothing. The block
        // ends the editing before the export.
        EditedBook edited({m_project.get(), [](OvDoc*) {}});
        const auto select = [&](int page, const OvRect& rect) {
            edited.spread.clearSelection();
            addPhoto(m_project->getPage(page), m_photos[page], rect,
                     [](OvPicture& picture) { picture.setText("A caption"); });
            // The photo was just added, so it has the last index on its page.
            edited.spread.selectIndex(page, m_project->getPage(page).getObjectCount() - 1);
        };
        select(2, {100, 50, 190, 80});  // bleeds at the gutter, as the places of some templates do
        // Opened before the nudge, so that `finish` has that change to complete.
        DirectEdit edit(edited.spread);
        nudge(edited.spread, 0, 1);
        ASSERT_TRUE(edit.finish());
        // The photo reaches over to page 3 but must still belong to page 2 alone.
        EXPECT_EQ(m_project->getPage(3).getObjectCount(), 0);
        select(3, {20, 20, 60, 40});
        fillWithSelection(edited.spread, Filling::fillSafeArea);
    }
    checkAll();
    EXPECT_THAT(textOf(part("pages"), 5), testing::HasSubstr("A caption"));
}

TEST_F(PrintEqualsScreen, ColouredLettersLookAsTheyPrint) {
    OvPage& page = start("Generic::MouseMat").getPage(1);
    page.flush();
    // Colours are compared in even areas alone, which thin letters hardly have, so solid blocks
    // are used.
    addText(page, wxString::FromUTF8("███"), {10, 10, 180, 60}, TextAlignment::left, 120,
            OvColour(90, 170, 120));
    checkAll();
}

TEST_F(PrintEqualsScreen, AutoEnhanceLeavesAGreyPhotoAloneInBoth) {
    Image dull(300, 200);
    // The greys go from 50 to 116, which leaves contrast to stretch. Enhancing in one renderer and
    // not in the other would therefore be seen.
    for (int y = 0; y < dull.height(); ++y)
        std::fill_n(dull.row(y), dull.width(), makePixel(50 + y / 3, 50 + y / 3, 50 + y / 3, 255));
    MagickImage(dull).write(m_scratch + "/dull.png");
    OvPage& page = start("Generic::MouseMat").getPage(1);
    page.flush();
    addPhoto(page, "file://" + m_scratch + "/dull.png", {10, 10, 150, 100},
             [](OvPicture& picture) { picture.setAutoColourCorrection(true); });
    checkAll();
    EXPECT_THAT(entry("exportlog.txt"), testing::HasSubstr("ACC not applied due to small number of colours"));
}

TEST_F(PrintEqualsScreen, TheComparisonSeesAShiftAMissingTextAndAnUnconvertedColour) {
    OvDoc& book = start("LayflatPhotobook");
    book.coverColour = OvColour(90, 170, 120);
    mustExport();
    const wxString pages = part("pages");
    // The comparison has to succeed once with the right corner, or the failures expected below
    // would prove nothing.
    ASSERT_TRUE(isAlike(compareWith(1, pages, 3, {5, 5})));
    // One millimetre is three pixels, more than the one pixel of shift that the neighbourhoods
    // forgive.
    EXPECT_FALSE(isAlike(compareWith(1, pages, 3, {6, 5})));
    EXPECT_FALSE(isAlike(compareWith(1, pages, 3, {5, 4})));

    m_isAdobeRGB = false;
    EXPECT_FALSE(isAlike(compareWith(1, pages, 3, {5, 5})));
    m_isAdobeRGB = true;

    // The PDF was exported before this change and keeps the caption, while the screen is drawn
    // again without it.
    book.getPage(1).getObject(0)->setText("");  // a caption of two short words
    EXPECT_FALSE(isAlike(compareWith(1, pages, 3, {5, 5})));
}
