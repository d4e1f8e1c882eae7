#include "engine/templates/freewords.h"

#include <optional>
#include <set>

#include "engine/model/objects/objectroom.h"
#include "engine/templates/layouts.h"
#include "engine/text/textstylecustom.h"
#include "engine/values/rects.h"

using namespace Ov;

namespace {

OvPicture makeBubble(const OvRect& rect) {
    OvPicture bubble("pkg://Embellishments/bubble.png", rect, false);
    bubble.setRect(rect);
    bubble.setEmbellishment(true);
    return bubble;
}

/// With the photo in this place.
OvPage layOut(const OvPage& page, const OvRect& place) {
    const Template::Doc layout = makeTemplate({place});
    OvPage after = layout.applyToPage(page, layout.area, false);
    keepWordsFree(after, page, layout, layout.area.safe, false);
    return after;
}

}  // namespace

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
    const OvRect small{0, 0, 90, 60}, large{20, 20, 220, 80}, next{20, 30, 230, 130};
    const OvRect story{100, 90, 80, 30}, aside{200, 150, 60, 30};
    struct Words {
        wxString text;
        OvRect place;
        bool isSeen = true, isWhite = false;
    };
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
        if (sticker) page.addObject(makeBubble(*sticker));
        for (const Words& each : words) {
            OvText text = makeText(each.text, each.place);
            TextStyleDef style = text.getTextStyle().getStyle();
            if (each.isWhite) style.colour = {255, 255, 255};
            text.setTextStyle(std::make_shared<TextStyleCustom>(style));
            page.addObject(text);
        }
        const OvPage after = layOut(page, next);
        const OvRect photo = roomOf(named(after, "a"));
        EXPECT_GE(photo.w, 0.7 * next.w);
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
    page.addObject(makeBubble(note));
    page.addObject(makePhoto("a", {0, 0, 90, 60}));
    page.addObject(makeText("Hello!", {110, 100, 70, 20}));
    EXPECT_FALSE(overlaps(roomOf(named(layOut(page, {20, 30, 230, 130}), "a")), note));
}
