/*
 * Gathers texts into blocks and finds how far a block can go up or down its page. Blocks start
 * from single texts and are joined while they lie near each other; ornaments may be added before
 * the block is moved. A block only points to its objects, which must outlive it, and its room has
 * to change along with them. The other functions judge by colour and position what words stand on.
 */
#include "engine/model/document/wordblocks.h"

#include <algorithm>

#include "engine/model/document/covering.h"
#include "engine/model/document/ownphoto.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textink.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/model/product/barcodespec.h"
#include "engine/text/readableground.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

/// What words that move must not come to lie on, beside photos.
std::vector<OvRect> findTaken(const OvPage& page, const std::vector<OvPageObject*>& moving,
                              const OvRect& safe, bool mayLieOnStickers) {
    std::vector<OvRect> taken;
    for (const OvPageObject& object : page.objects()) {
        const bool isOwn = std::ranges::find(moving, &object) != moving.end();
        if (object.isBackground() || isOwn || isPanel(object, safe)) continue;
        const bool isEmptyText = object.isText() && !isWritten(object);
        if (mayLieOnStickers && (object.isEmbellishment() || isEmptyText)) continue;
        // Photos themselves are left out, as the caller hands them in apart from these; only words
        // drawn on them count.
        if (!isPhotoOrPlace(object))
            taken.push_back(object.getRotatedBounds());
        else if (!object.getText().empty())
            taken.push_back(findDrawnWords(object));
    }
    return taken;
}

}  // namespace

bool isPanel(const OvPageObject& sticker, const OvRect& safe) {
    const OvRect room = roomOf(sticker);
    // Being larger than the safe area one way is enough: with safe 180 by 250, a strip of 190 by
    // 40 is a panel.
    return sticker.isEmbellishment() && (room.w > safe.w || room.h > safe.h);
}

bool holdsWords(const OvPageObject& sticker, const OvPage& page) {
    return isUsersSticker(sticker) && std::ranges::any_of(page.objects(), [&](const OvPageObject& text) {
               return isWritten(text) && hiddenShare(findDrawnWords(text), roomOf(sticker)) > nearlyAll;
           });
}

const OvPageObject* findSticker(const OvPageObject& words, const OvPage& page) {
    if (std::ranges::none_of(page.objects(), isUsersSticker)) return nullptr;
    const OvRect drawn = findDrawnWords(words);
    const auto holdsThem = [&](const OvPageObject& each) {
        return hiddenShare(drawn, roomOf(each)) > nearlyAll;
    };
    bool areOnPhoto = false;
    for (const OvPageObject& photo : page.objects()) {
        if (!photo.isUserPhoto()) continue;
        // A layout may have put them below a sticker since.
        if (hasOwnPhoto(words, &photo) && overlaps(roomOf(photo), drawn)) return nullptr;
        // This loop must be through before stickers are judged, as a single photo that holds the
        // words rules out the stickers below photos.
        areOnPhoto = areOnPhoto || holdsThem(photo);
    }
    const OvPageObject* smallest = nullptr;
    for (const OvPageObject& sticker : page.objects()) {
        if (!isUsersSticker(sticker) || !holdsThem(sticker)) continue;
        if (areOnPhoto && liesUnderPhotos(page, sticker)) continue;
        if (!smallest || areaOf(roomOf(sticker)) < areaOf(roomOf(*smallest))) smallest = &sticker;
    }
    return smallest;
}

bool isInMargin(const OvPageObject& text, const OvRect& safe) {
    constexpr double twoLines = 10;  // millimetres
    const OvRect room = text.getRotatedBounds();
    // A middle outside the safe area is not enough: text that still reaches into the area shrunk
    // by twoLines does not count as margin text.
    return !isInside(safe, centreOf(room)) && !overlaps(grown(safe, -twoLines), room);
}

bool areLight(const OvPageObject& words) {
    return isLight(words.getTextStyle().getStyle().colour);
}

bool areLost(const OvPageObject& words, const OvPage& page, const OvColour& paper) {
    constexpr OvColour white(255, 255, 255);
    constexpr double nearlyWhite = 1.4, hardlySeen = 2;
    const OvColour colour = getDrawnText(words).style.colour;
    // Either contrast is enough to spare the words; those that go on are nearly white and hardly
    // differ from the paper.
    if (contrastBetween(colour, white) >= nearlyWhite || contrastBetween(colour, paper) >= hardlySeen)
        return false;
    if (page.hasBackground() && isPhotoAsBackground(*page.getObject(0))) return false;
    const Point middle = centreOf(words.getRotatedBounds());
    return std::ranges::none_of(page.objects(), [&](const OvPageObject& sticker) {
        return isUsersSticker(sticker) && isInside(roomOf(sticker), middle);
    });
}

