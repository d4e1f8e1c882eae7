#pragma once

#include "app/library/librarypanelbase.h"

namespace Ov {

class HistoryCombo;
class Library;
class SwitchBitmapButton;

/// The Photos page of the left panel: the folder, how its photos are sorted, and their grid. The click of
/// "Add all" goes on to the main window.
class LibraryPanel : public LibraryPanelBase, public SwitchObject {
public:
    enum Id {
        folders = 10015,
        recentFolder = 10017,
        sortByName = 10018,
        sortByDate = 10019,
        reloadMenuItem = 10020,
        hideUsed = 10021,
        reloadButton = 10022,
        addAll = 10023,
        photosMenu = 10214,
    };

    explicit LibraryPanel(wxWindow* parent);
    void onSwitch() override;

    Library* getLibrary() const { return m_library; }
    void setHideUsed(bool hide) override;
    /// The latest folder that is still there, else the user's pictures.
    void restoreLastFolder();
    /// Looks for photos that have come, gone or changed.
    void reload();
    /// Begins the folder anew, also with the photos that had failed.
    void reloadFolder();
    void setFolder(const wxString& folder);
    /// Offers it among the recent ones.
    void rememberFolder(const wxString& folder);
    void hideAddAllButton(bool hide);

private:
    SwitchBitmapButton* makeButton(int id, const char* image, const char* label, const char* toolTip);
    void addFolderRow();
    void addToolRow();
    void addWarning();

    /// False when it is no folder; the history follows either way.
    bool openFolder(const wxString& folder);
    void storeHistory() const;
    void setSortOrder(int order);
    void showSortOrder();
    void onPhotosMenu(wxCommandEvent& event);
    void onFolders(wxCommandEvent& event);
    void onRecentFolder(wxCommandEvent& event);

    Library* m_library = nullptr;
    HistoryCombo* m_history = nullptr;
    SwitchBitmapButton* m_menuButton = nullptr;
    SwitchBitmapButton* m_dateButton = nullptr;
    SwitchBitmapButton* m_nameButton = nullptr;
    SwitchBitmapButton* m_addAllButton = nullptr;
    bool m_hideUsed = false;
};

}  // namespace Ov
