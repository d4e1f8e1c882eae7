// The list of photo folders with its four buttons.
#include "app/starttab/autofillphotofolderlist.h"

#include <wx/button.h>
#include <wx/dirdlg.h>
#include <wx/filename.h>
#include <wx/listbox.h>

#include <ranges>

#include "app/library/folderadvice.h"
#include "app/starttab/autofilladvancedoptions.h"
#include "app/starttab/host.h"
#include "app/starttab/script/guiengine.h"
#include "app/starttab/script/labels.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photolookup.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"

namespace Ov::StartTab {

namespace {

// Keeps the same list of folders in m_folders, in the list box and in the script variable
// "photoFolderList". A button first changes m_folders, then showFolders() fills the box again,
// publishFolders() hands the list to the script, and refreshAfterChange() plans anew where the
// change calls for it. Publishing comes before planning, because planFilling() is given the engine
// and should find the new list there. onStatementsDone() later shows the first result, or follows
// a change of "isFillPages".
const wxSize listSize(492, 75);
constexpr int listInset = 24;  // what the frame and the scroll bar take of its width
constexpr int gap = 10;

}  // namespace

// The window is dereferenced at once and kept as a reference, so it must not be null and has to
// outlive this control. Folders that the script has already declared come back into the list.
AutoFillPhotoFolderList::AutoFillPhotoFolderList(Script::ControlHost& host, const Script::NodePtr& node,
                                                 const Host* window)
    : Control(host, node),
      m_mainWindow(*window),
      m_optionsName(node->getAttribute("autofillAdvancedOptionsCtrlName")),
      m_resultTextName(node->getAttributeOrDefault("textCtrlName", "")),
      m_folders(host.getEngine().getVectorString("photoFolderList", {})),
      m_fillsPages(fillsPages()) {
    auto* panel = own(host.createPanel());
    m_list = new wxListBox(panel, host.newId(), wxDefaultPosition, listSize, 0, nullptr,
                           wxLB_MULTIPLE | wxLB_HSCROLL);
    host.getLayoutPanel()->bindCommand(m_list->GetId(), wxEVT_LISTBOX, [this] { updateButtons(); });

    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    wxButton* const add = addButton("Add Folder", [this] { onAddFolder(); });
    add->SetToolTip(folderAdvice());
    buttons->Add(add);
    buttons->Add(m_remove = addButton("Remove", [this] { onRemove(); }), wxSizerFlags().Border(wxLEFT, gap));
    buttons->AddStretchSpacer();
    buttons->Add(m_moveUp = addButton("Move Up", [this] { moveSelection(-1); }));
    buttons->Add(m_moveDown = addButton("Move Down", [this] { moveSelection(1); }),
                 wxSizerFlags().Border(wxLEFT, gap));
    m_list->MoveAfterInTabOrder(m_moveDown);  // it begins empty, and the keyboard with "Add Folder"
    panel->SetSizer(new wxBoxSizer(wxVERTICAL));
    panel->GetSizer()->Add(m_list, wxSizerFlags().Expand());
    panel->GetSizer()->Add(buttons, wxSizerFlags().Expand().Border(wxTOP | wxBOTTOM, gap));

    // Needs the list and all the buttons, since it ends in updateButtons().
    showFolders();
    const Media::KnownPhotoFiles known(lookUpPhotosIn(m_folders));
    planPages(true);
}

wxButton* AutoFillPhotoFolderList::addButton(const char* label, std::function<void()> action) {
    auto* button = new wxButton(getWindow(), m_host.newId(), translate(label));
    m_host.getLayoutPanel()->bindCommand(button->GetId(), wxEVT_BUTTON, std::move(action));
    return button;
}

wxString AutoFillPhotoFolderList::makeDisplayName(const wxString& path) const {
    const wxString documents = ProgramEnvironment::getInstance().getDocumentsDir();
    wxString name = path;
    // The added slashes let only whole folder names match: with documents in /home/u/Documents,
    // the path /home/u/Documents/Trip becomes Documents/Trip, while /home/u/Documents2 stays as it
    // is.
    if ((path + "/").StartsWith(documents + "/"))
        name = wxFileName(documents).GetFullName() + path.Mid(documents.length());
    // The end of a path says the most.
    wxString shown = name;
    // Each turn cuts one more character from the full name, not from the shortened one, until the
    // text is narrower than 492 - 24 = 468 pixels. At least the last character stays.
    for (size_t cut = 1; cut < name.length() && m_list->GetTextExtent(shown).x >= listSize.x - listInset;
         ++cut)
        shown = "..." + name.Mid(cut);
    return shown;
}

void AutoFillPhotoFolderList::showFolders() {
    m_list->Clear();
    for (const wxString& folder : m_folders) m_list->Append(makeDisplayName(folder));
    updateButtons();
}

std::vector<int> AutoFillPhotoFolderList::getSelection() const {
    wxArrayInt selection;
    m_list->GetSelections(selection);
    return {selection.begin(), selection.end()};
}

void AutoFillPhotoFolderList::updateButtons() {
    const std::vector<int> selection = getSelection();
    // True unless nothing or that entry alone is selected. With three folders and only entry 0
    // selected, Move Up is off and Move Down is on.
    const auto isMoreThan = [&](int entry) { return !selection.empty() && selection != std::vector{entry}; };
    m_remove->Enable(!selection.empty());
    m_moveUp->Enable(isMoreThan(0));
    m_moveDown->Enable(isMoreThan(int(m_folders.size()) - 1));
}

void AutoFillPhotoFolderList::onAddFolder() {
    wxDirDialog dialog(getWindow(), folderAdvice().BeforeFirst('\n'), m_mainWindow.getLibraryFolder(),
                       wxDD_DEFAULT_STYLE | wxDD_DIR_MUST_EXIST);
    if (dialog.ShowModal() != wxID_OK) return;
    const wxString folder = dialog.GetPath();
    if (std::ranges::count(m_folders, folder) == 0) m_folders.push_back(folder);
    showFolders();
    publishFolders();
    refreshAfterChange();
}

void AutoFillPhotoFolderList::onRemove() {
    const std::vector<int> selection = getSelection();
    // From the back, so that the indices still to come stay valid: of {1, 3}, entry 3 goes first;
    // had 1 gone before it, it would have become 2.
    for (const int entry : selection | std::views::reverse) m_folders.erase(m_folders.begin() + entry);
    showFolders();
    publishFolders();
    refreshAfterChange();
}

// Starts at the end towards which the entries move, and leaves those that are stuck there. Going
// up with {0, 1, 3}, 0 is stopped by -1 and 1 by 0, while 3 changes places with 2, so {0, 1, 2}
// are selected afterwards.
void AutoFillPhotoFolderList::moveSelection(int step) {
    std::vector<int> selection = getSelection();
    // Going down with {1, 2}, entry 2 has to make room first; otherwise folder 1 would be swapped
    // twice and end up two places lower.
    if (step > 0) std::ranges::reverse(selection);
    int blocked = step < 0 ? -1 : int(m_folders.size());  // the end, or the one that couldn't move before it
    for (int& entry : selection) {
        if (entry + step != blocked) {
            std::swap(m_folders[entry], m_folders[entry + step]);
            entry += step;
        }
        blocked = entry;
    }
    showFolders();
    // showFolders() has cleared the selection, but the entries hold their new places by now.
    // SetSelection() sends no event, hence the update of the buttons after it.
    for (const int entry : selection) m_list->SetSelection(entry);
    updateButtons();
    publishFolders();
    if (m_fillsPages) refreshAfterChange();  // panoramas may begin on other sides now
}

void AutoFillPhotoFolderList::publishFolders() {
    Script::Engine& engine = m_host.getEngine();
    if (m_folders.empty()) return engine.undeclare("photoFolderList");
    engine.addVariable(std::make_shared<Script::VariableVectorString>("photoFolderList", m_folders));
}

void AutoFillPhotoFolderList::planPages(bool declaresPages) {
    Script::Engine& engine = m_host.getEngine();
    m_plan = planFilling(*windowDocument(), engine, listPhotos(m_folders, fillsPages()), fillsPages());
    engine.getVariables().setInt("nrSelectedPics", m_plan.photos);
    if (declaresPages) engine.getVariables().setInt("nrPagesPerBook", m_plan.pages);
}

AutoFillAdvancedOptions* AutoFillPhotoFolderList::findAdvancedOptions() const {
    return m_host.findControlByName<AutoFillAdvancedOptions>(m_optionsName);
}

bool AutoFillPhotoFolderList::fillsPages() const {
    return m_host.getEngine().getString("isFillPages", "false") == "true";
}

void AutoFillPhotoFolderList::refreshAfterChange() {
    const Media::KnownPhotoFiles known(lookUpPhotosIn(m_folders));
    // With the options in charge, they hear of the change and the page count is left to them.
    // Otherwise the plan declares it, but only where there is a result text; with neither, nothing
    // is planned again.
    if (AutoFillAdvancedOptions* options = findAdvancedOptions(); options && !m_fillsPages) {
        planPages(false);
        options->onPhotosChanged();
    } else if (m_host.findControlByName<Script::Text>(m_resultTextName)) {
        planPages(true);
        showResult();
    }
    m_host.getLayoutPanel()->relayout();
}

void AutoFillPhotoFolderList::showResult() {
    auto* result = m_host.findControlByName<Script::Text>(m_resultTextName);
    if (!result) return;
    result->setText(describeResult(m_plan, windowDocument()->getDocType()));
    m_isResultShown = true;
}

void AutoFillPhotoFolderList::onStatementsDone() {
    AutoFillAdvancedOptions* const options = findAdvancedOptions();
    // With one photo on each page, the options have no say.
    if (options) options->getWindow()->Enable(!fillsPages());
    if (m_fillsPages != fillsPages()) {
        // Before the refresh, which chooses its way by this field.
        m_fillsPages = !m_fillsPages;
        refreshAfterChange();
    } else if (!m_isResultShown && (!options || m_fillsPages)) {
        showResult();
    }
}

}  // namespace Ov::StartTab
