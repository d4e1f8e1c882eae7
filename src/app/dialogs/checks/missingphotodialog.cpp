/*
 * Asks about one missing photo, with a row of button and explanation for each entry of a table. A
 * click ends the dialog with the button's id, except that "locate" first opens a file dialog and
 * ends only once a file is chosen. m_reference starts as the missing photo, supplies the folder
 * and name for that file dialog, and then holds the replacement. The caller reads it and isForAll
 * after the dialog has ended but while it still exists, since the tick boxes are read directly.
 */
#include "app/dialogs/checks/missingphotodialog.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/filedlg.h>
#include <wx/stattext.h>

#include "engine/core/messagetext.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

// A null forAll means that the row gets no tick box and no entry in m_forAll.
struct Choice {
    int id;
    const char* button;
    const char* explanation;
    const char* forAll;
};

constexpr Choice choices[] = {
    {MissingPhotoDialog::locate, "Locate the photo...", "Locate the missing file, or replace it with another",
     "Use this path for all other missing photos"},
    {MissingPhotoDialog::usePlaceholder, "  Use placeholder  ",
     "A placeholder will replace the missing photo", "Use placeholders for all other missing photos"},
    {MissingPhotoDialog::remove, "Remove this photo", "Remove the photo and continue working",
     "Remove all other missing photos"},
    {MissingPhotoDialog::closeProject, "Close", "Close the project without saving", nullptr},
};

}  // namespace

MissingPhotoDialog::MissingPhotoDialog(wxWindow* parent, const ImageReference& photo, bool withClose)
    : Dialog(parent, wxID_ANY, translate("Locate Photo File")), m_reference(photo) {
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    const auto line = wxSizerFlags().Border(wxTOP | wxLEFT | wxRIGHT, 10);
    const auto addFact = [&](const char* label, const wxString& fact) {
        sizer->Add(makeLabel(label), line);
        auto* text = new wxStaticText(this, wxID_ANY, "");
        text->SetFont(text->GetFont().Bold());
        // The fact may be a file name or path, so SetLabelText is used: it shows "&" as it is
        // instead of taking it for a mnemonic. Trim drops the line break at the end but keeps the
        // indent at the front.
        text->SetLabelText(wrapMessageText(fact, 440).Trim());
        sizer->Add(text, line);
        sizer->AddSpacer(10);
    };
    addFact("The following file cannot be found...", translate("    Filename: %s\n", photo.name));
    addFact("It was originally stored in the folder...", translate("    Folder: %s", wxPathOnly(photo.path)));
    sizer->Add(makeLabel("What would you like to do?"), line);

    auto* grid = new wxFlexGridSizer(2, 20, 20);
    for (const Choice& choice : choices) {
        // The grid has two columns and each choice fills both, so a choice has to be skipped
        // before its button is added, or the later rows would shift.
        if (choice.id == closeProject && !withClose) continue;
        grid->Add(makeButton(choice.id, choice.button), wxSizerFlags().Expand().CentreVertical());
        auto* words = new wxBoxSizer(wxVERTICAL);
        grid->Add(words, wxSizerFlags().CentreVertical());
        words->Add(makeLabel(choice.explanation));
        if (!choice.forAll) continue;
        m_forAll[choice.id] = new wxCheckBox(this, wxID_ANY, translate(choice.forAll));
        words->Add(m_forAll[choice.id], wxSizerFlags().Border(wxTOP, 4));
    }
    m_forAll[locate]->SetValue(true);
    sizer->Add(grid, wxSizerFlags().Border(wxALL, 15));
    SetSizerAndFit(sizer);
    Centre();
    Bind(wxEVT_BUTTON,
         [this](wxCommandEvent& event) { event.GetId() == locate ? onLocate() : EndModal(event.GetId()); });
    cancelOnEscape();
}

// Answers without a tick box, such as closeProject or wxID_CANCEL, give false. The check comes
// first because at() throws for a missing key.
bool MissingPhotoDialog::isForAll(int answer) const {
    return m_forAll.contains(answer) && m_forAll.at(answer)->GetValue();
}

void MissingPhotoDialog::onLocate() {
    const wxString types = translate(
        "Image files (*.jpg;*.jpeg;*.jpe;*.tif;*.tiff;*.png)|*.jpg;*.jpeg;*.jpe;*.tif;*.tiff;*.png");
    // Cameras write capitals, which matter here.
    wxFileDialog files(this, translate("Choose a file"), wxPathOnly(m_reference.path), m_reference.name,
                       types + ";" + types.AfterLast('|').Upper(), wxFD_OPEN);
    // Cancelling here only returns to the question; m_reference still names the missing photo.
    if (files.ShowModal() != wxID_OK) return;
    m_reference = ImageReference("file://" + files.GetPath());
    EndModal(locate);
}

}  // namespace Ov
