// The lab's whole vocabulary of covers, as another partner would use it.
#include "engine/export/covergeometry.h"
#include "engine/export/covertexts.h"
#include "engine/export/exporting.h"
#include "engine/export/signedmeta.h"
#include "engine/text/textstylecustom.h"

using namespace Ov;
using namespace Ov::Export;
using testing::AllOf;
using testing::HasSubstr;

namespace {

const OvColour red(255, 0, 0), blue(0, 0, 255), paper(255, 255, 255), ink(0, 0, 0);

// Adds up the deviations of all four values, so together they must stay below 0.02. The rect is
// printed for the message of a failure.
MATCHER_P(IsRect, rect, "") {
    *result_listener << arg.toDisplayText();
    return std::abs(arg.x - rect.x) + std::abs(arg.y - rect.y) + std::abs(arg.w - rect.w) +
               std::abs(arg.h - rect.h) <
           0.02;
}

class Covers : public Exporting {
protected:
    wxString meta(const char* key) const { return readSignedMeta(masterFile()).value()[key]; }

    /// A blue cover with a red square at that place.
    void design(OvDoc& project, const Point& square) {
        Image image(50, 50);
        image.fill(red);
        MagickImage(image).write(m_scratch + "/red.png");
        OvPicture picture("file://" + m_scratch + "/red.png", 20, false);
        // Sets the place alone: with no width and height the picture keeps the 20 mm given above,
        // as the colours checked later show.
        picture.setRect({square.x, square.y, 0, 0});
        project.getPage(0).addObject(picture);
        project.coverColour = blue;
    }

    /// A photobook with a spine of 9.5 mm whose cover this script prints.
    ExportResult runScript(const std::string& statements, const wxString& productData = {}) {
        // The package and the products have to be in place before start, because the project made
        // there exports with the script that its product names.
        installPackage("xml", {{"cover.xml", "<cover>" + statements + "</cover>"}});
        changeProducts("pkg://ProductDb/cover-LS-A4.xml\"/></scripts></cover>",
                       "pkg://Test/cover.xml\"/></scripts></cover>" + productData);
        brand("exporterColourProfile = \"sRGB\"\n");
        design(start("Photobook"), {0, 20});
        return exportProject();
    }
    // Builds one part of a script. The attributes go to exportPage, the children are drawn on its
    // new page of 600 by 300.
    static std::string partWith(const std::string& attributes, const std::string& children = {}) {
        return "<exportPage id='a' type='PLC' layoutRect='' " + attributes +
               "><newPage rect='0,0,600,300' addSpine='t'/>" + children + "</exportPage>";
    }
};

}  // namespace

TEST_F(Covers, ADustJacketIsLaidOutAroundItsSpine) {
    brand("Photobook.spineConfigValues = \"10,0\"\n");
    // The last argument is the width of the cover image divided by its height. It holds in the
    // results: 312.819 / 223 is 303 / 216, about 1.403.
    const CoverGeometry jacket(start("Photobook"), {CoverPartType::DustJacket, CoverSize::A4}, 303.0 / 216);
    EXPECT_THAT(jacket.partRect, IsRect(OvRect(0, 0, 845, 227)));
    // The spine of 10 sits in the middle of the sheet: (845 - 10) / 2 = 417.5. The flaps lie 2 mm
    // inside the sheet on either side, as 731 + 112 = 843.
    EXPECT_THAT(jacket.spineRect, IsRect(OvRect(417.5, 0, 10, 227)));
    EXPECT_THAT(jacket.backFlapRect, IsRect(OvRect(2, 2, 112, 223)));
    EXPECT_THAT(jacket.frontFlapRect, IsRect(OvRect(731, 2, 112, 223)));
    EXPECT_THAT(jacket.imageRect, IsRect(OvRect(426.403, 2, 312.819, 223)));
    // The back image ends exactly at the spine, 104.681 + 312.819 = 417.5, whereas the front one
    // starts about 1 mm before the spine's end at 427.5.
    EXPECT_THAT(jacket.backCoverRect, IsRect(OvRect(104.681, 2, 312.819, 223)));

    const CoverGeometry hard(*m_project, {CoverPartType::PLC, CoverSize::A4}, 303.0 / 216);
    EXPECT_THAT(hard.partRect, IsRect(OvRect(0, 0, 668, 267)));
    EXPECT_THAT(hard.imageRect, IsRect(OvRect(335.347, 20, 318.431, 227)));
    // This part gets a small sheet of 10 by 10 and not an empty rect.
    EXPECT_THAT(CoverGeometry(*m_project, {*coverPartType("PLC4"), CoverSize::A4}, 1).partRect,
                IsRect(OvRect(0, 0, 10, 10)));
}

