#pragma once

#include <wx/dialog.h>

namespace Ov {

/// Asks whether the program is to end in the middle of an upload.
class CloseAppDialog : public wxDialog {
public:
    enum Id { exitId = 10256, cancelId = 10257 };

    CloseAppDialog();
};

}  // namespace Ov
