/*
 * Shows web pages in a side panel, with one of three views visible at a time: loading, download or
 * the page itself. HtmlRenderer does the fetching; its progress comes back as HtmlThreadEvent and
 * DownloadEvent, which move the gauges and choose the view. When a link has ended, onLinkEnded
 * brings the page back first and then reports the outcome or starts an installation. m_hasPage
 * tells whether the renderer has a page worth returning to. The two derived panels supply their
 * texts, ids and start address.
 */
#include "app/online/htmlpanel.h"

#include <wx/gauge.h>
#include <wx/menu.h>

#include "app/dialogs/messageboxes.h"
#include "app/online/htmlrenderer.h"
#include "app/online/outsidedialogs.h"
#include "app/widgets/controlevent.h"
#include "app/widgets/mainwindow.h"
#include "app/widgets/switchbitmapbutton.h"
#include "app/widgets/switchstatictext.h"
#include "app/widgets/switchwindow.h"
#include "engine/online/downloadevent.h"
#include "engine/online/serverqueries.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/exit.h"

namespace Ov {

namespace {

constexpr SwitchColourId ground = SwitchColourId::rightPanel;
constexpr int border = 10;

// Splits the path into file name and folder for the message. The longer text is for a program,
// after which onLinkEnded asks for the exit.
void tellArrival(const wxString& path, bool isProgram) {
    const char* text = isProgram ? "%s has been downloaded to this folder:\n\n%s\n\n$partnerSoftware now "
                                   "closes, so that you can install it."
                                 : "%s has been downloaded to this folder:\n\n%s";
    tell(translate(text, path.AfterLast('/'), wxPathOnly(path)), "Updater - Downloader");
}

}  // namespace

HtmlPanel::HtmlPanel(wxWindow* parent, const Design& design)
    : TitledPage(parent, design.title), m_design(design) {
    getTitleRow()->AddStretchSpacer();
    getTitleRow()->Add(
        new SwitchBitmapButton(this, design.menuId, "panel-menu-button.png", "", "", "",
                               translate("Updater menu"), SwitchTextStyleId::panelTitle, ground),
        wxSizerFlags().CentreVertical());

    // Also sets m_pageGauge, which createView returns through its parameter.
    m_loadingView = createView(m_pageGauge);
    addText(m_loadingView, translate(design.loadingText), wxALL);
    addButton(m_loadingView, design.reloadId, "Reload");

    m_downloadView = createView(m_downloadGauge);
    m_fileText = addText(m_downloadView, "", wxLEFT | wxTOP | wxRIGHT);
    m_statusText = addText(m_downloadView, "", wxLEFT | wxTOP | wxRIGHT);
    addButton(m_downloadView, wxID_CANCEL, "Cancel");

    m_renderer = new HtmlRenderer(*this);
    m_renderer->Hide();
    GetSizer()->Add(m_renderer, wxSizerFlags(1).Expand());

    for (const auto& type : {wxEVT_BUTTON, wxEVT_MENU})
        bindAction(*this, type, design.reloadId, [this] { reload(); });
    bindAction(*this, wxEVT_BUTTON, design.menuId, [this] { showMenu(); });
    bindAction(*this, wxEVT_BUTTON, wxID_CANCEL, [this] { cancelDownload(); });
    Bind(EVT_HTML_THREAD, &HtmlPanel::onThreadEvent, this);
    Bind(EVT_DOWNLOAD, &HtmlPanel::OnDownload, this);
    EventHandlerRegistry::getInstance().add(this);
    // Put off until the constructors are done, as the derived panel's own getStartURL doesn't take
    // effect before that.
    CallAfter(&HtmlPanel::reload);
}

HtmlPanel::~HtmlPanel() {
    // The registry must not keep a pointer to a panel that is gone.
    EventHandlerRegistry::getInstance().remove(this);
}

// The view starts hidden and showView brings it up. Its gauge begins with a range of 100, which
// suits the percentages of a download; for pages the range is set by events.
wxWindow* HtmlPanel::createView(wxGauge*& gauge) {
    auto* view = new SwitchWindow(this, wxID_ANY, ground);
    view->Hide();
    view->SetSizer(new wxBoxSizer(wxVERTICAL));
    gauge = new wxGauge(view, wxID_ANY, 100, wxDefaultPosition, wxDefaultSize, wxGA_HORIZONTAL | wxGA_SMOOTH);
    view->GetSizer()->Add(gauge, wxSizerFlags().Expand().Border(wxALL, border));
    GetSizer()->Add(view, wxSizerFlags().Expand());
    return view;
}

SwitchStaticText* HtmlPanel::addText(wxWindow* view, const wxString& text, int sides) {
    auto* label = new SwitchStaticText(view, wxID_ANY, text, m_design.textStyle, ground, wxDefaultPosition,
                                       wxDefaultSize, wxST_NO_AUTORESIZE | wxST_ELLIPSIZE_MIDDLE);
    // A least width of 1 lets the panel stay narrow: a long file name is shortened in the middle
    // instead of pushing the panel wider.
    label->SetMinSize({1, label->GetCharHeight() + 2});
    view->GetSizer()->Add(label, wxSizerFlags().Expand().Border(sides, border));
    return label;
}

void HtmlPanel::addButton(wxWindow* view, int id, const char* label) {
    const SwitchBitmapButton::ThreeImages images{"finish_button_finish-l.png", "finish_button_finish-c.png",
                                                 "finish_button_finish-r.png"};
    view->GetSizer()->Add(
        new SwitchBitmapButton(view, id, images, translate(label), "", m_design.buttonStyle, ground),
        wxSizerFlags().CentreHorizontal().Border(wxALL, border));
}

void HtmlPanel::reload() {
    m_renderer->loadPage();
}

void HtmlPanel::followLink(const wxString& address, const wxString& target) {
    m_renderer->OnLinkClicked(wxHtmlLinkInfo(address, target));
}

void HtmlPanel::cancelDownload() {
    m_renderer->cancelDownload();
}

void HtmlPanel::stopLoading() {
    // Discards whatever is queued for this panel, including the reload put off by the constructor,
    // which would otherwise start a loader after the stop.
    DeletePendingEvents();  // the start page may not have been asked for yet
    m_renderer->stopLoaders();
}

void HtmlPanel::showMenu() {
    wxMenu menu;
    menu.Append(m_design.reloadId, translate(m_design.reloadItem));
    const wxRect button = FindWindow(m_design.menuId)->GetRect();
    PopupMenu(&menu, button.x + button.width, button.y);
}

// The only place that changes between the views, so that exactly one is visible. The panel is laid
// out first to give the view its size, then the view arranges its own children within it.
void HtmlPanel::showView(wxWindow* view) {
    for (wxWindow* other : {m_loadingView, m_downloadView, static_cast<wxWindow*>(m_renderer)})
        other->Show(other == view);
    Layout();
    view->Layout();
}

void HtmlPanel::showWelcome() {
    showOwnPage("help/welcome.html");
}

void HtmlPanel::showOwnPage(const char* name) {
    showView(m_renderer);
    m_renderer->showOwnPage(ProgramEnvironment::getInstance().makeProgramPath(name));
    // A page from the program's folder counts too, so showPageAgain returns to it after a
    // download.
    m_hasPage = true;
}

// Loads the start page if there is nothing to go back to, for instance when a page load was begun
// and not finished.
void HtmlPanel::showPageAgain() {
    if (m_hasPage) {
        showView(m_renderer);
    } else {
        reload();
    }
}

void HtmlPanel::onThreadEvent(HtmlThreadEvent& event) {
    // Events may still be queued from a loader that has been replaced; they must not move the
    // gauges or change the view.
    if (!m_renderer->isCurrent(event)) return;
    switch (event.kind) {
        case HtmlThreadEvent::start:
            // Whatever was shown before is no longer valid; only a finished page or one of the
            // program's own sets this again.
            m_hasPage = false;
            m_pageGauge->SetRange(100);
            m_pageGauge->SetValue(1);
            return showView(m_loadingView);
        case HtmlThreadEvent::range:
            return m_pageGauge->SetRange(event.value);
        case HtmlThreadEvent::step:  // a line may have several pictures
            // Stops at the end of the range: at 40 of 40 a further step leaves 40.
            return m_pageGauge->SetValue(std::min(m_pageGauge->GetValue() + 1, m_pageGauge->GetRange()));
        case HtmlThreadEvent::done:
            m_renderer->dropLoader();
            showView(m_renderer);
            m_renderer->showFetchedPage(event.text);
            m_hasPage = true;
            return;
        case HtmlThreadEvent::pageFailed:
            m_renderer->dropLoader();
            // The failure is shown as a page, without a message box.
            return showOwnPage("help/page_failed.html");
        case HtmlThreadEvent::packageArrived:
        case HtmlThreadEvent::fileArrived:
        case HtmlThreadEvent::linkFailed:
            return onLinkEnded(event);
    }
}

void HtmlPanel::onLinkEnded(const HtmlThreadEvent& event) {
    m_renderer->dropLoader();
    if (event.kind == HtmlThreadEvent::fileArrived) m_hasPage = false;  // the server may know of it
    showPageAgain();
    MainWindow* window = MainWindow::get();
    // Takes the text that OnDownload has kept and empties the field, so that the next link doesn't
    // report an old failure.
    const wxString failure = std::exchange(m_downloadFailure, {});
    if (event.kind == HtmlThreadEvent::linkFailed) {
        // The texts are captured by value, since the event may be gone when this runs. Either may
        // be empty, and then its message is left out.
        callOutsideDialogs(*this, [text = event.text, failure] {
            if (!text.empty()) tell(text, "Updater", wxICON_WARNING);
            if (!failure.empty()) tell(failure, "Updater - Downloader");
        });
    } else if (event.kind == HtmlThreadEvent::packageArrived) {
        if (window) window->startHotPackInstall(false);
    } else {
        if (window) window->setPendingFile(event.text);
        // A value other than 0 marks the file as a program.
        callOutsideDialogs(*this, [path = event.text, isProgram = event.value != 0] {
            tellArrival(path, isProgram);
            // Follows the message, which has told the user that the program closes.
            if (isProgram) Exit::getInstance()->requestExit();
        });
    }
}

void HtmlPanel::OnDownload(DownloadEvent& event) {
    // Ignores what arrives late from an earlier loader or after the download has ended.
    if (!m_renderer->isCurrent(event) || !m_renderer->isDownloading()) return;
    if (event.kind == DownloadEvent::started) {
        // Only the part after the last slash is shown. The gauge goes back to 0 before the view
        // appears, so nothing of an earlier download is seen.
        m_fileText->SetLabelText(translate("Downloading: %s", event.text.AfterLast('/')));
        m_statusText->SetLabelText(translate("Connecting to server..."));
        m_downloadGauge->SetValue(0);
        showView(m_downloadView);
    } else if (event.kind == DownloadEvent::progress) {
        m_downloadGauge->SetValue(event.percent);
        m_statusText->SetLabelText(translate("Downloaded: %dKB of %dKB", event.received, event.expected));
    } else if (event.kind == DownloadEvent::failed) {
        // Only kept here; onLinkEnded tells it once the page is back in view.
        m_downloadFailure = event.text;
    }
}

UpdaterPanel::UpdaterPanel(wxWindow* parent)
    : HtmlPanel(parent, {"UPDATER", "Loading Updater...", "Reload Updater", 10204, 10246,
                         SwitchTextStyleId::updaterPanel, SwitchTextStyleId::updaterPanelButton}) {}

wxString UpdaterPanel::getStartURL() const {
    // The query is appended as it comes, while InspirationPanel puts in the "?" itself.
    return AppSettings::getInstance().getUpdaterStartURL() + buildUpdaterQuery();
}

InspirationPanel::InspirationPanel(wxWindow* parent)
    : HtmlPanel(parent, {"INSPIRATION", "Loading Inspiration...", "Reload Inspiration", 10206, 10205,
                         SwitchTextStyleId::inspirationPanel, SwitchTextStyleId::inspirationPanelButton}) {}

wxString InspirationPanel::getStartURL() const {
    return AppSettings::getInstance().getInspirationStartURL() + "?" +
           ProgramEnvironment::buildServerQueryString();
}

}  // namespace Ov
