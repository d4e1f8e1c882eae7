/*
 * Reads the regions of a page and tells which one a rectangle belongs to, by its layout area or by
 * its copy-and-paste area. Both tests share findRegion and yield an id; the lookups of rectangles
 * then pass that id to find, which throws when there is no such region.
 */
#include "engine/model/product/productregionlist.h"

#include <algorithm>

#include "engine/core/xmlnode.h"
#include "engine/model/product/xmlreading.h"

using namespace Ov::Model::Product;

namespace {

/// The first of the regions that hold most of a rectangle's width, or all of it.
template <class Area>
int findRegion(const ProductRegionList& regions, const OvRect& rect, Area areaOf) {
    int found = -1;
    double most = 0;
    for (const auto& region : regions) {
        const OvRect& area = areaOf(region);
        // A region that holds the whole width ends the search at once.
        if (rect.x >= area.x && rect.x + rect.w <= area.x + area.w) return region.id;
        const double shared = std::min(rect.x + rect.w, area.x + area.w) - std::max(rect.x, area.x);
        // For a rectangle from 80 to 140, regions 0 to 100 and 100 to 300 share 20 and 40, so the
        // second is found. Of equal shares the first stays, and merely touching, with a share of
        // 0, doesn't count.
        if (shared > most) {
            most = shared;
            found = region.id;
        }
    }
    return found;
}

}  // namespace

CopyPasteRule CopyPasteRule::read(const Ov::XmlNode& element) {
    CopyPasteRule rule;
    rule.rect = childRect(element, "rect");
    const auto rules = requiredChild(element, "rules");
    for (auto node = rules->firstChildElement("rule"); node; node = node->nextSiblingElement("rule"))
        rule.destinations.push_back(node->getIntAttribute("dest"));
    return rule;
}

// The order of the regions decides, not that of the destinations: regions 1, 2, 3 with
// destinations 3, 2 give 2.
std::optional<int32_t> CopyPasteRule::findFirstOf(const ProductRegionList& regions) const {
    for (const auto& region : regions)
        if (std::find(destinations.begin(), destinations.end(), region.id) != destinations.end())
            return region.id;
    return std::nullopt;
}

ProductRegion ProductRegion::read(const Ov::XmlNode& element) {
    ProductRegion region;
    region.id = element.getIntAttribute("id");
    region.layoutRect = childRect(element, "layoutRect");
    region.layoutRectWithBleed = childRect(element, "layoutRectWithBleed");
    // Without this element the list of destinations stays empty, and findFirstOf finds nothing.
    if (const auto rule = element.firstChildElement("copyPaste"))
        region.copyPaste = CopyPasteRule::read(*rule);
    return region;
}

ProductRegionList ProductRegionList::read(const Ov::XmlNode& element) {
    ProductRegionList regions;
    for (auto node = element.firstChildElement("region"); node; node = node->nextSiblingElement("region"))
        regions.push_back(ProductRegion::read(*node));
    return regions;
}

int ProductRegionList::layoutHitTest(const OvRect& rect) const {
    return findRegion(
        *this, rect, [](const ProductRegion& region) -> auto& { return region.layoutRect; });
}

int ProductRegionList::hitTest(const OvRect& rect) const {
    return findRegion(
        *this, rect, [](const ProductRegion& region) -> auto& { return region.copyPaste.rect; });
}

// When nothing overlaps, the hit test gives -1, which find answers with NoRegion unless a region
// bears that id. The reference leads into this list.
const OvRect& ProductRegionList::layoutRectAt(const OvRect& rect) const {
    return find(layoutHitTest(rect)).layoutRect;
}

const OvRect& ProductRegionList::bleedRectAt(const OvRect& rect) const {
    return find(layoutHitTest(rect)).layoutRectWithBleed;
}

const OvRect& ProductRegionList::largestRect() const {
    const auto widest = std::max_element(begin(), end(), [](const ProductRegion& a, const ProductRegion& b) {
        return a.layoutRectWithBleed.w < b.layoutRectWithBleed.w;
    });
    // The end must be tested first, as an empty list has no element to look at. A widest region
    // without width counts as none.
    if (widest == end() || widest->layoutRectWithBleed.w <= 0) throw NoRegion();
    return widest->layoutRectWithBleed;
}

// Of regions with the same id the first is returned.
const ProductRegion& ProductRegionList::find(int id) const {
    for (const auto& region : *this)
        if (region.id == id) return region;
    throw NoRegion();
}

bool ProductRegionList::contains(int id) const {
    return std::any_of(begin(), end(), [id](const ProductRegion& region) { return region.id == id; });
}
