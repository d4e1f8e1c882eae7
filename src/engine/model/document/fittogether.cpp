/*
 * Takes the box around all rooms, then moves and scales each room about its centre, so that the
 * distances shrink along with the objects.
 */
#include "engine/model/document/fittogether.h"

#include "engine/model/document/pagearea.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/values/rects.h"

namespace Ov {

void fitTogether(const std::vector<OvPageObject*>& objects, const OvRect& box) {
    if (objects.empty()) return;
    OvRect whole = roomOf(*objects.front());
    for (const OvPageObject* object : objects) whole = unite(whole, roomOf(*object));
    // The tighter direction decides: 200 by 100 into 100 by 80 gives 0.5, not 0.8. The limit of 1
    // keeps anything from growing.
    const double factor = std::min({box.w / whole.w, box.h / whole.h, 1.0});
    if (!(factor > 0)) return;
    const Point from = centreOf(whole), to = centreOf(box);
    for (OvPageObject* object : objects) {
        const OvRect room = roomOf(*object);
        giveRoom(*object, {to.x + (room.x - from.x) * factor, to.y + (room.y - from.y) * factor,
                           room.w * factor, room.h * factor});
    }
}

}  // namespace Ov
