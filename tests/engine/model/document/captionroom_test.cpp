/*
 * Checks how captions, photos and decorations give way to each other on page 2 of a small book.
 * The tests put objects on the page, run makeRoomForCaptions or bringCaptionsInside over it and
 * then look at the rectangles, the drawn words and the text styles. The fixture holds the book,
 * and its page and margins are taken from that book, so the objects of a test stay on the page
 * until it is flushed. Tests that go through several cases therefore flush the page at the start
 * of each.
 */
#include "engine/model/document/captionroom.h"

#include <gtest/gtest.h>

#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textink.h"
#include "engine/model/page/decoration.h"
#include "engine/model/testbook.h"
#include "engine/values/rects.h"
#include "support/near.h"

namespace {

// Repeats a phrase of 33 letters and spaces until it is long enough, then cuts it. The result is
// one shorter than asked for if the cut falls just behind a space; 170 ends within a word and
// stays 170.
wxString wordsOf(size_t length) {
    wxString words;
    while (words.length() < length) words += "and then we went down to the sea ";
    return words.Left(length).Strip(wxString::trailing);
}

class CaptionRoom : public testing::Test {
protected:
    /// Rows of equal photos that fill the margins, 5 mm apart; the words stand below the first one.
    OvPageObject& fillPage(int columns, int rows, const wxString& words) {
        // Lets a test call this again for another grid, and makes the first new photo object 0,
        // which is fetched below.
        m_page.flush();
        // A row of n photos has n - 1 gaps, so n * width + (n - 1) * 5 has to equal the margins'
        // width. For 235 and three columns that gives 240 / 3 - 5 = 75, and 3 * 75 + 2 * 5 = 235.
        const double width = (m_safe.w + 5) / columns - 5, height = (m_safe.h + 5) / rows - 5;
        // The remainder gives the column and the whole quotient the row: with six columns, photo 7
        // is in column 1 of row 1, both counted from 0.
        for (int i = 0; i < columns * rows; ++i)
            m_page.addObject(
                makePhoto(wxString::Format("%d", i), {m_safe.x + i % columns * (width + 5),
                                                      m_safe.y + i / columns * (height + 5), width, height}));
        OvPageObject& photo = *m_page.getObject(0);
        photo.setText(words);
        Ov::makeRoomForCaptions(m_page, m_safe);
        return photo;
    }
    // The page's objects include the photo itself, so words that reach up over their own photo
    // fail as well as those on a neighbour or outside the margins.
    bool liesOnNothing(const OvPageObject& photo) const {
        // Shrunk by 0.1 on each side, so that words which only touch a photo or the margins do not
        // count as overlapping.
        const OvRect caption = Ov::grown(photo.getBoundingRect(), -0.1);
        return Ov::encloses(m_safe, caption) &&
               std::ranges::none_of(m_page.objects(), [&](const OvPageObject& other) {
                   return Ov::overlaps(other.getRect(), caption);
               });
    }

