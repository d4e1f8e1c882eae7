#include "engine/settings/browser.h"

#include "engine/platform/guithread.h"
#include "engine/platform/shell.h"
#include "engine/settings/translate.h"

namespace Ov {

bool openInBrowser(const wxString& addressOrPath) {
    if (launchBrowser(addressOrPath)) return true;
    postNotice(
        translate("No program on this computer opens this address. You can copy it:\n\n%s", addressOrPath),
        translate("$partnerSoftware"), NoticeKind::warning);
    return false;
}

}  // namespace Ov
