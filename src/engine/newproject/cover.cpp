#include "engine/newproject/cover.h"

#include <set>

#include "engine/model/calendar/calendargrid.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/calendarstylepresets.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/templates/photochoice.h"
#include "engine/text/font.h"
#include "engine/text/textstylecustom.h"
#include "engine/values/rects.h"

namespace Ov::StartTab {

namespace {

constexpr OvColour ink(43, 43, 43);
constexpr double behindWindow = 3;    // mm
constexpr double marginInWindow = 8;  // mm

// Parts of the cover's height
constexpr double letterHeight = 0.075;
constexpr double lowPhoto = 0.45;          // one that is lower leaves room above it, too
constexpr double roomAboveLowPhoto = 0.4;  // of all that it leaves

// Parts of the width
constexpr double widestLetter = 0.085;
constexpr double widestLetterInRoom = 0.14;  // so that two years stand in one line
constexpr double narrowestTitle = 0.27;
constexpr double sliver = 0.06;  // beside a photo: it would look like a mistake

// Parts of the letters' size
constexpr double titleHeight = 2.5;
constexpr double titleMargin = 0.7;

double letterSizeOn(const OvRect& cover) {
    return std::min(cover.h * letterHeight, cover.w * widestLetter);
}

std::vector<wxString> findPhotosOn(const OvPage& page) {
    std::vector<wxString> photos;
    for (const OvPageObject& object : page.objects()) {
        const auto* photo = dynamic_cast<const OvPicture*>(&object);
        if (photo && !photo->isPlaceholder() && !photo->isPackageImage())
            photos.push_back(photo->getImageReference().location);
    }
    return photos;
}

/// What the cover can show, the best first; what page 1 shows only if there is nothing else.
std::vector<OvPicture> findCandidates(const OvDoc& document, const std::vector<wxString>& folders) {
    const DocType::Base& product = document.getDocType();
    const std::vector<wxString> onFirstPage = findPhotosOn(document.getPage(1));
    std::vector<wxString> placed;
    for (int page = document.getNrPages(); page > 1; --page)
        std::ranges::copy(findPhotosOn(document.getPage(page)), std::back_inserter(placed));

    std::vector<wxString> candidates;
    if (!product.canAddPages()) {
        std::set<wxString> known(placed.begin(), placed.end());
        known.insert(onFirstPage.begin(), onFirstPage.end());
        for (const wxString& file : PhotoFolderList(folders, PhotoSortOrder::byName).files) {
            if (!known.contains("file://" + file)) candidates.push_back("file://" + file);
        }
    }
    std::ranges::copy(placed, std::back_inserter(candidates));
    if (candidates.empty()) candidates = onFirstPage;

    std::vector<OvPicture> photos;
    for (const wxString& location : candidates) {
        photos.emplace_back(location, product.getPageFormat());
        if (!photos.back().isSizeKnown()) photos.pop_back();
    }
    return photos;
}

/// The one that suits the place best.
std::optional<OvPicture> choosePhoto(const OvDoc& document, const std::vector<wxString>& folders,
                                     const OvRect& place) {
    const std::vector<OvPicture> photos = findCandidates(document, folders);
    if (photos.empty()) return {};
    std::vector<OvPicture::PixelSize> sizes;
    for (const OvPicture& photo : photos) sizes.push_back(Template::seenPixelsOf(photo));
    std::optional<OvPicture> chosen = photos[Template::choosePhotoFor(place, sizes)];
    chosen->clearText();
    return chosen;
}

void putPhotoOn(OvPage& cover, OvPicture& photo, const OvRect& place) {
    photo.fillRectTrimmed(place, true);
    cover.insertObjectAtBottom(photo);
}

/// The photo goes on a little behind the edges of the window, which no machine hits exactly, or has a margin
/// all around.
void fillWindow(OvDoc& document, int coverPage, const OvRect& window, const std::vector<wxString>& folders) {
    const Point origin = document.getMarginOrigin(coverPage);
    const OvRect seen(window.x - origin.x, window.y - origin.y, window.w, window.h);
    const OvRect place = grown(seen, behindWindow);
    auto photo = choosePhoto(document, folders, place);
    if (!photo) return;
    const OvPicture::PixelSize pixels = Template::seenPixelsOf(*photo);
    const bool fills = Template::fillsWell(pixels, place);
    const OvRect framed = Template::partFor(pixels, grown(seen, -marginInWindow), false);
    putPhotoOn(document.getPage(coverPage), *photo, fills ? place : framed);
}

struct Layout {
    OvRect photo;
    OvRect title;
};

/// The photo goes from the upper edge to the lower one, if it leaves room for a title.
std::optional<Layout> layOutBeside(const OvRect& cover, double proportion) {
    const double left = cover.w - cover.h * proportion;
    if (left < narrowestTitle * cover.w) return {};
    return Layout{{cover.x + left, cover.y, cover.w - left, cover.h}, {cover.x, cover.y, left, cover.h}};
}

OvRect roomBelow(const OvRect& photo, const OvRect& cover) {
    const double bottom = photo.y + photo.h;
    return {photo.x, bottom, photo.w, cover.y + cover.h - bottom};
}

/// The photo has the upper right corner, as on a book whose spine and foot are bound in cloth. A low one lies
/// across the cover.
Layout layOutAbove(const OvRect& cover, const OvRect& above, double proportion) {
    double width = std::min(above.w, above.h * proportion);
    if (width > (1 - sliver) * above.w) width = above.w;
    const double height = std::min(above.h, width / proportion);
    const double top = height < lowPhoto * cover.h ? roomAboveLowPhoto * (above.h - height) : 0;
    const OvRect photo(above.x + above.w - width, above.y + top, width, height);
    return {photo, roomBelow(photo, cover)};
}

/// For a photo with so many pixels.
Layout layOut(const OvRect& cover, const OvRect& above, const OvPicture::PixelSize& pixels) {
    const auto isSharp = [&](const Layout& layout) {
        return Template::sharpShareOf(pixels, layout.photo) == 1;
    };
    const double proportion = pixels.width / pixels.height;
    if (const auto beside = layOutBeside(cover, proportion); beside && isSharp(*beside)) return *beside;
    if (const Layout large = layOutAbove(cover, above, proportion); isSharp(large)) return large;
    const OvRect small = Template::partFor(pixels, above, true);
    return {small, roomBelow({cover.x, small.y, cover.w, small.h}, cover)};
}

/// How a calendar's design writes the months; letters that are light there, on a band, take its colour.
std::optional<TextStyleDef> findTitleStyle(const OvDoc& document) {
    const auto isDark = [](const OvColour& colour) { return wxColour(colour).GetLuminance() < 0.5; };
    for (const OvPageObject& object : document.getPage(1).objects()) {
        const auto* grid = asExactly<PageObjects::CalendarGrid>(object);
        if (!grid) continue;
        const CalendarGridStyle& design = CalendarStylePresets::find(grid->styleID);
        const CalendarLabelStyle* label = design.findLabel("monthYear");
        if (!label) label = design.findLabel("month");
        const TextStyleDef* written = label ? document.getStyleSheet().find(label->styleId) : nullptr;
        if (!written) return {};
        TextStyleDef style = *written;
        if (!isDark(style.colour)) style.colour = label->boxed ? label->colour : design.titleBandColour;
        if (!isDark(style.colour)) style.colour = ink;
        return style;
    }
    return {};
}

void putTitleOn(OvDoc& document, int coverPage, const OvRect& room, const wxString& words) {
    const OvRect cover = document.getPageRectRelative(coverPage, false);
    const double left = std::max(room.x, cover.x);
    const double width = std::min(room.x + room.w, cover.x + cover.w) - left;
    const double size = std::min(letterSizeOn(cover), width * widestLetterInRoom);
    TextStyleDef style("custom", "Custom", "Vollkorn", size / 25.4 * 72, 0, TextAlignment::centre, false, 0,
                       ink);
    if (const auto design = findTitleStyle(document)) {
        style.face = design->face;
        style.setStyleFlags(design->style);
        style.colour = design->colour;
    }
    if (!style.isFaceInstalled()) style.face = document.getStyleSheet().getStyle("title").face;
    OvText title;
    const double line = style.toOvFont().getHeight() / 72 * 25.4;
    const OvRect safe = document.getSafeRect(coverPage);
    const double safeEnd = safe.y + safe.h;
    const double end = std::min(room.y + room.h, cover.y + cover.h);
    const double top = std::min((room.y + end - line) / 2, safeEnd - line);
    const double lines = std::clamp(std::floor((std::min(end, safeEnd) - top) / line), 1.0, 3.0);
    const double margin = size * titleMargin;
    title.setRect({left + margin, top, width - 2 * margin, lines * line});
    title.setTextStyle(std::make_shared<TextStyleCustom>(style));
    title.setTextAlignment(TextAlignment::centre);
    title.setDefaultText(PartnerTextVariables::translate("Your title"));
    title.setText(words);
    OvPage& page = document.getPage(coverPage);
    page.addObject(title);
    page.sortByItemKind();
}

}  // namespace

void designCover(OvDoc& document, int coverPage, const std::vector<wxString>& folders,
                 const wxString& words) {
    if (const auto window = findPageWindow(document, coverPage))
        return fillWindow(document, coverPage, *window, folders);
    const OvRect cover = document.getPageRectRelative(coverPage, true);
    const OvRect above(cover.x, cover.y, cover.w, cover.h - titleHeight * letterSizeOn(cover));
    auto photo = choosePhoto(document, folders, above);
    if (!photo) return putTitleOn(document, coverPage, cover, words);
    const Layout layout = layOut(cover, above, Template::seenPixelsOf(*photo));
    putPhotoOn(document.getPage(coverPage), *photo, layout.photo);
    putTitleOn(document, coverPage, layout.title, words);
}

}  // namespace Ov::StartTab
