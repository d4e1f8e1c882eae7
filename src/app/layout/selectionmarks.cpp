/*
 * Turns the selection, a highlighted object or page and a snapped line into marks, which are
 * appended to a MarkList. For each page, markSelection goes through the selected objects and has a
 * short-lived ObjectMarks add the place, the outline and the handles of each. Objects count in the
 * units of their page, and the PageView converts them to pixels. The facing page matters twice: a
 * spanned object is marked as such on a spread, and one that is cut off at the gutter keeps its
 * outline while it is moved.
 */
#include "app/layout/selectionmarks.h"

#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/editing/drags/handles.h"
#include "engine/editing/snaplines.h"
#include "engine/editing/spans.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/translate.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

using Layer = Mark::Layer;

constexpr Surface::Pen redPen{{255, 0, 0}, 1};
constexpr Surface::Pen greenPen{{0, 255, 0}, 1};
constexpr Surface::Pen bluePen{{0, 0, 255}, 1};
constexpr Surface::Pen highlightPen{{154, 176, 228}, 5};
constexpr Surface::Pen guideFeedbackPen{{0, 255, 0}, 1, Surface::Line::dotted};

/// What a background covers, as objects count.
OvRect getBackgroundRect(const OvDoc& document, int page) {
    constexpr double flap = 3;  // millimetres of a flap that count as cover
    OvRect rect = document.getPageRectNoFlapRelative(page);
    if (page > 0) return withoutOverlap(document, page, rect);
    if (document.getDocType().hasCoverFlaps()) {
        rect.w += flap;
        // The left edge moves out while the right one stays: x 0 and w 200 become x -3 and w 203.
        // Page 0 only grows to the right.
        if (page < 0) rect.x -= flap;
    }
    return rect;
}

/// What may not span is painted by its own page alone: beyond the gutter only an outline shows where it is.
bool isCutOffAtGutter(const OvDoc& document, int page, const OvPageObject& object) {
    if (isSpanned(object) || object.isBackground()) return false;
    const OvRect bounds = object.getBoundsAt({});
    const double gutter = gutterOn(document, page);
    // A left page ends at the gutter and a right one begins there. With the gutter at 200, x 150
    // and w 60 reach 210 on a left page and are cut off; bounds that only touch the gutter are
    // not.
    return document.isLeftPage(page) ? bounds.x + bounds.w > gutter : bounds.x < gutter;
}

/// The marks of one selected object.
class ObjectMarks {
public:
    // Keeps references to the list, the page and the object, so it must not outlive them.
    ObjectMarks(MarkList& marks, const PageView& page, const PlacedObject& placed, bool isSpread)
        : m_marks(marks),
          m_page(page),
          m_object(*placed.object),
          m_index(placed.index),
          m_isSpread(isSpread) {}

    /// So that it is painted anew where it was and where it is.
    void addPlace(bool withCroppedOffPart) {
        CanvasDibRenderer& renderer = m_page.getRenderer();
        const OvRect page = m_page.getArea();
        for (const OvRect& area : {renderer.getBodyArea(m_object, withCroppedOffPart),
                                   renderer.getSignArea(m_object), renderer.getTextArea(m_object, false)}) {
            // The areas count in pixels from the page's corner, which is added only after
            // clipping. On a page 600 wide, x -20 and w 100 leave 0 to 80.
            const double left = std::max(area.x, 0.0), right = std::min(area.x + area.w, page.w);
            const double top = std::max(area.y, 0.0), bottom = std::min(area.y + area.h, page.h);
            // An area that is empty or wholly off the page leaves no mark.
            if (!(left < right && top < bottom)) continue;
            m_marks.push_back({.shape = Mark::Shape::object,
                               .style = style({}, Layer::overObjects),
                               .rect = {page.x + left, page.y + top, right - left, bottom - top},
                               .angle = m_object.getRotation(),
                               .pivot = {m_object.getRect().w, m_object.getRect().h},
                               .photo = m_object.getStoredRect()});
        }
    }

