/*
 * Edits the page number settings of a document with a preview of the font and the additional
 * texts. The dialog works on copies: a new font goes into m_style at once, while the other
 * settings are read from their controls by OnOK(), which builds the result before the dialog
 * closes. editPageNumbering() alone writes to the document, and only after OK, so Cancel has
 * nothing to undo.
 */
#include "app/dialogs/text/pagenumberingdialog.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/choice.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include "app/dialogs/text/fontdialog.h"
#include "app/widgets/mainwindow.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"

namespace Ov {

PageNumberingDialog::PageNumberingDialog(const PageObjects::PageNumber& settings)
    : Dialog(nullptr, wxID_ANY, translate("Page Numbering")),
      m_pageNumber(settings),
      m_style(settings.textStyle) {
    auto* all = new wxBoxSizer(wxVERTICAL);
    const wxSizerFlags line = wxSizerFlags().Expand().Border(wxALL, 10);
    const auto addLabelled = [&](const char* label, wxWindow* control) {
        auto* row = new wxBoxSizer(wxHORIZONTAL);
        row->Add(makeLabel(label), wxSizerFlags().CentreVertical());
        row->Add(control, wxSizerFlags().Border(wxLEFT, 10));
        all->Add(row, line);
    };
    m_showCheck = new wxCheckBox(this, showId, translate("Show page number"));
    m_showCheck->SetValue(settings.isShown());
    all->Add(m_showCheck, line);
    addLabelled("Appearance:", makeButton(fontButtonId, "Set Font..."));
    all->Add(makeLabel("Additional text:"), wxSizerFlags().Border(wxLEFT | wxTOP, 10));
    all->Add(makeTextBoxes(), wxSizerFlags().Border(wxALL, 10));

    m_positionChoice = new wxChoice(this, positionId);
    for (const char* name : {"Bottom corner", "Top corner", "Bottom centre", "Top centre"})
        m_positionChoice->Append(translate(name));
    // The position goes by its text both ways: OnOK() hands the selected row to
    // positionFromName(). The rows must therefore read as getPositionName() and positionFromName()
    // have them.
    m_positionChoice->SetStringSelection(settings.getPositionName());
    addLabelled("Position:", m_positionChoice);

    m_preview = new TextSample(this, previewId, {380, 64}, false);
    all->Add(m_preview, line);
    all->Add(makeOkAndCancel(), wxSizerFlags().Centre().Border(wxALL, 10));
    // Reads both text boxes and writes to m_preview, so all three must exist by now.
    updatePreview();
    SetSizerAndFit(all);
    CentreOnScreen();

    Bind(wxEVT_BUTTON, &PageNumberingDialog::OnOK, this, wxID_OK);
    Bind(wxEVT_BUTTON, &PageNumberingDialog::OnSetFont, this, fontButtonId);
    // Bound without an id, so it serves both text boxes.
    Bind(wxEVT_TEXT, [this](wxCommandEvent&) { updatePreview(); });
    // The range runs from fontButtonId to positionId, 1 to 4. The check box has 5 and stays
    // usable, or a hidden number couldn't be switched on again. Keep this in mind when changing
    // the order of the enum.
    Bind(
        wxEVT_UPDATE_UI, [this](wxUpdateUIEvent& event) { event.Enable(m_showCheck->IsChecked()); },
        fontButtonId, positionId);
}

wxSizer* PageNumberingDialog::makeTextBoxes() {
    auto* grid = new wxFlexGridSizer(2, 5, 10);
    const auto add = [&](const char* label, int id, const wxString& value) {
        auto* box = new wxTextCtrl(this, id, value, wxDefaultPosition, wxSize(150, -1));
        box->SetMaxLength(20);
        grid->Add(makeLabel(label), wxSizerFlags().CentreVertical());
        grid->Add(box);
        return box;
    };
    m_preTextBox = add("Pre-text:", preTextId, m_pageNumber.preText);
    m_postTextBox = add("Post-text:", postTextId, m_pageNumber.postText);
    return grid;
}

void PageNumberingDialog::updatePreview() {
    // The 1 is an example of a page number. The typed texts go in as arguments, not as part of the
    // format.
    m_preview->show(m_style,
                    translate("Preview:  %s 1 %s", m_preTextBox->GetValue(), m_postTextBox->GetValue()));
}

void PageNumberingDialog::OnSetFont(wxCommandEvent&) {
    // Opens with the font chosen last, not with the one from the stored settings.
    FontDialog dialog(this, m_style);
    if (dialog.ShowModal() == wxID_OK) m_style = dialog.getStyle();
    updatePreview();
}

void PageNumberingDialog::OnOK(wxCommandEvent&) {
    // No control changes "allowed", so it is carried over. Font, position and texts are taken even
    // when the number is hidden, so they are there when it is shown again.
    m_pageNumber = PageObjects::PageNumber(
        m_pageNumber.allowed, m_showCheck->IsChecked(), m_style,
        PageObjects::PageNumber::positionFromName(m_positionChoice->GetStringSelection()),
        m_preTextBox->GetValue(), m_postTextBox->GetValue());
    EndModal(wxID_OK);
}

void editPageNumbering() {
    const auto document = windowDocument();
    PageNumberingDialog dialog(document->getDocType().getPageNumbering());
    if (dialog.ShowModal() != wxID_OK) return;
    document->getDocType().setPageNumbering(dialog.getPageNumber());
    document->setModified(true);
    if (MainWindow* window = MainWindow::get()) window->refreshAllPages();
}

}  // namespace Ov
