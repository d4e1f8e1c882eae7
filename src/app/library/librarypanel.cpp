/*
 * Builds the page with a folder's photos and passes what the user chooses there on to the grid. A
 * folder from the dialog or the recent list goes through openFolder, which has the grid open it,
 * then corrects the history and stores it. The first entry of the history is the folder that
 * restoreLastFolder tries first. The sort order is held by the grid, and the two sort buttons are
 * set from it.
 */
#include "app/library/librarypanel.h"

#include <wx/dirdlg.h>
#include <wx/menu.h>
#include <wx/wrapsizer.h>

#include "app/library/folderadvice.h"
#include "app/library/historycombo.h"
#include "app/library/library.h"
#include "app/widgets/controlevent.h"
#include "app/widgets/mainwindow.h"
#include "app/widgets/pagerows.h"
#include "app/widgets/staticbitmap.h"
#include "app/widgets/switchbitmapbutton.h"
#include "app/widgets/switchstaticbitmap.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

constexpr SwitchColourId ground = SwitchColourId::leftPanel;

// Also false while there is no main window.
bool isSortTabShown() {
    return MainWindow::get() && MainWindow::get()->getActiveTab() == MainTab::sort;
}

}  // namespace

LibraryPanel::LibraryPanel(wxWindow* parent) : LibraryPanelBase(parent) {
    m_menuButton = addTitleRow(*this, *m_topSizer, "PHOTOS", photosMenu, "Photos menu");
    addFolderRow();
    addToolRow();
    if (AppSettings::getInstance().getShowLibraryPanelWarning()) addWarning();
    m_library = new Library(this, false);
    m_mainSizer->Add(m_library, wxSizerFlags(1).Expand());
    // Needs the sort buttons from addToolRow as well as the grid, so it can't come earlier.
    showSortOrder();
    LibraryPanel::onSwitch();

    bindAction(*this, wxEVT_BUTTON, sortByName, [this] { setSortOrder(ThumbList::byName); });
    bindAction(*this, wxEVT_BUTTON, sortByDate, [this] { setSortOrder(ThumbList::byDate); });
    const auto reloadPhotos = [this] {
        reloadFolder();
        MainWindow::get()->checkPagesSoon();  // their photos may have changed, too
    };
    bindAction(*this, wxEVT_BUTTON, reloadButton, reloadPhotos);
    bindAction(*this, wxEVT_MENU, reloadMenuItem, reloadPhotos);
    bindAction(*this, wxEVT_MENU, hideUsed, [this] { setHideUsed(!m_hideUsed); });
    Bind(wxEVT_BUTTON, &LibraryPanel::onPhotosMenu, this, photosMenu);
    Bind(wxEVT_BUTTON, &LibraryPanel::onFolders, this, folders);
    Bind(wxEVT_COMBOBOX, &LibraryPanel::onRecentFolder, this, recentFolder);
    // Asked again and again by wxWidgets, so the button follows a change of tab without being
    // told.
    Bind(
        wxEVT_UPDATE_UI, [](wxUpdateUIEvent& event) { event.Enable(isSortTabShown()); }, addAll);
}

void LibraryPanel::onSwitch() {
    SetBackgroundColour(getColour(ground));
}

// ---- The rows

SwitchBitmapButton* LibraryPanel::makeButton(int id, const char* image, const char* label,
                                             const char* toolTip) {
    return new SwitchBitmapButton(this, id, image, "", "", translate(label), translate(toolTip),
                                  SwitchTextStyleId::leftPanel, ground, wxBORDER_NONE);
}

void LibraryPanel::addFolderRow() {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    m_topSizer->Add(row, wxSizerFlags().Expand().Border(wxTOP | wxBOTTOM | wxRIGHT, 2));
    auto* button = makeButton(folders, "panel-photos-locate.png", "Folders",
                              "Select the folder that contains your photos");
    // The first line of the advice is the message of the dialog in onFolders; the tooltip takes
    // the lines after it.
    button->SetToolTip(button->GetToolTipText() + "\n\n" + folderAdvice().AfterFirst('\n'));
    row->Add(button, wxSizerFlags().CentreVertical().Border(wxLEFT, 5));
    row->Add(addStaticBitmap("toolbar-all-separator-v.png", ground), wxSizerFlags().CentreVertical());
    // Gets the height of the Folders button, so that the two stand level in the row.
    row->Add(
        new SwitchBitmapButton(this, wxID_ANY, translate("Recent"), wxSize(-1, button->GetBestSize().y),
                               SwitchTextStyleId::leftPanel, ground, wxALIGN_CENTRE_VERTICAL | wxRIGHT, 5),
        wxSizerFlags().CentreVertical().Border(wxLEFT, 2));
    constexpr size_t longestHistory = 10;
    m_history = new HistoryCombo(this, recentFolder, longestHistory);
    row->Add(m_history, wxSizerFlags(1).CentreVertical());

    const wxString recent = AppSettings::getInstance().getRecentFolderList();
    wxLogMessage("Recent Folder List\n%s", recent);
    m_history->setHistoryText(recent);
    addSeparator(*this, *m_topSizer);
}

void LibraryPanel::addToolRow() {
    auto* row = new wxWrapSizer(wxHORIZONTAL, wxREMOVE_LEADING_SPACES);  // large letters need a second one
    m_topSizer->Add(row, wxSizerFlags().Expand());
    const auto add = [row](SwitchBitmapButton* button) {
        // The sizer is asked before the button goes in, so only the first one sees it empty and
        // gets the wider border of 5.
        row->Add(button, wxSizerFlags().Border(wxLEFT, row->IsEmpty() ? 5 : 2));
        return button;
    };
    m_dateButton =
        add(makeButton(sortByDate, "panel-photos-sort-date.png", "Date", "Sort photos in library by date"));
    m_nameButton = add(
        makeButton(sortByName, "panel-photos-sort-alpha.png", "Name", "Sort photos in library by filename"));
    add(makeButton(reloadButton, "panel-photos-reload.png", "Reload", "Reload photos folder"));
    m_addAllButton = add(makeButton(addAll, "panel-photos-add-all.png", "Add all", "Add all photos"));
    addSeparator(*this, *m_topSizer);
}

