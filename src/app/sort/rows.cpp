/*
 * Draws a tile of the sort list as a row and tells which of its parts lies under a point. The
 * table of buttons and the rectangles of thumbnail and caption serve both tasks, so a part is
 * found where it was drawn. Buttons are placed from the row's right edge and the rest from the
 * window's left one. Labels and line height are fixed when the object is made, while bitmaps are
 * loaded at first use and kept.
 */
#include "app/sort/rows.h"

#include <wx/dc.h>
#include <wx/window.h>

#include "engine/image/brandingimage.h"
#include "engine/model/calendar/weekperpage.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/translate.h"

namespace Ov::Sort {

namespace {

constexpr int leastHeight = 53;
constexpr int gap = 4;
constexpr int thumbX = marginWidth + gap;
constexpr int textX = 94;
constexpr int captionX = 111;
constexpr int buttonHeight = 35;
constexpr size_t longestLine = 400;  // characters; no row is as wide

struct Button {
    RowPart part;
    int fromRight;  // of its left edge; it reaches to the next one
    const char* image;
    Priority::Value size = Priority::Unset;
};
// Sorted from the right edge leftwards, and it must stay so: hitTest() takes the first match, and
// drawPhoto() takes the last entry as the place where the buttons begin.
constexpr Button buttons[] = {
    {RowPart::remove, 25, "sort-bar-del"},
    {RowPart::background, 63, "sort-bar-bkg"},
    {RowPart::large, 93, "sort-bar-large", Priority::High},
    {RowPart::medium, 119, "sort-bar-medium", Priority::Medium},
    {RowPart::small, 139, "sort-bar-small", Priority::Low},
    {RowPart::rotateRight, 157, "sort-bar-rot-r"},
    {RowPart::rotateLeft, 176, "sort-bar-rot-l"},
};

// hitTest() asks this, but drawButtons() goes by isOn() alone.
bool isOff(const Button& button, const PageItem& item) {
    if (button.part == RowPart::remove) return !item.canDelete();
    if (button.part == RowPart::background) return !item.isBackground() && !item.canBecomeBackground();
    return false;
}

/// For the buttons of which one is on, whether it is this one.
std::optional<bool> isOn(const Button& button, const PageItem& item) {
    if (button.part == RowPart::background) return item.isBackground();
    if (button.size == Priority::Unset) return std::nullopt;
    // A background photo shows none of the sizes as on, whatever its priority is.
    return !item.isBackground() && item.getPriority() == button.size;
}

wxRect thumbnailRect(const wxRect& row, const wxBitmap& thumbnail) {
    // The bitmap is centred in a slot as wide as Thumbnails::side. In a row at y 100 with height
    // 60 the centre is at 130, so a bitmap 40 high begins at 110.
    const wxPoint centre(thumbX + Thumbnails::side / 2, row.y + row.height / 2);
    return {centre - thumbnail.GetLogicalSize() / 2, thumbnail.GetLogicalSize()};
}

wxString asOneLine(wxString text) {
    text.Truncate(longestLine).Replace("\n", " ");
    return text;
}

}  // namespace

// The last initializer measures m_captionLabel, so that member has to stay declared before
// m_captionTextX.
Rows::Rows(const wxWindow& window)
    : m_fileNameLabel(translate("Filename: ")),
      m_dateLabel(translate("Date: ")),
      m_dateFormat(translate("%x %X")),
      m_captionLabel(translate("Caption: ")),
      m_lineHeight(window.GetCharHeight()),
      m_captionTextX(captionX + window.GetTextExtent(m_captionLabel).x) {}

const wxBitmap& Rows::getBitmap(const wxString& name) {
    // An entry of a std::map stays in place when others are added, so the returned reference
    // outlives later calls.
    const auto [entry, isNew] = m_bitmaps.try_emplace(name);
    if (isNew) entry->second = getBrandingBitmap(name);
    // A picture that can't be had becomes a single pixel, so that its size can be used.
    // drawMargin() steps by that height and would not end with 0.
    if (!entry->second.IsOk()) entry->second = Image(1, 1).toBitmap(true);
    return entry->second;
}

wxRect Rows::getCaptionRect(const wxRect& row) const {
    // GetBottom() is the last pixel inside the row, hence the + 1. With y 0, height 53 and lines
    // of 15 the caption begins at 52 + 1 - 4 - 15 = 34 and is 16 high.
    return {m_captionTextX, row.GetBottom() + 1 - gap - m_lineHeight, row.width - m_captionTextX - 2,
            m_lineHeight + 1};
}

int Rows::getHeight() const {
    // With lines of 15 the text needs 49, so the least height of 53 wins; with lines of 17 it
    // needs 55 and decides.
    return std::max(leastHeight, 3 * m_lineHeight + gap);
}

void Rows::drawMargin(wxDC& dc, const wxRect& row, bool isChanged) {
    const wxBitmap& picture = getBitmap(isChanged ? "sort-margin-dirty.png" : "sort-margin-clean.png");
    // The last repeat of the picture may reach below the row and is cut off here.
    const wxDCClipper inRow(dc, row);
    for (int y = row.y; y <= row.GetBottom(); y += picture.GetLogicalSize().y)
        drawIcon(dc, picture, {row.x, y});
}

void Rows::draw(wxDC& dc, const PageItem& item, const wxRect& row, const Thumbnails::Shown& photo) {
    switch (item.getKind()) {
        case PageItem::Kind::picture:
            return drawPhoto(dc, item, row, photo);
        case PageItem::Kind::emptyPage:
            dc.SetTextForeground(wxColour(128, 128, 128));
            return dc.DrawText(translate("Empty page; Drag here from Photos panel"), captionX,
                               row.y + row.height / 2 - m_lineHeight / 2);
        case PageItem::Kind::text:
            return drawIconAndLine(dc, row, "text_icon.png", item.getPageObject()->getText());
        case PageItem::Kind::diaryWeek: {
            // The cast isn't checked at run time; it relies on this kind going with a WeekPerPage
            // object.
            const auto& week = static_cast<const PageObjects::Diary::WeekPerPage&>(*item.getPageObject());
            return drawIconAndLine(dc, row, "sort-icon-diary.png",
                                   translate("Diary page: ") + week.getDayLabel());
        }
        case PageItem::Kind::placeholder:
            return drawIconAndLine(
                dc, row, "picplaceholder_icon.png",
                translate("Placeholder (this can be replaced with an image in Layout View)"));
        case PageItem::Kind::calendarMonth:
            return;
    }
}

void Rows::drawIconAndLine(wxDC& dc, const wxRect& row, const wxString& icon, wxString line) {
    const wxBitmap& bitmap = getBitmap(icon);
    drawIcon(dc, bitmap, {thumbX, row.y + row.height / 2 - bitmap.GetLogicalSize().y / 2});
    dc.SetTextForeground(*wxBLACK);
    dc.DrawText(asOneLine(std::move(line)), captionX, row.y + m_lineHeight);
}

void Rows::drawPhoto(wxDC& dc, const PageItem& item, const wxRect& row, const Thumbnails::Shown& photo) {
    dc.SetBrush(*wxWHITE_BRUSH);
    if (photo.bitmap.IsOk()) {
        const wxPoint corner = thumbnailRect(row, photo.bitmap).GetTopLeft();
        dc.DrawBitmap(photo.bitmap, corner, true);
        if (item.isSpanned()) drawIcon(dc, getBitmap("sort-icon-span.png"), corner);
    } else {
        dc.DrawRectangle(thumbX, row.y + 1, Thumbnails::side, Thumbnails::side);
    }

    const OvPicture& picture = *item.getPicture();
    {
        // Keeps a long file name from running under the buttons. In a row 250 wide they begin at
        // 74, left of textX, and the width of -20 is raised to 1. The clipping ends with this
        // block, so the caption below can use the full width.
        const int buttonsFrom = row.width - std::rbegin(buttons)->fromRight;
        const wxDCClipper beforeButtons(dc, textX, row.y, std::max(1, buttonsFrom - textX), row.height);
        dc.SetTextForeground(wxColour(102, 102, 102));
        dc.DrawText(m_fileNameLabel + picture.getImageReference().name, textX, row.y);
        dc.DrawText(m_dateLabel + (photo.date.IsValid() ? photo.date.Format(m_dateFormat) : wxString()),
                    textX, row.y + m_lineHeight);
    }
    if (item.hasCaption()) {
        const wxRect caption = getCaptionRect(row);
        const wxDCPenChanger white(dc, *wxWHITE_PEN);
        dc.DrawRectangle(caption);
        dc.SetTextForeground(*wxBLACK);
        dc.DrawText(m_captionLabel, captionX, caption.y);
        dc.DrawText(asOneLine(picture.getText()), caption.GetTopLeft());
    }
    drawButtons(dc, item, row);
}

void Rows::drawButtons(wxDC& dc, const PageItem& item, const wxRect& row) {
    for (const Button& button : buttons) {
        // Just a definite false picks the "_off" picture. Buttons without a state, such as those
        // that rotate, have no value here and get the plain one.
        const wxString name = button.image + wxString(isOn(button, item) == false ? "_off.png" : ".png");
        drawIcon(dc, getBitmap(name), {row.width - button.fromRight, row.y});
    }
}

RowPart Rows::hitTest(const PageItem& item, const wxRect& row, const wxPoint& point,
                      const wxBitmap& thumbnail) const {
    if (!item.isPicture()) return RowPart::nothing;
    for (const Button& button : buttons) {
        // In a row 500 wide, x = 440 lies left of the first button's edge at 475 but not of the
        // next one's at 437, so it hits `background`.
        if (point.y >= row.y + buttonHeight || point.x < row.width - button.fromRight) continue;
        // A button that can't act ends the search, so the click doesn't fall through to the
        // thumbnail or caption.
        return isOn(button, item) == true || isOff(button, item) ? RowPart::nothing : button.part;
    }
    if (thumbnail.IsOk() && thumbnailRect(row, thumbnail).Contains(point)) return RowPart::thumbnail;
    return item.hasCaption() && getCaptionRect(row).Contains(point) ? RowPart::caption : RowPart::nothing;
}

}  // namespace Ov::Sort
