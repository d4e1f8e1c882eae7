#pragma once

#include "app/dialogs/onetimedialog.h"

namespace Ov {

/// A question with "Yes", "No" and the box "Always use this setting". Once that was ticked, `ShowModal`
/// answers wxID_OK at once, which means: do what the derived class has stored.
class OneTimeAskDialog : public OneTimeDialog {
public:
    OneTimeAskDialog(const wxString& title, const wxString& key, const wxString& message, int wrapWidth);

protected:
    /// Both store the answer and end the dialog, with wxID_YES and wxID_NO.
    virtual void onYes() = 0;
    virtual void onNo() = 0;
};

}  // namespace Ov
