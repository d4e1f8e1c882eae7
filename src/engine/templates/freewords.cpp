#include "engine/templates/freewords.h"

#include <limits>
#include <optional>
#include <set>

#include "engine/model/document/captionroom.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textink.h"
#include "engine/model/objects/textroom.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/photoplace.h"
#include "engine/model/product/barcodespec.h"
#include "engine/templates/choosebesttemplate.h"
#include "engine/templates/headroom.h"
#include "engine/templates/wordblocks.h"
#include "engine/text/readableground.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double hardlyAny = 0.1;
constexpr double smallestPart = 0.4;  // of the size that photos have in their layout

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

bool areLight(const OvPageObject& words) {
    return isLight(words.getTextStyle().getStyle().colour);
}

/// What lies on any other photo had no choice.
bool leavesRoomBeside(const OvPageObject& photo, const OvRect& safe) {
    const OvRect room = roomOf(photo);
    return liesOverBothPages(photo) || (isPhotoOrPlace(photo) && room.w <= safe.w && room.h <= safe.h);
}

/// The words were put on a photo of that page. Light ones that can't be read on the paper belong to any.
bool belongsOnPhoto(const OvPageObject& words, const OvPage& page, const OvRect& safe,
                    const OvColour& paper) {
    constexpr double touching = 1;  // millimetre, which is much of a line of small letters
    const OvRect room = words.getRotatedBounds();
    const bool needPhoto =
        areLight(words) && contrastBetween(getDrawnText(words).style.colour, paper) < leastContrast;
    return std::ranges::any_of(page.objects(), [&](const OvPageObject& object) {
        if (!leavesRoomBeside(object, safe) && !(needPhoto && isPhotoOrPlace(object))) return false;
        const OvRect photo = roomOf(object);
        if (areLight(words)) return hiddenShare(grown(room, -touching), photo) >= hardlyAny;
        return hiddenShare(room, photo) > nearlyAll && staysInSight(photo, page);
    });
}

/// A text that has stayed where it was.
bool isSame(const OvPageObject& object, const OvPageObject& text) {
    return isExactly<OvText>(object) && object.getText() == text.getText() &&
           object.getRect() == text.getRect();
}

bool standsOn(const OvPage& page, const OvPageObject& text) {
    return std::ranges::any_of(page.objects(), [&](const OvPageObject& each) { return isSame(each, text); });
}

