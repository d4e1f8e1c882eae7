#pragma once

#include <curl/curl.h>

namespace Ov::Communicator {

/// What outlasts a transfer: open connections, and the cookie of a login. One thread at a time.
class CurlHandle {
public:
    CurlHandle() = default;
    ~CurlHandle() { release(); }
    CurlHandle(const CurlHandle&) = delete;

    /// Made when it is first needed. Throws std::bad_alloc.
    CURL* get();
    /// Runs what has been set up. The progress callback is heard at least once a second, mostly ten times.
    CURLcode perform();
    void release();

private:
    CURL* m_easy = nullptr;
    CURLM* m_multi = nullptr;
};

}  // namespace Ov::Communicator
