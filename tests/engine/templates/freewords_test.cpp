#include "engine/templates/freewords.h"

#include "engine/model/objects/objectroom.h"
#include "engine/templates/layouts.h"
#include "engine/text/textstylecustom.h"
#include "engine/values/rects.h"

using namespace Ov;

TEST(FreeWords, PhotosStandBesideWhatTheUserHasWritten) {
    const auto book = makeBook(1);
    const OvRect safe = book->getSafeRect(1);
    const OvRect photos[] = {{safe.x + 10, safe.y + 10, 120, safe.h - 20},
                             {safe.x + 134, safe.y + 10, safe.w - 144, safe.h - 20}};
    const auto pageWith = [&](const std::vector<OvRect>& words) {
        OvPage page;
        for (const OvRect& photo : photos) page.addObject(makePhoto("x", photo));
        for (const OvRect& room : words) page.addObject(makeText("The day we arrived", room));
        keepPhotosOffWords(page, safe, false);
        return page;
    };
    const OvRect top{safe.x, safe.y, 80, 14}, bottom{safe.x + 90, safe.y + safe.h - 14, 80, 14},
        middle{safe.x + 90, safe.y + safe.h / 2, 80, 14};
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
    for (const std::vector<OvRect>& words : {std::vector<OvRect>{}, std::vector{middle}})
        EXPECT_EQ(pageWith(words).getObject(0)->getRect(), photos[0]) << "it would get too small";

    OvPage page;
    page.addObject(makePhoto("x", book->getPageRectRelative(1, true)));
    page.addObject(makeText("The day we arrived", bottom));
    keepPhotosOffWords(page, safe, false);
    EXPECT_TRUE(encloses(safe, page.getObject(0)->getRect())) << "not just before the cut";
}

TEST(FreeWords, MoveOutOfTheNextLayoutUnlessTheyWereMeantToLieThere) {
    const TestBook installsProducts;
    const OvRect small{0, 0, 90, 60}, large{20, 20, 220, 150}, next{20, 30, 230, 130}, note{100, 90, 80, 30};
    struct Words {
        wxString text;
        OvRect place;
        bool white = false;
    };
    const struct {
        const char* why;
        OvRect before;
        std::vector<Words> words;
        bool isOnSticker, isSeen;
    } cases[] = {
        {"free before", small, {{"A story", {100, 90, 80, 30}}}, false, true},
        {"touched by a hair", small, {{"A story", {89, 55, 80, 30}}}, false, true},
        {"half on a photo", small, {{"A story", {50, 20, 80, 30}}}, false, true},
        {"hides much of a photo",
         small,
         {{"Dear Anna", {5, 5, 60, 8}}, {"A letter", {5, 15, 80, 30}}},
         false,
         true},
        {"a heading with its story",
         small,
         {{"Heading", {100, 70, 80, 8}}, {"A story", {100, 90, 80, 30}}},
         false,
         true},
        {"a line on a large photo", large, {{"At the lake", {60, 60, 80, 8}}}, false, false},
        {"white, partly on a photo", small, {{"Italy", {60, 55, 80, 20}, true}}, false, false},
        {"in a speech bubble", small, {{"Hello!", {105, 95, 70, 20}}}, true, false},
    };
    for (const auto& [why, before, words, isOnSticker, isSeen] : cases) {
        SCOPED_TRACE(why);
        OvPage page;
        page.addObject(makePhoto("a", before));
        if (isOnSticker) {
            OvPicture bubble("pkg://Embellishments/bubble.png", note, false);
            bubble.setRect(note);
            bubble.setEmbellishment(true);
            page.addObject(bubble);
        }
        for (const auto& [content, place, isWhite] : words) {
            OvText text = makeText(content, place);
            TextStyleDef style = text.getTextStyle().getStyle();
            if (isWhite) style.colour = {255, 255, 255};
            text.setTextStyle(std::make_shared<TextStyleCustom>(style));
            page.addObject(text);
        }
        const Template::Doc layout = makeTemplate({next});
        OvPage after = layout.applyToPage(page, layout.area, false);
        keepWordsFree(after, page, layout, layout.area.safe, false);

        const OvRect photo = roomOf(named(after, "a"));
        EXPECT_GE(photo.w, (isSeen ? 0.7 : 0.99) * next.w);
        const double way = named(after, words[0].text).getRect().y - words[0].place.y;
        for (const auto& [content, place, isWhite] : words) {
            const OvRect now = named(after, content).getRect();
            EXPECT_EQ(overlaps(photo, now), !isSeen) << content;
            EXPECT_NEAR(now.y - place.y, way, 0.01) << "together";
            EXPECT_TRUE(isSeen || way == 0);
        }
    }
}
