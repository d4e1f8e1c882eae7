/*
 * Asks whether Auto Enhance should be the default for new photos. Either button stores its answer
 * at once, ticked box or not; the tick only decides whether the question comes again. After a run
 * in which the box was ticked, a message tells where the setting can be changed.
 */
#include "app/dialogs/onetimeaskenhancedialog.h"

#include <wx/checkbox.h>

#include "app/dialogs/messageboxes.h"
#include "engine/core/messagetext.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

bool OneTimeAskEnhanceDialog::isAlwaysChosen() const {
    // A dialog that was silenced earlier has made no check box, so the pointer has to be tested
    // first.
    return m_checkBox && m_checkBox->IsChecked();
}

void OneTimeAskEnhanceDialog::onYes() {
    AppSettings::getInstance().setACCApplyToNewPhotos(true);
    EndModal(wxID_YES);
}

void OneTimeAskEnhanceDialog::onNo() {
    AppSettings::getInstance().setACCApplyToNewPhotos(false);
    EndModal(wxID_NO);
}

void askAboutAutoEnhance() {
    const wxString title = translate("Auto Enhance");
    OneTimeAskEnhanceDialog dialog(
        title, OneTimeAskEnhanceDialog::key,
        translate(
            "The Auto Enhance feature can really bring life to photos that are lacking in colour or "
            "contrast. \n\nWarning: It may not be suitable for all photos, and can create unusual results on "
            "dark or intentionally low-contrast photos.\n\nDo you want to use Auto Enhance as the default?"),
        450);
    // The result isn't needed, since onYes and onNo have stored the answer by then.
    dialog.ShowModal();
    // This also leaves when the question was silenced before, so the hint doesn't come up on later
    // calls.
    if (!dialog.isAlwaysChosen()) return;
    const wxString where =
        translate("You can change the default setting in the Auto Enhance section of the Photos menu.");
    showMessage(wrapMessageText(where, 320), title, wxOK | wxICON_INFORMATION);
}

}  // namespace Ov
