// The products that we ship, as a partner would start from them.
#include "support/shippedproducts.h"

#include <gtest/gtest.h>
#include <wx/filename.h>

#include <atomic>
#include <thread>

#include "engine/media/store.h"
#include "engine/model/doctypes/photobook.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/product/record.h"
#include "engine/settings/appsettings.h"
#include "engine/values/pageformat.h"
#include "engine/values/xmlvalues.h"

namespace {

// GoogleTest runs this SetUp once, before the first test, and takes ownership of the object
// registered below. That is why the bare new has no matching delete.
class Products : public testing::Environment {
    void SetUp() override { ProductDatabase::install(shippedProducts()); }
};
// All tests of this program work with them.
[[maybe_unused]] const auto* const products = testing::AddGlobalTestEnvironment(new Products);

// Types whose page rectangles must equal the plain page size. The diary, gift cards and calendars
// that formatsOf() treats apart are not among them.
const std::set<wxString> books = {"Photobook",  "LayflatPhotobook",       "FlushMount", "Scrapbook",
                                  "Recipebook", "KVW::WindowedPhotobook", "Booklet"};

/// Shape and size of everything that the program can ask for.
std::vector<PageFormat> formatsOf(const wxString& typeName) {
    if (typeName == "Diary") return {PageFormat(PageFormat::portrait, 2)};
    if (typeName.StartsWith("GiftCard::")) {
        // A card that names neither Square nor Landscape is taken as portrait.
        const int shape = typeName.Contains("Square")      ? PageFormat::square
                          : typeName.Contains("Landscape") ? PageFormat::landscape
                                                           : PageFormat::portrait;
        return {PageFormat(shape, 2)};
    }
    if (typeName.StartsWith("Calendar::")) {
        const int shape = typeName.EndsWith("MonthPerPage") ? PageFormat::portrait : PageFormat::square;
        return {PageFormat(shape, 1), PageFormat(shape, 2)};
    }
    // Any other type gets three shapes in sizes 1 and 2, which makes six formats. Booklet has size
    // 3 as well and comes to nine.
    std::vector<PageFormat> formats;
    for (int shape : {PageFormat::landscape, PageFormat::portrait, PageFormat::square})
        for (int size : {1, 2, 3})
            if (size < 3 || typeName == "Booklet") formats.emplace_back(shape, size);
    return formats;
}

}  // namespace

TEST(ShippedProducts, everyProductHasARecordInEveryFormat) {
    const auto types = Ov::AppSettings::getInstance().getProductsList();
    // Has to change with the product list. A new type also needs a look at formatsOf(), which
    // treats unknown names like books.
    EXPECT_EQ(types.size(), 17u);
    for (const wxString& type : types) {
        for (const PageFormat& format : formatsOf(type)) {
            SCOPED_TRACE(type + " " + format.getCode() + " " + format.getSizeName());
            const auto record = ProductDatabase::instance()->findRecord(type, format);
            EXPECT_TRUE(record->quickBookTypes.contains(type));
            EXPECT_TRUE(record->elementTypes.contains("standard"));
            const PageCountRules& rules = record->pageCountRules;
            EXPECT_TRUE(rules.enableMinMaxNrPages && rules.minNrPages >= 0 &&
                        rules.maxNrPages >= rules.minNrPages);
            // A book filled to its maximum must still have an allowed number of pages: with a
            // multiple of 4, a maximum of 100 passes and 90 does not.
            EXPECT_EQ(rules.maxNrPages % rules.pageCountMultiple, 0);
        }
    }
}

