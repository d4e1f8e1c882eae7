#pragma once

#include "app/dialogs/dialog.h"

class wxTextCtrl;

namespace Ov {

/// Asks how many photos a page is to hold.
class RepaginateDialog : public Dialog {
public:
    RepaginateDialog(const wxString& title, wxWindow* parent, wxWindowID id);

    void setPhotosPerPage(int count);
    /// 0 when the text is no number; the caller checks it.
    int getPhotosPerPage() const;

private:
    wxTextCtrl* m_textBox;
};

}  // namespace Ov
