#pragma once

#include <wx/frame.h>
#include <wx/timer.h>

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "app/widgets/mainwindow.h"
#include "engine/values/ovcolour.h"

class OvDoc;
class wxBoxSizer;

namespace Ov {

class CanvasPanel;
class Clipboard;
class ColourChoiceDialog;
class ColourChoiceEvent;
class DocWarningDialog;
class EditedSpread;
class EditingView;
class Errand;
class FinishPanel;
class FrameType;
class HotPackInstallEvent;
class LeftPanel;
class LibraryPanel;
class RightPanel;
class SortPanel;
class SwitchBitmapButton;
class SwitchTabBitmapButton;
class SwitchWindow;
class TabbedPanel;
class WorkItemEvent;
class WorkQueue;
struct CommandBinding;
struct ContentAnswers;
struct MenuRow;
struct PageSpan;
struct PhotoRemoval;
struct UpdateCheckResult;
namespace Media {
class PhotoSearch;
}
namespace StartTab {
class Panel;
}
namespace Sort {
class View;
}

/// The main window. Menus, buttons and keys name a command by its number; the table in commandtable.cpp says
/// which of the operations below answers it. Each family of commands has a source file of its own. Views know
/// the window as MainWindow. Lives on the window thread alone; others post events.
class Frame : public wxFrame, public MainWindow {
public:
    /// There must be a current project. The window is neither shown nor has it chosen a tab.
    explicit Frame(const wxString& title);
    ~Frame() override;

    // The panels
    StartTab::Panel* getStartPanel() const { return m_startPanel; }
    SortPanel* getSortPanel();  ///< made when first asked for
    CanvasPanel* getCanvasPanel() const { return m_canvasPanel; }
    FinishPanel* getFinishPanel() const { return m_finishPanel; }
    LeftPanel* getLeftPanel() const;
    LibraryPanel* getLibraryPanel() const;
    RightPanel* getRightPanel() const;

    // Opening: openproject.cpp
    /// True when the project is now the current one. `checkAllPictures` is false for a template, of which
    /// only the pictures from packages are checked; `isRestart` for an auto-saved copy offered at the start.
    bool openBook(const wxString& path, bool checkAllPictures, bool isRestart);
    /// Asks about the automatic copies of projects that were never saved, until one is opened.
    void offerRecovery(const std::vector<wxString>& copies);
    /// Shows the current project, after another one has replaced it. With `keepTab` it waits behind the Start
    /// tab.
    void onProjectReplaced(bool keepTab = false);
    /// Texts, menus and title follow the product of the current project, and its size.
    void onProductChanged();

    // Saving: saveproject.cpp
    bool confirmSave(const wxString& message) override;
    /// wxYES: saved, or nothing to save; wxNO; wxCANCEL. `discardOnNo` forgets the changes.
    int askSaveChanges(bool discardOnNo);
    bool saveBeforeExport();
    void setSaveButtonsHighlighted(bool on);

    // autosave.cpp
    void restartAutoSaveTimer();
    /// Writes the automatic copy in the background, if the project has changed since the last one.
    void autoSave();
    /// The same at once, for when the program is ended from outside. Touches no window.
    void saveBeforeForcedEnd();

    // Closing: closeprogram.cpp
    void stopBackgroundWork();

    // Tabs and views: maintabs.cpp
    MainTab getActiveTab() const override { return m_activeTab; }
    void setActiveTab(MainTab tab) override;
    bool isLayoutShown() const override;
    bool isFullscreenLayout() const override { return m_fullscreenLayout; }
    void toggleFullscreenLayout() override;
    /// How the book preview shows pages: 1 single, 2 facing. The Layout tab keeps its own view.
    int getPreviewPageMode() const { return m_previewPageMode; }
    void setPreviewPageMode(int mode) { m_previewPageMode = mode; }

    // The Start tab: starttab.cpp
    /// Shows the start script's first page; false, and the tab stays, without a script.
    bool reloadStartTabScript();
    /// Once the window has been painted, whichever tab it shows.
    void callWhenShown(std::function<void()> action);

