#include "engine/autolayout/albumcard.h"

#include <cmath>
#include <optional>

#include "engine/autolayout/placement.h"
#include "engine/media/store.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/decoration.h"
#include "engine/templates/doc.h"
#include "engine/templates/itempictures.h"
#include "engine/templates/pagelook.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double couldGrow = 1.7;    // times the pixels that a good print needs
constexpr double mostFilled = 0.58;  // of the page; with more it needs no card
constexpr double touching = 0.1;     // millimetres

const wxString cards = "pkg://Embellishments/card-";

/// What can be told from the page's paper, and on which the texts of the project can be read.
wxString pictureOfCard(const OvPage& page, const OvDoc& document) {
    const TextStyleDef* written = document.getStyleSheet().find("para");
    const bool isInkLight =
        written && written->colour.r + written->colour.g + written->colour.b > 3 * 255 / 2;
    return cards + (!page.hasBackground() ? "cream" : isInkLight ? "night" : "shade") + ".png";
}

/// Paper shows all around the card. Where the page needs a wider margin at its fold, that would look like a
/// misprint, and the card covers it all.
OvRect roomForCard(const PageArea& area) {
    const bool hasEvenMargins = std::abs(centreOf(area.safe).x - centreOf(area.page).x) < touching;
    return hasEvenMargins ? area.safe : area.bleed;
}

/// All that lies on the card gets smaller together where it would end near the card's edge.
void keepMargins(OvPage& page, const OvRect& photos, const OvRect& card, double margin) {
    const Point middle = centreOf(card);
    const double across = std::max(middle.x - photos.x, photos.x + photos.w - middle.x);
    const double down = std::max(middle.y - photos.y, photos.y + photos.h - middle.y);
    const double share = std::min((card.w / 2 - margin) / across, (card.h / 2 - margin) / down);
    if (share >= 1 || across > card.w / 2 + touching || down > card.h / 2 + touching) return;
    for (OvPageObject& object : page.objects()) {
        if (!object.isBackground()) fitWithFrame(object, shrunk(seenBounds(object), card, share));
    }
}

}  // namespace

void putSmallPhotosOnCard(OvPage& page, const OvDoc& document, int index) {
    const PageArea area = PageArea::of(document, index);
    double filled = 0;
    std::optional<OvRect> photos;
    bool isAnySmall = false;
    for (const OvPageObject& object : page.objects()) {
        if (isExactly<OvText>(object)) return;
        const auto* photo = asExactly<OvPicture>(object);
        if (!photo || photo->isPackageImage()) continue;
        if (isSpanned(*photo)) return;
        const OvRect room = roomOf(*photo);
        filled += areaOf(room);
        photos = unite(photos.value_or(room), room);
        const double untilFull = std::min(area.safe.w / room.w, area.safe.h / room.h);
        const double dpi = photo->getDpi();  // negative when it can't be read
        isAnySmall = isAnySmall || (dpi > 0 && dpi < std::min(couldGrow, untilFull) * lowestGoodDpi);
    }
    if (!isAnySmall || filled > mostFilled * area.page.w * area.page.h) return;

    const auto item = Media::Store::instance().getItemByText(pictureOfCard(page, document));
    const auto card = item ? Media::makePicture(*item, document.getDocType()) : nullptr;
    if (!card) return;
    const OvRect room = roomForCard(area);
    keepMargins(page, *photos, room, Template::leastCardMargin * area.page.w);
    card->fillRectTrimmed(room, true);
    card->setTag(decorationTag, "1");  // another template takes it away
    page.insertObjectAtBottom(*card);
}

void takeCardAway(OvPage& page) {
    for (int i = page.getObjectCount() - 1; i >= 0; --i) {
        const auto* picture = asExactly<OvPicture>(*page.getObject(i));
        // The mats of scrapbooks are of the same paper, but lie askew.
        const bool isCard = picture && picture->getImageReference().location.StartsWith(cards) &&
                            picture->getFineRotation() == 0 && !outlivesLayouts(*picture) &&
                            isTemplatesSticker(*picture);
        if (isCard) page.deleteObject(i);
    }
}

}  // namespace Ov
