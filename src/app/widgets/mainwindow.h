#pragma once

#include <wx/colour.h>
#include <wx/gdicmn.h>
#include <wx/string.h>

#include "app/widgets/maintab.h"
#include "engine/model/mainwindowview.h"

namespace Ov {

/// What the views ask of the main window, which fills it in. Window thread only.
class MainWindow : public MainWindowView {
public:
    /// Null until the window exists; views are made before it is complete.
    static MainWindow* get();

    virtual MainTab getActiveTab() const = 0;
    virtual void setActiveTab(MainTab tab) = 0;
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

    // The photos that stand in the project, by the path of their image reference.
    virtual bool isPhotoUsed(const wxString& path) const = 0;
    virtual void addUsedPhoto(const wxString& path) = 0;
    virtual void removeUsedPhoto(const wxString& path) = 0;
    virtual void rebuildUsedPhotoSet() = 0;

    /// The cover's colour has changed: the canvas and the strip follow.
    virtual void refreshAfterCommand() = 0;
    /// Something that all pages show has changed, such as a text style.
    virtual void refreshAllPages() = 0;
    /// What the canvas under this point of the screen has drawn there; black beside the canvases.
    virtual wxColour getShownColourAt(const wxPoint& screen) const = 0;
    /// Ticks one of a group of menu items.
    virtual void tickView(int command) = 0;

protected:
    static void set(MainWindow* window);
};

}  // namespace Ov
