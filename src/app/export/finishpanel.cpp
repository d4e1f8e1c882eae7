/*
 * Builds the export page as one column of controls and carries the user's input from it into the
 * document and the settings. Showing the page checks fonts and warnings of the current document,
 * and the font result is kept until an export uses it. Typing in the title field writes to the
 * document at once, whereas the customer's details are read from their fields and checked only on
 * request. The export button runs a chain of checks and questions, each of which can end it,
 * before the export itself starts.
 */
#include "app/export/finishpanel.h"

#include <wx/stattext.h>
#include <wx/textctrl.h>

#include <algorithm>

#include "app/dialogs/messageboxes.h"
#include "app/export/runexport.h"
#include "app/export/warningtreectrl.h"
#include "app/layout/changedphotos.h"
#include "app/widgets/compactcontrols.h"
#include "app/widgets/controlevent.h"
#include "app/widgets/mainwindow.h"
#include "app/widgets/switchbitmapbutton.h"
#include "app/widgets/switchhyperlinkctrl.h"
#include "app/widgets/switchstatictext.h"
#include "engine/core/messagetext.h"
#include "engine/export/docwarninglist.h"
#include "engine/export/exportpaths.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/online/servers.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

using Style = SwitchTextStyleId;

constexpr SwitchColourId ground = SwitchColourId::finishPanel;
constexpr int columnWidth = 400;
constexpr size_t longestTitle = 60;

// One row ties a label to the member it edits and to the number that reports it as wrong, so
// building, reading and complaining all use the same table.
struct DetailField {
    const char* label;
    wxString UserInfo::*value;
    int failure;  ///< of UserInfo::assignChecked
};

// Row i belongs to m_details[i]. The failure numbers don't follow the row order: 3 is the email
// address in row 0, and 1 is the first name in row 1.
constexpr DetailField detailFields[] = {
    {"Email Address:", &UserInfo::email, 3},
    {"First name:", &UserInfo::firstName, 1},
    {"Last name:", &UserInfo::lastName, 2},
    {"Phone number:", &UserInfo::phoneNumber, 4},
};

UserInfo storedDetails() {
    UserInfo details;
    // If the settings have none, a fresh object is returned, so nothing a failed read may have
    // left in the local one is used.
    return AppSettings::getInstance().getUserInfo(details) ? details : UserInfo();
}

}  // namespace

FinishPanel::FinishPanel(wxWindow* parent)
    : wxScrolled<wxPanel>(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxVSCROLL | wxTAB_TRAVERSAL) {
    Hide();  // or the first showing would check nothing
    keepFieldsLight(*this);
    const auto below = [](int gap) { return wxSizerFlags().Border(wxTOP, gap); };
    auto* column = new wxBoxSizer(wxVERTICAL);
    addText(column, "Project Title", Style::finishPanelTitleBold, below(20));
    addText(column, "Enter a title to identify the project when ordering online", Style::finishPanelTitle,
            below(5));
    m_title = new wxTextCtrl(this, title, "", wxDefaultPosition, wxSize(columnWidth, -1));
    m_title->SetMaxLength(longestTitle);
    column->Add(m_title, below(5).Expand());
    m_titleHelp = addText(column, "", Style::finishPanelTitle, below(3));

    addText(column, "Check for warnings", Style::finishPanelTitleBold, below(20));
    addText(column, "The following issues have been identified (double-click to select)",
            Style::finishPanelTitle, below(5));
    // Must exist before addCustomerDetails() runs, which moves it in the tab order.
    m_warnings = new WarningTreeCtrl(this, wxSize(columnWidth, 120));
    m_warnings->SetMaxSize({-1, 280});
    column->Add(m_warnings, below(5).Expand().Proportion(1));
    if (AppSettings::getInstance().getUserInfoEnabled()) addCustomerDetails(column);

    auto* button = new SwitchBitmapButton(
        this, exportButton,
        {"finish_button_finish-l.png", "finish_button_finish-c.png", "finish_button_finish-r.png"},
        translate("EXPORT"), "", Style::finishPanelButtons, ground, wxBORDER_NONE);
    button->SetToolTip(getText(SwitchTextId::exportMasterFile));
    column->Add(button, wxSizerFlags().Centre().Border(wxTOP | wxBOTTOM, 20));

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(column, wxSizerFlags(1).Centre());
    SetSizer(sizer);
    SetScrollRate(0, 20);
    // The qualified name says which override runs: in a constructor no further derived one could
    // be reached.
    FinishPanel::onSwitch();

    Bind(wxEVT_BUTTON, &FinishPanel::OnExport, this, exportButton);
    bindAction(*this, wxEVT_TEXT, title, [this] { storeTitle(); });
    Bind(
        wxEVT_UPDATE_UI,
        [this](wxUpdateUIEvent& event) {
            // A locked title can still be typed for the document that had none when its title was
            // loaded. Without that exception the field would lock itself after the first letter.
            // If that document is gone, lock() gives null, which matches no open document.
            const auto document = windowDocument();
            event.Enable(!document->lockSpineText || document == m_untitled.lock());
        },
        title);
}

