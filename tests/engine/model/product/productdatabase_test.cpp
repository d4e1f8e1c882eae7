/*
 * Feeds small XML texts to the product database and checks the records that come out, the defaults
 * for what is absent and the messages for what is wrong. database() wraps the sections under test
 * in a complete product tree, and parse(), read() and complaint() turn such a text into a
 * database, a record or an error message. The last tests turn to the lists inside a record, which
 * look up a page by its number and a region by its place.
 */
#include "engine/model/product/productdatabase.h"

#include <gtest/gtest.h>

#include "engine/core/xmldocument.h"
#include "engine/core/xmlexception.h"
#include "engine/model/product/exception.h"
#include "engine/model/product/record.h"
#include "engine/values/pageformat.h"

using Ov::Model::Product::Exception;
using Ov::Model::Product::Record;

namespace {

// Corresponds to the ids LS and A4 in database(), where the sections of atSize stand.
const PageFormat landscapeA4(PageFormat::landscape, 2);

// The least export data that is accepted: without the cover or its exporter type, findRecord
// throws.
const char* const cover = "<exportData><cover><exporterType>regular</exporterType></cover></exportData>";

// The caller writes start, end and step, so a test can leave one of them out. The two flags show
// that a bool may be spelled 'false' or just 'f'.
wxString page(const wxString& range, const wxString& more = "") {
    return "<page " + range +
           " index='pageNr' description='%d' isWrapAround='false' hasFlap='f'><dimensions>"
           "<pageRect>0,0,297,210</pageRect><pageRectNoFlap>0,0,297,210</pageRectNoFlap>"
           "<fullPageRect>0,0,594,210.5</fullPageRect></dimensions>" +
           more + "</page>";
}

// One range over all numbers from 0 to 999, so the tests that are not about ranges find whatever
// page they ask for.
const wxString pages = "<pages>" + page("start='0' end='999' step='1'") + "</pages>";

/// A database with one product in one size; the sections stand at its size or further out.
wxString database(const wxString& atSize, const wxString& atProduct = "", const wxString& atRoot = "") {
    // Sections can stand at three levels: root, product and size. A3 has none of its own and
    // depends on the levels above, and Scrapbook refers to Photobook through its like attribute.
    return "<db>" + atRoot + "<docTypes><docType id='Photobook'>" + atProduct +
           "<pageFormats><pageFormat id='LS'><pageSizes><pageSize id='A4'>" + atSize +
           "</pageSize><pageSize id='A3'/></pageSizes></pageFormat></pageFormats></docType>"
           "<docType id='Scrapbook' "
           "like='Photobook'><elementTypes><element>own</element></elementTypes></docType>"
           "</docTypes></db>";
}

ProductDatabase parse(const wxString& text) {
    auto document = std::make_shared<Ov::XmlDocument>();
    document->parse(text);
    return ProductDatabase(document);
}

// Copies the record out of the shared pointer, so a test can keep it after the temporary database
// is gone.
Record read(const wxString& text) {
    return *parse(text).findRecord("Photobook", landscapeA4);
}

// Gives the message of the exception, or "none" if the record was found. Parsing and lookup are
// both inside the try, and catching the base class covers errors of the XML reader as well as
// those of the product model.
wxString complaint(const wxString& text, const wxString& typeName = "Photobook",
                   const PageFormat& format = landscapeA4) {
    try {
        parse(text).findRecord(typeName, format);
        return "none";
    } catch (const Ov::BasicException& exception) {
        return exception.message();
    }
}

}  // namespace

TEST(ProductDatabase, takesEachSectionWholeFromTheNearestElement) {
    const wxString rootLayout =
        "<layout><doublePageView value='true'/><maskType>permanent</maskType></layout>";
    // Nothing stands at the size itself: the pages come from the product, the layout and the cover
    // from the root.
    const Record inherited = read(database("", pages, rootLayout + cover));
    EXPECT_TRUE(inherited.layout.doublePageView);
    EXPECT_EQ(inherited.layout.maskType, MaskType::permanent);

    // The layout at the size replaces the one at the root as a whole. The two are not merged, so
    // doublePageView and maskType fall back to their defaults although the root sets them.
    const Record nearer =
        read(database(pages + "<layout><autoCropNearSpine value='4'/></layout>", cover, rootLayout));
    EXPECT_EQ(nearer.layout.autoCropNearSpine, 4);
    EXPECT_FALSE(nearer.layout.doublePageView);
    EXPECT_EQ(nearer.layout.maskType, MaskType::none);
}

