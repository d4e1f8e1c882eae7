#pragma once

#include <memory>
#include <vector>

#include "app/online/htmlview.h"
#include "engine/online/htmlthreader.h"

namespace Ov {

class HtmlPanel;

/// The page of a panel that shows the partner's web service. Each page and each download goes to a loader of
/// its own, which answers the panel; only the latest counts.
class HtmlRenderer : public HtmlView {
public:
    explicit HtmlRenderer(HtmlPanel& panel);
    ~HtmlRenderer() override;

    /// Ignored while a download runs.
    void OnLinkClicked(const wxHtmlLinkInfo& link) override;
    void followLink(const wxHtmlLinkInfo& link);
    /// The panel's start page, with a fresh query.
    void loadPage();
    void cancelDownload();
    /// Waits for all loaders.
    void stopLoaders();

    /// Whether the event comes from the loader that counts.
    bool isCurrent(const wxEvent& event) const { return m_loader && m_loader->getId() == event.GetId(); }
    bool isDownloading() const { return s_downloading == this; }
    /// Without waiting for it: what it still sends isn't current.
    void dropLoader();

    /// In any panel.
    static bool isDownloadInProgress() { return s_downloading != nullptr; }

private:
    void startLoader(const wxString& url, HtmlThreader::Job job);

    static inline const HtmlRenderer* s_downloading = nullptr;
    HtmlPanel& m_panel;
    wxString m_pageUrl;
    std::unique_ptr<HtmlThreader> m_loader;
    std::vector<std::unique_ptr<HtmlThreader>> m_dropped;  // until their threads have ended
};

}  // namespace Ov
