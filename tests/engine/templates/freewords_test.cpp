/*
 * Checks that texts and stickers stay readable and in their right places when photos get new ones.
 * The layOut helper applies a layout to a copy of a page and then hands both states to
 * keepWordsFree; the sort helper only moves the photo and calls keepPhotosOffWords. The state
 * before tells what lay free, what lay on a photo and what belonged together. Several tests feed
 * one result into the next run, so what a page remembers about its stickers is checked as well.
 * Stacking order matters throughout: objects added later lie above earlier ones.
 */
#include "engine/templates/freewords.h"

#include <optional>
#include <set>

#include "engine/model/calendar/weekperpage.h"
#include "engine/model/document/ownphoto.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/textheight.h"
#include "engine/templates/layouts.h"
#include "engine/values/rects.h"

using namespace Ov;

namespace {

// Gives the photo named "a" its new room without any layout. The original page stays as it was,
// because keepPhotosOffWords compares the two to see what lay on the photo before.
OvPage sort(const OvPage& page, const OvRect& photo) {
    OvPage sorted = page;
    for (OvPageObject& object : sorted.objects()) {
        if (nameOf(object) == "a") giveRoom(object, photo);
    }
    keepPhotosOffWords(sorted, page, makeTemplate({}).area.safe);
    return sorted;
}

// The order matters: applyToPage places the photos first, and keepWordsFree then settles texts and
// stickers by comparing the result with the untouched page. The paper colour counts because white
// words can't be read on white paper.
OvPage layOut(const OvPage& page, const Template::Doc& layout, const OvColour& paper = {255, 255, 255}) {
    OvPage after = layout.applyToPage(page, layout.area, false);
    keepWordsFree(after, page, layout, layout.area.safe, false, paper, {});
    return after;
}

/// With the photo in this place.
OvPage layOut(const OvPage& page, const OvRect& place, const OvColour& paper = {255, 255, 255}) {
    return layOut(page, makeTemplate({place}), paper);
}

// The photos come first and so lie below the words, and their indexes start at 0. They share the
// name "a", so with two photos a test has to go by index.
OvPage makePage(const std::vector<OvRect>& photos, const std::vector<OvText>& words) {
    OvPage page;
    for (const OvRect& photo : photos) page.addObject(makePhoto("a", photo));
    for (const OvText& text : words) page.addObject(text);
    return page;
}

// The height is fitted last, as it depends on both the words and their size.
void writeCaption(const wxString& words, double size, OvPageObject& photo) {
    photo.setText(words);
    writeIn(size, photo);
    fitTextHeight(photo);
}

// Text and default text are equal, as in a design whose words nobody has changed. A test that
// wants words of the user's own in such a place calls setText afterwards.
Template::Doc makeCard(const OvRect& photo, const std::vector<OvRect>& texts) {
    Template::Doc design = makeTemplate({photo});
    for (const OvRect& place : texts) {
        OvText text = makeText("Happy birthday", place);
        text.setDefaultText("Happy birthday");
        design.page.addObject(text);
    }
    return design;
}

}  // namespace

TEST(FreeWords, PhotosStandBesideWhatTheUserHasWritten) {
    const auto book = makeBook(1);
    const OvRect safe = book->getSafeRect(1);
    // The photos begin 10 inside the safe area and the texts at its edges are 14 high, so they
    // overlap by 4. The bottom text runs from 90 to 170 and thus under both photos, which meet
    // around 132.
    const OvRect photos[] = {{safe.x + 10, safe.y + 10, 120, safe.h - 20},
                             {safe.x + 134, safe.y + 10, safe.w - 144, safe.h - 20}};
    const auto pageWith = [&](const std::vector<OvRect>& words) {
        OvPage page;
        for (const OvRect& photo : photos) page.addObject(makePhoto("x", photo));
        for (const OvRect& room : words) page.addObject(makeText("The day we arrived", room));
        // With an empty page as the state before, there are no earlier places to compare with.
        keepPhotosOffWords(page, {}, safe);
        return page;
    };
    const OvRect top{safe.x, safe.y, 80, 14}, bottom{safe.x + 90, safe.y + safe.h - 14, 80, 14},
        middle{safe.x + 90, safe.y + safe.h / 2 - 20, 80, 40};
    for (const std::vector<OvRect>& words :
         {std::vector{top}, std::vector{bottom}, std::vector{top, bottom}}) {
        const OvPage page = pageWith(words);
        for (const int photo : {0, 1}) {
            const OvRect room = page.getObject(photo)->getRect();
            EXPECT_GT(room.w, 0.7 * photos[photo].w);
            EXPECT_NEAR(room.w / room.h, photos[photo].w / photos[photo].h, 0.01);
            for (const OvRect& each : words) EXPECT_FALSE(overlaps(room, each));
        }
    }
    // Keeping off a text in the middle would cost about half of the height, so the photos have to
    // stay exactly where they are.
    for (const std::vector<OvRect>& words : {std::vector<OvRect>{}, std::vector{middle}})
        EXPECT_EQ(pageWith(words).getObject(0)->getRect(), photos[0]) << "it would get too small";

    OvPage page;
    // A photo that runs over the paper's edge has to come inside the safe area on all sides once
    // it makes room. Stopping between the safe area and the cut would leave a thin strip of paper.
    page.addObject(makePhoto("x", book->getPageRectRelative(1, true)));
    page.addObject(makeText("The day we arrived", bottom));
    keepPhotosOffWords(page, {}, safe);
    EXPECT_TRUE(encloses(safe, page.getObject(0)->getRect())) << "not just before the cut";
}

