/*
 * Holds the picture of one page and paints it in a framed slot with the page's name. A new picture
 * gets in through take(), and only under the number that await() noted last; until then draw()
 * shows the present one.
 */
#include "app/pagethumb/pagethumb.h"

#include <wx/dcmemory.h>

#include "engine/image/brandingimage.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

PageThumb::PageThumb(int width) {
    m_bitmap.CreateWithDIPSize(width, height, getIconScale());
    wxMemoryDC dc(m_bitmap);
    dc.SetBackground(*wxWHITE_BRUSH);
    dc.Clear();
}

// After await(5) and await(7) a picture for 5 is refused. Zero stands for "none awaited", so it
// can't serve as a request.
bool PageThumb::take(std::intptr_t request, const wxBitmap& picture, bool lacksPhotos) {
    if (!isAwaiting() || request != m_awaited) return false;
    m_bitmap = picture;
    m_awaited = 0;
    m_lacksPhotos = lacksPhotos;
    return true;
}

void PageThumb::draw(wxDC& dc, const wxPoint& place, bool isCurrent, int page) const {
    const DocType::Base& docType = windowDocument()->getDocType();
    const wxColour highlight(0, 124, 242), grey(189, 195, 199);
    dc.SetPen(grey);
    dc.SetBrush(isCurrent ? wxBrush(highlight) : *wxTRANSPARENT_BRUSH);
    dc.DrawRectangle(place, {getSlotWidth(), slotHeight});
    drawIcon(dc, m_bitmap, place + wxPoint(margin, margin));

    const wxFont font(wxFontInfo(docType.isCard() ? 7 : 8).FaceName("Tahoma"));
    dc.SetFont(font);
    dc.SetTextForeground(*wxBLACK);
    dc.SetBrush(grey);
    const wxString name = docType.getPageName(page);
    wxSize text = dc.GetTextExtent(name);
    if (const int room = getWidth() - 4; text.x > room && room > 0) {  // on tall pages
        // A name 75 wide with room for 50 gets a font two thirds the size, and is measured again
        // for its box.
        dc.SetFont(font.Scaled(float(room) / float(text.x)));
        text = dc.GetTextExtent(name);
    }
    // On a page that ends a spread the box ends with the picture: for a width of 54 and a text of
    // 20 it runs from 33 to 57, which is margin + 54.
    const int x = place.x + (docType.endsSpread(page) ? getWidth() - text.x - 1 : margin);
    dc.DrawRectangle(x, place.y + margin, text.x + 4, text.y + 2);
    dc.DrawText(name, x + 2, place.y + margin);
}

}  // namespace Ov
