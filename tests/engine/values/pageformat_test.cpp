/*
 * Checks the page sizes in millimetres that follow from orientation and size numbers, the
 * two-letter codes for orientations, and which values from a file are kept, replaced or refused.
 */
#include "engine/values/pageformat.h"

#include "engine/core/textexception.h"
#include "engine/persist/archivefixture.h"

using PageFormatTest = ArchiveTest;

TEST_F(PageFormatTest, MeasuresThePageOfEachFormat) {
    // Orientations 1 and 2 have the same sides in exchanged order, and 3 is a square of the
    // shorter side. An unknown orientation or size gives an empty page, not an error.
    const struct {
        int orientation, size;
        double width, height;
    } cases[] = {
        {1, 1, 420, 297}, {1, 3, 210, 148}, {2, 1, 297, 420}, {2, 3, 148, 210},
        {3, 1, 297, 297}, {3, 2, 210, 210}, {0, 2, 0, 0},     {1, 4, 0, 0},
    };
    for (const auto& c : cases) {
        const PageFormat format(c.orientation, c.size);
        EXPECT_EQ(format.getPageSize(), OvRect(0, 0, c.width, c.height)) << c.orientation << " " << c.size;
        // Only the origin moves; width and height stay the same, even for an empty page.
        EXPECT_EQ(format.getOffsetPageRect(), OvRect(-15, -15, c.width, c.height));
    }
}

TEST_F(PageFormatTest, ReadsCodesInAnyCaseAndNothingElse) {
    EXPECT_EQ(PageFormat::convert("Ls"), PageFormat::landscape);
    EXPECT_EQ(PageFormat::convert("pt"), PageFormat::portrait);
    EXPECT_EQ(PageFormat::convert("SQ"), PageFormat::square);
    try {
        // The full word isn't a code, and the exception's message must repeat the text that was
        // refused.
        PageFormat::convert("landscape");
        FAIL();
    } catch (const Ov::TextException& error) {
        EXPECT_EQ(error.message(), "couldn't convert page format landscape");
    }
}

TEST_F(PageFormatTest, KeepsWhatAFileHoldsWhereItMakesSense) {
    // An orientation of 0 becomes 1, a size of 70000 becomes 2, and a binding edge that isn't
    // there becomes 1. The good values beside them stay.
    const struct {
        const char* content;
        PageFormat expected;
    } cases[] = {
        {"<pageFormat>2</pageFormat><pageSize>3</pageSize><bindingEdge>2</bindingEdge>", {2, 3, 2}},
        {"<pageFormat>3</pageFormat><pageSize>1</pageSize>", {3, 1, 1}},
        {"<pageFormat>0</pageFormat><pageSize>3</pageSize>", {1, 3, 1}},
        {"<pageFormat>2</pageFormat><pageSize>70000</pageSize>", {2, 2, 1}},
    };
    for (const auto& c : cases) {
        craft(c.content);
        // The odd edge of 9 shows that a missing one is really set to 1 and not left as it was.
        PageFormat format(3, 3, 9);
        load([&](persist::ArchiveCursor& archive) { format.serialize(archive); });
        EXPECT_EQ(format, c.expected) << c.content;
    }
    // The size has no such fallback: a file without it can't be read.
    craft("<pageFormat>2</pageFormat>");
    PageFormat format;
    EXPECT_THROW(load([&](persist::ArchiveCursor& archive) { format.serialize(archive); }),
                 persist::exception);
}