void FinishPanel::onSwitch() {
    SetBackgroundColour(getColour(ground));
}

wxStaticText* FinishPanel::addText(wxSizer* sizer, const char* text, Style style, const wxSizerFlags& flags) {
    auto* label = new SwitchStaticText(this, wxID_ANY, translate(text), style, ground);
    // The info texts stand in a row beside a link, so they keep to one line; the others are
    // wrapped to the column.
    if (style != Style::finishPanelInfo) label->Wrap(columnWidth);
    sizer->Add(label, flags);
    return label;
}

void FinishPanel::addCustomerDetails(wxSizer* sizer) {
    const AppSettings& settings = AppSettings::getInstance();
    addText(sizer, "Enter your details", Style::finishPanelTitleBold, wxSizerFlags().Border(wxTOP, 20));
    if (hasUploader()) {
        auto* row = new wxBoxSizer(wxHORIZONTAL);
        sizer->Add(row, wxSizerFlags().Border(wxTOP, 5));
        addText(row, "Enter the email address used when registering with $partnerCompanyShort, or register",
                Style::finishPanelInfo, wxSizerFlags().CentreVertical());
        auto* link =
            new SwitchHyperLinkCtrl(this, wxID_ANY, Style::finishPanelInfo, ground, translate("here"));
        link->setUrl(settings.getRegisterUserURL());
        row->Add(link, wxSizerFlags().CentreVertical().Border(wxLEFT, 5));
    }
    auto* grid = new wxFlexGridSizer(2, 5, 10);
    grid->AddGrowableCol(1);
    sizer->Add(grid, wxSizerFlags().Expand().Border(wxTOP, 5));
    const UserInfo details = storedDetails();
    for (const auto& [label, value, failure] : detailFields) {
        addText(grid, label, Style::finishPanelTitle, wxSizerFlags().CentreVertical());
        // Appended in table order, on which takeCustomerDetails() relies when it pairs fields and
        // rows by index.
        m_details.push_back(
            new wxTextCtrl(this, wxID_ANY, details.*value, wxDefaultPosition, wxSize(300, -1)));
        grid->Add(m_details.back(), wxSizerFlags().Expand());
    }
    m_warnings->MoveAfterInTabOrder(m_details.back());  // the fields are filled in one go
}

bool FinishPanel::Show(bool show) {
    // The base returns false when the visibility doesn't change, so a second Show(true) repeats
    // none of the checks below.
    if (!wxScrolled<wxPanel>::Show(show)) return false;
    if (!show) return true;
    const DocType::Base& product = windowDocument()->getDocType();
    // The empty string removes the help of a product shown earlier.
    m_titleHelp->SetLabel(product.showsSpineText() ? product.getProductTitleHelpText() : wxString());
    GetContainingSizer()->Layout();  // it is painted while workers look for what follows
    MainWindow::get()->showQuickHelp(3);
    // Fills the list that replaceMissingFonts() consults when the user exports.
    m_missingFonts.checkFonts(*windowDocument());
    updateWarnings();
    m_title->SetFocus();
    return true;
}

void FinishPanel::updateWarnings() {
    m_warnings->showWarnings(*windowDocument(), DocWarningCategory::All);
}

// ---- Title and details

void FinishPanel::checkSpineText() {
    const wxString text = windowDocument()->getSpineTextString();
    // The field would cut what has been typed on the cover.
    m_title->SetMaxLength(std::max(longestTitle, text.length()));
    // ChangeValue() sends no text event, so the handler that stores the title doesn't run, and
    // storeTitle() is called explicitly below. The placeholder words count as no title.
    m_title->ChangeValue(text == "Enter spine text here" ? wxString() : text);
    m_title->SetInsertionPointEnd();
    // Remembered only at loading time, so that the document stays editable here while its new
    // title grows.
    if (m_title->IsEmpty()) m_untitled = windowDocument();
    storeTitle();
}