TEST(ProductDatabase, likeAnotherProductTakesItsSizesButOwnSectionsFirst) {
    // The lent list stands at the size, deeper in the tree than the own list of Scrapbook, and
    // still loses to it. The pages, which Scrapbook lacks, come from Photobook.
    auto products = parse(database(pages + "<elementTypes><element>lent</element></elementTypes>", cover));
    const auto record = products.findRecord("Scrapbook", landscapeA4);
    EXPECT_EQ(record->elementTypes, std::set<wxString>{"own"});
    EXPECT_EQ(record->pages.findPage(5).pageRect, OvRect(0, 0, 297, 210));
}

TEST(ProductDatabase, keepsRecordsForEachSizeAndPastItsOwnLife) {
    std::shared_ptr<const Record> record;
    {
        // This block ends the life of the database while the record is still held, and the last
        // line of the test then reads from it.
        auto products = parse(database("", pages + cover));
        record = products.findRecord("Photobook", landscapeA4);
        // Compares pointers: the same format gives the same object again. Another size gets an
        // object of its own, even though both draw their sections from the product.
        EXPECT_EQ(products.findRecord("Photobook", landscapeA4), record);
        EXPECT_NE(products.findRecord("Photobook", PageFormat(PageFormat::landscape, 1)), record);
    }
    EXPECT_EQ(record->pages.findPage(1).fullPageRect, OvRect(0, 0, 594, 210.5));
}

TEST(ProductDatabase, absentSectionsHaveDefaults) {
    const Record record = read(database(pages + cover));
    EXPECT_EQ(record.pageCountRules.pageCountMultiple, 1);
    // -1 stands for no limit, so it has to be told apart from a real minimum of 0.
    EXPECT_EQ(record.pageCountRules.minNrPages, -1);
    EXPECT_FALSE(record.layout.showSpineText.has_value());
    EXPECT_FALSE(record.pages.pagePairs.has_value());
    EXPECT_EQ(record.exportData.logoPositions.onBackPage, 2);
    EXPECT_TRUE(record.elementTypes.empty());
}

TEST(ProductDatabase, limitsCountOnlyWhenSwitchedOn) {
    const wxString limits = "<minNrPages>20</minNrPages><maxNrPages>100</maxNrPages>";
    const auto rules = [&](const wxString& text) {
        return read(database(pages + cover + "<pagesGlobal>" + text + limits + "</pagesGlobal>"))
            .pageCountRules;
    };
    // Without the switch the limits are not read and stay at -1. Once the element is present they
    // are read, even if it says false, so the numbers alone do not tell whether a limit is in
    // force.
    EXPECT_EQ(rules("").minNrPages, -1);
    EXPECT_EQ(rules("<enableMinMaxNrPages>false</enableMinMaxNrPages>").minNrPages, 20);
    EXPECT_EQ(rules("<enableMinMaxNrPages>true</enableMinMaxNrPages>").maxNrPages, 100);
}

