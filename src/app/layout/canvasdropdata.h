#pragma once

#include <optional>

#include "app/layout/librarydroptarget.h"
#include "engine/editing/snaplines.h"
#include "engine/values/point.h"

class OvPageObject;

namespace Ov {

class Canvas;
class CanvasPanel;
class MarkList;

/// What a canvas does with the drags from the side panels: it shows where they would land, and drops them.
class CanvasDropData : public LibraryDropData {
public:
    CanvasDropData(CanvasPanel& panel, Canvas& canvas);

    wxDragResult dragFeedback(const DraggedItems& items, const wxPoint& point) override;
    void clearFeedback() override;
    void handleDrop(const DraggedItems& items, const wxPoint& point) override;

private:
    Point toPixel(const wxPoint& point) const;
    const OvPageObject* getObjectAt(const Point& pixel) const;
    bool accepts(const DraggedItems& items, const Point& pixel) const;
    /// Where a photo comes to lie, held by the lines near it; those are marked.
    OvRect placePhoto(const OvPageObject& picture, const Point& pixel, MarkList& marks);
    void markPhotos(const DraggedItems& items, const Point& pixel, MarkList& marks);
    void markOutline(const OvRect& rect, bool isBackground, MarkList& marks) const;

    CanvasPanel& m_panel;
    Canvas& m_canvas;
    std::optional<SnapLines> m_lines;  // while a photo is over the page
    bool m_isAltDrag = false;          // as the last feedback showed it
};

/// Onto the current page, without a pointer: near its middle, or into its first empty place for a photo. A
/// frame goes to the selected object.
void addToPage(EditedSpread& spread, const DraggedItems& items);

}  // namespace Ov