// Runs on each text event and again before an export. The document is marked as modified only if
// its title really differs afterwards.
void FinishPanel::storeTitle() {
    const auto document = windowDocument();
    const wxString before = document->getSpineTextString();
    document->setTitle(m_title->GetValue());
    if (document->bookTitle == before) return;  // a mere visit is no change
    document->setModified(true);
    // The spine text warning depends here on whether there is a title at all: going from "" to "A"
    // updates the tree, going from "A" to "AB" doesn't.
    if (before.empty() != document->bookTitle.empty()) m_warnings->updateSpineText(*document);
}

// Starts from the stored details and lets assignChecked() take over what was entered, where 0
// means success and another number names the wrong field. The settings are written only on
// success. Without fields the stored details are returned unchecked, even when `all` is set.
std::optional<UserInfo> FinishPanel::takeCustomerDetails(bool all) {
    UserInfo details = storedDetails();
    if (m_details.empty()) return details;
    UserInfo entered;
    for (size_t i = 0; i < m_details.size(); ++i) entered.*detailFields[i].value = m_details[i]->GetValue();
    const int failure = details.assignChecked(all, entered);
    if (failure == 0) {
        AppSettings::getInstance().setUserInfo(details);
        return details;
    }
    const wxString text = translate(
        "To create your Master File and Proof PDF you must enter your first and last name, a valid email "
        "address and a contact phone number. Incorrect entries may result in delays of the production "
        "and delivery of your order.");
    // The search yields a pointer into the table, and its distance from the start is the index of
    // the field to focus. Failure 4 finds row 3, the phone number.
    const auto* wrong = std::ranges::find(detailFields, failure, &DetailField::failure);
    // The message names the field without its colon: "Email Address:" becomes "Email Address".
    const wxString field = translate(wrong->label).BeforeLast(':');
    tell(wrapMessageText(translate("Please check: %s", field) + "\n\n" + text, 340), "Customer information",
         wxICON_INFORMATION, this);
    m_details[wrong - detailFields]->SetFocus();
    return {};
}

bool FinishPanel::storeCustomerDetails() {
    return takeCustomerDetails(false).has_value();
}

// ---- The export

/// False when the user would rather not.
bool FinishPanel::replaceMissingFonts() {
    if (m_missingFonts.empty()) return true;
    const wxString face = AppSettings::getInstance().getDefaultTextStyleFont();
    const wxString text = translate(
        "Some fonts used in the project are no longer available.  These will be replaced by %s.\n\nContinue "
        "with export?",
        face);
    if (!confirm(wrapMessageText(text, 345), "Fonts missing", this)) return false;
    const auto document = windowDocument();
    // The member is emptied as its old content is used, so another export during the same visit
    // doesn't ask about fonts that were already replaced.
    std::exchange(m_missingFonts, {}).replaceMissingFonts(face, *document);
    document->setModified(true);
    return true;
}

// The order matters. Title and details are checked first because they need no work, then come the
// steps that can alter the document, namely title, photos and fonts. Saving follows them, so that
// the file on disk holds these changes before the export reads the project's path. The last
// question can still be declined, but what was stored or saved until then stays.
void FinishPanel::OnExport(wxCommandEvent&) {
    if (m_title->IsEmpty()) {
        tell(translate("Before you can export, you need to enter a title."), "Settings", wxICON_INFORMATION,
             this);
        m_title->SetFocus();
        return;
    }
    const std::optional<UserInfo> details = takeCustomerDetails(true);
    if (!details) return;
    storeTitle();
    m_title->SetFocus();

    // Photos taken over anew can change the result of the check made when the page was shown.
    if (takeOverAllChangedPhotos()) updateWarnings();
    MainWindow& window = *MainWindow::get();
    if (!replaceMissingFonts()) return;
    if (!window.confirmSave(translate("Changes must be saved before exporting your project."))) return;
    const wxString text = translate(
        "This will create a Master File for printing and binding by $partnerCompanyShort, and a Proof "
        "PDF File for your approval.\n\nDepending on the number of photos and pages, this file can be "
        "quite large, so exporting may take a while.");
    if (showMessage(text, translate("Export Master File"), wxOK | wxCANCEL | wxICON_INFORMATION, this) !=
        wxOK)
        return;
    // The details live in this function until the export returns, so passing their address is
    // enough.
    const bool uploads = Export::runExport(this, false, &*details);
    updateWarnings();  // a photo may have gone meanwhile
    if (uploads) window.uploadMasterFile(Export::getMasterFilePath(windowDocument()->getFilePath()));
}

}  // namespace Ov
