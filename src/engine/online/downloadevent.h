#pragma once

#include <wx/event.h>

namespace Ov {

class DownloadEvent;
wxDECLARE_EVENT(EVT_DOWNLOAD, DownloadEvent);

/// What a downloader tells its window.
class DownloadEvent : public wxEvent {
public:
    enum Kind { started = 0, progress = 1, finished = 2, failed = 3, cancelled = 4 };

    explicit DownloadEvent(Kind kind, const wxString& text = {})
        : wxEvent(0, EVT_DOWNLOAD), kind(kind), text(text) {}
    DownloadEvent(int percent, int received, int expected)
        : wxEvent(0, EVT_DOWNLOAD),
          kind(progress),
          percent(percent),
          received(received),
          expected(expected) {}
    wxEvent* Clone() const override { return new DownloadEvent(*this); }

    Kind kind;
    wxString text;  ///< the address that has started, or the message for the user
    int percent = 0;
    int received = 0;  ///< thousands of bytes
    int expected = 0;
};

}  // namespace Ov
