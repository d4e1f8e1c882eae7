/*
 * Fetches a package in two steps: the server is asked for the file's address, then the file is
 * loaded from there. The result of run() is the same for success and failure; hasArrived() tells
 * them apart.
 */
#include "engine/online/packagedownloadworkitem.h"

#include "engine/core/textlists.h"
#include "engine/online/address.h"
#include "engine/online/serverqueries.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/work/eventhandlerregistry.h"

namespace Ov {

PackageDownloadRequest::PackageDownloadRequest(const wxString& name, const wxString& localPath)
    : name(name),
      address(normaliseAddress(AppSettings::getInstance().getUpdaterDownloadURL() +
                               buildPackageDownloadQuery(name))),
      localPath(localPath) {}

std::unique_ptr<WorkItem> PackageDownloadWorkItem::clone() const {
    return std::make_unique<PackageDownloadWorkItem>(getTag(), m_downloader, m_request);
}

wxString PackageDownloadWorkItem::getName() const {
    return wxString::Format("PackageDownloadWorkItem: url '%s' local '%s'", m_request.address,
                            m_request.localPath);
}

int PackageDownloadWorkItem::run(wxEvtHandler* owner) {
    std::string answer;
    // Nothing is posted here, since the downloader was told to report failures itself.
    if (!m_downloader.downloadToString(m_request.address, answer, UrlDownloader::Report::failures))
        return RunDone;

    const auto pieces = splitText(wxString::FromUTF8(answer), "\r\n\t");
    // "ERROR", a tab and "No such package" makes the second piece the message. An error without a
    // second piece, or an answer without pieces, gets the general text.
    if (!pieces.empty() && pieces[0] != "ERROR") {
        m_hasArrived =
            m_downloader.downloadToFile(pieces[0], m_request.localPath, UrlDownloader::Report::everything);
    } else {
        const wxString message = pieces.size() > 1 ? pieces[1] : translate("Invalid Response from server");
        EventHandlerRegistry::getInstance().post(owner, DownloadEvent(DownloadEvent::failed, message));
    }
    return RunDone;
}

}  // namespace Ov
