#pragma once

#include <optional>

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
    BackgroundPanel* getBackgroundPanel() { return content().backgrounds; }
    FramePanel* getFramePanel() { return content().frames; }
    EmbellishmentPanel* getEmbellishmentPanel() { return content().embellishments; }
    LayoutPanel* getLayoutPanel() { return content().layouts; }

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
    /// Before an installation, and after it; each page then shows what is new.
    void noteContent() { content(); }
    void reloadContent();
    /// When the program ends.
    void stopWork();

private:
    /// The pages that show the installed content.
    struct Content {
        BackgroundPanel* backgrounds;
        FramePanel* frames;
        EmbellishmentPanel* embellishments;
        LayoutPanel* layouts;
    };
    /// Made when they are first needed: the start page doesn't wait for them.
    const Content& content();

    CanvasPanel& m_canvasPanel;
    LibraryPanel* const m_photos;
    std::optional<Content> m_content;
};

}  // namespace Ov
