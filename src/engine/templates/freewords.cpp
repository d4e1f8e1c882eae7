#include "engine/templates/freewords.h"

#include <optional>
#include <set>

#include "engine/model/document/covering.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textink.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/choosebesttemplate.h"
#include "engine/templates/headroom.h"
#include "engine/text/readableground.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double gap = 4;  // millimetres between photos and words
constexpr double nearlyAll = 0.8;
constexpr double hardlyAny = 0.1;

OvRect movedDown(const OvRect& rect, double way) {
    return {rect.x, rect.y + way, rect.w, rect.h};
}

bool liesOverBothPages(const OvPageObject& object) {
    return isSpanned(object) && !object.isBackground();
}

/// All words together take little of the photo.
bool staysInSight(const OvRect& photo, const OvPage& page) {
    constexpr double mostTaken = 0.2;
    double taken = 0;
    for (const OvRect& words : roomsOfWords(page)) taken += hiddenShare(photo, words);
    return taken < mostTaken;
}

bool isLight(const OvPageObject& words) {
    constexpr OvColour white(255, 255, 255);
    return contrastBetween(words.getTextStyle().getStyle().colour, white) < leastContrast;
}

/// What lies on any other photo had no choice.
bool leavesRoomBeside(const OvPageObject& photo, const OvRect& safe) {
    const OvRect room = roomOf(photo);
    return liesOverBothPages(photo) || (isPhotoOrPlace(photo) && room.w <= safe.w && room.h <= safe.h);
}

/// The words were put on a photo of that page. Light ones could hardly be read elsewhere.
bool belongsOnPhoto(const OvPageObject& words, const OvPage& page, const OvRect& safe) {
    const OvRect room = words.getRotatedBounds();
    return std::ranges::any_of(page.objects(), [&](const OvPageObject& object) {
        if (!isPhotoOrPlace(object) && !liesOverBothPages(object)) return false;
        const OvRect photo = roomOf(object);
        const double share = hiddenShare(room, photo);
        if (isLight(words)) return share > 0;
        return leavesRoomBeside(object, safe) && share > nearlyAll && staysInSight(photo, page);
    });
}

bool isUsersSticker(const OvPageObject& object) {
    return object.isEmbellishment() && !object.isBackground() && !isTemplatesSticker(object);
}

/// Such as a speech bubble of the user's.
const OvPageObject* findSticker(const OvPageObject& words, const OvPage& page) {
    for (const OvPageObject& object : page.objects()) {
        const bool isBelow = hiddenShare(words.getRotatedBounds(), roomOf(object)) > nearlyAll;
        if (isBelow && isUsersSticker(object)) return &object;
    }
    return nullptr;
}

/// No photo lies below them any more, and nobody can read them on the paper.
bool areLost(const OvPageObject& words, const OvPage& page, const OvColour& paper) {
    const bool isOnPhoto = page.hasBackground() && isPhotoAsBackground(*page.getObject(0));
    return !isOnPhoto && contrastBetween(getDrawnText(words).style.colour, paper) < leastContrast;
}

/// Such as a date or a page number.
bool isInMargin(const OvPageObject& text, const OvRect& safe) {
    return !isInside(safe, centreOf(text.getRotatedBounds()));
}

/// Each once, however often it is there.
std::set<wxString> photosOn(const OvPage& page) {
    std::set<wxString> photos;
    for (const OvPageObject& object : page.objects()) {
        const OvPicture* photo = asExactly<OvPicture>(object);
        if (photo && !photo->isPackageImage()) photos.insert(photo->getImageReference().location);
    }
    return photos;
}

/// As large as it can be there, and as near as can be to where it was.
OvRect fitInto(const OvRect& area, const OvRect& whole) {
    const double share = std::min(OvRect::fitScale(whole, area).scale, 1.0);
    const OvRect smaller = shrunk(whole, whole, share);
    return {std::clamp(smaller.x, area.x, std::max(area.x, area.x + area.w - smaller.w)),
            std::clamp(smaller.y, area.y, std::max(area.y, area.y + area.h - smaller.h)), smaller.w,
            smaller.h};
}

/// Not a mat below a photo, but a part of the page itself, and a good ground for words.
bool isPanel(const OvPageObject& sticker, const OvRect& safe) {
    const OvRect room = roomOf(sticker);
    return sticker.isEmbellishment() && (room.w > safe.w || room.h > safe.h);
}

