/*
 * Hands out the mouse cursors for the kinds of hover feedback and keeps each one after its first
 * use. Some come from the toolkit and some from branding pictures. The diagonal arrows are drawn
 * here pixel by pixel, with the hot spot in the middle like that of the pictures.
 */
#include "app/layout/canvascursors.h"

#include <cmath>

#include "engine/image/brandingimage.h"

namespace Ov {

namespace {

using Cursor = HoverFeedback::Cursor;

wxCursor centredCursor(wxImage image) {
    // A picture that couldn't be loaded gives the toolkit's hand, for the rotate cursor too.
    if (!image.IsOk()) return wxCursor(wxCURSOR_HAND);
    image.SetOption(wxIMAGE_OPTION_CUR_HOTSPOT_X, image.GetWidth() / 2);
    image.SetOption(wxIMAGE_OPTION_CUR_HOTSPOT_Y, image.GetHeight() / 2);
    return wxCursor(image);
}

/// The toolkit has none: it shows the same cross of arrows for both diagonals. Black with a white rim.
wxCursor diagonalArrow(bool fromTopLeft) {
    constexpr int half = 9, size = 2 * half + 1;
    // Counted from the middle, with y downwards. The shaft is the band along x = y, and the heads
    // fill two corners: (7, 1) belongs to one, as 7 + 1 = 8, but (7, 0) doesn't.
    const auto isArrow = [](int x, int y) {
        const bool isHead = std::abs(x + y) >= 8;
        return std::abs(x) <= 7 && std::abs(y) <= 7 && (isHead || std::abs(x - y) <= 1);
    };
    wxImage image(size, size);
    image.InitAlpha();
    for (int y = -half; y <= half; ++y) {
        for (int x = -half; x <= half; ++x) {
            // Opaque is whatever touches the arrow on one of four sides, which takes in the arrow
            // itself and a white rim one pixel wide. The arrow ends at 7 and the rim at 8, so half
            // = 9 leaves room for both.
            const bool isNear =
                isArrow(x - 1, y) || isArrow(x + 1, y) || isArrow(x, y - 1) || isArrow(x, y + 1);
            const uint8_t grey = isArrow(x, y) ? 0 : 255;
            image.SetRGB(x + half, y + half, grey, grey, grey);
            image.SetAlpha(x + half, y + half, isNear ? 255 : 0);
        }
    }
    return centredCursor(fromTopLeft ? image : image.Mirror());
}

wxCursor makeCursor(Cursor kind) {
    switch (kind) {
        case Cursor::standard:
            return wxNullCursor;
        case Cursor::northSouth:
            return wxCursor(wxCURSOR_SIZENS);
        case Cursor::westEast:
            return wxCursor(wxCURSOR_SIZEWE);
        case Cursor::northEastSouthWest:
            return diagonalArrow(false);
        case Cursor::northWestSouthEast:
            return diagonalArrow(true);
        case Cursor::hand:
            return centredCursor(getBrandingWxImage("hand-win.png"));
        case Cursor::rotate:
            return centredCursor(getBrandingWxImage("rotate.png"));
        case Cursor::cross:
            return wxCursor(wxCURSOR_CROSS);
        case Cursor::noEntry:
            return wxCursor(wxCURSOR_NO_ENTRY);
    }
    return wxNullCursor;
}

}  // namespace

const wxCursor& CanvasCursors::get(Cursor kind) {
    // References handed out earlier stay valid, since a map doesn't move its entries when others
    // are added.
    if (!m_cursors.contains(kind)) m_cursors[kind] = makeCursor(kind);
    return m_cursors[kind];
}

}  // namespace Ov