    // The Sort tab: sorttab.cpp
    /// Null on all other tabs. While it is shown, its list stands for the project's inner pages.
    Sort::View* getSortView() const;

    // The page shown: windowstate.cpp
    int getCurrentPageIndex() const override;
    int getNextPageIndex() const override;
    void goToPage(int page, bool clearSelection = true, bool force = false, bool refreshPanels = true,
                  bool keepTab = false) override;
    void goToNextPage(bool clearSelection) override;
    /// With `plain` the name of the program alone, as on the Start tab.
    void updateTitle(bool plain = false);
    void refreshCanvasImages();
    // screenchanges.cpp
    void followScreenChanges();
    void onScreenChanged();
    void limitSize();
    void makeThumbnailsAnew();
    void setSnapDraggingChecked(bool on);

    // What stands in the project, to mark it in the panels: windowstate.cpp
    bool isPhotoUsed(const wxString& path) const override { return m_usedPhotos.contains(path); }
    void addUsedPhoto(const wxString& path) override { m_usedPhotos.insert(path); }
    void removeUsedPhoto(const wxString& path) override { m_usedPhotos.erase(path); }
    void clearUsedPhotos() { m_usedPhotos.clear(); }
    void rebuildUsedPhotoSet() override;
    bool isFrameUsed(const FrameType& frame) const override;
    void rebuildUsedFrameSet() override;

    // Editing: editcommands.cpp, photocommands.cpp
    EditedSpread& getSpread() const;
    /// Some selected photo can be enhanced, and all that can are.
    bool areSelectedPicturesEnhanced() const;
    /// For "Apply last frame".
    void setLastFrame(const FrameType& frame);

    // The cover's colour: covercolour.cpp
    /// Opens the dialog, which stays beside the window.
    void chooseCoverBackgroundColour();
    void refreshAfterCommand() override;
    void refreshAllPages() override;
    wxColour getShownColourAt(const wxPoint& screen) const override;

    // Menus: menubar.cpp, and productmenus.cpp for the items that follow the product
    void tickView(int command) override;
    void updateProductMenus();
    void removePageSizeMenu();

    // Uploads, updates and crash reports: onlinecommands.cpp
    void showQuickHelp(int step) override;
    bool uploadMasterFile(const wxString& path) override;
    void offerMasterFile(const wxString& path) override;
    bool stopUploadForExport(const wxString& masterFile) override;
    void onExportEnded(const wxString& masterFile) override;
    void setPendingFile(const wxString& path) override;
    void promptResumeUpload();
    /// Brings the Uploader to the front if it holds one.
    void showInterruptedUpload();
    /// The weekly one, in the background: only an update is told.
    void startUpdateCheck();
    void offerCrashReports();

    // Packages: installpackages.cpp
    bool offerMissingPackages(const std::set<wxString>& names) override;
    bool offerPackageUpdates(const std::set<wxString>& names) override;
    void startHotPackInstall(bool brandingImport) override;

    // The user's photo files: librarycommands.cpp
    void addItems(const DraggedItems& items) override;
    Library* getLibrary() const override;
    void turnPhotos(const std::map<wxString, int>& degreesByLocation) override;
    /// The user has come back from another program, which may have changed photos.
    void onAppActivated();

    // Questions that the window asks by itself, once it is told that a user sits at it: contentchecks.cpp,
    // enhancequestion.cpp
    /// About photos that have gone since the project was opened.
    void allowPageChecks() { m_asksForMissingPhotos = m_isPageCheckDue = true; }
    void checkPagesSoon() override { m_isPageCheckDue = true, m_isAfterUndo = false; }
    void allowEnhanceQuestion();

    // Warnings and exports: exportcommands.cpp
    void showWarning(int page, int object) override;
    void batchExportFolder(const wxString& folder);
    bool isBatchExporting() const override { return m_batchExporting; }