TEST(FreeWords, OnlyFewPhotosGetVerySmallForWordsThatWereFree) {
    const auto book = makeBook(1);
    const OvRect safe = book->getSafeRect(1);
    for (const int photos : {1, 2, 3}) {
        OvPage page;
        for (int i = 0; i < photos; ++i)
            page.addObject(makePhoto("x", {safe.x + i * safe.w / photos, safe.y, safe.w / photos, safe.h}));
        // The story takes the lower 52 per cent of the height, so the photos would have to shrink
        // to less than half. One or two do so; three stay, and the overlap is then expected.
        const OvRect story{safe.x, safe.y + safe.h * 0.48, safe.w, safe.h * 0.52};
        page.addObject(makeText("The day we arrived", story));
        keepPhotosOffWords(page, {}, safe);
        EXPECT_EQ(overlaps(roomOf(*page.getObject(0)), story), photos > 2) << photos;
    }
}

TEST(FreeWords, MoveOutOfTheNextLayoutUnlessTheyWereMeantToLieThere) {
    const TestBook installsProducts;
    const OvRect small{0, 0, 90, 60}, large{20, 20, 220, 80}, next{20, 30, 230, 130};
    const OvRect story{100, 90, 80, 30}, aside{200, 150, 60, 30};
    struct Words {
        // With isSeen the words must end up clear of the photo, wherever that is. Without it they
        // must keep their exact place and lie on the photo.
        wxString text;
        OvRect place;
        bool isSeen = true, isWhite = false;
    };
    // The new photo covers 20 to 250 across and 30 to 160 down, and so the old place of most
    // words. "Touched by a hair" overlaps the old photo by 1 times 5 and still counts as free. The
    // two texts that hide much of it cover 2880 of its 5400 square units, which makes them a
    // letter rather than words on a picture.
    const struct {
        const char* why;
        OvRect before;
        std::vector<Words> words;
        std::optional<OvRect> sticker;
    } cases[] = {
        {"free before", small, {{"story", story}}, {}},
        {"touched by a hair", small, {{"story", {89, 55, 80, 30}}}, {}},
        {"half on a photo", small, {{"story", {50, 20, 80, 30}}}, {}},
        {"hides much of a photo", small, {{"Dear Anna", {5, 5, 60, 8}}, {"letter", {5, 15, 80, 30}}}, {}},
        {"a heading with its story", small, {{"heading", {100, 70, 80, 8}}, {"story", story}}, {}},
        {"begins on a photo", large, {{"Dear Anna", {100, 90, 80, 8}}, {"letter", {100, 102, 80, 30}}}, {}},
        {"a line on a large photo", large, {{"At the lake", {60, 60, 80, 8}, false}}, {}},
        {"the same, and a story", large, {{"At the lake", {60, 40, 80, 8}, false}, {"story", aside}}, {}},
        {"white, partly on a photo", small, {{"Italy", {60, 55, 80, 20}, false, true}}, {}},
        {"in a speech bubble", small, {{"Hello!", story, false}}, grown(story, 5)},
        {"beside a speech bubble", small, {{"Hello!", story, false}, {"story", aside}}, grown(story, 5)},
    };
    for (const auto& [why, before, words, sticker] : cases) {
        SCOPED_TRACE(why);
        OvPage page;
        page.addObject(makePhoto("a", before));
        // The bubble goes in before the words, so that they lie on it.
        if (sticker) page.addObject(makeBubble(*sticker));
        for (const Words& each : words) {
            const OvText text = makeText(each.text, each.place);
            page.addObject(each.isWhite ? makeColoured(text, {255, 255, 255}) : text);
        }
        const OvPage after = layOut(page, next);
        const OvRect photo = roomOf(named(after, "a"));
        EXPECT_GE(photo.w, 0.7 * next.w);
        // Collects the rounded vertical shifts of the words that had to be clear. A heading and
        // its story moved by the same amount give one entry; words that stay count as 0, and the
        // set may be empty.
        std::set<int> ways;
        for (const Words& each : words) {
            const OvRect now = named(after, each.text).getRect();
            EXPECT_EQ(overlaps(photo, now), !each.isSeen) << each.text;
            if (each.isSeen) ways.insert(std::lround(now.y - each.place.y));
            EXPECT_TRUE(each.isSeen || now == each.place) << each.text;
        }
        EXPECT_LE(ways.size(), 1u) << "they move together";
    }
}

