// The controls of the upload, and what they show in each of its states.
#include <wx/gauge.h>
#include <wx/textctrl.h>

#include "app/dialogs/messageboxes.h"
#include "app/online/titledpage.h"
#include "app/online/uploaderdisplayitem.h"
#include "app/widgets/switchbitmapbutton.h"
#include "app/widgets/switchhyperlinkctrl.h"
#include "app/widgets/switchstatictext.h"
#include "engine/model/doctypes/base.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/values/textstyledef.h"

namespace Ov {

using Uploader::UploadState;

namespace {

constexpr SwitchColourId ground = SwitchColourId::rightPanel;
constexpr SwitchTextStyleId textStyle = SwitchTextStyleId::uploaderPanel;
constexpr int margin = 10;
constexpr double megabyte = 1048576;

SwitchBitmapButton* makeButton(wxWindow* parent, int id, const wxString& images, const char* label) {
    return new SwitchBitmapButton(
        parent, id, SwitchBitmapButton::ThreeImages{images + "-l.png", images + "-c.png", images + "-r.png"},
        translate(label), "", SwitchTextStyleId::uploaderPanelButton, ground);
}

wxString shortened(const wxString& name) {
    return name.length() > 32 ? name.Left(30) + "..." : name;
}

wxString productNameOf(const wxString& typeName) {
    try {
        return translate(
            DocType::Base::docType(typeName, PageFormat(), PhotoSortOrder::none)->getProductName());
    } catch (const std::exception&) {
        return typeName;  // of another partner, or a later version
    }
}

const char* startLabelOf(UploadState state) {
    switch (state) {
        case UploadState::uploading:
        case UploadState::resuming:
        case UploadState::finishing:
            return "Pause Upload";
        case UploadState::pausing:
        case UploadState::interrupted:
            return "Resume Upload";
        default:
            return "Start Upload";
    }
}

}  // namespace

void UploaderDisplayItem::createControls() {
    auto* column = new wxBoxSizer(wxVERTICAL);
    SetSizer(column);
    SetAutoLayout(true);
    column->Add(makeButton(this, selectId, "standard-button-h48", "Select Master File..."),
                wxSizerFlags().CentreHorizontal().Border(wxTOP, 8));
    m_fileLabel = addLine("", 8);
    m_productLabel = addLine("", 2);
    m_sizeLabel = addLine("", 2);

    const bool hasLogin = AppSettings::getInstance().getValidateUserForUpload();
    if (hasLogin) addLoginFields();
    addLine(translate(hasLogin ? "4. Upload to $partnerCompanyShort" : "3. Upload to $partnerCompanyShort"),
            12);
    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    m_startButton = makeButton(this, startId, "finish_button_finish", "Start Upload");
    buttons->Add(m_startButton, wxSizerFlags().Border(wxRIGHT, 4));
    buttons->Add(makeButton(this, cancelId, "finish_button_finish", "Cancel Upload"));
    column->Add(buttons, wxSizerFlags().CentreHorizontal().Border(wxALL, margin));
    m_gauge =
        new wxGauge(this, wxID_ANY, 100, wxDefaultPosition, wxDefaultSize, wxGA_HORIZONTAL | wxGA_SMOOTH);
    column->Add(m_gauge, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, margin));
    m_statusLine = addLine("", 4);
}

/// Its size never changes with its text, so nothing else moves.
SwitchStaticText* UploaderDisplayItem::addLine(const wxString& text, int above) {
    auto* line = new SwitchStaticText(this, wxID_ANY, text, textStyle, ground, wxDefaultPosition,
                                      wxDefaultSize, wxST_NO_AUTORESIZE | wxST_ELLIPSIZE_END);
    line->SetMinSize({1, line->GetCharHeight() + 1});
    GetSizer()->AddSpacer(above);
    GetSizer()->Add(line, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, margin));
    return line;
}

