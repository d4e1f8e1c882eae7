// Photos over both pages of the spread shown, after what is selected has been moved, turned or spread out.
// The canvases' selections follow by themselves when other halves come and go.
#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/ovpage.h"

namespace Ov {

namespace {

// Pointers are returned because indices may shift while objects are being spanned or separated.
// The list is a copy, so callers can change the page while going through it.
std::vector<OvPageObject*> selectedObjects(const Canvas& canvas) {
    std::vector<OvPageObject*> objects;
    for (const int index : canvas.getSelection()) objects.push_back(canvas.getObject(index));
    return objects;
}

// The object must be on this canvas, as the search ends only at a match.
int indexOf(const Canvas& canvas, const OvPageObject* object) {
    int index = 0;
    while (canvas.getObject(index) != object) ++index;
    return index;
}

// The index is looked up just before the call, so that earlier changes to the page's list don't
// matter.
void unspan(const Canvas& canvas, const OvPageObject* object) {
    windowDocument()->unSpanPicture(canvas.getPageIndex(), indexOf(canvas, object), true);
}

}  // namespace

void CanvasPanel::spanSelectionInSpread() {
    if (!isCurrentPageSpread()) return;
    struct Spanned {
        Canvas* partnerCanvas;
        const OvPageObject* object;
    };
    // Candidates from both pages are gathered before any is spanned. Otherwise the halves added to
    // the second page could mix with the selection still to be read there.
    std::vector<Spanned> spanned;
    for (Canvas* canvas : getShownCanvases()) {
        for (OvPageObject* object : selectedObjects(*canvas)) {
            // Objects that already span are left out, so a second call adds no further halves for
            // them.
            if (object->canSpan() && object->getSpan().direction == SpanRecord::none)
                spanned.push_back({getFacingCanvas(canvas), object});
        }
    }
    for (const auto& [partnerCanvas, object] : spanned) {
        // The record holds the canvas of the new half; the object's own canvas is the one facing
        // it.
        const Canvas* canvas = getFacingCanvas(partnerCanvas);
        windowDocument()->spanObject(canvas->getPageIndex(), indexOf(*canvas, object), false, false);
    }
    // Each new half may have moved others up.
    for (const auto& [partnerCanvas, object] : spanned)
        partnerCanvas->selectIndex(object->getSpan().pointsToIndex);
}

void CanvasPanel::unspanObjectsOffGutter() {
    if (!isCurrentPageSpread()) return;
    for (const Canvas* canvas : getShownCanvases()) {
        const OvRect page = windowDocument()->getPageRectRelative(canvas->getPageIndex());
        for (const OvPageObject* object : selectedObjects(*canvas)) {
            const OvRect bounds = object->getBoundsAt({});
            // An object is off the gutter when its bounds, as turned, end before the inner edge of
            // its page. On a left page from 0 to 200, one from 150 to 190 is separated, while one
            // from 150 to 210 goes on spanning. On the right page the start of the bounds is
            // compared instead.
            const bool isOff =
                canvas == m_leftCanvas ? bounds.x + bounds.w <= page.x + page.w : bounds.x >= page.x;
            if (isOff && object->getSpan().direction != SpanRecord::none) unspan(*canvas, object);
        }
    }
}

void CanvasPanel::unspanRightwardSelection() {
    for (Canvas* canvas : getShownCanvases()) {
        for (const OvPageObject* object : selectedObjects(*canvas)) {
            // Only the half that points right is acted on here; separating is done once for a
            // pair.
            if (object->getSpan().direction == SpanRecord::right) unspan(*canvas, object);
        }
        // The selection is read again after the separating, since indices may have changed.
        // Whatever still spans to the left is dropped from it.
        IndexSet kept;
        for (const int index : canvas->getSelection()) {
            if (canvas->getObject(index)->getSpan().direction != SpanRecord::left) kept.insert(index);
        }
        canvas->setSelection(kept, true);
    }
}

}  // namespace Ov
