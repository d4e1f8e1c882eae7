#pragma once

#include <wx/event.h>

// What a run of an upload tells the window thread.
namespace Ov::Uploader {

class UploaderEvent;
class UploadProgressEvent;
class UploaderLoginEvent;
wxDECLARE_EVENT(EVT_UPLOADER, UploaderEvent);
wxDECLARE_EVENT(EVT_UPLOAD_PROGRESS, UploadProgressEvent);
wxDECLARE_EVENT(EVT_UPLOADER_LOGIN, UploaderLoginEvent);

class UploaderEvent : public wxEvent {
public:
    /// A run ends with exactly one `failed` or `completed`.
    enum Code {
        accepted = 1,  ///< the server has named the id
        failed = 2,    ///< also after a pause or a cancel
        finishing = 3,
        completed = 4,
    };

    UploaderEvent() : wxEvent(0, EVT_UPLOADER) {}
    wxEvent* Clone() const override { return new UploaderEvent(*this); }

    Code code = completed;
    wxString text;
    wxString launchURL;
    wxString uploadID;
    int64_t bytesSent = 0;
};

class UploadProgressEvent : public wxEvent {
public:
    UploadProgressEvent(int64_t bytesSent, int64_t total)
        : wxEvent(0, EVT_UPLOAD_PROGRESS), bytesSent(bytesSent), total(total) {}
    wxEvent* Clone() const override { return new UploadProgressEvent(*this); }

    int64_t bytesSent;
    int64_t total;
};

class UploaderLoginEvent : public wxEvent {
public:
    UploaderLoginEvent(const wxString& text, bool loggedIn)
        : wxEvent(0, EVT_UPLOADER_LOGIN), text(text), loggedIn(loggedIn) {}
    wxEvent* Clone() const override { return new UploaderLoginEvent(*this); }

    wxString text;
    bool loggedIn;
};

}  // namespace Ov::Uploader
