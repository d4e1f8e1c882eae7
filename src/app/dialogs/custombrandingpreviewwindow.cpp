#include "app/dialogs/custombrandingpreviewwindow.h"

#include <wx/button.h>
#include <wx/html/htmlwin.h>
#include <wx/panel.h>
#include <wx/sizer.h>
#include <wx/statbmp.h>
#include <wx/stattext.h>

#include "engine/image/brandingimage.h"
#include "engine/image/image.h"
#include "engine/model/doctypes/base.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/brandingconfig.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

namespace {

constexpr int margin = 16;

bool hasCoverFlaps(const wxString& docTypeName) try {
    return DocType::Base::docType(docTypeName, PageFormat(), PhotoSortOrder::none)->hasCoverFlaps();
} catch (...) {  // a product that isn't offered in this format, or at all
    return false;
}

}  // namespace

CustomBrandingPreviewWindow::CustomBrandingPreviewWindow(wxWindow* parent, const wxString& docTypeName,
                                                         const wxColour& coverColour)
    : Dialog(parent, wxID_ANY, PartnerTextVariables::translate("Custom Branding")) {
    auto* rows = new wxBoxSizer(wxVERTICAL);
    rows->Add(AppSettings::getInstance().getHasCustomLogo()
                  ? makeLogos(hasCoverFlaps(docTypeName), coverColour)
                  : makeExplanation(),
              wxSizerFlags(1).Expand().Border(wxALL, margin));
    wxButton* ok = makeButton(wxID_OK, "OK");
    ok->SetDefault();
    rows->Add(ok, wxSizerFlags().Right().Border(wxRIGHT | wxBOTTOM, margin));
    SetSizerAndFit(rows);
    CentreOnParent();
}

wxWindow* CustomBrandingPreviewWindow::makeLogos(bool withFlaps, const wxColour& coverColour) {
    auto* cover = new wxPanel(this);
    cover->SetBackgroundColour(coverColour);
    const auto add = [cover](wxSizer* sizer, const char* name, const wxSize& box) {
        Image image;
        if (!loadBrandingImage(name, image)) return;
        image.scaleToFit(box.x, box.y);  // logos come as large as print needs them
        sizer->Add(new wxStaticBitmap(cover, wxID_ANY, image.toBitmap(true)),
                   wxSizerFlags().Centre().Border(wxALL, margin));
    };
    const wxSize logoBox(180, 140);
    auto* logos = new wxBoxSizer(wxHORIZONTAL);
    if (withFlaps) add(logos, "cover-flap-back.png", logoBox);
    add(logos, "cover-centre-back.png", logoBox);
    if (withFlaps) add(logos, "cover-flap-front.png", logoBox);
    auto* rows = new wxBoxSizer(wxVERTICAL);
    add(rows, "preview.png", {600, 320});
    rows->Add(logos, wxSizerFlags().Centre());
    cover->SetSizer(rows);
    return cover;
}

wxWindow* CustomBrandingPreviewWindow::makeExplanation() {
    const BrandingConfig& branding = BrandingConfig::getInstance();
    constexpr char name[] = "custom-branding.htm";
    if (wxString html; branding.getFileTime(name).IsValid() && branding.readTextFile(name, html)) {
        auto* page = new wxHtmlWindow(this, wxID_ANY, wxDefaultPosition, wxSize(480, 320));
        page->SetPage(html);
        return page;
    }
    wxStaticText* notice = makeLabel(
        "No custom branding is installed: with a branding file, covers carry your own logo in place of "
        "ours.");
    notice->Wrap(380);
    return notice;
}

}  // namespace Ov