TEST(ShippedProducts, pagesOfBooksAreAsLargeAsTheirFormat) {
    for (const wxString& type : books) {
        for (const PageFormat& format : formatsOf(type)) {
            SCOPED_TRACE(type + " " + format.getCode() + " " + format.getSizeName());
            const auto record = ProductDatabase::instance()->findRecord(type, format);
            const OvRect size = format.getPageSize();
            EXPECT_EQ(record->pages.findPage(1).pageRect, size);
            EXPECT_EQ(record->pages.findPage(record->pageCountRules.maxNrPages).fullPageRect, size);
            const ProductPage& front = record->pages.findPage(0);
            // Compares the size alone, because on a wrap-around cover the front does not start at
            // 0 but to the right of the back.
            EXPECT_EQ(OvRect(0, 0, front.pageRect.w, front.pageRect.h), size);
            // Page -1, the back cover, is looked up just for wrap-around covers; the checks below
            // do not apply to the others.
            if (!front.isWrapAround) continue;

            const ProductPage& back = record->pages.findPage(-1);
            EXPECT_EQ(back.pageRect, size);
            EXPECT_EQ(front.pageRect.x, size.w);
            // Front and back lie on one sheet of double width: pages 297 wide give a sheet of 594.
            EXPECT_EQ(front.fullPageRect, OvRect(0, 0, 2 * size.w, size.h));
            EXPECT_EQ(back.fullPageRect, front.fullPageRect);

            // Regions count from the front's margin, and bleed on all sides but the spine.
            const auto margins = Ov::AppSettings::getInstance().getMargins(type, 0, format)->getRects();
            // Stops the test here if the count differs, since the indexes used below would run
            // past the end.
            ASSERT_EQ(margins.size(), 4u);
            const OvRect origin = margins[2];
            const ProductRegion& backRegion = back.regions.find(2);
            const ProductRegion& frontRegion = front.regions.find(3);
            // If the margin starts at 10 on a page 297 wide, the front reaches from -10 to 287 and
            // the back from -307 to -10, so they meet at the spine.
            EXPECT_EQ(frontRegion.layoutRect, OvRect(-origin.x, -origin.y, size.w, size.h));
            EXPECT_EQ(backRegion.layoutRect, OvRect(-origin.x - size.w, -origin.y, size.w, size.h));
            // The front keeps its left edge, which is the spine, and grows by 3 to the right. The
            // back moves its left edge out by 3 and is wider by the same amount, so its right edge
            // stays at the spine.
            EXPECT_EQ(frontRegion.layoutRectWithBleed,
                      OvRect(-origin.x, -origin.y - 3, size.w + 3, size.h + 6));
            EXPECT_EQ(backRegion.layoutRectWithBleed,
                      OvRect(-origin.x - size.w - 3, -origin.y - 3, size.w + 3, size.h + 6));
            EXPECT_EQ(backRegion.copyPaste.rect, backRegion.layoutRect);
            EXPECT_EQ(frontRegion.copyPaste.rect, frontRegion.layoutRect);
            // Copying leads across: from the back to region 3 on the front, and from the front to
            // region 2 on the back.
            EXPECT_EQ(backRegion.copyPaste.findFirstOf(front.regions), 3);
            EXPECT_EQ(frontRegion.copyPaste.findFirstOf(back.regions), 2);
            // A margin of 10 on each side takes 20 off the width and the height.
            for (int half : {1, 2}) {
                EXPECT_EQ(margins[half].w, size.w - 20);
                EXPECT_EQ(margins[half].h, size.h - 20);
            }
            EXPECT_EQ(margins[1].x, 10 - size.w);
        }
    }
}

TEST(ShippedProducts, aPhotoOverTwoPagesThatOpenFlatRunsThrough) {
    for (const char* type : {"Booklet", "LayflatPhotobook", "FlushMount"}) {
        for (const PageFormat& format : formatsOf(type)) {
            SCOPED_TRACE(type + (" " + format.getCode()) + " " + format.getSizeName());
            const auto book =
                Ov::DocType::Base::docType(type, format, PhotoSortOrder::none)->createDocument();
            const Ov::WorkingDocument working(*book);
            while (book->getNrPages() < 4) book->appendEmptyPage();
            // The photo has to start on a left page. If page 1 is one already, the next is 3,
            // otherwise it is 2; in both cases the facing page is within the four pages ensured
            // above.
            const int left = book->isLeftPage(1) ? 3 : 2;
            book->spanObject(left, book->getPage(left).addObject(OvPicture("", 120, false)), true, false);
            // Object rectangles count from the margin of their page, so its origin is added to get
            // a place on the paper that can be compared between pages.
            const auto placeOn = [&](int page) {
                return book->getPage(page).getObject(0)->getRect().x + book->getMarginOrigin(page).x;
            };
            // Seen from the right page, the same photo starts one page width further left: 10 on
            // the left page is 10 - 297 = -287 on the right one.
            EXPECT_NEAR(placeOn(left + 1), placeOn(left) - format.getPageSize().w, 0.01);
        }
    }
}

