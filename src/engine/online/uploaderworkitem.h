#pragma once

#include "engine/online/printbookinfo.h"
#include "engine/online/protocolmanager.h"
#include "engine/online/uploaderevents.h"
#include "engine/online/uploadrequests.h"
#include "engine/work/workitem.h"

namespace Ov {

/// One run of an upload: the request, a login where the lab wants one, the file from the byte that the lab
/// has, and the success report. Where what the lab has can't be continued, the file is sent anew. The target
/// hears how that goes, and at the end exactly one event.
class UploaderWorkItem : public WorkItem {
public:
    struct Order {
        std::shared_ptr<const Uploader::PrintBookInfo> file;
        wxString endpoint;
        wxString email;
        wxString password;
        wxString uploadID{};  ///< of the upload to go on with; empty for a new one
        int64_t bytesSent = 0;
        int64_t mostSent = INT64_MAX;  ///< the lab has no more of the file, unless it got something twice
        bool logoutFirst = false;
    };

    /// Stops the run from another thread, whether it waits, runs or is over.
    struct Connection {
        Connection(std::shared_ptr<Communicator::CurlHandle> handle, wxEvtHandler* target)
            : handle(handle), http(*handle, target), ftp(*handle, target) {}
        void pause() { http.pause(), ftp.pause(); }
        void cancel() { http.cancel(), ftp.cancel(); }

        const std::shared_ptr<Communicator::CurlHandle> handle;
        Communicator::HTTPManager http;
        Communicator::FTPManager ftp;
    };

    UploaderWorkItem(std::intptr_t generation, std::shared_ptr<Communicator::CurlHandle> handle,
                     wxEvtHandler* target, Order order);

    /// The item itself belongs to its queue.
    std::shared_ptr<Connection> getConnection() const { return m_connection; }

    std::unique_ptr<WorkItem> clone() const override;
    int run(wxEvtHandler* owner) override;
    bool isSameJob(const WorkItem* other) const override { return other == this; }
    wxString getName() const override { return "UploaderWorkItem"; }

private:
    // These answer the address of the order page.
    /// Nothing when what the lab has can't be continued.
    std::optional<wxString> goOn();
    wxString sendWhole();
    wxString finish(const wxString& address);

    std::unique_ptr<Uploader::Response> ask(const Uploader::Request& request, const wxString& address);
    std::unique_ptr<Uploader::Response> requestTransfer(const Uploader::Request& request);
    std::unique_ptr<Uploader::Response> requestUntilSizeStandsStill(const Uploader::Request& request);
    void login();
    void accept(const Uploader::Response& granted);
    void transferFile(const wxString& address, int64_t resumeOffset);
    void requireNoNewerFile() const;
    void postLogin(bool loggedIn);
    void postEvent(const wxString& text, Uploader::UploaderEvent::Code code, const wxString& launchURL = {});

    wxEvtHandler* const m_target;
    Order m_order;
    const std::shared_ptr<Connection> m_connection;
};

}  // namespace Ov
