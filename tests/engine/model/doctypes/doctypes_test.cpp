// What the products answer, with the branding and the product database that we ship.
#include <gtest/gtest.h>
#include <wx/filename.h>

#include "engine/core/textexception.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photobook.h"
#include "engine/model/doctypes/spine.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/product/exception.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/platform/guithread.h"
#include "engine/values/pageformat.h"
#include "engine/values/point.h"
#include "support/shippedproducts.h"

using Ov::ExportSize;
using Ov::DocType::Base;

namespace {

// Landscape in size 2 is 297 x 210, the page that most numbers in these tests are worked out from.
std::unique_ptr<Base> product(const wxString& typeName, int orientation = PageFormat::landscape,
                              int size = 2) {
    return Base::docType(typeName, PageFormat(orientation, size), PhotoSortOrder::byName);
}

/// A photobook whose page one lies where the test wants it.
class SidedBook : public Ov::DocType::Photobook {
public:
    explicit SidedBook(bool left) : m_left(left) {}
    // The answer is a number: 1 puts page one on the left, 0 on the right.
    int getPageOneLocation() const override { return m_left; }

private:
    bool m_left;
};

// Both ends are included.
wxString namesOf(const Base& type, int from, int to) {
    wxString names;
    for (int page = from; page <= to; ++page) names << type.getPageName(page) << "|";
    return names;
}

/// Our database with a text exchanged, for as long as this lives.
class ChangedProducts {
public:
    // Replaces every occurrence in the database, so a text that several products share changes for
    // all of them.
    ChangedProducts(const wxString& old, const wxString& now) {
        wxString text;
        wxFFile(ORVELA_CONTENT "/packages/ProductDb/product-db.xml").ReadAll(&text, wxConvUTF8);
        // A test that changes nothing would prove nothing, so a text that is no longer in the
        // database counts as a failure.
        EXPECT_GT(text.Replace(old, now), 0u);
        auto document = std::make_shared<Ov::XmlDocument>();
        document->parse(text);
        ProductDatabase::install(document);
    }
    // Puts back the shipped database rather than the one found before, so two of these should not
    // live at the same time.
    ~ChangedProducts() { ProductDatabase::install(shippedProducts()); }
};

}  // namespace

TEST(DocType, isMadeFromItsExactName) {
    for (const char* name :
         {"Photobook", "LayflatPhotobook", "FlushMount", "Booklet", "Recipebook", "KVW::WindowedPhotobook",
          "Scrapbook", "GiftCard::LandscapeTopBound", "GiftCard::PortraitLeftBound",
          "GiftCard::SquareLeftBound", "GiftCard::SquareTopBound", "Generic::MouseMat", "Generic::PromoCard",
          "CoverOnly::StationeryCoverOnly"}) {
        const auto type = product(name, PageFormat::square);
        EXPECT_EQ(type->getTypeName(), name);
        // A clone must keep both the class and the format.
        EXPECT_EQ(type->clone()->getTypeName(), name);
        EXPECT_EQ(type->clone()->getPageFormat(), PageFormat(PageFormat::square, 2));
    }
    try {
        product("photobook");
        // Reached only if no exception came, and fails the test then.
        FAIL();
    } catch (const Ov::TextException& error) {
        EXPECT_EQ(error.message(), "DocType::Base::docType: photobook improper product name");
    }
}

