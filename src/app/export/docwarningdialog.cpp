/*
 * Shows a document's warnings in a tree, with buttons to refresh and close it. checkDocument()
 * fills the tree and remembers the categories asked for, so that Update repeats the same check on
 * whatever document is current by then.
 */
#include "app/export/docwarningdialog.h"

#include <wx/button.h>
#include <wx/stattext.h>

#include "app/export/warningtreectrl.h"
#include "app/widgets/controlevent.h"
#include "engine/export/docwarninglist.h"
#include "engine/model/document/currentdocument.h"
#include "engine/settings/translate.h"

namespace Ov {

DocWarningDialog::DocWarningDialog(wxWindow* parent) : wxDialog(parent, wxID_ANY, translate("Warnings")) {
    constexpr int updateButton = 10261;
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    auto* text = new wxStaticText(
        this, wxID_ANY, translate("The following issues have been identified (double-click to select)"));
    text->Wrap(377);
    sizer->Add(text, wxSizerFlags().Border(wxALL, 10));
    m_tree = new WarningTreeCtrl(this, wxSize(400, 240));
    sizer->Add(m_tree, wxSizerFlags(1).Expand().Border(wxLEFT | wxRIGHT, 10));

    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    buttons->Add(new wxButton(this, updateButton, translate("Update")));
    buttons->AddStretchSpacer();
    // With this id wxDialog itself closes the window on a click or Escape, so no handler is bound.
    buttons->Add(new wxButton(this, wxID_CANCEL, translate("Close")));
    sizer->Add(buttons, wxSizerFlags().Expand().Border(wxALL, 10));
    SetSizerAndFit(sizer);
    Centre();
    bindAction(*this, wxEVT_BUTTON, updateButton, [this] { checkDocument(m_categoryMask); });
}

bool DocWarningDialog::checkDocument(int categoryMask) {
    // Kept for Update. Before the first check it is -1, which has each bit set.
    m_categoryMask = categoryMask;
    return m_tree->showWarnings(*windowDocument(), categoryMask);
}

}  // namespace Ov
