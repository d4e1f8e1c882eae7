/*
 * Checks a sheet of named text styles: what each product starts with, what loading repairs or
 * keeps, and how a text either refers to a style by ID or carries its own. The fixture makes one
 * static sheet the current one, and TextStyleId looks its styles up there. Tests of storage write
 * with store or craft and read back with load.
 */
#include "engine/text/stylesheet.h"

#include "engine/persist/archivefixture.h"
#include "engine/persist/factory.h"
#include "engine/text/fontmap.h"
#include "engine/text/textstylecustom.h"
#include "engine/text/textstyleid.h"

using Product = StyleSheet::Product;

namespace {

class StyleSheetTest : public ArchiveTest {
protected:
    StyleSheetTest() {
        // The sheet is static and outlives each test, so it is emptied first; otherwise styles
        // added by one test would reach the next. Being static also lets the lambda below name it
        // without a capture.
        sheet = {};
        StyleSheet::setCurrentSheet([] { return &sheet; });
    }
    ~StyleSheetTest() override { StyleSheet::setCurrentSheet(nullptr); }
    inline static StyleSheet sheet;
};

TEST_F(StyleSheetTest, EveryProductStartsWithItsStyles) {
    EXPECT_EQ(StyleSheet(Product::other).styles().size(), 6u);
    EXPECT_EQ(StyleSheet(Product::weekDiary).styles().size(), 12u);
    EXPECT_EQ(StyleSheet(Product::monthCalendar).styles().size(), 38u);
    EXPECT_EQ(StyleSheet(Product::deskCalendar).styles().size(), 39u);

    const StyleSheet calendar(Product::monthCalendar);
    const TextStyleDef* title = calendar.find("elegantCalendarDayTitle");
    ASSERT_TRUE(title);
    EXPECT_EQ(title->face, "Georgia");
    EXPECT_TRUE(title->italic);
    EXPECT_EQ(title->colour, OvColour(102, 77, 64));
    for (const auto& [id, style] : calendar.styles()) EXPECT_TRUE(style.isFaceInstalled()) << style.face;
}

TEST_F(StyleSheetTest, LoadingRepairsOnlyFacesThatTheUserCannotChoose) {
    StyleSheet stored(Product::other);
    stored.getStyle("caption").face = "No such face";
    stored.getStyle("ruler").face = "No such face";
    // getStyle adds an entry when the sheet has none under that name, so the ID and the dialog
    // flag must be set by hand.
    TextStyleDef& own = stored.getStyle("mine");
    own.styleID = "mine";
    own.includeInDialog = true;
    store([&](auto& archive) { archive.writeObject("styles", stored); });

    StyleSheet loaded;
    // Loading adds to what the sheet holds: a style that the file lacks stays, here with its size
    // of 3.
    loaded.getStyle("kept").size = 3;
    load([&](auto& archive) { archive.readObject("styles", loaded); });
    EXPECT_EQ(loaded.find("caption")->face, "No such face");
    EXPECT_EQ(loaded.find("ruler")->face, Ov::defaultFace());
    // The test sets no order itself. After loading, an own style has 1000 and a built-in one such
    // as spine has its fixed place.
    EXPECT_EQ(loaded.find("mine")->displayOrder, 1000);
    EXPECT_EQ(loaded.find("spine")->displayOrder, 130);
    EXPECT_EQ(loaded.find("kept")->size, 3);
}

TEST_F(StyleSheetTest, ADamagedListLeavesTheSheetAsItWas) {
    // The list announces one entry and holds none, so reading throws before anything may reach the
    // sheet.
    craft("<styles><styles size=\"1\"></styles></styles>");
    StyleSheet loaded;
    EXPECT_THROW(load([&](auto& archive) { archive.readObject("styles", loaded); }), persist::exception);
    EXPECT_TRUE(loaded.styles().empty());
}

TEST_F(StyleSheetTest, ANamedStyleIsThatOfTheCurrentDocumentAndReadingAddsNone) {
    const Ov::TextStyleId title("title");
    // An unknown ID reads as a style of size 0. Unlike StyleSheet::getStyle, this must not add an
    // entry.
    EXPECT_EQ(title.getStyle().size, 0);
    EXPECT_TRUE(sheet.styles().empty());
    sheet.getStyle("title").size = 18;
    // The ID looks its style up at each call, so an object made before the style existed sees the
    // new size.
    EXPECT_EQ(title.getStyle().size, 18);
}

TEST_F(StyleSheetTest, OnlyOwnStylesHaveFacesToCollectAndRename) {
    TextStyleDef style;
    style.face = "Arial";
    std::set<wxString> faces;
    Ov::TextStyleCustom own(style);
    Ov::TextStyleId named("title");
    for (Ov::TextStyleBase* text :
         {static_cast<Ov::TextStyleBase*>(&own), static_cast<Ov::TextStyleBase*>(&named)}) {
        // Arial must take the entry with its own spelling, not the one for arial. The named style
        // has no face of its own, so it adds nothing to the set.
        text->replaceFace({{"Arial", "Georgia"}, {"arial", "Impact"}});
        text->collectFonts(faces);
    }
    EXPECT_EQ(faces, std::set<wxString>{"Georgia"});
}

TEST_F(StyleSheetTest, TextsStoreTheirStyleByClassName) {
    // A pointer to the base class is stored with the name of its real class, so both names need a
    // factory before reading can make the right object.
    persist::registerFactory<Ov::TextStyleId, Ov::TextStyleBase>("class Ov::TextStyleId");
    persist::registerFactory<Ov::TextStyleCustom, Ov::TextStyleBase>("class Ov::TextStyleCustom");
    TextStyleDef style;
    style.face = "Arial";
    const std::shared_ptr<const Ov::TextStyleBase> own = std::make_shared<Ov::TextStyleCustom>(style);
    const std::shared_ptr<const Ov::TextStyleBase> named = std::make_shared<Ov::TextStyleId>("title");
    store([&](auto& archive) {
        archive.writePointer("own", own);
        archive.writePointer("named", named);
    });
    // Set after storing, so the 18 read below can't come from the file: it holds the ID and not
    // the style.
    sheet.getStyle("title").size = 18;
    load([&](auto& archive) {
        std::shared_ptr<Ov::TextStyleBase> text;
        archive.readPointer("own", text);
        EXPECT_TRUE(text->isCustom());
        EXPECT_EQ(text->getStyle().face, "Arial");
        archive.readPointer("named", text);
        EXPECT_EQ(text->getStyle().size, 18);
    });
}

}  // namespace