TEST(FreeWords, NoPhotoHidesASpeechBubbleThatWasThereFirst) {
    const TestBook installsProducts;
    const OvRect note{105, 95, 80, 30};
    OvPage page;
    // Added before the photo, the bubble lies below it. The new place would cover it completely,
    // so here the photo itself must keep off.
    page.addObject(makeBubble(note));
    page.addObject(makePhoto("a", {0, 0, 90, 60}));
    page.addObject(makeText("Hello!", {110, 100, 70, 20}));
    EXPECT_FALSE(overlaps(roomOf(named(layOut(page, {20, 30, 230, 130}), "a")), note));
}

TEST(FreeWords, TakeALineOrAHeartAlong) {
    const TestBook installsProducts;
    const OvRect small{0, 0, 90, 60}, next{20, 30, 230, 130}, heading{110, 90, 80, 10};
    // The line and the heart are 3 away from the heading and go with it, while the sticker 30 away
    // stays. The last one ends only 1 above the heading, but it overlaps the photo by 5 times 5
    // and so isn't taken along.
    const struct {
        const char* what;
        OvRect sticker;
        bool goesAlong;
    } cases[] = {{"a line below it", {110, 103, 80, 1}, true},
                 {"a heart beside it", {193, 90, 10, 10}, true},
                 {"elsewhere", {220, 90, 10, 10}, false},
                 {"a frame around it", grown(heading, 5), false},
                 {"on the photo", {85, 55, 40, 34}, false}};
    for (const auto& [what, sticker, goesAlong] : cases) {
        SCOPED_TRACE(what);
        OvPage page = makePage({small}, {makeText("heading", heading)});
        page.addObject(makeBubble(sticker));
        const OvPage after = layOut(page, next);
        const double way = named(after, "heading").getRect().y - heading.y;
        const OvRect now = after.getObject(after.getObjectCount() - 1)->getRect();
        EXPECT_NEAR(now.y - sticker.y, goesAlong ? way : 0, 0.01);
        // Fails if the heading hasn't moved at all, as a sticker that "went along" by 0 would
        // prove nothing.
        EXPECT_NE(goesAlong && way == 0, true);
        EXPECT_FALSE(goesAlong && overlaps(now, roomOf(named(after, "a"))));
    }
}

TEST(FreeWords, ThatStayWhereTheyAreKeepTheLineBelowThem) {
    const TestBook installsProducts;
    // Title and line are 2 apart and both inside the old and the new photo. The title has to stay,
    // so the line must not be moved away as a sticker on its own. The ASSERT comes first because
    // the line's place means something only if the title has stayed.
    const OvRect title{60, 60, 80, 8}, line{60, 70, 80, 1};
    OvPage page = makePage({{20, 20, 220, 80}}, {makeText("At the lake", title)});
    page.addObject(makeBubble(line));
    const OvPage after = layOut(page, {20, 30, 230, 130});
    ASSERT_TRUE(isNear(named(after, "At the lake").getRect(), title));
    EXPECT_TRUE(isNear(after.getObject(after.getObjectCount() - 1)->getRect(), line));
}

TEST(FreeWords, InWhiteWaitOnWhitePaperForTheNextPhoto) {
    const TestBook installsProducts;
    const OvRect large{20, 20, 220, 130}, aside{200, 20, 77, 100};
    // White words beside the photo on white paper can't be read, so they may stay where they are
    // and the next photo is put beneath them.
    const OvPage alone =
        makePage({aside}, {makeColoured(makeText("Italy 2027", {30, 30, 80, 20}), {255, 255, 255})});
    const OvPage back = layOut(alone, large);
    EXPECT_TRUE(encloses(roomOf(named(back, "a")), named(back, "Italy 2027").getRect()));

    // This green is light as well, but readable on white, so these words have to be kept clear of
    // the photo.
    const OvText heading = makeColoured(makeText("in green", {30, 30, 80, 20}), {40, 220, 130});
    const OvPage covered = layOut(makePage({aside}, {heading}), large);
    EXPECT_FALSE(overlaps(named(covered, "in green").getRect(), roomOf(named(covered, "a"))));
}

