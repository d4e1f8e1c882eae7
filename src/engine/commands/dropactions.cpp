#include "engine/commands/dropactions.h"

#include <cmath>
#include <optional>
#include <span>

#include "engine/commands/canvascmdapplyframe.h"
#include "engine/commands/piccmd.h"
#include "engine/editing/placing.h"
#include "engine/editing/regions.h"
#include "engine/editing/selecting.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photolookup.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/page/photoorder.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/pairing.h"
#include "engine/values/photolimits.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

OvRect turnedAs(const OvPageObject& picture, const OvRect& rect) {
    return swappedIfAcross(rect, picture.getRotation());
}

/// How many photos the page gets more. One of them may take the place of another.
int countGrowth(const EditedSpread& spread, int page, const OvPage& pictures,
                const std::vector<int>& replaced) {
    const OvPageObject* first = pictures.getObject(0)->isBackground() ? getBackground(spread, page)
                                : replaced.empty()                    ? nullptr
                                                   : spread.getObject(page, replaced.front());
    const bool isCounted = first && isExactly<OvPicture>(*first) && !first->isEmbellishment();
    return pictures.getObjectCount() - (isCounted ? 1 : 0);
}

/// Whether one of them was there before.
bool isPlaceOfAny(const OvPageObject& object, const OvPage& pictures) {
    const auto* place = asExactly<PageObjects::PicturePlaceHolder>(object);
    return place && std::ranges::any_of(pictures.objects(), [&](const OvPageObject& picture) {
               const auto* photo = asExactly<OvPicture>(picture);
               return photo && place->isPlaceOf(*photo);
           });
}

/// One that lies across the spine is on both, but one that only bleeds over it is still its own half's.
bool isOnHalf(const OvDoc& document, int page, const OvPageObject& object) {
    return !isCoverHalf(document, page) ||
           commonPart(object.getRect(), document.getPageRectRelative(page)).w > 2 * bleed;
}

/// Goes so far between the two ends, and turns back where it reaches one.
double goBetween(double start, double way, double end1, double end2) {
    const double low = std::min({start, end1, end2}), length = std::max({start, end1, end2}) - low;
    if (length <= 0) return start;
    const double there = std::fmod(start - low + way, 2 * length);
    return low + std::min(there, 2 * length - there);
}

/// How much of it, without its frame, all those above hide together, and what else comes to lie there.
double hiddenPart(const OvPage& objects, int index, std::vector<OvRect> above = {}) {
    for (int i = index + 1; i < objects.getObjectCount(); ++i) {
        if (isPhotoOrPlace(*objects.getObject(i))) above.push_back(objects.getObject(i)->getRotatedBounds());
    }
    const OvPageObject& object = *objects.getObject(index);
    return coveredShare(turnedAs(object, object.getRect()), above);
}

/// Within the area, where the picture hides least of the others: in the middle if it can.
Point findPlaceOn(const OvPage& objects, const OvRect& area, const OvPageObject& picture) {
    constexpr int steps = 5;  // each way
    const OvRect framed = picture.getQuarterTurnBounds(true);
    const double across = std::max(0.0, area.w - framed.w) / (steps - 1);
    const double down = std::max(0.0, area.h - framed.h) / (steps - 1);
    Point middle = centreOf(picture.getRect());  // where the frame lies in the middle of the area
    middle.offset(centreOf(area).x - centreOf(framed).x, centreOf(area).y - centreOf(framed).y);
    const auto isTaken = [&](const Point& place) {
        return std::ranges::any_of(objects.objects(), [&](const OvPageObject& object) {
            const Point centre = centreOf(object.getRect());
            return object.isPicture() && !object.isBackground() &&
                   std::abs(centre.x - place.x) <= across / 2 && std::abs(centre.y - place.y) <= down / 2;
        });
    };
    const auto mostHiddenAt = [&](const Point& place) {
        const OvRect room = getDroppedRect(picture, place);
        double most = 0;
        for (int i = 0; i < objects.getObjectCount(); ++i) {
            const OvPageObject& object = *objects.getObject(i);
            const bool isMet =
                (object.isUserPhoto() || object.isPlaceholder()) && overlaps(object.getRotatedBounds(), room);
            const double hidden = isMet ? hiddenPart(objects, i, {room}) : 0;
            if (hidden > most && hidden > hiddenPart(objects, i)) most = hidden;
        }
        return most;
    };
    // On a sticker they can be read.
    const auto liesUnderWordsAt = [&](const Point& place) {
        const Point centre = centreOf(picture.getRect());
        const OvRect whole{framed.x + place.x - centre.x, framed.y + place.y - centre.y, framed.w, framed.h};
        return picture.isUserPhoto() && shareOfWordsOnPhotos(objects, {whole}) > 0;
    };
    const auto placeAt = [&](int number) {
        // From the middle on, each in another row and column than those before.
        const int place = (7 * number + steps * steps / 2) % (steps * steps);
        return Point{middle.x + (place % steps - steps / 2) * across,
                     middle.y + (place / steps - steps / 2) * down};
    };
    std::optional<Point> best;
    constexpr double underWords = 0.7;  // as bad as hiding so much of another photo
    std::pair least(1.0, 1.0);
    for (int i = 0; i < steps * steps && least.first > 0; ++i) {
        const double hidden = isTaken(placeAt(i)) ? 1 : mostHiddenAt(placeAt(i));
        const std::pair harm(liesUnderWordsAt(placeAt(i)) ? std::max(hidden, underWords) : hidden, hidden);
        if (harm < least) best = placeAt(i), least = harm;
    }
    if (best) return *best;
    int number = 0;  // on a page full of small photos
    while (number <= objects.getObjectCount() + steps * steps && isTaken(placeAt(number))) ++number;
    return placeAt(number);
}