/// The photos of a page, which get smaller together, with the mats and stickers of their template.
struct Photos {
    std::vector<OvPageObject*> all;  // none where one has to stay
    std::vector<OvRect> rooms;
    OvRect whole;

    Photos(OvPage& page, const OvRect& safe) {
        bool canMove = true;
        for (OvPageObject& object : page.objects()) {
            const bool isPhoto = isPhotoOrPlace(object);
            if (!isPhoto && (!isTemplatesSticker(object) || object.lockMove)) continue;
            const OvRect room = roomOf(object);
            canMove = canMove && !isStaying(object) && !isPanel(object, safe);
            if (isPhoto) rooms.push_back(room);
            whole = all.empty() ? room : unite(whole, room);
            all.push_back(&object);
        }
        if (!canMove) all.clear();
    }

    bool lieOn(const OvRect& words) const {
        return std::ranges::any_of(rooms, [&](const OvRect& room) { return overlaps(room, words); });
    }

    /// Where they stand beside the words; nothing if that leaves them less than this part of their size.
    std::optional<OvRect> findRoomBeside(const std::vector<OvRect>& words, const OvRect& safe,
                                         double smallestPart) const {
        if (std::ranges::none_of(words, [this](const OvRect& each) { return lieOn(each); })) return whole;
        if (all.empty()) return std::nullopt;
        // Those that reach the edge come inside, too: they would end just before the cut.
        OvRect area = shrunk(safe, safe, Template::mostOfSafeArea);
        OvRect room = whole;
        const auto findHit = [&] {
            return std::ranges::find_if(words, [&](const OvRect& each) { return overlaps(room, each); });
        };
        for (auto hit = findHit(); hit != words.end(); hit = findHit()) {
            const std::vector<OvRect> sides = stripsBeside(grown(*hit, gap), area);
            const auto scaleIn = [&](const OvRect& side) { return OvRect::fitScale(whole, side).scale; };
            const auto best = std::ranges::max_element(sides, {}, scaleIn);
            if (best == sides.end()) return std::nullopt;
            area = *best;
            room = fitInto(area, whole);
            if (!(room.w >= smallestPart * whole.w)) return std::nullopt;
        }
        return room;
    }

    void moveTo(const std::optional<OvRect>& room) const {
        if (room && *room != whole) fitTogether(all, *room);
    }
};

/// Texts near each other, such as a heading and its story. They move together, with what adorns them.
struct Block {
    std::vector<OvPageObject*> objects;
    OvRect room;

    std::vector<OvRect> roomsAt(double shift) const {
        std::vector<OvRect> rooms;
        for (const OvPageObject* object : objects)
            rooms.push_back(movedDown(object->getRotatedBounds(), shift));
        return rooms;
    }
    void moveDown(double shift) {
        room = movedDown(room, shift);
        for (OvPageObject* object : objects) object->setRect(movedDown(object->getRect(), shift));
    }
};

std::vector<Block> joinBlocks(const std::vector<OvPageObject*>& texts) {
    constexpr double near = 20;  // millimetres
    std::vector<Block> blocks;
    for (OvPageObject* text : texts) {
        Block block{{text}, text->getRotatedBounds()};
        const auto findNear = [&] {
            return std::ranges::find_if(
                blocks, [&](const Block& each) { return overlaps(grown(each.room, near), block.room); });
        };
        for (auto other = findNear(); other != blocks.end(); other = findNear()) {
            block.objects.insert(block.objects.end(), other->objects.begin(), other->objects.end());
            block.room = unite(block.room, other->room);
            blocks.erase(other);
        }
        blocks.push_back(block);
    }
    return blocks;
}

/// A line below a heading, or a heart beside it: no part of a photo, nor a ground for words.
bool isOrnament(const OvPageObject& sticker, const OvPage& page, const OvPage& before, const OvRect& safe) {
    if (!isUsersSticker(sticker) || sticker.lockMove || isPanel(sticker, safe)) return false;
    const auto liesOnIt = [room = roomOf(sticker)](const OvRect& words) {
        return hiddenShare(words, room) > nearlyAll;
    };
    const auto liesBelow = [&](const OvPageObject& object) {
        return leavesRoomBeside(object, safe) && overlaps(roomOf(object), roomOf(sticker));
    };
    return std::ranges::none_of(roomsOfWords(page), liesOnIt) &&
           std::ranges::none_of(before.objects(), liesBelow);
}

