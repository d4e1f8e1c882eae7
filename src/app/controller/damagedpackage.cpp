#include "app/controller/damagedpackage.h"

#include <wx/msgdlg.h>

#include "engine/core/messagetext.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

void tellDamagedPackage(const wxString& name) {
    const wxString text = PartnerTextVariables::format(
        "There is a problem with the installation of the program and the file %s.qpk.\n\nWe recommend a "
        "clean "
        "install.",
        name);
    wxMessageBox(wrapMessageText(text, 340), PartnerTextVariables::translate("Program Cannot Run"),
                 wxOK | wxICON_ERROR);
}

void tellEssentialFilesMissing() {
    wxMessageBox(PartnerTextVariables::translate(
                     "Essential files cannot be found or the program has been moved from its "
                     "installed location. Reinstalling the program is recommended."),
                 PartnerTextVariables::translate("Program Cannot Run"), wxOK | wxICON_ERROR);
}

}  // namespace Ov
