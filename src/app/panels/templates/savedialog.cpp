/*
 * Asks for a template's name, for what to keep of the page and, for some landscape pages, for
 * another shape. The controls hold the answers: the getters read them directly, so a caller must
 * ask while the dialog still exists. Pressing OK checks the name, asks before replacing a file,
 * stores the choices as the next defaults and only then lets the dialog close.
 */
#include "app/panels/templates/savedialog.h"

#include <wx/checkbox.h>
#include <wx/choice.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include "app/dialogs/messageboxes.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/templates/savedtemplates.h"

namespace Ov::Template {

SaveDialog::SaveDialog(wxWindow* parent, const PageFormat& format, int photoPlaces)
    : Dialog(parent, wxID_ANY, translate("Save Template")),
      m_orientation(format.orientation),
      m_photoPlaces(photoPlaces) {
    const AppSettings& settings = AppSettings::getInstance();
    const wxSizerFlags line = wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxTOP, 10);
    auto* rows = new wxBoxSizer(wxVERTICAL);
    rows->Add(makeLabel("Template name"), line);
    m_name = new wxTextCtrl(this, wxID_ANY, "", wxDefaultPosition, wxSize(320, -1));
    rows->Add(m_name, line);
    const auto addBox = [&](const char* label, bool on) {
        auto* box = new wxCheckBox(this, wxID_ANY, translate(label));
        box->SetValue(on);
        rows->Add(box, line);
        return box;
    };
    const SaveOptions options = lastSaveOptions();
    m_keepPhotos = addBox("Keep the current photos in the template", options.keepPhotos);
    m_keepText = addBox("Keep the current text", options.keepText);
    m_replaceText = addBox("Replace text with \"Type text here\"", options.replaceText);
    // Reshaping is offered only from landscape and only if the setting allows it. Otherwise the
    // pointer stays null, and the template keeps the orientation of its page.
    if (settings.getTemplateSaveEnableReshape() && m_orientation == PageFormat::landscape) {
        m_reshape = new wxChoice(this, wxID_ANY);
        // The order must match the array in getTargetOrientation(), and the index is also what the
        // settings store.
        for (const char* choice : {"Native", "LS -> SQ", "LS -> PT"}) m_reshape->Append(translate(choice));
        // A stored value outside the list is pulled in, so 5 selects the last choice and -1 the
        // first.
        m_reshape->SetSelection(std::clamp(settings.getTemplateSaveReshape(), 0, 2));
        rows->Add(m_reshape, line);
    }
    rows->Add(makeOkAndCancel(), wxSizerFlags().Right().Border(wxALL, 10));
    SetSizerAndFit(rows);
    CentreOnParent();
    m_name->SetFocus();
    Bind(wxEVT_BUTTON, &SaveDialog::onOk, this, wxID_OK);
}

// The path is built from the target orientation, not the page's. The question about replacing a
// file therefore looks at the very place that a caller gets from here.
wxString SaveDialog::getFilePath() const {
    return savedTemplatePath(getTargetOrientation(), m_photoPlaces, m_name->GetValue().Strip(wxString::both));
}

SaveOptions SaveDialog::getOptions() const {
    return {m_keepPhotos->GetValue(), m_keepText->GetValue(), m_replaceText->GetValue()};
}

// Index 0 is the page's own orientation, also used without the reshape control. A landscape page
// with index 1 gives square, and with 2 portrait.
int SaveDialog::getTargetOrientation() const {
    const int orientations[] = {m_orientation, PageFormat::square, PageFormat::portrait};
    return orientations[m_reshape ? m_reshape->GetSelection() : 0];
}

// Each early return leaves the event unskipped, which keeps the dialog open with its entries.
void SaveDialog::onOk(wxCommandEvent& event) {
    const wxString name = m_name->GetValue().Strip(wxString::both);
    // The name becomes part of a path, where a slash or backslash would point to another folder.
    // Blanks alone count as empty, since the name is stripped first.
    if (name.empty() || name.find_first_of("/\\") != wxString::npos) {
        showMessage(translate("Enter a name for the template. It can't hold a slash or a backslash."),
                    GetTitle(), wxOK | wxICON_ERROR, this);
        m_name->SetFocus();
        return;
    }
    if (wxFileExists(getFilePath()) &&
        showMessage(translate("There is a template named '%s' already. Replace it?", name), GetTitle(),
                    wxYES_NO | wxNO_DEFAULT | wxICON_QUESTION, this) != wxYES)
        return;

    // The choices are stored only after all checks, so cancelling the dialog leaves the former
    // defaults.
    AppSettings& settings = AppSettings::getInstance();
    settings.setTemplateLastSavePhotosAsPhotos(m_keepPhotos->GetValue());
    settings.setTemplateLastSaveText(m_keepText->GetValue());
    settings.setTemplateLastReplaceTextWithPlaceholder(m_replaceText->GetValue());
    // Without the control the stored shape is left alone, and it returns as the default for the
    // next landscape page.
    if (m_reshape) settings.setTemplateSaveReshape(m_reshape->GetSelection());
    // Skipping hands the event to the dialog's standard handling of OK, which closes it.
    event.Skip();
}

}  // namespace Ov::Template