TEST(FreeWords, InLightColoursThatCanBeReadOrOnlyTouchAPhotoLetPhotosKeepOffTheStory) {
    const TestBook installsProducts;
    const OvRect small{0, 0, 90, 60}, next{20, 5, 230, 180}, title{110, 10, 80, 12}, story{100, 120, 80, 20};
    const OvColour white(255, 255, 255), grey(165, 165, 165), kraft(201, 169, 130);
    // In all three cases the title could be read before: white on brown paper, white with a ribbon
    // behind it, and grey that only touches the photo, which ends at 60 while the title begins at
    // 59. If one of them were taken for white words waiting for a photo, the photo would cover the
    // title.
    const struct {
        const char* why;
        OvColour ink, paper;
        OvRect title;
        std::optional<OvRect> ribbon;
    } cases[] = {{"on kraft paper", white, kraft, title, {}},
                 {"on a ribbon", white, white, title, {{100, 12, 120, 8}}},
                 {"by a millimetre", grey, white, {10, 59, 80, 6}, {}}};
    for (const auto& [why, ink, paper, place, ribbon] : cases) {
        OvPage page =
            makePage({small}, {makeColoured(makeText("Italy", place), ink), makeText("story", story)});
        if (ribbon) page.addObject(makeBubble(*ribbon));
        const OvPage after = layOut(page, next, paper);
        for (const char* text : {"Italy", "story"})
            EXPECT_FALSE(overlaps(named(after, text).getRect(), roomOf(named(after, "a"))))
                << text << " " << why;
    }
}

TEST(FreeWords, InWhiteLeaveAPhotoThatFilledThePageWhereThePaperIsDark) {
    const TestBook installsProducts;
    const OvColour white(255, 255, 255), slate(31, 39, 48);
    const OvText title = makeColoured(makeText("Italy", {60, 150, 160, 20}), white);
    // The title runs from 150 to 170 and the new photo ends at 160, so half of it would stick out.
    // On white paper it needs the photo behind it and must overlap; on dark paper it can be read
    // alone and must be clear.
    const OvPage cover = makePage({makeTemplate({}).area.bleed}, {title});
    for (const OvColour& paper : {white, slate}) {
        const OvPage after = layOut(cover, {20, 20, 230, 140}, paper);
        EXPECT_EQ(overlaps(named(after, "Italy").getRect(), roomOf(named(after, "a"))), paper == white);
    }
}

TEST(FreeWords, AndAPhotoOverBothPagesStayInSightAlsoWithAWhiteTitleOnIt) {
    const TestBook installsProducts;
    // The panorama starts at 150 and is 260 wide, so it goes on beyond this page. The new place
    // for the other photo, 70 to 170 down, meets the panorama above 80 and the story below 130,
    // and has to give way to both. The white title on the panorama must not count as leave to
    // cover it.
    OvPicture panorama = makePhoto("panorama", {150, 0, 260, 80});
    panorama.setSpan({SpanRecord::right, 0});
    OvPage page = makePage({{10, 10, 60, 40}}, {makeText("story", {0, 130, 277, 55})});
    page.addObject(panorama);
    page.addObject(makeColoured(makeText("Italy", {160, 10, 80, 12}), {255, 255, 255}));
    const OvPage after = layOut(page, {60, 70, 120, 100});
    for (const char* other : {"story", "panorama"})
        EXPECT_FALSE(overlaps(roomOf(named(after, "a")), roomOf(named(after, other)))) << other;
}

TEST(FreeWords, OnAPhotoOverBothPagesStayOnTheirPageThatHasItsOtherHalfNow) {
    const TestBook installsProducts;
    OvPicture panorama = makePhoto("panorama", {-200, 20, 400, 150});
    panorama.setSpan({SpanRecord::left, 0});
    OvPage page = makePage({}, {makeColoured(makeText("Italy", {20, 60, 80, 12}), {255, 255, 255})});
    page.insertObjectAtBottom(panorama);
    page.addObject(makeBubble({120, 60, 20, 20}));
    OvPage sorted = page;
    // The panorama now shows its other half here, so its rect jumps by 190 to the right although
    // nothing on this page was rearranged. If the words and the bubble followed it as they follow
    // an ordinary photo, they would jump too.
    sorted.getObject(0)->setRect(movedBy(panorama.getRect(), 190, 0));
    sorted.getObject(0)->setSpan({SpanRecord::right, 0});
    keepPhotosOffWords(sorted, page, makeTemplate({}).area.safe);
    for (const int each : {1, 2})
        EXPECT_EQ(sorted.getObject(each)->getRect(), page.getObject(each)->getRect());
}

TEST(FreeWords, LetPhotosMakeRoomForSeveralStoriesInTurn) {
    const TestBook installsProducts;
    // The place reaches from 60 to 200 across. Clearing the first story, which ends at 120, still
    // leaves the photo on the second, from 160 on, so one step isn't enough.
    const OvPage page = makePage(
        {{0, 0, 30, 20}}, {makeText("a story", {0, 70, 120, 60}), makeText("another", {160, 60, 50, 50})});
    const OvPage after = layOut(page, {60, 20, 140, 160});
    for (const char* text : {"a story", "another"})
        EXPECT_FALSE(overlaps(named(after, text).getRect(), roomOf(named(after, "a")))) << text;
}

