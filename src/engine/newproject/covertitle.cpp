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
constexpr double bandTop = 0.73;
constexpr double bandHeight = 0.15;
constexpr double footTop = 0.83;
constexpr double letterHeight = 0.075;

// Parts of the width, so that two years stand in one line
constexpr double widestOnCover = 0.085;
constexpr double widestInRoom = 0.11;

}  // namespace

OvRect titleBandOf(const OvDoc& document, int coverPage) {
    const OvRect cover = document.getPageRectRelative(coverPage, false);
    const OvRect bleed = document.getPageRectRelative(coverPage, true);
    return {bleed.x, cover.y + cover.h * bandTop, bleed.w, cover.h * bandHeight};
}

OvRect titleFootOf(const OvDoc& document, int coverPage) {
    const OvRect cover = document.getPageRectRelative(coverPage, false);
    const OvRect bleed = document.getPageRectRelative(coverPage, true);
    const double top = cover.y + cover.h * footTop;
    return {bleed.x, top, bleed.w, bleed.y + bleed.h - top};
}

void putTitleOnCover(OvDoc& document, int coverPage, const OvRect& room, const wxString& words) {
    const auto item = Media::Store::instance().getItemByText(bandPicture);
    const auto band = item ? Media::makePicture(*item, document.getDocType()) : nullptr;
    if (!band) return;  // dark letters on a dark photo would be no title
    band->fillRectTrimmed(room, true);
    OvPage& page = document.getPage(coverPage);
    if (page.hasBackground()) page.addObject(*band);

    const OvRect cover = document.getPageRectRelative(coverPage, false);
    const double left = std::max(room.x, cover.x);
    const double width = std::min(room.x + room.w, cover.x + cover.w) - left;
    const double size = std::min({cover.h * letterHeight, cover.w * widestOnCover, width * widestInRoom});
    TextStyleDef style("custom", "Custom", "Vollkorn", size / 25.4 * 72, 0, TextAlignment::centre, false, 0,
                       OvColour(43, 43, 43));
    if (!style.isFaceInstalled()) style.face = document.getStyleSheet().getStyle("title").face;
    OvText title;
    const double lineHeight = size * 1.4;
    const OvRect safe = document.getSafeRect(coverPage);
    const double safeEnd = safe.y + safe.h;
    const double end = std::min(room.y + room.h, cover.y + cover.h);
    const double top = std::min((room.y + end - lineHeight) / 2, safeEnd - lineHeight);
    const double lines = std::clamp(std::floor((std::min(end, safeEnd) - top) / lineHeight), 1.0, 3.0);
    title.setRect({left + size, top, width - 2 * size, lines * lineHeight});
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
