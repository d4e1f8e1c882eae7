/*
 * Lists saved template files by name and deletes the chosen one from disk, from the list, from the
 * media store and from the panel's grid, in that order. The list box and the vector of paths run
 * in parallel, so an index in one must mean the same template in the other.
 */
#include "app/panels/templates/managedialog.h"

#include <wx/button.h>
#include <wx/filename.h>
#include <wx/listbox.h>
#include <wx/sizer.h>

#include "app/dialogs/messageboxes.h"
#include "app/panels/templates/panel.h"
#include "engine/core/files.h"
#include "engine/media/store.h"
#include "engine/settings/translate.h"
#include "engine/templates/savedtemplates.h"

namespace Ov::Template {

ManageDialog::ManageDialog(wxWindow* parent, const PageFormat& format, Panel& panel)
    : Dialog(parent, wxID_ANY, translate("Manage Saved Templates")),
      m_panel(panel),
      m_paths(listSavedTemplates(format.orientation)),
      m_list(new wxListBox(this, wxID_ANY, wxDefaultPosition, wxSize(360, 260))) {
    // The names are shown without folder and extension. The list box isn't sorted, which keeps its
    // order equal to that of the paths.
    for (const wxString& path : m_paths) m_list->Append(wxFileName(path).GetName());
    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    buttons->Add(makeButton(wxID_DELETE, "Delete"));
    buttons->AddStretchSpacer();
    // The standard cancel id closes the dialog without a handler of its own.
    buttons->Add(makeButton(wxID_CANCEL, "Close"));
    auto* rows = new wxBoxSizer(wxVERTICAL);
    rows->Add(m_list, wxSizerFlags(1).Expand().Border(wxALL, 10));
    rows->Add(buttons, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, 10));
    SetSizerAndFit(rows);
    CentreOnParent();

    Bind(wxEVT_BUTTON, &ManageDialog::onDelete, this, wxID_DELETE);
    Bind(
        wxEVT_UPDATE_UI,
        [this](wxUpdateUIEvent& event) { event.Enable(m_list->GetSelection() != wxNOT_FOUND); }, wxID_DELETE);
}

void ManageDialog::onDelete(wxCommandEvent&) {
    const int index = m_list->GetSelection();
    if (index == wxNOT_FOUND) return;
    // This has to be a copy, as the element is erased below and the path is still needed after
    // that.
    const wxString path = m_paths[index];
    // If the file can't be removed, the list, the store and the panel all stay as they are.
    if (!removeFileIfThere(path)) {
        showMessage(translate("Can't delete '%s'", path), GetTitle(), wxOK | wxICON_ERROR, this);
        return;
    }
    // Both lose the same index: after deleting 1 of three entries, the former 2 is 1 in each.
    m_paths.erase(m_paths.begin() + index);
    m_list->Delete(index);
    Media::Store::instance().removeUserTemplate(path);
    // This comes last, so that the panel selects its templates anew when the file is already gone.
    m_panel.reloadTemplates();
}

}  // namespace Ov::Template
