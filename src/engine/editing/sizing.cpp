/*
 * Scales the selected objects to match one of them, the reference, which is the greatest or the
 * least by area, width or height. Objects without a size are dropped before the reference is
 * chosen. The others are then resized about their own centres, and the other half of a photo over
 * two pages is made to follow.
 */
#include "engine/editing/sizing.h"

#include "engine/editing/spans.h"
#include "engine/model/objects/ovpageobject.h"

namespace Ov {

namespace {

bool goesByArea(SizeTo model) {
    return model == SizeTo::largest || model == SizeTo::smallest;
}

double measure(const OvPageObject& object, SizeTo model) {
    if (goesByArea(model)) return object.getFramedRect().w * object.getFramedRect().h;
    const OvRect bounds = object.getBoundsAt({});
    return model == SizeTo::widest || model == SizeTo::narrowest ? bounds.w : bounds.h;
}

OvRect aroundCentreOf(const OvRect& rect, double width, double height) {
    // Widening a rectangle of 40 at x 10 to 60 gives x 0, so the centre stays at 30.
    return {rect.x + (rect.w - width) / 2, rect.y + (rect.h - height) / 2, width, height};
}

}  // namespace

void sizeSelectionTo(EditedSpread& spread, SizeTo model) {
    const auto measureOf = [model](const PlacedObject& placed) { return measure(*placed.object, model); };
    std::vector<PlacedObject> objects = getSelectedOnce(spread);
    // What has no size can't be scaled, and would shrink the others to nothing.
    std::erase_if(objects, [&](const PlacedObject& placed) { return !(measureOf(placed) > 0); });
    if (objects.empty()) return;

    const bool greatest = model == SizeTo::largest || model == SizeTo::widest || model == SizeTo::tallest;
    // Among equals the first in the selection becomes the reference.
    const PlacedObject reference = greatest ? *std::ranges::max_element(objects, {}, measureOf)
                                            : *std::ranges::min_element(objects, {}, measureOf);
    const OvRect size = reference.object->getFramedRect();
    for (const PlacedObject& placed : objects) {
        OvPageObject& object = *placed.object;
        if (&object == reference.object) continue;
        const OvRect rect = object.getFramedRect();
        if (goesByArea(model)) {
            object.fitToRect(aroundCentreOf(rect, size.w, size.h));
        } else {
            // With a reference 60 wide and an object whose bounds are 40 wide, the factor is 1.5
            // for both sides of its framed rectangle. The division relies on objects that measure
            // zero having been dropped above.
            const double factor = measureOf(reference) / measureOf(placed);
            object.resizeTo(aroundCentreOf(rect, rect.w * factor, rect.h * factor));
        }
        matchSpanPartner(spread.getDocument(), placed.page, object);
    }
}

}  // namespace Ov