TEST_F(Covers, CodesChooseTheirPartsByPartnerPaperAndFormat) {
    // Joins the chosen codes and part names in the order in which they are returned. That need not
    // be the order of the list: B3 comes out before P4. A code without a matching part is dropped,
    // as X9 is in all three cases.
    const auto chosen = [](const PageFormat& format) {
        wxString labels;
        for (const CoverPartSpec& part :
             chooseCoverParts({"A3", "A4", "C4", "D4", "P4", "F4", "B3", "X9"}, format))
            labels << part.getExportCode() << ":" << coverPartName(part.type) << " ";
        return labels;
    };
    EXPECT_EQ(chosen({PageFormat::landscape, 2}), "A4:DustJacket F4:SpiralFront ");
    brand("partnerShortCode = \"TWO\"\npageThicknessValues1 = \"100,5,0.1\"\n");
    // The same code can stand for different parts: P4 is SpiralTopBottom for this square format
    // and Spiral for the portrait one below.
    EXPECT_EQ(chosen({PageFormat::square, 1}),
              "A3:DustJacket A4:DustJacket C4:DustJacket1 B3:SpiralBack P4:SpiralTopBottom ");
    EXPECT_EQ(chosen({PageFormat::portrait, 2}), "A4:DustJacket C4:DustJacket1 P4:Spiral ");
}

TEST_F(Covers, ALabsOwnShortCodeLeavesEveryProductItsParts) {
    // Counts the parts for the same codes and format, so that the short code is the one thing that
    // changes between the two calls.
    const auto count = [] {
        return chooseCoverParts({"F3", "B3", "F4", "B4"}, {PageFormat::landscape, 1}).size();
    };
    EXPECT_EQ(count(), 4);
    brand("partnerShortCode = \"LAB\"\n");
    EXPECT_EQ(count(), 4);
}

