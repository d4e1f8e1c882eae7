/*
 * Builds the dialogs that list packages with a ticked box for each and a row of buttons below. The
 * derived classes supply only the words and buttons; the base class ends the dialog with the id of
 * the button pressed. The caller then acts on that id, and for a download calls
 * downloadSelected(), which reads the boxes, runs the download dialog and enters the packages in
 * the install index.
 */
#include "app/online/packagechoicedialog.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/scrolwin.h>
#include <wx/stattext.h>

#include "app/online/iconmessage.h"
#include "app/online/packagedownloaddialog.h"
#include "engine/settings/translate.h"

namespace Ov {

// The buttons must include one with downloadId, for it is looked up and made the default without a
// check.
PackageChoiceDialog::PackageChoiceDialog(const char* title, const char* heading,
                                         const std::set<wxString>& names, const std::vector<Button>& buttons)
    : wxDialog(nullptr, wxID_ANY, translate(title), wxDefaultPosition, wxDefaultSize, wxCAPTION) {
    const auto framed = wxSizerFlags().Border(wxALL, 10);
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(makeIconMessage(this, MessageIcon::information, translate(heading), 188), framed);
    column->Add(createList(names), wxSizerFlags(framed).Expand());
    column->Add(new wxStaticText(this, wxID_ANY, translate("\nWhat would you like to do?")),
                wxSizerFlags().Border(wxLEFT, 20));
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    for (const Button& button : buttons)
        row->Add(new wxButton(this, button.id, translate(button.label)), framed);
    column->Add(row, wxSizerFlags(framed).CentreHorizontal());
    static_cast<wxButton*>(FindWindow(downloadId))->SetDefault();
    // Button events rise from the children to the dialog, so this one handler serves the whole
    // row, wxID_CANCEL included.
    Bind(wxEVT_BUTTON, [this](wxCommandEvent& event) { EndModal(event.GetId()); });
    SetSizerAndFit(column);
    CentreOnScreen();
}

/// It scrolls where the names would push the buttons off the screen.
wxWindow* PackageChoiceDialog::createList(const std::set<wxString>& names) {
    constexpr int mostHeight = 280;
    auto* list = new wxScrolledWindow(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxVSCROLL);
    auto* column = new wxBoxSizer(wxVERTICAL);
    // Passes over ids that a window already has. The boxes are found through m_boxes, not by id.
    int id = 22222;
    for (const wxString& name : names) {
        while (FindWindowById(id)) ++id;
        auto* box = new wxCheckBox(list, id, wxControl::EscapeMnemonics(translate(" %s", name)));
        box->SetValue(true);
        column->Add(box, wxSizerFlags().Border(wxLEFT, 10));
        m_boxes[name] = box;
    }
    list->SetSizer(column);
    list->SetScrollRate(0, 10);
    // Boxes that need 100 pixels get 100; those that need 600 get 280 and a scroll bar.
    list->SetMinSize({-1, std::min(mostHeight, column->GetMinSize().y)});
    return list;
}

// Works after the dialog has ended, too, because the boxes live as long as the dialog object.
std::set<wxString> PackageChoiceDialog::getSelected() const {
    std::set<wxString> names;
    for (const auto& [name, box] : m_boxes) {
        if (box->IsChecked()) names.insert(name);
    }
    return names;
}

// With nothing ticked, the download dialog returns wxID_OK without appearing, and the result is
// nothingDownloaded, as when all downloads fail. A cancelled download leaves packages untouched,
// but when the index can't be written, packages is already filled.
PackageChoiceDialog::Result PackageChoiceDialog::downloadSelected(PackageDownloads& packages) {
    PackageDownloadDialog download(nullptr, getSelected());
    if (download.ShowModal() != wxID_OK) return downloadCancelled;
    packages = download.getDownloadedPackages();
    if (packages.empty()) return nothingDownloaded;
    return download.writeInstallIndex() ? downloaded : downloadCancelled;
}

PackageLocationDialog::PackageLocationDialog(Mode mode, const std::set<wxString>& names)
    : PackageChoiceDialog("Missing Packages",
                          "The following Packages are missing or were previously used:", names,
                          buttonsOf(mode)) {}

// Static, because it runs before the base class is constructed.
std::vector<PackageChoiceDialog::Button> PackageLocationDialog::buttonsOf(Mode mode) {
    const Button download{downloadId, "Download selected Packages"};
    // wxID_CANCEL means closing the project here, so only the project mode offers it.
    if (mode == Mode::preinstalled) return {download, {doWithoutId, "Download Later"}};
    return {download, {doWithoutId, "Remove missing items"}, {wxID_CANCEL, "Close project without saving"}};
}

PackageUpdateAdviceDialog::PackageUpdateAdviceDialog(const std::set<wxString>& names)
    : PackageChoiceDialog("Updated Packages", "Updates are available for the following packages", names,
                          {{downloadId, "Download selected packages"},
                           {continueId, "Continue without updating"},
                           {wxID_CANCEL, "Close project without saving"}}) {}

}  // namespace Ov
