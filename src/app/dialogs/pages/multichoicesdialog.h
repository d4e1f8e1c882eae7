#pragma once

#include <vector>

#include "app/dialogs/dialog.h"

namespace Ov {

/// A question with a button for each answer. It ends with `firstResult` plus the place of the one chosen, and
/// with wxID_CANCEL when it is closed. The texts come translated; callers give "Cancel" as the last.
class MultiChoicesDialog : public Dialog {
public:
    MultiChoicesDialog(wxWindow* parent, wxWindowID id, const wxString& title, const wxString& message,
                       int firstResult, const std::vector<wxString>& choices);
};

}  // namespace Ov
