/*
 * Checks text objects on a page: when a placeholder text becomes real text, how a box is resized,
 * how letters shrink to a given room, what survives storing, and how a spine title is drawn.
 * Storage tests write an object to an archive and read it into a fresh one, so that a difference
 * must come from the file format. Spine tests draw into a recording renderer and then look at the
 * recorded texts and rectangles; the renderer keeps what earlier calls in the same test drew.
 */
#include "engine/model/calendar/calendarcelltext.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textroom.h"
#include "engine/model/recordingrenderer.h"
#include "engine/model/testbook.h"
#include "engine/persist/archivefixture.h"
#include "engine/persist/factory.h"
#include "engine/text/pagetext.h"
#include "engine/text/textstylecustom.h"
#include "engine/text/textstyleid.h"
#include "engine/values/rects.h"

using Ov::PageObjects::CalendarCellText;
using Ov::PageObjects::SpineText;

namespace {

std::shared_ptr<Ov::TextStyleCustom> styleOf(double size) {
    TextStyleDef style;
    style.face = "Arial";
    style.size = size;
    return std::make_shared<Ov::TextStyleCustom>(style);
}

// Setting the same words again, scaling, restyling or aligning leaves the placeholder state alone;
// it ends with the first text that differs.
TEST(OvText, OnlyOtherWordsEndAPlaceholder) {
    OvText text;
    text.setText("Type text here");
    text.setPlaceholder(true);
    text.setRect({1, 2, 3, 4});
    text.scale(2);
    text.setTextStyle(styleOf(12));
    text.setTextAlignment(TextAlignment::centre);
    text.setText("Type text here");
    EXPECT_TRUE(text.isPlaceholder());
    text.setText("Our summer");
    EXPECT_FALSE(text.isPlaceholder());
}

TEST(OvText, ResizesBySidesAndNotBelowTwoMillimetres) {
    OvText text;
    text.setRect({10, 10, 50, 20});
    const OvRect start = text.getRect();
    // The pointer travels 10 to the right, which at a scale of 2 is 5 on the page: the left edge
    // goes from 10 to 15 and the width from 50 to 45. The 30 downwards have no effect on a side
    // handle.
    EXPECT_TRUE(text.resizeByHandle(2, start, {}, {100, 100}, {110, 130}, Ov::Edges::left));
    EXPECT_EQ(text.getRect(), OvRect(15, 10, 45, 20));
    // The travel of -98 is -49 on the page, which would leave 1 of the starting width of 50. A
    // refused drag returns false and keeps the last accepted box.
    EXPECT_FALSE(text.resizeByHandle(2, start, {}, {100, 100}, {2, 100}, Ov::Edges::right));
    EXPECT_EQ(text.getRect(), OvRect(15, 10, 45, 20));

    EXPECT_TRUE(text.canResizeWithHandle(Ov::Edges::left) && text.canResizeWithHandle(Ov::Edges::right));
    EXPECT_FALSE(text.canResizeWithHandle(Ov::Edges::top));
    text.lockResize = true;
    EXPECT_FALSE(text.canResizeWithHandle(Ov::Edges::left));
}

// The top edge is offered together with the side that the alignment holds in place. Centred text
// has no such side, and an immovable text offers no edge at all.
TEST(OvText, OthersSnapToTheEdgesThatStay) {
    OvText text;
    EXPECT_EQ(text.getResizeHandleMask(), Ov::Edges::top | Ov::Edges::left);
    text.setTextAlignment(TextAlignment::right);
    EXPECT_EQ(text.getResizeHandleMask(), Ov::Edges::top | Ov::Edges::right);
    text.setTextAlignment(TextAlignment::centre);
    EXPECT_EQ(text.getResizeHandleMask(), Ov::Edges::top);
    text.setMovable(false);
    EXPECT_EQ(text.getResizeHandleMask(), Ov::Edges::none);
}

TEST(OvText, LettersKeepToTheirRoomUntilTheUserChoosesTheirSize) {
    OvText text;
    text.setRect({10, 20, 100, 30});
    text.setTextStyle(styleOf(40));
    Ov::keepInRoom(text, {30, true});
    // Setting the text doesn't fit it here; fitTextHeight has to follow. The size returned is the
    // one in the text's own style, so it shows both shrinking and growing back.
    const auto write = [&](const wxString& words) {
        text.setText(words);
        Ov::fitTextHeight(text);
        return text.getTextStyle().getStyle().size;
    };
    EXPECT_LT(write("four\nshort\nlines\nhere"), 25);
    // The room runs from 20 to 50, so 35 is its middle: the box stays centred however high the
    // lines are.
    EXPECT_NEAR(Ov::centreOf(text.getRect()).y, 35, 0.01);
    // A single long word is shrunk until it fits the width of 100, rather than being broken over
    // two lines.
    EXPECT_LT(write("Donaudampfschifffahrtsgesellschaft"), 25);
    EXPECT_EQ(Ov::wrapPageText(text.getText(), text.getTextStyle().getStyle(), 100).size(), 1u);
    // The size of 40 from before the shrinking is remembered, and short words get it back.
    EXPECT_EQ(write("short"), 40);

    // Halving the book halves the room to 15 and the remembered size to 20, not just the size in
    // use at the moment.
    text.scaleThenOffset(0.5, 0, 0);  // a smaller book
    EXPECT_LT(write("three\nshort\nlines"), 20);
    EXPECT_LE(text.getRect().h, 15);
    EXPECT_EQ(write("short"), 20) << "as large as on a book made in that size";
    // A style set from outside counts as the user's choice, so from here on three lines keep their
    // 30 even if they need more room.
    text.setTextStyle(styleOf(30));
    EXPECT_EQ(write("three\nshort\nlines"), 30);
    // Tags that are empty, too short, not numeric, not finite or negative must not bring the
    // fitting back or change the size.
    for (const char* broken : {"", "1 0 12", "nan 0 30 30", "-5 0 30 30", "x 0 30 30"}) {
        text.setTag("Room", broken);
        EXPECT_EQ(write("three\nshort\nlines"), 30) << broken;
    }
}

TEST(OvText, BoundsAreThoseOfTheLinesNotOfTheBox) {
    OvText text;
    text.setRect({10, 20, 100, 30});
    text.setTextStyle(styleOf(12));
    text.setText("Short");
    const double width = text.getTextWidth();
    EXPECT_GT(width, 5);
    EXPECT_LT(width, 20);
    // The offset (1, 2) moves the corner from (10, 20) to (11, 22). The width is that of the
    // words, while the height is still the box's 30.
    EXPECT_EQ(text.getBoundsAt({1, 2}), OvRect(11, 22, width, 30));
    text.setTextAlignment(TextAlignment::right);
    // Right-aligned words end at the box's right edge, 10 + 100 = 110, so their left side depends
    // on their width.
    EXPECT_NEAR(text.getBoundsAt({0, 0}).x, 110 - width, 1e-9);
}

class StoredText : public ArchiveTest {
protected:
    // Reading creates styles and tag tables from the class names in the archive, so both names are
    // registered before a test loads anything.
    StoredText() {
        persist::registerFactory<Ov::TextStyleId, Ov::TextStyleBase>("class Ov::TextStyleId");
        persist::registerFactory<Ov::TagTable>("class Ov::TagTable");
    }
    template <class T>
    T reloaded(const T& object) {
        store([&](auto& archive) { archive.writeObject("text", object); });
        T result;
        load([&](auto& archive) { archive.readObject("text", result); });
        return result;
    }
    struct Text : OvText {};
    struct CellText : CalendarCellText {};
};

TEST_F(StoredText, KeepsWholeDegreesAndAnyText) {
    // Stored angles lose their fraction towards zero: 45.5 becomes 45 and -30.7 becomes -30, not
    // -31.
    for (const auto& [angle, stored] : {std::pair(45.5, 45.0), {-30.7, -30.0}}) {
        struct Turned : Text {
            // Writes the member directly, so that the fraction reaches the archive without passing
            // through setFineRotation.
            void turn(double angle) { m_fineRotation = angle; }
        } text;
        text.turn(angle);
        text.setText("a < b & c");
        text.setDefaultText("Write <here>");
        text.setPlaceholder(true);
        const Turned loaded = reloaded(text);
        EXPECT_EQ(loaded.getFineRotation(), stored);
        EXPECT_EQ(loaded.getText(), "a < b & c");
        EXPECT_EQ(loaded.getDefaultText(), "Write <here>");
        EXPECT_TRUE(loaded.isPlaceholder());
    }
}

TEST_F(StoredText, CellDatesOutsideTheFilesRangeAreNone) {
    CellText text;
    EXPECT_EQ(reloaded(text).calendarCellDate, wxDateTime(time_t(0)));
    text.calendarCellDate = wxDateTime(time_t(1700000000));
    EXPECT_EQ(reloaded(text).calendarCellDate, text.calendarCellDate);
    // 1960 lies before the epoch and 2040 after January 2038, where signed 32-bit seconds end.
    // Both come back as invalid dates, not as wrong ones.
    for (const wxDateTime& date :
         {wxDateTime(1, wxDateTime::Mar, 1960), wxDateTime(1, wxDateTime::Mar, 2040)}) {
        text.calendarCellDate = date;
        EXPECT_FALSE(reloaded(text).calendarCellDate.IsValid());
    }
}

class SpineTextDrawing : public testing::Test {
protected:
    SpineText spine{"My title", OvRect(-30, 0, 12, 280)};
    RecordingRenderer renderer;
};

TEST_F(SpineTextDrawing, ShrinksForTheSpineAndStaysAsItIs) {
    spine.setTextStyle(styleOf(72));
    spine.draw(renderer, {.zoom = 2});
    ASSERT_EQ(renderer.texts.size(), 1u);
    EXPECT_EQ(renderer.texts[0].text, "My title");
    // The strip is only 12 wide, so 72 is reduced for drawing. The reduction stays out of the
    // object, whose own style must still say 72 below.
    EXPECT_LT(renderer.texts[0].style.size, 30);
    EXPECT_EQ(renderer.texts[0].rotation, 90);
    EXPECT_EQ(spine.getTextStyle().getStyle().size, 72);
    EXPECT_FALSE(spine.isMovable());
}

// Drawing ignores the alignment and the rotation held by the object: the title is centred and
// turned by 90 even after both were set otherwise.
TEST_F(SpineTextDrawing, IsShownAsItPrintsThoughAnEarlierVersionHasTurnedIt) {
    spine.setTextStyle(styleOf(13));
    spine.setTextAlignment(TextAlignment::right);
    spine.setFineRotation(0);
    spine.draw(renderer, {.zoom = 2});
    ASSERT_EQ(renderer.texts.size(), 1u);
    EXPECT_EQ(renderer.texts[0].alignment, TextAlignment::centre);
    EXPECT_EQ(renderer.texts[0].rotation, 90);
}

TEST_F(SpineTextDrawing, ATitleThatIsTooSmallForPrintIsntShownEither) {
    spine.setTextStyle(styleOf(13));
    // In a strip 3 wide the title is left out entirely instead of being drawn in tiny letters.
    spine.setRect({-30, 0, 3, 280});
    spine.draw(renderer, {.zoom = 2});
    EXPECT_TRUE(renderer.texts.empty());
}

TEST_F(SpineTextDrawing, ThePromptShowsOnlyWhereTheCoverIsEdited) {
    spine.setTextStyle(styleOf(13));
    spine.setText({});
    spine.draw(renderer, {.showHints = false});
    EXPECT_TRUE(renderer.texts.empty());
    // The first call recorded nothing, so the one text found here is the prompt. It is put in for
    // drawing only and never becomes the spine's text.
    spine.draw(renderer, {.showHints = true});
    ASSERT_EQ(renderer.texts.size(), 1u);
    EXPECT_EQ(renderer.texts[0].text, SpineText::getPromptText());
    EXPECT_TRUE(spine.getText().empty());
}

TEST_F(SpineTextDrawing, StandsOnTheCoversColourFromTopToBottom) {
    const auto book = makeBook(2);
    book->coverColour = {200, 30, 40};
    const OvRect strip(-22, 0, 12, book->getMarginRect(0, 0).h);
    SpineText(strip).draw(renderer, {.zoom = 2, .document = book.get()});
    ASSERT_EQ(renderer.deviceRectangles.size(), 1u);
    const OvRect drawn = renderer.deviceRectangles[0];
    const double margin = book->getMarginOrigin(0).y;
    // Objects are placed relative to the margins, so the top of the page is at -margin. The colour
    // reaches over the full page height, not just the strip's, and everything is doubled by the
    // zoom: x is -44 and the width 24.
    EXPECT_EQ(drawn, OvRect(strip.x * 2, -margin * 2, strip.w * 2, book->getPageRect(0).h * 2));
    // The limits leave room for shading of the cover's 200 and 30, yet still tell its red from a
    // neutral colour.
    EXPECT_GT(renderer.brush.colour.red, 150);
    EXPECT_LT(renderer.brush.colour.green, 90);
}

TEST_F(SpineTextDrawing, CopiesAreSpineTextsAndPrintNothingByThemselves) {
    const auto copy = spine.clone();
    EXPECT_TRUE(dynamic_cast<SpineText*>(copy.get()));
    RecordingPdfPage page;
    // The call reports success although it writes no text, so a caller can't take true to mean
    // that something was printed.
    EXPECT_TRUE(copy->drawToPdf(page, {0, 0}));
    EXPECT_TRUE(page.texts.empty());
}

}  // namespace
