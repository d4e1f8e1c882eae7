#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "engine/model/page/ovpage.h"
#include "engine/values/frametype.h"
#include "engine/values/ovrect.h"
#include "engine/values/point.h"

class wxWindow;

namespace Ov {

class EditedSpread;

/// The numbers are what the toolkit's drag carries.
enum class CanvasDropKind : int32_t { photos, pageTemplate, frame, aceLayout, mediaItems };

/// Where something has been dropped on the pages.
struct CanvasDrop {
    EditedSpread& spread;
    int page;
    Point point;  // as the page's objects count: spine and back cover are allowed for already
    int object;   // the one under the point, -1 for none
};

/// What the user drags from a grid of the side panels to a page or to the sort view. The toolkit tells a
/// window what comes only with the drop, so it is known beside the toolkit's drag for as long as that runs.
struct DraggedItems {
    CanvasDropKind kind = CanvasDropKind::photos;

    /// Of photos the new pictures, which is all they need: the canvas outlines and adds them. Without any
    /// nothing is dragged. Of media items the objects for the sort view.
    OvPage pictures;
    /// They come from the Backgrounds tab.
    bool areBackgrounds = false;

    /// Of a frame all it needs: the canvas lights up the object under the pointer and frames it.
    std::optional<FrameType> frameType;

    /// Of media items the box that follows the pointer. A background lights up the page.
    struct Outline {
        OvRect rect;
        bool isBackground = false;
    };
    std::optional<Outline> outline;
    /// Of media items with a frame among them: objects that can take one light up.
    bool highlightsFrameTargets = false;

    /// Of templates, automatic layouts and media items: submits their command. Called only for a place that
    /// the kind accepts, and when the toolkit's drag is over, so it may ask questions.
    std::function<void(const CanvasDrop&)> drop;
};

/// Runs the toolkit's drag from this window, towards the view that the main window shows: the pages, or the
/// sort view, which takes photos and media items. Call it from a mouse event with the button down, without
/// holding the capture. True when the items have been dropped, and all that follows from it is done.
bool dragItems(wxWindow* source, const DraggedItems& items);
/// Until `dragItems` returns.
bool isDraggingItems();

}  // namespace Ov
