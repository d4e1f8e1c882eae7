// Letters that the user has chosen follow a page of another size; all others are the same in each.
#include "engine/commands/edits.h"
#include "engine/commands/resizedoccmd.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/selecting.h"
#include "engine/editing/texts.h"
#include "engine/model/objects/textroom.h"
#include "engine/text/pagetext.h"
#include "engine/text/textstylecustom.h"
#include "engine/text/textstyleid.h"

using namespace Ov;

namespace {

// Everything but the size is fixed, so two styles from here differ in nothing else.
std::shared_ptr<const TextStyleBase> lettersOf(double size) {
    return std::make_shared<TextStyleCustom>(
        TextStyleDef("para", "", "Vollkorn", size, 0, TextAlignment::left, false, 0, {}));
}

class ChosenLetters : public testing::Test {
protected:
    static std::shared_ptr<OvDoc> makeLargeBooklet() {
        // A named object lives until the function returns. As a bare temporary it would be gone
        // again before docType is called.
        const TestBook installsProducts;
        auto book = std::make_shared<OvDoc>(
            DocType::Base::docType("Booklet", PageFormat(PageFormat::landscape, 1), PhotoSortOrder::none));
        book->setExportSize(ExportSize::a3);
        // Appends five pages, so that there is a page 2, on which the tests write.
        for (int page = 0; page <= 4; ++page) book->appendEmptyPage();
        return book;
    }

    // The style is set before the text goes onto the page, so it isn't a step that could be
    // undone. After a resize the tests look the text up again by index and don't use the returned
    // reference any more.
    OvPageObject& write(double size, OvText text = makeText("Our family 2027 - 2028", {20, 20, 300, 10})) {
        text.setTextStyle(lettersOf(size));
        return m_book.add(2, text);
    }
    double sizeOf(int index) {
        return m_book.document.getPage(2).getObject(index)->getTextStyle().getStyle().size;
    }
    /// After an edit, so that the page doesn't come back as it was kept.
    void resize(ExportSize size) {
        // Moves the object at index 0, so one must lie on page 2 before resize is called. A failed
        // ASSERT_TRUE below leaves this method alone; the test that called it goes on.
        changePages(m_book.spread, [](EditedSpread& spread) { spread.getObject(2, 0)->moveVertically(1); });
        ASSERT_TRUE(submit<ResizeDocCmd>(m_book.spread, size));
    }