    // What the model tells: frame.cpp
    void objectRemoved(int page, int index) override;
    void objectInserted(int page, int index) override;
    void objectsReordered(int page, const IndexSet& moved) override;

protected:
    const wxEventTable* GetEventTable() const override;
    wxEventHashTable& GetEventHashTable() const override;

private:
    class StartTabHost;
    struct SideColumn {
        TabbedPanel* panel = nullptr;
        SwitchBitmapButton* opener = nullptr;
        wxSizer* sizer = nullptr;
        bool shown = true;  // as the user wants it; full screen does without
    };
    enum class Question { open, due, asked };

    // ---- The handlers

    using Command = void(wxCommandEvent& event);
    using UpdateRule = void(wxUpdateUIEvent& event);

    // Project and file commands
    Command OnNewProject, OnOpenProject, OnOpenProjectAsTemplate, OnSave, OnSaveAs, OnSaveInAllShapes,
        OnSetCoverBackgroundColour, OnPreferences, OnCheckForWarnings, OnBatchExports, OnExportQuickProofPdf,
        OnSaveLayoutAsTemplate, OnManageSavedTemplates, OnSaveAllTemplatesAsQMT, OnSaveReshapeAllLSTemplates,
        OnSaveAllAsTemplates, OnCompanyWebsite, OnGetPrice, OnImportCalendarDates, OnImportBranding,
        OnExitCommand;
    UpdateRule OnUpdateNeedsDocument, OnUpdateSetCoverBackgroundColour, OnUpdateExportCommands,
        OnUpdateManageSavedTemplates, OnUpdateSaveTemplates, OnUpdateImportCalendarDates;

    // Edit commands
    Command OnUndo, OnRedo, OnCut, OnCopy, OnPaste, OnDelete, OnReplaceMode, OnAlwaysDeletePlaceholder,
        OnSelectAll, OnDeselectAll, OnShowRulers, OnShowGuides, OnClearGuides, OnSnapDragging;
    UpdateRule OnUpdateUndo, OnUpdateRedo, OnUpdateCut, OnUpdateCopy, OnUpdatePaste, OnUpdateDelete,
        OnUpdateReplaceMode, OnUpdateShowGuides, OnUpdateClearGuides, OnUpdateCanvasCommand;

    // Main tabs, side panels and views
    Command OnSwitchTab, OnFullscreenLayout, OnShowLeftPanelTab, OnLayoutPanelTab, OnShowRightPanelTab,
        OnPanelOpener, OnSinglePageView, OnFacingPagesView, OnAddAllPhotos;
    UpdateRule OnUpdateSort, OnUpdatePreview, OnUpdateLayoutOrCoverTab, OnUpdateSidePanelTab,
        OnUpdateOnlinePanelTab, OnUpdateBackgrounds, OnUpdateLayouts, OnUpdateTemplatesTab,
        OnUpdateAceLayoutsTab, OnUpdateEmbellishments, OnUpdatePageView;

    // Page commands
    Command OnNewPageAtEnd, OnGoToCover, OnGoToFirstPage, OnGoToPreviousPage, OnGoToNextPage, OnGoToLastPage,
        OnGoToPageNumber, OnInsertNewPages, OnMovePages, OnDeletePages, OnConvertProduct, OnChangePageSize;
    UpdateRule OnUpdateInsertPages, OnUpdateGoToCover, OnUpdateGoBackward, OnUpdateGoForward,
        OnUpdateMovePages, OnUpdateDeletePages, OnUpdateProductTypeMenu, OnUpdatePageSizeMenu;

    // Photo commands
    Command OnLocatePhotoInLibrary, OnApplyLastFrame, OnPreviewFullscreen, OnAlwaysApplyToNewPhotos,
        OnApplyToAll, OnClearAll, OnEnhanced;
    UpdateRule OnUpdateLocatePhotoInLibrary, OnUpdateApplyLastFrame, OnUpdatePreviewFullscreen,
        OnUpdateAlwaysApplyToNewPhotos, OnUpdateAutoEnhanceAll, OnUpdateEnhanced;

