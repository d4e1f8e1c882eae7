#pragma once

#include <vector>

#include "app/dialogs/dialog.h"

class ClonedPageObject;
class OvDoc;
class wxCustomListCtrl;

namespace Ov {

/// Lets the user choose which texts of another calendar's dates to take over.
class ImportCalendarDialog : public Dialog {
public:
    /// Both must have collected their calendar texts.
    ImportCalendarDialog(wxWindow* parent, OvDoc& source, const OvDoc& target);

    /// After OK: the source's texts are flagged as their rows are ticked.
    void applySelection();

private:
    wxCustomListCtrl* m_list;
    std::vector<ClonedPageObject*> m_texts;  // one a row
};

}  // namespace Ov
