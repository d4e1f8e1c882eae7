/*
 * Works out which handles an object shows, where their images are drawn and which zones react to
 * the pointer, all in pixels. getObjectWithHandles picks the object, and placeHandles turns its
 * rectangles into handles around it or inside it. Each handle is put together from two Along
 * values, one for the columns and one for the rows. The images are loaded once and shared, and the
 * handles only point to them.
 */
#include "engine/editing/drags/handles.h"

#include <array>
#include <cmath>

#include "engine/editing/queries.h"
#include "engine/image/brandingimage.h"
#include "engine/image/image.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spinetext.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

using enum Edges;

// The image sets follow this order, row by row from the top left. isTooSmallForMiddleHandles
// relies on it: 5, 6 and 7 are the bottom row, and 0, 3 and 5 the left column.
constexpr struct {
    Edges edges;
    const char* name;
} places[] = {{top | left, "t-l"},    {top, "t"},    {top | right, "t-r"},   {left, "l"}, {right, "r"},
              {bottom | left, "b-l"}, {bottom, "b"}, {bottom | right, "b-r"}};

using ImageSet = std::array<Image, std::size(places)>;

// The constructor mustn't call widthOf or heightOf, as these go through images(), whose static
// object is still being built then.
struct HandleImages {
    HandleImages() {
        for (size_t i = 0; i < std::size(places); ++i) {
            loadBrandingIcon(wxString("handle_size_") + places[i].name + ".png", size[i]);
            loadBrandingIcon(wxString("handle_crop_") + places[i].name + ".png", crop[i]);
        }
        loadBrandingIcon("handle_rotate.png", rotate);
        loadBrandingIcon("handle_rotate_topmost.png", rotateTopmost);
    }
    const int scale = getIconScale();
    ImageSet size, crop;
    Image rotate, rotateTopmost;
};

// Loaded at the first call and kept until the program ends, which is why a Handle may hold a plain
// pointer to an image.
const HandleImages& images() {
    static const HandleImages loaded;
    return loaded;
}

// Icons are loaded at the screen's scale, so an image 24 pixels wide at scale 2 counts as 12.
int widthOf(const Image& image) {
    return image.width() / images().scale;
}

int heightOf(const Image& image) {
    return image.height() / images().scale;
}

OvRect placeAt(double x, double y, const Image& image) {
    return OvRect(x, y, widthOf(image), heightOf(image));
}

/// The shorter side has no room for three handles: those of the bottom row, or of the left column.
bool isTooSmallForMiddleHandles(const OvRect& rect, const ImageSet& set) {
    // Fractions are dropped first. With images 10 wide, an upright or square rectangle of 29.9
    // counts as 29 and is too small, while 30 has room for all three.
    const int width = int(rect.w), height = int(rect.h);
    return height >= width ? width < widthOf(set[5]) + widthOf(set[6]) + widthOf(set[7])
                           : height < heightOf(set[0]) + heightOf(set[3]) + heightOf(set[5]);
}

/// A handle along one side of its rectangle: where its image begins, and its zone.
struct Along {
    double image, from, to;
};

enum class End { first, middle, last };

// A handle that names neither the left nor the right edge sits in the middle column.
End columnOf(Edges handle) {
    return has(handle, left) ? End::first : has(handle, right) ? End::last : End::middle;
}

End rowOf(Edges handle) {
    return has(handle, top) ? End::first : has(handle, bottom) ? End::last : End::middle;
}

/// How far the zones that size an object reach into it, from the left and from the top.
constexpr double reachRight = 4, reachDown = 2;

// For a start of 100, a length of 50 and a reach of 4, the first image begins at 90 with a zone
// from 90 to 104. The middle one begins at 120 with a zone from 121 to 133. The last begins at
// 150, or 149 for a corner, with a zone from 151 to 163.
Along outside(End end, double start, double length, bool isCorner, double reachIn) {
    const double first = std::floor(start), inner = std::floor(length) - 1;
    if (end == End::first) return {start - 10, first - 10, first + reachIn};
    if (end == End::last) return {start + length - (isCorner ? 1 : 0), first + inner + 2, first + inner + 14};
    const double half = first + std::trunc(inner / 2);
    return {start + length / 2 - 5, half - 3, half + 9};
}

/// Drawn where the zones around it, which come first, don't reach.
Along inside(End end, double start, double length, bool isCorner, double reachIn) {
    const double first = std::floor(start), inner = std::floor(length) - 1;
    if (end == End::first) return {start + reachIn, first + 1, first + 16};
    if (end == End::last) return {start + length - (isCorner ? 16 : 12), first + inner - 15, first + inner};
    const double half = first + std::trunc(inner / 2);
    return {start + length / 2 - 9, half - 9, half + 10};
}