TEST_F(Covers, OnEveryKindOfPartTheTextStandsOnItsPhoto) {
    // Sets the export codes, and switches on the spine text both for the product and for its PLC
    // parts, before the project is started.
    brand(
        "partnerShortCode = \"TWO\"\nScrapbook.coverExportCodes = \"A4,A6,L4,L5,S4,P4,P5\"\n"
        "exporterColourProfile = \"sRGB\"\nScrapbook.showSpineText = \"true\"\nScrapbook.exportSpineText.PLC "
        "= \"true\"\n");
    design(start("Scrapbook"), {100, 50});
    OvText text;
    text.setRect({100, 55, 20, 10});
    // A full block fills its whole area with colour, so single points can be tested without
    // hitting the gaps of a letter. Centred in a box from 100 to 120, it stands around 110.
    text.setText(wxString::FromUTF8("█"));
    text.setTextAlignment(TextAlignment::centre);
    text.setTextStyle(std::make_shared<TextStyleCustom>(
        TextStyleDef("", "", "Arial", 24, "Regular", false, false, paper, 0, TextAlignment::centre, true)));
    m_project->getPage(0).addObject(text);
    m_project->getDocType().decorateCover(m_project->getPage(0), *m_project, false);
    mustExport();
    EXPECT_EQ(meta("Covers"), "A4,A6,L4,L5,S4,P4,P5");

    const wxString cover = part("cover");
    int number = 0;
    // The parts come in the order of the sheets in the PDF, so a running number finds the sheet of
    // each.
    for (const CoverPartSpec& part : chooseCoverParts(m_project->getDocType().getCoverExportCodes(), {})) {
        SCOPED_TRACE(part.getSizeLabel());
        const CoverGeometry geometry(*m_project, part, 303.0 / 216);
        EXPECT_THAT(sheetOf(cover, ++number), IsRect(geometry.partRect));
        // Around the square, two pixels for a millimetre of the design
        const double scale = geometry.scale;
        // Cuts out the design from 95 to 125 across and from 55 to 65 down. The 13 is added
        // because the image begins 13 mm outside the design's origin, and the scale turns design
        // lengths into lengths on this part.
        const Image drawn = drawPdf(cover, number,
                                    {geometry.imageRect.x + (13 + 95) * scale,
                                     geometry.imageRect.y + (13 + 55) * scale, 30 * scale, 10 * scale},
                                    {60, 20});
        const auto colour = [&](double x) {
            // Row 10 of 20 runs through the middle of the text. A place of 108 in the design is
            // column (108 - 95) * 2 = 26.
            const uint32_t pixel = drawn.row(10)[int((x - 95) * 2)];
            return OvColour(redOf(pixel), greenOf(pixel), blueOf(pixel));
        };
        for (const double x : {108.0, 111.5}) EXPECT_THAT(colour(x), IsColourNear(paper, 40));
        // The red square reaches from 100 to 120, so these points lie beside the text but still on
        // the photo, and the next two just outside it on the blue cover.
        for (const double x : {102.0, 106.0, 114.0, 118.0}) EXPECT_THAT(colour(x), IsColourNear(red, 40));
        for (const double x : {98.0, 122.0}) EXPECT_THAT(colour(x), IsColourNear(blue, 40));
        const std::string texts = textOf(cover, number);
        EXPECT_THAT(texts,
                    AllOf(HasSubstr((part.getSizeLabel() + " (" + part.getExportCode() + ")").utf8_string()),
                          HasSubstr("*C999999*")));
        // The title on the spine was switched on for PLC parts, so the other sheets must not show
        // it.
        EXPECT_EQ(texts.find("Scrapbook sample") != texts.npos, part.type == CoverPartType::PLC);
    }
}

TEST_F(Covers, WordsThatReachOverTheFoldStayOnTheHalfWhereMostOfThemStand) {
    const OvDoc& book = start("Photobook");
    // Places on the cover are measured from its margins, so the fold, at the start of the front
    // page, has a negative position.
    const double fold = -book.getMarginOrigin(0).x;
    // What counts is where the word stands and not its box. In the third case the middle of the
    // box is 10 mm behind the fold, on the front, but the word begins 100 mm before it. In the
    // first one the word starts 2 mm too early and yet lies mostly on the front.
    const struct {
        const char* what;
        double left, width;
        TextAlignment alignment;
        bool onFront;
    } cases[] = {
        {"from just before the fold", -2, 100, TextAlignment::left, true},
        {"up to just behind it", -98, 100, TextAlignment::right, false},
        {"on the back in a wide box", -100, 220, TextAlignment::left, false},
        {"in the middle of the front", 0, 200, TextAlignment::centre, true},
    };
    for (const auto& c : cases) {
        OvText text;
        text.setRect({fold + c.left, 20, c.width, 10});
        text.setText("Lisbon");
        text.setTextAlignment(c.alignment);
        EXPECT_EQ(isTextOnFront(text, book), c.onFront) << c.what;
    }
}

TEST_F(Covers, TheNameOfAPartCanBeReadOnADarkCover) {
    for (const char* product : {"Photobook", "Scrapbook"}) {
        start(product).coverColour = ink;
        mustExport();
        const wxString cover = part("cover");
        for (int number = 1; number <= countPages(cover); ++number) {
            // The cover is black here, so a white point 3.2 mm above the lower edge has to come
            // from the label of the part.
            EXPECT_THAT(colourAt(cover, number, {12, sheetOf(cover, number).h - 3.2}), IsColourNear(paper, 2))
                << product << " " << number;
        }
    }
}

