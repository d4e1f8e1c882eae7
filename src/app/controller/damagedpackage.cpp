/*
 * Shows the error messages for an installation that can't be used, one naming the package file at
 * fault, the other for essential files.
 */
#include "app/controller/damagedpackage.h"

#include "app/dialogs/messageboxes.h"
#include "engine/core/messagetext.h"
#include "engine/settings/translate.h"

namespace Ov {

void tellDamagedPackage(const wxString& name) {
    // The name comes without its extension, which the text adds: "fonts" is shown as fonts.qpk.
    const wxString text = translate(
        "There is a problem with the installation of the program and the file %s.qpk.\n\nWe recommend a "
        "clean install.",
        name);
    tell(wrapMessageText(text, 340), "Program Cannot Run", wxICON_ERROR);
}

void tellEssentialFilesMissing() {
    tell(translate("Essential files cannot be found or the program has been moved from its installed "
                   "location. Reinstalling the program is recommended."),
         "Program Cannot Run", wxICON_ERROR);
}

}  // namespace Ov
