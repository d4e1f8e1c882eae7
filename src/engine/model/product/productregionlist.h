#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/core/basicexception.h"
#include "engine/values/ovrect.h"

namespace Ov {
class XmlNode;
}

class ProductRegionList;

/// Where the objects of one area of a page go when they are pasted on another page.
class CopyPasteRule {
public:
    static CopyPasteRule read(const Ov::XmlNode& element);
    /// The first of the regions that is a destination.
    std::optional<int32_t> findFirstOf(const ProductRegionList& regions) const;

    std::vector<int32_t> destinations;  // ids of regions
    OvRect rect;
};

/// One part of a page that is laid out on its own, such as the front of a cover or its flap.
class ProductRegion {
public:
    static ProductRegion read(const Ov::XmlNode& element);

    int32_t id = 0;
    OvRect layoutRect;
    OvRect layoutRectWithBleed;
    CopyPasteRule copyPaste;
};

/// The regions of a page. Only left and right edges count when a rectangle is looked up.
class ProductRegionList : public std::vector<ProductRegion> {
public:
    /// Thrown when no region fits.
    struct NoRegion : Ov::BasicException {
        wxString message() const override { return "no region of the page fits"; }
    };

    using std::vector<ProductRegion>::vector;
    static ProductRegionList read(const Ov::XmlNode& element);

    /// The id of the region that holds most of an object, or -1.
    int layoutHitTest(const OvRect& rect) const;
    /// The same for the areas of the copy-and-paste rules.
    int hitTest(const OvRect& rect) const;

    const OvRect& layoutRectAt(const OvRect& rect) const;
    const OvRect& bleedRectAt(const OvRect& rect) const;
    const OvRect& largestRect() const;
    const ProductRegion& find(int id) const;
    bool contains(int id) const;
};
