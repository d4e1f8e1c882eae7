#pragma once

#include <wx/dialog.h>

#include <set>

#include "engine/online/packagedownloadworkitem.h"
#include "engine/work/workqueue.h"

class wxGauge;
class wxStaticText;

namespace Ov {

class WorkItemEvent;

/// Fetches packages one after the other, and tells the user of each that fails.
class PackageDownloadDialog : public wxDialog {
public:
    PackageDownloadDialog(wxWindow* parent, const std::set<wxString>& names);
    ~PackageDownloadDialog() override;

    /// wxID_OK when all have been tried, or wxID_CANCEL.
    int ShowModal() override;
    /// Those that have arrived.
    const PackageDownloads& getDownloadedPackages() const { return m_arrived; }
    /// Lists them for the installer. False: the user has been told that this failed.
    bool writeInstallIndex() const;

private:
    wxStaticText* addText();
    wxGauge* addGauge(int range);
    void onWorkItem(WorkItemEvent& event);
    void onDownload(DownloadEvent& event);
    void showFailures();
    void endIfDone();
    void cancel();

    const std::set<wxString> m_names;
    PackageDownloads m_arrived;
    int m_tried = 0;
    std::vector<wxString> m_failures;  // the first is being shown
    std::atomic<bool> m_cancelled = false;
    UrlDownloader m_downloader;
    WorkQueue m_queue;  // ends before the downloader, which its items use

    wxStaticText* m_countText;
    wxGauge* m_countGauge;
    wxStaticText* m_nameText;
    wxGauge* m_packageGauge;
    wxStaticText* m_amountText;
};

}  // namespace Ov
