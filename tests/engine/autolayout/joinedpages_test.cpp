// A class's yearbook has a page for each pupil: portrait, name and story. On the Sort tab pages become one.
#include "engine/autolayout/joinedpages.h"

#include <span>

#include "engine/autolayout/layoutrun.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/pagewords.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/page/photoorder.h"
#include "engine/templates/layouts.h"
#include "engine/text/pagetext.h"
#include "engine/text/textstylecustom.h"
#include "engine/values/rects.h"
#include "installedcontent.h"
#include "lists.h"

using namespace Ov;

namespace {

const wxString story = ", who has a book with her even in the gym, and has saved two hedgehogs this winter";

// Each test gets its own book of four pages, with the pupils on pages 1 to 3. A test changes these
// pages, joins them and finds things on the result by name through roomOn(), since a layout may
// change their indexes.
class JoinedPages : public testing::Test {
protected:
    JoinedPages() {
        installContent();
        for (int i = 0; i < 3; ++i) addPupil(i + 1, pupils[i]);
    }

    OvPageObject& add(int page, const OvPageObject& object) const {
        return *book->getPage(page).getObject(book->getPage(page).addObject(object));
    }
    void addSticker(int page, const wxString& name, const OvRect& rect) const {
        OvPicture sticker("pkg://Embellishments/" + name + ".png", rect, false);
        sticker.setRect(rect);
        sticker.setEmbellishment(true);
        add(page, sticker);
    }
    void addPupil(int page, const wxString& name) const {
        // The order counts: on a new page the portrait is object 0, the story 1 and the name 2,
        // and the tests reach them by these numbers. The name stands above the story but is
        // written after it.
        add(page, makePhoto(name + ".portrait", {10, 10, 75, 100}));
        add(page, makeText(name + story, {100, 40, 150, 30}));
        writeIn(24, add(page, makeText(name, {100, 10, 150, 12})));
    }

    static void setColour(const OvColour& colour, OvPageObject& text) {
        TextStyleDef style = text.getTextStyle().getStyle();
        style.colour = colour;
        style.isColourPicked = true;
        text.setTextStyle(std::make_shared<TextStyleCustom>(style));
    }

    void moveWords(int page, double down) const {
        for (OvPageObject& object : book->getPage(page).objects()) {
            if (object.isText()) object.moveVertically(down);
        }
    }

    /// Leaves the Sort tab after the first pages have been joined, and perhaps saved there and opened again.
    const OvPage& join(int pages, bool isSaved = false) const {
        measureWords(*book);
        SortDoc list = SortDoc::convertFrom(*book);
        // Range 1 is the next page that isn't joined yet, because each toggle makes it part of
        // range 0. join(3) toggles twice, while join(1) joins nothing and just runs the layout.
        for (int i = 1; i < pages; ++i) list.togglePageBreak(list.getPageRanges()[1].start);
        if (isSaved) {
            // Stores the joined list without a layout and makes a new list from the book, so the
            // layout has just the book to tell it which words belong together.
            storeInnerPages(*book, list.convertTo(*book));
            list = SortDoc::convertFrom(*book);
        }
        leave(list);
        return book->getPage(1);
    }
    const OvPage& layOutAgain(int page) const {
        // The mark on one object asks for a new layout of its page; join(1) then leaves the Sort
        // tab without an edit.
        book->getPage(page).getObject(0)->needsLayout = true;
        join(1);
        return book->getPage(page);
    }
    void leave(const SortDoc& list) const {
        OvDoc copy(*book);
        LayoutProgress progress;
        finishLayoutRun(*book, layOutPages(list.convertTo(*book), copy, {}, progress, 1));
    }

