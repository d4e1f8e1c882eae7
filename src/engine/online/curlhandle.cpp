#include "engine/online/curlhandle.h"

#include <new>

namespace Ov::Communicator {

CURL* CurlHandle::get() {
    if (!m_easy) m_easy = curl_easy_init();
    if (!m_multi) m_multi = curl_multi_init();
    if (!m_easy || !m_multi) throw std::bad_alloc();
    return m_easy;
}

/// The library's own loop would sleep for a second at a time, and whoever stops the transfer with it.
CURLcode CurlHandle::perform() {
    constexpr int longestSleepMs = 100;
    CURL* easy = get();
    if (curl_multi_add_handle(m_multi, easy) != CURLM_OK) return CURLE_FAILED_INIT;
    int running = 0;
    while (curl_multi_perform(m_multi, &running) == CURLM_OK && running > 0) {
        if (curl_multi_poll(m_multi, nullptr, 0, longestSleepMs, nullptr) != CURLM_OK) break;
    }
    int waiting = 0;
    const CURLMsg* end = curl_multi_info_read(m_multi, &waiting);
    const CURLcode result = end ? end->data.result : CURLE_FAILED_INIT;
    curl_multi_remove_handle(m_multi, easy);
    return result;
}

void CurlHandle::release() {
    if (m_easy) curl_easy_cleanup(m_easy);
    if (m_multi) curl_multi_cleanup(m_multi);
    m_easy = nullptr;
    m_multi = nullptr;
}

}  // namespace Ov::Communicator
