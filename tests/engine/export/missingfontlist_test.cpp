/*
 * Sets up a photobook with an uninstalled font in four text styles, then follows the list of
 * missing fonts from search to replacement. The list maps a face to pairs of page and object
 * index. Replacing must change the styles and also fit the text boxes to the new letters.
 */
#include "engine/export/missingfontlist.h"

#include "engine/editing/texts.h"
#include "engine/export/exporting.h"
#include "engine/model/document/currentdocument.h"
#include "engine/text/textstylecustom.h"
#include "engine/text/textstyleid.h"

using namespace Ov;

using MissingFonts = Export::Exporting;

TEST_F(MissingFonts, AreFoundWhereUsersCanChooseThemAndReplaced) {
    OvDoc& book = start("Photobook");
    TextStyleDef style("mine", "Mine", "Gone Sans", 10, "Regular", false, false, {}, 0, TextAlignment::left,
                       true);
    book.getStyleSheet().getStyle("mine") = style;
    const auto own = std::make_shared<TextStyleCustom>(style);
    // The flag changes after "mine" was assigned, so of the sheet's two styles just "hidden"
    // carries it and must stay out of the list.
    style.includeInDialog = false;
    book.getStyleSheet().getStyle("hidden") = style;
    book.getPage(1).getObject(0)->setTextStyle(own);
    book.getPage(1).getObject(1)->setTextStyle(std::make_shared<TextStyleId>("hidden"));
    book.getPage(1).getObject(2)->setTextStyle(std::make_shared<TextStyleId>("unknown"));
    book.getPage(2).getObject(1)->setTextStyle(std::make_shared<TextStyleId>("mine"));

    MissingFontList missing;
    missing.checkFonts(book, 2, 2);
    EXPECT_EQ(missing["Gone Sans"].size(), 1u);
    missing.checkFonts(book);
    using namespace testing;
    EXPECT_THAT(missing, ElementsAre(Pair("Gone Sans", ElementsAre(Pair(1, 0), Pair(2, 1)))));

    OvPageObject& text = *book.getPage(2).getObject(1);
    text.setText("Wide letters need more lines than narrow ones did, and high ones more room for each line.");
    // A box 5 high can't hold this text at 10 points, so its growth shows that replacing the font
    // measures the text again.
    text.setBoundingRect({20, 20, 30, 5});
    missing.replaceMissingFonts("Arial", book);
    const WorkingDocument working(book);
    EXPECT_GT(text.getBoundingRect().h, 6);
    EXPECT_NEAR(text.getBoundingRect().h, textHeight(text), 0.01);
    EXPECT_EQ(book.getStyleSheet().find("mine")->face, "Arial");
    EXPECT_EQ(own->getStyle().face, "Gone Sans") << "copies of the object keep theirs";
    missing.checkFonts(book);
    EXPECT_TRUE(missing.empty());
}
