#include "engine/model/document/movewithphotos.h"

#include <algorithm>
#include <functional>
#include <map>
#include <optional>
#include <ranges>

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

constexpr double near = 5;                   // millimetres
constexpr char placeTag[] = "placeOnPhoto";  // of a sticker that has moved by itself, not with a title

/// The user's stickers by their photos, each with what is written on it.
using Stickers = std::multimap<const OvPageObject*, WordBlock>;

/// It has moved with that photo, and has a place there.
const TagEntry* findPlaceOn(const OvPageObject* photo, const OvPageObject& sticker) {
    return photo && hasOwnPhoto(sticker, photo) ? sticker.getTagTable().find(placeTag) : nullptr;
}

/// On a sticker.
bool hasWords(const WordBlock& sticker) {
    return sticker.objects.size() > 1;
}

/// Each sticker with what is written on it, and what lies on that, such as the tape that holds a note. Not a
/// line below words on the photo that stay, since it belongs to them.
Stickers findStickersOnPhotos(const std::vector<OvPageObject*>& moving, OvPage& page, const OvPage& before,
                              const OvRect& safe) {
    const std::vector<OvPageObject*> all = findStickers(page, safe);
    if (all.empty()) return {};                                 // and measure no words for nothing
    std::multimap<const OvPageObject*, OvPageObject*> written;  // by the sticker
    std::multimap<const OvPageObject*, OvRect> staying;         // by the photo below the words
    for (OvPageObject& text : page.objects()) {
        const OvPageObject* former = isWritten(text) ? findSame(text, before) : nullptr;
        if (!former || std::ranges::count(moving, &text) > 0) continue;
        if (const OvPageObject* sticker = findSticker(*former, before))
            written.emplace(sticker, &text);
        else
            staying.emplace(findPhotoBelow(*former, before), grown(findDrawnWords(text), near));
    }
    std::vector<WordBlock> blocks;
    std::map<const OvPageObject*, const OvPageObject*> photos;  // by the sticker
    for (OvPageObject* sticker : all) {
        const OvPageObject* former = findSame(*sticker, before);
        if (!former || isSpanned(*sticker) || liesUnderPhotos(before, *former)) continue;
        photos[sticker] = findOwnPhoto(*former, before);
        blocks.push_back({{sticker}, sticker->getRotatedBounds()});
        const auto [first, last] = written.equal_range(former);
        for (const auto& words : std::ranges::subrange(first, last))
            blocks.back().objects.push_back(words.second);
        written.erase(first, last);  // another of the same stickers may lie there
    }
    const auto photoOf = [&](const WordBlock& block) { return photos.at(block.objects.front()); };
    const auto hasPlace = [&](const WordBlock& block) {
        return findPlaceOn(photoOf(block), *block.objects.front()) != nullptr;
    };
    const auto areOfOne = [&](const WordBlock& each, const WordBlock& ground) {
        if (!hasWords(ground)) return false;
        if (hasPlace(each) && hasPlace(ground)) return false;  // they have met on a smaller photo
        // Two speech bubbles that touch would hide each other's words on a smaller photo.
        return hasWords(each) ? overlaps(each.room, ground.room) && photoOf(each) == photoOf(ground)
                              : hiddenShare(each.room, ground.room) > leastOnPhoto;
    };
    std::ranges::stable_partition(blocks, std::not_fn(hasWords));  // or the tape would lead the note
    Stickers stickers;
    for (const WordBlock& block : joinBlocks(blocks, areOfOne)) {
        const auto [first, last] = staying.equal_range(photoOf(block));
        const bool isOfOthers =
            photoOf(block) && !hasWords(block) &&
            std::any_of(first, last, [&](const auto& words) { return overlaps(words.second, block.room); });
        if (!isOfOthers) stickers.emplace(photoOf(block), block);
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
               const OvRect& was, const OvRect& now, const OvRect& safe,
               const std::optional<OvRect>& framed) {
    if (now == was) return;
    for (WordBlock& block : joinWords(texts)) {
        const OvRect room = block.findDrawnRoom();
        block.takeAlong(ornaments, {room});
        const OvRect along = movedAlong(room, was, now);
        OvRect to = framed ? along : movedInto(commonPart(now, safe), along);
        if (room.w > now.w) to.x = along.x;  // a title may be wider than the photo
        to = movedInto(framed.value_or(safe), to);
        block.moveBy(to.x - room.x, to.y - room.y);
    }
}

/// Its middle keeps its place on the photo, and it its size. Where it would leave the page it comes as near
/// as can be, and back to its place with the next layout.
void moveSticker(WordBlock& sticker, const OvPageObject& photo, const OvPageObject& next,
                 const OvRect& safe) {
    constexpr double intoMargin = 10;  // millimetres; saving would delete one that lies outside the page
    OvPageObject& object = *sticker.objects.front();
    const Point middle = centreOf(object.getRotatedBounds());
    // It has a width on the photo itself, and none where it reaches over the edge, as tape does: that lies on
    // the frame, too.
    OvRect place;
    const auto areaOf = [&place](const OvPageObject& each) {
        return place.w > 0 ? swappedIfAcross(each.getRect(), each.getSnappedRotation()) : roomOf(each);
    };
    const auto findRoomOn = [&](const OvPageObject& each) {
        const OvRect area = areaOf(each);
        const OvRect wanted =
            movedBy(sticker.room, area.x + place.x * area.w - middle.x, area.y + place.y * area.h - middle.y);
        return movedInto(unite(grown(safe, intoMargin), sticker.room), wanted);
    };
    const TagEntry* noted = findPlaceOn(&photo, object);
    // A project may come from anywhere, and the photo may have been cropped or moved since.
    if (!noted || !place.fromText(noted->value) || !isFinite(place) ||
        !encloses(grown(findRoomOn(photo), near), sticker.room)) {
        place.w = 1;
        if (!encloses(areaOf(photo), sticker.room)) place.w = 0;
        const OvRect was = areaOf(photo);
        place = {(middle.x - was.x) / was.w, (middle.y - was.y) / was.h, place.w, 0};
    }
    const OvRect to = findRoomOn(next);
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

void moveWithPhotos(std::vector<OvPageObject*> texts, OvPage& page, const OvPage& before, const OvRect& safe,
                    const std::optional<OvRect>& framed) {
    std::erase_if(texts, [&](const OvPageObject* text) { return findSticker(*text, before); });
    Stickers stickers = findStickersOnPhotos(texts, page, before, safe);
    // No layout moves a photo over both pages, but the page may have its other half now.
    const auto mayMove = [&framed](const OvPageObject& photo) {
        return isPhotoOrPlace(photo) || (framed && photo.isUserPhoto());
    };
    std::vector<const OvPageObject*> photos;
    for (const OvPageObject& each : page.objects() | std::views::reverse) {
        if (mayMove(each)) photos.push_back(&each);
    }
    for (const OvPageObject& photo : before.objects() | std::views::reverse) {
        const auto next = std::ranges::find_if(
            photos, [&](const OvPageObject* each) { return showSamePhoto(*each, photo); });
        if (!mayMove(photo) || next == photos.end()) continue;
        const OvPageObject& same = **next;
        photos.erase(next);  // the page may show it twice
        const auto [first, last] = stickers.equal_range(&photo);
        const auto own = std::ranges::subrange(first, last) | std::views::values;
        std::vector<OvPageObject*> ornaments;
        for (const WordBlock& sticker : own) {
            OvPageObject* object = sticker.objects.front();
            if (!hasWords(sticker) && !findPlaceOn(&photo, *object)) ornaments.push_back(object);
        }
        for (const auto areaOf : {pictureOf, roomOf}) {  // some words are written on a frame
            const std::vector<OvPageObject*> words = takeThoseOn(areaOf(photo), texts);
            moveWords(words, ornaments, areaOf(photo), areaOf(same), safe, framed);
            for (OvPageObject* text : words) noteOwnPhoto(*text, &photo);
        }
        for (WordBlock& sticker : own) {
            OvPageObject& object = *sticker.objects.front();
            const bool hasGone = !hasWords(sticker) && object.getRotatedBounds() != sticker.room;
            if (hasGone) {  // with a title, and will again
                object.removeTag(placeTag);
                noteOwnPhoto(object, &photo);
            } else if (!PageObjects::liesInDays(before, object) && pictureOf(same) != pictureOf(photo)) {
                moveSticker(sticker, photo, same, safe);
            }
        }
    }
    if (framed) return;  // no photo has come to lie below those on the paper
    const auto [first, last] = stickers.equal_range(nullptr);
    for (const WordBlock& sticker : std::ranges::subrange(first, last) | std::views::values)
        noteOwnPhoto(*sticker.objects.front(), nullptr);
}

}  // namespace Ov
