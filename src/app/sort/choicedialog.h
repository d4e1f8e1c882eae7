#pragma once

#include <wx/arrstr.h>

#include "app/dialogs/dialog.h"

class wxRadioBox;

namespace Ov {

/// A question with a few answers, of which the first is chosen at the start. All texts come translated.
class ChoiceDialog : public Dialog {
public:
    ChoiceDialog(wxWindow* parent, wxWindowID id, const wxString& title, const wxString& message,
                 const wxString& boxLabel, const wxArrayString& choices);

    int getSelection() const;

private:
    wxRadioBox* m_radioBox;
};

}  // namespace Ov