    // Takes the first object of that name, so of two equal ones the other isn't seen. If there is
    // none the rect is empty, which hasArea() tells apart from a place.
    static OvRect roomOn(const OvPage& page, const wxString& name) {
        for (const OvPageObject& object : page.objects()) {
            if (nameOf(object) == name) return roomOf(object);
        }
        return {};
    }
    void expectColumns(const OvPage& page, int count) const {
        // The right edge of the columns so far. The photo, name and words of the next pupil have
        // to begin at or beyond it, and stand below each other in that order.
        double end = 0;
        for (const wxString& pupil : std::span(pupils).first(count)) {
            SCOPED_TRACE(pupil);
            const OvRect photo = roomOn(page, pupil + ".portrait"), name = roomOn(page, pupil),
                         words = roomOn(page, pupil + story);
            EXPECT_GE(std::min({photo.x, name.x, words.x}), end);
            EXPECT_GE(name.y, photo.y + photo.h);
            EXPECT_GE(words.y, name.y + name.h);
            end = std::max(photo.x + photo.w, words.x + words.w);
        }
        EXPECT_TRUE(0 < end && end < book->getPageRect(1).w);
    }

    const std::vector<wxString> pupils{"Anna", "Maximilian", "Zoe"};
    const std::unique_ptr<OvDoc> book = makeBook(4);
    const WorkingDocument working{*book};
};

TEST_F(JoinedPages, GiveEachPupilAColumn) {
    const OvDoc before(*book);
    for (const int count : {2, 3}) {
        for (const bool isSaved : {false, true}) {
            book->setPages(before.getPages(), false);
            expectColumns(join(count, isSaved), count);
        }
    }
    for (const bool doWordsMeet : {true, false}) {  // when the third one joins the others later
        book->setPages(before.getPages(), false);
        // How far Zoe's words, now on page 2, have to go down for her story to begin level with
        // Anna's name: with the name at 115 and the story at 40 it is 75.
        const double lower = roomOn(join(2), "Anna").y - roomOn(book->getPage(2), "Zoe" + story).y;
        if (doWordsMeet) moveWords(2, lower);
        expectColumns(join(2), 3);
    }
}

TEST_F(JoinedPages, StandBelowEachOtherWherePhotosGetLargerAndLettersDont) {
    // A portrait of 200 by 50 gets very small in a narrow column. Short stories leave room to put
    // the pupils below each other with larger photos; fourteen stories in a row leave none, and
    // then the second pupil no longer stands below the first one's words.
    for (const int page : {1, 2})
        book->getPage(page).setObject(0,
                                      makePhoto(pupils[page - 1] + ".portrait", {10, 10, 200, 50}).clone());
    const OvDoc before(*book);
    for (const bool isLong : {false, true}) {
        book->setPages(before.getPages(), false);
        if (isLong) {
            wxString words;
            for (int i = 0; i < 14; ++i) words += story;
            book->getPage(2).getObject(1)->setText(words);
        }
        const OvPage& page = join(2);
        const OvRect first = roomOn(page, "Anna.portrait"), second = roomOn(page, "Maximilian.portrait");
        const OvRect words = roomOn(page, "Anna" + story);
        EXPECT_EQ(second.y > words.y, !isLong);
        EXPECT_TRUE(isLong || second.y - words.y - words.h > 10) << "whose are they?";
        EXPECT_EQ(std::min(first.w, second.w) > book->getSafeRect(1).w / 2, !isLong);
    }
}

TEST_F(JoinedPages, HaveNamesOnPhotosThatCouldBeReadNowhereElse) {
    const OvColour white(255, 255, 255), grey(150, 150, 150), orange(235, 130, 40);
    const wxString cream = "Backgrounds/02_bkg-paper-cream", ribbon = "Embellishments/ribbon-teal";
    const OvDoc before(*book);
    // Each row has the colour of the names, what is added to page 1, and whether the names should
    // end up on the portraits. White ones go there, also with paper or a ribbon on the page; grey
    // and orange ones stay off them.
    for (const auto& [colour, below, isOnPhoto] : {std::tuple(white, wxString(), true),
                                                   {white, cream, true},
                                                   {white, ribbon, true},
                                                   {grey, "", false},
                                                   {orange, "", false},
                                                   {grey, cream, false}}) {
        book->setPages(before.getPages(), false);
        // Colours go first: the paper inserted at the bottom would move the name from index 2 to
        // 3.
        for (const int page : {1, 2}) setColour(colour, *book->getPage(page).getObject(2));
        if (below == ribbon) addSticker(1, "ribbon-teal", {-10, 8, 297, 16});
        if (below == cream) {
            OvPicture paper("pkg://" + cream + ".jpg", {-13, -13, 303, 216}, false);
            paper.setBackground(true);
            book->getPage(1).insertObjectAtBottom(paper);
        }
        const OvPage& page = join(2);
        for (const wxString& pupil : {pupils[0], pupils[1]})
            EXPECT_EQ(overlaps(roomOn(page, pupil), roomOn(page, pupil + ".portrait")), isOnPhoto)
                << colour.toHex() << " on " << below;
    }
}

TEST_F(JoinedPages, GetColumnsAlsoWhereTheyAreCopies) {
    measureWords(*book);
    SortDoc list = SortDoc::convertFrom(*book);
    // The first two pupils have three tiles each, so 0 to 5 are both their pages. The copies go in
    // at the front and are 0 to 5 themselves, so the next round copies them. Tile 3 then begins
    // the second pupil's page.
    for (int i = 0; i < 2; ++i)  // the second time copies of copies
        list.insertItems({0}, Sort::makeInsertedItems(list.copyItems({0, 1, 2, 3, 4, 5})), 9);
    list.togglePageBreak(3);
    leave(list);
    expectColumns(book->getPage(1), 2);
}

TEST_F(JoinedPages, KeepEachHeadingAboveItsOwnWords) {
    for (const int page : {1, 2}) {
        const wxString& pupil = pupils[page - 1];
        OvPageObject& name = *book->getPage(page).getObject(2);
        name.setRect({10, 115, 75, 12});  // below the portrait, and so below the beginning of the story
        OvPageObject& heading = add(page, makeText("Hobbies of " + pupil, {100, 130, 150, 10}));
        writeIn(14, heading);
        add(page, makeText("Chess, " + pupil, {100, 145, 150, 10}));
    }
    const OvPage& page = join(2);
    for (const wxString& pupil : {pupils[0], pupils[1]}) {
        double last = 0;
        for (const wxString& words : {pupil, pupil + story, "Hobbies of " + pupil, "Chess, " + pupil}) {
            EXPECT_GT(roomOn(page, words).y, last) << words;
            last = roomOn(page, words).y;
        }
    }
}

TEST_F(JoinedPages, TakeAllTheirWordsAlongAlsoEqualOnes) {
    for (const int page : {1, 2}) add(page, makeText("My hobbies", {100, 80, 150, 10}));
    const OvPage& page = join(2);
    expectColumns(page, 2);
    // roomOn() would find just one of the equal texts, so their places are collected. The page may
    // hold them in either order, hence the sorting before they are compared with the columns from
    // left to right.
    std::vector<double> places;
    for (const OvPageObject& text : page.objects()) {
        if (text.getText() == "My hobbies") places.push_back(text.getRect().x);
    }
    std::ranges::sort(places);
    EXPECT_EQ(places, (std::vector{roomOn(page, "Anna").x, roomOn(page, "Maximilian").x}));
}

TEST_F(JoinedPages, TellWhatStoodSideBySideFromLeftToRight) {
    for (const int page : {1, 2}) {
        // What to do was written last, and stands a bit higher than what is needed.
        add(page, makeText("Flour for " + pupils[page - 1], {10, 121, 60, 10}));
        // Mix stands at 120 and Flour at 121, so sorting by height would tell them the wrong way
        // round. They share the heights from 121 to 130, which makes them neighbours, and Flour is
        // further left.
        add(page, makeText("Mix, " + pupils[page - 1], {100, 120, 60, 10}));
    }
    const OvPage& page = join(2);
    for (const wxString& pupil : {pupils[0], pupils[1]})
        EXPECT_LT(roomOn(page, "Flour for " + pupil).y, roomOn(page, "Mix, " + pupil).y);
}

TEST_F(JoinedPages, GiveAColumnToManyShortWords) {
    for (const int page : {1, 2}) {
        for (int i = 1; i <= 40; ++i)
            add(page, makeText(wxString::Format("Question %d:", i), {10, 5.0 * i, 75, 8}));
    }
    expectColumns(join(2), 2);
}

TEST_F(JoinedPages, GiveAColumnToStoriesThatRunOffThePage) {
    for (const int page : {1, 2}) {
        OvPageObject& words = *book->getPage(page).getObject(1);
        words.setText(words.getText() + story + story + story + story);
        words.setRect({100, 175, 150, 40});
    }
    const OvPage& page = join(2);
    for (const OvPageObject& object : page.objects())
        EXPECT_TRUE(encloses(grown(book->getSafeRect(1), 1), roomOf(object))) << nameOf(object);
}

TEST_F(JoinedPages, GiveWordsThatAreTypedLaterToThePupilAbove) {
    join(2);
    for (const wxString& pupil : {pupils[0], pupils[1]}) {
        const OvRect words = roomOn(book->getPage(1), pupil + story);
        // Written over the story where it begins, after the join, so it comes from no pupil's
        // page; its place is all that tells whose it is. The second join then brings in Zoe from
        // page 2.
        add(1, makeText("Well done, " + pupil, {words.x, words.y, words.w, 5}));
    }
    const OvPage& page = join(2);
    expectColumns(page, 3);
    for (const wxString& pupil : {pupils[0], pupils[1]})
        EXPECT_EQ(roomOn(page, "Well done, " + pupil).x, roomOn(page, pupil).x);
}

TEST_F(JoinedPages, KeepCaptionsOffNames) {
    for (const int page : {1, 2, 3}) {
        for (const char* more : {"a", "b"}) add(page, makePhoto(more, {10, 10, 30, 100}));
        for (OvPageObject& photo : book->getPage(page).objects()) {
            if (photo.isPicture()) photo.setText("Anna" + story + story);
        }
    }
    const OvPage& page = join(3);
    for (const OvPageObject& photo : page.objects()) {
        if (!photo.isPicture()) continue;
        for (const wxString& pupil : pupils)
            EXPECT_FALSE(overlaps(photo.getBoundingRect(), roomOn(page, pupil))) << pupil;
    }
}

TEST_F(JoinedPages, StandBesideWhatTakesMostOfThePage) {
    for (const int page : {1, 2}) {
        // Without the portrait the story is object 0. It goes down to 160, clear of both bubbles,
        // which end at 150 and 155; after the join it has to be clear of them as well.
        book->getPage(page).deleteObject(0);
        book->getPage(page).getObject(0)->moveVertically(120);
    }
    const OvDoc before(*book);
    for (const OvRect& bubble : {OvRect(10, 50, 250, 100), OvRect(10, 35, 250, 120)}) {
        book->setPages(before.getPages(), false);
        addSticker(2, "bubble", bubble);
        add(2, makeText("Hello!", {100, 90, 60, 10}));
        const OvPage& page = join(2);
        for (const wxString& pupil : {pupils[0], pupils[1]})
            EXPECT_FALSE(overlaps(roomOn(page, pupil + story), bubble)) << pupil;
    }
}

TEST_F(JoinedPages, AreAsBeforeAfterUndo) {
    measureWords(*book);
    const OvDoc before(*book);
    // Made before the join, so it still has the pages apart. Storing it afterwards is the undo: it
    // has to restore the old pages from a book where they are joined.
    const SortDoc list = SortDoc::convertFrom(*book);
    join(3);
    storeInnerPages(*book, list.convertTo(*book));
    for (int page = 1; page <= before.getNrPages(); ++page)
        EXPECT_TRUE(book->getPage(page).hasSameContent(before.getPage(page))) << page;
}

TEST_F(JoinedPages, ArePartedByOneBreakAndCanBeJoinedAgain) {
    const std::vector<wxString> stickers{"heart-red", "star-gold"};
    for (const int page : {1, 2}) addSticker(page, stickers[page - 1], {180, 10, 10, 10});
    join(2);
    SortDoc list = SortDoc::convertFrom(*book);
    // Each pupil has four tiles here, so the first has 0 to 3 and tile 4 begins the second. This
    // needs the joined page to be listed pupil by pupil.
    list.togglePageBreak(4);
    leave(list);
    for (const int page : {1, 2}) {
        const wxString& pupil = pupils[page - 1];
        for (const wxString& what : {pupil, pupil + story, pupil + ".portrait", stickers[page - 1]})
            EXPECT_TRUE(hasArea(roomOn(book->getPage(page), what))) << page << what;
    }
    expectColumns(join(2), 2);
}

TEST_F(JoinedPages, AreListedOneAfterTheOtherAsLongAsTheyHaveWords) {
    for (const int page : {1, 2}) {
        book->getPage(page).deleteObject(1);
        book->getPage(page).insertObjectAtBottom(makePhoto(page == 1 ? "a" : "b", {10, 120, 75, 50}));
    }
    book->getPage(1).insertObjectAtBottom(*objectFor('='));
    join(2);
    const auto listed = [this] {
        wxString names;
        const SortDoc list = SortDoc::convertFrom(*book);
        for (int i = 0; i < list.pageRangeOf(0).end; ++i)
            names += nameOf(*list.getItem(i).getPageObject()) + " ";
        return names;
    };
    SortDoc list = SortDoc::convertFrom(*book);
    // Drops tile 2 below tile 5, which puts a behind b. While the names are there, a is still
    // listed with Anna; once the texts are deleted, the order from the move shows, b before a.
    list.moveItems({6, true}, {2});
    leave(list);
    setPhotoNumber(add(1, makePhoto("new", {0, 0, 30, 20})), 1);
    EXPECT_EQ(listed(), "Anna Anna.portrait a Maximilian Maximilian.portrait b new = ");
    for (int i = book->getPage(1).getObjectCount() - 1; i >= 0; --i) {
        if (book->getPage(1).getObject(i)->isText()) book->getPage(1).deleteObject(i);
    }
    EXPECT_EQ(listed(), "Anna.portrait Maximilian.portrait b a new = ");
}

TEST_F(JoinedPages, KeepSpeechBubblesAndPageNumbers) {
    // The bubble begins at 57 and Maximilian's story ends at 70, so they overlap before the join.
    // The bubble and its words have to keep their height, so it is the story that gives way.
    const OvRect bubble{200, 57, 70, 40}, hello{205, 67, 60, 10};
    addSticker(2, "bubble", bubble);
    add(2, makeText("Hello!", hello));
    for (const int page : {1, 2}) add(page, makeText(wxString::Format("%d", page), {250, 193, 10, 4}));
    const OvPage& page = join(2);
    expectColumns(page, 2);
    EXPECT_GT(roomOn(page, "2").y, 190) << "it was in the margin";
    EXPECT_EQ(roomOn(page, "Hello!").y, hello.y);
    EXPECT_EQ(roomOn(page, "bubble").y, bubble.y);
    EXPECT_FALSE(overlaps(roomOn(page, "Maximilian" + story), bubble));
}

TEST_F(JoinedPages, KeepALineBelowItsHeading) {
    for (const int page : {1, 2}) addSticker(page, "line-dark", {100, 21, 150, 2});
    const OvPage& page = join(2);
    // Both lines have the same name, so they are collected and not looked up. A line fits a pupil
    // if it lies within the width of the name, give or take 0.01, and between the tops of name and
    // story.
    std::vector<OvRect> lines;
    for (const OvPageObject& object : page.objects()) {
        if (object.isEmbellishment()) lines.push_back(roomOf(object));
    }
    ASSERT_EQ(lines.size(), 2u);
    for (const wxString& pupil : {pupils[0], pupils[1]}) {
        const OvRect name = roomOn(page, pupil), words = roomOn(page, pupil + story);
        EXPECT_TRUE(std::ranges::any_of(lines, [&](const OvRect& line) {
            return line.x >= name.x && line.x + line.w <= name.x + name.w + 0.01 && line.y > name.y &&
                   line.y < words.y;
        })) << pupil;
    }
}

TEST_F(JoinedPages, ShowTheirWordsAboveEachOthersRibbons) {
    const auto areAllSeen = [this] {
        wxString kinds;  // from the bottom to the top
        // Photos add nothing to the string, so "rtttt" is one ribbon below two names and two
        // stories.
        for (const OvPageObject& object : book->getPage(1).objects())
            kinds += object.isText() ? "t" : object.isEmbellishment() ? "r" : "";
        return kinds == "rtttt";
    };
    addSticker(1, "ribbon-teal", {-10, 120, 297, 70});
    join(2);
    EXPECT_TRUE(areAllSeen());
    SortDoc list = SortDoc::convertFrom(*book);
    list.insertItems({list.getPageRanges()[0].end, true}, newItems("a"), 9);
    storeInnerPages(*book, list.convertTo(*book));
    EXPECT_TRUE(areAllSeen()) << "without a layout";
}

TEST_F(JoinedPages, GiveNoColumnToWordsAlone) {
    const OvDoc before(*book);
    const OvPage& page = book->getPage(1);
    // At 0 Maximilian's words are level with Anna's, at 100 they lie below them; both ways they
    // have to come after her story and below her photo, which stands in the middle.
    for (const double down : {0, 100}) {
        book->setPages(before.getPages(), false);
        book->getPage(2).deleteObject(0);
        moveWords(2, down);
        join(2);
        EXPECT_GE(roomOn(page, "Maximilian").y, roomOn(page, "Anna" + story).y);
        const OvRect photo = roomOn(page, "Anna.portrait");
        EXPECT_NEAR(centreOf(photo).x, centreOf(book->getSafeRect(1)).x, 1);
        EXPECT_GE(roomOn(page, "Maximilian").y, photo.y + photo.h);
    }

    book->setPages(before.getPages(), false);
    // Now the words without a photo come first and have no pupil above them, so they share the
    // column of the next one, Maximilian, and Zoe's is to the right.
    book->getPage(1).deleteObject(0);
    join(3);
    EXPECT_EQ(roomOn(page, "Anna").x, roomOn(page, "Maximilian").x);
    EXPECT_LT(roomOn(page, "Anna").x, roomOn(page, "Zoe").x);
}

TEST_F(JoinedPages, StandInTheirOrderWithoutPhotos) {
    for (const int page : {1, 2, 3}) book->getPage(page).deleteObject(0);
    const OvPage& page = join(3);
    EXPECT_LT(roomOn(page, "Anna").x, roomOn(page, "Maximilian").x);
    EXPECT_LT(roomOn(page, "Maximilian").x, roomOn(page, "Zoe").x);
}

TEST_F(JoinedPages, StayAsTheyAreLaidOutWithoutPhotosWhereTheirWordsDontMeet) {
    // Moved by 100, Maximilian's words lie from 110 to 170, while Anna's lie from 10 to 70. With
    // portraits that still makes columns; without them nothing has to move.
    moveWords(2, 100);
    const OvDoc before(*book);
    expectColumns(join(2), 2);

    book->setPages(before.getPages(), false);
    for (const int page : {1, 2}) {  // in boxes that share a line, or just touch
        book->getPage(page).deleteObject(0);
        // Both boxes cover the same 260 by 5, but one text is at its left end and the other at its
        // right, so the letters don't meet.
        OvPageObject& place = add(page, makeText(page == 1 ? "Venice" : "Rome", {10, 180, 260, 5}));
        place.setTextAlignment(page == 1 ? TextAlignment::left : TextAlignment::right);
    }
    const OvRect name = roomOn(book->getPage(2), "Maximilian");
    EXPECT_EQ(roomOn(join(2), "Maximilian").y, name.y);
}

TEST_F(JoinedPages, PartATitleFromOneThatOthersShare) {
    for (const int page : {1, 2, 3}) {
        // From 2 down to 1, so that the first deletion doesn't move the second; the portrait at 0
        // stays. Italy stands on two pages and Rome at night on one, in the same place.
        for (int i = 2; i > 0; --i) book->getPage(page).deleteObject(i);
        add(page, makeText(page < 3 ? "Italy" : "Rome at night", {20, 10, 200, 12}));
    }
    const OvPage& page = join(3);
    EXPECT_FALSE(overlaps(roomOn(page, "Italy"), roomOn(page, "Rome at night")));
}

TEST_F(JoinedPages, GetSmallerLettersBeforeAWordBreaks) {
    const wxString longest = "Donaudampfschifffahrtsgesellschaft";
    // A word without spaces can wrap only by breaking, so a single line in the width of its box
    // shows that the letters got smaller instead.
    book->getPage(2).getObject(2)->setText(longest);
    const OvPage& page = join(3);
    for (const OvPageObject& object : page.objects()) {
        if (object.getText() != longest) continue;
        const OvRect room = object.getRect();
        EXPECT_EQ(wrapPageText(longest, object.getTextStyle().getStyle(), room.w).size(), 1u);
    }
}

TEST_F(JoinedPages, LeaveHeadingsLargerThanLongStories) {
    for (const int page : {1, 2, 3}) {
        wxString words;
        for (int i = 0; i < 16; ++i) words += story;
        book->getPage(page).getObject(1)->setText(words + pupils[page - 1]);
        if (page > 1) book->getPage(page).deleteObject(0);
    }
    double heading = 99, longest = 0;
    for (const OvPageObject& object : join(3).objects()) {
        if (!object.isText()) continue;
        const double size = object.getTextStyle().getStyle().size;
        // Texts under 20 characters are the names, the longest being Maximilian with 10; the rest
        // are stories. The smallest heading is compared with the largest story.
        if (object.getText().length() < 20)
            heading = std::min(heading, size);
        else
            longest = std::max(longest, size);
    }
    EXPECT_GE(heading, longest);
}

TEST_F(JoinedPages, LeaveWordsAloneThatAreCopiedToAnotherPage) {
    join(2);
    OvPage& page = book->getPage(2);
    // Leaves object 0. The copies of the two names then stand side by side at 90 and 190; though
    // they come from a page with columns, this page has none, and they have to stay on one line.
    for (int i = page.getObjectCount() - 1; i > 0; --i) page.deleteObject(i);
    double x = 90;  // beside the portrait
    for (const OvPageObject& object : book->getPage(1).objects()) {
        if (nameOf(object) != "Anna" && nameOf(object) != "Maximilian") continue;
        add(2, object).setRect({x, 10, 80, 12});
        x += 100;
    }
    layOutAgain(2);
    EXPECT_EQ(roomOn(page, "Anna").y, roomOn(page, "Maximilian").y);
}

TEST_F(JoinedPages, KeepWordsAloneWithThePageBefore) {
    book->getPage(3).deleteObject(0);
    join(3);
    SortDoc list = SortDoc::convertFrom(*book);
    EXPECT_EQ(nameOf(*list.getItem(0).getPageObject()), "Anna");
    // Tiles 0 to 2 are Anna's, so the break falls before Maximilian. Zoe's words, which had no
    // photo of their own, have to go with him and not stay on page 1.
    list.togglePageBreak(3);
    leave(list);
    EXPECT_FALSE(hasArea(roomOn(book->getPage(1), "Zoe"))) << "she stood below Maximilian";
    EXPECT_TRUE(hasArea(roomOn(book->getPage(2), "Zoe")));
}

TEST_F(JoinedPages, KeepWordsAloneInTheirColumnWhenSomebodyWritesInAnother) {
    book->getPage(1).deleteObject(0);
    join(3);
    const OvRect words = roomOn(book->getPage(1), "Zoe" + story);
    add(1, makeText("Well done, Zoe", {words.x, words.y + words.h + 1, words.w, 5}));
    const OvPage& page = layOutAgain(1);
    EXPECT_EQ(roomOn(page, "Anna").x, roomOn(page, "Maximilian").x);
}

TEST_F(JoinedPages, KeepTheirPlacesInAColumnWhenSomebodyWritesThere) {
    book->getPage(2).deleteObject(0);
    join(2);
    const OvRect words = roomOn(book->getPage(1), "Maximilian" + story);
    // Begins 1 below the top of the story and so lies across it. After the layout it has to stand
    // below the whole story, not between the name and the story.
    writeIn(30, add(1, makeText("Well done, Maximilian", {words.x, words.y + 1, words.w, 5})));
    const OvPage& page = layOutAgain(1);
    const OvRect above = roomOn(page, "Maximilian" + story);
    EXPECT_GE(roomOn(page, "Well done, Maximilian").y, above.y + above.h);
}

TEST_F(JoinedPages, KeepTheLineBelowAHeadingOfWordsAlone) {
    for (const int page : {1, 2}) addSticker(page, "line-dark", {100, 21, 150, 2});
    book->getPage(2).deleteObject(0);
    join(2);
    SortDoc list = SortDoc::convertFrom(*book);
    list.insertItems({list.getPageRanges()[0].end, true}, newItems("a"), 9);
    leave(list);
    const OvPage& page = book->getPage(1);
    const OvRect name = roomOn(page, "Maximilian"), words = roomOn(page, "Maximilian" + story);
    EXPECT_TRUE(std::ranges::any_of(page.objects(), [&](const OvPageObject& line) {
        return line.isEmbellishment() && roomOf(line).y > name.y && roomOf(line).y < words.y;
    }));
}

TEST_F(JoinedPages, LeavePagesAloneWhereWordsAloneAreCopiedTo) {
    book->getPage(2).deleteObject(0);
    join(2);
    OvPage& page = book->getPage(2);
    const OvRect words = roomOn(page, "Zoe" + story);
    for (const OvPageObject& text : book->getPage(1).objects()) {
        // Takes one text of Maximilian's, his name, to Zoe's page. Her story has to stay at its
        // old height, so words from a joined page must not rearrange the page they are copied to.
        if (text.getText() != "Maximilian") continue;
        add(2, text);
        break;
    }
    layOutAgain(2);
    EXPECT_EQ(roomOn(book->getPage(2), "Zoe" + story).y, words.y);
}

TEST_F(JoinedPages, HaveWhiteHeadingsAboveTheirWords) {
    for (const int page : {1, 2}) {
        // Puts a copy of the story at the end and then deletes the first, so the name comes before
        // it on the page. White names may go onto the portrait; they still have to be higher than
        // the story.
        add(page, *book->getPage(page).getObject(1));  // the story was written last
        book->getPage(page).deleteObject(1);
        for (OvPageObject& text : book->getPage(page).objects()) {
            if (text.isText()) setColour(OvColour(255, 255, 255), text);
        }
    }
    const OvPage& page = join(2);
    EXPECT_LT(roomOn(page, "Anna").y, roomOn(page, "Anna" + story).y);
}

}  // namespace
