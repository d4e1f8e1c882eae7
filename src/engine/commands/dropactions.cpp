#include "engine/commands/dropactions.h"

#include "engine/commands/canvascmdapplyframe.h"
#include "engine/commands/piccmd.h"
#include "engine/editing/placing.h"
#include "engine/editing/selecting.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

OvRect turnedAs(const OvPageObject& picture, const OvRect& rect) {
    return swappedIfAcross(rect, picture.getRotation());
}

/// How many photos the page gets more. One of them may take the place of another.
int countGrowth(const EditedSpread& spread, int page, const OvPage& pictures, int replaceIndex) {
    const OvPageObject* replaced = pictures.getObject(0)->isBackground()
                                       ? getBackground(spread, page)
                                       : spread.getObject(page, replaceIndex);
    const bool isCounted = replaced && isExactly<OvPicture>(*replaced) && !replaced->isEmbellishment();
    return pictures.getObjectCount() - (isCounted ? 1 : 0);
}

}  // namespace

OvRect getDroppedRect(const OvPageObject& picture, const Point& point) {
    const OvRect rect = turnedAs(picture, picture.getRect());
    return {point.x - rect.w / 2, point.y - rect.h / 2, rect.w, rect.h};
}

void dropPhotos(EditedSpread& spread, int page, const OvPage& pictures, const Point& point,
                int replaceIndex) {
    if (pictures.isEmpty() ||
        !checkRoomForPhotos(spread, page, countGrowth(spread, page, pictures, replaceIndex)))
        return;
    auto command = std::make_unique<PicCmd>(spread, page);
    command->setReplaceIndex(replaceIndex);
    const OvRect first = getDroppedRect(*pictures.getObject(0), point);
    Point corner{first.x, first.y};
    for (const OvPageObject& picture : pictures.objects()) {
        constexpr double cascade = 10;  // millimetres
        const auto placed = picture.clone();
        const OvRect size = turnedAs(picture, picture.getRect());
        placed->setRect(turnedAs(picture, {corner.x, corner.y, size.w, size.h}));
        command->addObject(*placed);
        corner.offset(cascade, cascade);
    }
    submitCommand(std::move(command));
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
