/*
 * Runs an export on a worker thread behind a modal window with preview, page labels and gauge. The
 * worker calls the observer methods; these gather what is new in m_news under a mutex, and
 * showNews() carries it to the controls on the window's thread. For a question the worker waits
 * until the user has answered. Cancelling only sets a flag for the exporter to poll; the window
 * closes on an event from the queue.
 */
#include "app/export/exportprogressdialog.h"

#include <wx/button.h>
#include <wx/dcmemory.h>
#include <wx/gauge.h>
#include <wx/statbmp.h>
#include <wx/stattext.h>

#include <future>

#include "app/dialogs/messageboxes.h"
#include "app/widgets/controlevent.h"
#include "app/widgets/mainwindow.h"
#include "engine/image/resample.h"
#include "engine/settings/batchexportlog.h"
#include "engine/settings/translate.h"
#include "engine/work/asyncworkqueue.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/functionworkitem.h"

namespace Ov::Export {

namespace {

constexpr int gaugeRange = 1000;

// Keeps the proportions: 600 x 800 in 300 x 385 takes the smaller scale 0.48125 and gives 288 x
// 385. The tiny addition keeps a product such as 384.9999999 from losing a pixel, and a very thin
// page still gets one. `size` must not be zero.
wxSize fitInto(const wxSize& size, const wxSize& box) {
    const double scale = std::min(double(box.x) / size.x, double(box.y) / size.y);
    return {std::max(1, int(size.x * scale + 1e-6)), std::max(1, int(size.y * scale + 1e-6))};
}

// The limits are no larger than the box itself, so it never grows. On a wide screen 800 x 770
// becomes 400 x 385.
wxSize fitToScreen(const wxSize& box) {
    constexpr int highest = 385;
    return fitInto(box, {std::min(box.x, wxGetClientDisplayRect().width - 100), std::min(box.y, highest)});
}

wxBitmap makeWaitingPicture(const wxSize& size, double scale) {
    wxBitmap bitmap;
    bitmap.CreateWithDIPSize(size, scale);
    wxMemoryDC dc(bitmap);
    dc.SetBackground(*wxWHITE_BRUSH);
    dc.Clear();
    dc.SetFont(wxFontInfo(10).FaceName("Tahoma"));
    dc.SetTextForeground(*wxBLACK);
    const wxString text = translate("Preparing to export");
    dc.DrawText(text, (size.x - dc.GetTextExtent(text).x) / 2, size.y / 2);
    dc.SelectObject(wxNullBitmap);
    return bitmap;
}

}  // namespace

ExportProgressDialog::ExportProgressDialog(wxWindow* parent, Exporter& exporter)
    : wxDialog(parent, wxID_ANY,
               translate(exporter.isQuickExport() ? "Exporting Quick Proof PDF" : "Exporting"),
               wxDefaultPosition, wxDefaultSize, wxCAPTION),
      m_exporter(exporter),
      m_previewBox(fitToScreen(exporter.getPreviewSize())),
      m_ground(GetBackgroundColour()) {
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    m_previewBitmap =
        new wxStaticBitmap(this, wxID_ANY, makeWaitingPicture(m_previewBox, GetDPIScaleFactor()));
    sizer->Add(m_previewBitmap, wxSizerFlags().Centre().Border(wxLEFT | wxRIGHT | wxTOP, 10));

    auto* grid = new wxFlexGridSizer(2, 5, 5);
    grid->AddGrowableCol(1);
    const auto addRow = [&](const char* label) {
        grid->Add(new wxStaticText(this, wxID_ANY, translate(label)), wxSizerFlags().Right());
        auto* value = new wxStaticText(this, wxID_ANY, "", wxDefaultPosition, wxSize(150, -1),
                                       wxST_NO_AUTORESIZE | wxST_ELLIPSIZE_END);
        grid->Add(value, wxSizerFlags().Expand());
        return value;
    };
    m_previewingText = addRow("Currently previewing page: ");
    m_exportingText = addRow("Currently exporting page: ");
    sizer->Add(grid, wxSizerFlags().Expand().Border(wxALL, 10));

    m_gauge = new wxGauge(this, wxID_ANY, gaugeRange, wxDefaultPosition, wxSize(-1, 20), wxGA_SMOOTH);
    sizer->Add(m_gauge, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, 10));
    sizer->Add(new wxButton(this, wxID_CANCEL, translate("Cancel")),
               wxSizerFlags().Centre().Border(wxLEFT | wxRIGHT | wxBOTTOM, 10));
    SetSizerAndFit(sizer);
    Centre();
    bindAction(*this, wxEVT_BUTTON, wxID_CANCEL, [this] { cancel(); });
    // Closing the window counts as Cancel, and as the event isn't passed on, the window stays.
    Bind(wxEVT_CLOSE_WINDOW, [this](wxCloseEvent&) { cancel(); });
    Bind(EVT_QUEUE_THREAD, [this](ThreadEvent&) { EndModal(wxID_OK); });
    EventHandlerRegistry::getInstance().add(this);
}

