#include "engine/templates/movewithphotos.h"

#include <algorithm>
#include <map>
#include <ranges>
#include <set>

#include "engine/model/calendar/daycells.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/ownphoto.h"
#include "engine/model/document/wordblocks.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr char placeTag[] = "placeOnPhoto";  // of a sticker that has moved by itself, not with a title

/// The user's stickers by their photos, each with what is written on it.
using Stickers = std::multimap<const OvPageObject*, WordBlock>;

struct StayingText {
    OvPageObject* text;
    const OvPageObject* former;
    const OvPageObject* sticker;  // on which it was written
};

/// Each is looked up once, however many stickers there are.
std::vector<StayingText> findStayingTexts(const std::vector<OvPageObject*>& moving, OvPage& page,
                                          const OvPage& before) {
    std::vector<StayingText> texts;
    for (OvPageObject& text : page.objects()) {
        if (!isWritten(text) || std::ranges::count(moving, &text) > 0) continue;
        if (const OvPageObject* former = findSame(text, before))
            texts.push_back({&text, former, findSticker(*former, before)});
    }
    return texts;
}

/// Not a line below words on the photo that stay, since it belongs to them.
Stickers findStickersOnPhotos(const std::vector<OvPageObject*>& moving, OvPage& page, const OvPage& before,
                              const OvRect& safe) {
    constexpr double near = 5;  // millimetres
    const std::vector<StayingText> texts = findStayingTexts(moving, page, before);
    Stickers stickers;
    std::set<const OvPageObject*> taken;  // texts, as two of the same stickers may lie on each other
    for (OvPageObject* sticker : findStickers(page, safe)) {
        const OvPageObject* former = findSame(*sticker, before);
        if (!former || isSpanned(*sticker) || liesUnderPhotos(before, *former)) continue;
        const OvPageObject* photo = findOwnPhoto(*former, before);
        WordBlock block{{sticker}, sticker->getRotatedBounds()};
        bool isOfOthers = false;
        for (const auto& [text, formerText, ground] : texts) {
            if (ground == former && taken.insert(text).second) block.objects.push_back(text);
            if (!photo || isOfOthers || ground) continue;
            isOfOthers = overlaps(grown(findDrawnWords(*text), near), block.room) &&
                         findPhotoBelow(*formerText, before) == photo;
        }
        if (!isOfOthers || block.objects.size() > 1) stickers.emplace(photo, block);
    }
    return stickers;
}

std::vector<OvPageObject*> takeThoseOn(const OvRect& photo, std::vector<OvPageObject*>& texts) {
    const auto own = std::ranges::partition(texts, [&](const OvPageObject* text) {
        return text->lockMove || hiddenShare(findDrawnWords(*text), photo) < leastOnPhoto;
    });
    std::vector<OvPageObject*> taken(own.begin(), own.end());
    texts.erase(own.begin(), own.end());
    return taken;
}

void moveWords(const std::vector<OvPageObject*>& texts, std::vector<OvPageObject*>& ornaments,
               const OvRect& was, const OvRect& now, const OvRect& safe) {
    if (now == was) return;
    for (WordBlock& block : joinWords(texts)) {
        const OvRect room = block.findDrawnRoom();
        block.takeAlong(ornaments, {room});
        // A title may be wider than the photo.
        const OvRect to = movedInto(safe, movedInto(commonPart(now, safe), movedAlong(room, was, now)));
        block.moveBy(to.x - room.x, to.y - room.y);
    }
}