// Gives a room for each object, not the joined one, so that a block can pass with something in a
// gap between its objects.
std::vector<OvRect> WordBlock::roomsAt(double shift) const {
    std::vector<OvRect> rooms;
    for (const OvPageObject* object : objects) rooms.push_back(movedBy(object->getRotatedBounds(), 0, shift));
    return rooms;
}

OvRect WordBlock::findDrawnRoom() const {
    // The block needs at least one object, as the union starts from its first.
    OvRect drawn = findDrawnWords(*objects.front());
    for (const OvPageObject* text : objects) drawn = unite(drawn, findDrawnWords(*text));
    return drawn;
}

void WordBlock::moveBy(double right, double down) {
    room = movedBy(room, right, down);
    for (OvPageObject* object : objects) object->setRect(movedBy(object->getRect(), right, down));
}

void WordBlock::takeAlong(std::vector<OvPageObject*>& ornaments, const std::vector<OvRect>& words) {
    constexpr double near = 5;  // millimetres
    // The test also puts the ornament into the block, so that it leaves the list and no later
    // block can take it. Nearness is measured to the given words, not to ornaments already taken.
    std::erase_if(ornaments, [&](OvPageObject* ornament) {
        const OvRect its = ornament->getRotatedBounds();
        if (std::ranges::none_of(words, [&](const OvRect& each) { return overlaps(grown(each, near), its); }))
            return false;
        objects.push_back(ornament);
        room = unite(room, its);
        return true;
    });
}

// Tries both ends of the free stretch and the places just above and below each photo or obstacle.
// Take a room at y = 100, 20 high, safe from 10 to 200, words ending at 60 and a photo from 130 to
// 160: the places are 64, 180, 106 and 164, and the shifts 0, -36, 80, 6 and 64.
std::vector<double> WordBlock::findWays(const OvPage& page, const std::vector<OvRect>& photos,
                                        const BarcodeSpecList& barcodes, const OvRect& safe,
                                        bool mayLieOnStickers) const {
    double top = safe.y, bottom = safe.y + safe.h;
    // Words in another column set limits too, as only y is compared. The block's own texts lie
    // within room and set none.
    for (const OvRect& other : roomsOfWords(page)) {
        if (other.y + other.h <= room.y) top = std::max(top, other.y + other.h + besideWords);
        if (other.y >= room.y + room.h) bottom = std::min(bottom, other.y - besideWords);
    }
    std::vector<OvRect> taken = findTaken(page, objects, safe, mayLieOnStickers);
    for (const BarcodeSpec& barcode : barcodes) taken.push_back(barcode.rect);
    std::vector<double> places{top, bottom - room.h};
    for (const std::vector<OvRect>& others : {photos, taken}) {
        for (const OvRect& other : others) {
            places.push_back(other.y - besideWords - room.h);
            places.push_back(other.y + other.h + besideWords);
        }
    }
    // Staying is offered without a check. A block taller than the free stretch gets no other way.
    // Photos suggest places but rule none out here.
    std::vector<double> ways{0};
    for (const double place : places) {
        const auto isTaken = [&](const OvRect& text) {
            return std::ranges::any_of(taken, [&](const OvRect& each) { return overlaps(each, text); });
        };
        const bool isInside = place >= top && place + room.h <= bottom;
        if (isInside && std::ranges::none_of(roomsAt(place - room.y), isTaken))
            ways.push_back(place - room.y);
    }
    return ways;
}

std::vector<WordBlock> joinBlocks(const std::vector<WordBlock>& parts,
                                  const std::function<bool(const WordBlock&, const WordBlock&)>& areOfOne) {
    std::vector<WordBlock> blocks;
    for (WordBlock block : parts) {
        const auto findOther = [&] {
            return std::ranges::find_if(blocks, [&](const WordBlock& each) { return areOfOne(each, block); });
        };
        // Searched anew after each join, since the larger room may reach blocks that were too far
        // away before. With joinWords, rooms from 0 to 10 and 60 to 70 stay apart until one from
        // 25 to 45 joins both.
        for (auto other = findOther(); other != blocks.end(); other = findOther()) {
            block.objects.insert(block.objects.end(), other->objects.begin(), other->objects.end());
            block.room = unite(block.room, other->room);
            blocks.erase(other);
        }
        blocks.push_back(block);
    }
    return blocks;
}

std::vector<WordBlock> joinWords(const std::vector<OvPageObject*>& texts) {
    constexpr double near = 20;  // millimetres
    std::vector<WordBlock> parts;
    for (OvPageObject* text : texts) parts.push_back({{text}, text->getRotatedBounds()});
    return joinBlocks(
        parts, [](const WordBlock& a, const WordBlock& b) { return overlaps(grown(a.room, near), b.room); });
}

}  // namespace Ov
