#pragma once

#include "app/widgets/tabbedpanel.h"
#include "engine/model/doctypes/leftpaneltab.h"

namespace Ov {

class BackgroundPanel;
class CanvasPanel;
class EmbellishmentPanel;
class FramePanel;
class LayoutPanel;
class LibraryPanel;

/// The side panel on the left: all that goes onto a page. It passes on to its pages what happens to the
/// project, the skin and the installed content. A tab has the id of the command that shows it.
class LeftPanel : public TabbedPanel, public SwitchObject {
public:
    /// Shows the start panel, with all tabs disabled.
    LeftPanel(wxWindow* mainWindow, CanvasPanel& canvasPanel);
    void onSwitch() override;

    LibraryPanel* getLibraryPanel() const { return m_photos; }
    BackgroundPanel* getBackgroundPanel() const { return m_backgrounds; }
    FramePanel* getFramePanel() const { return m_frames; }
    EmbellishmentPanel* getEmbellishmentPanel() const { return m_embellishments; }
    LayoutPanel* getLayoutPanel() const { return m_layouts; }

    LeftPanelTab getActiveTab() const;
    /// Shows the page and ticks its item in the View menu.
    void setActiveTab(LeftPanelTab tab);
    /// The one that the product prefers. For Layouts it chooses the Templates sub-tab.
    LeftPanelTab getDefaultTab();
    void enableTab(LeftPanelTab tab, bool on = true);
    void enableAllTabs(bool on = true);

    /// With the number of photos that the templates shown are for.
    void OnOpenDocument(int placeholderCount);
    /// For a new project: as many as the start tab puts on a page.
    void OnOpenDocument();
    /// After the current page or its pictures have changed.
    void refreshVisibleGrid();
    /// After other pictures have been selected.
    void refreshForSelection();
    /// The cells that show the page's photos are drawn again. What the user has chosen in them stays.
    void redrawPhotos();
    /// Each page shows the group of this name, if it has one.
    void selectPackage(const wxString& title);

    /// Before the skin is switched, and after it.
    void clearPendingWork();
    void reload();
    /// After an installation; each page shows what is new.
    void reloadContent();
    /// When the program ends.
    void stopWork();

private:
    LibraryPanel* const m_photos;
    BackgroundPanel* const m_backgrounds;
    FramePanel* const m_frames;
    EmbellishmentPanel* const m_embellishments;
    LayoutPanel* const m_layouts;
};

}  // namespace Ov
