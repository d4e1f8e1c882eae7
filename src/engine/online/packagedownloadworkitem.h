#pragma once

#include <map>

#include "engine/online/urldownloader.h"
#include "engine/work/workitem.h"

namespace Ov {

struct PackageDownloadRequest {
    PackageDownloadRequest(const wxString& name, const wxString& localPath);

    wxString name;
    wxString address;  ///< at which the server tells where the file is
    wxString localPath;
};

/// By name.
using PackageDownloads = std::map<wxString, PackageDownloadRequest>;

/// Asks where a package is and fetches it. The queue's owner hears of every failure.
class PackageDownloadWorkItem : public WorkItem {
public:
    PackageDownloadWorkItem(std::intptr_t generation, UrlDownloader& downloader,
                            const PackageDownloadRequest& request)
        : WorkItem(generation), m_downloader(downloader), m_request(request) {}

    const PackageDownloadRequest& getRequest() const { return m_request; }
    bool hasArrived() const { return m_hasArrived; }

    std::unique_ptr<WorkItem> clone() const override;
    int run(wxEvtHandler* owner) override;
    bool isSameJob(const WorkItem* other) const override { return other == this; }
    wxString getName() const override;

private:
    UrlDownloader& m_downloader;
    const PackageDownloadRequest m_request;
    bool m_hasArrived = false;
};

}  // namespace Ov