void LibraryPanel::addWarning() {
    auto* note = makeWarningNote(this, translate("Photos may appear different on screen than in print"));
    m_topSizer->Add(note, wxSizerFlags().Expand());
    addSeparator(*this, *m_topSizer);
}

void LibraryPanel::hideAddAllButton(bool hide) {
    // Show returns true only if the visibility has changed, which saves a needless layout.
    if (m_addAllButton->Show(!hide)) Layout();
}

// ---- Folders

bool LibraryPanel::openFolder(const wxString& folder) {
    const bool isOpen = m_library->setCwd(folder, true);
    // A folder that can't be opened leaves the list, so it isn't offered again.
    isOpen ? m_history->addFolder(folder) : m_history->removeFolder(folder);
    storeHistory();
    return isOpen;
}

// Has to follow a change of the history that is to last. restoreLastFolder doesn't call it, so
// what that drops stays in the settings until the next call.
void LibraryPanel::storeHistory() const {
    AppSettings::getInstance().setRecentFolderList(m_history->toText());
}

// The folder on show is added after the new one, so it remains the latest and restoreLastFolder
// still begins with it. If none is open, the new folder is the latest.
void LibraryPanel::rememberFolder(const wxString& folder) {
    m_history->addFolder(folder);
    if (const wxString shown = m_library->getCwd(); !shown.empty()) m_history->addFolder(shown);
    storeHistory();
}

void LibraryPanel::setFolder(const wxString& folder) {
    openFolder(folder);
    m_library->SetFocus();
}

void LibraryPanel::restoreLastFolder() {
    // Each folder that fails is removed, which moves the next to the front and lets the loop end.
    // With X, Y and Z in the list, and X and Y gone from the disk, both are dropped and Z opens.
    // An empty answer means that the list is used up.
    for (wxString folder; !(folder = m_history->getFolder(0)).empty(); m_history->removeFolder(folder)) {
        if (m_library->setCwd(folder, false)) return;
    }
    m_library->setCwd(ProgramEnvironment::getInstance().getPicturesDir(), false);
    // If the pictures folder couldn't be opened either, the current folder may be empty, and an
    // empty name must not get into the history.
    if (!m_library->getCwd().empty()) m_history->addFolder(m_library->getCwd());
}

void LibraryPanel::reload() {
    m_library->reload();
}

void LibraryPanel::reloadFolder() {
    // The copy keeps the argument as it is while setCwd works on the library's own folder.
    m_library->setCwd(wxString(m_library->getCwd()), false);
}

// Starts in the current folder; cancelling the dialog changes nothing.
void LibraryPanel::onFolders(wxCommandEvent&) {
    wxDirDialog dialog(this, folderAdvice().BeforeFirst('\n'), m_library->getCwd(), 0);
    if (dialog.ShowModal() == wxID_OK) setFolder(dialog.GetPath());
}

// The chosen folder and the way of choosing are read at once, because the selected index fits only
// the list as it is now. The rest runs when the event is over.
void LibraryPanel::onRecentFolder(wxCommandEvent& event) {
    // Later, since the list changes, and GTK is still at work on it.
    CallAfter([this, folder = m_history->getFolder(size_t(event.GetSelection())),
               isStepping = isSteppingThroughList()] {
        // openFolder has already removed the folder if it failed, so the search goes on with those
        // that remain.
        if (!openFolder(folder)) restoreLastFolder();
        if (isStepping) {
            m_history->SetFocus();  // lost when the list was filled anew
        } else if (!FindFocus() || m_history->HasFocus()) {
            m_library->SetFocus();  // the wheel alone leaves it where it was
        }
        // On the sort tab the grid gets the focus in the end, even after stepping through the
        // list.
        if (isSortTabShown()) m_library->SetFocus();
    });
}

// ---- What the grid shows

void LibraryPanel::setHideUsed(bool hide) {
    // Remembered here for the check mark in the menu and for switching it over; the grid gets the
    // same value.
    m_hideUsed = hide;
    m_library->setHideUsed(hide);
}

void LibraryPanel::setSortOrder(int order) {
    // Choosing the order already in use neither writes the setting nor sorts again.
    if (order == m_library->getSortOrder()) return;
    AppSettings::getInstance().setStartTabSortType(order);
    m_library->setSortOrder(order);
    // Comes last because it reads the order back from the grid.
    showSortOrder();
}

void LibraryPanel::showSortOrder() {
    m_dateButton->setToggled(m_library->getSortOrder() == ThumbList::byDate);
    m_nameButton->setToggled(m_library->getSortOrder() == ThumbList::byName);
}

void LibraryPanel::onPhotosMenu(wxCommandEvent&) {
    // May live on the stack, since PopupMenu returns only when the menu has closed. The choice
    // arrives through the handlers bound in the constructor.
    wxMenu menu;
    menu.Append(reloadMenuItem, translate("Reload photos folder"));
    menu.AppendCheckItem(hideUsed, translate("&Hide used photos"))->Check(m_hideUsed);
    PopupMenu(&menu, m_menuButton->GetPosition() + wxPoint(m_menuButton->GetSize().x, 0));
}

}  // namespace Ov
