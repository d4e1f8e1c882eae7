/*
 * Turns a hit into the cursor and tooltip shown for it. describeHover first looks into a table of
 * kinds whose feedback is the same for any object; the rest depends on the object hit, or on the
 * area of the page when there is none. Sizing cursors follow the rotation of the object, and texts
 * too small to read are repeated in the tooltip. isInUnsafeArea supplies the margin warning, and
 * can be asked on its own.
 */
#include "engine/editing/drags/hover.h"

#include <algorithm>
#include <cmath>

#include "engine/editing/editedspread.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/settings/translate.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

using Cursor = HoverFeedback::Cursor;
using Kind = Hit::Kind;

/// Where the feedback doesn't depend on the object.
constexpr struct {
    // The texts are kept untranslated, as the table is constant; describeHover translates them
    // when they are shown. A null stands for no tooltip.
    Kind kind;
    Cursor cursor;
    const char* toolTip;
} fixedFeedback[] = {
    {Kind::cropHandle, Cursor::cross, "Crop photo"},
    {Kind::rotateHandle, Cursor::rotate, "Drag to rotate"},
    {Kind::croppedArea, Cursor::hand, "Drag to change cropping"},
    {Kind::frameBorder, Cursor::standard, "Drag to move"},
    {Kind::horizontalGuide, Cursor::northSouth, nullptr},
    {Kind::verticalGuide, Cursor::westEast, nullptr},
    {Kind::lowResolutionIcon, Cursor::standard,
     "This image may be too large for good quality print. For best results, shrink it until this icon "
     "disappears."},
    {Kind::cutPhotoIcon, Cursor::standard,
     "A part of this photo is missing from its file. Copy the file anew from where it came."},
    {Kind::edgeWarningIcon, Cursor::standard,
     "The edge of this photo is too close to the page edge. Move it further on or off the page until this "
     "icon disappears."},
    {Kind::captionWarningIcon, Cursor::standard,
     "The words below this photo may be cut off, or lie on another photo. Make the photo smaller, move it "
     "away or write fewer words until this icon disappears."},
    {Kind::enhanceIcon, Cursor::standard,
     "Auto Enhance is enabled for this Photo. Use the Tools panel if you wish to turn it off."},
};

/// Along the direction in which the handle lies on the screen.
Cursor sizingCursor(Edges handle, double rotation) {
    using enum Edges;
    // A corner handle has both a row and a column, one in the middle of a side has 0 for the
    // other.
    const int row = has(handle, top) ? -1 : has(handle, bottom) ? 1 : 0;
    const int column = has(handle, left) ? -1 : has(handle, right) ? 1 : 0;
    // Equal signs mean top left or bottom right, which share a cursor: bottom right is row 1,
    // column 1, and so 3.
    const int eighths = column == 0 ? 0 : row == 0 ? 2 : row == column ? 3 : 1;  // clockwise from upright
    constexpr Cursor cursors[] = {Cursor::northSouth, Cursor::northEastSouthWest, Cursor::westEast,
                                  Cursor::northWestSouthEast};
    // Rotation is rounded to steps of 45 degrees, each of which moves on by one cursor. After four
    // steps the double arrow looks the same again, hence the mask, which also suits negative
    // turns: a top handle at -90 gives -2 & 3 = 2, west to east.
    return cursors[(eighths + std::lround(rotation / 45)) & 3];
}

/// What is too small to be read on the screen can be read here.
wxString textToolTip(const OvPageObject& object) {
    constexpr int readableSize = 10;
    constexpr size_t longest = 25;
    const wxString text = object.getText();
    // Captions of photos are shown in full, whatever their size.
    if (object.isPicture() && !text.empty()) return text;
    if (text.empty() || int(object.getTextStyle().getStyle().toOvFont().pointSize) >= readableSize)
        return translate("Double-click to edit text");
    if (text.length() <= longest) return text;
    // Line breaks don't count towards the limit: with two among the first 25 characters, 27 are
    // kept.
    return text.Left(longest + text.Left(longest).Freq('\n')) + "...";
}

wxString areaHint(const EditedSpread& spread, const PageView& page, const Point& pixel) {
    // The margin warning goes first; only inside the margins of the cover, page 0, is there room
    // for the hint about its background.
    if (isInUnsafeArea(spread, page, pixel))
        return translate("Avoid placing text or important parts of photos in this area");
    if (!page.contains(pixel) || page.getPageIndex() > 0 ||
        spread.getDocument().getDocType().disablesCoverBackgroundButton())
        return {};
    return translate("Double-click to set cover background colour");
}

}  // namespace

// The order matters: kinds in the table, such as guides, may have no object, and are answered
// before one is looked up. After body and text only the handles for sizing an object or its photo
// are left, and these need its rotation.
HoverFeedback describeHover(const EditedSpread& spread, const PageViews& pages, const Point& pixel,
                            const Hit& hit) {
    for (const auto& fixed : fixedFeedback) {
        if (fixed.kind == hit.kind)
            return {fixed.cursor, fixed.toolTip ? translate(fixed.toolTip) : wxString()};
    }
    const OvPageObject* object = spread.getObject(hit.page, hit.object);
    if (!object) return {Cursor::standard, areaHint(spread, nearestPage(pages, pixel), pixel)};
    if (hit.kind == Kind::body) return {Cursor::standard, object->getToolTip()};
    if (hit.kind == Kind::textArea) return {Cursor::standard, textToolTip(*object)};
    return {sizingCursor(hit.handle, object->getRotation()), object->getScaleCommandName()};
}

// Margin rects are measured from the margin origin, so the point is shifted by it first. On page 0
// what then lies left of 0 is the spine, and never unsafe. Without any margin rects the rest of
// the page is unsafe.
bool isInUnsafeArea(const EditedSpread& spread, const PageView& page, const Point& pixel) {
    const OvDoc& document = spread.getDocument();
    const int pageIndex = page.getPageIndex();
    const Point origin = document.getMarginOrigin(pageIndex);
    Point point = page.toPage(pixel);
    point.offset(origin.x, origin.y);
    const bool isOnSpine = pageIndex == 0 && point.x < 0;
    return page.contains(pixel) && !isOnSpine &&
           std::ranges::none_of(document.getMarginRects(pageIndex),
                                [&](const OvRect& margin) { return isInside(margin, point); });
}

}  // namespace Ov
