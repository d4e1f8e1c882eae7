#pragma once

#include <wx/listctrl.h>

wxDECLARE_EVENT(customListItemChecked, wxListEvent);
wxDECLARE_EVENT(customListItemUnchecked, wxListEvent);

/// A list with a check box of the skin before each row. Tells its owner of a box that the user clicked.
class wxCustomListCtrl : public wxListCtrl {
public:
    wxCustomListCtrl(int imageWidth, int imageHeight, wxWindow* parent, wxWindowID id,
                     const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize,
                     long style = wxLC_REPORT);

    /// Answers where it stands; its box is not ticked.
    long insertItem(long index, const wxString& label);
    void setChecked(long row, bool on);
    bool isChecked(long row) const;

private:
    void onLeftDown(wxMouseEvent& event);
};
