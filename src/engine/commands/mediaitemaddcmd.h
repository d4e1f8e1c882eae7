#pragma once

#include "engine/commands/canvascmd.h"
#include "engine/media/droppeditemlist.h"
#include "engine/values/point.h"

namespace Ov {

/// Puts embellishments around a point of a page that is shown, or a background behind it, and selects them.
class MediaItemAddCmd : public CanvasCmd {
public:
    /// The point counts as the page's objects do.
    MediaItemAddCmd(EditedSpread& spread, int page, DroppedItemList items, const Point& point)
        : CanvasCmd(spread, Changes::pictures), m_page(page), m_items(std::move(items)), m_point(point) {}

private:
    bool run() override;

    const int m_page;
    const DroppedItemList m_items;
    const Point m_point;
};

}  // namespace Ov
