#pragma once

#include <curl/curl.h>

#include "engine/core/basicexception.h"

namespace Ov::Communicator {

/// The library's result for users.
wxString explain(CURLcode result);

/// Why a request or a file didn't reach the lab. Users quote the three numbers to support.
class ComErr : public BasicException {
public:
    ComErr(int category, int step, CURLcode result, bool proxyUsed = false)
        : category(category), step(step), value(result), proxyUsed(proxyUsed), detail(explain(result)) {}

    static ComErr ofRequest(CURLcode result, bool proxyUsed) { return {2, 12, result, proxyUsed}; }
    static ComErr ofStatus(long status, bool proxyUsed);
    static ComErr ofFileTransfer(CURLcode result, bool proxyUsed = false);

    wxString message() const override;

    int category;
    int step;
    int value;  ///< the library's result, or the server's status
    bool proxyUsed;
    wxString detail;
};

}  // namespace Ov::Communicator
