#pragma once

#include <wx/dialog.h>

#include <atomic>
#include <mutex>
#include <optional>

#include "engine/export/exporter.h"
#include "engine/image/image.h"

class wxGauge;
class wxStaticBitmap;
class wxStaticText;

namespace Ov::Export {

/// Runs an export on a worker and shows its pages passing by.
class ExportProgressDialog : public wxDialog, private ExportObserver {
public:
    ExportProgressDialog(wxWindow* parent, Exporter& exporter);
    ~ExportProgressDialog() override;

    /// Modal; returns when the export is over.
    ExportResult runExport();
    /// By the user, and not by the end of the program.
    bool wasCancelled() const { return m_wasCancelled; }

private:
    // On the export's threads
    bool isCancelled() const override { return m_cancelRequested; }
    void showProgress(int done, int total) override;
    void showPagesInProgress(const wxString& text) override;
    void showPreview(const Image& page, const wxString& text) override;
    bool ask(const wxString& text, const wxString& caption) override;
    void refuse(const wxString& text, const wxString& caption) override;
    int showBoxAndWait(const wxString& text, const wxString& caption, long style);

    /// What the export has told and the window doesn't show yet. Only the newest counts.
    struct News {
        std::optional<double> share;
        std::optional<wxString> exporting;
        std::optional<wxString> previewing;
        Image preview;
    };
    void post(const std::function<void(News&)>& change);
    void showNews();
    void cancel();

    Exporter& m_exporter;
    const wxSize m_previewBox;
    const OvColour m_ground;
    wxStaticBitmap* m_previewBitmap;
    wxStaticText* m_previewingText;
    wxStaticText* m_exportingText;
    wxGauge* m_gauge;
    std::atomic<bool> m_cancelRequested = false;
    bool m_wasCancelled = false;
    std::mutex m_mutex;
    std::optional<News> m_news;
};

}  // namespace Ov::Export