TEST(FreeWords, AreNotCoveredByACaptionEither) {
    const TestBook installsProducts;
    OvPage page = makePage({{0, 0, 90, 60}}, {makeText("story", {0, 121, 277, 60})});
    writeCaption("At the lake", 12, *page.getObject(0));
    // The photo's place ends at 118 and the story begins at 121, so only the caption can reach it.
    // That's why the bounding rect is checked here and not the room of the photo.
    const OvPage after = layOut(page, {60, 10, 150, 108});
    EXPECT_FALSE(overlaps(named(after, "story").getRect(), after.getObject(0)->getBoundingRect()));
}

TEST(FreeWords, OfADesignStayInSightBelowAPhotoWithACaption) {
    const TestBook installsProducts;
    OvPage card = layOut(makePage({{0, 0, 90, 60}}, {}), makeCard({0, 0, 120, 80}, {{0, 100, 120, 14}}));
    writeCaption("First day\nSecond day\nThird day", 8, *card.getObject(0));
    card.addObject(makeText("from all of us", {0, 0, 277, 60}));
    // The photo's place ends at 130 and the design's text begins at 132. Three lines of caption
    // don't fit between them, so the photo or the text has to give way.
    const OvPage next = layOut(card, makeCard({20, 10, 230, 120}, {{20, 132, 230, 14}}));
    for (const char* text : {"Happy birthday", "from all of us"})
        EXPECT_FALSE(overlaps(named(next, text).getRect(), roomOf(named(next, "a")))) << text;
}

TEST(FreeWords, LeavePhotosWithCaptionsAsLargeWhenTheirLayoutComesAgain) {
    const TestBook installsProducts;
    OvPage page = makePage({{0, 0, 90, 60}}, {makeText("story", {0, 121, 277, 69})});
    writeCaption("Grandmother and the children on the terrace, on a Sunday in August", 12,
                 *page.getObject(0));
    // Fitting the caption belongs to the round: in a place only 40 wide it wraps into more lines,
    // and the second run must start from that real height.
    const auto layOutAndFit = [](const OvPage& before) {
        OvPage after = layOut(before, {100, 10, 40, 108});
        fitTextHeight(*after.getObject(0));  // as bringCaptionsInside does
        return after;
    };
    const OvPage once = layOutAndFit(page);
    // The second run gets a photo that was already made lower for its caption. If it took off the
    // caption's height once more, the photo would shrink each time the same layout is chosen.
    EXPECT_NEAR(roomOf(*layOutAndFit(once).getObject(0)).h, roomOf(*once.getObject(0)).h, 0.1);
}

TEST(FreeWords, ComeBackIntoThePageWhoseEndTheyPassAndTypedPageNumbersStay) {
    const TestBook installsProducts;
    // The page number passes the end of the safe area by 5.5 and still has to stay exactly, unlike
    // the letter, which passes it by 15 or by 60 and has to come back whole.
    const OvRect safe = makeTemplate({}).area.safe, number{130, safe.h - 4.5, 20, 10};
    for (const double begins : {60, 15}) {
        const OvRect letter{0, safe.h - begins, 100, 75};
        OvPage page = makePage({{120, 0, 100, 70}}, {makeText("letter", letter), makeText("7", number)});
        page.addObject(makeText("", {0, 40, 100, 80}));
        const OvPage after = layOut(page, {120, 10, 100, 70});
        EXPECT_TRUE(encloses(grown(safe, 0.1), named(after, "letter").getRect())) << begins;
        EXPECT_EQ(named(after, "7").getRect(), number);
    }
}

TEST(FreeWords, OfHalfAPageStayInSightBetweenABarcodeAndALogo) {
    const TestBook installsProducts;
    const OvRect safe = makeTemplate({}).area.safe, barcode{safe.w - 60, 0, 60, 20};
    OvPage page = makePage({{0, 22, 90, 60}}, {makeText("letter", {0, 85, safe.w, safe.h / 2})});
    page.addObject(makeBubble({safe.w / 2, safe.h - 12, 40, 12}));
    const Template::Doc whole = makeTemplate({safe});
    OvPage after = whole.applyToPage(page, whole.area, false);
    // Called directly, since layOut passes no barcode. The photo is meant to fill the whole safe
    // area, so it must shrink a lot to leave room for a letter half a page high, which also has to
    // keep off the barcode at the top.
    keepWordsFree(after, page, whole, safe, false, {255, 255, 255}, {{"barcode.png", barcode, false}});
    const OvRect letter = named(after, "letter").getRect();
    EXPECT_FALSE(overlaps(letter, barcode));
    EXPECT_FALSE(overlaps(letter, roomOf(named(after, "a"))));
}

