/*
 * Asks for a number in a small text box that starts with the stored setting, takes two typed
 * digits at most, and closes on OK without a check of the text, so the caller has to judge the
 * number.
 */
#include "app/sort/repaginatedialog.h"

#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>
#include <wx/valtext.h>

#include "app/widgets/controlevent.h"
#include "engine/settings/appsettings.h"

namespace Ov {

RepaginateDialog::RepaginateDialog(const wxString& title, wxWindow* parent, wxWindowID id)
    : Dialog(parent, id, title) {
    constexpr int roomBesideTitle = 170;  // for the desktop's buttons
    const wxSizerFlags bordered = wxSizerFlags().Border(wxALL, 5);
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(makeLabel("Photos per page"), wxSizerFlags(bordered).CentreVertical());
    m_textBox = new wxTextCtrl(this, wxID_ANY, "", wxDefaultPosition, wxDefaultSize, 0,
                               wxTextValidator(wxFILTER_DIGITS));
    m_textBox->SetMaxLength(2);
    m_textBox->SetInitialSize(m_textBox->GetSizeFromText("000"));  // two digits and the caret
    row->Add(m_textBox, bordered);
    setPhotosPerPage(AppSettings::getInstance().getSortNrPicsPerPage());

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(row, bordered);
    sizer->Add(makeOkAndCancel(5), wxSizerFlags(bordered).Right());
    // The width follows the title, which would be cut off over so small a content; -1 leaves the
    // height to the sizer.
    sizer->SetMinSize(GetTextExtent(title).x + roomBesideTitle, -1);
    SetSizerAndFit(sizer);
    Centre();
    m_textBox->SetFocus();
    // Past the validator, whose message about a pasted letter would not be ours.
    bindAction(*this, wxEVT_BUTTON, wxID_OK, [this] { EndModal(wxID_OK); });
}

void RepaginateDialog::setPhotosPerPage(int count) {
    // ChangeValue() sends no text event, as SetValue() would. With the whole text selected, the
    // first digit typed replaces the old number.
    m_textBox->ChangeValue(wxString::Format("%d", count));
    m_textBox->SelectAll();
}

int RepaginateDialog::getPhotosPerPage() const {
    int count = 0;
    return m_textBox->GetValue().ToInt(&count) ? count : 0;
}

}  // namespace Ov
