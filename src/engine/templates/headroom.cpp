// Places have proportions between those of cameras and telephones, so that photos of either suit them. Here a
// page gives its photos their own.
#include "engine/templates/headroom.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

#include "engine/model/document/covering.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/photoblock.h"
#include "engine/values/photolimits.h"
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
bool settleFlush(PhotoBlock& block, const OvRect& photos, const OvRect& safe) {
    PhotoBlock flush = block;
    flush.keepWidth();
    flush.settle({photos.x, safe.y, photos.w, safe.h});
    if (flush.mostOfTops() > mostOffTop) return false;
    block = flush;
    return true;
}

}  // namespace

double giveHeadroom(OvPage& layout, const OvPage& page, const PageArea& area, double growth) {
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

    const bool staysFlush = onPanel && isFlush(*photos, *onPanel) && settleFlush(block, *photos, area.safe);
    if (!staysFlush) block.settle(isAlone ? shrunk(area.safe, area.safe, mostOfSafeArea / growth) : *photos);
    block.applyTo(layout);
    for (OvPageObject* object : followers) block.takeAlong(*object);
    return block.mostOfTops();
}

}  // namespace Ov::Template
