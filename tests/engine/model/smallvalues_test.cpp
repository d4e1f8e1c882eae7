// The small values that a document and its objects store.

#include "engine/model/document/docsaveexception.h"
#include "engine/model/document/guide.h"
#include "engine/model/document/osversioninfo.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/objects/priority.h"
#include "engine/model/objects/spanrecord.h"
#include "engine/model/objects/tagtable.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/persist/archivefixture.h"

namespace {

// Values go through an archive as an object named "it". storedAndLoaded() writes the value first,
// crafted() supplies the text by hand, and both end in stored(), which reads the object back.
class SmallValuesTest : public ArchiveTest {
protected:
    void SetUp() override { Ov::registerPersistFactories(); }

    template <class T>
    T crafted(const wxString& content) {
        // The element has to be called "it", the name that stored() asks for.
        craft("<it>" + content + "</it>");
        return stored<T>();
    }
    template <class T>
    T storedAndLoaded(const T& value) {
        store([&](persist::ArchiveCursor& archive) { archive.writeObject("it", value); });
        return stored<T>();
    }

private:
    template <class T>
    T stored() {
        // T needs a default constructor, as the archive reads into an object that already exists.
        T value;
        load([&](persist::ArchiveCursor& archive) { archive.readObject("it", value); });
        return value;
    }
};

}  // namespace

TEST_F(SmallValuesTest, PrioritiesAreStoredOneLower) {
    for (const Priority priority : {Priority::Low, Priority::Medium, Priority::High}) {
        EXPECT_EQ(storedAndLoaded(priority), priority) << priority.getText();
    }
    // High is a 2 in the file. A 7 belongs to no priority and is read as Low instead of throwing.
    EXPECT_EQ(crafted<Priority>("<v>2</v>"), Priority::High);
    EXPECT_EQ(crafted<Priority>("<v>7</v>"), Priority::Low);
}

TEST_F(SmallValuesTest, ASpanKnowsItsNeighbour) {
    // Left of page 4 is 4 - 1 = 3, right of it 4 + 1 = 5; the object index plays no part in this.
    EXPECT_EQ(SpanRecord(SpanRecord::left, 0).getNeighbourPage(4), 3);
    EXPECT_EQ(SpanRecord(SpanRecord::right, 0).getNeighbourPage(4), 5);
    EXPECT_EQ(SpanRecord(SpanRecord::right, 3).describe(), " spanned right obj 3");
    EXPECT_EQ(storedAndLoaded(SpanRecord(2, 3)), SpanRecord(2, 3));
    // A direction without the rest of the record is an error, not a span with default values.
    EXPECT_THROW(crafted<SpanRecord>("<direction>1</direction>"), persist::exception);
}

TEST_F(SmallValuesTest, TagsAreFoundByTheirExactName) {
    Ov::TagTable table;
    table.setTag("Date", "1/2");
    // Setting a name again replaces its value. The new one has angle brackets, so it also has to
    // be escaped in the file.
    table.setTag("Date", "<3/4>");
    const Ov::TagTable back = storedAndLoaded(table);
    ASSERT_TRUE(back.find("Date"));
    EXPECT_EQ(back.find("Date")->value, "<3/4>");
    EXPECT_FALSE(back.find("date"));
    EXPECT_TRUE(storedAndLoaded(Ov::TagTable()).isEmpty());
    // A tag element with nothing in it is refused, while a table without tags is valid.
    EXPECT_THROW(crafted<Ov::TagTable>("<tag></tag>"), persist::exception);
}

TEST_F(SmallValuesTest, GuidesAreNamedInTheFileByTheirClass) {
    GuideList guides{{12.5, true}, {-3, false}};
    store([&](persist::ArchiveCursor& archive) { serializeGuides(archive, "HGuide", guides); });
    EXPECT_TRUE(storedText().Contains("<HGuide size=\"2\">\n\t<item class=\"class Ov::Guide\">"));
    // The list starts with a guide of its own, so the comparison below also shows that reading
    // replaces the content and does not append to it.
    GuideList back{{1, true}};
    load([&](persist::ArchiveCursor& archive) { serializeGuides(archive, "HGuide", back); });
    EXPECT_EQ(back, guides);
    // A guide whose element says nothing about isForPage is read as one for the page.
    EXPECT_TRUE(crafted<Ov::Guide>("<guide>3</guide>").isForPage);
}

TEST_F(SmallValuesTest, OnlyProjectsOfAnotherEditionCountAsChanged) {
    EXPECT_FALSE(storedAndLoaded(OSVersionInfo()).hasChanged());
    EXPECT_TRUE(crafted<OSVersionInfo>("<OS>mac</OS>").hasChanged());
    // An element that names no system counts as changed too.
    EXPECT_TRUE(crafted<OSVersionInfo>("").hasChanged());
    EXPECT_EQ(crafted<OSVersionInfo>("<OS>win</OS><OSVersion>old</OSVersion>").osVersion, "old");
}

TEST_F(SmallValuesTest, PageNumbersSurviveAnyText) {
    using Ov::PageObjects::PageNumber;
    TextStyleDef style;
    style.face = "Arial";
    const PageNumber numbering(true, false, style, PageNumberPosition::TopCentre, "<Page", "of 40>");
    EXPECT_FALSE(numbering.isShown());
    // The label is text, space, number, space, text, and it is made even where the number is not
    // shown. With both texts empty the two spaces stay, hence " 7 " below.
    EXPECT_EQ(numbering.formatLabel(12), "<Page 12 of 40>");
    EXPECT_EQ(PageNumber().formatLabel(7), " 7 ");
    const PageNumber back = storedAndLoaded(numbering);
    EXPECT_EQ(back.formatLabel(12), "<Page 12 of 40>");
    EXPECT_TRUE(back.allowed);
    EXPECT_EQ(back.position, PageNumberPosition::TopCentre);
    EXPECT_EQ(back.textStyle.face, "Arial");
    // One field alone does not make a page number: the others are required.
    EXPECT_THROW(crafted<PageNumber>("<allowed>1</allowed>"), persist::exception);
}

TEST_F(SmallValuesTest, PositionsOfPageNumbersHaveNames) {
    using Ov::PageObjects::PageNumber;
    PageNumber numbering;
    for (int position = 0; position < 4; ++position) {
        numbering.position = static_cast<PageNumberPosition>(position);
        EXPECT_EQ(PageNumber::positionFromName(numbering.getPositionName()), numbering.position) << position;
    }
    // A value outside the four positions has an empty name, and a name that is unknown gives
    // BottomCorner, so neither direction throws.
    numbering.position = static_cast<PageNumberPosition>(-1);
    EXPECT_EQ(numbering.getPositionName(), "");
    EXPECT_EQ(PageNumber::positionFromName("Middle"), PageNumberPosition::BottomCorner);
}

TEST_F(SmallValuesTest, AFailedSaveNamesItsStep) {
    EXPECT_EQ(Ov::DocSaveException(2, 1).message(), "90-2-1");
}
