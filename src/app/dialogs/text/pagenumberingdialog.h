#pragma once

#include "app/dialogs/dialog.h"
#include "engine/model/document/pagenumber.h"

class wxCheckBox;
class wxChoice;
class wxTextCtrl;

namespace Ov {

class TextSample;

/// Whether pages show their numbers, where, and in which font. Modal; the caller stores the result.
class PageNumberingDialog : public Dialog {
public:
    enum { fontButtonId = 1, preTextId, postTextId, positionId, showId, previewId };

    explicit PageNumberingDialog(const PageObjects::PageNumber& settings);

    /// The new settings after OK, else those it was opened with.
    const PageObjects::PageNumber& getPageNumber() const { return m_pageNumber; }

private:
    wxSizer* makeTextBoxes();
    void updatePreview();
    void OnSetFont(wxCommandEvent& event);
    void OnOK(wxCommandEvent& event);

    PageObjects::PageNumber m_pageNumber;
    TextStyleDef m_style;
    wxCheckBox* m_showCheck = nullptr;
    wxTextCtrl* m_preTextBox = nullptr;
    wxTextCtrl* m_postTextBox = nullptr;
    wxChoice* m_positionChoice = nullptr;
    TextSample* m_preview = nullptr;
};

/// Runs the dialog for the project in the window and stores and shows what was chosen.
void editPageNumbering();

}  // namespace Ov
