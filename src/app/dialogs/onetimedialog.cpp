/*
 * Remembers in two places that a dialog was silenced: in a preference under its key, which
 * isSilenced reads, and in a list of entries. The constructor drops a preference that has no entry
 * in the list, so derived constructors see the corrected state when they ask.
 */
#include "app/dialogs/onetimedialog.h"

#include <wx/checkbox.h>

#include "engine/settings/appsettings.h"
#include "engine/settings/onetimedialogentries.h"
#include "engine/settings/uservarswx.h"

namespace Ov {

OneTimeDialog::OneTimeDialog(const wxString& title, const wxString& key, long style)
    : wxDialog(nullptr, wxID_ANY, title, wxDefaultPosition, wxDefaultSize, style), m_key(key) {
    // Someone may have removed the list of silenced dialogs to see them again.
    if (UserVarsWx::getInstance().hasEntry(key) && !hasOneTimeDialogEntry(key))
        UserVarsWx::getInstance().deleteEntry(key);
}

bool OneTimeDialog::isSilenced() const {
    return AppSettings::getInstance().getBool(m_key, false);
}

int OneTimeDialog::ShowModal() {
    if (!m_checkBox) return wxID_OK;
    CentreOnScreen();
    const int result = wxDialog::ShowModal();
    const bool silenced = m_checkBox->IsChecked();
    // The tick counts whichever button ended the dialog, "Cancel" included.
    AppSettings::getInstance().setBool(m_key, silenced);
    // Without this entry the next constructor would delete the preference that was just set.
    if (silenced) addOneTimeDialogEntry(m_key);
    return result;
}

}  // namespace Ov
