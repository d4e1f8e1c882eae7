/*
 * Sends a followed link where it belongs: to a spot in the page, to openLink(), or to a loader
 * that answers the panel. Starting a loader first retires the one before it to m_dropped, where it
 * can finish without anyone waiting. The renderers of all panels share s_downloading, which keeps
 * a second download from starting; dropLoader() takes the mark away.
 */
#include "app/online/htmlrenderer.h"

#include "app/online/htmlpanel.h"
#include "engine/online/address.h"
#include "engine/online/servers.h"

namespace Ov {

HtmlRenderer::HtmlRenderer(HtmlPanel& panel) : HtmlView(&panel), m_panel(panel) {}

HtmlRenderer::~HtmlRenderer() {
    stopLoaders();
}

void HtmlRenderer::OnLinkClicked(const wxHtmlLinkInfo& link) {
    if (m_loader && isDownloadInProgress()) return;
    followLink(link);
}

void HtmlRenderer::followLink(const wxHtmlLinkInfo& link) {
    const wxString& target = link.GetTarget();
    if (target == "reload") return loadPage();
    if (link.GetHref().StartsWith("#")) return HtmlView::OnLinkClicked(link);
    const wxString url = resolveAddress(link.GetHref(), m_pageUrl);
    const bool isDownload = target.Contains("download");
    if (!isWebAddress(url) || !hasServer(url) || (!isDownload && target.Contains("browser"))) {
        openLink(url);  // which refuses what it must
    } else if (!isDownload) {
        startLoader(url, HtmlThreader::Job::page);
    } else if (!isDownloadInProgress()) {
        startLoader(url, HtmlThreader::Job::download);
        // Set after startLoader(), which clears the mark on its way and leaves no loader when the
        // thread can't start. A mark without a loader would turn away later downloads in all
        // panels.
        if (m_loader) s_downloading = this;
    }
}

void HtmlRenderer::loadPage() {
    if (isDownloading()) return;
    const wxString url = m_panel.getStartURL();
    if (hasServer(url)) return startLoader(url, HtmlThreader::Job::page);
    dropLoader();
    m_panel.showWelcome();
}

void HtmlRenderer::startLoader(const wxString& url, HtmlThreader::Job job) {
    dropLoader();
    if (job == HtmlThreader::Job::page) m_pageUrl = url;
    try {
        m_loader = std::make_unique<HtmlThreader>(&m_panel, url, job);
    } catch (const std::system_error& error) {
        wxLogError("No thread for %s: %s", url, error.what());
    }
}

void HtmlRenderer::dropLoader() {
    std::erase_if(m_dropped, [](const auto& loader) { return loader->hasEnded(); });
    if (isDownloading()) s_downloading = nullptr;
    if (!m_loader) return;
    m_loader->stop();
    m_dropped.push_back(std::move(m_loader));
}

void HtmlRenderer::cancelDownload() {
    // Stopped but not dropped: the loader stays current, so what it still sends counts.
    if (isDownloading() && m_loader) m_loader->stop();
}

void HtmlRenderer::stopLoaders() {
    dropLoader();
    m_dropped.clear();
}

}  // namespace Ov