/// Its middle keeps its place on the photo, and it its size. Where it would leave the page it comes as near
/// as can be, and back to its place with the next layout.
void moveSticker(WordBlock& sticker, const OvPageObject& photo, const OvPageObject& next,
                 const OvRect& safe) {
    constexpr double intoMargin = 10;  // millimetres; saving would delete one that lies outside the page
    OvPageObject& object = *sticker.objects.front();
    const OvRect was = roomOf(photo), now = roomOf(next);
    const Point middle = centreOf(sticker.room);
    const TagEntry* noted = hasOwnPhoto(object, &photo) ? object.getTagTable().find(placeTag) : nullptr;
    OvRect place;
    if (!noted || !place.fromText(noted->value) || !isFinite(place))  // a project may come from anywhere
        place = {(middle.x - was.x) / was.w, (middle.y - was.y) / was.h, 0, 0};
    const OvRect wanted =
        movedBy(sticker.room, now.x + place.x * now.w - middle.x, now.y + place.y * now.h - middle.y);
    const OvRect to = movedInto(unite(grown(safe, intoMargin), sticker.room), wanted);
    sticker.moveBy(to.x - sticker.room.x, to.y - sticker.room.y);
    object.setTag(placeTag, place.toText());
    noteOwnPhoto(object, &photo);
}

}  // namespace

const OvPageObject* findSame(const OvPageObject& object, const OvPage& page) {
    for (const OvPageObject& each : page.objects()) {
        if (each.getRect() == object.getRect() && each.getText() == object.getText() &&
            (isExactly<OvText>(each) || showSamePhoto(each, object)))
            return &each;
    }
    return nullptr;
}

std::vector<OvPageObject*> findStickers(OvPage& page, const OvRect& safe) {
    std::vector<OvPageObject*> stickers;
    for (OvPageObject& object : page.objects()) {
        if (isUsersSticker(object) && !object.lockMove && !isPanel(object, safe)) stickers.push_back(&object);
    }
    return stickers;
}

void moveWithPhotos(std::vector<OvPageObject*> texts, OvPage& page, const OvPage& before,
                    const OvRect& safe) {
    std::erase_if(texts, [&](const OvPageObject* text) { return findSticker(*text, before); });
    Stickers stickers = findStickersOnPhotos(texts, page, before, safe);
    std::vector<const OvPageObject*> photos;
    for (const OvPageObject& each : page.objects() | std::views::reverse) {
        if (isPhotoOrPlace(each)) photos.push_back(&each);
    }
    for (const OvPageObject& photo : before.objects() | std::views::reverse) {
        const auto next = std::ranges::find_if(
            photos, [&](const OvPageObject* each) { return showSamePhoto(*each, photo); });
        if (!isPhotoOrPlace(photo) || next == photos.end()) continue;
        const OvPageObject& same = **next;
        photos.erase(next);  // the page may show it twice
        const auto [first, last] = stickers.equal_range(&photo);
        const auto own = std::ranges::subrange(first, last) | std::views::values;
        std::vector<OvPageObject*> ornaments;
        for (const WordBlock& sticker : own) {
            OvPageObject* object = sticker.objects.front();
            const bool goesAlone = hasOwnPhoto(*object, &photo) && object->getTagTable().find(placeTag);
            if (sticker.objects.size() == 1 && !goesAlone) ornaments.push_back(object);
        }
        for (const auto areaOf : {pictureOf, roomOf}) {  // some words are written on a frame
            const std::vector<OvPageObject*> words = takeThoseOn(areaOf(photo), texts);
            moveWords(words, ornaments, areaOf(photo), areaOf(same), safe);
            for (OvPageObject* text : words) noteOwnPhoto(*text, &photo);
        }
        for (WordBlock& sticker : own) {
            OvPageObject& object = *sticker.objects.front();
            if (object.getRotatedBounds() != sticker.room) {  // it has gone with a title, and will again
                object.removeTag(placeTag);
                noteOwnPhoto(object, &photo);
            } else if (!PageObjects::liesInDays(before, object) && roomOf(same) != roomOf(photo)) {
                moveSticker(sticker, photo, same, safe);
            }
        }
    }
    const auto [first, last] = stickers.equal_range(nullptr);
    for (const WordBlock& sticker : std::ranges::subrange(first, last) | std::views::values)
        noteOwnPhoto(*sticker.objects.front(), nullptr);
}

}  // namespace Ov