TEST(DocType, newDocumentsHaveTheProductsPages) {
    // Products start with the fewest pages they can have: the flush mount with two, the booklet
    // with 8, the cards with one for each side. Cards and the mouse mat have no cover, so their
    // page 0 has just its number for a name.
    const struct {
        const char* name;
        int orientation;
        int innerPages;
        int coverObjects;  // logo and spine text
        const char* pageNames;
    } cases[] = {
        {"Photobook", PageFormat::landscape, 1, 2, "Front Cover|1|"},
        {"LayflatPhotobook", PageFormat::portrait, 1, 2, "Front Cover|1|"},
        {"FlushMount", PageFormat::square, 2, 2, "Front Cover|1|2|"},
        {"Scrapbook", PageFormat::square, 1, 0, "Cover|1|"},
        {"Recipebook", PageFormat::portrait, 1, 0, "Cover|1|"},
        {"KVW::WindowedPhotobook", PageFormat::landscape, 1, 0, "Cover|1|"},
        {"Booklet", PageFormat::portrait, 8, 0, "Cover|1|2|3|4|5|6|7|8|"},
        {"GiftCard::LandscapeTopBound", PageFormat::landscape, 4, 0,
         "0|Front|Inside Top|Inside Bottom|Back |"},
        {"GiftCard::SquareLeftBound", PageFormat::square, 4, 0, "0|Front|Inside Left|Inside Right|Back |"},
        {"Generic::PromoCard", PageFormat::portrait, 2, 0, "0|Front|Back|"},
        {"Generic::MouseMat", PageFormat::landscape, 1, 0, "0|Front|"},
        {"CoverOnly::StationeryCoverOnly", PageFormat::landscape, 0, 0, "Cover|"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        const auto type = product(each.name, each.orientation);
        const auto document = type->createDocument();
        EXPECT_EQ(document->getNrPages(), each.innerPages);
        EXPECT_EQ(document->getPage(0).getObjectCount(), each.coverObjects);
        EXPECT_EQ(namesOf(*type, 0, each.innerPages), each.pageNames);
    }
}

TEST(DocType, savedProjectsOpenAsTheSameProduct) {
    Ov::registerPersistFactories();
    const wxString path = wxFileName::CreateTempFileName("") + ".qbk";
    for (const char* name :
         {"Photobook", "LayflatPhotobook", "FlushMount", "Booklet", "Recipebook", "KVW::WindowedPhotobook",
          "Scrapbook", "GiftCard::SquareLeftBound", "GiftCard::SquareTopBound", "Generic::MouseMat",
          "Generic::PromoCard", "CoverOnly::StationeryCoverOnly"}) {
        SCOPED_TRACE(name);
        // Gift cards are made in size 2 here, the other products in size 1.
        const int size = wxString(name).StartsWith("GiftCard") ? 2 : 1;
        const auto document = product(name, PageFormat::square, size)->createDocument();
        document->setFilePath(path);
        document->save();
        // Opens into a landscape photobook, so what is found after loading must come from the
        // file.
        OvDoc opened(product("Photobook"));
        ASSERT_TRUE(opened.load(path));
        EXPECT_EQ(opened.getDocType().getTypeName(), name);
        EXPECT_EQ(opened.getDocType().getPageFormat(), PageFormat(PageFormat::square, size));
        EXPECT_EQ(opened.getNrPages(), document->getNrPages());
        EXPECT_EQ(opened.getPage(0).getObjectCount(), document->getPage(0).getObjectCount());
    }
    wxRemoveFile(path);
}

TEST(DocType, wrapAroundCoversCountFromTheSpine) {
    const auto book = product("Photobook");
    EXPECT_TRUE(book->isCoverWrapAround() && book->hasCoverLogos() && book->hasCoverBarcodes());
    EXPECT_FALSE(book->hasCoverFlaps());
    // The back cover is page -1 and the front page 0.
    EXPECT_EQ(book->getFirstPageNumber(), -1);
    EXPECT_EQ(book->getMarginOrigin(0), (Ov::Point{10, 10}));
    EXPECT_EQ(book->getMarginOrigin(-1), (Ov::Point{10, 10}));
    EXPECT_EQ(book->getMarginOrigin(-3), (Ov::Point{5, 5}));

    // The halves of the cover lie side by side, 297 + 297 = 594, with the front on the right.
    // Centred rectangles count from the front's left edge, so the back begins at -297. Relative
    // ones count from the margin's corner, which takes off another 10: -307. A safe area loses 10
    // on each side, which gives 277 x 190. A flap that does not exist is all -1.
    const struct {
        const char* what;
        OvRect answer;
        OvRect expected;
    } cases[] = {
        {"front", book->getPageRect(0), {297, 0, 297, 210}},
        {"front size", book->getPageSize(0), {0, 0, 297, 210}},
        {"front relative", book->getPageRectRelative(0), {-10, -10, 297, 210}},
        {"own format", book->getFormatPageSize(0), {-15, -15, 297, 210}},
        {"both halves", book->getFullPageRect(-1), {0, 0, 594, 210}},
        {"centred", book->getCoverCentredRect(0), {-297, 0, 594, 210}},
        {"centred relative", book->getFullPageRectRelative(0), {-307, -10, 594, 210}},
        {"back relative", book->getCoverRectRelative(), {-307, -10, 297, 210}},
        {"back without flap", book->getCoverRectNoFlapRelative(), {-307, -10, 297, 210}},
        {"front in both halves", book->getCoverNoFlapRectInFull(), {297, 0, 297, 210}},
        {"flap", book->getFlapRect(0), {-1, -1, -1, -1}},
        {"safe front", book->getSafeRect(0), {0, 0, 277, 190}},
        {"safe back", book->getSafeRect(-1), {-297, 0, 277, 190}},
        {"inner page", book->getPageRectRelative(7), {-10, -10, 297, 210}},
        {"inner safe", book->getSafeRect(7), {0, 0, 277, 190}},
        {"a number too high gives the first", book->getMarginRect(1, 5), {10, 10, 277, 190}},
        {"no window", book->getMaskRect(1, true), {0, 0, 297, 210}},
    };
    for (const auto& each : cases) EXPECT_EQ(each.answer, each.expected) << each.what;
}

TEST(DocType, plainCoversLieLikeInnerPages) {
    const auto book = product("Scrapbook", PageFormat::portrait, 1);
    EXPECT_FALSE(book->isCoverWrapAround() || book->hasCoverLogos() || book->hasCoverBarcodes());
    EXPECT_EQ(book->getFirstPageNumber(), 0);
    // Without a back half the centred rectangle is just the page, and no spine is added whatever
    // the number of pages.
    EXPECT_EQ(book->getCoverCentredRect(0), OvRect(0, 0, 297, 420));
    EXPECT_EQ(book->getFullPageRectRelative(0), OvRect(-10, -10, 297, 420));
    EXPECT_EQ(book->getSpineWidth(0, 100), 0);

    const auto windowed = product("KVW::WindowedPhotobook");
    windowed->setExportSize(ExportSize::a4);
    EXPECT_EQ(windowed->getMaskType(), 2);
    EXPECT_EQ(windowed->getMaskRect(0, true), OvRect(71, 50, 155, 109));
    // Without the window the whole page is the answer.
    EXPECT_EQ(windowed->getMaskRect(0, false), OvRect(0, 0, 297, 210));
}

TEST(DocType, answersForItsNewFormatAtOnce) {
    const auto book = product("Photobook");
    EXPECT_EQ(book->getSafeRect(1).w, 277);
    book->setPageFormat(PageFormat(PageFormat::square, 1));
    EXPECT_EQ(book->getSafeRect(1).w, 277);
    // The safe width is 277 in both formats, so the height, 190 before, shows that nothing is kept
    // from the old format.
    EXPECT_EQ(book->getSafeRect(1).h, 277);
    EXPECT_EQ(book->getPageRect(0), OvRect(297, 0, 297, 297));
    // Asking about another format does not switch the product to it.
    EXPECT_EQ(book->getPageRectForFormat(1, PageFormat(PageFormat::portrait, 2)), OvRect(0, 0, 210, 297));
}

TEST(DocType, sidesFollowPageOne) {
    // With page one on the right it stands alone, and 2 and 3 form a spread; with page one on the
    // left 1 and 2 do. The gap is 0 inside a spread, 10 after its last page and 5 after the cover.
    const struct {
        int page;
        bool left, right, ends, endsOrBack;
        int gap;
    } onRight[] = {{-1, false, false, false, true, 0},
                   {0, true, false, true, true, 5},
                   {1, false, true, true, true, 10},
                   {2, true, false, false, false, 0},
                   {3, false, true, true, true, 10}},
      onLeft[] = {{-1, true, true, false, false, 0},
                  {0, false, true, true, true, 5},
                  {1, true, false, false, false, 0},
                  {2, false, true, true, true, 10},
                  {3, true, false, false, false, 0}};
    // The tables have a type without a name, so the lambda takes them as auto. The reference keeps
    // them arrays that a range loop can go through.
    const auto check = [](const SidedBook& book, const auto& cases) {
        for (const auto& each : cases) {
            SCOPED_TRACE(each.page);
            EXPECT_EQ(book.isLeftPage(each.page), each.left);
            EXPECT_EQ(book.isRightPage(each.page), each.right);
            EXPECT_EQ(book.endsSpread(each.page), each.ends);
            EXPECT_EQ(book.endsSpreadOrBack(each.page), each.endsOrBack);
            EXPECT_EQ(book.getPageGap(each.page), each.gap);
        }
    };
    check(SidedBook(false), onRight);
    check(SidedBook(true), onLeft);

    const auto card = product("GiftCard::PortraitLeftBound", PageFormat::portrait);
    for (int page : {0, 1, 3}) EXPECT_TRUE(card->endsSpreadOrBack(page));
    for (int page : {-1, 2}) EXPECT_FALSE(card->endsSpreadOrBack(page));
    // Page 1 of the card ends a spread and is followed by the wide gap; pages 2 and 3 face each
    // other with the narrow one between them.
    EXPECT_EQ(card->getPageGap(1), 10);
    EXPECT_EQ(card->getPageGap(2), 5);
}

TEST(DocType, photosOverTwoPagesMeetAtTheGutter) {
    const auto book = product("Photobook");
    EXPECT_EQ(book->getSpanOffset(0), 0);
    // The overlap of 5 is taken off the page width: 297 - 5 = 292. The layflat book has no overlap
    // and moves by the full 297.
    EXPECT_EQ(book->getSpanOffset(2), 292);
    EXPECT_EQ(book->getSpanOffset(3), 0);
    const auto flat = product("LayflatPhotobook");
    EXPECT_EQ(flat->getSpanPagesOverlap(), 0);
    EXPECT_EQ(flat->getSpanOffset(2), 297);
    EXPECT_EQ(flat->getSpanOffset(3), 0);
}

TEST(DocType, pageCountsFollowTheRecord) {
    // Filled in by each call, whether or not the product prevents the export.
    int multiple = 0;
    EXPECT_FALSE(product("Photobook")->preventsExportForPageCount(multiple));
    EXPECT_EQ(multiple, 1);
    EXPECT_TRUE(product("Booklet")->preventsExportForPageCount(multiple));
    EXPECT_EQ(multiple, 4);
    EXPECT_TRUE(product("FlushMount")->getPageStockWarning().Contains("35 spreads (70 pages)"));
    EXPECT_TRUE(product("Photobook")->getPageStockWarning().Contains("books over 151 pages"));

    // Without limits of its own a product has none: no count is raised to the missing minimum.
    const ChangedProducts changed("<minNrPages>20</minNrPages><maxNrPages>200</maxNrPages>", "");
    const auto book = product("Photobook");
    // Minus one stands for no limit.
    EXPECT_EQ(book->getMaxPageCount(), -1);
    // With the shipped record 10 pages would count as the minimum of 20 and give 9.5; here they
    // give 8.75.
    EXPECT_DOUBLE_EQ(book->getSpineWidth(0, 10), 8 + 10 * 0.075);
}

TEST(DocType, aBookletWithLessThanItsLeastSheetsIsNotExported) {
    wxString told;
    // Keeps only the last notice. The lambda refers to a local variable, so the presenter has to
    // be removed before the test ends.
    Ov::setNoticePresenter([&](const wxString& text, const wxString&, Ov::NoticeKind) { told = text; });
    const auto canBeExported = [](const wxString& typeName, int pages) {
        OvDoc book(product(typeName));
        // Adds one page more than asked for, because the first one is the cover.
        for (int i = 0; i <= pages; ++i) book.appendEmptyPage();
        return book.checkPageCountMultiple();
    };
    // Four is a multiple of 4, so the minimum of 8 has to be checked separately. Ten is above the
    // minimum and fails on the multiple.
    EXPECT_FALSE(canBeExported("Booklet", 4)) << "its back cover would come in the middle";
    EXPECT_EQ(told, "Not enough pages (minimum = 8)");
    EXPECT_FALSE(canBeExported("Booklet", 10));
    EXPECT_TRUE(told.StartsWith("The final page count must be a multiple of 4"));
    EXPECT_TRUE(canBeExported("Booklet", 8));
    EXPECT_TRUE(canBeExported("Scrapbook", 4)) << "blank pages follow";
    Ov::setNoticePresenter({});
}

TEST(DocType, spinesGrowWithThePages) {
    const auto book = product("Photobook");
    // The first number picks the kind of cover and with it the fixed part of the width: 8 for kind
    // 0 and 0.5 for kind 10, each with 0.075 per page. Kind 11 has no spine.
    EXPECT_DOUBLE_EQ(book->getSpineWidth(0, 100), 8 + 100 * 0.075);
    EXPECT_DOUBLE_EQ(book->getSpineWidth(10, 100), 0.5 + 100 * 0.075);
    EXPECT_DOUBLE_EQ(book->getSpineWidth(5, 2), 8 + 20 * 0.075);  // the least there is
    EXPECT_EQ(book->getSpineWidth(11, 100), 0);

    // Read in threes: up to how many pages, the fixed width, the width per page. 100 pages still
    // belong to the first entry, 2 + 100 * 0.1 = 12, and 150 to the second, 3 + 150 * 0.08 = 15.
    // The incomplete third entry is passed over, so 250 pages use the second as well: 3 + 20 = 23.
    const std::vector<double> table{100, 2, 0.1, 200, 3, 0.08, 300, 9};
    EXPECT_DOUBLE_EQ(Ov::DocType::spineFromThickness(table, 100), 12);
    EXPECT_DOUBLE_EQ(Ov::DocType::spineFromThickness(table, 150), 15);
    EXPECT_DOUBLE_EQ(Ov::DocType::spineFromThickness(table, 250), 23);
    EXPECT_EQ(Ov::DocType::spineFromThickness({}, 250), 0);

    const std::vector<double> offer{5, 10, 15};
    // A width moves to the next larger spine on offer, even when it equals one, so 10 becomes 15.
    // Beyond the largest, the largest is the answer, and without an offer the width stays as it
    // is.
    const double widths[][2] = {{3, 5}, {10, 15}, {15, 15}, {40, 15}};
    for (const auto& [width, expected] : widths)
        EXPECT_EQ(Ov::DocType::snapSpineToOffer(width, offer), expected);
    EXPECT_EQ(Ov::DocType::snapSpineToOffer(7, {}), 7);
}

TEST(DocType, decoratingACoverAgainAddsNothingTwice) {
    const auto document = product("Photobook")->createDocument();
    OvPage& cover = document->getPage(0);
    OvPageObject& spine = *cover.getObject(cover.indexOfSpineText());
    // Positions count from the front's margin, so the page begins at -10 and the spine lies to the
    // left of that. Its width is 8 + 20 * 0.075 = 9.5.
    EXPECT_EQ(spine.getRect(), OvRect(-10 - 9.5, 0, 9.5, 190));  // beside the front, as wide as 20 pages
    spine.setText("Summer");
    // Decorating anew leaves the logo and one spine text, and the text typed before is gone.
    document->getDocType().redecorateCover(cover, *document);
    EXPECT_EQ(cover.getObjectCount(), 2);
    EXPECT_EQ(cover.findSpineText()->getText(), "");

    const auto card = product("GiftCard::SquareTopBound", PageFormat::square)->createDocument();
    // The second call must replace what the first one put on the back page.
    card->getDocType().redecorateBackPage(card->getPage(4));
    card->getDocType().redecorateBackPage(card->getPage(4));
    EXPECT_EQ(card->getPage(4).getObjectCount(), 1);
}

TEST(DocType, pageDescriptionsAreNoFormats) {
    // Only the first %d stands for the page number. The rest has to come through unchanged, which
    // it would not if the description went to a printf-like function: %s and %n would reach for
    // arguments that are not there.
    const ChangedProducts changed(R"(description="%d")", R"(description="%s Page %d of %d%n")");
    EXPECT_EQ(product("Photobook")->getPageName(7), "%s Page 7 of %d%n");
}

TEST(DocType, recipeBookAsksItsRecordFirst) {
    const auto book = product("Recipebook");
    EXPECT_FALSE(book->showsSpineText());
    EXPECT_EQ(book->getCoverExportCodes(), (std::set<wxString>{"B3", "B4", "F3", "F4"}));
    EXPECT_EQ(book->getAvailablePageSizes().size(), 4u);
    EXPECT_EQ(book->getSpanPagesOverlap(), 5);
    EXPECT_FALSE(book->disablesCoverBackgroundButton());

    // The book was made before this change and still answers from the new record, so it has to
    // look there each time it is asked.
    const ChangedProducts changed(
        R"(<showSpineText value="false"/>)",
        R"(<spanPagesOverlap value="2.5"/><disableCoverBackgroundButton value="true"/>
                                     <maskType>permanent</maskType>)");
    EXPECT_TRUE(book->showsSpineText());  // the branding's default
    EXPECT_EQ(book->getSpanPagesOverlap(), 2.5);
    EXPECT_TRUE(book->disablesCoverBackgroundButton());
    EXPECT_EQ(book->getMaskType(), 1);
}

TEST(DocType, keepsItsPageNumbering) {
    const auto document = product("Photobook")->createDocument();
    const Ov::WorkingDocument working(*document);
    Base& type = document->getDocType();
    EXPECT_TRUE(type.getPageNumbering().allowed);
    EXPECT_FALSE(type.getPageNumbering().enabled);
    // This is a copy, so the changes count for nothing until setPageNumbering hands it back.
    Ov::PageObjects::PageNumber numbering = type.getPageNumbering();
    numbering.enabled = true;
    numbering.preText = "Page";
    type.setPageNumbering(numbering);
    // A clone has to take the numbering along, not start from the product's default.
    EXPECT_EQ(type.clone()->getPageNumbering().preText, "Page");
    EXPECT_TRUE(type.getPageNumbering().isShown());
}

TEST(DocType, exportSizesFollowTheMenu) {
    const auto book = product("Photobook");
    const auto card = product("Generic::PromoCard");
    EXPECT_EQ(book->getExportSize(), ExportSize::none);
    book->setExportSize(ExportSize::a3);
    EXPECT_EQ(book->getExportSize(), ExportSize::a3);
    card->setExportSize(ExportSize::a3);
    // The card stays at a4 whatever is set, and answers yes to both sizes.
    EXPECT_EQ(card->getExportSize(), ExportSize::a4);
    EXPECT_TRUE(card->isExportSize(ExportSize::a3) && card->isExportSize(ExportSize::a4));
    book->setExportSize(ExportSize::a6);
    EXPECT_TRUE(book->isExportSize(ExportSize::a6));
    EXPECT_FALSE(book->isExportSize(ExportSize::a3));
    // The cast gives a value outside the menu. The book has to go on answering a6, the size set
    // before.
    book->setExportSize(ExportSize(7));  // as a damaged file may have it
    EXPECT_TRUE(book->isExportSize(ExportSize::a6));
}

TEST(DocType, namesItsProductInTexts) {
    // One variable is there already and must be overwritten, so the four at the end include it.
    std::map<wxString, wxString> variables{{"$productGenericSingular", "old"}};
    product("Booklet")->registerProductVariables(variables);
    EXPECT_EQ(variables["$productGenericSingular"], "booklet");
    EXPECT_EQ(variables["$productProperPlural"], "Photo booklets");
    EXPECT_EQ(variables.size(), 4u);
}

TEST(DocType, saysWhatTheDatabaseLacks) {
    const ChangedProducts changed(R"(id="Scrapbook")", R"(id="Other")");
    // A product without a record can still be made and asked simple questions, which it answers
    // with no. Only creating its document fails.
    EXPECT_THROW(product("Scrapbook")->createDocument(), Ov::BasicException);
    EXPECT_FALSE(product("Scrapbook")->isCoverWrapAround());
}