    // Text commands
    Command OnTextToolButton, OnSetStyles, OnTextAlignment, OnApplyTextStyle, OnUseFilenameAsPhotoCaptions,
        OnSetAllPhotoCaptionsToFilenames, OnClearAllCaptions, OnPageNumbering, OnEditText;
    UpdateRule OnUpdateTextToolButton, OnUpdateTextCommands, OnUpdateCoverTabOnly, OnUpdateTextAlignment,
        OnUpdateSelectStyle, OnUpdateUseFilenameAsPhotoCaptions, OnUpdateCaptionCommands, OnUpdateEditText;

    // Layout commands that have a meaning in the Sort tab, too
    Command OnRotate, OnSetAsBackground, OnClearBackgroundImage;
    UpdateRule OnUpdateRotate, OnUpdateSetAsBackground, OnUpdateClearBackgroundImage;

    // All that stand complete in their menu's row: pageedits.cpp
    Command OnPageEdit;
    UpdateRule OnUpdatePageEdit;

    // Lock commands
    Command OnLockObject, OnLockInPage, OnLockBook;
    UpdateRule OnUpdateLock, OnUpdateLockObject, OnUpdateLockBook;

    // Help commands
    Command OnHelp, OnAbout, OnCheckForUpdates, OnCheckCustomBranding;

    // Events that are no commands
    void OnCharHook(wxKeyEvent& event);
    void OnClose(wxCloseEvent& event);
    void OnAutoSaveDone(WorkItemEvent& event);
    void OnHotPackInstall(HotPackInstallEvent& event);
    void OnColourChosen(ColourChoiceEvent& event);
    void OnColourChoiceCancelled(ColourChoiceEvent& event);

    static const std::vector<CommandBinding>& commandBindings();

    // ---- Their helpers, by source file

    // openproject.cpp
    bool chooseProject(bool checkAllPictures);
    bool adoptSoftwareCode(OvDoc& document);
    void switchPartner(const wxString& softwareCode);
    /// Everything takes the look and the words of the partner in force.
    void switchUI();

    // contentchecks.cpp
    /// What is to become of missing photos once the project is open; nothing when the user gives it up.
    std::optional<std::vector<PhotoRemoval>> runProjectOpenChecks(OvDoc& document, ContentAnswers& answers,
                                                                  bool checkAllPictures);
    PageSpan getShownPages() const;
    /// After their disk has been away.
    void showReturnedPhotos();
    void checkShownPages(const Media::PhotoSearch& photos);
    void keepCheckingPhotos();
    std::set<wxString> getPhotosToCheck();
    void takeOverChangedPhotos(const Media::PhotoSearch& photos);
    /// Undo brings back the shapes that photos had. No question stands between it and redo.
    void checkPagesAfterUndo();

    // saveproject.cpp. Those that answer a bool have told the user why when it is false.
    bool saveProject();
    bool writeProject(const wxString& path);
    /// Where to look for projects first.
    wxString getProjectFolder() const;
    /// Empty when the user cancels.
    wxString askForPath(const wxString& title, const wxString& fileTypes);

    // autosave.cpp
    std::shared_ptr<OvDoc> copyForAutoSave() const;
    /// The project's, as findAutoSave takes it.
    wxString getPathForAutoSave() const;
    /// Returns when no copy is being written any more.
    void finishAutoSave();
    void removeStaleAutoSave();
    void removeAutoSave(const wxString& projectPath);

    // maintabs.cpp, tabbar.cpp
    static constexpr int tabBarHeight = 46;
    wxWindow* createTabBar();
    wxWindow* getTabPanel(MainTab tab);
    void selectTabButton(MainTab tab);

    // starttab.cpp, sorttab.cpp, previewtab.cpp
    wxWindow* createStartPanel();
    void enterStartTab();
    /// Lays the list out, if that is the tab shown. False when the user has to stay there.
    bool leaveSortTab(MainTab next);
    /// For a project that was saved there: its pages have no layout yet.
    void returnToSortTab();
    void showBookPreview();

