// The commands that lead to the partner's web pages, and the look at a custom branding.
#include "app/controller/frame.h"
#include "app/dialogs/custombrandingpreviewwindow.h"
#include "app/dialogs/messageboxes.h"
#include "app/sort/sortpanel.h"
#include "engine/core/messagetext.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/online/servers.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"

namespace Ov {

void Frame::OnHelp(wxCommandEvent&) {
    const wxString address = AppSettings::getInstance().getHelpFileURL();
    // An address without a server falls through to the help page among the local data files.
    if (hasServer(address)) {
        openLink(address + "?" + ProgramEnvironment::buildServerQueryString());
    } else {
        launchBrowserOnDataFile("help/overview.htm");
    }
}

void Frame::OnCompanyWebsite(wxCommandEvent&) {
    openLink(translate("http://$partnerBaseURL/"));
}

void Frame::OnGetPrice(wxCommandEvent&) {
    // While the sort view is shown the sort panel does the counting, otherwise the document does.
    // A count of 40 ends the address in "pages=40".
    const int pages = getSortView() ? m_sortPanel->countPages() : windowDocument()->getNrPages();
    const wxString address =
        translate("http://$partnerBaseURL/sw_get_price.asp?pageSize=a4l&pages=%d", pages);
    // The reachability test runs only for an address that has a server. If it fails the user is
    // asked, and agreeing still opens the link, so the question warns but doesn't block.
    if (hasServer(address) && !isReachable(address)) {
        const wxString question = translate(
            "The price calculator helps you work out the price of the book as you design it. To use the "
            "price calculator, you need to be connected to the Internet.\n\nProceed?");
        if (!confirm(wrapMessageText(question, 340), "Price Calculator")) return;
    }
    openLink(address);
}

void Frame::OnCheckCustomBranding(wxCommandEvent&) {
    showCustomBranding();
}

void Frame::showCustomBranding() {
    // The local variable keeps hold of the document while the modal preview, which is given its
    // type name and cover colour, is open.
    const auto document = windowDocument();
    CustomBrandingPreviewWindow(this, document->getDocType().getTypeName(), document->coverColour)
        .ShowModal();
}

}  // namespace Ov