TEST(FreeWords, KeepOffThoseOfTheNextDesignAndStayInSightWhereItHasNoPlaceForThem) {
    const TestBook installsProducts;
    const OvRect photo{0, 0, 120, 100};
    // At 30 the user's words begin 2 above the end of the design's text, which is at 32. That
    // earlier touch must not be taken as a wish to have them overlap.
    for (const double y : {60, 30}) {  // their boxes may touch before
        OvPage card = layOut(makePage({photo}, {}), makeCard(photo, {{150, 20, 100, 12}}));
        writeIn(24, *card.getObject(1));
        card.addObject(makeText("from all of us", {150, y, 80, 10}));
        // The next design puts its own text from y - 2 to y + 12, right over the user's words, so
        // the two have to be parted.
        const OvPage next = layOut(card, makeCard(photo, {{150, y - 2, 100, 14}}));
        EXPECT_FALSE(
            overlaps(named(next, "from all of us").getRect(), named(next, "Happy birthday").getRect()))
            << y;
    }

    // Both places are filled with the user's own words. The next design has one place for text and
    // a photo from 100 to 277 across, so the story would be left below the photo at its old place.
    OvPage page = layOut(makePage({photo}, {}), makeCard(photo, {{150, 0, 100, 12}, {150, 20, 100, 150}}));
    page.getObject(1)->setText("heading");
    page.getObject(2)->setText("story");
    const OvPage covered = layOut(page, makeCard({100, 20, 177, 170}, {{0, 0, 100, 12}}));
    for (const char* text : {"heading", "story"})
        EXPECT_FALSE(overlaps(named(covered, text).getRect(), roomOf(named(covered, "a")))) << text;
}

TEST(FreeWords, StayInSightWherePhotosComeInsideForTheirCaptionsAndAfterAPhotoOverTheWholePage) {
    const TestBook installsProducts;
    const Template::Doc whole = makeTemplate({makeTemplate({}).area.bleed});
    const OvRect story{100, 120, 80, 30};
    OvPage page = makePage({{0, 0, 90, 60}}, {makeText("story", story)});
    const auto isSeen = [](const OvPage& each) {
        return !overlaps(named(each, "story").getRect(), roomOf(named(each, "a")));
    };
    // A layout whose photo fills the paper up to the bleed is a clear choice, so the story may be
    // covered.
    const OvPage over = layOut(page, whole);
    EXPECT_FALSE(isSeen(over)) << "who wants it gets it";
    // The state before now has the story on the photo. It must still be brought back into sight,
    // not treated as words that were put on the photo.
    EXPECT_TRUE(isSeen(layOut(over, {20, 20, 230, 140})));
    page.getObject(0)->setText("At the lake");
    // With a caption the photo can't fill the whole page any more, and so the story has to be
    // seen.
    EXPECT_TRUE(isSeen(layOut(page, whole)));
}

TEST(FreeWords, InWhiteGoWithTheirPhotoToTheSamePlaceOnIt) {
    const TestBook installsProducts;
    // The photo shrinks by 0.65. The two lines of words and the stroke between them must keep
    // their distances of 16 and 14, as scaling these to about 10 and 9 would push the words into
    // each other.
    const OvRect photo{0, 0, 180, 120}, next{160, 60, 117, 78};
    OvPage page = makePage({photo}, {});
    for (const auto& [words, y] : {std::pair("Breakfast", 80), {"on the island", 96}})
        page.addObject(makeColoured(makeText(words, {60, double(y), 60, 14}), {255, 255, 255}));
    page.addObject(makeBubble({60, 94, 60, 1}));
    const OvRect bubble{122, 80, 40, 20};
    page.addObject(makeBubble(bubble));
    page.addObject(makeText("Hello!", {124, 84, 54, 10}));  // in a wider box, as new texts have it
    for (const OvPage& after : {layOut(page, next), sort(page, next)}) {
        const OvRect now = roomOf(named(after, "a"));
        ASSERT_LT(now.w, photo.w);
        for (int i = 1; i <= 3; ++i) {
            const OvRect was = page.getObject(i)->getRect(), is = after.getObject(i)->getRect();
            EXPECT_TRUE(encloses(now, is)) << i;
            EXPECT_NEAR(is.y - after.getObject(1)->getRect().y, was.y - page.getObject(1)->getRect().y, 0.01);
        }
        // Compares the drawn words and not their box, which at 54 wide sticks out of the 40 wide
        // bubble from the start.
        EXPECT_TRUE(encloses(after.getObject(4)->getRect(), findDrawnWords(*after.getObject(5))));
    }
}

