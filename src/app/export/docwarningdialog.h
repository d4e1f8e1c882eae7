#pragma once

#include <wx/dialog.h>

namespace Ov {

class WarningTreeCtrl;

/// The warnings of the current document, beside the pages that they lead to.
class DocWarningDialog : public wxDialog {
public:
    explicit DocWarningDialog(wxWindow* parent);

    /// Shows those of these categories, and answers whether there are any.
    bool checkDocument(int categoryMask);

private:
    WarningTreeCtrl* m_tree;
    int m_categoryMask = -1;
};

}  // namespace Ov