/// For one after the other, so that none hides those before it.
void placeOnFreeRoom(std::span<const std::unique_ptr<OvPageObject>> pictures, OvPage objects,
                     const OvRect& area) {
    for (const auto& picture : pictures) {
        const Point place = findPlaceOn(objects, area, *picture);
        picture->setRect(turnedAs(*picture, getDroppedRect(*picture, place)));
        objects.addObject(*picture);
    }
}

/// Each of the first ones replaces one of the objects; the others cascade from the point, or without one each
/// finds a place for itself.
void placePhotos(EditedSpread& spread, int page, const OvPage& pictures, const std::optional<Point>& point,
                 const std::vector<int>& replaced) {
    const int growth = pictures.isEmpty() ? 0 : countGrowth(spread, page, pictures, replaced);
    if (pictures.isEmpty() || !checkRoomForPhotos(spread, page, growth)) return;
    const Media::KnownPhotoFiles known(findPhotoFilesOf(pictures));  // at once, for all who ask below
    auto command = std::make_unique<PicCmd>(spread, page);
    command->setReplaced(replaced);
    const OvRect first = getDroppedRect(*pictures.getObject(0), point.value_or(Point()));
    const OvRect area = getLayoutRegionRect(spread.getDocument(), page, *pictures.getObject(0));
    std::vector<std::unique_ptr<OvPageObject>> placed;
    long number = getNextPhotoNumber(spread.getPage(page));
    for (const OvPageObject& picture : pictures.objects()) {
        constexpr double cascade = 10;  // millimetres
        const double way = cascade * double(placed.size());
        const OvRect size = turnedAs(picture, picture.getRect());
        const double x = goBetween(first.x, way, area.x, area.x + area.w - size.w);
        const double y = goBetween(first.y, way, area.y, area.y + area.h - size.h);
        placed.push_back(picture.clone());
        placed.back()->setRect(turnedAs(picture, {x, y, size.w, size.h}));
        setPhotoNumber(*placed.back(), number++);
    }
    // The first lies on top, but hides no smaller one. One that replaces another takes its place, too.
    if (!placed.front()->isBackground()) {
        const auto rest = std::span(placed).subspan(replaced.size());
        std::ranges::reverse(rest);
        std::ranges::stable_sort(rest, std::greater(),
                                 [](const auto& picture) { return std::round(areaOf(picture->getRect())); });
        if (!point) placeOnFreeRoom(rest, spread.getPage(page), area);
    }
    for (const auto& picture : placed) command->addObject(*picture);
    submitCommand(std::move(command));
}

}  // namespace

OvRect getDroppedRect(const OvPageObject& picture, const Point& point) {
    const OvRect rect = turnedAs(picture, picture.getRect());
    return {point.x - rect.w / 2, point.y - rect.h / 2, rect.w, rect.h};
}

void dropPhotos(EditedSpread& spread, int page, const OvPage& pictures, const Point& point,
                int replaceIndex) {
    if (spread.getObject(page, replaceIndex)) return addPhotos(spread, page, pictures, replaceIndex);
    placePhotos(spread, page, pictures, point, {});
}

void addPhotos(EditedSpread& spread, int page, const OvPage& pictures, int firstPlace) {
    if (pictures.isEmpty()) return;
    const OvPageObject& first = *pictures.getObject(0);
    const size_t most = first.isBackground() ? 0 : pictures.getObjectCount();
    std::vector<int> places;
    for (int index = 0; const OvPageObject* object = spread.getObject(page, index); ++index) {
        const bool takesPhoto =
            isExactly<PageObjects::PicturePlaceHolder>(*object) || isExactly<OvPicture>(*object);
        const bool isFree = takesPhoto && object->isPlaceholder() && !object->isBackground();
        // Which day of a calendar gets a photo is for the user to say.
        if (isFree && !isCalendarSlot(object->getObjectType()) &&
            isOnHalf(spread.getDocument(), page, *object) &&
            (isPlaceOfAny(*object, pictures) || hiddenPart(spread.getPage(page), index) <= mostHidden))
            places.push_back(index);
    }
    Template::sortAsRead(places, spread.getPage(page));
    std::ranges::stable_partition(
        places, [&](int index) { return isPlaceOfAny(*spread.getObject(page, index), pictures); });
    if (spread.getObject(page, firstPlace)) {
        std::erase(places, firstPlace);
        places.insert(places.begin(), firstPlace);
    }
    places.resize(std::min(places.size(), most));
    placePhotos(spread, page, pictures, {}, places);
}

Point getPlaceForNext(const EditedSpread& spread, int page, const OvPageObject& picture) {
    return findPlaceOn(spread.getPage(page), getLayoutRegionRect(spread.getDocument(), page, picture),
                       picture);
}

void selectBackgrounds(EditedSpread& spread, int page) {
    spread.clearSelection();
    for (int index = 0; const OvPageObject* object = spread.getObject(page, index); ++index) {
        if (object->isBackground() && object->canSelect() && isObjectShown(spread, page, *object))
            selectObject(spread, page, index);
    }
}

void dropFrame(EditedSpread& spread, int page, int index, const FrameType& frame) {
    const OvPageObject* object = spread.getObject(page, index);
    if (!object || !object->canAddOrDeleteFrame()) return;
    PageSelection framed;
    framed.add(page, index);
    submit<CanvasCmdApplyFrame>(spread, framed, frame);
}

}  // namespace Ov
