#pragma once

#include <wx/treectrl.h>

class OvDoc;

namespace Ov {

struct DocWarning;

/// A document's warnings: those of cover and book one by one, the others counted by kind and page. Activating
/// an item takes the main window to its page and object.
class WarningTreeCtrl : public wxTreeCtrl {
public:
    static constexpr int id = 10260;

    WarningTreeCtrl(wxWindow* parent, const wxSize& size);

    /// Looks for those of the categories in the mask. False when there are none.
    bool showWarnings(const OvDoc& document, int mask);
    /// False when the item leads nowhere.
    bool goToWarning(const wxTreeItemId& item);

private:
    struct Group;
    void markFocus();
    wxTreeItemId append(const wxTreeItemId& parent, const wxString& text, int category, int page, int object);
    void addGroup(const Group& group, const std::vector<DocWarning>& warnings, const OvDoc& document);
};

}  // namespace Ov
