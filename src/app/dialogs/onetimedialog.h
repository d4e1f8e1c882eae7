#pragma once

#include <wx/dialog.h>

class wxCheckBox;

namespace Ov {

/// Base of the notices and questions that the user can silence. A derived constructor asks `isSilenced`
/// first: then it builds nothing, and `ShowModal` answers wxID_OK without showing anything.
class OneTimeDialog : public wxDialog {
public:
    /// The key names the preference that remembers the choice.
    OneTimeDialog(const wxString& title, const wxString& key, long style = wxDEFAULT_DIALOG_STYLE);

    int ShowModal() override;

protected:
    bool isSilenced() const;

    wxCheckBox* m_checkBox = nullptr;  ///< ticked: not again; made by the derived constructor

private:
    const wxString m_key;
};

}  // namespace Ov