TEST(ProductDatabase, listsMayHaveBlanksAtTheirCommas) {
    const Record record = read(database(pages + R"(<availablePageSizes>A4, Very large</availablePageSizes>
        <exportData><cover><exporterType>regular</exporterType><exportCodes>A4, L4</exportCodes></cover></exportData>)"));
    // The blank after a comma is dropped, but the one inside "Very large" belongs to the name.
    EXPECT_EQ(record.availablePageSizes, (std::vector<wxString>{"A4", "Very large"}));
    EXPECT_EQ(record.exportData.exportCodes, (std::set<wxString>{"A4", "L4"}));
}

TEST(ProductDatabase, readsTheCoverExport) {
    const auto data = read(database(pages + R"(<exportData><cover>
        <exporterType>programmable-cover</exporterType>
        <exportCodes>A4,L4</exportCodes>
        <exportSpineText><PLC2 value="t"/><PLC value="false"/></exportSpineText>
        <exportPLCBarcodePosition>flushbottom</exportPLCBarcodePosition>
        <spineConfigValues>8,x,0.075</spineConfigValues>
        <scripts><script path="pkg://A/a.xml"/><script path="pkg://A/b.xml"/></scripts></cover>
        <backCoverCopyrightText enabled="true"><font face="Arial" size="7" colour="#0aFF10"/></backCoverCopyrightText>
        <backPageCopyrightText enabled="false"/>
        <logoPositions onBackCover="Middle" onBackFlap="top" onFrontFlap="bottom" onBackPage="TOP"/>
        </exportData>)"))
                          .exportData;
    EXPECT_EQ(data.scripts, (std::vector<wxString>{"pkg://A/a.xml", "pkg://A/b.xml"}));
    EXPECT_EQ(data.exportCodes, (std::set<wxString>{"A4", "L4"}));
    // Three outcomes: the element says true, the element says false, or there is no such element
    // and the caller gets no value at all.
    EXPECT_EQ(data.spineTextFlag("PLC2"), true);
    EXPECT_EQ(data.spineTextFlag("PLC"), false);
    EXPECT_EQ(data.spineTextFlag("DustJacket"), std::nullopt);
    // The text flushbottom leaves the position unset and raises no error.
    EXPECT_FALSE(data.plcBarcodePosition.has_value());
    // The x is no number and is left out, while the values around it are kept in their order.
    EXPECT_EQ(data.spineConfigValues, (std::vector<double>{8, 0.075}));
    // Hexadecimal digits in either case: 0a is 10, FF is 255 and 10 is 16.
    EXPECT_EQ(data.backCoverCopyrightText.colour, OvColour(10, 255, 16));
    EXPECT_EQ(data.backCoverCopyrightText.size, 7);
    // A text that is switched off needs no font. Switched on without one, it is an error, as the
    // next test shows.
    EXPECT_FALSE(data.backPageCopyrightText.enabled);
    // Positions become numbers, top being 0 and middle 1, and their case does not matter.
    EXPECT_EQ(data.logoPositions.onBackCover, 1);
    EXPECT_EQ(data.logoPositions.onBackPage, 0);
}

TEST(ProductDatabase, saysWhatIsMissingOrMalformed) {
    const auto exportData = [](const wxString& content) {
        return database(pages + "<exportData>" + content + "</exportData>");
    };
    const wxString regular = "<cover><exporterType>regular</exporterType></cover>";
    // Rows take a text that would otherwise be accepted and spoil a part of it. The exporter type
    // is compared with its case, so 'Regular' is refused, unlike the logo positions. Even an XML
    // comment among the pages is an error, because it has no attributes.
    const struct {
        wxString text;
        const char* message;  // the end of it: errors in the file begin with their place
    } cases[] = {
        {database(pages), "exportData not found in product db"},
        {database(cover), "pages not found in product db"},
        {database("<pages>" + page("start='0' end='9' step='1'") + "<!-- --></pages>" + cover),
         "attributes not supported"},
        {database("<pages>" + page("start='0' end='9'") + "</pages>" + cover), "can't find attribute 'step'"},
        {database(pages + cover + "<layout><doublePageView value='yes'/></layout>"),
         "attribute 'value' is not a bool"},
        {database(pages + cover + "<availablePageSizes/>"), "can't get text, element is empty"},
        {exportData(""), "cover export data unavailable"},
        {exportData("<cover/>"), "cover export type unavailable"},
        {exportData("<cover><exporterType>Regular</exporterType></cover>"),
         "unknown cover export type 'Regular'"},
        {exportData("<cover><exporterType>programmable-cover</exporterType><scripts/></cover>"),
         "cover export scripts unavailable"},
        {exportData(regular + "<logoPositions onBackCover='left' onBackFlap='top'/>"),
         "unknown logo position"},
        {exportData(regular + "<backPageCopyrightText enabled='t'/>"), "unknown copyright text font"},
        {exportData(regular + "<backPageCopyrightText enabled='t'><font face='A' size='7' colour='12345'/>"
                              "</backPageCopyrightText>"),
         "unknown copyright text font colour"},
    };
    for (const auto& each : cases)
        EXPECT_TRUE(complaint(each.text).EndsWith(each.message))
            << each.message << " / " << complaint(each.text);
}

TEST(ProductDatabase, namesTheProductShapeOrSizeItLacks) {
    const wxString text = database(pages + cover);
    // The lookup goes from product to shape to size, and the message ends with the id at which it
    // stopped: Booklet, SQ or A5.
    EXPECT_TRUE(complaint(text, "Booklet").EndsWith("XmlNode::findByAttribute (id, Booklet) can't find"));
    EXPECT_TRUE(
        complaint(text, "Photobook", PageFormat(PageFormat::square, 2)).EndsWith("(id, SQ) can't find"));
    EXPECT_TRUE(
        complaint(text, "Photobook", PageFormat(PageFormat::landscape, 3)).EndsWith("(id, A5) can't find"));
    // What matters here is that something is thrown; the wording is left open.
    EXPECT_NE(complaint("<db/>"), "none");
    EXPECT_NE(complaint("<db><docTypes><docType id='Photobook'/></docTypes></db>"), "none");
}

TEST(ProductPageList, earlierRangesShadowLaterOnes) {
    const wxString ranges = page("start='1' end='21' step='2'") + page("start='2' end='22' step='2'") +
                            page("start='30' end='40' step='0'");
    const ProductPageList list = read(database("<pages>" + ranges + "</pages>" + cover)).pages;
    // A page belongs to a range if whole steps lead to it from the start: 7 is 1 + 3 * 2. Page 8
    // is missed by the odd range and found in the next one as 2 + 3 * 2.
    EXPECT_EQ(list.findPage(7).start, 1);
    EXPECT_EQ(list.findPage(8).start, 2);
    EXPECT_EQ(list.findPage(30).start, 30);
    EXPECT_THROW(list.findPage(31), Exception);  // a range without steps covers its first page only
    EXPECT_EQ(list.firstPageNumber(), 1);
    // Written out instead of EXPECT_THROW because the message is checked too. Page 23 would
    // continue the odd range but lies past its end at 21.
    try {
        list.findPage(23);
        FAIL();
    } catch (const Exception& exception) {
        EXPECT_EQ(exception.message(), "can't find page number 23");
    }
}

TEST(ProductRegionList, findsTheRegionThatHoldsMostOfAnObject) {
    // Regions differ in place and width; the bleed adds 3 above and below but nothing at the
    // sides.
    const auto region = [](int id, double x, double w) {
        ProductRegion made;
        made.id = id;
        made.layoutRect = OvRect(x, 0, w, 100);
        made.layoutRectWithBleed = OvRect(x, -3, w, 106);
        return made;
    };
    // They touch at x = 15: region 2 covers 0 to 15, region 3 covers 15 to 100.
    const ProductRegionList regions{region(2, 0, 15), region(3, 15, 85)};
    // An object from 10 to 30 shares 5 with region 2 and 15 with region 3, so 3 wins. From 5 to 25
    // it shares 10 with both, and the first one is kept. Touching at 100 is not enough for a hit,
    // yet an object without width is found where it lies.
    const struct {
        double x, w;
        int id;
    } cases[] = {{10, 20, 3},   {20, 30, 3},   {5, 20, 2}, {-20, 10, -1},
                 {100, 10, -1}, {-10, 200, 3}, {5, 0, 2}};
    // The object lies at y = 500, far below both regions, so the hits show that just the
    // horizontal place counts.
    for (const auto& each : cases)
        EXPECT_EQ(regions.layoutHitTest(OvRect(each.x, 500, each.w, 1)), each.id) << each.x << ", " << each.w;

    EXPECT_EQ(regions.bleedRectAt(OvRect(20, 0, 5, 5)).y, -3);
    // Where the hit test would answer -1, asking for a rectangle throws, as there is none to
    // return.
    EXPECT_THROW(regions.layoutRectAt(OvRect(-20, 0, 10, 5)), ProductRegionList::NoRegion);
    EXPECT_EQ(regions.largestRect().w, 85);
    EXPECT_THROW(ProductRegionList().largestRect(), ProductRegionList::NoRegion);

    CopyPasteRule rule;
    rule.destinations = {5, 3, 2};
    // There is no region 5, and of the two that exist the result is 2, although 3 is named before
    // it. With no match at all the result is empty.
    EXPECT_EQ(rule.findFirstOf(regions), 2);
    rule.destinations = {5};
    EXPECT_EQ(rule.findFirstOf(regions), std::nullopt);
}