    // sidepanels.cpp
    wxSizer* createSeparatorColumn();
    void createSideColumn(SideColumn& column, TabbedPanel* panel);
    void showSideColumns();
    /// Those that the main tab has a use for.
    void enableLeftPanelTabs();
    void showPanelTab(SideColumn& column, int tab);
    bool hasPanelTab(int tab) const;

    // menubar.cpp, productmenus.cpp
    void createMenuBar();
    wxMenu* createMenu(const std::vector<MenuRow>& rows);
    void updateProductTypeMenu();
    void updatePageSizeMenu();
    void updatePageNumberingMenu();

    // pagecommands.cpp, photocommands.cpp, covercolour.cpp
    void goToOtherPage(int page);
    void enhanceAllPhotos(bool on);
    void closeColourDialog();

    // exportcommands.cpp
    /// Fills the window's own dialog with the warnings of these categories; true when there are any.
    bool checkWarnings(int categoryMask);
    void showWarnings();
    /// They go with their project.
    void hideWarnings();
    /// The book is laid out, can be bound and is saved; else the user knows why not.
    bool prepareExport();

    // onlinecommands.cpp, installpackages.cpp, helpcommands.cpp
    bool downloadBlocksClose();
    bool uploadBlocksClose();
    void offerUpdate(const UpdateCheckResult& result);
    /// Answers the file names of the packages that are in place.
    std::set<wxString> installContent();
    void installBranding();
    void showCustomBranding();

    // ---- State

    // What is shown
    MainTab m_activeTab = MainTab::start;
    int m_currentPage = 1;
    bool m_fullscreenLayout = false;
    int m_previewPageMode = 2;

    // What is known of the project
    std::set<wxString> m_usedPhotos;
    std::set<wxString> m_usedFrames;
    std::unique_ptr<ContentAnswers> m_contentAnswers;
    bool m_isPageCheckDue = false;
    bool m_isAfterUndo = false;
    bool m_isBookCheckDue = false;  // the strip shows all pages
    bool m_asksForMissingPhotos = false;
    std::unique_ptr<Media::PhotoSearch> m_photoSearch;  // for the next check of the pages
    Question m_enhanceQuestion = Question::open;

    // What is under way
    bool m_batchExporting = false;
    ColourChoiceDialog* m_colourDialog = nullptr;  // the cover's, while it is open
    OvColour m_coverColourBefore;

    // Editing
    std::unique_ptr<EditingView> m_editingView;
    std::unique_ptr<Clipboard> m_clipboard;
    std::unique_ptr<FrameType> m_lastFrame;  // null until one has been applied

    // The toolkit owns the windows and sizers.
    SwitchWindow* m_tabBar = nullptr;
    std::map<MainTab, SwitchTabBitmapButton*> m_tabButtons;
    StartTab::Panel* m_startPanel = nullptr;
    CanvasPanel* m_canvasPanel = nullptr;
    SortPanel* m_sortPanel = nullptr;
    FinishPanel* m_finishPanel = nullptr;
    DocWarningDialog* m_warningDialog = nullptr;  // made when it is first needed
    SwitchWindow* m_bottomStrip = nullptr;
    wxBoxSizer* m_mainRowSizer = nullptr;
    wxBoxSizer* m_centreSizer = nullptr;
    SideColumn m_leftColumn;
    SideColumn m_rightColumn;

    // Work in the background
    std::vector<std::shared_ptr<Errand>> m_errands;  // what waits for a server unseen
    std::unique_ptr<WorkQueue> m_autoSaveQueue;
    std::intptr_t m_autoSaveSession = 0;  // tells late reports from those that count
    wxTimer m_autoSaveTimer;
    bool m_isAutoSaveFailureTold = false;

    /// What the project's file held when it was last read or written here; nothing where that isn't known.
    std::optional<size_t> m_fileAsKnown;
    /// The project's file couldn't be read when it was opened from its automatic copy. Until it is saved,
    /// that copy stays as it was found, and the changes are saved automatically as those of one without a
    /// name.
    bool m_isOnlyCopyReadable = false;
};

}  // namespace Ov
