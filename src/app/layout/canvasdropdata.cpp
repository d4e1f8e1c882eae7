/*
 * Turns drags from the side panels into marks on the canvas, and drops into editing commands.
 * Feedback and drop take the same path: the pointer is converted to the panel's pixels, accepts()
 * decides, and placePhoto() finds where a photo lies, so that it lands where its outline was.
 * Between the two, the object keeps the snapping lines and the state of the Alt key. addToPage()
 * does without a pointer and works on the spread's current page.
 */
#include "app/layout/canvasdropdata.h"

#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "app/layout/draggeditems.h"
#include "app/layout/selectionmarks.h"
#include "engine/commands/dropactions.h"
#include "engine/editing/drags/hittest.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/settings/appsettings.h"
#include "engine/values/rects.h"

namespace Ov {

CanvasDropData::CanvasDropData(CanvasPanel& panel, Canvas& canvas)
    : LibraryDropData(canvasDropFormat), m_panel(panel), m_canvas(canvas) {}

Point CanvasDropData::toPixel(const wxPoint& point) const {
    // The point counts from the canvas's corner, page views from the panel's. With the canvas at
    // (300, 40), (10, 5) becomes (310, 45).
    const wxPoint pixel = point + m_canvas.GetPosition();
    return {double(pixel.x), double(pixel.y)};
}

const OvPageObject* CanvasDropData::getObjectAt(const Point& pixel) const {
    return m_canvas.getObject(objectAt(m_panel.getSpread(), m_canvas.getView(), pixel));
}

bool CanvasDropData::accepts(const DraggedItems& items, const Point& pixel) const {
    const bool isOnPage = m_canvas.getView().contains(pixel);
    switch (items.kind) {
        case CanvasDropKind::photos: {
            if (!isOnPage || items.pictures.isEmpty()) return false;
            // Without the document's lock any spot on the page will do. With it, a photo must land
            // on an object that allows replacing.
            if (!m_panel.getSpread().getDocument().lockAddPhotoToPage) return true;
            const OvPageObject* object = getObjectAt(pixel);
            return object && !object->lockReplaceMode;
        }
        case CanvasDropKind::pageTemplate:
            // Taken beside the page as well, since the spot isn't looked at.
            return true;
        case CanvasDropKind::frame: {
            const OvPageObject* object = getObjectAt(pixel);
            return object && object->canAddOrDeleteFrame();
        }
        case CanvasDropKind::aceLayout:
            return m_canvas.isCurrent();
        case CanvasDropKind::mediaItems:
            return isOnPage;
    }
    return false;
}

// ---- While the pointer is over the page

wxDragResult CanvasDropData::dragFeedback(const DraggedItems& items, const wxPoint& point) {
    const Point pixel = toPixel(point);
    const bool isAccepted = accepts(items, pixel);
    MarkList marks;
    if (isAccepted && items.kind == CanvasDropKind::photos) {
        markPhotos(items, pixel, marks);
    } else if (isAccepted && (items.kind == CanvasDropKind::frame || items.highlightsFrameTargets)) {
        // Asked again because items that merely highlight frame targets may have been accepted
        // where there is no object, or one that takes no frame.
        const OvPageObject* object = getObjectAt(pixel);
        if (object && object->canAddOrDeleteFrame())
            markObjectHighlight(marks, m_panel.getSpread(), m_panel.getPageViews(), m_canvas.getPageIndex(),
                                *object);
    } else if (isAccepted && items.outline) {
        // The outline is centred on the pointer and only its size is used: at x = 100 a width of
        // 60 starts at 70.
        const Point centre = m_canvas.getView().toPage(pixel);
        const OvRect& size = items.outline->rect;
        markOutline({centre.x - size.w / 2, centre.y - size.h / 2, size.w, size.h},
                    items.outline->isBackground, marks);
    }
    // Replaces the marks of the previous move. Over a spot that refuses the items the list is
    // empty, so the old marks vanish.
    m_panel.setDropFeedback(std::move(marks));
    return isAccepted ? wxDragCopy : wxDragNone;
}

void CanvasDropData::markPhotos(const DraggedItems& items, const Point& pixel, MarkList& marks) {
    EditedSpread& spread = m_panel.getSpread();
    spread.clearSelection();
    // Kept for handleDrop(), which goes by what was last shown and not by the key at that moment.
    m_isAltDrag = isAltDrag();
    spread.setAltDrag(m_isAltDrag);
    const OvPageObject& first = *items.pictures.getObject(0);
    markOutline(placePhoto(first, pixel, marks), first.isBackground(), marks);
    // A background replaces no single object; handleDrop() passes -1 for the same reason.
    if (first.isBackground()) return;
    if (const OvPageObject* target =
            m_canvas.getObject(replaceTargetAt(spread, m_canvas.getView(), pixel, false)))
        markObjectHighlight(marks, spread, m_panel.getPageViews(), m_canvas.getPageIndex(), *target);
}

OvRect CanvasDropData::placePhoto(const OvPageObject& picture, const Point& pixel, MarkList& marks) {
    const OvRect rect = getDroppedRect(picture, m_canvas.getView().toPage(pixel));
    if (picture.isBackground() || !AppSettings::getInstance().getSnapDraggingState()) return rect;
    // Built at the first move that needs them and reused until the drag leaves or drops, so moves
    // in between don't gather them again.
    if (!m_lines) m_lines.emplace(m_panel.getSpread(), m_panel.isShowingGuides(), true);
    const SnapLines::Snapped snapped =
        m_lines->snapToGuides(m_canvas.getPageIndex(), rect, m_canvas.getZoom());
    // Either direction may have found no line, and then nothing is marked for it.
    for (const auto& line : {snapped.vertical, snapped.horizontal}) {
        if (line) markSnappedLine(marks, m_panel.getPageViews(), *line);
    }
    // Snapping shifts the photo but never resizes it.
    return {snapped.x, snapped.y, rect.w, rect.h};
}

void CanvasDropData::markOutline(const OvRect& rect, bool isBackground, MarkList& marks) const {
    if (isBackground) markPageHighlight(marks, m_panel.getSpread(), m_canvas.getView());
    marks.addBox({}, m_canvas.getView().toPixels(rect));
}

void CanvasDropData::clearFeedback() {
    // The next drag must gather lines anew, as the spread may have changed by then.
    m_lines.reset();
    m_panel.getSpread().setAltDrag(false);  // the drag may end elsewhere
    m_panel.setDropFeedback({});
}

// ---- The drop

void CanvasDropData::handleDrop(const DraggedItems& items, const wxPoint& point) {
    const Point pixel = toPixel(point);
    // The same test as during the drag, so a drop on a refused spot changes nothing.
    if (!accepts(items, pixel)) return;
    m_panel.activate(m_canvas.getPageIndex());  // before the command, whose undo leads back to its page
    EditedSpread& spread = m_panel.getSpread();
    const PageView view = m_canvas.getView();
    const int page = view.getPageIndex();
    if (items.kind == CanvasDropKind::photos) {
        // placePhoto() wants a list for its marks; here only the position counts and the list is
        // thrown away.
        MarkList unseen;
        const OvPageObject& first = *items.pictures.getObject(0);
        const Point centre = centreOf(placePhoto(first, pixel, unseen));  // where its outline was
        m_lines.reset();
        // Set again because clearFeedback() turns it off, while the remembered state outlasts that
        // call.
        spread.setAltDrag(m_isAltDrag);
        dropPhotos(spread, page, items.pictures, centre,
                   first.isBackground() ? -1 : replaceTargetAt(spread, view, pixel, false));
        if (items.areBackgrounds) selectBackgrounds(spread, page);
        spread.setAltDrag(false);
    } else if (items.kind == CanvasDropKind::frame && items.frameType) {
        dropFrame(spread, page, objectAt(spread, view, pixel), *items.frameType);
    } else if (items.drop) {
        // Reached by the other kinds, and by a frame that comes without a frame type. The action
        // gets the spot in page coordinates and the object under the pointer.
        items.drop({spread, page, view.toPage(pixel), objectAt(spread, view, pixel)});
    }
    m_panel.refreshCanvases();
    m_panel.SetFocus();
}

void addToPage(EditedSpread& spread, const DraggedItems& items) {
    const int page = spread.getCurrentPageIndex();
    const OvPageObject* first = items.pictures.isEmpty() ? nullptr : items.pictures.getObject(0);
    if (items.kind == CanvasDropKind::photos) {
        if (first) addPhotos(spread, page, items.pictures);
        if (items.areBackgrounds) selectBackgrounds(spread, page);
    } else if (items.drop) {
        const IndexSet selected = spread.getSelection().getIndexSet(page);
        const Point place = first ? getPlaceForNext(spread, page, *first) : Point();
        // The first selected object stands in for the one under the pointer, and -1 says that
        // nothing is selected.
        items.drop({spread, page, place, selected.empty() ? -1 : *selected.begin()});
    }
}

}  // namespace Ov