/// Such as a speech bubble of the user's.
const OvPageObject* findSticker(const OvPageObject& words, const OvPage& page) {
    for (const OvPageObject& object : page.objects()) {
        if (carries(object, words)) return &object;
    }
    return nullptr;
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

/// With the lines that its words take in this place, whatever they took in the last one.
OvRect roomWithCaption(const OvPageObject& photo) {
    if (!hasCaption(photo)) return roomOf(photo);
    const std::unique_ptr<OvPageObject> trial = photo.clone();
    leaveRoom(*trial);
    fitTextHeight(*trial);
    return unite(roomOf(photo), trial->getBoundingRect());
}

/// The photos of a page, which get smaller together, with the mats and stickers of their template.
struct Photos {
    std::vector<OvPageObject*> all;  // none where one is locked in its place
    std::vector<OvRect> rooms;
    std::vector<OvRect> overBothPages;  // what photos keep off once they make room for words
    OvRect whole;

    Photos(OvPage& page, const OvRect& safe) {
        bool canMove = true;
        for (OvPageObject& object : page.objects()) {
            const bool isPhoto = isPhotoOrPlace(object);
            if (!isPhoto && (!isTemplatesSticker(object) || object.lockMove)) continue;
            const OvRect room = roomWithCaption(object);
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
    std::optional<OvRect> findRoomBeside(std::vector<OvRect> words, const OvRect& safe,
                                         double leastPart) const {
        if (std::ranges::none_of(words, [this](const OvRect& each) { return lieOn(each); })) return whole;
        if (all.empty()) return std::nullopt;
        std::ranges::copy(overBothPages, std::back_inserter(words));
        // Those that reach the edge come inside, too: they would end just before the cut.
        OvRect area = shrunk(safe, safe, Template::mostOfSafeArea);
        OvRect room = whole;
        const auto findHit = [&] {
            return std::ranges::find_if(words, [&](const OvRect& each) { return overlaps(room, each); });
        };
        for (auto hit = findHit(); hit != words.end(); hit = findHit()) {
            const std::vector<OvRect> sides = stripsBeside(grown(*hit, besideWords), area);
            const auto scaleIn = [&](const OvRect& side) { return OvRect::fitScale(whole, side).scale; };
            const auto best = std::ranges::max_element(sides, {}, scaleIn);
            if (best == sides.end()) return std::nullopt;
            area = *best;
            room = fitInto(area, whole);
            if (!(room.w >= leastPart * whole.w)) return std::nullopt;
        }
        return room;
    }

    void moveTo(const std::optional<OvRect>& room) const {
        if (room && *room != whole) fitTogether(all, *room);
    }
};

/// Lines below headings, or hearts beside them: no part of a photo, nor a ground for words.
std::vector<OvPageObject*> findOrnaments(OvPage& page, const OvPage& before, const OvRect& safe) {
    std::vector<OvPageObject*> ornaments;
    for (OvPageObject& object : page.objects()) {
        if (!isUsersSticker(object) || object.lockMove || isPanel(object, safe)) continue;
        const OvRect room = roomOf(object);
        const auto liesBelow = [&](const OvPageObject& photo) {
            return leavesRoomBeside(photo, safe) && overlaps(roomOf(photo), room);
        };
        if (!holdsWords(object, page) && std::ranges::none_of(before.objects(), liesBelow))
            ornaments.push_back(&object);
    }
    return ornaments;
}

/// Their first or last lines aren't printed, or hardly.
bool isCutOff(const OvRect& text, const OvRect& safe) {
    constexpr double most = 4;  // millimetres
    return text.y < safe.y - most || text.y + text.h > safe.y + safe.h + most;
}

/// The layout has put its own words where the user's stand.
bool meetsNewWords(const WordBlock& block, const std::vector<OvRect>& placed) {
    return std::ranges::any_of(block.roomsAt(0), [&](const OvRect& text) {
        return std::ranges::any_of(placed,
                                   [&](const OvRect& other) { return hiddenShare(text, other) > hardlyAny; });
    });
}

}  // namespace

void keepWordsFree(OvPage& page, const OvPage& before, const Template::Doc& layout, const OvRect& safe,
                   bool replaceText, const OvColour& paper, const BarcodeSpecList& barcodes) {
    constexpr double farCosts = 0.1;  // of the photos' size, from one end of the page to the other
    constexpr double lastChoice = 0.001;
    const double leastPart = barcodes.empty() ? smallestPart : 0.25;  // a barcode needs room, too
    const bool hasPlaces = layout.page.hasText();
    if (hasPlaces && replaceText) return;
    if (Template::reachesBleed(layout.page, layout.area)) {
        const auto hasWords = [](const OvPageObject& each) {
            return isPhotoOrPlace(each) && hasCaption(each);
        };
        if (std::ranges::none_of(page.objects(), hasWords)) return;
        bringCaptionsInside(page, safe);  // and with them the photos
    }
    Photos photos(page, safe);
    if (photos.rooms.empty()) return;
    const bool hasDays = std::ranges::any_of(page.objects(), &OvPageObject::isCalendarObject);
    const auto belongs = [&](const OvPageObject& text) { return belongsOnPhoto(text, before, safe, paper); };
    std::vector<OvPageObject*> loose;
    std::vector<OvRect> words;   // that have their places
    std::vector<OvRect> placed;  // by the layout
    for (OvPageObject& text : page.objects()) {
        if (liesOverBothPages(text))
            photos.overBothPages.push_back(grown(roomWithCaption(text), besideWords));
        if (!isWritten(text)) continue;
        const OvRect room = text.getRotatedBounds();
        const bool isOnPhoto = std::ranges::any_of(page.objects(), [&](const OvPageObject& photo) {
            return isPhotoOrPlace(photo) && overlaps(roomOf(photo), room);  // not on a caption alone
        });
        if (hasPlaces && !hasDays && hadTemplatesPlace(text) && !(isOnPhoto && standsOn(before, text))) {
            placed.push_back(findDrawnWords(text));
            if (!isOnPhoto) words.push_back(room);
        } else if (const OvPageObject* sticker = findSticker(text, page)) {
            if (liesUnderPhotos(page, *sticker)) words.push_back(roomOf(*sticker));
        } else if (areLight(text) && (belongs(text) || areLost(text, before, paper))) {
            if (photos.lieOn(room)) photos.all.clear();
        } else if (hasDays || text.lockMove || isInMargin(text, safe)) {
            if (!belongs(text)) words.push_back(room);
        } else {
            loose.push_back(&text);
        }
    }
    std::vector<OvPageObject*> ornaments = findOrnaments(page, before, safe);
    for (WordBlock& block : joinWords(loose)) {
        if (std::ranges::all_of(block.objects, [&](const OvPageObject* text) { return belongs(*text); }))
            continue;
        const bool isCut =
            std::ranges::any_of(block.roomsAt(0), [&](const OvRect& text) { return isCutOff(text, safe); });
        const bool hasToMove = isCut || meetsNewWords(block, placed);
        block.takeAlong(ornaments);
        const auto sizeOfPhotos = [&](double way) {
            std::vector<OvRect> all = words;  // in the order in which photos make room for them
            std::ranges::copy(block.roomsAt(way), std::back_inserter(all));
            const auto room = photos.findRoomBeside(all, safe, leastPart);
            const double size = room ? room->w / photos.whole.w - farCosts * std::abs(way) / safe.h : 0;
            return way == 0 && hasToMove ? size * lastChoice : size;
        };
        const auto findBest = [&](bool mayLieOnStickers) {
            const std::vector<double> ways =
                block.findWays(page, photos.rooms, barcodes, safe, mayLieOnStickers);
            return *std::ranges::max_element(ways, {}, sizeOfPhotos);
        };
        double way = findBest(false);
        if (way == 0 && isCut) way = findBest(true);
        if (sizeOfPhotos(way) == 0) continue;
        if (way != 0) block.moveDown(way);
        std::ranges::copy(block.roomsAt(0), std::back_inserter(words));
    }
    photos.moveTo(photos.findRoomBeside(words, safe, leastPart));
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
            if (words ? !isSame(*words, text) : !standsOn(page, text)) continue;
            words = &text;
            const std::set<wxString> others = photosOn(old);
            const std::ptrdiff_t shared = std::ranges::count_if(
                photos, [&others](const wxString& photo) { return others.contains(photo); });
            if (shared > most || (shared == most && index == number)) former = &old;
            most = std::max(most, shared);
        }
    }
    // Of any size, on any paper: nobody has chosen another layout for this very page.
    constexpr double endless = std::numeric_limits<double>::max();
    const OvRect safe(0, 0, endless, endless);
    return std::ranges::none_of(former->objects(), [&](const OvPageObject& object) {
        return isWritten(object) && belongsOnPhoto(object, *former, safe, {});
    });
}

void keepPhotosOffWords(OvPage& page, const OvRect& safe, bool wereFree) {
    const Photos photos(page, safe);
    // Many would be tiny on an empty page.
    const double leastOfFree = photos.rooms.size() > 2 ? 0.5 : smallestPart;
    photos.moveTo(photos.findRoomBeside(roomsOfWords(page), safe, wereFree ? leastOfFree : 0.7));
}

}  // namespace Ov
