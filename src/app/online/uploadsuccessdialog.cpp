/*
 * Tells the user that an upload is complete and offers a button that opens an address for
 * ordering. The constructor settles the address once and the button's handler keeps a copy of it
 * for order(). That ends the dialog with orderId, Close with wxID_OK, so the result of ShowModal()
 * tells the two apart.
 */
#include "app/online/uploadsuccessdialog.h"

#include <wx/button.h>

#include "app/dialogs/messageboxes.h"
#include "app/online/iconmessage.h"
#include "app/widgets/controlevent.h"
#include "engine/online/address.h"
#include "engine/online/servers.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov::Uploader {

UploadSuccessDialog::UploadSuccessDialog(const wxString& path, const wxString& launchURL)
    : wxDialog(nullptr, wxID_ANY, translate("Upload Complete")) {
    const bool hasOrderPage = isWebAddress(launchURL);
    // Without a web address from the caller the one in the settings serves, and the button then
    // names the site.
    const wxString address = hasOrderPage ? launchURL : AppSettings::getInstance().getPostUploadURL();
    const wxString message = translate(hasOrderPage ? "\nThe file %s has been received and is ready to order."
                                                    : "The file %s has been received and is ready to order.",
                                       path.AfterLast('/'));

    auto* orderButton = new wxButton(
        this, orderId, translate(hasOrderPage ? "Order" : "Place your order at $partnerBaseURL"));
    orderButton->SetMinSize({std::max(300, orderButton->GetBestSize().x), 35});
    orderButton->SetDefault();
    bindAction(*this, wxEVT_BUTTON, orderId, [this, address] { order(address); });

    auto* column = new wxBoxSizer(wxVERTICAL);
    column->AddSpacer(10);
    // One of the two texts starts with a line break, which Trim(false) takes off the front. It
    // changes its string, hence the copy.
    column->Add(makeIconMessage(this, MessageIcon::done, wxString(message).Trim(false), 340));
    column->Add(orderButton, wxSizerFlags().CentreHorizontal().Border(wxTOP | wxLEFT | wxRIGHT, 10));
    column->AddSpacer(10);
    column->Add(new wxButton(this, wxID_OK, translate("Close")), wxSizerFlags().Right().Border(wxALL, 10));
    SetSizerAndFit(column);
    CentreOnScreen();
}

void UploadSuccessDialog::order(const wxString& address) {
    // Asks only when the address has a server that can't be reached. A "no" leaves the dialog
    // open.
    if (hasServer(address) && !isReachable(address) &&
        !confirm(translate("You can order your products online. To order, you need to be connected to the "
                           "Internet.\n\nProceed?"),
                 "Order Online")) {
        return;
    }
    openLink(address);
    EndModal(orderId);
}

}  // namespace Ov::Uploader
