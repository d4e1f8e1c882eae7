// Pouring the content of a page into a template.
#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/media/store.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/photocut.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textroom.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/doc.h"
#include "engine/templates/layoutroom.h"
#include "engine/templates/pairing.h"
#include "engine/text/pagetext.h"
#include "engine/values/rects.h"

namespace Ov::Template {

using PageObjects::PicturePlaceHolder;

namespace {

/// A kept photo that is gone leaves its place; any other picture or frame that is gone is left out.
void dropWhatIsGone(OvPage& layout) {
    layout.resetMissingFrames();
    for (int i = layout.getObjectCount() - 1; i >= 0; --i) {
        const auto* picture = asExactly<OvPicture>(*layout.getObject(i));
        if (!picture || Media::Store::instance().hasItem(picture->getImageReference().location)) continue;
        if (isPhotoOrPlace(*picture)) {
            layout.replaceObject(i, PicturePlaceHolder(*picture, picture->getObjectType()), true);
        } else {
            layout.deleteObject(i);
        }
    }
}

/// What is locked on the page may have come with such a layout before, and isn't to lie there twice.
bool isAmong(const std::vector<const OvPageObject*>& kept, const OvPageObject& object) {
    const auto contentOf = [](const OvPageObject& each) {
        const auto* picture = asExactly<OvPicture>(each);
        return picture ? picture->getImageReference().location : each.getDefaultText();
    };
    const OvRect rect = object.getRect();
    return std::ranges::any_of(kept, [&](const OvPageObject* own) {
        const bool isInPlace = std::hypot(own->getRect().x - rect.x, own->getRect().y - rect.y) <
                               0.1;  // texts change their height
        return isInPlace && typeid(*own) == typeid(object) && contentOf(*own) == contentOf(object);
    });
}

const OvPageObject* backgroundOf(const OvPage& page) {
    return page.hasBackground() ? page.getObject(0) : nullptr;
}

/// The user's own photo stays, and so does what can't be taken from the page.
const OvPageObject* chooseBackground(const OvPage& page, const OvPage& layout) {
    const OvPageObject* own = backgroundOf(page);
    const OvPageObject* offered = backgroundOf(layout);
    if (!offered || offered->isPlaceholder()) return own;
    if (!own) return offered;
    const bool stays = isPhotoAsBackground(*own) || isSpanned(*own) || own->lockSetOrClearBackground;
    return stays ? own : offered;
}

void putPhoto(OvPage& layout, int place, OvPicture photo) {
    // What an earlier place has cut off comes back first, or trying templates would zoom in ever further.
    const OvRect room = roomOf(*layout.getObject(place));
    if (!hasOwnCrop(photo)) photo.resetCrop();
    if (!photo.lockCrop) giveRoom(photo, room);
    photo.needsLayout = false;
    putPhotoInPlace(layout, place, photo);
}

/// For the photo that the other place has been waiting for.
void waitInPlace(OvPage& layout, int index, const PicturePlaceHolder& other) {
    const OvPageObject& object = *layout.getObject(index);
    PicturePlaceHolder place(object, object.getObjectType());
    place.waitLike(other);
    layout.replaceObject(index, place, true);
}

bool anyOverlap(const OvPage& layout, const std::vector<Pair>& pairs) {
    constexpr double touching = 0.1;  // millimetres
    for (size_t i = 0; i < pairs.size(); ++i) {
        const OvRect a = layout.getObject(pairs[i].place)->getRotatedBounds();
        for (size_t j = 0; j < i; ++j) {
            const OvRect b = layout.getObject(pairs[j].place)->getRotatedBounds();
            const OvRect shared = commonPart(a, b);
            if (shared.w > touching && shared.h > touching) return true;
        }
    }
    return false;
}

/// The first photo of a page is its topmost one. Where places overlap, their order is the design's.
void stackInPhotoOrder(OvPage& layout, const std::vector<Pair>& pairs) {
    if (anyOverlap(layout, pairs)) return;
    std::vector<int> levels;
    for (const Pair& pair : pairs) levels.push_back(pair.place);
    std::ranges::sort(levels, std::greater());
    std::vector<int> order(layout.getObjectCount());
    std::iota(order.begin(), order.end(), 0);
    for (size_t i = 0; i < pairs.size(); ++i) order[levels[i]] = pairs[i].place;
    layout.reorder(order);
}

/// In a part of the page the layout's words would lie on the photos beside it.
void fitWordsToRoom(OvPage& layout) {
    for (OvPageObject& text : layout.objects()) {
        const double height = text.getRect().h;
        if (!isExactly<OvText>(text) || textHeight(text) <= height) continue;
        keepInRoom(text, {height, false});
        fitToShownText(text);
    }
}

/// From the top of this place of a layout down to the next text or photo, or to the end of the page.
double heightBelow(const OvRect& place, const OvPage& layout, const OvRect& safe) {
    constexpr double rounding = 0.01;
    double end = std::max(safe.y + safe.h, place.y + place.h);
    for (const OvPageObject& object : layout.objects()) {
        const OvRect room = roomOf(object);
        const bool liesBelow =
            room.y > place.y + rounding && room.x < place.x + place.w && place.x < room.x + room.w;
        if (liesBelow && (isExactly<OvText>(object) || isPhotoOrPlace(object))) end = std::min(end, room.y);
    }
    return end - place.y;
}

void putInPlace(OvPageObject& text, const OvRect& place, double height) {
    const bool isKept = isKeptInRoom(text);
    leaveRoom(text);
    giveRoom(text, place);
    if (isKept || textHeight(text) > height) keepInRoom(text, {height, false});
    if (!text.isPlaceholder()) fitToShownText(text);  // an empty one can be clicked anywhere
}

/// Where a layout has words, and those that come there.
struct TextPlace {
    const OvPageObject* place;
    OvRect room;  // with what is free below it
    std::vector<OvPageObject*> texts;

