/*
 * Estimates how much of a rectangle other rectangles cover, and from that how badly photos would
 * hide written words.
 */
#include "engine/templates/covering.h"

#include <algorithm>

#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/page/ovpage.h"
#include "engine/values/rects.h"

namespace Ov::Template {

double coveredShare(const OvRect& rect, const std::vector<OvRect>& others) {
    constexpr int steps = 20;  // in each direction
    int covered = 0;
    for (int i = 0; i < steps * steps; ++i) {
        // The middle of a cell in a grid of 20 by 20: i = 25 is column 5, row 1, so 0.275 of the
        // width and 0.075 of the height.
        const Point point{rect.x + rect.w * (i % steps + 0.5) / steps,
                          rect.y + rect.h * (i / steps + 0.5) / steps};
        // A point in two rectangles counts once, so the share never exceeds 1.
        covered += std::ranges::any_of(others, [&](const OvRect& each) { return isInside(each, point); });
    }
    return double(covered) / (steps * steps);
}

double shareOfWordsOnPhotos(const OvPage& page, const std::vector<OvRect>& photos) {
    double most = 0;
    for (const OvPageObject& object : page.objects()) {
        // Placeholders and empty texts have no words to hide.
        if (isExactly<OvText>(object) && !object.isPlaceholder() && !object.getText().empty())
            most = std::max(most, coveredShare(object.getRotatedBounds(), photos));
    }
    return most;
}

}  // namespace Ov::Template