void UploaderDisplayItem::addLoginFields() {
    addLine(translate("3. Enter your login details:"), 12);
    auto* grid = new wxFlexGridSizer(2, 4, 4);
    grid->AddGrowableCol(1);
    const auto addField = [&](const char* label, int id, long style) {
        fitToText(
            *addStaticText(grid, wxID_ANY, translate(label), textStyle, ground, wxALIGN_CENTRE_VERTICAL, 0));
        auto* field = new wxTextCtrl(this, id, "", wxDefaultPosition, wxSize(160, 28), style);
        field->SetFont(getTextStyle(textStyle).toWxFont().Larger());
        grid->Add(field, wxSizerFlags().Expand());
        return field;
    };
    m_emailField = addField("Email:", emailId, 0);
    m_passwordField = addField("Password:", passwordId, wxTE_PASSWORD | wxTE_PROCESS_ENTER);
    GetSizer()->AddSpacer(6);
    GetSizer()->Add(grid, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, margin));

    auto* links = new wxBoxSizer(wxHORIZONTAL);
    const auto addLink = [&](const char* label) {
        auto* link = new SwitchHyperLinkCtrl(this, wxID_ANY, SwitchTextStyleId::normalHyperLink, ground,
                                             translate(label));
        links->Add(link);
        return link;
    };
    m_registerLink = addLink("Not yet registered?");
    links->Add(4, 0, 1);
    m_passwordLink = addLink("Forget your password?");
    GetSizer()->AddSpacer(6);
    GetSizer()->Add(links, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, margin));
}

void UploaderDisplayItem::onSwitch() {
    SetBackgroundColour(getColour(ground));
    if (!m_emailField) return;
    const AppSettings& settings = AppSettings::getInstance();
    m_passwordField->SetMaxLength(std::max(0, settings.getPasswordLength()));
    m_registerLink->setUrl(settings.getRegisterUserURL());
    m_passwordLink->setUrl(settings.getForgotPasswordURL());
}

void UploaderDisplayItem::updateControls() {
    const UploadState state = getState();
    const bool isFree = m_upload.isFree();
    const bool isInterrupted = state == UploadState::interrupted;
    const wxString label = translate(startLabelOf(state));
    if (std::exchange(m_startLabel, label) != label) m_startButton->setLabel(label);
    m_startButton->Enable(m_upload.getFile() && (isFree || isInterrupted || m_upload.isRunning()));
    FindWindow(selectId)->Enable(isFree);
    FindWindow(cancelId)->Enable(m_upload.isRunning() || isInterrupted || state == UploadState::pausing);
    if (!m_emailField) return;
    const bool needsLogin = isInterrupted && !m_upload.isLoggedIn();
    m_emailField->Enable(isFree || (needsLogin && !m_restored));
    m_passwordField->Enable(isFree || needsLogin);
}

void UploaderDisplayItem::updateFileInfo() {
    const Uploader::PrintBookInfo* file = m_upload.getFile();
    if (file) {
        m_fileLabel->SetLabelText(translate("File: %s", shortened(file->getFileName())));
        m_productLabel->SetLabelText(translate("Product: %s", productNameOf(file->getDocType())));
        m_sizeLabel->SetLabelText(
            translate("Size: %.0f MB", double(std::max<int64_t>(0, file->getStamp().size)) / megabyte));
    } else {
        m_fileLabel->SetLabelText(translate("File:"));
        m_productLabel->SetLabelText(translate("Product:"));
        m_sizeLabel->SetLabelText(translate("Size:"));
    }
    m_gauge->SetValue(0);
    setStatus("");
    updateControls();
}

void UploaderDisplayItem::showLogin() {
    if (!m_emailField) return;
    m_emailField->ChangeValue(m_upload.getEmail());
    m_passwordField->ChangeValue(m_upload.getPassword());
}

void UploaderDisplayItem::setStatus(const wxString& text) {
    m_statusLine->SetLabelText(text);
}

void UploaderDisplayItem::setProgress(int64_t done, int64_t total) {
    if (total <= 0) return;
    done = std::clamp<int64_t>(done, 0, total);
    m_gauge->SetValue(int(done * 100 / total));
    setStatus(wxString::Format("%.1f MB of %.1f MB", double(done) / megabyte, double(total) / megabyte));
}

}  // namespace Ov
