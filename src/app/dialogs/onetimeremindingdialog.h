#pragma once

#include "app/dialogs/onetimedialog.h"

namespace Ov {

/// A notice with the box "Don't show this message again".
class OneTimeRemindingDialog : public OneTimeDialog {
public:
    /// The style takes wxOK and wxCANCEL for the buttons and wxICON_INFORMATION; without it the icon is that
    /// of an error.
    OneTimeRemindingDialog(const wxString& title, const wxString& key, const wxString& message,
                           int wrapWidth = 340, long style = wxOK | wxICON_INFORMATION);
};

}  // namespace Ov
