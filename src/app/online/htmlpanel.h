#pragma once

#include "app/online/titledpage.h"

class wxGauge;
class wxHtmlLinkInfo;

namespace Ov {

class DownloadEvent;
class HtmlRenderer;
class HtmlThreadEvent;
class SwitchStaticText;

/// A page of the right panel that shows the partner's web service. It has one of three faces: the page, a
/// gauge while a page loads, or the progress of a download.
class HtmlPanel : public TitledPage {
public:
    ~HtmlPanel() override;

    /// With its query.
    virtual wxString getStartURL() const = 0;

    void reload();
    bool isLoading() const { return m_loadingView->IsShown(); }
    /// As if it were clicked in the page.
    void followLink(const wxString& address, const wxString& target);
    void cancelDownload();
    /// Waits until nothing is fetched any more.
    void stopLoading();

    /// What stands there without a server.
    void showWelcome();

protected:
    struct Design {
        const char* title;
        const char* loadingText;
        const char* reloadItem;
        int menuId;
        int reloadId;
        SwitchTextStyleId textStyle;
        SwitchTextStyleId buttonStyle;
    };
    /// The start page follows when the window has a moment.
    HtmlPanel(wxWindow* parent, const Design& design);

private:
    wxWindow* createView(wxGauge*& gauge);
    SwitchStaticText* addText(wxWindow* view, const wxString& text, int sides);
    void addButton(wxWindow* view, int id, const char* label);
    void showView(wxWindow* view);
    void showOwnPage(const char* name);
    void showPageAgain();
    void showMenu();
    void onThreadEvent(HtmlThreadEvent& event);
    void onLinkEnded(const HtmlThreadEvent& event);
    void OnDownload(DownloadEvent& event);

    const Design m_design;
    HtmlRenderer* m_renderer;
    bool m_hasPage = false;  // the one that was asked for last
    wxWindow* m_loadingView;
    wxGauge* m_pageGauge;
    wxWindow* m_downloadView;
    wxGauge* m_downloadGauge;
    SwitchStaticText* m_fileText;
    SwitchStaticText* m_statusText;
    wxString m_downloadFailure;  // told when the download is over
};

class UpdaterPanel : public HtmlPanel {
public:
    explicit UpdaterPanel(wxWindow* parent);
    wxString getStartURL() const override;
};

class InspirationPanel : public HtmlPanel {
public:
    explicit InspirationPanel(wxWindow* parent);
    wxString getStartURL() const override;
};

}  // namespace Ov