void addOrnaments(Block& block, OvPage& page, const OvPage& before, const OvRect& safe) {
    constexpr double near = 5;  // millimetres
    const std::vector<OvRect> words = block.roomsAt(0);
    for (OvPageObject& object : page.objects()) {
        const auto isNear = [&object](const OvRect& each) {
            return overlaps(grown(each, near), object.getRotatedBounds());
        };
        if (std::ranges::none_of(words, isNear) || !isOrnament(object, page, before, safe)) continue;
        block.objects.push_back(&object);
        block.room = unite(block.room, object.getRotatedBounds());
    }
}

/// Their first or last lines aren't printed, or hardly.
bool isCutOff(const OvRect& text, const OvRect& safe) {
    constexpr double most = 4;  // millimetres
    return text.y < safe.y - most || text.y + text.h > safe.y + safe.h + most;
}

/// The layout has put its own words where the user's stand.
bool meetsNewWords(const Block& block, const std::vector<OvRect>& placed, const OvPage& before) {
    const std::vector<OvRect> former = roomsOfWords(before);
    return std::ranges::any_of(block.roomsAt(0), [&](const OvRect& text) {
        const auto meets = [&text](const OvRect& other) {
            return other != text && hiddenShare(text, other) > hardlyAny;
        };
        return std::ranges::any_of(placed, meets) && std::ranges::none_of(former, meets);
    });
}

/// What words that move must not come to lie on, beside photos.
std::vector<OvRect> findTaken(const OvPage& page, const Block& block, const OvRect& safe, bool stickers) {
    std::vector<OvRect> taken;
    for (const OvPageObject& object : page.objects()) {
        const bool isOwn = std::ranges::find(block.objects, &object) != block.objects.end();
        if (object.isBackground() || isOwn || isPanel(object, safe)) continue;
        if (object.isEmbellishment() && !stickers) continue;
        if (!isPhotoOrPlace(object))
            taken.push_back(object.getRotatedBounds());
        else if (!object.getText().empty())
            taken.push_back(findDrawnWords(object));
    }
    return taken;
}

/// Where the block could go: it stays, or gets beside a photo or what else is there. It passes no other text.
std::vector<double> findWays(const Block& block, const OvPage& page, const std::vector<OvRect>& photos,
                             const OvRect& safe, bool besideStickers) {
    const OvRect& room = block.room;
    double top = safe.y, bottom = safe.y + safe.h;
    for (const OvRect& other : roomsOfWords(page)) {
        if (other.y + other.h <= room.y) top = std::max(top, other.y + other.h + gap);
        if (other.y >= room.y + room.h) bottom = std::min(bottom, other.y - gap);
    }
    const std::vector<OvRect> taken = findTaken(page, block, safe, besideStickers);
    std::vector<double> places{top, bottom - room.h};
    for (const std::vector<OvRect>& others : {photos, taken}) {
        for (const OvRect& other : others) {
            places.push_back(other.y - gap - room.h);
            places.push_back(other.y + other.h + gap);
        }
    }
    std::vector<double> ways{0};
    for (const double place : places) {
        const auto isTaken = [&](const OvRect& text) {
            return std::ranges::any_of(taken, [&](const OvRect& each) { return overlaps(each, text); });
        };
        const bool isInside = place >= top && place + room.h <= bottom;
        if (isInside && std::ranges::none_of(block.roomsAt(place - room.y), isTaken))
            ways.push_back(place - room.y);
    }
    return ways;
}

/// Photos with captions come inside the page.
bool reachesEdge(const OvPage& page, const Template::Doc& layout) {
    const auto hasCaption = [](const OvPageObject& object) {
        return isPhotoOrPlace(object) && object.isPicture() && !object.getText().empty();
    };
    return Template::reachesBleed(layout.page, layout.area) &&
           std::ranges::none_of(page.objects(), hasCaption);
}

/// The layout had no place for the text.
bool stands(const OvPageObject& text, const OvPage& before) {
    return std::ranges::any_of(before.objects(), [&text](const OvPageObject& object) {
        return isExactly<OvText>(object) && object.getRect() == text.getRect() &&
               object.getText() == text.getText();
    });
}

}  // namespace

