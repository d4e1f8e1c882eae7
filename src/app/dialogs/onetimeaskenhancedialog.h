#pragma once

#include "app/dialogs/onetimeaskdialog.h"

namespace Ov {

/// Asks whether new photos get Auto Enhance, and stores the answer as that preference.
class OneTimeAskEnhanceDialog : public OneTimeAskDialog {
public:
    /// The preference that silences the question.
    static constexpr const char* key = "/DontRemindOfAutoEnhanceIsOn";

    using OneTimeAskDialog::OneTimeAskDialog;

    /// After `ShowModal`; false when nothing was asked.
    bool isAlwaysChosen() const;

private:
    void onYes() override;
    void onNo() override;
};

/// The question, and where to change the answer when it won't come again.
void askAboutAutoEnhance();

}  // namespace Ov
