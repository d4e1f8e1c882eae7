#pragma once

#include <wx/treectrl.h>

class OvDoc;

namespace Ov {

class DocWarningList;
struct DocWarning;

/// A document's warnings: those of cover and book one by one, the others counted by kind and page. Activating
/// an item takes the main window to its page and object.
class WarningTreeCtrl : public wxTreeCtrl {
public:
    static constexpr int id = 10260;

    WarningTreeCtrl(wxWindow* parent, const wxSize& size);

    /// Of the categories in the mask.
    void showWarnings(const OvDoc& document, const DocWarningList& warnings, int mask);
    /// False when the item leads nowhere.
    bool goToWarning(const wxTreeItemId& item);

private:
    struct Group;
    wxTreeItemId append(const wxTreeItemId& parent, const wxString& text, int category, int page, int object);
    void addGroup(const Group& group, const std::vector<DocWarning>& warnings, const OvDoc& document);
};

}  // namespace Ov
