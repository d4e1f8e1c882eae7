#pragma once

#include <wx/colour.h>
#include <wx/gdicmn.h>
#include <wx/string.h>

#include <map>
#include <set>

#include "app/widgets/maintab.h"
#include "engine/model/mainwindowview.h"

namespace Ov {

class FrameType;
class Library;
struct DraggedItems;

/// What the views ask of the main window, which fills it in. Window thread only.
class MainWindow : public MainWindowView {
public:
    /// Null until the window exists; views are made before it is complete.
    static MainWindow* get();

    virtual MainTab getActiveTab() const = 0;
    virtual void setActiveTab(MainTab tab) = 0;
    /// The tab for laying out pages or the cover.
    virtual bool isLayoutShown() const = 0;
    virtual bool isFullscreenLayout() const = 0;
    virtual void toggleFullscreenLayout() = 0;

    /// The page shown; 1 when the project has become too short for it.
    virtual int getCurrentPageIndex() const = 0;
    /// The other page of the spread, in single-page view too. It may lie past the last page.
    virtual int getNextPageIndex() const = 0;
    /// A page of 0 or less always leads to the Cover tab, any other to the Layout tab unless `keepTab`.
    /// `force` draws a page again that is already shown.
    virtual void goToPage(int page, bool clearSelection, bool force, bool refreshPanels, bool keepTab) = 0;
    /// Shows the other page of the spread.
    virtual void goToNextPage(bool clearSelection) = 0;

    // What stands in the project; photos by the path of their image reference.
    virtual bool isPhotoUsed(const wxString& path) const = 0;
    virtual void addUsedPhoto(const wxString& path) = 0;
    virtual void removeUsedPhoto(const wxString& path) = 0;
    virtual void rebuildUsedPhotoSet() = 0;
    virtual bool isFrameUsed(const FrameType& frame) const = 0;
    virtual void rebuildUsedFrameSet() = 0;

    /// What the keyboard does in place of a drag: the view shown finds a place for them.
    virtual void addItems(const DraggedItems& items) = 0;
    virtual Library* getLibrary() const = 0;
    /// The pictures of these photos take the turns that the user has given them in the library.
    virtual void turnPhotos(const std::map<wxString, int>& degreesByLocation) = 0;
    /// Other pages have come onto the canvas; when the window has a moment, it looks for their photos.
    virtual void checkPagesSoon() = 0;

    /// Whether the project is saved afterwards. Asks with the message first when it has no file yet.
    virtual bool confirmSave(const wxString& message) = 0;
    /// Shows the page and selects the object, or opens the dialog that a warning of the cover stands for.
    virtual void showWarning(int page, int object) = 0;
    /// Then nothing that can be done without the user waits for them.
    virtual bool isBatchExporting() const = 0;

    /// The cover's colour has changed: the canvas and the strip follow.
    virtual void refreshAfterCommand() = 0;
    /// Something that all pages show has changed, such as a text style.
    virtual void refreshAllPages() = 0;
    /// What the canvas under this point of the screen has drawn there; black beside the canvases.
    virtual wxColour getShownColourAt(const wxPoint& screen) const = 0;
    /// Ticks one of a group of menu items.
    virtual void tickView(int command) = 0;

    /// 0 sorting, 2 laying out, 3 exporting.
    virtual void showQuickHelp(int step) = 0;
    /// Shows the Uploader with that Master File; an empty path asks for one. False when none was taken.
    virtual bool uploadMasterFile(const wxString& path) = 0;
    /// Shows the Uploader, which takes the file as soon as it is free.
    virtual void offerMasterFile(const wxString& path) = 0;
    /// An export may replace or delete this Master File. False when the user wants its upload to go on.
    virtual bool stopUploadForExport(const wxString& masterFile) = 0;
    /// Whatever has come of it, for each that was allowed.
    virtual void onExportEnded(const wxString& masterFile) = 0;
    // Both offer the packages, and have installed what the user has chosen when they return. False: the user
    // gives up the project.
    virtual bool offerMissingPackages(const std::set<wxString>& names) = 0;
    virtual bool offerPackageUpdates(const std::set<wxString>& names) = 0;
    /// Installs what the install index lists, when the window has a moment.
    virtual void startHotPackInstall(bool brandingImport) = 0;
    /// A download whose folder is shown when the program has ended.
    virtual void setPendingFile(const wxString& path) = 0;

protected:
    static void set(MainWindow* window);
};

}  // namespace Ov