TEST(FreeWords, StickersGoWithTheirPhotoToTheSamePlaceOnItAndKeepTheirSize) {
    const TestBook installsProducts;
    const OvRect photo{0, 0, 180, 120}, next{160, 60, 90, 60};
    OvPage page = makePage({photo}, {});
    // The mat goes to the bottom and becomes object 0, so the photo is object 1 and the stickers
    // are 2 to 5.
    page.insertObjectAtBottom(makeBubble({-5, -5, 190, 130}));  // a mat
    const OvRect heart{120, 30, 20, 20}, tape{165, 110, 30, 20}, bubble{20, 20, 50, 24};
    for (const OvRect& rect : {heart, tape, bubble, bubble}) page.addObject(makeBubble(rect));
    page.addObject(makeText("Hello!", {24, 26, 54, 10}));
    for (const OvPage& after : {layOut(page, next), sort(page, next)}) {
        const OvRect now = roomOf(named(after, "a"));
        EXPECT_TRUE(isNear(now, next));
        for (int i = 2; i <= 5; ++i) {
            const OvRect was = page.getObject(i)->getRect(), is = after.getObject(i)->getRect();
            // The centre keeps its share of the photo while the size stays. The heart's centre at
            // 130 is 0.72 of 180, so on the photo from 160, 90 wide, it goes to 225. The tape's
            // centre lies right on the edge and has to stay there.
            EXPECT_NEAR((centreOf(is).x - now.x) / now.w, (centreOf(was).x - photo.x) / photo.w, 0.01) << i;
            EXPECT_NEAR((centreOf(is).y - now.y) / now.h, (centreOf(was).y - photo.y) / photo.h, 0.01) << i;
            EXPECT_NEAR(is.w, was.w, 0.01);
        }
        EXPECT_TRUE(encloses(after.getObject(5)->getRect(), findDrawnWords(*after.getObject(6))));
    }
}

TEST(FreeWords, WhatLiesOnANoteOrTouchesASpeechBubbleGoesWithItToANewPlace) {
    const TestBook installsProducts;
    const OvRect photo{0, 0, 180, 120}, next{160, 60, 90, 60}, note{60, 40, 50, 24};
    for (const bool hasWords : {false, true}) {
        OvPage page = makePage({photo}, {makeText("Lunch", {64, 46, 40, 10})});
        // The second bubble overlaps the note by 5 times 4, and the strip lies across its upper
        // edge. If each went by its own share of the photo, their distance would halve with it; as
        // a group they have to keep their offset from the note.
        const OvRect other = hasWords ? movedBy(note, 45, 20) : OvRect(70, 36, 30, 8);  // or tape
        for (const OvRect& rect : {note, other}) page.addObject(makeBubble(rect));
        if (hasWords) page.addObject(makeText("Hello!", {112, 66, 30, 10}));
        for (const OvPage& after : {layOut(page, next), sort(page, next)}) {
            const OvRect now = after.getObject(2)->getRect();
            EXPECT_GT(now.x, note.x + 50);
            EXPECT_TRUE(isNear(after.getObject(3)->getRect(), movedBy(other, now.x - note.x, now.y - note.y)))
                << hasWords;
        }
    }
}

TEST(FreeWords, StickersThatMeetOnASmallerPhotoPartAgain) {
    const TestBook installsProducts;
    const OvRect photo{0, 0, 180, 120}, bubble{20, 20, 50, 24}, heart{80, 25, 12, 12};
    OvPage page = makePage({photo}, {makeText("Hello!", {24, 26, 40, 10})});
    for (const OvRect& rect : {bubble, heart}) page.addObject(makeBubble(rect));
    // At a third of the size the centres are about 14 apart instead of 41, so the stickers
    // overlap, although they didn't on the large photo.
    const OvPage small = layOut(page, OvRect(160, 60, 60, 40));
    ASSERT_TRUE(overlaps(small.getObject(2)->getRect(), small.getObject(3)->getRect()));
    // This overlap came from the layout, so the two must not be treated as a group now. Otherwise
    // they would keep the short distance on the large photo.
    const OvPage back = layOut(small, photo);
    EXPECT_TRUE(isNear(back.getObject(2)->getRect(), bubble));
    EXPECT_TRUE(isNear(back.getObject(3)->getRect(), heart));
}

TEST(FreeWords, AStickerThatHadToComeInsideGoesBackToItsPlaceWithThePhoto) {
    const TestBook installsProducts;
    const OvRect photo{0, 0, 180, 120}, ribbon{90, 80, 120, 30};
    OvPage page = makePage({photo}, {});
    page.addObject(makeBubble(ribbon));
    const OvPage inside = layOut(page, OvRect(187, 100, 90, 60));
    // By its share of the photo the ribbon would begin at 187 + 75 - 60 = 202 and end at 322, past
    // the photo's right edge at 277. It has to be moved farther left than that.
    EXPECT_LT(inside.getObject(1)->getRect().x, 187 + 90 * 150 / 180.0 - 60);
    // From where the ribbon stands now its old place can't be worked out, so it must have been
    // remembered.
    EXPECT_TRUE(isNear(layOut(inside, photo).getObject(1)->getRect(), ribbon));
}

