// Places have proportions between those of cameras and telephones, so that photos of either suit them. Here a
// page gives its photos their own.
#include "engine/templates/headroom.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/ovpage.h"
#include "engine/templates/pairing.h"
#include "engine/templates/photoblock.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

bool isOnPanel(const OvRect& room, const OvPage& layout) {
    return std::ranges::any_of(layout.objects(), [&room](const OvPageObject& object) {
        const OvRect panel = roomOf(object);
        return object.isEmbellishment() && !object.isBackground() && panel.x < room.x && panel.y < room.y &&
               panel.x + panel.w > room.x + room.w && panel.y + panel.h > room.y + room.h;
    });
}

bool isFlush(const OvRect& above, const OvRect& below) {
    constexpr double sameLine = 1;  // millimetres
    return std::abs(above.x - below.x) < sameLine &&
           std::abs(above.x + above.w - below.x - below.w) < sameLine;
}

/// False, and nothing changes, if heads would be cut: it looks better then if the photos end well inside the
/// texts.
bool settleFlush(PhotoBlock& block, const OvRect& photos, const OvRect& safe, const OvRect* facing) {
    const OvRect most{photos.x, safe.y, photos.w, safe.h};
    const auto succeeds = [&](double height) {
        PhotoBlock flush = block;
        flush.keepWidth(height);
        flush.settle(most);
        if (flush.mostOfTops() > cutsNoHead) return false;
        block = flush;
        return true;
    };
    constexpr double sameLine = 1;  // millimetres
    constexpr double nearlyAlike = 0.07;
    const bool facesAlike = facing && std::abs(centreOf(*facing).y - centreOf(photos).y) < sameLine &&
                            std::abs(facing->h - photos.h) < nearlyAlike * photos.h;
    return (facesAlike && succeeds(facing->h)) || succeeds(0);
}

/// A mat gets as much narrower as the photos, a sticker stays at its corner.
void follow(OvPageObject& object, const PhotoBlock& block, const OvRect& photos) {
    const OvRect room = roomOf(object);
    const bool isSticker = room.h < photos.h;
    const double left = block.movedAcross(isSticker ? centreOf(room).x : room.x);
    const double right = isSticker ? left : block.movedAcross(room.x + room.w);
    if (left != 0 || right != 0) giveRoom(object, {room.x + left, room.y, room.w + right - left, room.h});
}

}  // namespace

double giveHeadroom(OvPage& layout, const OvPage& page, const PageArea& area, const OvRect* facing,
                    double growth) {
    const std::optional<OvRect> photos = roomOfPhotos(layout);
    if (!photos) return 0;
    PhotoBlock block(layout, page, area);
    std::vector<OvPageObject*> followers;  // mats, stickers, and panels beside the photos
    std::optional<OvRect> onPanel;
    bool isAlone = true;
    for (OvPageObject& object : layout.objects()) {
        if (object.isBackground() || isPhotoOrPlace(object)) continue;
        isAlone = false;
        const OvRect room = roomOf(object);
        constexpr double touching = 0.1;  // millimetres
        if (object.isEmbellishment() && overlaps(grown(*photos, touching), room)) {
            followers.push_back(&object);
        } else if (isOnPanel(room, layout)) {
            onPanel = unite(onPanel.value_or(room), room);
        } else {
            block.holdEdgesOf(room);
        }
    }

    const bool staysFlush =
        onPanel && isFlush(*photos, *onPanel) && settleFlush(block, *photos, area.safe, facing);
    if (!staysFlush) block.settle(isAlone ? shrunk(area.safe, area.safe, mostOfSafeArea / growth) : *photos);
    block.applyTo(layout);
    for (OvPageObject* object : followers) follow(*object, block, *photos);
    return block.mostOfTops();
}

}  // namespace Ov::Template
