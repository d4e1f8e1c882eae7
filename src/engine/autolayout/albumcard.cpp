#include "engine/autolayout/albumcard.h"

#include "engine/media/store.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spanned.h"
#include "engine/templates/doc.h"
#include "engine/templates/itempictures.h"
#include "engine/values/printmeasures.h"

namespace Ov {

namespace {

constexpr double couldGrow = 1.7;    // times the pixels that a good print needs
constexpr double mostFilled = 0.58;  // of the page; with more it needs no card

/// What can be told from the page's paper, and on which the texts of the project can be read.
wxString pictureOfCard(const OvPage& page, const OvDoc& document) {
    const TextStyleDef* written = document.getStyleSheet().find("para");
    const bool isInkLight =
        written && written->colour.r + written->colour.g + written->colour.b > 3 * 255 / 2;
    const char* name = !page.hasBackground() ? "card-cream" : isInkLight ? "card-night" : "card-shade";
    return wxString::Format("pkg://Embellishments/%s.png", name);
}

}  // namespace

void putSmallPhotosOnCard(OvPage& page, const OvDoc& document, int index) {
    const Template::PageArea area = Template::PageArea::of(document, index);
    double filled = 0;
    bool isAnySmall = false;
    for (const OvPageObject& object : page.objects()) {
        if (isExactly<OvText>(object)) return;
        const auto* photo = asExactly<OvPicture>(object);
        if (!photo || photo->isPackageImage()) continue;
        if (isSpanned(*photo)) return;
        const OvRect room = Template::roomOf(*photo);
        filled += room.w * room.h;
        const double untilFull = std::min(area.safe.w / room.w, area.safe.h / room.h);
        const double dpi = photo->getDpi();  // negative when it can't be read
        isAnySmall = isAnySmall || (dpi > 0 && dpi < std::min(couldGrow, untilFull) * lowestGoodDpi);
    }
    if (!isAnySmall || filled > mostFilled * area.page.w * area.page.h) return;

    const auto item = Media::Store::instance().getItemByText(pictureOfCard(page, document));
    const auto card = item ? Media::makePicture(*item, document.getDocType()) : nullptr;
    if (!card) return;
    card->fillRectTrimmed(area.safe, true);
    card->setTag(Template::Doc::decorationTag, "1");  // another template takes it away
    page.insertObjectAtBottom(*card);
}

}  // namespace Ov
