/*
 * Turns results of curl and statuses of the server into errors with a text for the user. The
 * constructor fills `detail` from the result; the factories replace it where they know more, and
 * message() puts it below the three numbers.
 */
#include "engine/online/comerr.h"

#include "engine/settings/translate.h"

namespace Ov::Communicator {

wxString explain(CURLcode result) {
    if (result != CURLE_PEER_FAILED_VERIFICATION) return wxString::FromUTF8(curl_easy_strerror(result));
    return translate(
        "This connection isn't safe. Is the date of this computer right? In a hotel, log in to its network "
        "with the browser first.");
}

ComErr ComErr::ofStatus(long status, bool proxyUsed) {
    // CURLE_OK is only a placeholder: the status replaces it as `value`. Without a proxy, 503
    // counts as a failure of the server and 403 as a refusal.
    ComErr error(2, 13, CURLE_OK, proxyUsed);
    error.value = int(status);
    if (!proxyUsed) {
        error.detail = status >= 500 ? "The server of $partnerCompanyShort has failed."
                                     : "The server of $partnerCompanyShort refuses the request.";
    }
    return error;
}

ComErr ComErr::ofFileTransfer(CURLcode result, bool proxyUsed) {
    ComErr error(4, 9, result, proxyUsed);
    if (result == CURLE_REMOTE_DISK_FULL)
        error.detail = "The server of $partnerCompanyShort can't store the file. It may be full.";
    return error;
}

// Category 2, step 12 and value 7 read "code 02-12-7". With `proxyUsed` the text blames the proxy
// login, whatever the value.
wxString ComErr::message() const {
    const char* format =
        proxyUsed
            ? "The username or password entered in the proxy settings could not be verified. Please "
              "check that you have entered the correct details and try again.\n\ncode %02d-%02d-%d\n\n%s"
            : "Upload failure:\n\nThere has been an unexpected problem while trying to upload. Please "
              "try again or contact customer support.\n\ncode %02d-%02d-%d\n\n%s";
    return translate(format, category, step, value, translate(detail));
}

}  // namespace Ov::Communicator
