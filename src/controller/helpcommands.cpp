/*
 * Opens the partner's website, its address filled in from the partner's text variables.
 */
#include "controller/frame.h"
#include "platform/shell.h"
#include "settings/partnertextvariables.h"

namespace Ov {

void Frame::OnCompanyWebsite(wxCommandEvent&) {
    launchBrowser(PartnerTextVariables::translate("http://$partnerBaseURL/"));
}

}  // namespace Ov
