#include "app/controller/frame.h"
#include "engine/platform/shell.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

void Frame::OnCompanyWebsite(wxCommandEvent&) {
    launchBrowser(PartnerTextVariables::translate("http://$partnerBaseURL/"));
}

}  // namespace Ov
