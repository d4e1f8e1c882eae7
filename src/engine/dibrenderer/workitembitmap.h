#pragma once

#include <wx/bitmap.h>

#include "engine/image/image.h"
#include "engine/work/workitem.h"

namespace Ov {

/// Work that makes the picture of one cell of a grid.
class WorkItemBitmap : public WorkItem {
public:
    /// A cell of -1 comes after the last one.
    WorkItemBitmap(std::intptr_t tag, int width, int height, int cell)
        : WorkItem(tag), cell(cell), m_image(width, height) {}

    /// Whether this one's cell comes before that of another of its kind.
    virtual bool isBefore(const WorkItemBitmap& other) const = 0;

    int getWidth() const { return m_image.width(); }
    int getHeight() const { return m_image.height(); }
    /// Window thread only, once the work is done.
    const wxBitmap& getBitmap();

    const int cell;

protected:
    WorkItemBitmap(const WorkItemBitmap&) = default;

    Image m_image;    // transparent until the work fills it
    int m_scale = 1;  // its pixels for each of the window's, both ways

private:
    wxBitmap m_bitmap;  // made when first asked for
};

}  // namespace Ov
