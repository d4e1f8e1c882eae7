#include "engine/newproject/fullpages.h"

#include <algorithm>

#include "engine/autolayout/albumcard.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/captionroom.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/document/photocut.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/newproject/panoramaspreads.h"
#include "engine/templates/photochoice.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov::StartTab {

namespace {

/// Whether it is sharp all over the page and keeps its heads when the paper has been cut.
bool suitsWholePage(const OvPicture::PixelSize& photo, const PageArea& area) {
    const double height = std::max(area.bleed.h, area.bleed.w * photo.height / photo.width);
    return Template::fillsWell(photo, area.bleed) && (height - area.page.h) / 2 <= mostOffTop * height;
}

/// Filling the page would cut off more than a quarter of it.
bool isFarFromPagesShape(const OvPicture& photo, const PageArea& area) {
    constexpr double leastLeft = 0.75, rounding = 0.001;
    const OvPicture::PixelSize pixels = Template::seenPixelsOf(photo);
    if (!(pixels.width > 0 && pixels.height > 0)) return false;
    const double wider = pixels.width / pixels.height * area.bleed.h / area.bleed.w;
    return std::min(wider, 1 / wider) < leastLeft - rounding;
}

/// Within the margins of the page, and as far from its left edge as from its right one.
OvRect evenRoomOn(const PageArea& area) {
    const auto& [safe, page, bleed] = area;
    const double across = std::max(safe.x - page.x, page.x + page.w - safe.x - safe.w);
    const double down = std::max(safe.y - page.y, page.y + page.h - safe.y - safe.h);
    return {page.x + across, page.y + down, page.w - 2 * across, page.h - 2 * down};
}

enum class Reach { sides, margins };

/// A whole photo: from side to side if it may, is wide and has pixels enough, else within the margins.
void layOnPage(OvDoc& document, int index, OvPicture& photo, Reach reach = Reach::sides) {
    const auto area = PageArea::of(document, index);
    const OvPicture::PixelSize pixels = Template::seenPixelsOf(photo);
    const double proportion = pixels.width / pixels.height;
    const OvRect across(0, 0, area.bleed.w, area.bleed.w / proportion);
    const bool isWide = across.h <= area.bleed.h && Template::sharpShareOf(pixels, across) == 1;
    const OvRect room = isWide && reach == Reach::sides ? area.bleed : evenRoomOn(area);
    const double widest = std::min(room.w, room.h * proportion);
    const double share = Template::sharpShareOf(pixels, {0, 0, widest, widest / proportion});
    const Point middle = centreOf(room);
    const double width = share * widest, height = width / proportion;
    photo.fillRectTrimmed({middle.x - width / 2, middle.y - height / 2, width, height}, true);
    if (share < 1) putSmallPhotosOnCard(document.getPage(index), document, index);
    bringCaptionsInside(document.getPage(index), area.safe);
}

/// The photo that goes from side to side of a page but leaves room above and below.
OvPicture* findPhotoAcross(OvDoc& document, int index) {
    OvPage& page = document.getPage(index);
    auto* photo = page.getObjectCount() == 1 ? dynamic_cast<OvPicture*>(page.getObject(0)) : nullptr;
    const bool isAcross =
        photo && !photo->isBackground() && roomOf(*photo).w >= PageArea::of(document, index).page.w;
    return isAcross ? photo : nullptr;
}

/// Photos that meet at the fold with a step look like a slip of the printer: the lower one gets as high as
/// the other, and loses a little at its sides. Where that would be too much, neither reaches the fold.
void lineUpAtFold(OvDoc& document, int rightPage) {
    OvPicture* const left = findPhotoAcross(document, rightPage - 1);
    OvPicture* const right = findPhotoAcross(document, rightPage);
    if (!left || !right) return;
    const auto heightOf = [](const OvPicture* photo) { return roomOf(*photo).h; };
    const auto [lower, higher] = std::ranges::minmax({left, right}, {}, heightOf);
    const OvRect room = roomOf(*lower);
    const double height = heightOf(higher);
    const OvRect asHigh(room.x, centreOf(room).y - height / 2, room.w, height);
    if (Template::fillsWell(Template::seenPixelsOf(*lower), asHigh)) {
        lower->fillRectTrimmed(asHigh, true);
    } else {
        layOnPage(document, rightPage - 1, *left, Reach::margins);
        layOnPage(document, rightPage, *right, Reach::margins);
    }
}

}  // namespace

bool fillPageWithPhoto(OvDoc& document, int index) {
    OvPage& page = document.getPage(index);
    if (page.countPictures(true, true, true) == 0) return false;
    const bool isSpread = document.isLeftPage(index) && index < document.getNrPages();
    if (isSpread && mayHavePanoramas(document.getDocType()) && page.getObject(0)->checkProductFit()) {
        layAcrossSpread(document, index);
        return true;
    }
    auto* photo = dynamic_cast<OvPicture*>(page.getObject(0));
    // Whoever chose pages that photos fill wants that, but not that half of a group of people is missing; and
    // the upright pages of a diary get wide photos, too.
    const auto area = PageArea::of(document, index);
    const bool mayStaySmaller =
        photo && (document.getDocType().hasNonPhotoPages() || isFarFromPagesShape(*photo, area));
    if (photo && !photo->getText().empty()) {  // the words would lie beyond the cut
        layOnPage(document, index, *photo, Reach::margins);
    } else if (mayStaySmaller && !suitsWholePage(Template::seenPixelsOf(*photo), area)) {
        layOnPage(document, index, *photo);
        if (document.isRightPage(index) && index > 1) lineUpAtFold(document, index);
    } else {
        coverPage(*page.getObject(0), [&] { page.setObjectBackground(area.bleed, 0); });
    }
    return false;
}

}  // namespace Ov::StartTab
