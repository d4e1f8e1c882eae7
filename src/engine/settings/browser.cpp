#include "engine/settings/browser.h"

#include "engine/platform/guithread.h"
#include "engine/platform/shell.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

bool openInBrowser(const wxString& addressOrPath) {
    if (launchBrowser(addressOrPath)) return true;
    postNotice(PartnerTextVariables::format(
                   "No program on this computer opens this address. You can copy it:\n\n%s", addressOrPath),
               PartnerTextVariables::translate("$partnerSoftware"), NoticeKind::warning);
    return false;
}

}  // namespace Ov
