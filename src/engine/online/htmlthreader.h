#pragma once

#include <wx/event.h>

#include "engine/work/errand.h"

namespace Ov {

class TempFileSet;
class UrlDownloader;
class HtmlThreadEvent;
wxDECLARE_EVENT(EVT_HTML_THREAD, HtmlThreadEvent);

/// What a loader tells its panel, beside the events of its downloader. All carry the loader's id.
class HtmlThreadEvent : public wxEvent {
public:
    enum Kind {
        start = 0,
        range = 1,  ///< the value is the number of steps
        step = 2,
        done = 3,  ///< the text is the path of the page's copy
        pageFailed,
        packageArrived,  ///< it stands in the install index
        fileArrived,     ///< the text is its path; the value is 1 when it is a new version of the program
        linkFailed,      ///< the text is a message, unless the downloader has told why
    };

    HtmlThreadEvent(int id, Kind kind, int value, const wxString& text)
        : wxEvent(id, EVT_HTML_THREAD), kind(kind), value(value), text(text) {}
    wxEvent* Clone() const override { return new HtmlThreadEvent(*this); }

    Kind kind;
    int value;
    wxString text;
};

TempFileSet& getDownloadTempFiles();
TempFileSet& getHtmlTempFiles();
/// Empties both, where they were used. No loader may run.
void removeHtmlTempFiles();

/// Fetches a page with its pictures, or the file that a link offers. It starts at once and never waits for
/// the window; destroying it waits for its thread.
class HtmlThreader {
public:
    enum class Job { page, download };

    HtmlThreader(wxEvtHandler* panel, const wxString& url, Job job);

    /// No two loaders have the same.
    int getId() const { return m_id; }
    /// A page is given up silently, a download as cancelled.
    void stop() { m_errand.stop(); }
    bool hasEnded() const { return m_errand.hasEnded(); }

private:
    void run(const std::atomic<bool>& stop) const;
    bool loadPage(UrlDownloader& downloader, const std::atomic<bool>& stop) const;
    /// The room is what the page's other pictures have left, in pixels.
    wxString withLocalPictures(const wxString& line, UrlDownloader& downloader, int64_t& room) const;
    bool downloadLinkTarget(UrlDownloader& downloader) const;
    void post(HtmlThreadEvent::Kind kind, int value = 0, const wxString& text = {}) const;

    wxEvtHandler* const m_panel;
    const wxString m_url;
    const Job m_job;
    const int m_id;
    Errand m_errand;  // last: its thread reads the others
};

}  // namespace Ov