    EditedBook m_book{makeLargeBooklet()};
};

TEST_F(ChosenLetters, KeepATitleOnItsLineAndAreTheSameAgainInTheFormerSize) {
    OvPageObject& title = write(41);
    // Two percent wider than the words, so the title would break into two lines if its letters
    // shrank less than its box.
    title.setRect({20, 20, 1.02 * title.getTextWidth(), 10});
    const OvPage before = m_book.document.getPage(2);
    // Each size is worked out from the 41 of the first one and not from the step before: 41 * 277
    // / 400 is 28.3925 and 41 * 190 / 400 is 19.475. Going up from a5 to a4 has to give the same
    // as coming down from a3.
    for (const auto& [size, letters] : {std::pair{ExportSize::a4, 41 * 277 / 400.0},
                                        {ExportSize::a3, 41},
                                        {ExportSize::a5, 41 * 190 / 400.0},
                                        {ExportSize::a4, 41 * 277 / 400.0},
                                        {ExportSize::a3, 41}}) {
        resize(size);
        const OvPageObject& text = *m_book.document.getPage(2).getObject(0);
        EXPECT_DOUBLE_EQ(sizeOf(0), letters);
        EXPECT_EQ(wrapPageText(text.getText(), text.getTextStyle().getStyle(), text.getRect().w).size(), 1u);
    }
    // The conversion cuts off the fraction, so a size that came back as 40.9999 would be shown as
    // 40.
    EXPECT_EQ(int(sizeOf(0)), 41) << "as the font dialog shows it";
    while (m_book.history.Undo()) continue;
    EXPECT_TRUE(m_book.document.getPage(2).hasSameContent(before));
}

TEST_F(ChosenLetters, KeepTheirSizeWhenOnlyTheirColourIsChosenInTheSmallerOne) {
    write(40);
    resize(ExportSize::a4);
    // By now 40 has become 27.7, and the conversion below makes it 27. Scaled up from there it
    // would be 27 * 400 / 277, about 39, so the cut-off size must not count as a new choice.
    TextStyleDef font = m_book.document.getPage(2).getObject(0)->getTextStyle().getStyle();
    font.size = int(font.size);  // as the dialog gives it
    font.colour = {9, 9, 99};
    font.isColourPicked = true;
    selectObject(m_book.spread, 2, 0);
    changePages(m_book.spread, applyTextStyle, std::make_shared<TextStyleCustom>(font));
    resize(ExportSize::a3);
    EXPECT_EQ(sizeOf(0), 40);
}

// Twelve is the floor for letters that shrink: 13 * 277 / 400 is about 9 and so becomes 12. The 10
// was below it from the start and is left alone, neither shrunk nor raised.
TEST_F(ChosenLetters, CanBeReadAndKeepTheirOrder) {
    const double sizes[] = {10, 12, 13, 20, 24, 36, 72};
    for (const double size : sizes) write(size);
    for (const ExportSize size : {ExportSize::a4, ExportSize::a5, ExportSize::a3}) {
        resize(size);
        EXPECT_EQ(sizeOf(0), 10);
        for (int i = 1; i < int(std::size(sizes)); ++i) EXPECT_GE(sizeOf(i), std::max(sizeOf(i - 1), 12.0));
    }
    // In a5 the 20 would be 9.5 and is held at 12, and it stays there in a3 again. The 36 came
    // down to 17.1, above the floor, and so finds its way back.
    EXPECT_EQ(sizeOf(3), 12) << "they had come down to it";
    EXPECT_EQ(sizeOf(5), 36);
}

TEST_F(ChosenLetters, AreThoseOfTheUser) {
    // A default text marks the words as a place that the design provides, in contrast to a text
    // the user has added.
    OvText place = makeText("Our family");
    place.setDefaultText("Your title");
    const struct {
        const char* what;
        std::function<void()> write;
        bool follow;
    } cases[] = {
        {"the user's own", [&] { write(40); }, true},
        {"a caption's",
         [&] {
             OvPageObject& photo = m_book.add(2, "a", {20, 20, 100, 60});
             photo.setText("Anna");
             photo.setTextStyle(lettersOf(40));
         },
         true},
        {"a design's", [&] { write(40, place); }, false},
        {"chosen for a design's text",
         [&] {
             // Written at 30 and then given 40 by the user. The choice goes to the text just added
             // because adding it has also selected it.
             write(30, place);
             changePages(m_book.spread, applyTextStyle, lettersOf(40));
         },
         true},
        {"those that a room allows",
         [&] {
             keepInRoom(write(40), {100, false});
         },
         false},
        {"of a style in another colour",
         [&] {
             write(40).setTextStyle(std::make_shared<TextStyleId>("title"));
             changePages(m_book.spread, [](EditedSpread& spread) {
                 TextStyleDef font = spread.getObject(2, 0)->getTextStyle().getStyle();
                 // Only the colour differs from the style, so the size is still the style's and
                 // must stay, although the letters are custom ones now.
                 font.colour = {9, 9, 99};
                 font.isColourPicked = true;
                 applyTextStyle(spread, std::make_shared<TextStyleCustom>(font));
             });
         },
         false},
        {"of a style", [&] { write(40).setTextStyle(std::make_shared<TextStyleId>("title")); }, false},
    };
    for (const auto& [what, write, follow] : cases) {
        // Empties the page, so that index 0 is the object of this case.
        m_book.document.getPage(2).flush();
        write();
        // Read back and not taken as 40, as a room or a style may have set another size. Letters
        // of 40 that follow become 27.7.
        const double before = sizeOf(0);
        resize(ExportSize::a4);
        EXPECT_NEAR(sizeOf(0), before * (follow ? 277 / 400.0 : 1), 0.01) << what;
        // The next case is written in a3 again, from which the factor is reckoned.
        resize(ExportSize::a3);
    }
}

}  // namespace