void keepWordsFree(OvPage& page, const OvPage& before, const Template::Doc& layout, const OvRect& safe,
                   bool replaceText, const OvColour& paper) {
    constexpr double smallestPart = 0.4;
    constexpr double farCosts = 0.1;  // of the photos' size, from one end of the page to the other
    constexpr double lastChoice = 0.001;
    const bool hasPlaces = layout.page.hasText();
    if ((hasPlaces && replaceText) || reachesEdge(page, layout)) return;
    Photos photos(page, safe);
    if (photos.rooms.empty()) return;
    const bool hasDays = std::ranges::any_of(page.objects(), &OvPageObject::isCalendarObject);
    const auto belongs = [&](const OvPageObject& text) { return belongsOnPhoto(text, before, safe); };
    std::vector<OvPageObject*> loose;
    std::vector<OvRect> words;   // that have their places
    std::vector<OvRect> placed;  // by the layout
    for (OvPageObject& text : page.objects()) {
        // Other photos that make room might come to lie on that one.
        if (liesOverBothPages(text)) photos.all.clear();
        if (!isWritten(text)) continue;
        const OvRect room = text.getRotatedBounds();
        if (hasPlaces && !hasDays && hadTemplatesPlace(text) &&
            !(photos.lieOn(room) && stands(text, before))) {
            placed.push_back(room);
            if (!photos.lieOn(room)) words.push_back(room);
        } else if (const OvPageObject* sticker = findSticker(text, page)) {
            if (liesUnderPhotos(page, *sticker)) words.push_back(roomOf(*sticker));
        } else if (isLight(text) && (belongs(text) || areLost(text, before, paper))) {
            photos.all.clear();
        } else if (hasDays || text.lockMove || isInMargin(text, safe)) {
            if (!belongs(text)) words.push_back(room);
        } else {
            loose.push_back(&text);
        }
    }
    for (Block& block : joinBlocks(loose)) {
        if (std::ranges::all_of(block.objects, [&](const OvPageObject* text) { return belongs(*text); }))
            continue;
        const bool isCut =
            std::ranges::any_of(block.roomsAt(0), [&](const OvRect& text) { return isCutOff(text, safe); });
        const bool hasToMove = isCut || meetsNewWords(block, placed, before);
        addOrnaments(block, page, before, safe);
        const auto sizeOfPhotos = [&](double way) {
            std::vector<OvRect> all = block.roomsAt(way);
            all.insert(all.end(), words.begin(), words.end());
            const auto room = photos.findRoomBeside(all, safe, smallestPart);
            const double size = room ? room->w / photos.whole.w - farCosts * std::abs(way) / safe.h : 0;
            return way == 0 && hasToMove ? size * lastChoice : size;
        };
        const auto findBest = [&](bool besideStickers) {
            const std::vector<double> ways = findWays(block, page, photos.rooms, safe, besideStickers);
            return *std::ranges::max_element(ways, {}, sizeOfPhotos);
        };
        double way = findBest(true);
        if (way == 0 && isCut) way = findBest(false);
        if (sizeOfPhotos(way) == 0) continue;
        if (way != 0) block.moveDown(way);
        std::ranges::copy(block.roomsAt(0), std::back_inserter(words));
    }
    photos.moveTo(photos.findRoomBeside(words, safe, smallestPart));
}

bool wereWordsFree(const OvPage& page, const OvDoc& document, int number) {
    const std::set<wxString> photos = photosOn(page);
    const OvPageObject* words = nullptr;
    const OvPage* former = &page;
    std::ptrdiff_t most = -1;
    for (int index = 1; index <= document.getNrPages(); ++index) {
        const OvPage& old = document.getPage(index);
        for (const OvPageObject& text : old.objects()) {
            if (!isExactly<OvText>(text) || holdsTemplatesWords(text)) continue;
            const auto isSame = [&text](const OvPageObject& object) {
                return isExactly<OvText>(object) && object.getText() == text.getText() &&
                       object.getRect() == text.getRect();
            };
            if (words ? !isSame(*words) : std::ranges::none_of(page.objects(), isSame)) continue;
            words = &text;
            const std::set<wxString> others = photosOn(old);
            const std::ptrdiff_t shared = std::ranges::count_if(
                photos, [&others](const wxString& photo) { return others.contains(photo); });
            if (shared > most || (shared == most && index == number)) former = &old;
            most = std::max(most, shared);
        }
    }
    const OvRect safe = document.getSafeRect(number);
    return std::ranges::none_of(former->objects(), [&](const OvPageObject& object) {
        return liesOverBothPages(object) || (isWritten(object) && belongsOnPhoto(object, *former, safe));
    });
}

void keepPhotosOffWords(OvPage& page, const OvRect& safe, bool wereFree) {
    const Photos photos(page, safe);
    photos.moveTo(photos.findRoomBeside(roomsOfWords(page), safe, wereFree ? 0.5 : 0.7));
}

}  // namespace Ov
