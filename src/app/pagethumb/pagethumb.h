#pragma once

#include <wx/bitmap.h>

#include <algorithm>
#include <cstdint>

class wxDC;

namespace Ov {

/// One page in the strip: white until its picture has been drawn.
class PageThumb {
public:
    static constexpr int height = 77;
    static constexpr int margin = 3;
    static constexpr int slotHeight = height + 2 * margin;

    /// As wide as a page of these proportions is.
    static int widthFor(double pageWidth, double pageHeight) {
        return std::max(int(pageWidth * height / pageHeight), 1);
    }

    explicit PageThumb(int width);
    explicit PageThumb(const wxBitmap& picture) : m_bitmap(picture) {}

    int getWidth() const { return int(m_bitmap.GetLogicalWidth()); }
    int getSlotWidth() const { return getWidth() + 2 * margin; }
    /// As fine as the screen.
    const wxBitmap& getBitmap() const { return m_bitmap; }

    /// Another picture is on its way; the present one stays until then.
    void await(std::intptr_t request) { m_awaited = request; }
    bool isAwaiting() const { return m_awaited != 0; }
    /// False when a later picture is awaited, or none.
    bool take(std::intptr_t request, const wxBitmap& picture, bool lacksPhotos);
    /// Photos of the page couldn't be read.
    bool lacksPhotos() const { return m_lacksPhotos; }

    void draw(wxDC& dc, const wxPoint& place, bool isCurrent, int page) const;

private:
    wxBitmap m_bitmap;
    std::intptr_t m_awaited = 0;
    bool m_lacksPhotos = false;
};

}  // namespace Ov