// The image must outlive the handle, which keeps its address. Those from images() do.
Handle makeHandle(Hit::Kind kind, Edges edges, const Image& image, const Along& x, const Along& y) {
    return {kind,
            edges,
            &image,
            placeAt(x.image, y.image, image),
            {x.from, y.from, x.to - x.from, y.to - y.from}};
}

template <class Accepts>
void placeAround(std::vector<Handle>& handles, Hit::Kind kind, const OvRect& rect, const ImageSet& set,
                 bool cornersOnly, Accepts accepts) {
    for (size_t i = 0; i < set.size(); ++i) {
        const Edges edges = places[i].edges;
        // Two separate reasons leave a handle out: there is no room for those in the middle, or
        // the object refuses that edge.
        if ((cornersOnly && !isCorner(edges)) || !accepts(edges)) continue;
        handles.push_back(makeHandle(kind, edges, set[i],
                                     outside(columnOf(edges), rect.x, rect.w, isCorner(edges), reachRight),
                                     outside(rowOf(edges), rect.y, rect.h, isCorner(edges), reachDown)));
    }
}

void placeCropHandles(std::vector<Handle>& handles, const OvRect& rect) {
    constexpr double smallest = 25;
    // The rectangle is in pixels already, so a small photo can lose its crop handles when the user
    // zooms out and get them back when zooming in.
    if (!(rect.w >= smallest && rect.h >= smallest)) return;
    const ImageSet& set = images().crop;
    const bool cornersOnly = isTooSmallForMiddleHandles(rect, set);
    for (size_t i = 0; i < set.size(); ++i) {
        const Edges edges = places[i].edges;
        if (cornersOnly && !isCorner(edges)) continue;
        handles.push_back(makeHandle(Hit::Kind::cropHandle, edges, set[i],
                                     inside(columnOf(edges), rect.x, rect.w, isCorner(edges), reachRight),
                                     inside(rowOf(edges), rect.y, rect.h, isCorner(edges), reachDown)));
    }
}

}  // namespace

const OvPageObject* getObjectWithHandles(const EditedSpread& spread, int page) {
    const IndexSet& selection = spread.getSelection(page);
    // The set holds exactly one index here, so its last is the selected object.
    const OvPageObject* object = selection.size() == 1 ? spread.getObject(page, selection.last()) : nullptr;
    if (!object || object->isBackground() || isExactly<PageObjects::SpineText>(*object)) return nullptr;
    // The check above saw this page only; this one asks about the whole spread.
    return isSingleObjectSelected(spread) ? object : nullptr;
}

std::vector<Handle> placeHandles(const OvPageObject& object, const PageView& page) {
    std::vector<Handle> handles;
    const OvRect framed = page.toPixels(object.getFramedRect());
    // Text keeps its middle handles however small it gets; other objects are left with corners.
    // The resize handles go into the list before those for the crop.
    placeAround(handles, Hit::Kind::resizeHandle, framed, images().size,
                !isExactly<OvText>(object) && isTooSmallForMiddleHandles(framed, images().size),
                [&](Edges handle) { return object.canResizeWithHandle(handle); });
    if (!object.canCrop()) return handles;
    const auto* picture = dynamic_cast<const OvPicture*>(&object);
    // With such a frame the handles go around the whole stored photo, not inside the visible part,
    // and the object decides which of them it allows.
    if (picture && picture->hasKritterFrame()) {
        const OvRect photo = page.toPixels(object.getStoredRect());
        placeAround(handles, Hit::Kind::photoHandle, photo, images().crop,
                    isTooSmallForMiddleHandles(photo, images().crop),
                    [&](Edges handle) { return object.canUsePhotoHandle(handle); });
    } else {
        placeCropHandles(handles, page.toPixels(object.getRect()));
    }
    return handles;
}

// The pivot is the middle of the object's rectangle, and the zone lies above it: for a pivot at
// 200, 300 it spans 193 to 207 across and 222 to 238 down. An image 100 high begins at 250,
// centred on the pivot, but at 207 for the topmost object, so that it ends 7 below the pivot. The
// zone is the same for both.
Handle placeRotateHandle(const OvPageObject& object, const PageView& page, bool topmost) {
    constexpr int below = 7;  // of the topmost object's handle, under the middle
    const Image& image = topmost ? images().rotateTopmost : images().rotate;
    const Point pivot = page.toPixel(centreOf(object.getRect()));
    return {Hit::Kind::rotateHandle,
            none,
            &image,
            placeAt(pivot.x - widthOf(image) / 2,
                    pivot.y - (topmost ? heightOf(image) - below : heightOf(image) / 2), image),
            {pivot.x - 7, pivot.y - 78, 14, 16}};
}

}  // namespace Ov
