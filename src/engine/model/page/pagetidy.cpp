/*
 * Lines up objects whose edges nearly meet. Each pass sorts the shared list by one edge and lets
 * joinEdges pull every movable object to a nearby smaller edge. Left and top edges are joined by
 * moving the object, right and bottom edges by resizing it. The moves come first, because the
 * resizing keeps the left and top edges where the moves have put them.
 */
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/pageobjectlist.h"
#include "engine/values/rects.h"

namespace {

/// Goes through objects sorted by an edge and moves each edge to the next one that isn't further off than
/// epsilon, step by step.
template <class Edge, class Apply>
void joinEdges(const PageObjectList& objects, double epsilon, Edge edge, Apply apply) {
    const auto edgeOf = [&](const OvPageObject* object) { return edge(object->getQuarterTurnBounds(true)); };
    for (size_t i = 0; i < objects.size(); ++i) {
        // Objects that can't be moved unspanned are neither shifted nor taken as a target.
        if (!objects[i]->canMoveUnspanned()) continue;
        const double old = edgeOf(objects[i]);
        double joined = old;
        for (size_t j = i + 1; j < objects.size(); ++j) {
            if (!objects[j]->canMoveUnspanned()) continue;
            const double other = edgeOf(objects[j]);
            // The steps add up: with edges at 100, 97 and 95 and an epsilon of 3, the first goes
            // to 97 and on to 95, further than epsilon in all. This needs the descending order.
            // Objects behind i haven't been moved yet, so their edges are still the old ones.
            if (joined - other > 0 && joined - other <= epsilon) joined = other;
        }
        if (joined != old) apply(*objects[i], joined - old);
    }
}

/// Changes its size as it is seen; the left and the top edge stay.
void growBy(OvPageObject& object, double width, double height) {
    const OvRect before = object.getQuarterTurnBounds(true);
    OvRect size = object.getLocalRect();
    // For an object that lies across, the width that is seen is its local height.
    if (Ov::liesAcross(object.getRotation())) std::swap(width, height);
    size.w += width;
    size.h += height;
    object.setSize(size);
    const OvRect after = object.getQuarterTurnBounds(true);
    // The new size can shift the bounds that are seen, so the object is moved back by the
    // difference.
    object.setRect(Ov::movedBy(object.getRect(), before.x - after.x, before.y - after.y));
}

}  // namespace

void OvPage::tidyLeftEdges(PageObjectList& objects, double epsilon) {
    objects.sortByLeftDesc();
    joinEdges(
        objects, epsilon, [](const OvRect& rect) { return rect.x; },
        [](OvPageObject& object, double shift) { object.setRect(Ov::movedBy(object.getRect(), shift, 0)); });
}

void OvPage::tidyTopEdges(PageObjectList& objects, double epsilon) {
    objects.sortByTopDesc();
    joinEdges(
        objects, epsilon, [](const OvRect& rect) { return rect.y; },
        [](OvPageObject& object, double shift) { object.setRect(Ov::movedBy(object.getRect(), 0, shift)); });
}

// The shift is never positive, so growBy makes the object narrower here: a right edge at 200 that
// joins one at 198 takes 2 off the width. The bottom edges work alike with the height.
void OvPage::tidyRightEdges(PageObjectList& objects, double epsilon) {
    objects.sortByRightDesc();
    joinEdges(
        objects, epsilon, [](const OvRect& rect) { return rect.x + rect.w; },
        [](OvPageObject& object, double shift) { growBy(object, shift, 0); });
}

void OvPage::tidyBottomEdges(PageObjectList& objects, double epsilon) {
    objects.sortByBottomDesc();
    joinEdges(
        objects, epsilon, [](const OvRect& rect) { return rect.y + rect.h; },
        [](OvPageObject& object, double shift) { growBy(object, 0, shift); });
}

void OvPage::tidy(double epsilon) {
    PageObjectList list = getObjects();
    tidyLeftEdges(list, epsilon);
    tidyTopEdges(list, epsilon);
    tidyRightEdges(list, epsilon);
    tidyBottomEdges(list, epsilon);
}
