// Pouring the content of a page into a template.
#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/media/store.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/photocut.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/photoorder.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/doc.h"
#include "engine/templates/layoutroom.h"
#include "engine/templates/pairing.h"
#include "engine/templates/textplaces.h"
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

/// Whether one of the places would cover other objects, or come to lie under them, if these changed levels.
bool anyOverlap(const OvPage& layout, const std::vector<int>& places) {
    constexpr double touching = 0.1;  // millimetres
    for (const int place : places) {
        const OvRect a = layout.getObject(place)->getRotatedBounds();
        for (int i = std::ranges::min(places); i <= std::ranges::max(places); ++i) {
            const OvRect shared = commonPart(a, layout.getObject(i)->getRotatedBounds());
            if (i != place && shared.w > touching && shared.h > touching) return true;
        }
    }
    return false;
}

/// The first one on top, as the first photo of a page is. Where places overlap, or lie on or under a sticker
/// between them, their order is the design's.
void stack(OvPage& layout, const std::vector<int>& places) {
    if (anyOverlap(layout, places)) return;
    std::vector<int> levels = places;
    std::ranges::sort(levels, std::greater());
    std::vector<int> order(layout.getObjectCount());
    std::iota(order.begin(), order.end(), 0);
    for (size_t i = 0; i < places.size(); ++i) order[levels[i]] = places[i];
    layout.reorder(order);
}

/// Who fills them in this order finds it again in the next layout.
void stackAsRead(OvPage& layout) {
    std::vector<int> places;
    for (int i = 0; i < layout.getObjectCount(); ++i) {
        if (!isPhotoOrPlace(*layout.getObject(i))) continue;
        places.push_back(i);
        setPhotoNumber(*layout.getObject(i), 0);  // from the page that has become the layout
    }
    sortAsRead(places, layout);
    stack(layout, places);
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

/// Answers which photos have got one, by their indexes.
std::set<int> putPhotosInPlaces(const OvPage& source, OvPage& layout) {
    stackAsRead(layout);
    const std::vector<Pair> pairs = pairPhotosWithPlaces(source, layout);
    std::set<int> placed;
    std::vector<int> places;
    for (const Pair& pair : pairs) {
        places.push_back(pair.place);
        const OvPageObject& object = *source.getObject(pair.photo);
        if (const auto* photo = dynamic_cast<const OvPicture*>(&object)) {
            putPhoto(layout, pair.place, *photo);
        } else if (const auto* place = asExactly<PicturePlaceHolder>(object)) {
            waitInPlace(layout, pair.place, *place);
        } else {
            continue;
        }
        placed.insert(pair.photo);
    }
    stack(layout, places);
    return placed;
}

/// What a page keeps beside the photos that have got places, each from the bottom to the top.
struct Kept {
    std::vector<const OvPageObject*> below, photos, above;
    std::vector<const OvPageObject*> locked;  // those of them that the layout may bring again
};

Kept findKept(const OvPage& source, const std::set<int>& placed, bool keepsTexts) {
    Kept kept;
    for (int i = source.hasBackground() ? 1 : 0; i < source.getObjectCount(); ++i) {
        const OvPageObject& object = *source.getObject(i);
        if (placed.contains(i)) continue;
        const bool goes =
            isExactly<OvText>(object)
                ? !keepsTexts
                : isEmptyPlace(object) || (object.getTagTable().find(decorationTag) && !isSpanned(object));
        if (goes && !outlivesLayouts(object)) continue;
        if (goes) kept.locked.push_back(&object);
        const bool isUnder = isStaying(object) || isEmptyPlace(object) ||
                             (object.isEmbellishment() && liesUnderPhotos(source, object));
        (isUnder ? kept.below : isPhotoOrPlace(object) ? kept.photos : kept.above).push_back(&object);
    }
    return kept;
}

/// The content of the page in a layout that has its place there.
OvPage pour(const OvPage& page, OvPage layout, const SharedRoom& room, const PageArea& target,
            bool replaceText) {
    const OvPage source = withPhotosInOrder(page);
    const std::set<int> placed = putPhotosInPlaces(source, layout);
    const bool keepsTexts = !replaceText && hasWrittenText(source);
    const Kept kept = findKept(source, placed, keepsTexts);

    OvPage result;
    if (const OvPageObject* background = chooseBackground(source, layout)) {
        result.addObject(*background);
        if (!isSpanned(*background)) result.fitBackground(target.bleed);
    }
    const auto add = [&result](const OvPageObject& object) {
        return result.getObject(result.addObject(object));
    };
    for (const OvPageObject* object : kept.below) add(*object);
    std::vector<OvPageObject*> standing;
    for (const OvPageObject* photo : kept.photos) standing.insert(standing.begin(), add(*photo));
    standInRows(standing, room.rest);
    for (const OvPageObject& object : layout.objects()) {
        const bool isLeftOut = object.isBackground() || (keepsTexts && isExactly<OvText>(object));
        if (!isLeftOut && !isAmong(kept.locked, object)) add(object);
    }
    std::vector<OvPageObject*> texts;
    for (const OvPageObject* object : kept.above) {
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

OvPage Doc::applyToPage(const OvPage& source, const PageArea& target, bool replaceText,
                        const OvPage& otherHalf) const {
    OvPage layout = page;
    dropWhatIsGone(layout);
    const int photos = static_cast<int>(std::ranges::count_if(source.objects(), isArranged));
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
