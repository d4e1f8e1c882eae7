/*
 * Builds page selections on a small test book and checks how they sort their objects into kinds,
 * count them and treat a photo that runs over two pages. SetUp makes a fresh four-page book for
 * each test, select() turns pairs of page and index into a selection, and the queries then look
 * the objects up in the book. The last test changes selections in place instead of just asking
 * them.
 */
#include "engine/model/page/pageselection.h"

#include <gmock/gmock.h>

#include "engine/media/store.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/testbook.h"

using testing::ElementsAre;

namespace {

/// Page 2 holds a photo, an embellishment, a text and a logo, and the left half of a photo that goes on to
/// page 3.
class PageSelectionTest : public testing::Test {
protected:
    // Indexes on page 2. They follow the order in which SetUp adds the objects, so a new object in
    // between shifts them.
    static constexpr int photo = 0, embellishment = 1, text = 2, logo = 3, half = 4;

    void SetUp() override {
        Ov::Media::Store::instance().reloadPackageLists("");
        book = makeBook(4);
        OvPage& page = book->getPage(2);
        page.addObject(makePhoto("photo", {10, 10, 50, 50}));
        // Same place and size as the photo, so it is the flag that puts the two into different
        // kinds.
        OvPicture ribbon = makePhoto("ribbon", {10, 10, 50, 50});
        ribbon.setEmbellishment(true);
        page.addObject(ribbon);
        page.addObject(OvText());
        page.addObject(Ov::PageObjects::Logo());
        addSpannedPhoto(*book, 2, "wide");
    }

    PageSelection select(std::initializer_list<std::pair<int, int>> objects) const {
        PageSelection selection;
        for (const auto& [page, index] : objects) selection.add(page, index);
        return selection;
    }

    std::unique_ptr<OvDoc> book;
};

}  // namespace

TEST_F(PageSelectionTest, LogosAreNoPhotos) {
    // An embellishment counts as a picture though not as a photo, hence the 1 in its last column.
    // Index 99 has no object behind it and must give false, -1 and 0 instead of failing.
    const struct {
        const char* what;
        int index;
        bool anyPhoto, anyEmbellishment, anyText;
        int pictures;
    } cases[] = {{"photo", photo, true, false, false, 1},
                 {"embellishment", embellishment, false, true, false, 1},
                 {"text", text, false, false, true, 0},
                 {"logo", logo, false, false, false, 0},
                 {"beyond the page", 99, false, false, false, 0}};
    for (const auto& c : cases) {
        const PageSelection selection = select({{2, c.index}});
        const IndexSet indexes = selection.getIndexSet(2);
        EXPECT_EQ(indexes.anyPhoto(book->getPage(2)), c.anyPhoto) << c.what;
        EXPECT_EQ(indexes.anyEmbellishment(book->getPage(2)), c.anyEmbellishment) << c.what;
        EXPECT_EQ(indexes.anyText(book->getPage(2)), c.anyText) << c.what;
        EXPECT_EQ(indexes.firstPhotoIndex(book->getPage(2)), c.anyPhoto ? c.index : -1) << c.what;
        EXPECT_EQ(selection.containsPhoto(*book), c.anyPhoto) << c.what;
        EXPECT_EQ(selection.countOfKind(*book), c.pictures) << c.what;
    }
    // Added as 3, 0, 4, but the answer is 0: the lowest photo counts, not the index that was added
    // first.
    EXPECT_EQ(select({{2, logo}, {2, photo}, {2, half}}).getIndexSet(2).firstPhotoIndex(book->getPage(2)),
              photo);
}

TEST_F(PageSelectionTest, TheHalvesOfAPhotoAreOneObject) {
    EXPECT_FALSE(PageSelection().isSingleObject(*book));
    EXPECT_TRUE(select({{2, photo}}).isSingleObject(*book));
    // Index 0 on page 3 is the other half of the photo, so two entries still make one object.
    EXPECT_TRUE(select({{2, half}, {3, 0}}).isSingleObject(*book));
    EXPECT_FALSE(select({{2, photo}, {2, half}}).isSingleObject(*book));
    // Page 4 needs an object of its own, or the pair below would fail to be single for lack of
    // one.
    book->getPage(4).addObject(makePhoto("other", {0, 0, 50, 50}));
    EXPECT_FALSE(select({{2, photo}, {4, 0}}).isSingleObject(*book));

    const PageSelection both = select({{2, photo}, {2, half}, {3, 0}});
    // The three entries count as 3, or as 2 when the flag asks for the two halves to be taken as
    // one.
    EXPECT_EQ(both.countSpannable(*book, false), 3);
    EXPECT_EQ(both.countSpannable(*book, true), 2);
    EXPECT_TRUE(both.containsUnspannedPicture(*book, 2));
    EXPECT_FALSE(both.containsUnspannedPicture(*book, 3));
    // Page 4 does hold an unspanned photo, but it is not part of this selection.
    EXPECT_FALSE(both.containsUnspannedPicture(*book, 4));
    EXPECT_EQ(both.getFirstObject(*book), book->getPage(2).getObject(photo));
}

TEST_F(PageSelectionTest, OneHalfOfAPhotoCanBeDropped) {
    PageSelection selection = select({{2, photo}, {2, half}, {3, 0}});
    // Copied first, because dropSpanPartners changes the selection it is called on.
    PageSelection other = selection;
    // With true the half on page 2 stays and page 3 ends up empty; with false it is the other way
    // round. The unspanned photo has no partner and stays in both cases.
    selection.dropSpanPartners(*book, true);
    EXPECT_THAT(selection.getIndexSet(2), ElementsAre(photo, half));
    EXPECT_TRUE(selection.getIndexSet(3).empty());
    other.dropSpanPartners(*book, false);
    EXPECT_THAT(other.getIndexSet(2), ElementsAre(photo));
    EXPECT_THAT(other.getIndexSet(3), ElementsAre(0));
}
