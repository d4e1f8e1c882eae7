/*
 * Builds a read-only dialog from top to bottom: logo bar, a text read from the branding, then the
 * list of package versions. The title is put together before the window exists, from the software
 * code and the four-part program version. Everything is filled in once, in the constructor, and
 * nothing is refreshed later.
 */
#include "app/dialogs/aboutbox.h"

#include <wx/stattext.h>
#include <wx/textctrl.h>

#include "app/widgets/staticbitmap.h"
#include "engine/media/packagelist.h"
#include "engine/media/store.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/brandingconfig.h"
#include "engine/settings/programversioninfo.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

wxString makeTitle() {
    const VersionNumber& version = ProgramVersionInfo::getInstance();
    return translate("About $partnerSoftware:  ") + AppSettings::getInstance().getSoftwareCode() +
           translate("  Version ") +
           wxString::Format("%u.%u.%u.%u", version.major, version.minor, version.build, version.revision);
}

// The bar and the bitmap get the same colour, so that the image blends into the bar around it. The
// bar belongs to the given parent, but the caller still has to add it to a sizer.
wxWindow* makeLogoBar(wxWindow* parent) {
    const AppSettings& settings = AppSettings::getInstance();
    const OvColour colour = settings.getLogoBarBackgroundColour();
    auto* bar = new wxPanel(parent, wxID_ANY, wxDefaultPosition, wxSize(400, 46));
    bar->SetBackgroundColour(colour);
    auto* sizer = new wxBoxSizer(wxHORIZONTAL);
    sizer->Add(new StaticBitmap(bar, wxID_ANY, settings.getIsPro() ? "main-logo-pro.png" : "main-logo.png",
                                "", colour),
               wxSizerFlags().CentreVertical());
    bar->SetSizer(sizer);
    return bar;
}

}  // namespace

AboutBox::AboutBox(wxWindow* parent) : Dialog(parent, wxID_ANY, makeTitle()) {
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    // Each call appends to the sizer at once, so the order of the calls is the order on screen.
    // The box is returned so that the caller can give it the focus.
    const auto addText = [&](const wxString& text, const wxSize& size) {
        auto* box =
            new wxTextCtrl(this, wxID_ANY, text, wxDefaultPosition, size, wxTE_MULTILINE | wxTE_READONLY);
        sizer->Add(box, wxSizerFlags().Expand().Border(wxALL, 8));
        return box;
    };
    sizer->Add(makeLogoBar(this), wxSizerFlags().Expand());
    wxString about;
    BrandingConfig::getInstance().readTextFile("about.dat", about);
    addText(about, {448, 250})->SetFocus();
    sizer->Add(makeLabel("Package version"), wxSizerFlags().Border(wxLEFT, 8));
    // A width of -1 leaves the width to the control, and Expand then stretches it to that of the
    // dialog.
    addText(Media::Store::instance().getPackageList()->listPackageVersions(), {-1, 80});
    SetSizerAndFit(sizer);
    Centre();
    cancelOnEscape();
}

}  // namespace Ov
