#pragma once

#include <vector>

#include "app/dialogs/dialog.h"

class PageFormat;
class wxListBox;

namespace Ov::Template {

class Panel;

/// Lists the saved templates of one orientation, to delete them. The panel follows at once.
class ManageDialog : public Dialog {
public:
    ManageDialog(wxWindow* parent, const PageFormat& format, Panel& panel);

private:
    void onDelete(wxCommandEvent& event);

    Panel& m_panel;
    std::vector<wxString> m_paths;
    wxListBox* m_list;
};

}  // namespace Ov::Template
