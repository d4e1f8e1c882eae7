/*
 * Lays out a question with its two buttons and the box that silences it. A click only reaches the
 * derived class's handler, which has to store the answer and end the dialog; the base's ShowModal
 * then reads the box and saves whether to ask again.
 */
#include "app/dialogs/onetimeaskdialog.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include "app/widgets/messageicon.h"
#include "engine/core/messagetext.h"
#include "engine/settings/translate.h"

namespace Ov {

// The style is a caption alone, so the title bar offers no close box beside the two answers.
OneTimeAskDialog::OneTimeAskDialog(const wxString& title, const wxString& key, const wxString& message,
                                   int wrapWidth)
    : OneTimeDialog(title, key, wxCAPTION) {
    // The check box must not be made before this test: ShowModal takes a null m_checkBox as the
    // sign that there is nothing to show.
    if (isSilenced()) return;
    const int margins = wxLEFT | wxRIGHT | wxTOP;
    auto* top = new wxBoxSizer(wxHORIZONTAL);
    top->Add(makeMessageIcon(this, MessageIcon::question), wxSizerFlags(1).Border(margins, 10));
    top->Add(new wxStaticText(this, wxID_ANY, wrapMessageText(message, wrapWidth)),
             wxSizerFlags().Expand().Border(margins, 10));

    auto* yes = new wxButton(this, wxID_YES, translate("Yes"));
    auto* no = new wxButton(this, wxID_NO, translate("No"));
    yes->SetDefault();
    // The handlers are pure virtual in this class. The lambdas call them on a click, when the
    // derived object is complete.
    yes->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { onYes(); });
    no->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { onNo(); });
    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    for (wxButton* button : {yes, no}) buttons->Add(button, wxSizerFlags().Border(wxALL, 10));

    m_checkBox = new wxCheckBox(this, wxID_ANY, translate("Always use this setting"));

    auto* all = new wxBoxSizer(wxVERTICAL);
    all->Add(top);
    all->Add(buttons, wxSizerFlags().Centre());
    all->Add(m_checkBox, wxSizerFlags().Centre().Border(wxALL, 10));
    SetSizerAndFit(all);
}

}  // namespace Ov
