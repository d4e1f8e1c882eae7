#include "engine/commands/dropactions.h"

#include <cmath>

#include "engine/commands/canvascmdapplyframe.h"
#include "engine/commands/piccmd.h"
#include "engine/editing/placing.h"
#include "engine/editing/regions.h"
#include "engine/editing/selecting.h"
#include "engine/model/document/photolookup.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pictureplaceholder.h"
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

/// Goes so far between the two ends, and turns back where it reaches one.
double goBetween(double start, double way, double end1, double end2) {
    const double low = std::min({start, end1, end2}), length = std::max({start, end1, end2}) - low;
    if (length <= 0) return start;
    const double there = std::fmod(start - low + way, 2 * length);
    return low + std::min(there, 2 * length - there);
}

/// Each of the first ones replaces one of the objects; the others cascade below the point.
void placePhotos(EditedSpread& spread, int page, const OvPage& pictures, const Point& point,
                 const std::vector<int>& replaced) {
    const int growth = pictures.isEmpty() ? 0 : countGrowth(spread, page, pictures, replaced);
    if (pictures.isEmpty() || !checkRoomForPhotos(spread, page, growth)) return;
    const Media::KnownPhotoFiles known(findPhotoFilesOf(pictures));  // at once, for all who ask below
    auto command = std::make_unique<PicCmd>(spread, page);
    command->setReplaced(replaced);
    const OvRect first = getDroppedRect(*pictures.getObject(0), point);
    const OvRect area = getLayoutRegionRect(spread.getDocument(), page, *pictures.getObject(0));
    std::vector<std::unique_ptr<OvPageObject>> placed;
    for (const OvPageObject& picture : pictures.objects()) {
        constexpr double cascade = 10;  // millimetres
        const double way = cascade * double(placed.size());
        const OvRect size = turnedAs(picture, picture.getRect());
        const double x = goBetween(first.x, way, area.x, area.x + area.w - size.w);
        const double y = goBetween(first.y, way, area.y, area.y + area.h - size.h);
        placed.push_back(picture.clone());
        placed.back()->setRect(turnedAs(picture, {x, y, size.w, size.h}));
    }
    // The first lies on top, as it comes first in every list. One that replaces another takes its place, too.
    if (!placed.front()->isBackground())
        std::reverse(placed.begin() + std::ptrdiff_t(replaced.size()), placed.end());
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
    const bool isReplacing = spread.getObject(page, replaceIndex);
    placePhotos(spread, page, pictures, point, isReplacing ? std::vector{replaceIndex} : std::vector<int>());
}

void addPhotos(EditedSpread& spread, int page, const OvPage& pictures) {
    if (pictures.isEmpty()) return;
    const OvPageObject& first = *pictures.getObject(0);
    const size_t most = first.isBackground() ? 0 : pictures.getObjectCount();
    std::vector<int> places;
    for (int index = 0; const OvPageObject* object = spread.getObject(page, index); ++index) {
        const bool takesPhoto =
            isExactly<PageObjects::PicturePlaceHolder>(*object) || isExactly<OvPicture>(*object);
        if (takesPhoto && object->isPlaceholder() && !object->isBackground()) places.push_back(index);
    }
    std::ranges::stable_partition(
        places, [&](int index) { return isPlaceOfAny(*spread.getObject(page, index), pictures); });
    places.resize(std::min(places.size(), most));
    placePhotos(spread, page, pictures, getPlaceForNext(spread, page, first), places);
}

Point getPlaceForNext(const EditedSpread& spread, int page, const OvPageObject& picture) {
    constexpr int steps = 5;
    const OvRect area = getLayoutRegionRect(spread.getDocument(), page, picture);
    const double step = std::min(10.0, std::min(area.w, area.h) / (4 * steps));  // millimetres
    const Point middle = centreOf(area);
    const OvPage& objects = spread.getPage(page);
    const auto isTaken = [&](const Point& place) {
        return std::ranges::any_of(objects.objects(), [&](const OvPageObject& object) {
            const Point centre = centreOf(object.getRect());
            return object.isPicture() && !object.isBackground() &&
                   std::hypot(centre.x - place.x, centre.y - place.y) < step / 2;
        });
    };
    const auto hidesPhoto = [&](const Point& place) {
        constexpr double mostHidden = 0.8;
        const OvRect room = getDroppedRect(picture, place);
        return std::ranges::any_of(objects.objects(), [&](const OvPageObject& object) {
            const OvRect photo = object.getRotatedBounds();
            const OvRect hidden = commonPart(room, photo);
            return object.isUserPhoto() && hasArea(hidden) &&
                   hidden.w * hidden.h > mostHidden * photo.w * photo.h;
        });
    };
    // Down to the right, and then the next row beside the first.
    const auto placeAt = [&](int number) {
        const double way = number % steps * step, aside = number / steps * step;
        return Point{middle.x + way - aside, middle.y + way + aside};
    };
    for (int i = 0; i < steps * steps; ++i) {
        if (!isTaken(placeAt(i)) && !hidesPhoto(placeAt(i))) return placeAt(i);
    }
    int number = 0;  // on a page full of small photos
    while (number <= objects.getObjectCount() && isTaken(placeAt(number))) ++number;
    return placeAt(number);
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