TEST_F(Covers, ACoverAmongThePagesHasAnEmptyReverse) {
    brand("Scrapbook.exportCoverInPages = \"true\"\n");
    samples::placeText(start("Scrapbook").getPage(0), {0, 0, 100, 10}, "The cover");
    mustExport();
    EXPECT_THAT(textOf(part("pages"), 3), HasSubstr("The cover"));
    // A form feed and nothing else is the text of an empty page. The cover is on page 3 of the
    // PDF, so the book's first page follows on 5.
    EXPECT_EQ(textOf(part("pages"), 4), "\f");
    EXPECT_THAT(textOf(part("pages"), 5), HasSubstr("on page 1"));
}

TEST_F(Covers, ScriptsDrawWithAllTheirFunctions) {
    const std::string pen = " lineCap='butt' colour='#FF0000' width='1'";
    // The drawing commands are spread over one sheet, so that the points checked below can each be
    // traced to one of them.
    const std::string children =
        "<drawImage path='coverImage' rect='0,0,600,300'/>"
        "<drawImage path='backgroundImagePath' rect='10,10,20,20' addSpine='true'/>"
        "<drawImage path='frontCoverImage' rectFromRight='9.5,50,300,196'/>"
        "<drawImage path='backCoverImage' rect='0,50,30,20'/>"
        "<drawSpine coverSpineRect='290,50,0,196' coverPageRect='0,0,580,300' "
        "useCoverColourAsBkgColour='true'/>"
        "<drawCoverText pageScale='1' offset='0,0' cover.coverBleedWidth='3' cover.spineRect='0,0,0,0' "
        "cover.xoffset='0' addSpine='true'/>"
        "<drawBarcode x='60' y='100' str='*AZ-09 .$/+%*' rect='50,95,90,25' configure='true'>"
        "<Barcode x='0' y='10' font='36'/><BarcodeText x='0' y='12' font='1'/></drawBarcode>"
        "<drawBarcode x='60' y='150' str='*PLAIN*' rect='0,0,1,1' configure='true'/>"
        "<drawVerticalTrimMark x='100' y='0' length='5' colour='#FF0000'/>"
        "<drawAdditionalCoverCropMarks rect='120,0,10,300' length='8'" +
        pen +
        "/>"
        "<drawSpiralCoverCropMarks rect='140,0,10,300'" +
        pen +
        "/>"
        "<drawFlapMarks rect='160,0,10,300' length='4' colour='#FF0000'/>"
        "<drawPlcMarks width='600' height='300' distance='30' length='6' colour='#FF0000'/>"
        "<drawCropMarks rect='0,0,600,300' addSpine='true' whiteBackground='false'/>"
        "<drawText align='left' size='10' font='ArialMT' colour='#000000' loc='10,280'>For the lab</drawText>"
        "<drawCopyrightText rect='0,0,100,100'/>";
    // Two parts are exported. The first has addSpine on exportPage itself, which the second lacks,
    // and that alone makes its sheet wider: 600 + 9.5 against 600.
    const ExportResult result =
        runScript(partWith("addSpine='t' cover.scale='1' cover.crop='10' splitCoverExport='t'", children) +
                  partWith("saveImage='f'") + "<finishAndSavePDF/>");
    ASSERT_EQ(result.errorText, "");
    EXPECT_EQ(meta("spineWidthList"), "10,0");

    const wxString cover = part("cover");
    EXPECT_THAT(sheetOf(cover, 1), IsRect(OvRect(0, 0, 609.5, 300)));
    EXPECT_THAT(sheetOf(cover, 2), IsRect(OvRect(0, 0, 600, 300)));
    // The spine shifts or widens what is drawn. The background image from 10 to 30 grows to 39.5,
    // so 38 is blue and 41 is paper. The trim mark asked for at 100 appears at 104.75, half a
    // spine further, and the right flap mark at 160 + 10 + 9.5 = 179.5. The red points at 74.5 and
    // the blue one at 71 lie on either side of the square's upper edge.
    const std::pair<Point, OvColour> expected[] = {
        {{38, 20}, blue},     {{41, 20}, paper},   {{15, 60}, blue},   {{295, 10}, blue},
        {{311.5, 74.5}, red}, {{311.5, 71}, blue}, {{104.75, 3}, red}, {{130, 293}, red},
        {{145.5, 5}, red},    {{179.5, 298}, red}, {{606, 265}, red},  {{604.5, 1}, ink}};
    for (const auto& [point, colour] : expected)
        EXPECT_THAT(colourAt(cover, 1, point), IsColourNear(colour, 40)) << point.x << ", " << point.y;
    // The asterisks around the text in the script are the start and stop signs of Code 39, so a
    // reader doesn't return them.
    EXPECT_THAT(readBarcodes(cover, 1), AllOf(HasSubstr(":AZ-09 .$/+%\n"), HasSubstr(":PLAIN\n")));
    const std::string texts = textOf(cover, 1);
    EXPECT_THAT(texts, AllOf(HasSubstr("For the lab"), HasSubstr("Photobook sample")));
    // The first and the last find are the same, so the title was drawn exactly once.
    EXPECT_EQ(texts.find("Photobook sample"), texts.rfind("Photobook sample"));
    EXPECT_THAT(runTool("pdffonts " + quoted(cover)), testing::Not(HasSubstr("DejaVu")));
}

