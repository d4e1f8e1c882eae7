/*
 * Downloads a set of packages behind a modal dialog and can enter those that arrived in the
 * install index. ShowModal() queues a work item for each name; download events drive the lower
 * gauge, and finished items drive the upper one. The dialog ends when all have been tried or the
 * user cancels, but waits while a failure message is open. Once m_cancelled is set, late events
 * are ignored, and it is never reset, so a dialog object serves for one run.
 */
#include "app/online/packagedownloaddialog.h"

#include <wx/button.h>
#include <wx/gauge.h>
#include <wx/stattext.h>

#include "app/dialogs/messageboxes.h"
#include "app/widgets/controlevent.h"
#include "engine/core/tempfileset.h"
#include "engine/online/address.h"
#include "engine/online/installindex.h"
#include "engine/settings/translate.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/workitemevent.h"

namespace Ov {

PackageDownloadDialog::PackageDownloadDialog(wxWindow* parent, const std::set<wxString>& names)
    : wxDialog(parent, wxID_ANY, translate("Download packages")),
      m_names(names),
      m_downloader(this, m_cancelled),
      m_queue(this, "PackageDownloadDialog", 1) {
    SetSizer(new wxBoxSizer(wxVERTICAL));
    m_countText = addText();
    m_countText->SetLabelText(translate("0 of %zu packages", names.size()));
    // At least 1, since an empty set would give the gauge no range.
    m_countGauge = addGauge(std::max(1, int(names.size())));
    m_nameText = addText();
    m_packageGauge = addGauge(100);
    m_amountText = addText();
    GetSizer()->Add(new wxButton(this, wxID_CANCEL, translate("Cancel")),
                    wxSizerFlags().CentreHorizontal().Border(wxALL, 10));
    GetSizer()->SetMinSize(300, -1);
    GetSizer()->SetSizeHints(this);
    Centre();

    Bind(EVT_WORK_ITEM, &PackageDownloadDialog::onWorkItem, this);
    Bind(EVT_DOWNLOAD, &PackageDownloadDialog::onDownload, this);
    bindAction(*this, wxEVT_BUTTON, wxID_CANCEL, [this] { cancel(); });
    EventHandlerRegistry::getInstance().add(this);
}

PackageDownloadDialog::~PackageDownloadDialog() {
    EventHandlerRegistry::getInstance().remove(this);
    // The members are destroyed after this body, so the flag is already up when the queue and the
    // downloader go.
    m_cancelled = true;
}

wxStaticText* PackageDownloadDialog::addText() {
    auto* text = new wxStaticText(this, wxID_ANY, "", wxDefaultPosition, wxDefaultSize,
                                  wxST_NO_AUTORESIZE | wxST_ELLIPSIZE_END);
    GetSizer()->Add(text, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxTOP, 10));
    return text;
}

wxGauge* PackageDownloadDialog::addGauge(int range) {
    auto* gauge =
        new wxGauge(this, wxID_ANY, range, wxDefaultPosition, wxSize(200, -1), wxGA_HORIZONTAL | wxGA_SMOOTH);
    GetSizer()->Add(gauge, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxTOP, 10));
    return gauge;
}

int PackageDownloadDialog::ShowModal() {
    // Nothing to fetch counts as success; the caller sees it by the empty result.
    if (m_names.empty()) return wxID_OK;
    const int generation = m_queue.newGeneration();
    TempFileSet files("pld", true);
    for (const wxString& name : m_names) {
        m_queue.add(std::make_unique<PackageDownloadWorkItem>(
            generation, m_downloader, PackageDownloadRequest(name, files.newTempFile())));
    }
    const int result = wxDialog::ShowModal();
    if (result != wxID_OK) {
        // Set again here, as the dialog may end by another way than cancel(). The queue stops
        // before the files go, since an item at work may still write to one, and m_arrived is
        // emptied so that no entry names a removed file.
        m_cancelled = true;
        m_queue.stop();
        files.removeAll();
        m_arrived.clear();
    }
    return result;
}

// Drops what still waits in the queue. If a failure message is open, the dialog stays until
// showFailures() has finished.
void PackageDownloadDialog::cancel() {
    m_cancelled = true;
    m_queue.clear();
    FindWindow(wxID_CANCEL)->Disable();
    endIfDone();
}

/// Not from under a message.
void PackageDownloadDialog::endIfDone() {
    // EndModal() is only allowed while the dialog is modal. Failures in the list mean that a
    // message is open, and showFailures() calls here again afterwards.
    if (!IsModal() || !m_failures.empty()) return;
    if (m_cancelled || m_tried == int(m_names.size())) EndModal(m_cancelled ? wxID_CANCEL : wxID_OK);
}

void PackageDownloadDialog::onWorkItem(WorkItemEvent& event) {
    const auto& item = static_cast<const PackageDownloadWorkItem&>(*event.getItem());
    if (m_cancelled) return;
    // Failed items count as tried, too: of three packages with one failure, two are kept, the text
    // reaches "3 of 3", and the dialog still ends with wxID_OK.
    if (item.hasArrived()) m_arrived.emplace(item.getRequest().name, item.getRequest());
    m_countText->SetLabelText(translate("%d of %zu packages", ++m_tried, m_names.size()));
    m_countGauge->SetValue(m_tried);
    endIfDone();
}

void PackageDownloadDialog::onDownload(DownloadEvent& event) {
    if (m_cancelled) return;
    if (event.kind == DownloadEvent::started) {
        // Cuts at the first dot, so pack.v2.qpk is shown as pack.
        m_nameText->SetLabelText(getFileNameOf(event.text).BeforeFirst('.'));
        m_packageGauge->SetValue(0);
        m_amountText->SetLabelText("");
    } else if (event.kind == DownloadEvent::progress) {
        m_packageGauge->SetValue(event.percent);
        m_amountText->SetLabelText(translate("%dKB of %dKB", event.received, event.expected));
    } else if (event.kind == DownloadEvent::failed) {
        // Without a line, all packages fail for the same reason while the first is being read.
        if (std::ranges::find(m_failures, event.text) != m_failures.end()) return;
        m_failures.push_back(event.text);
        // Only the first failure opens the messages. They run an event loop of their own, in which
        // further failures arrive and merely join the list.
        if (m_failures.size() == 1) showFailures();
    }
}

void PackageDownloadDialog::showFailures() {
    // By index and with the size read anew each time, because the list may grow while a message is
    // open, which would invalidate iterators.
    for (size_t i = 0; i < m_failures.size(); ++i)
        tell(m_failures[i], "Package Downloader", wxICON_INFORMATION, this);
    m_failures.clear();
    endIfDone();
}

bool PackageDownloadDialog::writeInstallIndex() const {
    std::vector<InstallEntry> entries;
    for (const auto& [name, request] : m_arrived) {
        // A name that isn't a plain file name is left out without changing the result. For the
        // others, the downloaded copy is paired with its final name: drums becomes drums.qpk.
        if (isPlainFileName(name)) entries.push_back({request.localPath, name + ".qpk"});
    }
    if (appendToInstallIndex(entries)) return true;
    tell(translate(
             "Error:0x0D - Download could not start because you do not have enough rights. Please see your "
             "administrator."),
         "Updater", wxICON_WARNING);
    return false;
}

}  // namespace Ov