    void addOutline(const OvDoc& document) {
        // The outline of a product's slot would vanish below what is drawn later.
        const bool isSlot = isCalendarCell(m_object.getObjectType());
        const Layer layer = isSlot ? Layer::afterText : Layer::afterPhoto;
        if (m_object.isBackground()) {
            // A background has this one box and neither a red outline nor a caption hint.
            return m_marks.addBox(style(bluePen, layer),
                                  m_page.toPixels(getBackgroundRect(document, m_page.getPageIndex())));
        }
        // Red follows the crop outline of whatever has no text or can't be moved. Movable objects
        // with text go on to the blue box below.
        if (!m_object.canHaveText() || m_object.isMovable())
            m_marks.addPolygon(style(redPen, layer), m_page, m_object.getCropOutline());
        if (!m_object.canHaveText() || !m_object.isMovable()) return;
        const OvRect box = m_page.toPixels(m_object.getBoundingRect());
        // Only a plain OvPicture invites a caption, not a class derived from it, and only while
        // its text is empty and unlocked.
        if (isExactly<OvPicture>(m_object) && m_object.getText().empty() && !m_object.lockText) {
            const OvRect page = m_page.getArea();
            // On a page that ends at 800, a box at 799.5 fails, since 800.5 is past the end. It
            // then gets no blue box either.
            const bool hasPixelOnPage = box.y + 1 <= page.y + page.h;  // only there a double click begins one
            if (hasPixelOnPage) addCaptionHint(style(bluePen, layer), box);
        } else {
            m_marks.addBox(style(bluePen, layer), box);
        }
    }

    void addFrameAndHandles() {
        const Mark::Style green = style(greenPen, Layer::overObjects);
        m_marks.addPolygon(green, m_page, m_object.getFrameAreaOutline());
        const auto* picture = dynamic_cast<const OvPicture*>(&m_object);
        // Such a picture has two green outlines, this one besides that of its frame area.
        if (picture && picture->canCrop() && picture->hasKritterFrame())
            m_marks.addPolygon(green, m_page, m_object.getOutline());
        for (const Handle& handle : placeHandles(m_object, m_page)) addHandle(handle);
    }

    void addHandle(const Handle& handle) {
        // Without a usable image the handle is left out, and the others are still added.
        if (!handle.image->isOk()) return;
        // The object's rotation and its centre go along, not the handle's own centre, so that the
        // handle turns with the object.
        m_marks.push_back({Mark::Shape::image, style({}, Layer::overObjects), handle.place, handle.image,
                           m_object.getRotation(), m_page.toPixel(centreOf(m_object.getRect()))});
    }

private:
    Mark::Style style(const Surface::Pen& pen, Layer layer) const {
        // The last field is true only when more than one page is shown and the object spans them.
        return {pen, layer, m_page.getPageIndex(), m_index, m_isSpread && isSpanned(m_object)};
    }

    void addCaptionHint(const Mark::Style& style, const OvRect& box) {
        constexpr int margin = 2;
        DibOffscreenBuffer& buffer = m_page.getRenderer().getBuffer();
        // Comes before the measuring, because the extents depend on the style that is set in the
        // buffer.
        setLabelStyle(buffer);
        wxString text;
        DibOffscreenBuffer::TextExtent extent;
        // From the longest to the shortest, stopping at the first that fits. If none does, text
        // and extent keep those of the last, the three dots.
        for (const char* hint :
             {"Double-click here to enter a caption...", "Double-click to enter a caption...",
              "Enter a caption...", "Caption...", "..."}) {
            text = translate(hint);
            extent = buffer.getTextExtent(text);
            if (extent.width <= int(box.w)) break;
        }
        // As wide as the object's box but only as high as the hint: letters 12 high give 12 + 2 *
        // 2 = 16.
        m_marks.addBox(style, OvRect(box.x, box.y, box.w, extent.height + 2 * margin));
        // Set against the right edge: a box at x 100 with w 200 and a hint 150 wide give 100 + 200
        // - 150 - 2 = 148.
        const OvRect place(box.x + box.w - extent.width - margin, box.y + margin, extent.width,
                           extent.height);
        // The light grey letters couldn't be read on a light or busy background.
        Mark::Style ground = style;
        ground.pen = {.colour = {43, 58, 71}};
        m_marks.push_back({.shape = Mark::Shape::plate, .style = ground, .rect = place});
        m_marks.push_back({.shape = Mark::Shape::label, .style = style, .rect = place, .text = text});
    }

