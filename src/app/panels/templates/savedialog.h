#pragma once

#include "app/dialogs/dialog.h"
#include "engine/templates/doc.h"

class wxCheckBox;
class wxChoice;
class wxTextCtrl;

namespace Ov::Template {

/// Asks for the name of a new template, and for what it keeps of its page. The choices are remembered.
class SaveDialog : public Dialog {
public:
    SaveDialog(wxWindow* parent, const PageFormat& format, int photoPlaces);

    wxString getFilePath() const;
    SaveOptions getOptions() const;
    int getTargetOrientation() const;

private:
    void onOk(wxCommandEvent& event);

    const int m_orientation;
    const int m_photoPlaces;
    wxTextCtrl* m_name;
    wxCheckBox* m_keepPhotos;
    wxCheckBox* m_keepText;
    wxCheckBox* m_replaceText;
    wxChoice* m_reshape = nullptr;
};

}  // namespace Ov::Template
