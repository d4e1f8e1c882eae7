#pragma once

#include "app/starttab/script/control.h"
#include "engine/newproject/describeplan.h"

class wxButton;
class wxListBox;

namespace Ov::StartTab {

class AutoFillAdvancedOptions;
class Host;

/// The folders whose photos fill a new project, in their order. Declares "photoFolderList", "nrSelectedPics"
/// and "nrPagesPerBook", and keeps the page's result line up to date.
class AutoFillPhotoFolderList : public Script::Control {
public:
    AutoFillPhotoFolderList(Script::ControlHost& host, const Script::NodePtr& node, const Host* window);

    void onStatementsDone() override;

private:
    wxButton* addButton(const char* label, std::function<void()> action);
    wxString makeDisplayName(const wxString& path) const;
    /// Entry i of the list is folder i.
    void showFolders();
    std::vector<int> getSelection() const;
    void updateButtons();

    void onAddFolder();
    void onRemove();
    /// Every selected folder goes up (-1) or down (1), as far as there is room.
    void moveSelection(int step);
    void publishFolders();

    /// Where the options have the say, they declare the number of pages.
    void planPages(bool declaresPages);
    void refreshAfterChange();
    void showResult();
    AutoFillAdvancedOptions* findAdvancedOptions() const;
    bool fillsPages() const;

    const Host& m_mainWindow;
    const wxString m_optionsName;
    const wxString m_resultTextName;
    std::vector<wxString> m_folders;
    FillPlan m_plan;
    bool m_isResultShown = false;
    bool m_fillsPages;  // as it was when the result was worked out

    wxListBox* m_list;
    wxButton* m_remove;
    wxButton* m_moveUp;
    wxButton* m_moveDown;
};

}  // namespace Ov::StartTab
