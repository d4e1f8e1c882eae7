#include "engine/templates/freewords.h"

#include <limits>
#include <optional>
#include <ranges>
#include <set>

#include "engine/model/calendar/monthlayout.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/captionroom.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/movewithphotos.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/ownphoto.h"
#include "engine/model/document/wordblocks.h"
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
#include "engine/templates/layoutroom.h"
#include "engine/templates/pageink.h"
#include "engine/text/readableground.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double hardlyAny = 0.1;
constexpr double smallestPart = 0.4;  // of the size that photos have in their layout

/// All words together take little of the photo.
bool staysInSight(const OvRect& photo, const OvPage& page) {
    constexpr double mostTaken = 0.2;
    double taken = 0;
    for (const OvRect& words : roomsOfWords(page)) taken += hiddenShare(photo, words);
    return taken < mostTaken;
}

/// What lies on any other photo had no choice.
bool leavesRoomBeside(const OvPageObject& photo, const OvRect& safe) {
    const OvRect room = roomOf(photo);
    return (photo.isUserPhoto() && isSpanned(photo)) ||
           (isPhotoOrPlace(photo) && room.w <= safe.w && room.h <= safe.h);
}

/// The words were put on a photo of that page. Light ones that can't be read on the paper belong to any.
bool belongsOnPhoto(const OvPageObject& words, const OvPage& page, const OvRect& safe,
                    const OvColour& paper) {
    const bool needPhoto =
        areLight(words) && contrastBetween(getDrawnText(words).style.colour, paper) < leastContrast;
    return std::ranges::any_of(page.objects(), [&](const OvPageObject& object) {
        if (!leavesRoomBeside(object, safe) && !(needPhoto && isPhotoOrPlace(object))) return false;
        const OvRect photo = roomOf(object);
        if (areLight(words)) return hiddenShare(findDrawnWords(words), photo) >= leastOnPhoto;
        return hiddenShare(words.getRotatedBounds(), photo) > nearlyAll && staysInSight(photo, page);
    });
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
    return movedInto(area, shrunk(whole, whole, share));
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
    OvRect whole;
    OvRect area;  // beside a photo over both pages

    Photos(OvPage& page, const OvRect& safe, bool withStickers = true) {
        bool canMove = true;
        for (OvPageObject& object : page.objects()) {
            const bool isPhoto = isPhotoOrPlace(object);
            const bool isPart = withStickers && isTemplatesSticker(object) && !isPanel(object, safe);
            if (!isPhoto && (!isPart || object.lockMove)) continue;
            const OvRect room = roomWithCaption(object);
            canMove = canMove && !isStaying(object);
            if (isPhoto) rooms.push_back(room);
            whole = all.empty() ? room : unite(whole, room);
            all.push_back(&object);
        }
        if (!canMove) all.clear();
        // Those that reach the edge come inside, too: they would end just before the cut.
        area = Template::findRoom({safe, safe, safe}, page, {}, int(rooms.size())).safe;
        area = shrunk(area, area, Template::mostOfSafeArea);
        if (rooms.empty()) whole = area;
    }

    /// Where they stand beside the words; nothing if that leaves them less than this part of their size.
    std::optional<OvRect> findRoomBeside(const std::vector<OvRect>& words, double leastPart) const {
        const auto isFree = [this](const OvRect& each) {
            return std::ranges::none_of(rooms, [&](const OvRect& room) { return overlaps(room, each); });
        };
        if (std::ranges::all_of(words, isFree)) return whole;
        if (all.empty()) return std::nullopt;
        OvRect left = area, room = whole;
        const auto findHit = [&] {
            return std::ranges::find_if(words, [&](const OvRect& each) { return overlaps(room, each); });
        };
        for (auto hit = findHit(); hit != words.end(); hit = findHit()) {
            const std::vector<OvRect> sides = stripsBeside(grown(*hit, besideWords), left);
            const auto scaleIn = [&](const OvRect& side) { return OvRect::fitScale(whole, side).scale; };
            const auto best = std::ranges::max_element(sides, {}, scaleIn);
            if (best == sides.end()) return std::nullopt;
            left = *best;
            room = fitInto(left, whole);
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
    std::vector<OvPageObject*> ornaments = findStickers(page, safe);
    std::erase_if(ornaments, [&](const OvPageObject* object) {
        const auto liesBelow = [&](const OvPageObject& photo) {
            return leavesRoomBeside(photo, safe) && overlaps(roomOf(photo), roomOf(*object));
        };
        return holdsWords(*object, page) || std::ranges::any_of(before.objects(), liesBelow);
    });
    return ornaments;
}

/// Their first or last lines aren't printed, or hardly.
bool isCutOff(const OvRect& text, const OvRect& safe) {
    constexpr double most = 4;  // millimetres
    return text.y < safe.y - most || text.y + text.h > safe.y + safe.h + most;
}

bool standsOnAny(const WordBlock& block, const std::vector<OvRect>& taken) {
    return std::ranges::any_of(block.roomsAt(0), [&](const OvRect& text) {
        return std::ranges::any_of(taken,
                                   [&](const OvRect& other) { return hiddenShare(text, other) > hardlyAny; });
    });
}

/// The words of a page, by what becomes of them.
struct Words {
    std::vector<WordBlock> blocks;        // may move up or down
    std::vector<OvPageObject*> onPhotos;  // go with their photo
    std::vector<OvRect> fixed;            // stay, and photos make room for them
    std::vector<OvRect> taken;            // where none can stay: on a layout's own, or on photos that stay
};

void makeRoom(OvPage& page, const OvPage& before, Words words, const OvRect& safe,
              const BarcodeSpecList& barcodes) {
    constexpr double farCosts = 0.1;  // of the photos' size, from one end of the page to the other
    constexpr double lastChoice = 0.001;
    const double leastPart = barcodes.empty() ? smallestPart : 0.25;  // a barcode needs room, too
    const Photos photos(page, safe);
    std::vector<OvPageObject*> ornaments = findOrnaments(page, before, safe);
    for (WordBlock& block : words.blocks) {
        const bool isCut =
            std::ranges::any_of(block.roomsAt(0), [&](const OvRect& text) { return isCutOff(text, safe); });
        const bool hasToMove = isCut || standsOnAny(block, words.taken);
        block.takeAlong(ornaments, block.roomsAt(0));
        const auto sizeOfPhotos = [&](double way) {
            std::vector<OvRect> all = words.fixed;  // in the order in which photos make room for them
            std::ranges::copy(block.roomsAt(way), std::back_inserter(all));
            const auto room = photos.findRoomBeside(all, leastPart);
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
        if (way != 0) block.moveBy(0, way);
        std::ranges::copy(block.roomsAt(0), std::back_inserter(words.fixed));
    }
    photos.moveTo(photos.findRoomBeside(words.fixed, leastPart));
    moveWithPhotos(words.onPhotos, page, before, safe);
}

/// They are printed, and beside all photos or touch them at most.
bool areFree(const OvPageObject& text, const OvPage& page, const OvRect& safe) {
    constexpr double touching = 1;  // millimetre
    const OvRect words = findDrawnWords(text);
    return !isCutOff(words, safe) && std::ranges::none_of(page.objects(), [&](const OvPageObject& photo) {
        return (isPhotoOrPlace(photo) || photo.isUserPhoto()) &&
               overlaps(grown(words, -touching), roomOf(photo));
    });
}

}  // namespace

void keepWordsFree(OvPage& page, const OvPage& before, const Template::Doc& layout, const OvRect& safe,
                   bool replaceText, const OvColour& paper, const BarcodeSpecList& barcodes) {
    const bool hasPlaces = layout.page.hasText();
    if (std::ranges::none_of(page.objects(), isPhotoOrPlace)) return;
    if (hasPlaces && replaceText) return moveWithPhotos({}, page, before, safe);
    bool arePhotosWanted = false;  // at the edge, whatever stands there
    if (Template::reachesBleed(layout.page, layout.area)) {
        arePhotosWanted = std::ranges::none_of(page.objects(), [](const OvPageObject& each) {
            return isPhotoOrPlace(each) && hasCaption(each);
        });
        bringCaptionsInside(page, safe);  // and with them the photos
    }
    const bool hasDays = std::ranges::any_of(page.objects(), &OvPageObject::isCalendarObject);
    const auto belongs = [&](const OvPageObject* text) { return belongsOnPhoto(*text, before, safe, paper); };
    std::vector<OvPageObject*> loose;
    Words words;
    for (OvPageObject& text : page.objects()) {
        if (!isWritten(text)) continue;
        const OvRect room = text.getRotatedBounds();
        if (hasPlaces && !hasDays && hadTemplatesPlace(text) && !findSame(text, before)) {
            words.taken.push_back(findDrawnWords(text));
            words.fixed.push_back(room);
        } else if (const OvPageObject* sticker = findSticker(text, before)) {
            if (liesUnderPhotos(before, *sticker)) words.fixed.push_back(roomOf(*sticker));
        } else if (areLight(text) && (belongs(&text) || areLost(text, before, paper))) {
            words.onPhotos.push_back(&text);
        } else if (hasDays || text.lockMove || isInMargin(text, safe)) {
            if (!belongs(&text)) words.fixed.push_back(room);
        } else {
            loose.push_back(&text);
        }
    }
    words.blocks = joinWords(loose);
    std::erase_if(words.blocks,
                  [&](const WordBlock& block) { return std::ranges::all_of(block.objects, belongs); });
    if (arePhotosWanted) {
        words.blocks.clear();
        words.fixed.clear();
    }
    makeRoom(page, before, words, safe, barcodes);
}

void makeRoomForWords(const OvDoc& before, OvDoc& document) {
    constexpr double far = 20;  // millimetres
    for (int index = 1; index <= document.getNrPages(); ++index) {
        OvPage& page = document.getPage(index);
        const OvPage& former = before.getPage(index);
        if (std::ranges::any_of(page.objects(), &OvPageObject::isCalendarObject)) continue;
        keepWordsBelowEachOther(former, page);
        const OvRect safe = document.getSafeRect(index), safeBefore = before.getSafeRect(index);
        OvPage after = page;
        std::vector<OvPageObject*> loose;
        Words words;
        bool isAnyHit = false;
        for (int i = 0; i < page.getObjectCount(); ++i) {
            OvPageObject& text = *after.getObject(i);
            const OvPageObject& was = *former.getObject(i);
            if (isStaying(text)) words.taken.push_back(roomOf(text));
            if (!isWritten(text) || findSticker(was, former)) continue;
            const bool wereFree = areFree(was, former, safeBefore);
            isAnyHit = isAnyHit || (wereFree && !areFree(text, page, safe));
            if (text.lockMove || isInMargin(was, safeBefore))
                words.fixed.push_back(text.getRotatedBounds());
            else if (wereFree)
                loose.push_back(&text);
            else
                words.onPhotos.push_back(&text);
        }
        if (!isAnyHit) continue;
        words.blocks = joinWords(loose);
        makeRoom(after, page, words, safe, document.getDocType().getBarcodesOn(index));
        std::vector<OvPageObject*> movedFar;  // such as the names below photos in rows
        for (int i = 0; i < page.getObjectCount(); ++i) {
            const double way = after.getObject(i)->getRect().y - page.getObject(i)->getRect().y;
            if (isWritten(*page.getObject(i)) && std::abs(way) > far) movedFar.push_back(page.getObject(i));
        }
        if (joinWords(movedFar).size() <= 1) page = after;
    }
    inkWords(document);  // now, or the former pages wouldn't be known again
}

const OvPage& findFormerPage(const OvPage& page, const OvDoc& document, int number) {
    const std::set<wxString> photos = photosOn(page);
    const OvPage* former = &page;
    std::pair<std::ptrdiff_t, std::ptrdiff_t> most;  // words, and photos
    for (int index = 1; index <= document.getNrPages(); ++index) {
        const OvPage& old = document.getPage(index);
        const auto words = std::ranges::count_if(old.objects(), [&](const OvPageObject& text) {
            return isExactly<OvText>(text) && !holdsTemplatesWords(text) && findSame(text, page);
        });
        const auto isThere = [&](const OvPageObject& object) {
            return isUsersSticker(object) && findSame(object, page);
        };
        if (words == 0 && std::ranges::none_of(old.objects(), isThere)) continue;
        const std::set<wxString> others = photosOn(old);
        const auto common = std::ranges::count_if(
            photos, [&others](const wxString& photo) { return others.contains(photo); });
        const std::pair shared(words, common);
        if (shared > most || (shared == most && index == number)) former = &old;
        most = std::max(most, shared);
    }
    return *former;
}

void keepPhotosOffWords(OvPage& page, const OvPage& former, const OvRect& safe, bool isDesignNew) {
    // Of any size, on any paper: nobody has chosen another layout for this very page.
    constexpr double endless = std::numeric_limits<double>::max();
    const OvRect anywhere(0, 0, endless, endless);
    std::vector<OvPageObject*> onPhotos;
    std::vector<OvRect> words;
    for (OvPageObject& text : page.objects()) {
        if (!isWritten(text)) continue;
        const OvPageObject* sticker = findSticker(text, former);
        const bool goesAlong =
            sticker ? findOwnPhoto(*sticker, former) != nullptr : belongsOnPhoto(text, former, anywhere, {});
        if (goesAlong && findSame(text, former))
            onPhotos.push_back(&text);
        else
            words.push_back(text.getRotatedBounds());
    }
    const Photos photos(page, safe, isDesignNew);
    // Many would be tiny on an empty page.
    photos.moveTo(photos.findRoomBeside(words, photos.rooms.size() > 2 ? 0.5 : smallestPart));
    moveWithPhotos(onPhotos, page, former, safe);
}

}  // namespace Ov
