#include "engine/newproject/fullpages.h"

#include "engine/autolayout/albumcard.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/newproject/panoramaspreads.h"
#include "engine/templates/pagearea.h"
#include "engine/templates/photochoice.h"
#include "engine/values/rects.h"

namespace Ov::StartTab {

namespace {

constexpr double smallPhoto = 0.8;  // of a page's height, at the most

/// From edge to edge if it has pixels enough and isn't too high, else in the middle of what can be seen of
/// the page. Whole, or nearly.
void layAcrossPage(OvDoc& document, int index, OvPicture& photo) {
    const auto [safe, cut, room] = Template::PageArea::of(document, index);
    const OvPicture::PixelSize pixels = Template::seenPixelsOf(photo);
    OvRect across(room.x, room.y, room.w, room.w * pixels.height / pixels.width);
    if (across.h > room.h && DocType::sparesHeads(across.w / across.h, room.w / room.h)) across.h = room.h;
    const double lowEnough = across.h > room.h ? smallPhoto * room.h / across.h : 1;
    const double share = std::min(Template::sharpShareOf(pixels, across), lowEnough);
    const Point middle = centreOf(share < 1 ? safe : room);
    const double width = share * across.w, height = share * across.h;
    photo.fillRectTrimmed({middle.x - width / 2, middle.y - height / 2, width, height}, true);
    if (share < 1) putSmallPhotosOnCard(document.getPage(index), document, index);
}

}  // namespace

bool fillPageWithPhoto(OvDoc& document, int index) {
    OvPage& page = document.getPage(index);
    if (page.countPictures(true, true, true) == 0) return false;
    const bool isSpread = document.isLeftPage(index) && index < document.getNrPages();
    if (isSpread && mayHavePanoramas(document.getDocType()) && page.getObject(0)->checkProductFit()) {
        layAcrossSpread(document, index, true);
        return true;
    }
    const OvRect whole = document.getPageRectRelative(index, true);
    auto* photo = dynamic_cast<OvPicture*>(page.getObject(0));
    // Whoever chose pages that photos fill wants that, but the upright pages of a diary get wide photos, too.
    const bool mayStaySmaller = photo && document.getDocType().hasNonPhotoPages();
    if (mayStaySmaller && !Template::fillsWell(Template::seenPixelsOf(*photo), whole)) {
        layAcrossPage(document, index, *photo);
    } else {
        page.setObjectBackground(whole, 0);
    }
    return false;
}

}  // namespace Ov::StartTab
