// Where the cells of the grid lie and what they show.
#include <wx/dcbuffer.h>

#include "app/library/library.h"
#include "app/library/librarypanelbase.h"
#include "app/library/progressbar.h"
#include "app/widgets/gridhint.h"
#include "engine/image/brandingimage.h"
#include "engine/settings/translate.h"
#include "engine/values/textstyledef.h"

namespace Ov {

namespace {

// Pixels, as are the other measures here. The ground of a selected cell is 105 wide, which with a
// columnPitch of 108 leaves 3 free between neighbours.
constexpr int margin = 3;
constexpr int columnPitch = 108;
constexpr int nameTop = 102;
constexpr int leastNameHeight = 16;

void fill(wxDC& dc, const wxRect& rect, const wxColour& colour) {
    dc.SetPen(colour);
    dc.SetBrush(colour);
    dc.DrawRectangle(rect);
}

wxBitmap makeUpdaterHint(const wxWindow& grid) {
    return makeGridHint(grid, translate("Use the Updater Panel to download & Install new packages of frames, "
                                        "backgrounds, templates, themes & embellishments."));
}

wxBitmap makeNoPhotosHint(const wxWindow& grid) {
    return makePlainGridHint(
        grid,
        translate("There are no JPEG, TIFF or PNG photos in this folder. Click Folders to choose another."));
}

}  // namespace

// Takes over all that depends on the current design. m_rowHeight comes from the font, so
// getCellRect, hitTest and the scroll rate follow it: text 20 high gives rows of 102 + 20 = 122,
// and small text gives no less than 118, so dividing by it is possible. Emptying m_hint makes
// onPaint build the hint again.
void Library::onSwitch() {
    const TextStyleDef style = getTextStyle(SwitchTextStyleId::libraryPanel);
    m_font = style.toWxFont();
    int nameHeight = 0;
    GetTextExtent("Ag", nullptr, &nameHeight, nullptr, nullptr, &m_font);
    m_rowHeight = nameTop + std::max(leastNameHeight, nameHeight);
    m_textColour = style.colour;
    SetBackgroundColour(getColour(SwitchColourId::leftPanel));
    m_usedBadge = getBrandingBitmap("used-image.png");
    m_rotateLeftIcon = getBrandingBitmap("panel-photos-rotate-l.png");
    m_rotateRightIcon = getBrandingBitmap("panel-photos-rotate-r.png");
    m_hint = {};
    Refresh();
}

// Position in the window, scrolling included. With two columns in a width of 300, left is (300 -
// 216) / 2 + 3 = 45, so cell 3 lies in column 1 at x = 153, in row 1. A panel narrower than the
// columns keeps left at 3.
wxRect Library::getCellRect(int cell) const {
    // A panel wider than the two columns has them in its middle.
    const int left = std::max(0, (GetClientSize().x - columns * columnPitch) / 2) + margin;
    const wxPoint corner(left + cell % columns * columnPitch, cell / columns * m_rowHeight + margin);
    return {CalcScrolledPosition(corner), wxSize(Thumb::side, m_rowHeight)};
}

// Divides the height by rows and the width at the middle, so a click beside a photo or in the gap
// still counts as its cell. The result is -1 where the list has no such cell, as below the last
// photo, and callers must check for it.
int Library::hitTest(const wxPoint& point) const {
    const int row = (CalcUnscrolledPosition(point).y - margin) / m_rowHeight;
    const int cell = row * columns + (point.x >= GetClientSize().x / 2 + margin ? 1 : 0);
    return m_thumbs.getCell(cell) ? cell : -1;
}

// The sign of degrees picks both icon and corner: negative is top left, positive top right.
// Without an icon the rectangle is empty and contains no point, so getIconAt can't find it.
wxRect Library::getIconRect(int cell, int degrees) const {
    const wxBitmap& icon = degrees < 0 ? m_rotateLeftIcon : m_rotateRightIcon;
    if (!icon.IsOk()) return {};
    wxRect rect(getCellRect(cell).GetPosition(), icon.GetLogicalSize() + wxSize(1, 1));
    if (degrees > 0) rect.x += Thumb::side - rect.width;
    return rect;
}

// A half-open range of whole rows. With rows of 118, two columns, top at 236 and a height of 300,
// it runs from 233 / 118 * 2 = 2 to (536 / 118 + 1) * 2 = 10. The end may lie past the last cell,
// so users have to limit it.
std::pair<int, int> Library::getVisibleCells() const {
    const int top = CalcUnscrolledPosition(wxPoint()).y;
    return {std::max(0, top - margin) / m_rowHeight * columns,
            ((top + GetClientSize().y) / m_rowHeight + 1) * columns};
}

// Rounded up, so that a last row that isn't full counts: 5 cells in two columns make 3 rows.
int Library::countRows() const {
    return (m_thumbs.getCellCount() + columns - 1) / columns;
}

void Library::updateVirtualSize() {
    // The spare row leaves space below the last photos, where onPaint puts the hint.
    const int height = (countRows() + 1) * m_rowHeight;
    if (height == m_virtualSize.y) return;
    // One scroll step is one row; locatePhoto counts on it when it scrolls by row number.
    SetScrollRate(0, m_rowHeight);
    SetVirtualSize(0, height);
}

void Library::onPaint(wxPaintEvent&) {
    // The buffer doesn't begin with the background in it, so it must be cleared before the cells
    // are drawn.
    wxAutoBufferedPaintDC dc(this);
    dc.SetBackground(GetBackgroundColour());
    dc.Clear();
    updateVirtualSize();
    requestThumbnails();
    dc.SetFont(m_font);
    dc.SetTextForeground(m_textColour);
    const auto [first, end] = getVisibleCells();
    const int endOfCells = std::min(end, m_thumbs.getCellCount());
    for (int cell = first; cell < endOfCells; ++cell) {
        drawCell(dc, cell);
        drawKeyboardMark(dc, cell, getCellRect(cell).Inflate(2, 0));
    }
    if (!m_packageImages && !m_folderIsEmpty) return;

    // Made when first needed and then kept, since painting happens often.
    if (!m_hint.IsOk()) m_hint = m_packageImages ? makeUpdaterHint(*this) : makeNoPhotosHint(*this);
    // The first cell after the last row gives the height: with 5 photos that is cell 6, in row 3.
    drawIcon(dc, m_hint, {0, getCellRect(countRows() * columns).y});
}

// Draws from back to front: ground, name, photo, mark of use, icons. The cell must exist, and the
// font must be set in dc already, since the name is measured with it.
void Library::drawCell(wxDC& dc, int cell) {
    const Thumb& thumb = *m_thumbs.getCell(cell);
    const wxRect rect = getCellRect(cell);
    const auto [x, y] = rect.GetPosition();
    const bool isSelected = m_thumbs.isSelected(thumb);
    if (isSelected) {
        fill(dc, {x - 2, y + 1, 105, m_rowHeight - 2}, getColour(SwitchColourId::librarySelected));
    } else {
        fill(dc, rect, getColour(SwitchColourId::library));
    }

    if (!m_parentPanel->hidesFileNames()) {
        // The names of backgrounds begin with their number.
        const wxString name =
            shortenToFit(dc, thumb.reference.name.Mid(m_packageImages ? 3 : 0), Thumb::side);
        dc.DrawText(name, x + 50 - dc.GetTextExtent(name).x / 2, y + nameTop);
    }
    if (const auto found = m_pixels.find(thumb.reference.location); found != m_pixels.end()) {
        wxBitmap& bitmap = found->second.bitmap;
        // The bitmap is kept between paintings. It is made here at first, and again after
        // rotateSelected has emptied it, with the whole rotation stored for the photo.
        if (!bitmap.IsOk()) {
            Image turned = found->second.image;
            turned.rotate(getUserRotation(thumb.reference));
            bitmap = turned.toBitmap(true);
            // Must come before the drawing below, which centres by logical size: 200 pixels at a
            // scale of 2 count as 100.
            bitmap.SetScaleFactor(found->second.getScale());
        }
        dc.DrawBitmap(bitmap, wxPoint(x + 51, y + 51) - bitmap.GetLogicalSize() / 2);
    }
    if (isUsed(thumb) && m_usedBadge.IsOk()) {
        drawIcon(dc, m_usedBadge, wxPoint(x + 102, y + 104) - m_usedBadge.GetLogicalSize());
    } else if (isUsed(thumb)) {
        // Without the badge image a red cross marks the used photo.
        dc.SetPen(*wxRED_PEN);
        dc.DrawLine(rect.GetTopLeft(), rect.GetBottomRight());
        dc.DrawLine(rect.GetBottomLeft(), rect.GetTopRight());
    }
    // The same condition as in getIconAt, so that an icon answers to clicks just where it is
    // drawn.
    if (!isSelected || m_packageImages) return;
    if (m_rotateLeftIcon.IsOk()) drawIcon(dc, m_rotateLeftIcon, getIconRect(cell, -90).GetPosition());
    if (m_rotateRightIcon.IsOk()) drawIcon(dc, m_rotateRightIcon, getIconRect(cell, 90).GetPosition());
}

}  // namespace Ov