TEST(FreeWords, InWhiteGoOnWithTheirPhotoWhereALayoutHasPutThemBelowASticker) {
    const TestBook installsProducts;
    OvPage page = makePage({{0, 0, 180, 120}}, {});
    page.addObject(makeColoured(makeText("Breakfast", {80, 50, 60, 14}), {255, 255, 255}));
    // The bubble's centre, at 215, lies beside the photo, so it stays on the paper while the words
    // move with the photo.
    page.addObject(makeBubble({170, 80, 90, 60}));
    page = layOut(page, OvRect(150, 60, 120, 80));
    // Makes sure that the layout has really brought the words to where the bubble lies; otherwise
    // the next step would check nothing special.
    ASSERT_TRUE(overlaps(findDrawnWords(named(page, "Breakfast")), {170, 80, 90, 60}));
    const OvPage after = layOut(page, OvRect(0, 0, 120, 80));
    EXPECT_TRUE(encloses(roomOf(named(after, "a")), findDrawnWords(named(after, "Breakfast"))));
}

TEST(FreeWords, StickersThatBelongToNoPhotoStay) {
    const TestBook installsProducts;
    const OvRect left{0, 20, 130, 90}, right{140, 20, 130, 90}, ribbon{50, 0, 180, 40}, star{20, 60, 10, 10};
    const Template::Doc layout = makeTemplate({{0, 100, 100, 70}, {110, 100, 100, 70}});
    OvPage page = makePage({left, right}, {makeText("Our summer", {100, 10, 80, 10})});
    page.addObject(makeBubble(ribbon));
    // The ribbon overlaps both photos and so can't follow either of them. It has index 3, after
    // two photos and the text.
    EXPECT_EQ(layOut(page, layout).getObject(3)->getRect(), ribbon) << "above both";

    OvPage week = makePage({left, right}, {});
    // The star is added before the photo "b", so it lies beneath that photo and not on it,
    // although their places overlap.
    OvPage covered = makePage({right}, {});
    covered.addObject(makeBubble(star));
    covered.addObject(makePhoto("b", left));
    EXPECT_EQ(named(layOut(covered, layout), "bubble").getRect(), star) << "below a photo that came later";

    PageObjects::Diary::WeekPerPage days;
    days.setRect({0, 0, 277, 190});
    // The week lies above the photos and below the star, so the star is on the calendar even where
    // a photo lies beneath.
    week.addObject(days);
    week.addObject(makeBubble(star));
    EXPECT_EQ(layOut(week, layout).getObject(3)->getRect(), star) << "on a day";
}

TEST(FreeWords, AStickerOnThePaperBelongsToNoPhotoThatALayoutPutsBelowIt) {
    const TestBook installsProducts;
    const OvRect heart{200, 130, 20, 20};
    OvPage page = makePage({{0, 0, 180, 120}}, {});
    page.addObject(makeBubble(heart));
    // The heart starts on bare paper. The first and third layouts put the photo beneath it and the
    // second takes the photo away again; in all three the heart must stay, so overlapping the
    // photo after a layout doesn't make it the photo's.
    for (const OvRect& place : {OvRect(150, 80, 120, 80), OvRect(0, 0, 120, 80), OvRect(150, 80, 120, 80)}) {
        page = layOut(page, place);
        EXPECT_EQ(page.getObject(1)->getRect(), heart);
    }
    PageArea larger = makeTemplate({}).area;
    for (OvRect* rect : {&larger.safe, &larger.page, &larger.bleed}) *rect = scaled(*rect, 1.5);
    OvPage inLargerBook = page;
    moveToArea(inLargerBook, makeTemplate({}).area, larger);
    // The note that the heart belongs to no photo has to survive the move to a book 1.5 times as
    // large, where all the rects change.
    EXPECT_TRUE(hasOwnPhoto(*inLargerBook.getObject(1), nullptr));
    // Now the sticker is moved by hand within the photo at 150, 80. That outdates the note, and
    // the next layout has to take it along with the photo.
    page.getObject(1)->setRect({180, 120, 20, 20});
    EXPECT_TRUE(encloses({0, 0, 120, 80}, layOut(page, OvRect(0, 0, 120, 80)).getObject(1)->getRect()))
        << "put on the photo since";
}

TEST(FreeWords, ComeFromTheirPageAlsoWhereThatHasJoinedOneWithMorePhotos) {
    const auto book = makeBook(3);
    book->getPage(2) = makePhotoPage({1.5});
    book->getPage(2).addObject(makeText("Breakfast on the island"));
    // Both pages get this text, so it says nothing about which one the joined page comes from.
    for (const int page : {2, 3}) book->getPage(page).addObject(makeText("Italy 2027", {130, 180, 40, 5}));
    OvPage joined = book->getPage(2);
    for (const char* name : {"b", "c"}) {
        book->getPage(3).addObject(makePhoto(name, {0, 0, 90, 60}));
        joined.addObject(makePhoto(name, {0, 0, 90, 60}));
    }
    // The joined page shares two photos with page 3 but only one with page 2, so counting photos
    // alone would choose wrongly; the text about breakfast is found on page 2 alone. The addresses
    // are compared because the result must be the book's own page and not a copy.
    EXPECT_EQ(&findFormerPage(joined, *book, 3), &book->getPage(2));
}
