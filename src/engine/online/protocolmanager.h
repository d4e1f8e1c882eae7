#pragma once

#include <atomic>
#include <span>

#include "engine/online/transfer.h"

class wxEvtHandler;
class wxFile;

namespace Ov::Communicator {

/// The transport of an upload. It works on one thread and is stopped from another; failures throw ComErr.
class ProtocolManager {
public:
    /// The target, which may be null, hears of the progress.
    ProtocolManager(CurlHandle& handle, wxEvtHandler* eventTarget)
        : m_handle(handle), m_eventTarget(eventTarget) {}

    /// Both end the running transfer, and every later one; only a pause can be taken back.
    void cancel() { m_cancelled = true; }
    void pause() { m_paused = true; }
    void unpause() { m_paused = false; }
    bool isStopped() const { return m_cancelled || m_paused; }

    /// Into the upload log, if the user keeps one.
    static void log(const wxString& text);

protected:
    /// The code by which support knows an option that the library refused.
    struct OptionCode {
        CURLoption option;
        int category;
        int step;
    };
    static void checkOptions(const Transfer& transfer, CURLcode result, std::span<const OptionCode> codes);
    Transfer::Observer makeObserver(bool logged) const;

    CurlHandle& m_handle;
    wxEvtHandler* const m_eventTarget;

private:
    std::atomic<bool> m_cancelled = false;
    std::atomic<bool> m_paused = false;
};

class HTTPManager : public ProtocolManager {
public:
    using ProtocolManager::ProtocolManager;

    /// Posts the XML text and answers the reply, which is empty when it is no UTF-8.
    wxString sendMessage(const wxString& request, const wxString& endpoint);
    /// Nothing of it is logged.
    static bool isLoginRequest(const wxString& request);
};

class FTPManager : public ProtocolManager {
public:
    using ProtocolManager::ProtocolManager;

    /// Sends the file from that byte on: from 0 it replaces what the server has, else it is appended. The
    /// bytes sent count from the start of the file, and are set also when the transfer fails.
    void upload(wxFile& file, const wxString& address, int64_t resumeOffset, int64_t& bytesSent);

private:
    static size_t readCallback(char* buffer, size_t size, size_t count, void* file);
};

}  // namespace Ov::Communicator
