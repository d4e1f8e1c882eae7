// The main window's side of the Start tab: beginning a new project, and what the start script asks of the
// window.
#include <wx/app.h>

#include "app/controller/damagedpackage.h"
#include "app/controller/frame.h"
#include "app/controller/projectopenchecks.h"
#include "app/dialogs/onetimeremindingdialog.h"
#include "app/export/finishpanel.h"
#include "app/layout/canvaspanel.h"
#include "app/library/library.h"
#include "app/library/librarypanel.h"
#include "app/panels/leftpanel.h"
#include "app/panels/rightpanel.h"
#include "app/sort/sortpanel.h"
#include "app/starttab/panel.h"
#include "app/widgets/switchwindow.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/script/scriptengine.h"
#include "engine/settings/translate.h"
#include "engine/templates/store.h"

namespace Ov {

namespace {

// Stays silent when at least one template fits the card in its present orientation.
void remindOfCardTemplates(const DocType::Base& product) {
    if (!product.isCard()) return;
    if (!Template::Store().templatesFor(product.getPageFormat().orientation, product).empty()) return;
    OneTimeRemindingDialog(translate("Card Templates Not Installed"),
                           "/DontRemindOfGiftcardTemplatesNotInstalled",
                           translate("You can get templates for Greeting Cards by installing new packages or "
                                     "updating existing ones via the Updater panel."))
        .ShowModal();
}

// The message is for products that count the cover among their pages, limit the page count and
// would be refused for export as they stand. The multiple is read only after
// preventsExportForPageCount() has returned true.
void remindOfPageCount(const DocType::Base& product) {
    int multiple = 1;
    if (!product.hasCoverAmongPages() || !product.preventsExportForPageCount(multiple) ||
        !product.isMinMaxPageCountEnabled())
        return;
    OneTimeRemindingDialog(translate("Booklet Details"), "/DontRemindOfPageCountNeedToBeMultiple",
                           translate("Booklets can have a minimum of %d pages and a maximum of %d pages, "
                                     "including cover. The final page count must be a multiple of %d.",
                                     product.getMinPageCount(), product.getMaxPageCount(), multiple))
        .ShowModal();
}

}  // namespace

// Carries out in the main window what the Start panel asks for. Being nested in Frame it may use
// the private members. It keeps only a reference, so the frame has to outlive it; the panel owns
// the host itself.
class Frame::StartTabHost : public StartTab::Host {
public:
    explicit StartTabHost(Frame& frame) : m_frame(frame) {}

    void tellScriptMissing() override { tellEssentialFilesMissing(); }
    bool mayDiscardProject() override {
        // The Export tab may refuse to be left, and must do so before the project is given up.
        if (m_frame.m_activeTab == MainTab::exporting && !m_frame.m_finishPanel->storeCustomerDetails())
            return false;
        // Every answer but Cancel lets the new project go ahead.
        return m_frame.askSaveChanges(true) != wxCANCEL;
    }

    // The order matters. Automatic saving is finished before the document it works on is
    // overwritten, and the window is told last, when the document, the picture cache and the
    // content answers all belong to the new project.
    void setProject(const OvDoc& project) override {
        m_frame.finishAutoSave();
        windowDocument()->assign(project, "");
        PictureCache::instance().clear();
        *m_frame.m_contentAnswers = {};
        m_frame.onProjectReplaced(true);
    }

    // Looks at the current document, so for a new project it has to follow setProject().
    void remindCardTemplates() override {
        remindOfCardTemplates(windowDocument()->getDocType());
        remindOfPageCount(windowDocument()->getDocType());
    }

    void createLayouts(const Script::Engine& engine) override {
        // getSortPanel() makes the panel if need be, so this works before the Sort tab has ever
        // been opened. The script's engine is handed over here, where leaveSortTab() passes null.
        m_frame.getSortPanel()->createLayouts(&engine);
        m_frame.onProjectReplaced(true);  // also the cover, the styles and the locks may be new
    }

    // For the Layout tab goToPage() does everything. For another tab that tab is opened first, and
    // the page is turned to only if its index is above 0. Without a tab the active one is not set
    // here. So Sort with start page 0 just opens the Sort tab.
    void showFirstPage(std::optional<MainTab> tab) override {
        const int page = windowDocument()->getDocType().getStartPageIndex();
        if (tab == MainTab::layout) return m_frame.goToPage(page);  // on the Cover tab where that is all
        if (tab) m_frame.setActiveTab(*tab);
        if (page > 0) m_frame.goToPage(page, true, true, true, true);
    }

    void resetTitle() override { m_frame.updateTitle(true); }

    void showDefaultLeftPanel() override {
        m_frame.getLeftPanel()->setActiveTab(m_frame.getLeftPanel()->getDefaultTab());
    }
    void selectPackageInPanels(const wxString& title) override {
        m_frame.getLeftPanel()->selectPackage(title);
    }
    void showRightPanel(int tab) override { m_frame.getRightPanel()->setPage(tab); }
    wxString getLibraryFolder() const override { return m_frame.getLibraryPanel()->getLibrary()->getCwd(); }
    void setLibraryFolder(const wxString& folder) override { m_frame.getLibraryPanel()->setFolder(folder); }

    void switchPartner(const wxString& softwareCode) override { m_frame.switchPartner(softwareCode); }

private:
    Frame& m_frame;
};

wxWindow* Frame::createStartPanel() {
    // The frame keeps a plain pointer for later calls, while the panel is its child window and
    // goes with it.
    return m_startPanel = new StartTab::Panel(this, std::make_unique<StartTabHost>(*this));
}

bool Frame::reloadStartTabScript() {
    // When the reload fails, the title and the active tab stay as they are.
    if (!m_startPanel->reloadScript(true)) return false;
    updateTitle(true);
    setActiveTab(MainTab::start);
    return true;
}

void Frame::OnNewProject(wxCommandEvent&) {
    // No automatic copy is to be begun while the user decides what becomes of the project.
    m_autoSaveTimer.Stop();
    // In a full-screen layout restart() isn't even called, because the test stops at its first
    // part.
    if (!m_fullscreenLayout && m_startPanel->restart()) {
        updateTitle(true);
        setActiveTab(MainTab::start);
    } else {
        // The project goes on, so the tab buttons are set back to the tab that is still active.
        selectTabButton(m_activeTab);
    }
    // Stands after both branches, since the timer was stopped whatever the user then decided.
    restartAutoSaveTimer();
}

void Frame::enterStartTab() {
    hideWarnings();
    removePageSizeMenu();
    m_startPanel->holdKeyboard();
    getRightPanel()->leaveToolsTab();
    // Both columns are wanted on the Start tab; if they already are, the new layout and repaint
    // are spared.
    if (m_leftColumn.shown && m_rightColumn.shown) return;
    m_leftColumn.shown = m_rightColumn.shown = true;
    showSideColumns();
}

// Runs the action once, after the tab bar has been painted. The handler stays bound, but the first
// paint takes the action out of it, so later ones do nothing more.
void Frame::callWhenShown(std::function<void()> action) {
    m_tabBar->Bind(wxEVT_PAINT, [action](wxPaintEvent& event) mutable {
        // Lets the bar's own paint handling go on; without it this handler would swallow the
        // event.
        event.Skip();
        // CallAfter() puts the action off until the paint event is over, so it may open dialogs or
        // change windows. The exchange empties the captured function at the same moment.
        if (action) wxTheApp->CallAfter(std::exchange(action, nullptr));
    });
    m_tabBar->Refresh();  // it may have been painted already
}

}  // namespace Ov
