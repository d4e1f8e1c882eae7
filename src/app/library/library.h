#pragma once

#include <wx/bitmap.h>
#include <wx/timer.h>

#include <map>
#include <memory>

#include "app/widgets/keyboardgrid.h"
#include "app/widgets/switchobject.h"
#include "engine/library/thumblist.h"
#include "engine/library/thumbthread.h"

class PageFormat;

namespace Ov {

class LibraryPanelBase;
struct DraggedItems;
namespace Media {
class Item;
}

/// The grid of thumbnails, two to a row: the photos of a folder, or the backgrounds of the packages. It keeps
/// pixels only near what is seen, and does no work while it is hidden. Window thread only.
class Library : public KeyboardGrid, public SwitchObject {
public:
    Library(LibraryPanelBase* parent, bool packageImages);
    ~Library() override;
    void onSwitch() override;

    // What it holds: library.cpp
    /// False, and nothing changes, when it is no folder. Its photos come when workers have found them.
    bool setCwd(const wxString& folder, bool onlyIfChanged);
    const wxString& getCwd() const { return m_folder; }
    /// Until the photos of a folder that was chosen just now are known.
    void waitForPhotos();
    /// Looks for new, changed and removed photos, in the background.
    void reload();
    /// Stops the work and empties the grid; `reload` fills it again.
    void clearThumbs();
    /// Those of the backgrounds that suit the format and the current product.
    void setItems(const std::vector<std::shared_ptr<const Media::Item>>& items, const PageFormat& format,
                  bool sort);
    int getSortOrder() const { return m_sortOrder; }
    void setSortOrder(int order);
    void setHideUsed(bool hide);
    /// The main window's set of used photos has changed.
    void refreshUsed();
    const ThumbList& getThumbs() const { return m_thumbs; }
    bool isThumbnailing() const { return m_thumbnailing; }
    bool hasThumbnail(int cell) const;

    // The selection: libraryselection.cpp
    bool hasSelection() const { return !m_thumbs.getSelection().empty(); }
    /// Empties the page first. Missing and unreadable photos give no picture, so there may be none.
    void getSelectedPictures(OvPage& page) { m_thumbs.getSelectedPictures(page, m_packageImages); }
    /// The photos that have a cell, in their order: what "Add all" adds.
    std::vector<ImageReference> getShownPhotos() const;
    /// Selects it, if it is in the folder shown.
    void locatePhoto(const ImageReference& photo);
    void rotateSelected(int degrees);

    /// In the window's coordinates.
    wxRect getCellRect(int cell) const;
    /// -1 for none.
    int hitTest(const wxPoint& point) const;

private:
    /// What a cell near the view is drawn with.
    struct Pixels {
        Image image;
        wxBitmap bitmap = {};  // with the user's turn; made when it is drawn
        double getScale() const { return double(std::max(image.width(), image.height())) / Thumb::side; }
    };

    // library.cpp
    void startThumbnails(const std::vector<wxString>& locations, bool resetRotation);
    void beginProgress(int range);
    void requestThumbnails();
    void onThumbEvent();
    void showFolder(std::vector<Thumb> photos);
    void showProgress(const wxString& started);
    static bool isUsed(const Thumb& thumb);

    // librarydrawing.cpp
    static constexpr int columns = 2;
    int countRows() const;
    void updateVirtualSize();
    /// The first cell that is seen, and the one after the last.
    std::pair<int, int> getVisibleCells() const;
    wxRect getIconRect(int cell, int degrees) const;
    void onPaint(wxPaintEvent& event);
    void drawCell(wxDC& dc, int cell);

    // libraryselection.cpp
    /// The turn that the icon under the point stands for; 0 where none is drawn.
    int getIconAt(const wxPoint& point) const;
    void onLeftDown(wxMouseEvent& event);
    void onLeftUp(wxMouseEvent& event);
    void onMotion(wxMouseEvent& event);
    void onLeftDClick(wxMouseEvent& event);
    void keepDelete(wxKeyEvent& event);
    int countCells() const override { return m_thumbs.getCellCount(); }
    int getSelectedCell() const override;
    void selectCell(int cell) override;
    void selectUpTo(int cell) override;
    void onReturn() override;
    DraggedItems getDraggedItems();
    void updateToolTip(const wxPoint& point);
    void rotateInProject();

    LibraryPanelBase* const m_parentPanel;
    const bool m_packageImages;
    wxString m_folder;
    int m_sortOrder;
    bool m_hideUsed = false;
    ThumbList m_thumbs;
    bool m_folderIsEmpty = false;         // not so while the grid is only cleared
    std::map<wxString, Pixels> m_pixels;  // by location

    std::unique_ptr<ThumbThread> m_thumbThread;
    bool m_thumbnailing = false;  // also while the work waits for the grid to be shown
    bool m_isOpening = false;     // the folder's photos aren't known yet
    bool m_owesRescan = false;    // one was asked for meanwhile
    wxTimer m_progressTimer;      // work that is over at once shows no bar

    wxFont m_font;
    int m_rowHeight = 0;  // grows with the letters
    wxColour m_textColour;
    wxBitmap m_usedBadge;
    wxBitmap m_rotateLeftIcon;
    wxBitmap m_rotateRightIcon;
    wxBitmap m_hint;

    /// From the button going down until it comes up, or a drag takes over.
    struct Press {
        wxPoint point;
        wxString pendingDeselect = {};
    };
    std::optional<Press> m_press;
    bool m_hasTurned = false;  // with the latest click
    bool m_hasAdded = false;   // with the latest key
};

}  // namespace Ov
