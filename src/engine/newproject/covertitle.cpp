#include "engine/newproject/covertitle.h"

#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/templates/itempictures.h"
#include "engine/text/textstylecustom.h"

namespace Ov::StartTab {

namespace {

constexpr const char* bandPicture = "pkg://Embellishments/band-white.png";

// Parts of the cover's height
constexpr double bandHeight = 0.15;
constexpr double letterHeight = 0.075;
constexpr double widestLetter = 0.085;  // of the cover's width, so that two years stand in one line

}  // namespace

void putTitleOnCover(OvDoc& document, int coverPage, const wxString& words) {
    const auto item = Media::Store::instance().getItemByText(bandPicture);
    const auto band = item ? Media::makePicture(*item, document.getDocType()) : nullptr;
    if (!band) return;  // dark letters on a dark photo would be no title
    const OvRect cover = document.getPageRectRelative(coverPage, false);
    const OvRect bleed = document.getPageRectRelative(coverPage, true);
    const OvRect place(bleed.x, cover.y + cover.h * titleTop, bleed.w, cover.h * bandHeight);
    band->fillRectTrimmed(place, true);
    OvPage& page = document.getPage(coverPage);
    if (page.hasBackground()) page.addObject(*band);

    const double size = std::min(cover.h * letterHeight, cover.w * widestLetter);
    TextStyleDef style("custom", "Custom", "Vollkorn", size / 25.4 * 72, 0, TextAlignment::centre, false, 0,
                       OvColour(43, 43, 43));
    if (!style.isFaceInstalled()) style.face = document.getStyleSheet().getStyle("title").face;
    OvText title;
    const double lineHeight = size * 1.4;
    title.setRect({cover.x + size, place.y + (place.h - lineHeight) / 2, cover.w - 2 * size, lineHeight});
    title.setTextStyle(std::make_shared<TextStyleCustom>(style));
    title.setTextAlignment(TextAlignment::centre);
    title.setDefaultText(PartnerTextVariables::translate("Your title"));
    title.setText(words);
    page.addObject(title);
    page.sortByItemKind();
}

wxString yearsOf(int firstYear, int firstMonth, int months) {
    const int lastYear = firstYear + (firstMonth - 1 + months - 1) / 12;
    wxString years = wxString::Format("%d", firstYear);
    if (lastYear > firstYear) years += wxString::FromUTF8("–") + wxString::Format("%d", lastYear);
    return years;
}

}  // namespace Ov::StartTab