ExportProgressDialog::~ExportProgressDialog() {
    EventHandlerRegistry::getInstance().remove(this);
}

ExportResult ExportProgressDialog::runExport() {
    ExportResult result{ExportResult::stopped, {}};
    {
        // The worker writes to `result` by reference, so the queue must be gone before that is
        // read: leaving this block ends it.
        AsyncWorkQueue queue(this, "Export", 1);
        queue.add(std::make_unique<FunctionWorkItem>([&](wxEvtHandler*) {
            result = m_exporter.run(*this);
            return WorkItem::RunDiscard;
        }));
        // Once the dialog is modal and can be ended.
        CallAfter([&] { queue.resumeThreads(); });
        if (ShowModal() != wxID_OK) m_cancelRequested = true;  // the program is ending
    }
    return result;
}

/// The dialog stays until the export has noticed.
void ExportProgressDialog::cancel() {
    // The worker reads the first, which is atomic; the second is for wasCancelled() and stays
    // false when the program ends the dialog.
    m_cancelRequested = m_wasCancelled = true;
    FindWindow(wxID_CANCEL)->Disable();
}

// ---- From the export's threads

void ExportProgressDialog::post(const std::function<void(News&)>& change) {
    const std::lock_guard lock(m_mutex);
    // m_news is filled just while a showNews() is pending. Fifty reports before the window gets
    // round to it thus cost one call and show the last values.
    if (!m_news) {
        m_news.emplace();
        CallAfter(&ExportProgressDialog::showNews);
    }
    change(*m_news);
}

void ExportProgressDialog::showProgress(int done, int total) {
    // A total of 0 would divide by zero. 3 of 4 gives 0.75, which the gauge shows as 750.
    post([&](News& news) { news.share = double(done) / std::max(total, 1); });
}

void ExportProgressDialog::showPagesInProgress(const wxString& text) {
    post([&](News& news) { news.exporting = text; });
}

// Scaling happens here, on the export's thread and before the lock, so it holds up neither the
// window nor the mutex. The page is centred on a box of constant size, whatever its proportions.
void ExportProgressDialog::showPreview(const Image& page, const wxString& text) {
    const wxSize size = fitInto({page.width(), page.height()}, m_previewBox);
    Image box(m_previewBox.x, m_previewBox.y);
    box.fill(m_ground);
    box.drawImage(resample(page, size.x, size.y), (m_previewBox.x - size.x) / 2,
                  (m_previewBox.y - size.y) / 2);
    post([&](News& news) {
        news.previewing = text;
        news.preview = std::move(box);
    });
}

void ExportProgressDialog::showNews() {
    std::unique_lock lock(m_mutex);
    // Emptied under the lock, so that the next post() asks for a new call. The controls are set
    // after unlocking, so that the worker needn't wait for them.
    const News news = *std::exchange(m_news, {});
    lock.unlock();
    if (news.share) m_gauge->SetValue(int(*news.share * gaugeRange));
    if (news.exporting) m_exportingText->SetLabel(*news.exporting);
    if (news.previewing) m_previewingText->SetLabel(*news.previewing);
    if (news.preview.isOk()) m_previewBitmap->SetBitmap(news.preview.toBitmap(false));
}

// Not for the window's own thread, which would wait for a box that it has to open itself. The
// promise is shared because it can't be copied, while the queued call may be.
int ExportProgressDialog::showBoxAndWait(const wxString& text, const wxString& caption, long style) {
    const auto answer = std::make_shared<std::promise<int>>();
    std::future<int> given = answer->get_future();
    CallAfter([=, this] { answer->set_value(showMessage(text, caption, style, this)); });
    return given.get();
}

bool ExportProgressDialog::ask(const wxString& text, const wxString& caption) {
    return showBoxAndWait(text, caption, wxYES_NO | wxICON_WARNING) == wxYES;
}

void ExportProgressDialog::refuse(const wxString& text, const wxString& caption) {
    // Then nobody sits before the screen, and the next project waits.
    if (MainWindow::get()->isBatchExporting())
        return BatchExportLog::instance().writeLine("Export error : " + text);
    showBoxAndWait(text, caption, wxOK | wxICON_ERROR);
}

}  // namespace Ov::Export
