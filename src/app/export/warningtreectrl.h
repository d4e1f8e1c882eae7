#pragma once

#include <wx/treectrl.h>

#include <memory>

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
    ~WarningTreeCtrl() override;

    /// Looks for those of the categories in the mask. False when there are none.
    bool showWarnings(const OvDoc& document, int mask);
    /// After a change of the spine's text alone. It takes no time, for the user is typing.
    void updateSpineText(const OvDoc& document);
    /// False when the item leads nowhere.
    bool goToWarning(const wxTreeItemId& item);

private:
    struct Group;
    void markFocus();
    bool showList(const OvDoc& document);
    wxTreeItemId append(const wxTreeItemId& parent, const wxString& text, int category, int page, int object);
    void addGroup(const Group& group, const std::vector<DocWarning>& warnings, const OvDoc& document);

    int m_mask = 0;
    std::unique_ptr<DocWarningList> m_list;
};

}  // namespace Ov
