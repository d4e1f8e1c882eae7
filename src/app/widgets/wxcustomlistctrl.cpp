/*
 * Keeps the state of each box as the row's image index, 0 for off and 1 for on, so there is no
 * second list to keep in step. A click on the icon flips it and queues an event, while setChecked
 * changes it without telling.
 */
#include "app/widgets/wxcustomlistctrl.h"

#include <wx/imaglist.h>

#include "engine/image/brandingimage.h"

wxDEFINE_EVENT(customListItemChecked, wxListEvent);
wxDEFINE_EVENT(customListItemUnchecked, wxListEvent);

wxCustomListCtrl::wxCustomListCtrl(int imageWidth, int imageHeight, wxWindow* parent, wxWindowID id,
                                   const wxPoint& position, const wxSize& size, long style)
    : wxListCtrl(parent, id, position, size, style) {
    auto* boxes = new wxImageList(imageWidth, imageHeight);
    for (const char* name : {"tools-checkbox-off.png", "tools-checkbox-on.png"}) {
        const wxImage box = Ov::getBrandingWxImage(name);  // an image list knows no scale
        // An empty bitmap replaces a missing picture, or the ticked box would not be number 1.
        boxes->Add(box.IsOk() ? wxBitmap(box) : wxBitmap(imageWidth, imageHeight));
    }
    // The control owns the image list from here on and deletes it.
    AssignImageList(boxes, wxIMAGE_LIST_SMALL);
    Bind(wxEVT_LEFT_DOWN, &wxCustomListCtrl::onLeftDown, this);
}

long wxCustomListCtrl::insertItem(long index, const wxString& label) {
    return InsertItem(index, label, 0);
}

void wxCustomListCtrl::setChecked(long row, bool on) {
    SetItemImage(row, on);
}

bool wxCustomListCtrl::isChecked(long row) const {
    wxListItem item;
    item.SetId(row);
    item.SetMask(wxLIST_MASK_IMAGE);
    return GetItem(item) && item.GetImage() == 1;
}

void wxCustomListCtrl::onLeftDown(wxMouseEvent& event) {
    // Lets the control go on with its own handling of the click, such as selecting the row.
    event.Skip();
    int place = 0;
    const long row = HitTest(event.GetPosition(), place);
    if (row == wxNOT_FOUND || !(place & wxLIST_HITTEST_ONITEMICON)) return;
    const bool on = !isChecked(row);
    setChecked(row, on);
    auto* told = new wxListEvent(on ? customListItemChecked : customListItemUnchecked, GetId());
    told->SetEventObject(this);
    told->m_itemIndex = row;
    QueueEvent(told);
}