    // Has to be declared first: the members below are initialised from it in this order, and they
    // are destroyed before it.
    const std::unique_ptr<OvDoc> m_book = makeBook(3);
    const Ov::WorkingDocument m_working{*m_book};
    OvPage& m_page = m_book->getPage(2);
    const OvRect m_safe = m_book->getSafeRect(2);
};

TEST_F(CaptionRoom, ALongCaptionEndsWhereItsRoomEnds) {
    for (const auto& [columns, rows] : {std::pair{1, 1}, {2, 2}, {3, 3}, {4, 4}, {6, 3}, {5, 1}}) {
        SCOPED_TRACE(wxString::Format("%d by %d", columns, rows).utf8_string());
        const OvPageObject& photo = fillPage(columns, rows, wordsOf(170));
        EXPECT_TRUE(liesOnNothing(photo)) << photo.getBoundingRect().toDisplayText();
        // The photo may give up height for its words, but has to keep more than half of what
        // fillPage gave it.
        EXPECT_GT(photo.getRect().h, 0.5 * ((m_safe.h + 5) / rows - 5));
        EXPECT_EQ(Ov::getDrawnText(photo).words, photo.getText());
        EXPECT_FALSE(photo.isCloseToPageEdge(*m_book, m_book->getMarginOrigin(2), 2, 3));
    }
}

TEST_F(CaptionRoom, WhatIsTooLongInAnyLettersIsCutOffWithAWarning) {
    const OvPageObject& photo = fillPage(4, 4, wordsOf(2000));
    EXPECT_TRUE(liesOnNothing(photo)) << photo.getBoundingRect().toDisplayText();
    // Drawn words can hold line breaks that the text does not have, so only the first drawn line
    // is compared with the start of the text.
    EXPECT_TRUE(photo.getText().StartsWith(Ov::getDrawnText(photo).words.BeforeFirst('\n')));
    EXPECT_LT(Ov::getDrawnText(photo).words.length(), photo.getText().length());
    // The warning shows itself through this check, although the drawn part of the caption lies
    // within the margins.
    EXPECT_TRUE(photo.isCloseToPageEdge(*m_book, m_book->getMarginOrigin(2), 2, 3));
}

TEST_F(CaptionRoom, LettersAreOfTheBooksStyleAgainWhereThereIsRoom) {
    OvPageObject& photo = fillPage(6, 3, wordsOf(170));
    // Without a changed style after the long text, the return to the book's style below would
    // prove nothing.
    ASSERT_TRUE(photo.getTextStyle().isCustom());
    photo.setText("At the sea");
    Ov::makeRoomForCaptions(m_page, m_safe);
    EXPECT_FALSE(photo.getTextStyle().isCustom());
    EXPECT_EQ(photo.getTextStyle().getStyle().styleID, "caption");
}

TEST_F(CaptionRoom, WordsThatAreWrittenLaterStandOnThePageWhereAPhotoReachesOverItsSides) {
    const OvRect page = m_book->getPageRectRelative(2);
    // The photos reach 3 beyond the left side, the right side, both or neither.
    const double left = page.x - 3, right = page.x + page.w + 3;
    for (const auto& [start, end] : {std::pair{left, 150.0}, {100.0, right}, {left, right}, {100.0, 150.0}}) {
        m_page.flush();
        OvPageObject& photo =
            *m_page.getObject(m_page.addObject(makePhoto("a", {start, 50, end - start, 60})));
        // Runs while the photo has no words yet; what it sets has to hold for those that are
        // written afterwards.
        Ov::bringCaptionsInside(m_page, m_safe);
        photo.setText("14 July");
        Ov::fitTextHeight(photo);
        EXPECT_TRUE(Ov::encloses(page, Ov::findDrawnWords(photo))) << start << " to " << end;
    }
}

TEST_F(CaptionRoom, TheUsersChoiceOfWhereComingWordsStandIsKeptAndTheProgramsOwnIsNot) {
    OvPageObject& photo = *m_page.getObject(m_page.addObject(makePhoto("a", {50, 50, 90, 60})));
    const TextAlignment usual = photo.getTextStyle().getStyle().defaultAlign;
    const double beyond = m_book->getPageRectRelative(2).x - 3;
    photo.setRect({beyond, 50, 90, 60});
    Ov::bringCaptionsInside(m_page, m_safe);
    photo.setRect({50, 50, 90, 60});
    // The photo is back inside, so this second run has to undo the alignment that the first may
    // have chosen for the place beyond the edge.
    Ov::bringCaptionsInside(m_page, m_safe);
    EXPECT_EQ(photo.getTextAlignment(), usual);
    photo.setTextAlignment(TextAlignment::centre);
    Ov::bringCaptionsInside(m_page, m_safe);
    EXPECT_EQ(photo.getTextAlignment(), TextAlignment::centre);
}

TEST_F(CaptionRoom, AnExampleOfATemplateStaysOneWhenItsWordsGetRoom) {
    for (const auto makeRoom : {Ov::makeRoomForCaptions, Ov::bringCaptionsInside}) {
        m_page.flush();
        // The photo fills the margins entirely, so its words can lie inside them and off the photo
        // only if the photo gives way.
        OvPageObject& example = *m_page.getObject(m_page.addObject(makePhoto("a", m_safe)));
        example.setText("At the sea");
        example.setPlaceholder(true);
        makeRoom(m_page, m_safe);
        EXPECT_TRUE(liesOnNothing(example));
        EXPECT_TRUE(example.isPlaceholder());
    }
}

TEST_F(CaptionRoom, OnlyATemplatesStickerLeavesThePlaceOfWordsThatAreStillToCome) {
    const struct {
        const char* what;
        bool isOfTemplate, isLocked;
        double bottom;  // the next photo begins at 90
        bool moves;
        bool isOnPhoto = true;
        double top = 20;  // of the photo
    } stickers[] = {{"a template's", true, false, 88, true},
                    {"one that is higher than the photo", true, false, 88, true, true, 65},
                    {"a template's on an empty place", true, false, 88, true, false},
                    {"the user's", false, false, 88, false},
                    {"a locked one", true, true, 88, false},
                    {"one that joins both photos", true, false, 95, false}};
    for (const auto& each : stickers) {
        m_page.flush();
        // The lower edge is at 80 for any top, which leaves 80 to 90 for words above the next
        // photo.
        const OvPicture photo = makePhoto("a", {50, each.top, 100, 80 - each.top});
        m_page.addObject(photo);
        if (!each.isOnPhoto)
            m_page.replaceObject(0, Ov::PageObjects::PicturePlaceHolder(photo, Ov::ObjectType::free), true);
        m_page.addObject(makePhoto("b", {50, 90, 100, 60}));
        // Begins at 70 and ends at the case's bottom: 88 reaches 8 into the place for words, while
        // 95 also covers the start of the next photo at 90.
        OvPicture sticker = makePhoto("sticker", {135, 70, 20, each.bottom - 70});
        sticker.setEmbellishment(true);
        sticker.lockMove = each.isLocked;
        if (each.isOfTemplate) sticker.setTag(Ov::decorationTag, "1");
        const OvPageObject& placed = *m_page.getObject(m_page.addObject(sticker));
        Ov::bringCaptionsInside(m_page, m_safe);
        // Only the lower edge is compared: 80 is the photo's own, so a sticker that moves ends
        // just where the words begin.
        EXPECT_NEAR(placed.getRect().y + placed.getRect().h, each.moves ? 80 : each.bottom, 0.01)
            << each.what;
    }
}

TEST_F(CaptionRoom, WhatATemplateHangsBelowAPhotoOrPutsAroundItStaysThere) {
    // The photo covers 50 to 150 across and 20 to 80 down. Each design reaches below 80, into the
    // place for words, yet must not move: the seal, for instance, lies half above that edge and
    // half below it, from 70 to 90.
    const std::pair<const char*, OvRect> designs[] = {{"a wreath below it", {90, 75, 50, 55}},
                                                      {"a rosette on its corner", {40, 60, 40, 50}},
                                                      {"a garland across it", {50, 72, 100, 20}},
                                                      {"a border around it", {45, 15, 110, 75}},
                                                      {"a border around the page", Ov::grown(m_safe, 5)},
                                                      {"a seal on its lower edge", {60, 70, 20, 20}}};
    for (const auto& [what, rect] : designs) {
        // Runs with and without words, since a design must stay both when a caption is there and
        // when it is still to come.
        for (const wxString words : {"", "Anna and Tom at the sea"}) {
            m_page.flush();
            OvPageObject& photo = *m_page.getObject(m_page.addObject(makePhoto("a", {50, 20, 100, 60})));
            photo.setText(words);
            Ov::fitTextHeight(photo);
            OvPicture design = makePhoto("design", rect);
            design.setEmbellishment(true);
            design.setTag(Ov::decorationTag, "1");
            const OvPageObject& placed = *m_page.getObject(m_page.addObject(design));
            Ov::bringCaptionsInside(m_page, m_safe);
            EXPECT_TRUE(isNear(placed.getRect(), rect)) << what << ": " << words;
        }
    }
}

}  // namespace