    MarkList& m_marks;
    const PageView& m_page;
    const OvPageObject& m_object;
    const int m_index;
    const bool m_isSpread;
};

}  // namespace

void markSelection(MarkList& marks, const EditedSpread& spread, const PageViews& pages, bool isMoved) {
    for (const PageView& page : pages) {
        const int pageIndex = page.getPageIndex();
        // Null while objects are moved, which also tells addPlace to leave out the cropped-off
        // part.
        const OvPageObject* withHandles = isMoved ? nullptr : getObjectWithHandles(spread, pageIndex);
        for (const PlacedObject& placed : spread.getSelected(pageIndex)) {
            const OvPageObject& object = *placed.object;
            ObjectMarks ofObject(marks, page, placed, pages.size() > 1);
            // Comes before the test for visibility, so that an object which isn't visible still
            // has its place marked.
            ofObject.addPlace(withHandles);
            if (!page.getRenderer().isObjectVisible(object)) continue;
            // While moving, an object passes only if it is cut off at the gutter and a facing page
            // is shown.
            if (isMoved && !(pages.size() > 1 && isCutOffAtGutter(spread.getDocument(), pageIndex, object)))
                continue;
            ofObject.addOutline(spread.getDocument());
            if (isMoved) continue;
            if (withHandles) ofObject.addFrameAndHandles();
            // Doesn't depend on withHandles: every visible selected object that can rotate gets
            // this handle, and the flag tells which is the last in the page's selection.
            if (object.canRotate())
                ofObject.addHandle(
                    placeRotateHandle(object, page, placed.index == spread.getSelection(pageIndex).last()));
        }
    }
}

void markObjectHighlight(MarkList& marks, const EditedSpread& spread, const PageViews& pages, int page,
                         const OvPageObject& object) {
    const OvPageObject* partner = spread.getDocument().getSpanPartnerOf(page, object);
    for (const PageView& view : pages) {
        // The object itself on its own page, its partner on the other. Without a partner the other
        // page stays unmarked.
        const OvPageObject* half = view.getPageIndex() == page ? &object : partner;
        if (!half) continue;
        if (half->isBackground()) {
            markPageHighlight(marks, spread, view);
        } else {
            // The highlight stands for no entry in the page's list of objects, hence -1 as the
            // index.
            marks.addPolygon({highlightPen, Layer::overObjects, view.getPageIndex(), -1, true}, view,
                             half->getCropOutline());
        }
    }
}

void markPageHighlight(MarkList& marks, const EditedSpread& spread, const PageView& page) {
    // The same rectangle as a selected background's outline, with the strip of flap on a cover
    // that has flaps.
    marks.addBox({highlightPen, Layer::overObjects},
                 page.toPixels(getBackgroundRect(spread.getDocument(), page.getPageIndex())));
}

void markSnappedLine(MarkList& marks, const PageViews& pages, const CanvasGuide& line) {
    for (const PageView& page : pages) {
        const OvRect area = page.getArea();
        // The position fills both coordinates, so that either can be read below: y for a
        // horizontal line, x for a vertical one.
        const Point at = page.toPixel({line.position, line.position});
        if (line.horizontal) {
            marks.addLine({guideFeedbackPen}, {area.x, at.y}, {area.x + area.w, at.y});
        } else if (line.page == page.getPageIndex()) {
            marks.addLine({guideFeedbackPen}, {at.x, area.y}, {at.x, area.y + area.h});
        }
    }
}

}  // namespace Ov
