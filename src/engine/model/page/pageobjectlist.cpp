/*
 * Joins lists of object pointers and sorts them in place by one edge of their bounds, largest
 * value first. The four sorts differ only in the edge that they hand to sortDesc.
 */
#include "engine/model/page/pageobjectlist.h"

#include <algorithm>
#include <functional>

#include "engine/model/objects/ovpageobject.h"

namespace {

template <class Edge>
void sortDesc(PageObjectList& objects, Edge edge) {
    // The edge is worked out anew for each comparison, so nothing is stored in the objects. The
    // sort isn't stable: objects with equal edges may end up in either order.
    std::ranges::sort(objects, std::ranges::greater(), [edge](const OvPageObject* object) {
        return edge(object->getQuarterTurnBounds(true));
    });
}

}  // namespace

PageObjectList PageObjectList::concat(const PageObjectList& first, const PageObjectList& second) {
    PageObjectList all = first;
    all.insert(all.end(), second.begin(), second.end());
    return all;
}

void PageObjectList::sortByLeftDesc() {
    sortDesc(*this, [](const OvRect& rect) { return rect.x; });
}

void PageObjectList::sortByTopDesc() {
    sortDesc(*this, [](const OvRect& rect) { return rect.y; });
}

void PageObjectList::sortByRightDesc() {
    sortDesc(*this, [](const OvRect& rect) { return rect.x + rect.w; });
}

void PageObjectList::sortByBottomDesc() {
    sortDesc(*this, [](const OvRect& rect) { return rect.y + rect.h; });
}