/// The images of both halves meet at the spine and lie inside the sheet, at the scale that the script names.
TEST(ShippedProducts, coverScriptsFitTheirFormat) {
    for (const PageFormat& format : formatsOf("Photobook")) {
        const auto record = ProductDatabase::instance()->findRecord("Photobook", format);
        // Must hold before front() is called, which is undefined for an empty vector.
        ASSERT_EQ(record->exportData.scripts.size(), 1u);
        wxString path = record->exportData.scripts.front();
        SCOPED_TRACE(path);
        path.Replace("pkg:/", ORVELA_CONTENT "/packages");
        wxString text;
        ASSERT_TRUE(wxFFile(path).ReadAll(&text, wxConvUTF8));
        Ov::XmlDocument script;
        script.parse(text);

        const OvRect size = format.getPageSize();
        // The hard cover, and the soft one that only some books get
        for (const auto& parent : {script.root(), script.root()->firstChildElement("if")}) {
            // Without an if element the parent is null; the condition turns this into a failed
            // assertion instead of a null access.
            const auto part = parent ? parent->firstChildElement("exportPage") : nullptr;
            ASSERT_TRUE(part);
            const double scale = part->getDoubleAttribute("cover.scale");
            const OvRect sheet = getRectAttribute(*part->firstChildElement("newPage"), "rect");
            const OvRect back =
                getRectAttribute(*part->findByAttribute("drawImage", "path", "backCoverImage"), "rect");
            // Measured from the right edge of the sheet, so equal numbers for front and back mean
            // that they mirror each other.
            const OvRect front = getRectAttribute(
                *part->findByAttribute("drawImage", "path", "frontCoverImage"), "rectFromRight");
            // The image includes the bleed of 3 on the outer side, the top and the bottom: a page
            // of 297 by 210 gives 300 by 216 before scaling.
            EXPECT_NEAR(back.w, (size.w + 3) * scale, 0.01);
            EXPECT_NEAR(back.h, (size.h + 6) * scale, 0.01);
            EXPECT_NEAR(back.x + back.w, sheet.w / 2, 0.01);
            EXPECT_EQ(front, back);
            // The space above the image equals the space below it.
            EXPECT_NEAR(back.y * 2 + back.h, sheet.h, 0.01);
            const Ov::Point texts = getPointAttribute(*part->firstChildElement("drawCoverText"), "offset");
            EXPECT_NEAR(texts.x + 2, back.x, 0.01);
            EXPECT_NEAR(texts.y + 2, back.y, 0.01);
        }
    }
}

TEST(ShippedProducts, comeFromTheInstalledPackage) {
    Ov::Media::Store::instance().reloadPackageLists(Ov::AppSettings::getInstance().getSoftwareCode());
    // Drops the products installed for the whole program, so that the page count below cannot come
    // from them.
    ProductDatabase::reset();
    EXPECT_EQ(Ov::DocType::Photobook().getMaxPageCount(), 200);
    // The other tests share this database and need the shipped products again.
    ProductDatabase::install(shippedProducts());
}

TEST(ShippedProducts, mayBeReadWhileTheyAreExchanged) {
    const Ov::DocType::Photobook book;
    std::atomic<bool> done = false;
    std::atomic<int> wrong = 0;
    // Declared after the two atomics and so destroyed before them: the threads are joined while
    // the values they use still exist.
    std::vector<std::jthread> readers;
    for (int i = 0; i < 4; ++i)
        readers.emplace_back([&] {
            while (!done)
                if (book.getPageRect(0).x != 297 || book.getPageNumbering().enabled) ++wrong;
        });
    // Each round replaces the products while four threads keep asking for values that are the same
    // in every installed set, so any other answer points to a half-finished exchange.
    for (int i = 0; i < 20; ++i) ProductDatabase::install(shippedProducts());
    // Must come before clear(), which joins the threads: they watch this flag and not the stop
    // request of jthread, so they would run on and the join would not return.
    done = true;
    readers.clear();
    EXPECT_EQ(wrong, 0);
}
