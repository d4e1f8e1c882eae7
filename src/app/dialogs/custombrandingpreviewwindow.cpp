/*
 * Builds a preview of the logos that custom branding puts on a cover, laid over the cover's own
 * colour, or an explanation when the settings report no custom logo. The constructor picks one of
 * the two builders, and each returns a single window that takes the space above the OK button.
 * Images are loaded by name, fitted into a box and handed to the toolkit as bitmaps.
 */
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
#include "engine/settings/translate.h"

namespace Ov {

namespace {

constexpr int margin = 16;

// The try block spans the whole function, so a docType that throws gives false and the preview
// leaves out the two flap logos.
bool hasCoverFlaps(const wxString& docTypeName) try {
    return DocType::Base::docType(docTypeName, PageFormat(), PhotoSortOrder::none)->hasCoverFlaps();
} catch (const std::exception&) {  // a product that isn't offered in this format, or at all
    return false;
}

/// Logos come as large as print needs them, so most have pixels enough for a fine screen.
wxBitmap fitLogo(Image& logo, const wxSize& box) {
    const wxSize fineBox = box * getIconScale();
    // One side that reaches the fine box is enough, since fitting the logo inside that box then
    // needs no enlargement. At an icon scale of 2 the box of 180 by 140 becomes 360 by 280: a logo
    // of 400 by 100 counts as fine, while one of 200 by 150 is fitted to 180 by 140.
    const bool isFine = logo.width() >= fineBox.x || logo.height() >= fineBox.y;
    const wxSize pixels = isFine ? fineBox : box;
    logo.scaleToFit(pixels.x, pixels.y);
    return isFine ? toIconBitmap(logo, true) : logo.toBitmap(true);
}

}  // namespace

CustomBrandingPreviewWindow::CustomBrandingPreviewWindow(wxWindow* parent, const wxString& docTypeName,
                                                         const wxColour& coverColour)
    : Dialog(parent, wxID_ANY, translate("Custom Branding")) {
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
    // The bitmaps are children of this panel and not of the dialog, so that they lie on its
    // colour.
    auto* cover = new wxPanel(this);
    cover->SetBackgroundColour(coverColour);
    const auto add = [cover](wxSizer* sizer, const char* name, const wxSize& box) {
        Image image;
        // An image that can't be loaded adds nothing to the sizer, so the others close up without
        // a gap.
        if (!loadBrandingImage(name, image)) return;
        sizer->Add(new wxStaticBitmap(cover, wxID_ANY, fitLogo(image, box)),
                   wxSizerFlags().Centre().Border(wxALL, margin));
    };
    const wxSize logoBox(180, 140);
    auto* logos = new wxBoxSizer(wxHORIZONTAL);
    // The flap logos go either side of the centre one, so the order of these three calls is their
    // order in the row.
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
    // The constructor fits the dialog to its contents afterwards, so without the wrap it would
    // grow as wide as the sentence.
    notice->Wrap(380);
    return notice;
}

}  // namespace Ov
