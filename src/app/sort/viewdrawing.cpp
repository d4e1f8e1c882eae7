// Paints the rows in sight, and nothing for the others.
#include <wx/dcclient.h>

#include "app/sort/view.h"
#include "engine/image/brandingimage.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"

namespace Ov::Sort {

namespace {

// Painting starts at the first visible row and goes down in layers: the rows with their page
// numbers, bare margins where the list ends early, the break signs on the lines between rows, and
// last the drop line. Thumbnails are requested for the rows in sight before a row is drawn, and
// drawRow() then takes whatever m_thumbnails has to show for its picture.
constexpr int breakSignAbove = 9;  // pixels of it that lie above the line between two rows
constexpr int besideBreak = 7;     // the drop line, which would lie on the sign otherwise

wxColour gridColour() {
    return {225, 225, 225};
}

}  // namespace

void View::onPaint(wxPaintEvent&) {
    wxPaintDC dc(this);
    dc.SetBackground(*wxWHITE_BRUSH);
    dc.Clear();
    dc.SetFont(GetFont());

    const int first = getFirstVisible();
    // The added row covers one that is cut off at the bottom: 500 pixels and rows of 120 give 4 +
    // 1 rows.
    const int windowEnd = first + GetClientSize().y / m_rows->getHeight() + 1;
    const int end = std::min(windowEnd, m_list.getCount());

    std::vector<const OvPicture*> pictures;
    for (int position = first; position < end; ++position) {
        if (const OvPicture* picture = m_list.getItem(position).getPicture()) pictures.push_back(picture);
    }
    // The scale is a whole number, so a factor of 1.5 asks for thumbnails of scale 2.
    m_thumbnails.setScale(static_cast<int>(std::lround(GetContentScaleFactor())));
    m_thumbnails.request(pictures);

    const std::vector<int> numbers = m_list.getPageNumbers(*windowDocument());
    // The page is looked up once for the first row and then counted along, going up where the next
    // row begins behind a break. It counts from 1, hence the - 1 for the index.
    for (int position = first, page = m_list.pageNumberOf(first); position < end; ++position) {
        drawRow(dc, position, numbers.at(page - 1));
        page += m_list.isBreak(position + 1);
    }
    // Starts no higher than the first visible row, even if the list ends above it.
    for (int position = std::max(first, end); position < windowEnd; ++position) {
        m_rows->drawMargin(dc, getRowRect(position), false);
    }
    drawBreaks(dc, first, end);

    if (m_dropPoint) {
        dc.SetPen(*wxTRANSPARENT_PEN);
        dc.SetBrush(*wxBLACK_BRUSH);
        // At a break it says which of both pages gets what is dropped.
        const SortDoc::Drop drop = dropAt(*m_dropPoint);
        // With a line at y = 240 the bar starts at 239. At a break it starts at 232 for a drop
        // from the lower half of the row above, and at 246 for one from the upper half of the row
        // below.
        const int beside = !m_list.isBreak(drop.position) ? 0 : drop.lowerHalf ? -besideBreak : besideBreak;
        dc.DrawRectangle(0, getRowRect(drop.position).y - 1 + beside, GetClientSize().x, 2);
    }
}

void View::drawRow(wxDC& dc, int position, int pageNumber) {
    const PageItem& item = m_list.getItem(position);
    const wxRect row = getRowRect(position);
    const int width = GetClientSize().x;

    m_rows->drawMargin(dc, row, item.changed);
    dc.SetTextForeground(wxColour(102, 102, 102));
    dc.DrawText(translate("%d", pageNumber), 5, row.y + row.height / 2 - m_rows->getLineHeight() / 2);
    if (m_selection.contains(position)) {
        dc.SetPen(*wxTRANSPARENT_PEN);
        // The selection fills the row before the grid and the content are drawn, or it would cover
        // them.
        dc.SetBrush(wxColour(152, 202, 239));
        dc.DrawRectangle(marginWidth, row.y, width, row.height);
    }
    dc.SetPen(gridColour());
    dc.DrawLine(marginWidth, row.y, marginWidth, row.y + row.height);
    dc.DrawLine(0, row.GetBottom(), width, row.GetBottom());

    m_rows->draw(dc, item, row,
                 item.isPicture() ? m_thumbnails.get(*item.getPicture()) : Thumbnails::Shown());
}

void View::drawBreaks(wxDC& dc, int first, int end) {
    // Starts at 1 because no break can lie above the first row, and includes end for the line
    // under the last row drawn.
    for (int position = std::max(first, 1); position <= end; ++position) {
        const int y = getRowRect(position).y - breakSignAbove;
        // The line at the window's top edge gets no "off" sign, though a break there still shows
        // its "on" sign.
        if (position > first && !m_list.isAtStayingPage(position))
            drawIcon(dc, m_rows->getBitmap("sort-page-break-off.png"), {0, y});
        if (m_list.isBreak(position)) drawIcon(dc, m_rows->getBitmap("sort-page-break-on.png"), {0, y});
    }
}

}  // namespace Ov::Sort