    /// Several stand side by side or one below the other, whichever it is made for.
    OvRect partOf(size_t index) const {
        constexpr double gap = 4;  // millimetres
        OvRect part = room;
        const bool isWide = room.w > room.h;
        double& length = isWide ? part.w : part.h;
        length = (length - (texts.size() - 1) * gap) / texts.size();
        (isWide ? part.x : part.y) += index * (length + gap);
        return part;
    }
    void fill() const {
        for (size_t i = 0; i < texts.size(); ++i) {
            const OvRect part = partOf(i);
            putInPlace(*texts[i], {part.x, part.y, part.w, place->getRect().h}, part.h);
        }
    }
    /// How large the letters of all would be there, as a share of their own size; 0 where they don't fit.
    double lettersWith(OvPageObject* another) const {
        TextPlace fuller = *this;
        fuller.texts.push_back(another);
        double least = 1;
        for (size_t i = 0; i < fuller.texts.size(); ++i) {
            const auto text = fuller.texts[i]->clone();
            leaveRoom(*text);
            const TextStyleDef& style = text->getTextStyle().getStyle();
            const OvRect part = fuller.partOf(i);
            const double size = findFittingSize(text->getText(), style, part.w, part.h);
            least = std::min(least, size > smallestLetters ? size / style.size : 0);
        }
        return least;
    }
};

/// What the user has written into the former template's texts goes on in this one's: where the same is asked
/// for, else in their order. One that is left over shares the place with the most room. If none has enough,
/// it stays where it is, and all others with it if they would lie on it.
void putWordsInPlaces(std::vector<OvPageObject*> texts, const OvPage& layout, const OvRect& safe) {
    constexpr double leastLetters = 0.7;  // of their own size
    std::vector<TextPlace> places;
    for (const OvPageObject& object : layout.objects()) {
        if (!isExactly<OvText>(object)) continue;
        const OvRect rect = object.getRect();
        places.push_back({&object, {rect.x, rect.y, rect.w, heightBelow(rect, layout, safe)}, {}});
    }
    if (texts.size() > places.size())  // those without words can wait
        std::erase_if(
            texts, [](const OvPageObject* text) { return text->isPlaceholder() || text->getText().empty(); });
    for (const bool anyPlaceWillDo : {false, true}) {
        std::erase_if(texts, [&](OvPageObject* text) {
            const wxString asked = text->getDefaultText();
            const auto found = std::ranges::find_if(places, [&](const TextPlace& each) {
                return each.texts.empty() &&
                       (anyPlaceWillDo || (!asked.empty() && each.place->getDefaultText() == asked));
            });
            if (found != places.end()) found->texts.push_back(text);
            return found != places.end();
        });
    }
    for (OvPageObject* text : texts) {
        const auto lettersIn = [text](const TextPlace& each) { return each.lettersWith(text); };
        const auto roomiest = std::ranges::max_element(places, {}, lettersIn);
        if (roomiest != places.end() && lettersIn(*roomiest) >= leastLetters) {
            roomiest->texts.push_back(text);
        } else if (std::ranges::any_of(places, [text](const TextPlace& each) {
                       return overlaps(each.room, text->getRect());
                   })) {
            return;
        }
    }
    for (const TextPlace& place : places) place.fill();
}

/// What a layout keeps clear of. Empty places that a template has locked go with it.
OvPage findStaying(const OvPage& page) {
    OvPage staying;
    for (const OvPageObject& object : page.objects()) {
        if (isStaying(object) && (!isEmptyPlace(object) || outlivesLayouts(object)))
            staying.addObject(object);
    }
    return staying;
}

/// The user's photos that take part, by their indexes from the bottom.
std::vector<int> findPhotos(const OvPage& page) {
    std::vector<int> photos;
    for (int i = 0; i < page.getObjectCount(); ++i) {
        const OvPageObject& object = *page.getObject(i);
        if (isArranged(object)) photos.push_back(i);
    }
    return photos;
}

/// The content of the page in a layout that has its place there.
OvPage pour(const OvPage& source, OvPage layout, const SharedRoom& room, const PageArea& target,
            bool replaceText) {
    const std::vector<Pair> pairs = pairPhotosWithPlaces(source, layout);
    std::set<int> isPlaced;
    for (const Pair& pair : pairs) {
        const OvPageObject& object = *source.getObject(pair.photo);
        if (const auto* photo = dynamic_cast<const OvPicture*>(&object)) {
            putPhoto(layout, pair.place, *photo);
        } else if (const auto* place = asExactly<PicturePlaceHolder>(object)) {
            waitInPlace(layout, pair.place, *place);
        } else {
            continue;
        }
        isPlaced.insert(pair.photo);
    }
    stackInPhotoOrder(layout, pairs);

    const bool keepsTexts = !replaceText && hasWrittenText(source);
    OvPage result;
    if (const OvPageObject* background = chooseBackground(source, layout)) {
        result.addObject(*background);
        if (!isSpanned(*background)) result.fitBackground(target.bleed);
    }
    std::vector<const OvPageObject*> below, rest, above, locked;
    for (int i = source.hasBackground() ? 1 : 0; i < source.getObjectCount(); ++i) {
        const OvPageObject& object = *source.getObject(i);
        if (isPlaced.contains(i)) continue;
        const bool goes =
            isExactly<OvText>(object)
                ? !keepsTexts
                : isEmptyPlace(object) || (object.getTagTable().find(decorationTag) && !isSpanned(object));
        if (goes && !outlivesLayouts(object)) continue;
        if (goes) locked.push_back(&object);
        const bool isUnder = isStaying(object) || isEmptyPlace(object) ||
                             (object.isEmbellishment() && liesUnderPhotos(source, object));
        (isUnder ? below : isPhotoOrPlace(object) ? rest : above).push_back(&object);
    }
    const auto add = [&result](const OvPageObject& object) {
        return result.getObject(result.addObject(object));
    };
    for (const OvPageObject* object : below) add(*object);
    std::vector<OvPageObject*> standing;
    for (const OvPageObject* photo : rest) standing.insert(standing.begin(), add(*photo));
    standInRows(standing, room.rest);
    for (const OvPageObject& object : layout.objects()) {
        const bool isLeftOut = object.isBackground() || (keepsTexts && isExactly<OvText>(object));
        if (!isLeftOut && !isAmong(locked, object)) add(object);
    }
    std::vector<OvPageObject*> texts;
    for (const OvPageObject* object : above) {
        OvPageObject* added = add(*object);
        if (isExactly<OvText>(*added) && added->canMove() && hadTemplatesPlace(*added))
            texts.push_back(added);
    }
    // Templates don't know of a month or a week, which would lie under the words.
    const bool hasDays = std::ranges::any_of(source.objects(), &OvPageObject::isCalendarObject);
    if (keepsTexts && !hasDays) putWordsInPlaces(texts, layout, room.layout.safe);
    return result;
}

}  // namespace

bool hasWrittenText(const OvPage& page) {
    return std::ranges::any_of(page.objects(), [](const OvPageObject& object) {
        return isExactly<OvText>(object) && !holdsTemplatesWords(object);
    });
}

OvPage Doc::applyToPage(const OvPage& source, const PageArea& target, bool replaceText,
                        const OvPage& otherHalf) const {
    OvPage layout = page;
    dropWhatIsGone(layout);
    const std::vector<int> photosBefore = findPhotos(source);
    const int photos = static_cast<int>(photosBefore.size());
    const int placed = std::min(photos, countPhotoPlaces());
    const SharedRoom room =
        shareRoom(findRoom(target, findStaying(source), otherHalf, photos), placed, photos - placed);
    const PageArea place = keepProportions(room.layout, target);
    moveToArea(layout, area, place);
    if (room.layout != target) fitWordsToRoom(layout);
    if (hidesBackground(layout, source, target))  // a margin of it stays in sight
        moveToArea(layout, target, {target.safe, target.safe, target.safe});

    OvPage result = pour(source, layout, room, target, replaceText);
    // Only now it shows which words have come, and how far down they go.
    const PageArea besideLogos = page.hasText() ? keepOffLogos(place, result) : place;
    if (besideLogos == place) return result;
    moveToArea(layout, place, besideLogos);
    fitWordsToRoom(layout);
    return pour(source, layout, {besideLogos, room.rest}, target, replaceText);
}

}  // namespace Ov::Template
