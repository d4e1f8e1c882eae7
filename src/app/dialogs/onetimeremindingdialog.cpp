/*
 * Builds a notice from an icon, the wrapped message, the box that silences it and the buttons that
 * the style asks for. The buttons need no handlers here: the toolkit ends a dialog on wxID_OK and
 * wxID_CANCEL, and the base's ShowModal then stores the tick.
 */
#include "app/dialogs/onetimeremindingdialog.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include "app/widgets/messageicon.h"
#include "engine/core/messagetext.h"
#include "engine/settings/translate.h"

namespace Ov {

OneTimeRemindingDialog::OneTimeRemindingDialog(const wxString& title, const wxString& key,
                                               const wxString& message, int wrapWidth, long style)
    : OneTimeDialog(title, key) {
    // With m_checkBox left null, ShowModal answers wxID_OK, so a silenced notice that offers
    // "Cancel" counts as accepted.
    if (isSilenced()) return;
    const int margins = wxLEFT | wxRIGHT | wxTOP;
    // Only the information flag is tested: wxOK | wxICON_WARNING, for example, shows the icon of
    // an error.
    const MessageIcon icon = style & wxICON_INFORMATION ? MessageIcon::information : MessageIcon::error;
    auto* top = new wxBoxSizer(wxHORIZONTAL);
    top->Add(makeMessageIcon(this, icon), wxSizerFlags(1).Border(margins, 10));

    // The check box shares this column with the message, so that it lines up with the text and not
    // with the icon.
    auto* column = new wxBoxSizer(wxVERTICAL);
    top->Add(column);
    column->Add(new wxStaticText(this, wxID_ANY, wrapMessageText(message, wrapWidth)),
                wxSizerFlags().Expand().Border(margins, 10));
    m_checkBox = new wxCheckBox(this, wxID_ANY, translate("Don't show this message again"));
    column->Add(m_checkBox, wxSizerFlags().Border(margins, 10));

    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    const auto addButton = [&](wxWindowID id, const wxString& label) {
        auto* button = new wxButton(this, id, translate(label));
        buttons->Add(button, wxSizerFlags().Border(wxALL, 10));
        return button;
    };
    // With both flags "OK" comes first and is the one that Enter presses; with wxCANCEL alone no
    // default is set.
    if (style & wxOK) addButton(wxID_OK, "OK")->SetDefault();
    if (style & wxCANCEL) addButton(wxID_CANCEL, "Cancel");

    auto* all = new wxBoxSizer(wxVERTICAL);
    all->Add(top);
    all->Add(buttons, wxSizerFlags().Centre());
    SetSizerAndFit(all);
}

}  // namespace Ov
