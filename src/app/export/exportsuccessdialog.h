#pragma once

#include <wx/dialog.h>

namespace Ov::Export {

/// After an export: leads to the proof and, unless it was a quick one, to the upload.
class ExportSuccessDialog : public wxDialog {
public:
    /// The dialog ends with the second when the user wants to upload.
    enum Id { openProof = 10179, upload = 10180 };

    ExportSuccessDialog(wxWindow* parent, const wxString& projectPath, bool quick);

private:
    void onOpenProof(wxCommandEvent& event);
    void onUpload(wxCommandEvent& event);

    const wxString m_projectPath;
};

}  // namespace Ov::Export