TEST_F(Covers, TheCopyrightBoxStandsAboveTheLogo) {
    const auto png = MagickImage(photos::draw(60, 40)).writeBlob("PNG");
    // The picture placed on page 1 below comes from this package, as its pkg path shows.
    installPackage("background", {{"star.png", {png.begin(), png.end()}}});
    changeProducts("<pdfTwoPageView value=\"true\"/>",
                   "<backCoverCopyrightText enabled='true'><font face='Arial' size='12' "
                   "colour='#000000'/></backCoverCopyrightText>");
    design(start("Photobook"), {0, 0});
    m_project->getPage(1).addObject(OvPicture("pkg://Test/star.png", 60, false));
    mustExport(true);
    const double top = 210 - m_project->getCoverLogoRect().h - 7;
    // White laid over the blue cover at about 68 percent gives this tone, as 0.68 * 255 is about
    // 173. Five millimetres higher the cover shows its plain blue, so the box has ended.
    EXPECT_THAT(colourAt(proof(), 1, {148, top - 2}), IsColourNear(OvColour(173, 173, 255), 12));
    EXPECT_THAT(colourAt(proof(), 1, {148, top - 7}), IsColourNear(blue, 12));
}

TEST_F(Covers, AFaultyScriptFailsTheExportWithItsText) {
    const std::string save = "<finishAndSavePDF/>";
    // Each script has one fault, and the error has to contain the text beside it: an attribute, a
    // code, a command or a type. Most of them also save the PDF, so that the fault itself is
    // reported. The one that draws a part but never saves is caught by its missing output.
    const std::pair<std::string, const char*> cases[] = {
        {partWith("addSpine='t' cover.scale='0'") + save, "cover.scale"},
        {partWith("addSpine='t' cover.scale='1' cover.crop='120'") + save, "cover.crop"},
        {partWith("", "<drawImage path='logo' rect='0,0,1,1'/>") + save, "128-01"},
        {partWith("", "<drawText align='center'/>") + save, "129-01"},
        {partWith("", "<drawSpiralCoverCropMarks lineCap='round'/>") + save, "130-01"},
        {partWith("", "<drawBarcode x='1'/>") + save, "'y'"},
        {partWith("") + save + "<dance/>", "unknown command 'dance'"},
        {"<exportPage id='a' type='Leather' layoutRect=''/>", "Leather"},
        {"<drawFlapMarks rect='0,0,1,1' length='1' colour='red'/>", "no page"},
        {partWith(""), "cover.qbp not exported correctly"},
        {"<broken", "pkg://Test/cover.xml"}};
    for (const auto& [script, text] : cases) {
        EXPECT_THAT(runScript(script).errorText.utf8_string(), HasSubstr(text));
        // A failed export must not leave a master file behind.
        EXPECT_FALSE(wxFileExists(masterFile()));
    }
    // Here the script itself is missing, so the error has to name the file that couldn't be
    // loaded.
    changeProducts("cover-LS-A4.xml", "gone.xml");
    start("Photobook");
    EXPECT_THAT(exportProject().errorText.utf8_string(), HasSubstr("gone.xml"));
}
